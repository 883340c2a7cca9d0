/*
 * Boards drawn as text go through `captureEnclosed` and are compared as text again, with entity 0
 * as the capturer throughout. Teams, hooks and boosts are set on the state before the call. The
 * last case follows a capture on to its pay and effects.
 */
import { expect, test } from "vitest";
import { captureEnclosed } from "./capture";
import { boardText, testBoard } from "./lab/testBoard";
import type { NetHooks } from "./types";

/**
 * In the drawings 0 is the land of entity 0 and a its trail, 1 and b are the same for entity 1,
 * and ~ is water. The flood from outside moves by sides only, so in the second board four trail
 * cells that touch at corners shut in the cell between them.
 */
const BOARDS = [
  {
    what: "a loop takes the land inside, free or a rival's, but no water",
    before: ["......", ".aaaa.", ".a1~a.", ".0..a.", ".0aaa.", "......"],
    after: ["......", ".0000.", ".00~0.", ".0000.", ".0000.", "......"],
  },
  {
    what: "an open loop takes its trail only, and a gap between corners is closed",
    before: ["0aaa..a.", "0..a.a.a", "0.....a."],
    after: ["0000..0.", "0..0.000", "0.....0."],
  },
  {
    what: "the grid's edge is no wall",
    before: ["..a.", "aaa.", "...."],
    after: ["..0.", "000.", "...."],
  },
  {
    what: "a rival's trail lets the outside in and stays open",
    before: ["000.", "0.0.", "0b0.", ".b.."],
    after: ["000.", "0.0.", "0b0.", ".b.."],
  },
];

test.each(BOARDS)("$what", ({ before, after }) => {
  const state = testBoard(before);
  const landBefore = state.entities.map((entity) => entity.cells);
  captureEnclosed(state, state.entities[0]);
  expect(boardText(state, before[0].length)).toEqual(after);
  expect(state.entities[0].trail).toEqual([]);
  // Counted afresh from `owner`, so a running `cells` total that missed a gain or a loss shows up.
  const counted = state.entities.map((entity) => state.owner.filter((id) => id === entity.id).length);
  expect(state.entities.map((entity) => entity.cells)).toEqual(counted);
  expect(landBefore[0]).toBeLessThanOrEqual(counted[0]);
});

test("a mate's land closes the loop, and a pocket beside its open trail is left to it", () => {
  const rows = ["aaa1...", "a..1111", "1111b.1", "...1b.1", "...1111"];
  const state = testBoard(rows);
  for (const entity of state.entities) entity.team = "blue";
  captureEnclosed(state, state.entities[0]);
  // Cells 19 and 26 stay free because they touch the mate's trail at 18 and 25, while 8 and 9 go
  // to the capturer, whose own trail joins that pocket.
  expect(boardText(state, 7)).toEqual(["0001...", "0001111", "1111b.1", "...1b.1", "...1111"]);

  // Without the open trail beside it, the pocket goes to whoever captures next.
  const closed = testBoard(rows.map((row) => row.replace("b", "1")));
  for (const entity of closed.entities) entity.team = "blue";
  captureEnclosed(closed, closed.entities[0]);
  expect(boardText(closed, 7)).toEqual(["0001...", "0001111", "1111101", "...1101", "...1111"]);
});

test("the local player is paid and gets its wave, and the session hears of the cells", () => {
  const state = testBoard(["0aaa", "0..a", "0aaa"]);
  const heard: number[][] = [];
  state.io = { onCapture: (_entity, cells) => heard.push(cells) } as Partial<NetHooks> as NetHooks;
  state.ioCaptureBonus = 1.5;
  state.entities[0].boosts.TERRITORY = 3;
  captureEnclosed(state, state.entities[0]);
  expect(heard).toEqual([[1, 2, 3, 5, 6, 7, 9, 10, 11]]);
  // 9 cells at 1.8, doubled by the boost and times 1.5, make 48.6, which rounds to 49.
  expect(state).toMatchObject({ xp: Math.round(9 * 1.8 * 2 * 1.5), captures: 1 });
  expect(state.paintWave?.runs).toEqual([1, 3, 5, 7, 9, 11]);
  expect(state.splashes[0].text).toBe("+9 land");
});
