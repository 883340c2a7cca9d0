/*
 * Checks colour markers, rounded corners and land ownership on small boards written as text, where
 * a digit marks land of the entity with that id.
 */
import { expect, test } from "vitest";
import { DOWN, entityPosition, isOwnCell, markColorTwins, RIGHT, shownPosition, UP } from "./entity";
import { boardText, testBoard } from "./lab/testBoard";

test("look-alikes get different markers", () => {
  const { entities } = testBoard(["...."], 4);
  ["#ff0000", "#00ff00", "#fa0500", "#ff0a00"].forEach((base, id) => {
    entities[id].base = base;
  });
  // The third colour resembles the first and gets 1; the fourth resembles both, so 2 is the first
  // marker left.
  markColorTwins(entities);
  expect(entities.map((entity) => entity.marker)).toEqual([0, 0, 1, 2]);
});

test("only grid-mode bots are drawn around their corners", () => {
  const bot = testBoard(["....", ".1.."]).entities[1];
  // Just before the cell changes, `u` is almost 0.5, the value with which the next cell's curve
  // begins, so the drawing must not jump.
  Object.assign(bot, { dir: RIGHT, queued: DOWN, t: 1 - 1e-9 });
  const before = shownPosition(bot);
  Object.assign(bot, { cx: 2, dir: DOWN, prevDir: RIGHT, turnCx: 2, turnCy: 1, queued: null, t: 0 });
  const after = shownPosition(bot);
  // At `u` 0.5 both pulls are 0.4 * 0.25 = 0.1, away from the centre (2.5, 1.5).
  expect(after.x).toBeCloseTo(2.4);
  expect(after.y).toBeCloseTo(1.6);
  expect(before.x).toBeCloseTo(after.x);
  expect(before.y).toBeCloseTo(after.y);

  // Up to down is a reversal, not a corner.
  Object.assign(bot, { prevDir: UP });
  expect(shownPosition(bot)).toEqual(entityPosition(bot));
  Object.assign(bot, { prevDir: RIGHT, free: true });
  expect(shownPosition(bot)).toEqual(entityPosition(bot));
});

test("land belongs to the whole team, and nobody's to none", () => {
  const rows = ["0.12", "~ab."];
  const state = testBoard(rows);
  const [player, mate] = state.entities;
  const own = () => [0, 1, 2, 3].map((cell) => isOwnCell(state, cell, player));
  expect(own()).toEqual([true, false, false, false]);
  player.team = mate.team = "blue";
  expect(own()).toEqual([true, false, true, false]);
  expect(boardText(state, 4)).toEqual(rows);
});
