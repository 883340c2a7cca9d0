/** `npm start`: builds the game where the sources are newer, and serves it with its backend. */
import { readdirSync, statSync } from "node:fs";
import { networkInterfaces } from "node:os";
import { join } from "node:path";
import { checkOwn, runBackend } from "./backend";
import { buildGame } from "./build";
import { ROOT } from "./vite";

/**
 * A missing file counts as 0, older than any other: without `dist/index.html` the game is built,
 * and a missing `.env` forces nothing.
 */
const changedAt = (file: string): number =>
  statSync(join(ROOT, file), { throwIfNoEntry: false })?.mtimeMs ?? 0;

/**
 * The list holds subfolders too, so deleting a file in one can count as a change through the
 * folder's own time.
 */
function newestIn(folder: string): number {
  const files = readdirSync(join(ROOT, folder), { recursive: true, encoding: "utf8" });
  return files.reduce((newest, file) => Math.max(newest, changedAt(join(folder, file))), 0);
}

const sources = ["index.html", "vite.config.ts", "package-lock.json", ".env"].map(changedAt);
if (changedAt("dist/index.html") < Math.max(newestIn("src"), newestIn("public"), ...sources)) {
  console.log("Building the game ...");
  checkOwn("dist");
  buildGame();
}

const port = Number(process.env.PORT ?? 8080);
await runBackend({
  port,
  host: "0.0.0.0",
  dataDir: join(ROOT, ".quillmoor/play"),
  dist: join(ROOT, "dist"),
});
// Printed once the backend's start has been awaited; a failed start ends the script before this.
console.log(`Quillmoor is ready: http://localhost:${port}`);
for (const address of Object.values(networkInterfaces()).flat()) {
  // The backend listens on IPv4 addresses, so others are left out, as are those that reach just
  // this machine.
  if (address?.family === "IPv4" && !address.internal) {
    console.log(`In the same network: http://${address.address}:${port}`);
  }
}
