/*
 * Checks how held keys and drags become the direction that a player is steered to. The first tests
 * only steer and read steerTo, without moving anyone, so each result comes straight from the last
 * call. The last one also runs the movement, since sliding along a shore shows only over many
 * frames.
 */
import { expect, test } from "vitest";
import { standAt, testBoard } from "../../sim/lab/testBoard";
import { moveFree } from "../../sim/movement";
import { clearTrail, layTrailCell } from "../../sim/trail";
import type { Point } from "../../sim/types";
import { applyPadSteering, createKeySteering } from "./steering";

test("held keys add up to a direction", () => {
  const [player] = testBoard(["0..", "..."]).entities;
  const keys = createKeySteering();
  // Degrees, clockwise from the right because y grows downward: 90 is down and -90 is up.
  const angle = (): number => Math.round((player.steerTo! * 180) / Math.PI);

  expect(keys.down("x", player)).toBe(false);
  // Releasing a key that was never held must not steer, so the player isn't in free mode yet.
  expect(keys.up("w", player)).toBe(false);
  expect(player.free).toBe(false);

  keys.down("D", player);
  keys.down("ArrowDown", player);
  expect(angle()).toBe(45);
  keys.up("d", player);
  expect(angle()).toBe(90);
  // Opposite keys change nothing.
  keys.down("w", player);
  expect(angle()).toBe(90);
  // A window that lost the focus hears of no release.
  keys.clear();
  keys.down("w", player);
  // If "s" were still held, it would cancel "w" and the angle would stay at 90.
  expect(angle()).toBe(-90);
});

test("the end of a drag keeps the heading", () => {
  const [player] = testBoard(["0..", "..."]).entities;
  applyPadSteering(player, null);
  expect(player.free).toBe(false);
  applyPadSteering(player, { x: 30, y: 0 });
  expect(player.steerTo).toBe(0);
  applyPadSteering(player, null);
  expect(player.steerTo).toBeNull();
});

test("a turn straight back counts only without a trail to run into", () => {
  const state = testBoard(["0..", "..."]);
  const [player] = state.entities;
  applyPadSteering(player, { x: 30, y: 0 });
  // No frame runs here, so the heading is set by hand to match the drag.
  player.heading = 0;
  layTrailCell(state, player, 1);
  applyPadSteering(player, { x: -30, y: 0 });
  // With a trail the wish to go straight back is dropped and the direction before it stays.
  expect(player.steerTo).toBe(0);
  clearTrail(state, player);
  applyPadSteering(player, { x: -30, y: 0 });
  expect(player.steerTo).toBeCloseTo(Math.PI);
});

test("who pushes against the shore turns away from it, not back over the own trail", () => {
  const land = ".".repeat(20);
  // Ten rows of land, 21 cells wide, with four rows of water below.
  const state = testBoard([`0${land}`, ...Array(9).fill(`.${land}`), ...Array(4).fill("~".repeat(21))]);
  const [player] = state.entities;
  const run = (drag: Point): void => {
    applyPadSteering(player, drag);
    for (let frame = 0; frame < 100; frame++) moveFree(state, player, 1 / 60);
  };
  standAt(player, 18, 5);
  // Down to the water, then to the right while still pushing into it, then up and away. Each drag
  // lasts 100 frames, about 1.7 seconds.
  run({ x: -10, y: 40 });
  run({ x: 40, y: 18 });
  run({ x: 30, y: -30 });
  expect(player.alive).toBe(true);
  // Higher up than the start, so the last turn was really taken and not just survived.
  expect(player.py).toBeLessThan(5);
});
