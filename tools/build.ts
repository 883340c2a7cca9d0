import { execFileSync } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { ROOT } from "./vite";

/** Run by Node itself: on Windows, npm is a script that only a shell can start. */
const VITE = join(ROOT, "node_modules/vite/bin/vite.js");

/** Builds the game, by default for `npm start` and web hosts to serve. */
export function buildGame(dist = join(ROOT, "dist"), ...options: string[]): void {
  execFileSync(
    process.execPath,
    [VITE, "build", "--outDir", dist, "--emptyOutDir", "--logLevel", "warn", ...options],
    {
      cwd: ROOT,
      // The test runner's own NODE_ENV would give a development build.
      env: { ...process.env, NODE_ENV: "production" },
      stdio: "inherit",
    },
  );
}

/** Builds the game as it is now into a folder of this run alone. */
export function buildForRun(): { dist: string; remove(): void } {
  const dist = mkdtempSync(join(tmpdir(), "quillmoor-dist-"));
  const remove = () => rmSync(dist, { recursive: true, force: true });
  try {
    // Such builds may run side by side.
    buildGame(dist, "--bypass-lock");
  } catch (error) {
    remove();
    throw error;
  }
  return { dist, remove };
}
