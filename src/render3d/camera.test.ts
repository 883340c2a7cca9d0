/*
 * Checks `FollowCamera` by its distance and by where it projects points. Shake, zoom pulse and
 * time are all zero, which leaves out the random offsets and the roll, so distances can be
 * compared exactly.
 */
import { expect, test } from "vitest";
import { GRID, viewScale } from "../core/tuning";
import type { MatchState } from "../sim/types";
import { FollowCamera } from "./camera";
import { LAND_TOP } from "./space";

const AT = { x: 40, y: 70 };

function follow(camera: FollowCamera, w: number, h: number, playerKOs = 0, step = 1 / 60): number {
  camera.follow(AT, { playerKOs, shake: 0, zoomPulse: 0 } as MatchState, { w, h, dpr: 1 }, step, 0);
  return camera.distance;
}

test.each([
  [390, 844],
  [1440, 900],
])("at %i x %i the target stands in the middle, as large as in 2D", (w, h) => {
  const camera = new FollowCamera();
  follow(camera, w, h);
  const { sx, sy, unit, behind } = camera.toScreen(AT.x, LAND_TOP, AT.y);
  expect([Math.round(sx), Math.round(sy), behind]).toEqual([w / 2, h / 2, false]);
  expect(unit).toBeCloseTo(viewScale(Math.min(w, h)) * GRID.cell);
  expect(camera.toScreen(AT.x, LAND_TOP, AT.y + 500).behind).toBe(true);
});

test("a new knock-out jolts the camera for half a second; those from before the first frame don't", () => {
  const camera = new FollowCamera();
  const calm = follow(new FollowCamera(), 390, 844);
  expect(follow(camera, 390, 844, 3)).toBe(calm);
  // One frame leaves a kick of 1 - 2.2 / 60 = 0.963, squared 0.928, so the zoom is 1 - 0.12 *
  // 0.928 = 0.889.
  expect(follow(camera, 390, 844, 4)).toBeLessThan(0.9 * calm);
  expect(follow(camera, 390, 844, 4, 0.45)).toBe(calm);
});
