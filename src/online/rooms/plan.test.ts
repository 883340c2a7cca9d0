/*
 * Checks `planRound` and `roundSeeds` against worked examples. `testRoom` and `testSeat` build the
 * rows, and a case compares only the fields that it names. The seat order of `players` matters
 * throughout, since it decides the slot and the team of whoever has chosen none.
 */
import { expect, test } from "vitest";
import type { Room } from "./api";
import { type MatchPlan, planRound, roundSeeds } from "./plan";
import { testRoom, testSeat } from "./testRows";

const TEAM = { game_mode: "team_deathmatch" };
const unchosen = (count: number) => Array<null>(count).fill(null);

// "constructor" is a key that plain objects inherit, so a careless table lookup would find it.
// Blue wins ties: blue 3 and red 1 get red, red, then blue at 3 to 3, then red. With `auto_npc`,
// blue 2, red 0 and green 1 are filled up to 2 each, so only three of six join.
test.each<[string, Partial<Room>, chosen: (string | null)[], me: number, Partial<MatchPlan>]>([
  [
    "an unknown mode is a battle without teams",
    { game_mode: "constructor" },
    ["red", null],
    1,
    { gameMode: "deathmatch", myTeam: null, npcTeams: [], slot: 1, humans: 2, npcs: 4, slots: 6 },
  ],
  ["computer players switched off", { npc_enabled: false }, unchosen(2), 0, { npcs: 0, slots: 2 }],
  [
    "a team out of play gives way to the seat's",
    TEAM,
    ["red", "green", null],
    1,
    { teams: ["red", "red", "blue"], myTeam: "red" },
  ],
  [
    "computer players join the smallest team, in a tie the first",
    TEAM,
    ["blue", "blue", "blue", "red"],
    0,
    { npcTeams: ["red", "red", "blue", "red"] },
  ],
  [
    "evening out stops at the largest team",
    { ...TEAM, team_count: 3, auto_npc: true, npc_count: 6 },
    ["blue", "blue", "green"],
    2,
    { npcTeams: ["red", "red", "green"], npcs: 3, myTeam: "green" },
  ],
  ["even teams need nobody", { ...TEAM, auto_npc: true }, unchosen(2), 0, { npcs: 0, slots: 2 }],
  ["sixteen spawn points, alone", { npc_count: 6 }, unchosen(16), 0, { npcs: 0, slots: 16 }],
  ["sixteen spawn points, in teams", TEAM, unchosen(15), 0, { npcTeams: ["red"], slots: 16 }],
])("%s", (_name, columns, chosen, me, plan) => {
  const players = chosen.map((team, seat) => testSeat(`p${seat}`, { team }));
  expect(planRound(testRoom(columns), players, `p${me}`)).toMatchObject(plan);
});

// The seat given up by p1 still counts, so `humans` stays 2 and no slot moves.
test("there is no plan for somebody without a seat, or who has given it up", () => {
  const players = [testSeat("p0"), testSeat("p1", { left_at: "2030-01-01T12:00:09Z" })];
  const plans = ["p0", "p1", "p2"].map((userId) => planRound(testRoom(), players, userId));
  expect(plans).toEqual([expect.objectContaining({ slot: 0, humans: 2 }), null, null]);
});

// In round 40,000 the sum is 4,981,052,081; less 2^32 that is 686,084,785.
test("the seeds of a round wrap round as every client expects", () => {
  expect(roundSeeds(99_999, 1)).toEqual({ seed: 1012, spawnSeed: 791_996_810 });
  expect(roundSeeds(99_999, 40_000).spawnSeed).toBe(686_084_785);
});
