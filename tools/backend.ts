import { type RunningServer, type ServerOptions, startServer } from "../backend/server/main";

/** Starts the backend for a person at a terminal: it says in a word what fails, and closes its data when stopped. */
export async function runBackend(options: ServerOptions): Promise<RunningServer> {
  const server = await startServer(options).catch((error: Error) => {
    console.error(error.message);
    process.exit(1);
  });
  for (const signal of ["SIGINT", "SIGTERM"]) {
    process.once(signal, () => server.close().finally(() => process.exit()));
  }
  return server;
}
