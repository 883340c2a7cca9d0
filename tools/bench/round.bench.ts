/*
 * Lists a single row; its unit is given, so the limit means plain milliseconds.
 */
import type { BenchRow } from "../../src/core/bench";
import { measureFullRound } from "./fullRound";

export default [
  {
    name: "step and netRx of 16 players, CPU slowed 4x, 95th",
    unit: "ms",
    limit: 5,
    run: measureFullRound,
  },
] satisfies BenchRow[];
