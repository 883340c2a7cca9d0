/*
 * Renders each kind of result card to plain HTML and checks which texts appear and which don't.
 * The cases start from a won and a fallen result and change just what matters to them. A separate
 * test compares the markup of the run's statistics, since an icon can't be found by its text.
 */
import { renderToStaticMarkup } from "react-dom/server";
import { describe, expect, test } from "vitest";
import { findLevel, nextLevel } from "../../../data/campaign/campaign";
import { defaultSave } from "../../../data/player/save";
import type { MatchResult, ResultCard } from "../state";
import { PlayCard } from "./PlayCard";
import { RunStats } from "./parts";

const won: MatchResult = {
  percent: 38.42,
  rank: 1,
  totalPlayers: 6,
  time: 75.9,
  eliminated: false,
  by: null,
  lastStanding: false,
  won: true,
  newBest: false,
};
/**
 * Keeps rank 1 from `won`, which the trophy test relies on: most land, but fallen.
 */
const fallen: MatchResult = { ...won, eliminated: true, won: false, by: { name: "Pip", color: "#ff7a2e" } };
const place = findLevel("s1")!;
/**
 * Zeros and not null, so a cleared level has to show "+0" while one without a grant must not.
 */
const card = { result: won, save: defaultSave(), granted: { xp: 0, coins: 0 } };
const level: ResultCard = {
  ...card,
  kind: "level",
  place,
  stars: 3,
  next: nextLevel("s1"),
  unlocked: true,
};

/**
 * A closing "<" in a text is the start of the tag after it, so "NEXT LEVEL<" passes only if no
 * arrow follows the words. The numbers are rounded for display: 38.42 becomes "38.4%", and 75.9
 * seconds become "1:15", not "1:16". "Capture" belongs to the level's goal, which a player who
 * fell doesn't see.
 */
const CASES: { name: string; card: ResultCard; shows: string[]; hides: string[] }[] = [
  {
    name: "a level that was lost",
    card: { ...card, kind: "run", place, result: fallen },
    shows: ["Sunny Start", "ELIMINATED!", "Pip", "0/3", "Play again"],
    hides: ["Capture"],
  },
  {
    name: "the last one standing in a quick game",
    card: { ...card, kind: "run", place: null, result: { ...won, lastStanding: true } },
    shows: ["Quillmoor Champion!", "Last One Standing!", "38.4%", "1:15"],
    hides: ["/3"],
  },
  {
    name: "a level that was cleared",
    card: level,
    shows: ["Summer", "Level 1", "3/3", "NEXT LEVEL<", "CAMPAIGN MAP", "Unlocked", "+0"],
    hides: ["already collected"],
  },
  {
    name: "a level that was cleared again",
    card: { ...level, granted: null, unlocked: false },
    shows: ["Reward already collected", "NEXT LEVEL"],
    hides: ["+0", "Unlocked"],
  },
  {
    name: "a map that was cleared",
    card: { ...card, kind: "map", index: 0, next: 1 },
    shows: ["Map 1 of 24", "MAP CLEARED!", "Next map", "NEXT MAP<"],
    hides: ["START FROM"],
  },
  {
    name: "the last map",
    card: { ...card, kind: "map", index: 23, next: null },
    shows: ["ALL MAPS CLEARED!", "PLAY AGAIN"],
    hides: ["Next map", "NEXT MAP"],
  },
  {
    name: "a map that was lost on the own trail",
    card: { ...card, kind: "map", index: 4, next: null, result: { ...fallen, by: null } },
    shows: ["ELIMINATED!", "You ran into your own trail", "START FROM MAP 1"],
    hides: ["NEXT MAP"],
  },
];

test("the most land brings no trophy to somebody who fell", () => {
  const stats = (result: MatchResult) => renderToStaticMarkup(<RunStats result={result} />);
  // The markup of rank 2, with its number changed to 1, is what rank 1 looks like without a
  // trophy. The fallen player must match it exactly and the winner must not.
  const withMedal = stats({ ...won, rank: 2 }).replace(">#2<", ">#1<");
  expect(stats(fallen)).toBe(withMedal);
  expect(stats(won)).not.toBe(withMedal);
});

describe("the card of", () => {
  test.each(CASES)("$name", ({ card, shows, hides }) => {
    // Static rendering runs no effects, so the star sounds of the level card are never scheduled
    // here.
    const html = renderToStaticMarkup(
      <PlayCard card={card} actions={{ again() {}, play() {}, leave() {} }} />,
    );
    for (const text of shows) expect(html).toContain(text);
    for (const text of hides) expect(html).not.toContain(text);
  });
});
