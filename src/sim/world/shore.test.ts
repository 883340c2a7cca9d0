/*
 * Checks the shore code from a single blur pass up to the whole field. The sampling and sliding
 * tests share `coast`, a hand-made ramp whose values can be worked out on paper. The later tests
 * build fields from masks, which depends on the shared grid size, so they set it first and a hook
 * puts it back after each test.
 */
import { afterEach, expect, test } from "vitest";
import { setGridSize } from "../../core/tuning";
import { boxBlurPass, type LandField, landField, sampleLandField, slideOnShore } from "./shore";

const SIZE = 40;

/** Land left of x = 5 cells on a 10 x 10 grid, with a shore two cells wide. */
const coast: LandField = { w: 40, h: 40, data: new Float32Array(1600) };
// Samples up to 16 in a row are 1, sample 20 is 0.5, and from 24 on they are 0. Sample 20 lies at
// x = (20 + 0.5) / 4 = 5.125.
for (let i = 0; i < 1600; i++) coast.data[i] = Math.min(1, Math.max(0, (24 - (i % 40)) / 8));

afterEach(() => setGridSize(120));

test("blurs along rows and along columns, with water beyond the edge", () => {
  const source = new Float32Array(7 * 3);
  source.fill(1, 7, 14);
  const target = new Float32Array(source.length);
  boxBlurPass(source, target, 7, 3, true);
  expect([...target.slice(7, 14)].map((value) => Math.round(value * 10))).toEqual([6, 8, 10, 10, 10, 8, 6]);
  expect(target[0]).toBe(0);
  boxBlurPass(source, target, 7, 3, false);
  // Each column is three high, so a window of five covers all of it: one land sample gives 1 / 5.
  for (const value of target) expect(value).toBeCloseTo(0.2);
});

test("samples between the field's points", () => {
  expect(sampleLandField(coast, 5.125, 5)).toBeCloseTo(0.5);
  expect(sampleLandField(coast, 5.25, 5)).toBeCloseTo(0.4375);
  // Half the weight falls on the water left of sample 0.
  expect(sampleLandField(coast, 0, 5)).toBeCloseTo(0.5);
  expect(sampleLandField(coast, -1, 5)).toBe(0);
});

test.each([
  ["inland, a step stays as it is", 2, 0.2, 0.1, [0.2, 0.1]],
  ["at the shore, a step out to sea is refused", 5.125, 0.2, 0, [0, 0]],
  ["at the shore, a slanting step goes along it", 5.125, 0.2, 0.1, [0, 0.1]],
  ["at the shore, a step inland stays as it is", 5.125, -0.2, 0.1, [-0.2, 0.1]],
])("%s", (_, x, dx, dy, step) => {
  // At x = 5.125 the step must end at 0.5 - 0.02 = 0.48 or higher. Going 0.2 seaward gives 0.4, so
  // that part is dropped; going 0.2 inland gives 0.6.
  const [sx, sy] = slideOnShore(coast, x, 5, dx, dy);
  expect(sx).toBeCloseTo(step[0]);
  expect(sy).toBeCloseTo(step[1]);
});

test("the land field is soft at the coast and kept until the grid changes", () => {
  setGridSize(SIZE);
  const land = Uint8Array.from({ length: SIZE * SIZE }, (_, cell) => (cell % SIZE < 20 ? 1 : 0));
  const field = landField(land);
  // A row through the middle, away from the top and bottom edges. Sample 79 is the last on land,
  // 80 the first at sea.
  const row = 80 * field.w;
  expect([40, 79, 80, 120].map((x) => field.data[row + x].toFixed(2))).toEqual([
    "1.00",
    "0.58",
    "0.42",
    "0.00",
  ]);
  expect(landField(land)).toBe(field);
  setGridSize(SIZE / 2);
  expect(landField(land).w).toBe(2 * SIZE);
});

test("the land field is the mask in fine, blurred three times each way, up to the grid's edge", () => {
  setGridSize(SIZE);
  const land = Uint8Array.from({ length: SIZE * SIZE }, (_, cell) => (Math.sin(cell * cell) > 0 ? 1 : 0));
  const { w, h, data } = landField(land);
  // Every cell becomes 4 x 4 equal samples, the unblurred start for the plain passes below.
  let field = Float32Array.from(data, (_, i) => land[Math.floor(i / w / 4) * SIZE + Math.floor((i % w) / 4)]);
  for (let pass = 0; pass < 6; pass++) {
    const blurred = new Float32Array(field.length);
    boxBlurPass(field, blurred, w, h, pass % 2 === 0);
    field = blurred;
  }
  expect(Math.max(...data.map((value, i) => Math.abs(value - field[i])))).toBeLessThan(1e-6);
});
