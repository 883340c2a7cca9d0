/*
 * Checks mode rules on small drawn boards: a digit is land of the entity with that index, a small
 * letter its trail, a dot land that nobody holds. A test sets fields of the match by hand, calls a
 * rule or a whole step, and compares the board, the cell counts or the winner. The takeover and
 * newcomer tests move state.time themselves, so nothing depends on real time. Takeovers need a
 * later advance of the sweeps before the board shows their result.
 */
import { expect, test, vi } from "vitest";
import { setGridSize } from "../core/tuning";
import { eliminateEntity } from "./eliminate";
import { silentHooks } from "./lab/headless";
import { boardText, standAt, testBoard } from "./lab/testBoard";
import { createMatch, stepMatch } from "./match";
import { finishMission, newMissionState } from "./missions";
import {
  checkClassicWin,
  resetAonRound,
  resetRound,
  startNpcWaves,
  stepAllOrNothing,
  stepNpcWave,
} from "./modes";
import { departEntity, joinRemoteEntity } from "./peers/remote";
import { claimPickup } from "./pickups";
import { respawnAway, reviveAt } from "./spawn/spawn";
import { placeEntityAt } from "./spawn/startLand";
import { advanceSweeps, startTakeover } from "./takeover";
import type { MatchState, NetHooks } from "./types";

const color = { base: "#ff5ea8", light: "#ffa6d1" };

/**
 * A fresh spy for each call, so the number of wins is counted per match.
 */
const hooks = (): NetHooks => ({ ...silentHooks(), onWin: vi.fn() });

// ---------------------------------------------------------------- all or nothing

test("a killer takes over the victim's land, nearest first, and keeps its own open trail", () => {
  // The killer has 1 cell of land and 2 of trail, the victim 9 cells. The trail turns into land
  // too, which gives 1 + 2 + 9 = 12 at the end.
  const state = testBoard(["0aa111111111.."]);
  const [killer, victim] = state.entities;
  state.allOrNothing = true;
  standAt(victim, 3, 0);
  startTakeover(state, victim, killer);
  expect([victim.cells, killer.trail, state.aonTakeovers]).toEqual([0, [], 1]);

  // Halfway through, 4 of the 9 cells have changed hands, counted from the victim's place at x =
  // 3. The victim's own count is 0 from the start, though the board still shows the other 5 as its
  // land.
  state.time += state.aonSweeps[0].dur / 2;
  stepAllOrNothing(state);
  expect(boardText(state, 14)).toEqual(["000000011111.."]);
  state.time += 3;
  stepAllOrNothing(state);
  expect(boardText(state, 14)).toEqual(["000000000000.."]);
  expect([killer.cells, victim.cells, state.aonSweeps.length]).toEqual([12, 0, 0]);
});

// The second takeover starts before the first has moved a cell, so the middle entity falls while
// land is still due to it. The last one must get all of it: 2 + 4 + 4 = 10.
test("land on its way to a killer goes on to whoever takes that killer out", () => {
  const state = testBoard(["0011112222"]);
  const [last, middle, first] = state.entities;
  state.allOrNothing = true;
  startTakeover(state, first, middle);
  startTakeover(state, middle, last);
  state.time += 3;
  stepAllOrNothing(state);
  expect([last.cells, middle.cells, first.cells]).toEqual([10, 0, 0]);
});

// Entity 0 takes over from entity 1, while 2 and 3 have no part in it. Changes to those two or a
// newcomer must leave the one sweep running; a respawn of the victim or the departure of the
// killer must remove it.
test("a takeover runs on while others come and go, and ends with its killer or its victim", () => {
  const running = (change: (state: MatchState) => void): number => {
    const state = testBoard([...Array(30).fill("0".repeat(60)), ...Array(30).fill("1".repeat(60))], 4);
    state.allOrNothing = true;
    startTakeover(state, state.entities[1], state.entities[0]);
    change(state);
    return state.aonSweeps.length;
  };
  const look = { name: "", base: "#123456", light: "#123456", hat: "", species: "kid" };
  expect(running((state) => respawnAway(state, state.entities[2]))).toBe(1);
  expect(running((state) => departEntity(state, state.entities[3]))).toBe(1);
  expect(running((state) => joinRemoteEntity(state, "u:9", look, { x: 3, y: 3 }))).toBe(1);
  expect(running((state) => respawnAway(state, state.entities[1]))).toBe(0);
  expect(running((state) => departEntity(state, state.entities[0]))).toBe(0);
});

