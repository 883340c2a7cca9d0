/*
 * Checks both ways of moving on drawn boards: from cell centre to cell centre with queued turns,
 * and freely with a heading. Tests place an entity, steer it and call the move function directly,
 * so no other rule of a match step interferes. The basic speed is 10 cells a second, from which
 * the expected places follow. Free steering keeps px and py beside the cell cx and cy, and a
 * mismatch between them means that the entity was put elsewhere.
 */
import { expect, test } from "vitest";
import { DOWN, LEFT, RIGHT, UP } from "./entity";
import { boardText, standAt, testBoard } from "./lab/testBoard";
import { moveFree, moveOnGrid } from "./movement";
import { entitySpeed, queueTurn, slowEntity, startFreeSteering, steerFree, tryDash } from "./steering";

/**
 * One frame; at the basic speed it covers 1/6 of a cell.
 */
const DT = 1 / 60;
const open = (w: number, h: number) => Array.from({ length: h }, () => ".".repeat(w));

test("speed: dash, boost, slow and the player's freeze", () => {
  const state = testBoard(open(3, 3), 2);
  const [player, bot] = state.entities;
  bot.boosts.FREEZE = 1;
  expect(entitySpeed(state, player)).toBe(10);
  player.boosts.FREEZE = 1;
  expect(entitySpeed(state, player)).toBe(10);
  // The player's freeze halves the bot's speed, though the bot holds one as well; the bot's own
  // did nothing to the player above.
  expect(entitySpeed(state, bot)).toBe(5);
  player.boosts.SPEED = 1;
  expect(tryDash(player)).toBe(true);
  expect(tryDash(player)).toBe(false);
  expect(entitySpeed(state, player)).toBeCloseTo(17 * 1.45);
  slowEntity(player, 2, 0.5);
  // Slows don't add up: the longer time and the stronger factor stay, here 4 from the second and
  // 0.5 from the first.
  slowEntity(player, 4, 0.8);
  expect(player).toMatchObject({ slowT: 4, slowMul: 0.5 });
  expect(entitySpeed(state, player)).toBeCloseTo((17 * 1.45) / 2);
});

test("on the grid, turns wait for a cell centre, and water stops a walker there", () => {
  const state = testBoard(["...~", "~.~~", "~.~~"]);
  const player = state.entities[0];
  // Straight back is refused at once and not even queued.
  queueTurn(player, LEFT);
  expect(player.queued).toBe(null);
  queueTurn(player, DOWN);
  moveOnGrid(state, player, 0.05);
  expect(player).toMatchObject({ cx: 0, t: 0.5, dir: RIGHT, queued: DOWN });
  // The budget is 1 cell: half of it reaches the centre of (1, 0), where the queued turn is taken,
  // and the other half leads down.
  moveOnGrid(state, player, 0.1);
  expect(player).toMatchObject({ cx: 1, cy: 0, t: 0.5, dir: DOWN, queued: null });
  // Enough for 3 cells, but the land ends after (1, 2), so the rest is dropped and t goes back to
  // 0.
  moveOnGrid(state, player, 0.3);
  expect(player).toMatchObject({ cx: 1, cy: 2, t: 0 });
  expect(boardText(state, 4)).toEqual([".a.~", "~a~~", "~a~~"]);
});

test("a turn by more than 150 degrees needs a wall", () => {
  const player = testBoard(open(3, 3)).entities[0];
  // This aim is about 174 degrees away from the heading to the right.
  steerFree(player, { x: -1, y: 0.1 });
  expect(player.steerTo).toBe(null);
  player.stuck = true;
  steerFree(player, { x: -1, y: 0.1 });
  expect(player.steerTo).toBeCloseTo(Math.PI, 0);
  player.stuck = false;
  // With aimFree the heading jumps to the aim without turning there, and dir takes the nearest
  // grid direction.
  player.aimFree = true;
  steerFree(player, { x: 0.2, y: -1 });
  expect(player.heading).toBe(player.steerTo);
  expect(player.dir).toEqual(UP);
});

test("a free move enters every cell on its way and slides along the shore", () => {
  const state = testBoard([...open(40, 12), ..."~".repeat(3)].map((row) => row.padEnd(40, "~")));
  const player = state.entities[0];
  standAt(player, 3, 5);
  steerFree(player, { x: 1, y: 1 });
  for (let i = 0; i < 200; i++) moveFree(state, player, DT);
  expect(player.px).toBeGreaterThan(20);
  expect(player.cy).toBe(11);
  expect(player.alive).toBe(true);
  // Cells are numbered row by row, 40 to a row. Steps of 1 and 40 mean right and down; a 41 would
  // be a corner cut diagonally, which leaves a gap in the trail.
  const steps = player.trail.slice(1).map((cell, i) => cell - player.trail[i]);
  expect(new Set(steps)).toEqual(new Set([1, 40]));
});

test("coming back onto the own line is a fall without a killer", () => {
  const state = testBoard(open(30, 30), 3);
  const player = state.entities[0];
  standAt(player, 9, 9);
  startFreeSteering(state);
  let moves = 0;
  // The limit ends the loop if the line is never hit, so the test fails instead of hanging. The 29
  // straight moves lead almost 5 cells away, well beyond the 2 cells around the start.
  while (player.alive && moves++ < 300) {
    // Straight on at first: where the line began it can't be hit.
    const turn = moves < 30 ? 0 : 0.1;
    steerFree(player, { x: Math.cos(player.heading + turn), y: Math.sin(player.heading + turn) });
    moveFree(state, player, DT);
  }
  expect(player).toMatchObject({ alive: false, killedBy: -1 });
});

test("a line that a shield has cleared can't be hit in the same move", () => {
  const state = testBoard(open(30, 9));
  const player = state.entities[0];
  standAt(player, 2, 4);
  steerFree(player, null);
  for (let i = 0; i < 100; i++) moveFree(state, player, DT);
  // Back onto the middle of its own line, which by now reaches to about x = 19, and facing along
  // it.
  standAt(player, 12, 4);
  player.heading = Math.PI;
  player.boosts.SHIELD = 1;
  // Three cells in 12 parts. The first hit uses up the shield and clears the line; a later part
  // that still saw the old points would be a fall. The 3 trail cells are those entered since.
  moveFree(state, player, 0.3);
  expect(player).toMatchObject({ alive: true, cx: 9, boosts: { SHIELD: 0 } });
  expect(player.trail).toHaveLength(3);
});

test("an entity that was put elsewhere sets out from its new cell", () => {
  const state = testBoard(open(30, 30));
  const player = state.entities[0];
  steerFree(player, null);
  // Only the cell changes; px and py still lie in the old one, which is how moveFree notices.
  player.cx = 20;
  player.cy = 15;
  moveFree(state, player, DT);
  expect(Math.hypot(player.px - 20.5, player.py - 15.5)).toBeCloseTo(10 * DT);
  // Nearly straight left, towards the middle of the board, since no aim is set.
  expect(Math.abs(player.heading)).toBeGreaterThan(3);
});

test("whoever begins to steer freely between two cells goes on from there", () => {
  const state = testBoard(open(9, 3));
  const player = state.entities[0];
  standAt(player, 2, 1);
  // 0.8 of the way to the next cell, while cx is still 2.
  moveOnGrid(state, player, 0.08);
  steerFree(player, null);
  moveFree(state, player, DT);
  // The free move starts at the far end of cell 2, near 2.99, and adds 1/6. So it enters cell 3
  // itself, and the trail gets 3 + 1 * 9 = 12.
  expect(player).toMatchObject({ cx: 3, px: expect.closeTo(3.16), trail: [12] });
});
