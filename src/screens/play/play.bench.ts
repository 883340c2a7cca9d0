/*
 * Measures how long the simulation takes for each frame of a simulated minute and offers the mean
 * and the 99th percentile as benchmark rows. Both rows read the same sorted list, which the first
 * one to run fills.
 */
import type { BenchRow } from "../../core/bench";
import { findLevel } from "../../data/campaign/campaign";
import { defaultSave } from "../../data/player/save";
import { steerPlayer, withSeed } from "../../sim/lab/headless";
import { stepMatch } from "../../sim/match";
import { campaignLevel } from "./level";

const STEP = 1 / 60;
const STEPS = 3600;

/** Step times in ms of a minute in the last campaign level, the shortest first. The player can't fall. */
function playLastLevel(): number[] {
  const kind = campaignLevel(findLevel("ck5")!);
  const match = kind.build(defaultSave());
  const times: number[] = [];
  for (let step = 0; step < STEPS; step++) {
    // Set anew before each step, outside the timed part.
    match.entities[0].protect = 1;
    const start = performance.now();
    steerPlayer(match, STEP);
    stepMatch(match, STEP);
    kind.judge(match);
    times.push(performance.now() - start);
  }
  return times.sort((a, b) => a - b);
}

/**
 * Kept between the rows, so the minute is played twice in all, not twice per row.
 */
let times: number[] | null = null;
/** The second run is warm. */
const warmTimes = (): number[] => (times ??= [1, 1].map((seed) => withSeed(seed, playLastLevel))[1]);

export default [
  {
    name: "last campaign level, mean step",
    limit: 2,
    run: () => warmTimes().reduce((sum, time) => sum + time, 0) / STEPS,
  },
  {
    name: "last campaign level, 99th percentile",
    limit: 10,
    // The list is sorted upwards: index 3564 of 3600 leaves 35 slower steps above it.
    run: () => warmTimes()[Math.floor(0.99 * STEPS)],
  },
] satisfies BenchRow[];
