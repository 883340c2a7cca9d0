/*
 * Checks how a match is created, stepped and stopped. Generated worlds serve for the contents of a
 * new match, tiny boards drawn as text for the end of time and for standing still. The grid size
 * is shared state, so a test that generates a world sets it first, while testBoard sets it from
 * its own rows.
 */
import { expect, test } from "vitest";
import { setGridSize } from "../core/tuning";
import { testBoard } from "./lab/testBoard";
import { createMatch, stepEffects, stepMatch } from "./match";
import { setOwner } from "./territory";
import type { MatchConfig } from "./types";

const color = { base: "#ff5ea8", light: "#ffa6d1" };

test("an offline match holds its bots, coins and boxes", () => {
  setGridSize(120);
  const config: MatchConfig = { color, bots: 7, difficulty: "EXPERT", botSpeedScale: 2, spawnSeed: 3 };
  const state = createMatch({ ...config, playerSlot: -1 });
  const { spawns } = state.world;
  // Slot -1 wraps around to the last of the eight spawns, and the bots follow from slot 0.
  expect(state.entities.map(({ home }) => home)).toEqual(
    [7, 0, 1, 2, 3, 4, 5, 6].map((slot) => spawns[slot]),
  );
  // Doubled bot speed runs into the cap of 95% of the player's 10, which is 9.5.
  expect(state.entities.map(({ speed }) => speed)).toEqual([10, 9.5, 9.5, 9.5, 9.5, 9.5, 9.5, 9.5]);
  expect(new Set(state.entities.map(({ base }) => base)).size).toBe(8);
  expect(state.entities.every(({ cells }) => cells >= 12)).toBe(true);
  const kinds = state.pickups.map(({ kind }) => kind);
  expect([kinds.filter((kind) => kind === "COIN").length, kinds.length, state.timeLeft]).toEqual([
    34, 42, 150,
  ]);
});

test("online players build the same world without agreeing on a spawn seed", () => {
  setGridSize(180);
  const [here, there] = ["u:1", "u:2"].map((uid) =>
    createMatch({ color, io: { uid }, worldId: "io", spawnSlots: 8, bots: 5, untimed: true }),
  );
  setGridSize(120);
  expect(there.world.spawns).toEqual(here.world.spawns);
  expect(there.world.deco).toEqual(here.world.deco);
  // Coins grow with the area: 34 * 180 * 180 / 120² is 76.5, rounded to 77. The five bots asked
  // for are left out online.
  expect([here.entities.length, here.pickups.length, here.boxesEnabled, here.io]).toEqual([
    1,
    77,
    false,
    null,
  ]);
});

test.each([
  { name: "alone, whoever holds most wins", teams: [], winner: 2 },
  { name: "the leading team's best member wins", teams: ["red", "red", "blue"], winner: 1 },
])("at the end of time $name", ({ teams, winner }) => {
  // Entities 0, 1 and 2 hold 3, 4 and 6 cells. Red has 7 against 6, so its larger member wins
  // although entity 2 holds more.
  const state = testBoard(["000", "111", "1..", "222", "222"]);
  teams.forEach((team, id) => {
    state.entities[id].team = team;
  });
  state.timeLeft = 0.01;
  stepMatch(state, 0.02);
  expect([state.over, state.winnerId, state.timeLeft]).toEqual([true, winner, 0]);
});

test("a paused or decided match stands still", () => {
  const state = testBoard(["0001"]);
  state.paused = true;
  stepMatch(state, 0.02);
  stepEffects(state, 0.02);
  expect([state.time, state.fxTime]).toEqual([0, 0]);

  state.paused = false;
  state.classicWin = true;
  state.aon.winner = { uid: "u:1", name: "P0", color: "#ff0000" };
  setOwner(state, 3, 0);
  stepMatch(state, 0.02);
  stepEffects(state, 0.02);
  expect([state.time, state.fxTime]).toEqual([0, 0.02]);
});
