import react from "@vitejs/plugin-react";
import { defineConfig } from "vitest/config";

export default defineConfig({
  plugins: [react()],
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
