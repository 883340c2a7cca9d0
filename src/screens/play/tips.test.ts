/*
 * Holds the campaign levels' blurbs to what the levels really contain. The first test picks the
 * levels whose blurb matches a word pattern, builds each with a fixed spawn seed and a default
 * save, and looks for the promised feature in the match. The second compares the number words of a
 * blurb with the target of its goal.
 */
import { expect, test } from "vitest";
import { GRID } from "../../core/tuning";
import { findLevel } from "../../data/campaign/campaign";
import { CAMPAIGN_LEVELS } from "../../data/campaign/campaignTable";
import { defaultSave } from "../../data/player/save";
import type { MatchState } from "../../sim/types";
import { isClearLand, labelComponents } from "../../sim/world/land";
import { campaignLevel } from "./level";

const pieces = (mask: Uint8Array, leastCells: number): number =>
  labelComponents(mask, GRID.w, GRID.h).sizes.filter((size) => size >= leastCells).length;

/** Whether the land hangs together by thin necks: it falls apart when its coasts lose five cells. */
function hasNecks({ world: { land } }: MatchState): boolean {
  const inland = land.map((_, cell) =>
    Number(isClearLand(land, cell % GRID.w, Math.floor(cell / GRID.w), 5)),
  );
  // Pieces under 20 cells don't count, so a crumb left by the shrinking is not taken for an isle.
  return pieces(inland, 20) > 1;
}

function hasInlandWater({ world }: MatchState): boolean {
  // Turns 0 into 1 and 1 into 0, so that water is what gets labelled.
  const water = world.land.map((cell) => 1 - cell);
  // One piece may be the sea around the land; a second one is cut off from it.
  return pieces(water, 20) > 1;
}

const hasProp = (type: string) => (match: MatchState) => match.world.deco.some((prop) => prop.type === type);

test.each<[RegExp, (match: MatchState) => boolean]>([
  [/\bisles?\b|causeway|cloud/i, hasNecks],
  [/lagoon|lake|pond|pool|oasis|waterhole|crater|river|stream|canal|channel|moat/i, hasInlandWater],
  [/\bbox|shield|freeze|magnet/i, (match) => match.boxesEnabled],
  [/new rivals|more rivals/i, (match) => Boolean(match.npcWave)],
  [/ghosts/, hasProp("ghost")],
  [/chests/, hasProp("chest")],
  [/wagons/, hasProp("wagon")],
  [/notes/, hasProp("musicnotes")],
])("a level whose tip speaks of %s has that", (words, has) => {
  // Collecting ids instead of a yes or no lets a failure name the levels at fault.
  const speaking = CAMPAIGN_LEVELS.filter(({ blurb }) => words.test(blurb)).map(({ id }) => id);
  const build = (id: string) => campaignLevel(findLevel(id)!, { spawnSeed: 1 }).build(defaultSave());
  expect(speaking.filter((id) => !has(build(id)))).toEqual([]);
});

test("a tip that counts boxes or rivals counts as the goal does", () => {
  const numbers = ["two", "three", "four", "five", "six"];
  for (const { id, blurb, objective } of CAMPAIGN_LEVELS) {
    if (objective.kind !== "BOXES" && objective.kind !== "KO") continue;
    const named = numbers.filter((word) => new RegExp(`\\b${word}\\b`, "i").test(blurb));
    // The list starts at "two", so a target of 4 reads index 2, "four".
    for (const word of named) expect(word, id).toBe(numbers[objective.target - 2]);
  }
});
