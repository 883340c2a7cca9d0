/*
 * Checks that a trail's cells, their marks on the board and the drawn line stay in step through
 * growth, cuts and clearing. Each test starts from the same walk along cells 6 to 11, the second
 * row of a board 6 wide.
 */
import { expect, test } from "vitest";
import { boardText, standAt, testBoard } from "./lab/testBoard";
import { appendTrailPoint, clearTrail, layTrailCell, trimTrailThrough, trimTrailToLand } from "./trail";

/** A trail from x = 0 to 5 with a line through its cells' centres. */
function walked() {
  const state = testBoard(["......", "aaaaaa"], 2);
  const player = state.entities[0];
  standAt(player, 5, 1);
  appendTrailPoint(player, 4.5, 1.5);
  return { state, player };
}

test("a line that begins late starts with the trail's cells", () => {
  const { player } = walked();
  const xs = player.trailPts.filter((_, i) => i % 2 === 0);
  expect(xs).toEqual([0.5, 1.5, 2.5, 3.5, 4.5, 4.5, 5.5]);
  // A move of 0.1 is under the least gap of 0.15, so the line stays at 7 points, 14 numbers.
  player.px += 0.1;
  appendTrailPoint(player, 5.5, 1.5);
  expect(player.trailPts).toHaveLength(14);
});

test("a cut removes the trail's start and the line up to there", () => {
  const { state, player } = walked();
  expect(trimTrailThrough(state, player, 0)).toBe(false);
  // Cells 6, 7 and 8 go, but the line keeps its last point inside cell 8, x = 2.5, as its new
  // start.
  expect(trimTrailThrough(state, player, 8)).toBe(true);
  expect(boardText(state, 6)).toEqual(["......", "...aaa"]);
  expect([...player.trailSet]).toEqual([9, 10, 11]);
  expect(player.trailPts[0]).toBe(2.5);
  trimTrailThrough(state, player, 11);
  expect(player.trailPts).toEqual([]);
});

test("land that arrives under the trail swallows its start", () => {
  const { state, player } = walked();
  // Cell 8 isn't owned, yet it goes too: the cut runs through the last owned cell, 9.
  state.owner[7] = state.owner[9] = 0;
  trimTrailToLand(state, player);
  expect(player.trail).toEqual([10, 11]);
  expect(player.trailPts[0]).toBe(3.5);
});

test("clearing leaves the marks of others, and a copy for late news", () => {
  const { state, player } = walked();
  // The mark on cell 6 passes to the bot while the player's trail still lists the cell.
  layTrailCell(state, state.entities[1], 6);
  state.time = 3;
  clearTrail(state, player);
  expect(boardText(state, 6)).toEqual(["......", "b....."]);
  expect(player.trailPts).toEqual([]);
  expect(player.recentTrail).toEqual([6, 7, 8, 9, 10, 11]);
  expect(player.recentTrailAt).toBe(3);
});
