import { spawnSync } from "node:child_process";
import { readdirSync } from "node:fs";
import { fileURLToPath } from "node:url";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vitest/config";
import { artVersion } from "./tools/artVersion.ts";

const src = fileURLToPath(new URL("src", import.meta.url));
const noFileStorage = fileURLToPath(new URL("tools/noFileStorage.ts", import.meta.url));
const music = fileURLToPath(new URL("public/music", import.meta.url));

/** Twelve hexadecimal digits that tell builds apart: of the commit, or of the time where there is none. */
function buildId(): string {
  const git = spawnSync("git", ["rev-parse", "HEAD"], { encoding: "utf8" });
  return git.status === 0 ? git.stdout.slice(0, 12) : Date.now().toString(16).padStart(12, "0");
}

export default defineConfig({
  plugins: [react()],
  resolve: { alias: { "@supabase/storage-js": noFileStorage } },
  define: {
    "import.meta.env.VITE_ART_VERSION": JSON.stringify(artVersion(src)),
    "import.meta.env.VITE_BUILD_ID": JSON.stringify(buildId()),
    "import.meta.env.VITE_MUSIC_FILES": JSON.stringify(readdirSync(music).join("|")),
  },
  build: { target: "es2022", sourcemap: false, chunkSizeWarningLimit: 900 },
  test: {
    include: ["{src,tools,backend}/**/*.test.{ts,tsx}"],
    environment: "node",
    restoreMocks: true,
    // Whole matches and database starts take their time on a busy machine.
    testTimeout: 60_000,
    hookTimeout: 120_000,
  },
});
