/*
 * Checks the land field and the capture wave on small inputs whose results can be worked out by
 * hand. One coast, built once and only read afterwards, serves both the sampling and the sliding
 * tests, so changing its slope shifts the numbers in both. The wave tests step through time by
 * passing seconds in, without a clock.
 */
import { expect, test } from "vitest";
import {
  boxBlurPass,
  type LandField,
  paintWaveDuration,
  paintWaveFront,
  paintWaveStops,
  sampleLandField,
  slideOnShore,
  themeObject,
} from "./worldFields";

/** Land left of x = 5 cells on a 10 x 10 grid, with a shore two cells wide. */
const coast: LandField = { w: 40, h: 40, data: new Float32Array(1600) };
// By column, the value is 1 up to column 16, 0.5 at column 20 and 0 from column 24 on.
for (let i = 0; i < 1600; i++) coast.data[i] = Math.min(1, Math.max(0, (24 - (i % 40)) / 8));

test("blurs along rows and along columns, with water beyond the edge", () => {
  const source = new Float32Array(7 * 3);
  source.fill(1, 7, 14);
  const target = new Float32Array(source.length);
  boxBlurPass(source, target, 7, 3, true);
  expect([...target.slice(7, 14)].map((value) => Math.round(value * 10))).toEqual([6, 8, 10, 10, 10, 8, 6]);
  expect(target[0]).toBe(0);
  boxBlurPass(source, target, 7, 3, false);
  for (const value of target) expect(value).toBeCloseTo(0.2);
});

test("samples between the field's points", () => {
  // 5.125 * 4 - 0.5 is exactly 20, so column 20 is read unmixed; 5.25 falls halfway to column 21,
  // between 0.5 and 0.375.
  expect(sampleLandField(coast, 5.125, 5)).toBeCloseTo(0.5);
  expect(sampleLandField(coast, 5.25, 5)).toBeCloseTo(0.4375);
  expect(sampleLandField(coast, 0, 5)).toBeCloseTo(0.5);
  expect(sampleLandField(coast, -1, 5)).toBe(0);
});

test.each([
  ["inland, a step stays as it is", 2, 0.2, 0.1, [0.2, 0.1]],
  ["at the shore, a step out to sea is refused", 5.125, 0.2, 0, [0, 0]],
  ["at the shore, a slanting step goes along it", 5.125, 0.2, 0.1, [0, 0.1]],
  ["at the shore, a step inland stays as it is", 5.125, -0.2, 0.1, [-0.2, 0.1]],
])("%s", (_, x, dx, dy, step) => {
  // From x = 5.125 the floor is 0.5 - 0.02 = 0.48. A step of 0.2 out to sea lands on 0.4, so its
  // seaward part is taken away.
  const [sx, sy] = slideOnShore(coast, x, 5, dx, dy);
  expect(sx).toBeCloseTo(step[0]);
  expect(sy).toBeCloseTo(step[1]);
});

test("a capture wave runs out to its reach, fades and ends", () => {
  const wave = { reach: 20, dur: paintWaveDuration(900) };
  expect(wave.dur).toBeCloseTo(0.7);
  expect(paintWaveFront(wave, -0.01)).toBeNull();
  // Halfway through, rest is 0.5, so the radius is 20 * (1 - 0.125) = 17.5.
  expect(paintWaveFront(wave, 0.35)).toMatchObject({ r: 17.5, band: 4.4, front: 1, veil: 0.55 });
  expect(paintWaveFront(wave, 0.7)).toMatchObject({ r: 20, front: 1, veil: 0 });
  expect(paintWaveFront(wave, 0.88)?.front).toBeCloseTo(0);
  expect(paintWaveFront(wave, 1.21)).toBeNull();
});

test("the wave's stops never run backwards", () => {
  // At 0 the radius is smaller than the band, and the inner stops must clamp to 0 and not turn
  // negative.
  for (const t of [0, 0.01, 0.05, 0.3]) {
    const front = paintWaveFront({ reach: 5, dur: 0.4 }, t);
    const distances = paintWaveStops(front!).map(([distance]) => distance);
    expect(distances).toEqual([...distances].sort((a, b) => a - b));
  }
});

test("a theme entry names a region only when it has one", () => {
  expect(Object.keys(themeObject("palm", "sand", 6))).toEqual(["type", "zone", "weight"]);
  expect(themeObject("palm", "sand", 6, 1).region).toBe(1);
});
