import { join } from "node:path";
import { checkAccess } from "./database/access.mjs";
import { checkMark, lockFolder } from "./database/lock";
import { migrate } from "./database/migrations";
import { checkWhole, explain, freshCopy, prepareFolder } from "./database/storage";
import { type DatabaseThread, startThread } from "./database/thread";

/** Whose rights a statement runs with, as row rules and procedures read them. */
export type Claims = { role: "anon" } | { role: "authenticated"; sub: string; exp: number };

export const NOBODY: Claims = { role: "anon" };

export function accountOf(caller: Claims): string | null {
  return caller.role === "authenticated" ? caller.sub : null;
}

/** Runs statements; the answer is the rows. */
export type Query = <T = Record<string, unknown>>(sql: string, params?: unknown[]) => Promise<T[]>;

export interface Database {
  /** As the server itself, past all rights. */
  query: Query;
  /** One statement with a caller's rights. Its changes are undone unless its first row has the values of `keepIf`. */
  as<T>(caller: Claims, sql: string, params: unknown[], keepIf?: Partial<T>): Promise<T[]>;
  /** Calls back for every notification on a channel. */
  listen(channel: string, heard: (payload: string) => void): Promise<void>;
  close(): Promise<void>;
}

interface DatabaseOptions {
  /** Folder to keep the data in; without it everything stays in memory. */
  dataDir?: string;
}

const TAKE_RIGHTS = "select set_config('role', $1, true), set_config('request.jwt.claims', $2, true)";

export async function openDatabase({ dataDir }: DatabaseOptions = {}): Promise<Database> {
  let unlock = () => {};
  let thread: DatabaseThread | null = null;
  try {
    if (dataDir) {
      // First, since the server that runs there may be another user's.
      checkMark(dataDir);
      checkAccess(dataDir, /^(db|secret|server)\b/);
      checkWhole(dataDir);
      unlock = await lockFolder(dataDir);
    }
    thread = dataDir
      ? await openFolder(join(dataDir, "db"))
      : await startThread({ image: await freshCopy() });
    await migrate(thread);
  } catch (error) {
    await thread?.close();
    unlock();
    throw explain(error as Error);
  }
  return wrap(thread, unlock);
}

async function openFolder(folder: string): Promise<DatabaseThread> {
  await prepareFolder(folder);
  return startThread({ folder }).catch((cause) => {
    if (explain(cause) !== cause) throw cause; // a full disk, which the caller explains
    throw new Error(
      `The data in ${folder} cannot be opened: ${cause.message}. Restore a backup, and keep this folder until it runs.`,
      { cause },
    );
  });
}

function wrap({ run, listen, close }: DatabaseThread, unlock: () => void): Database {
  return {
    query: (sql, params) => run({ kind: "query", sql, params }),
    as(caller, sql, params, keepIf) {
      const rights = { sql: TAKE_RIGHTS, params: [caller.role, JSON.stringify(caller)] };
      return run({ kind: "transaction", statements: [rights, { sql, params }], keepIf });
    },
    listen,
    close: () => close().then(unlock),
  };
}
