import { Worker } from "node:worker_threads";
import { explain } from "./storage";

/** Without `params` it may be a whole script. */
interface Statement {
  sql: string;
  params?: unknown[];
}

/** What the thread does in one go, so that no transaction ever waits for the other side. */
export type Job =
  | ({ kind: "query" } & Statement)
  | {
      kind: "transaction";
      /** The answer is the rows of the last. */
      statements: Statement[];
      /** The changes are undone unless the first row of the answer has these values. */
      keepIf?: Record<string, unknown>;
    }
  | { kind: "listen"; channel: string }
  | { kind: "open" | "close" };

/** What the database says of a statement that failed. */
export interface Failure {
  message: string;
  code?: string;
  detail?: string;
  hint?: string;
  position?: string;
}

/** What the thread tells. */
export type Report =
  | { id: number; rows: never[] }
  | { id: number; failure: Failure }
  | { channel: string; payload: string }
  | { gaveUp: string };

export interface DatabaseThread {
  /** Fails with an error that has the fields of `Failure`. */
  run<T>(job: Job): Promise<T[]>;
  listen(channel: string, heard: (payload: string) => void): Promise<void>;
  /** Lets the jobs that were given end first. */
  close(): Promise<void>;
}

/**
 * The database cannot see this stack run out: the statement is then torn off halfway. This much holds 200,000
 * nested lists, three times as many as the largest request has bytes.
 */
const STACK_MB = 64;

/** The database on a thread of its own: however long a statement takes, matches go on. */
export async function startThread(source: { folder: string } | { image: Blob }): Promise<DatabaseThread> {
  const worker = new Worker(new URL("threadMain.mjs", import.meta.url), {
    workerData: source,
    execArgv: [],
    resourceLimits: { stackSizeMb: STACK_MB },
  });
  const waiting = new Map<number, { resolve(rows: never[]): void; reject(error: Error): void }>();
  const listeners = new Map<string, (payload: string) => void>();
  let count = 0;
  let closed: Promise<void> | null = null;
  let isOpen = false;
  let fault = new Error("Its thread has ended.");

  worker.on("message", (report: Report) => {
    if ("gaveUp" in report) {
      fault = new Error(report.gaveUp);
      return;
    }
    if ("channel" in report) return listeners.get(report.channel)?.(report.payload);
    const { resolve, reject } = waiting.get(report.id)!;
    waiting.delete(report.id);
    if ("failure" in report) reject(Object.assign(new Error(report.failure.message), report.failure));
    else resolve(report.rows);
  });

  worker.on("error", (error) => {
    fault = error;
  });
  worker.on("exit", () => {
    if (isOpen) {
      // A server that has lost its database ends, rather than seem alive.
      console.error(`The database has stopped, and the server with it. ${explain(fault).message}`);
      process.exit(1);
    }
    for (const { reject } of waiting.values()) reject(fault);
  });

  /** An end of the thread that is no fault. */
  function stop(): Promise<unknown> {
    isOpen = false;
    return worker.terminate();
  }

  function run<T>(job: Job): Promise<T[]> {
    return new Promise((resolve, reject) => {
      if (closed) throw new Error("The database is closed.");
      worker.postMessage({ id: ++count, job });
      waiting.set(count, { resolve, reject });
    });
  }

  await run({ kind: "open" }).catch(async (error) => {
    await stop();
    throw error;
  });
  isOpen = true;
  return {
    run,
    async listen(channel, heard) {
      listeners.set(channel, heard);
      await run({ kind: "listen", channel });
    },
    close() {
      closed ??= run({ kind: "close" })
        .finally(stop)
        .then(() => {});
      return closed;
    },
  };
}
