import { join } from "node:path";
import { checkAccess } from "../backend/server/database/access.mjs";
import { type RunningServer, type ServerOptions, startServer } from "../backend/server/main";
import { ROOT } from "./vite";

function giveUp({ message }: Error): never {
  console.error(message);
  process.exit(1);
}

/** Ends with what to do if an earlier start with `sudo` has left a folder of the project to root. */
export function checkOwn(folder: string): void {
  try {
    checkAccess(join(ROOT, folder));
  } catch (error) {
    giveUp(error as Error);
  }
}

/** Starts the backend for a person at a terminal: it says in a word what fails, and closes its data when stopped. */
export async function runBackend(options: ServerOptions): Promise<RunningServer> {
  const server = await startServer(options).catch(giveUp);
  for (const signal of ["SIGINT", "SIGTERM"]) {
    process.once(signal, () => server.close().finally(() => process.exit()));
  }
  return server;
}
