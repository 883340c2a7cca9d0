/*
 * Pins down the real campaign table together with the lookups, texts, star rules and unlocking
 * built on it. Since the tests read the shipped data and not a fixture, adding a level, moving a
 * world or rewording a tip can require new expected values here. Small helpers supply a level by
 * its id and a match result in which nothing was achieved, so each case states just what matters
 * to it.
 */
import { expect, test } from "vitest";
import type { Translator } from "../../i18n/translate";
import {
  bossName,
  campaignWorldOpen,
  findLevel,
  findWorld,
  type LevelResult,
  levelName,
  levelNumber,
  levelStars,
  levelTip,
  levelUnlocked,
  levelUnlockedById,
  nextLevel,
  objectiveProgress,
  objectiveText,
} from "./campaign";
import { CAMPAIGN_LEVELS, CAMPAIGN_WORLDS, MAX_STARS } from "./campaignTable";

const level = (id: string) => findLevel(id)!.level;
/**
 * The spread comes last, so a case's own fields replace the zeros.
 */
const outcome = (result: Partial<LevelResult>): LevelResult => ({
  percent: 0,
  kos: 0,
  boxes: 0,
  lastStanding: false,
  eliminated: false,
  ...result,
});

test("the table: 24 worlds of five levels, each level once, in the order of play", () => {
  expect(CAMPAIGN_WORLDS.map(({ levels }) => levels.length)).toEqual(Array(24).fill(5));
  expect(new Set(CAMPAIGN_LEVELS.map(({ id }) => id)).size).toBe(120);
  expect(MAX_STARS).toBe(360);
  expect(CAMPAIGN_LEVELS.filter(({ boxes }) => !boxes).map(({ id }) => id)).toEqual(["s1"]);
  // Not one for each world: summer and sunset have none, cosmic has two.
  expect(CAMPAIGN_LEVELS.filter(({ boss }) => boss).length).toBe(23);

  // "constructor" is a name that plain objects inherit; the lookup must treat it as unknown like
  // "s9".
  expect(["s1", "j1", "ck5", "s9", "constructor"].map(levelNumber)).toEqual([1, 6, 120, 0, 0]);
  // Play order follows the table, so k5 leads to cd1 although candy needs fewer stars than cosmic.
  expect(["s4", "s5", "k5", "ck5", "s9"].map((id) => nextLevel(id)?.level.id)).toEqual([
    "s5",
    "j1",
    "cd1",
    undefined,
    undefined,
  ]);
  expect([findLevel("s9"), findWorld("island")]).toEqual([null, undefined]);
});

test("every tip is one plain sentence of its own, and names Rush Boxes where the translations do", () => {
  for (const { id, blurb, objective, boss } of CAMPAIGN_LEVELS) {
    // A boss is a title: nobody of that name walks in the level.
    if (boss) expect(blurb, id).not.toContain(boss.split(" ").at(-1));
    expect(blurb, id).toMatch(/^[A-Z][A-Za-z ,:'-]+[.!]$/);
    if (objective.kind === "BOXES") expect(blurb, id).toMatch(/\bRush Box|\bboxes\b/i);
  }
  expect(new Set(CAMPAIGN_LEVELS.map(({ blurb }) => blurb)).size).toBe(120);
  const rush = CAMPAIGN_LEVELS.filter(({ blurb }) => blurb.includes("Rush")).map(({ id }) => id);
  expect(rush.join(" ")).toBe("s2 j4 u4 c4 cd4 a4 uw4 sp4 dk2 dc3 nt2");
});

test("texts come from the translator, and from the table where it has none", () => {
  const translated: Translator = (key) => `<${key}>`;
  const boss = level("k3");
  expect([levelName(boss), bossName(boss)]).toEqual(["Quillmoor Champion", "Prism Overlord"]);
  expect(levelTip(boss, translated)).toBe("<lvl.k3.tip>");
  // An empty translation falls back to the English text, just as a returned key does.
  expect(levelTip(boss, () => "")).toBe(boss.blurb);
  expect(bossName(level("s1"), translated)).toBeNull();
  expect(["s1", "s4", "j2", "s2", "j5"].map((id) => objectiveText(level(id).objective))).toEqual([
    "Capture 12% of the territory",
    "Eliminate 1 opponent",
    "Eliminate 2 opponents",
    "Collect 2 Rush Boxes",
    "Eliminate all opponents",
  ]);
});

test.each([
  ["s3", { percent: 25 }, 3],
  ["s3", { percent: 24.9 }, 0],
  ["s3", { percent: 80, eliminated: true }, 0],
  ["j2", { kos: 1, boxes: 9 }, 0],
  ["j2", { kos: 2 }, 3],
  ["j4", { boxes: 4 }, 3],
  ["j5", { kos: 9 }, 0],
  ["j5", { lastStanding: true }, 3],
])("stars of %s for %j: %i", (id, result, stars) => {
  expect(levelStars(level(id), outcome(result))).toBe(stars);
});

test("the shown percentage is rounded down, the goal is not", () => {
  expect(objectiveProgress(level("s5"), outcome({ percent: 59.5 }))).toEqual({
    value: 59,
    target: 60,
    unit: "%",
    done: false,
  });
});

test("worlds open with the star total, levels one after another", () => {
  const firstOpen = (total: number) =>
    CAMPAIGN_WORLDS.filter((_, world) => levelUnlocked(world, 0, {}, total)).map(({ id }) => id);
  // The ids come in table order, so candy, open from 30, is listed after sunset, open from 33.
  expect([0, 8, 30, 33].map(firstOpen)).toEqual([
    ["summer"],
    ["summer", "jungle"],
    ["summer", "jungle", "magic", "candy"],
    ["summer", "jungle", "magic", "sunset", "candy"],
  ]);
  expect([levelUnlocked(0, 1, {}, 0), levelUnlocked(0, 1, { s1: 3 }, 3)]).toEqual([false, true]);
  // The level before it has its star, but 3 in all is short of jungle's 8.
  expect(levelUnlocked(1, 1, { j1: 3 }, 3)).toBe(false);

  // Bonus entries and oversized ones count in full.
  const won = { s1: 3, s2: 3, s3: 3, s4: 3, s5: 3 };
  // Five wins make 15 of the 20 stars magic needs; the bonus of 6 lifts the sum to 21.
  expect(levelUnlockedById("m1", won)).toBe(false);
  expect(levelUnlockedById("m1", { ...won, admin_bonus: 6 })).toBe(true);
  expect(levelUnlockedById("s9", won)).toBe(false);
});

test("the map also keeps a world open in which a star was won", () => {
  const candy = findWorld("candy")!;
  // The star on s1 belongs to another world, so at 29 it doesn't keep candy open.
  expect([campaignWorldOpen(candy, 29, { s1: 3 }), campaignWorldOpen(candy, 30, {})]).toEqual([false, true]);
  expect(campaignWorldOpen(candy, 3, { cd1: 3 })).toBe(true);
});
