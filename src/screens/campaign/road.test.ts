/*
 * Checks the road's curve, its mirroring and the limits of a swipe.
 */
import { expect, test } from "vitest";
import { roadPath, roadPoints, swipedWorlds } from "./road";

test("the road runs through every level, mirrored for languages read from right to left", () => {
  const points = roadPoints("portrait", "ltr");
  expect(roadPath(points)).toBe(
    "M28 90C35.5 87.167 70.667 78.667 73 73C75.333 67.333 50.833 61.667 42 56C33.167 50.333 16.333 44.5 20 39C23.667 33.5 56.667 25.667 64 23",
  );
  expect(roadPoints("portrait", "rtl").map(({ x }) => x)).toEqual([72, 27, 58, 80, 36]);
});

// A sideways move of 60 pixels is just enough, and may rise or fall by 40 at most, since 1.5 × 41
// = 61.5 is more than 60.
test.each([
  [-59, 0, 0, 0],
  [-60, 40, 1, -1],
  [-60, 41, 0, 0],
  [80, -10, -1, 1],
])("a finger that moved by %i, %i goes on by %i worlds, or %i from right to left", (dx, dy, ltr, rtl) => {
  expect([swipedWorlds(dx, dy, "ltr"), swipedWorlds(dx, dy, "rtl")]).toEqual([ltr, rtl]);
});
