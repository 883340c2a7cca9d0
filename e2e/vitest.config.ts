import { fileURLToPath } from "node:url";
import { defineConfig } from "vitest/config";

export default defineConfig({
  root: fileURLToPath(new URL("..", import.meta.url)),
  test: {
    include: ["e2e/**/*.e2e.ts"],
    globalSetup: "e2e/build.ts",
    // Each file has a browser of its own.
    maxWorkers: "50%",
    // Only the last resort: each wait for a condition has a limit of its own. A busy machine takes its time.
    testTimeout: 600_000,
    expect: { poll: { timeout: 60_000 } },
    hookTimeout: 60_000,
  },
});