test("the land of the fallen ends in the same hands, whatever the order of the news", () => {
  const falls = [
    { victim: 1, killer: 2 },
    { victim: 2, killer: 3 },
  ];
  // Two that felled each other leave no heir, so the land of both becomes free.
  const felledEachOther = [
    { victim: 1, killer: 2 },
    { victim: 2, killer: 1 },
  ];
  // No time passes here: the true flag makes advanceSweeps finish what is pending at once, as
  // stepAllOrNothing does before a win.
  const boardAfter = (news: typeof falls) => {
    const state = testBoard(["0112233"]);
    state.io = hooks();
    state.allOrNothing = true;
    for (const { victim, killer } of news) {
      eliminateEntity(state, state.entities[victim], false, state.entities[killer]);
    }
    advanceSweeps(state, true);
    return boardText(state, 7)[0];
  };
  for (const [news, board] of [
    [falls, "0333333"],
    [felledEachOther, "0....33"],
  ] as const) {
    // In reverse order, entity 2 has already fallen to 3 when it is named as the killer of 1. The
    // land of 1 must then pass on to 3. toReversed makes a copy, so the first order stays as it
    // is.
    expect([boardAfter(news), boardAfter(news.toReversed())]).toEqual([board, board]);
  }
});

// Entities 1 and 2 both have no land and no sweep is running, so the protection of 2 is all that
// keeps it alive.
test("whoever loses all land falls, unless protected", () => {
  const state = testBoard(["00.."], 3);
  state.io = hooks();
  state.allOrNothing = true;
  state.entities[2].protect = 1;
  stepAllOrNothing(state);
  expect(state.entities.map(({ alive }) => alive)).toEqual([true, false, true]);
});

test("a round is won by land, never by an NPC, and stamped with the shared clock", () => {
  // Both modes share the same win rule. The bot holds 9 of 10 cells throughout, and between the
  // two checks just its uid changes, so the prefix alone decides.
  for (const check of [stepAllOrNothing, checkClassicWin]) {
    const state = testBoard(["1111111110"]);
    const [player, bot] = state.entities;
    state.io = hooks();
    state.wallClock = () => 1234;
    player.uid = "u:1";
    bot.uid = "npc:1";
    check(state);
    expect(state.aon.winner).toBeNull();

    bot.uid = "u:2";
    check(state);
    expect(state.aon).toEqual({ winner: { uid: "u:2", name: "P1", color: bot.base }, at: 1234 });
    expect(state.io.onWin).toHaveBeenCalledExactlyOnceWith(bot);
  }
});

// ---------------------------------------------------------------- new boards

test("a new round clears the board and the winner, a new stage brings everybody back", () => {
  const state = testBoard(Array(12).fill("000000111111"));
  const [player, bot] = state.entities;
  const before = state.owner;
  state.aon = { winner: { uid: "u:1", name: "P0", color: "#ff0000" }, at: 5 };
  resetAonRound(state);
  // The board gets a new owner array, so a reference taken before the reset no longer shows the
  // current land.
  expect(state.owner).not.toBe(before);
  expect([state.aon.winner, player.cells, bot.cells, player.protect, bot.protect]).toEqual([
    null,
    0,
    0,
    5,
    5,
  ]);

  // The fall and the boost give resetRound something to undo. Its protection is assigned after the
  // revival and replaces the 5 seconds from before, whereas resetAonRound keeps the longer of the
  // two.
  bot.home = { x: 10, y: 10 };
  eliminateEntity(state, bot, false, null);
  bot.boosts = { SPEED: 3 };
  resetRound(state, 4);
  expect([bot.alive, bot.boosts, bot.protect, bot.cx, bot.cy]).toEqual([true, {}, 4, 10, 10]);
  expect(bot.cells).toBeGreaterThanOrEqual(12);
});

