/*
 * Walks entities over small text boards one arrival at a time and checks who falls, what is
 * captured and what the hooks hear. Some cases call `eliminateEntity` directly, for a second cut
 * or a death without a cutter. State carries over between the steps of a test, so their order
 * matters.
 */
import { expect, test, vi } from "vitest";
import { enterCell } from "./cellEntry";
import { eliminateEntity } from "./eliminate";
import { boardText, standAt, testBoard } from "./lab/testBoard";
import type { MatchEntity, MatchState, NetHooks } from "./types";

function arrive(state: MatchState, entity: MatchEntity, x: number, y: number): void {
  // `enterCell` takes the cell from the entity's position, so the entity has to stand there first.
  standAt(entity, x, y);
  enterCell(state, entity);
}

function fakeHooks() {
  return { onDeath: vi.fn(), onCapture: vi.fn(), onCut: vi.fn(), onLine: vi.fn() };
}

test("out, around and home again makes land", () => {
  const state = testBoard(["0...", "0...", "0..."]);
  const player = state.entities[0];
  player.protect = 5;
  const way = [
    [1, 0],
    [2, 0],
    [2, 1],
    [2, 2],
    [1, 2],
  ];
  for (const [x, y] of way) arrive(state, player, x, y);
  expect(player.protect).toBe(0);
  expect(boardText(state, 4)).toEqual(["0aa.", "0.a.", "0aa."]);
  // Reaching 1, 2 beside its own land closed nothing; the step onto that land does, and it takes
  // the hole at 1, 1 along with the trail.
  arrive(state, player, 0, 2);
  expect(boardText(state, 4)).toEqual(["000.", "000.", "000."]);
});

test("whoever cuts a trail takes its owner out; the last one standing wins", () => {
  const state = testBoard(["0....", "1bbb.", "2...."]);
  const [player, rival, third] = state.entities;
  rival.boosts.SPEED = 3;
  arrive(state, player, 2, 1);
  expect(rival).toMatchObject({ alive: false, lifeStatus: "ELIMINATED", killedBy: 0, boosts: {} });
  // The rival keeps its land and loses its trail; the a is the player's own, laid after the cut in
  // the same arrival.
  expect(boardText(state, 5)[1]).toBe("1.a..");
  expect(player.kos).toBe(1);
  expect(state).toMatchObject({ coins: 15, xp: 40, playerKOs: 1, aliveCount: 2, tension: 0.5, over: false });

  // Cell 7 holds the player's trail from the arrival above, so this time the player is the one
  // cut.
  arrive(state, third, 2, 1);
  expect(state.elimination).toMatchObject({ eliminated: true, by: { name: "P2", color: third.base } });
  expect(state).toMatchObject({ over: true, winnerId: 2 });
});

test("mates, the protected and the shielded survive a cut", () => {
  const state = testBoard(["0.....", "1bbbb.", "2....."]);
  const [player, rival] = state.entities;
  player.team = rival.team = "red";
  arrive(state, player, 2, 1);
  expect(boardText(state, 6)[1]).toBe("1bbbb.");

  player.team = "blue";
  rival.protect = 1;
  arrive(state, player, 4, 1);
  expect(rival.alive).toBe(true);

  rival.protect = 0;
  rival.boosts.SHIELD = 4;
  arrive(state, player, 3, 1);
  // The cut at cell 9 uses up the shield and drops the trail up to and including that cell: of 7
  // to 10 only 10 is left.
  expect(rival).toMatchObject({ alive: true, boosts: { SHIELD: 0 }, trail: [10] });
  // The same crossing, a cell further on.
  eliminateEntity(state, rival, true, player, 10);
  expect(rival.alive).toBe(true);
  state.time += 0.5;
  eliminateEntity(state, rival, true, player, 10);
  // The repeated call finds the rival already out and must not count a second knockout.
  eliminateEntity(state, rival, true, player, 10);
  expect(player.kos).toBe(1);
});

test("fresh trail under a standing rival is cut at once", () => {
  const state = testBoard(["0..1", "2..."]);
  const [player, rival] = state.entities;
  standAt(rival, 2, 0);
  // There is no trail here to cut, so the player lays its own under the rival and falls by it.
  arrive(state, player, 2, 0);
  expect(player).toMatchObject({ alive: false, killedBy: 1 });
  expect(rival.kos).toBe(1);
});

test("the own trail stops a walker on the grid only", () => {
  for (const free of [true, false]) {
    const state = testBoard(["0aaa", "1..."]);
    const player = state.entities[0];
    player.free = free;
    arrive(state, player, 2, 0);
    expect(player.alive).toBe(free);
    expect(player.killedBy).toBe(free ? undefined : -1);
  }
});

test("online, a remote rival's client decides, and a shield's line is reported", () => {
  const state = testBoard(["0....", "1bbb.", "2cc.."]);
  const [player, rival, bot] = state.entities;
  const hooks = fakeHooks();
  state.io = hooks as Partial<NetHooks> as NetHooks;
  state.wallClock = () => 100;
  rival.remote = true;
  rival.uid = "u:rival";
  arrive(state, player, 2, 1);
  expect(hooks.onCut).toHaveBeenCalledWith(rival, player, 7);
  expect(rival.alive).toBe(true);
  expect(player.visited).toEqual([{ cell: 7, at: 100 }]);

  bot.boosts.SHIELD = 1;
  eliminateEntity(state, bot, false, rival, 11);
  expect(hooks.onLine).toHaveBeenCalledWith(bot, [12]);
  // With hooks set, the wall clock is moved on instead of `state.time`; a second later the bot's
  // spent shield no longer saves it.
  state.wallClock = () => 101;
  eliminateEntity(state, bot, false, rival, 12);
  eliminateEntity(state, player, false, null);
  expect(hooks.onDeath.mock.calls).toEqual([
    [bot, "u:rival"],
    [player, null],
  ]);
  // One entity is left standing, which ends the match in the test without hooks but not here.
  expect(state.over).toBe(false);
});

test("a boss-rush player goes down instead of out", () => {
  const state = testBoard(["0aaa", "1..."]);
  const player = state.entities[0];
  // With this callback set, the fall is handed to it and the rival gets no knockout.
  state.onPlayerDown = vi.fn();
  eliminateEntity(state, player, false, state.entities[1]);
  expect(state.onPlayerDown).toHaveBeenCalledOnce();
  expect(player).toMatchObject({ alive: true, trail: [] });
  expect(state.entities[1].kos).toBe(0);
});
