/*
 * Runs the territory functions on tiny boards written as text, where a digit is a cell owned by
 * that entity id, then compares counts, standings or the board printed back.
 */
import { expect, test } from "vitest";
import { boardText, testBoard } from "./lab/testBoard";
import { clearBoard, paintStartDisc, setOwner, teamPercent, teamStandings } from "./territory";

test("counts and version follow every change of owner", () => {
  const state = testBoard(["0011"]);
  const [player, bot] = state.entities;
  const version = state.landVersion;
  setOwner(state, 2, 0);
  // The repeat returns early, so the three calls raise the version by only 2.
  setOwner(state, 2, 0);
  setOwner(state, 0, -1);
  expect([player.cells, bot.cells, state.landVersion]).toEqual([2, 1, version + 2]);
  // Mimics a takeover, which zeroes the victim's count while its cells still carry its id; losing
  // cell 3 must not take the count to -1.
  bot.cells = 0;
  setOwner(state, 3, 0);
  expect(bot.cells).toBe(0);
});

test("a start disc takes 49 free cells, and no water or foreign land", () => {
  const state = testBoard(Array(11).fill("..........."), 2);
  const [player, bot] = state.entities;
  player.home = { x: 5, y: 5 };
  bot.home = { x: 10, y: 5 };
  // Water at (1, 5), the disc's westmost cell, 4 from home, turns 49 into 48.
  state.world.land[5 * 11 + 1] = 0;
  paintStartDisc(state, player);
  paintStartDisc(state, bot);
  expect(player.cells).toBe(48);
  expect(boardText(state, 11)[5]).toBe(".~000000001");
});

test("teams with equal land stand in a fixed order", () => {
  const state = testBoard(["001122334."]);
  ["red", "zebra", "blue", "ant", "zebra"].forEach((team, id) => {
    state.entities[id].team = team;
  });
  // Without entity 4 each team holds 2 cells; zebra precedes ant because it appears first.
  state.entities[4].departed = true;
  expect(teamStandings(state).map(({ team }) => team)).toEqual(["blue", "red", "zebra", "ant"]);
  state.keepTerritory = true;
  expect(teamStandings(state)[0]).toEqual({ team: "zebra", cells: 3, percent: 30 });
  expect(teamPercent(state, state.entities[4])).toBe(30);
});

test("a new board is a new pair of arrays with nobody on it", () => {
  const state = testBoard(["00aa1b"]);
  const { owner, trailOwner } = state;
  clearBoard(state);
  expect(state.owner).not.toBe(owner);
  expect(state.trailOwner).not.toBe(trailOwner);
  expect(boardText(state, 6)).toEqual(["......"]);
  expect(state.entities.map(({ cells, trail }) => cells + trail.length)).toEqual([0, 0]);
});
