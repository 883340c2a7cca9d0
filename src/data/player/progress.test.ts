/*
 * Checks the arithmetic of progress on plain saves: XP that turns into levels with their coins,
 * credits and colours, the count of stars, and campaign results. Results are chained, each save
 * going into the next call, because the reward depends on what the earlier one recorded.
 */
import { expect, test } from "vitest";
import { CAMPAIGN_LEVELS, MAX_STARS } from "../campaign/campaignTable";
import { grantProgress, levelUpCoins, levelUpCoinsBetween, recordLevelResult, totalStars } from "./progress";
import { defaultSave } from "./save";

test("XP raises the level, with its coins, credits and colours", () => {
  const save = defaultSave();
  const before = structuredClone(save);
  expect(grantProgress(save, 300, 0)).toMatchObject({ level: 2, xp: 90, coins: 255, credits: 3 });
  expect(save).toEqual(before);

  // Exactly the XP that level 19 asks for, so the level rises and 0 XP remains. Level 20 pays 100
  // coins, and a credit as a multiple of 5.
  const rich = grantProgress({ ...save, level: 19, coins: 0 }, 120 + 90 * 19, 0);
  expect(rich).toMatchObject({ level: 20, xp: 0, coins: 100, credits: 4 });
  expect(rich.owned.colors).toEqual([...save.owned.colors, "tropical", "galaxy", "aurora", "rainbow"]);

  const far = grantProgress(save, 50_000, 10);
  expect(far.coins).toBe(save.coins + 10 + levelUpCoinsBetween(1, far.level));
  // The starting level is not paid again: from 1 to 3 brings 5 + 10.
  expect([levelUpCoins(19), levelUpCoinsBetween(1, 3), levelUpCoinsBetween(5, 5)]).toEqual([90, 15, 0]);
});

test("only stars of levels and the staff's bonus count", () => {
  const save = defaultSave();
  const levels = CAMPAIGN_LEVELS.slice(0, 11).map(({ id }) => [id, 3]);
  // Eleven levels give 33, since the 7 counts as 3. The bonus adds 5, and the unknown id nothing.
  save.campaign.stars = { ...Object.fromEntries(levels), [levels[10][0]]: 7, admin_bonus: 5, elsewhere: 3 };
  expect(totalStars(save)).toBe(38);
  save.campaign.stars.admin_bonus = 1000;
  expect(totalStars(save)).toBe(MAX_STARS);
});

test("the first win of a level brings its reward, and no later one", () => {
  const reward = { coins: 40, xp: 60 };
  // A loss still records its best share, 47.25 rounded to 47.3, but leaves the reward unclaimed
  // for a later win.
  const lost = recordLevelResult(defaultSave(), "s1", 0, 47.25, reward);
  expect(lost.granted).toBeNull();
  expect(lost.save.campaign).toEqual({ stars: { s1: 0 }, best: { s1: 47.3 }, claimed: {} });

  const won = recordLevelResult(lost.save, "s1", 3, 30, reward);
  expect(won.granted).toEqual(reward);
  expect(won.save).toMatchObject({ coins: 290, xp: 60 });
  expect(won.save.campaign).toEqual({ stars: { s1: 3 }, best: { s1: 47.3 }, claimed: { s1: true } });

  const again = recordLevelResult(won.save, "s1", 3, 90, reward);
  expect(again.granted).toBeNull();
  expect(again.save.coins).toBe(290);
});
