/*
 * Pins index clamping, the ladder's end and the rewards to exact numbers, so retuning them means
 * updating these values.
 */
import { expect, test } from "vitest";
import { clampMapIndex, mapRunRewards, nextMapIndex, ONE_CHANCE_MAPS } from "./oneChance";

test("any number names a map of the ladder", () => {
  expect([-3, 2.7, 99, Number.NaN].map(clampMapIndex)).toEqual([0, 2, 23, 0]);
  // Index 23 is the last, so null follows it.
  expect([22, 23, 40].map(nextMapIndex)).toEqual([23, null, null]);
  expect(ONE_CHANCE_MAPS).toHaveLength(24);
});

test("rewards rise along the ladder, and a fall brings little", () => {
  // Each pair follows the key order of the returned object, so reordering its fields breaks the
  // expectations.
  const reward = (index: number, survived = true) => Object.values(mapRunRewards(index, survived));
  expect([0, 6, 7, 23].map((index) => reward(index))).toEqual([
    [90, 45],
    [330, 165],
    [345, 173],
    [585, 301],
  ]);
  expect(reward(12, false)).toEqual([25, 10]);
});
