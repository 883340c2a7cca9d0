/**
 * Measures the named rows of one file, in a process of their own: what other files leave in memory, and what the
 * engine has learned from them, would change the figures.
 */
import type { BenchRow } from "../../src/core/bench";
import { measureRow } from "./measure";
import { print } from "./print";

const [file, ...names] = process.argv.slice(2);
const { default: rows }: { default: BenchRow[] } = await import(file);
for (const row of rows) {
  if (names.includes(row.name)) await print(row.name, measureRow(row));
}
