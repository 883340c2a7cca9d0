import { expect, test } from "vitest";
import { type ColorPassState, passSeasonNumber, unclaimedPassRewards } from "./colorPass";

test("seasons count from October 2026", () => {
  const months = ["2026-05", "2026-10", "2026-11", "2027-01", "2027-10"];
  expect(months.map(passSeasonNumber)).toEqual([1, 1, 2, 4, 13]);
});

test("rewards of reached tiers wait until they are collected", () => {
  const pass = (tier: number, free: number[], gold: number[]) =>
    ({ tier, claimed_free: free, claimed_gold: gold }) as ColorPassState;
  expect([pass(0, [], []), pass(3, [], []), pass(3, [1, 2], [3]), null].map(unclaimedPassRewards)).toEqual([
    0, 6, 3, 0,
  ]);
});
