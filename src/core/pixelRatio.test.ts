/*
 * Checks how the device's pixel ratio and a canvas's CSS zoom combine.
 */
import { expect, test, vi } from "vitest";
import { canvasRatio } from "./pixelRatio";

// The device counts for 2 at most and the zoom for 1 at least: 3 and 0.6 give 2 * 1.
test.each([
  { device: 1, zoom: 1.35, ratio: 1.35 },
  { device: 2, zoom: 1.35, ratio: 2.7 },
  { device: 3, zoom: 1.35, ratio: 2.7 },
  { device: 3, zoom: 0.6, ratio: 2 },
])("a canvas zoomed by $zoom has $ratio pixels for each of its own at a ratio of $device", (example) => {
  vi.stubGlobal("window", { devicePixelRatio: example.device });
  expect(canvasRatio({ currentCSSZoom: example.zoom })).toBe(example.ratio);
  vi.unstubAllGlobals();
});
