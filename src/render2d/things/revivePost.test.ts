import { expect, test } from "vitest";
import { type LandBoard, nearShop, waterDistance } from "./revivePost";

test.each([
  [{ x: 10, y: 10 }, 16, 10, true],
  [{ x: 10, y: 10 }, 16.01, 10, false],
  [null, 10, 10, false],
])("somebody is at the post %j from (%d, %d): %s", (spot, x, y, near) => {
  expect(nearShop(spot, x, y)).toBe(near);
});

test("the water is as far as the nearest of eight ways to it", () => {
  // Land all over, but for one cell below and to the right of the middle.
  const board: LandBoard = { land: new Uint8Array(400).fill(1), w: 20, h: 20 };
  (board.land as Uint8Array)[13 * 20 + 13] = 0;
  expect(waterDistance(board, 10.5, 10.5, 7)).toBe(4);
  expect(waterDistance(board, 10.5, 10.5, 3)).toBe(Number.POSITIVE_INFINITY);
  expect(waterDistance(board, 19.5, 10.5, 7)).toBe(1);
});
