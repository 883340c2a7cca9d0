/*
 * Turns a pending figure into one line of the table, or its rejection into a failure line and exit
 * code 1.
 */
import type { Figure } from "./measure";

/** A row or a file that fails is reported, and leaves the others alone. */
export function orReport<T>(name: string, work: Promise<T>): Promise<T | null> {
  return work.catch((error: Error) => {
    console.log(`${name.padEnd(52)}  failed: ${error.message}`);
    process.exitCode = 1;
    return null;
  });
}

export async function print(name: string, measured: Promise<Figure>): Promise<void> {
  const done = await orReport(name, measured);
  if (!done) return;
  const { value, unit, ratio, limit } = done;
  const figure = `${value.toFixed(value < 10 ? 3 : 1)} ${unit}`.padStart(12);
  const multiple = (ratio === null ? "" : `${ratio.toFixed(2)} ×`).padStart(11);
  // A ratio, where there is one, is held against the limit: 3 ms with a loop of 2 ms gives 1.50,
  // over a limit of 1.
  const reach = limit === null ? "" : `${(ratio ?? value) > limit ? "  OVER" : "  within"} ${limit}`;
  console.log(`${name.padEnd(52)}${figure}${multiple}${reach}`);
}
