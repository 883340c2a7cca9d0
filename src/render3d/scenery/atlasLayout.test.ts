/*
 * Pins where the atlas grows and its pictures shrink, and which props share one.
 */
import { expect, test } from "vitest";
import { atlasLayout, cellCorner, propLook } from "./atlasLayout";

// With its gap a picture at 2.2 takes 358 by 336 pixels: 5 by 6 fit into 2048, 11 by 12 into 4096.
test.each([
  [1, 2048, 2.2],
  [30, 2048, 2.2],
  [31, 4096, 2.2],
  [132, 4096, 2.2],
  [133, 4096, 2],
  [5000, 4096, 1.1],
])("%i looks get an atlas %i wide at the scale %f", (looks, w, scale) => {
  const layout = atlasLayout(looks);
  expect(layout).toMatchObject({ w, scale });
  // At 1.1 there is room for 22 by 23, or 506, so 5000 looks do not fit.
  expect(layout.capacity >= looks).toBe(scale > 1.1);
  const [x, y] = cellCorner(layout, layout.capacity - 1);
  expect(x + layout.cellW).toBeLessThanOrEqual(layout.w);
  expect(y + layout.cellH).toBeLessThanOrEqual(Math.min(layout.h, layout.w));
});

test("props share a picture unless their size or their hue variant differs", () => {
  const look = (s: number, hue: number): string => propLook({ type: "flower", x: 0, y: 0, p: 0, s, hue });
  expect(look(1.1, 0.81)).toBe(look(1, 1));
  // Size counts in rounded thirds: 3.3 becomes 3, but 3.6 becomes 4.
  expect(look(1.1, 0.1)).not.toBe(look(1.2, 0.1));
  expect(look(1, 0.1)).not.toBe(look(1, 0.3));
});
