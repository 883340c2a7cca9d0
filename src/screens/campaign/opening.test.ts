/*
 * Checks the rules for opening worlds and levels against the real campaign table, so a change to
 * its star limits or ids can break these tests.
 */
import { expect, test } from "vitest";
import { CAMPAIGN_WORLDS } from "../../data/campaign/campaignTable";
import { currentLevel, currentWorld, isWorldOpen, levelState, lockReason, type Progress } from "./opening";

/**
 * The total is set apart from the stars and needn't match their sum, so each rule can be tried
 * alone.
 */
const progress = (total: number, stars: Record<string, number> = {}, granted: string[] = []): Progress => ({
  total,
  stars,
  granted,
});
/**
 * Takes a world's index from 0, whereas openWorlds answers with numbers from 1.
 */
const states = (world: number, at: Progress): string[] =>
  CAMPAIGN_WORLDS[world].levels.map((_, index) => levelState(CAMPAIGN_WORLDS[world], index, at));
const openWorlds = (at: Progress): number[] =>
  CAMPAIGN_WORLDS.flatMap((world, index) => (isWorldOpen(world, at) ? [index + 1] : []));
/** Three stars for each level of a world. */
const finished = (world: number): Record<string, number> =>
  Object.fromEntries(CAMPAIGN_WORLDS[world].levels.map(({ id }) => [id, 3]));

test("a new player stands at the first level, and the next world says what it needs", () => {
  const start = progress(0);
  expect(currentWorld(start).id).toBe("summer");
  expect(states(0, start)).toEqual(["current", "locked", "locked", "locked", "locked"]);
  expect(lockReason(CAMPAIGN_WORLDS[0], 0, start)).toBeNull();
  expect(lockReason(CAMPAIGN_WORLDS[0], 1, start)?.key).toBe("cmap.lockedPrev");
  expect(lockReason(CAMPAIGN_WORLDS[1], 0, start)).toEqual({ key: "cmap.lockedStars", n: 8 });
});

test("stars open worlds, and a later world that was begun stays open", () => {
  expect(openWorlds(progress(30))).toEqual([1, 2, 3, 8]);
  // finished(1) fills the second world, which stays closed because only the total of 0 counts
  // there. finished(8) fills the ninth, which its own stars keep open.
  expect(openWorlds(progress(0, { ...finished(1), ...finished(8) }))).toEqual([1, 9]);
});

test("a level granted by the staff opens its world and itself alone", () => {
  // The third level of the fifth world. The first one there stays locked for want of stars, yet
  // its reason is "cmap.lockedPrev" because the world itself is open.
  const gift = progress(0, {}, [CAMPAIGN_WORLDS[4].levels[2].id]);
  expect(openWorlds(gift)).toEqual([1, 5]);
  expect(states(4, gift)).toEqual(["locked", "locked", "current", "locked", "locked"]);
  expect(lockReason(CAMPAIGN_WORLDS[4], 0, gift)?.key).toBe("cmap.lockedPrev");
});

test("when every open world is done, the player stands in the last of them", () => {
  // 7 stars are one short of the 8 that the second world needs, so the first is the only open one.
  const done = progress(7, finished(0));
  expect(currentLevel(CAMPAIGN_WORLDS[0], done)).toBe(-1);
  expect(currentWorld(done).id).toBe("summer");
  expect(currentWorld({ ...done, total: 15 }).id).toBe("jungle");
});
