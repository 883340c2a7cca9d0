import type { BenchRow } from "../../src/core/bench";

export default [
  {
    name: "step and netRx of 16 players, CPU slowed 4x, 95th",
    unit: "ms",
    limit: 5,
    // Loaded only now: the browser's driver patches built-ins, and every array loop of the rows before would slow down.
    run: async () => (await import("./fullRound")).measureFullRound(),
  },
] satisfies BenchRow[];