// ---------------------------------------------------------------- newcomers

test("newcomers arrive until the match is full, but not in its last seconds", () => {
  setGridSize(120);
  const state = createMatch({ color, bots: 2, difficulty: "HARD" });
  // A bot every 10 seconds, up to 5 entities, none in the last 15 seconds.
  startNpcWaves(state, 10, 5, 15);
  const countAt = (time: number, timeLeft: number) => {
    state.time = time;
    state.timeLeft = timeLeft;
    stepNpcWave(state);
    return state.entities.length;
  };
  // The match starts with 3 entities. The first bot comes at 10 and sets the next time to 20, so
  // nothing happens at 19.
  expect([countAt(9, 90), countAt(10, 90), countAt(19, 90)]).toEqual([3, 4, 4]);
  // With 14 seconds left the wave returns before it moves its next time, so the same moment with
  // 15 left still brings a bot. At 40 the match is full, which ends the waves for good.
  expect([countAt(30, 14), countAt(30, 15), countAt(40, 90)]).toEqual([4, 5, 5]);
  const newcomer = state.entities[4];
  expect([newcomer.remote, newcomer.uid, newcomer.speed]).toEqual([false, "", state.entities[1].speed]);
  expect(newcomer.cells).toBeGreaterThanOrEqual(12);
  // Four are present now, but the full match has set the next time to Infinity, so the free place
  // isn't filled.
  newcomer.departed = true;
  expect(countAt(50, 90)).toBe(5);
});

// ---------------------------------------------------------------- missions

test("the local player alone starts a mission, and wins it by its count", () => {
  const state = testBoard(Array(40).fill("0".repeat(40)), 2);
  const [player, bot] = state.entities;
  standAt(player, 20, 20);
  state.ioMissions = newMissionState();
  const missions = state.ioMissions;
  missions.next = 0;
  stepMatch(state, 0.01);
  const box = state.pickups.find(({ mission }) => mission);
  if (!box) throw new Error("no mission box");
  const distance = Math.sqrt((box.x - 20.5) ** 2 + (box.y - 20.5) ** 2);
  // Measured from the centre of the player's cell, (20.5, 20.5).
  expect(distance).toBeGreaterThanOrEqual(10);
  expect(distance).toBeLessThanOrEqual(32);

  // Marked as taken by hand before each claim. The bot's claim must put the box back for the
  // player and start nothing.
  box.taken = true;
  claimPickup(state, bot, box);
  expect([box.taken, missions.active]).toEqual([false, null]);
  box.taken = true;
  claimPickup(state, player, box);
  const active = missions.active;
  if (!active) throw new Error("no mission");

  // Adds exactly the goal to the count that this kind of mission watches, so the next step finds
  // it won.
  if (active.kind === "COINS") state.coinIcons += active.goal;
  else player.kos += active.goal;
  stepMatch(state, 0.01);
  expect([missions.result?.won, state.coins, missions.active, missions.next]).toEqual([true, 50, null, 5]);
  // No mission is active any more, so a second finish must not pay the 50 coins again.
  finishMission(state, true);
  expect(state.coins).toBe(50);
});

test("the mission box comes along into the next life", () => {
  const state = testBoard(Array(150).fill(".".repeat(150)), 2);
  const [player] = state.entities;
  state.ioMissions = newMissionState();
  state.ioMissions.next = 0;
  // The two places are about 155 cells apart. A box left near the first can't be within 33 cells
  // of the second, so it has to move along, and the length of 1 shows that no old one stays
  // behind.
  for (const [x, y] of [
    [20, 20],
    [130, 130],
  ]) {
    placeEntityAt(state, player, { x, y });
    reviveAt(state, player, { x, y });
    stepMatch(state, 0.01);
    const boxes = state.pickups.filter(({ mission }) => mission);
    expect(boxes).toHaveLength(1);
    expect(Math.hypot(boxes[0].x - x, boxes[0].y - y)).toBeLessThan(33);
  }
});
