/*
 * Pins the reach of the revive post: exactly 6 cells away still counts as near.
 */
import { expect, test } from "vitest";
import { nearShop } from "./revivePost";

test.each([
  [{ x: 10, y: 10 }, 16, 10, true],
  [{ x: 10, y: 10 }, 16.01, 10, false],
  [null, 10, 10, false],
])("somebody is at the post %j from (%d, %d): %s", (spot, x, y, near) => {
  expect(nearShop(spot, x, y)).toBe(near);
});
