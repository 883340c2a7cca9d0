/*
 * Puts two functions on the window: one loads a bench file and returns its row names, the other
 * measures a row by index, so the loading must come first.
 */
import "@fontsource-variable/rubik";
import "@fontsource/lilita-one";
import type { BenchRow } from "../../src/core/bench";
import { type Figure, measureRow } from "./measure";

declare global {
  interface Window {
    openBench(file: string): Promise<string[]>;
    measureBenchRow(index: number): Promise<Figure>;
  }
}

let rows: BenchRow[];

window.openBench = async (file) => {
  await Promise.all([...document.fonts].map((font) => font.load()));
  rows = (await import(/* @vite-ignore */ file)).default;
  return rows.map((row) => row.name);
};

window.measureBenchRow = (index) => measureRow(rows[index]!);
