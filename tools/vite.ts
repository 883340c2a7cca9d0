import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";

export const ROOT = fileURLToPath(new URL("..", import.meta.url));

/**
 * Serves the sources to one run of a tool on a free port. Files that change meanwhile don't reload the page, and
 * several runs don't meet: each has a cache of its own. `entries` are the modules which the page loads.
 */
export async function serveSources(entries: string[]) {
  // Only now: `npm start` reads this file too, and loading the dev server takes longer than starting the game.
  const { createServer } = await import("vite");
  const cacheDir = await mkdtemp(join(tmpdir(), "quillmoor-"));
  const server = await createServer({
    root: ROOT,
    cacheDir,
    logLevel: "error",
    optimizeDeps: { entries },
    server: {
      port: 0,
      host: "127.0.0.1",
      hmr: false,
      watch: null,
    },
  });
  await server.listen();
  return {
    url: server.resolvedUrls!.local[0]!.replace(/\/$/, ""),
    async close() {
      await server.close();
      await rm(cacheDir, { recursive: true, force: true });
    },
  };
}
