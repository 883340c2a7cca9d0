/** A row of the benchmark. Default export of `<name>.bench.ts`, or `<name>.browser-bench.ts`: a list of these. */
export interface BenchRow {
  name: string;
  /** Measures and returns the figure: the mean milliseconds of one call, unless `unit` says otherwise. */
  run(): number | Promise<number>;
  /** Unit of a figure that is no time, such as "KB". */
  unit?: string;
  /** The figure should stay below: multiples of the calibration loop, or of `unit`. */
  limit?: number;
}

/** Mean milliseconds of one call of `step`, over about `budget` milliseconds, once it is warm. */
export function meanTime(step: () => void, budget = 200): number {
  repeat(step, budget / 4);
  return repeat(step, budget);
}

function repeat(step: () => void, budget: number): number {
  const start = performance.now();
  let calls = 0;
  let passed = 0;
  while (passed < budget) {
    step();
    calls++;
    passed = performance.now() - start;
  }
  return passed / calls;
}
