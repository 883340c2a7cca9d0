/*
 * Checks the window arithmetic without a GPU: when the window moves, which cells a move brings in,
 * and where they land in the wrapping texture. An array of strings stands in for the texture, each
 * cell holding its own coordinates, so a misplaced or stale one shows up.
 */
import { expect, test } from "vitest";
import { wrapped } from "../../core/numbers";
import { seededRandom } from "../../core/random";
import {
  type CellRect,
  contains,
  enteringStrips,
  stripAhead,
  WINDOW,
  windowAround,
  windowMove,
  wrapPieces,
} from "./windowMath";

const CENTRE = { x: 10, y: -3 };

// Pins both thresholds: 6 cells start a step, and half the window, 43 across or 34 down, makes a
// jump. One axis is enough.
test.each([
  [5, -5, "stay"],
  [6, 0, "step"],
  [0, -6, "step"],
  [-42, 33, "step"],
  [-43, 0, "jump"],
  [0, 34, "jump"],
])("a move by %i, %i is a %s", (dx, dy, move) => {
  expect(windowMove(CENTRE, { x: CENTRE.x + dx, y: CENTRE.y + dy })).toBe(move);
});

function eachCell({ x0, x1, y0, y1 }: CellRect, visit: (x: number, y: number) => void): void {
  for (let y = y0; y < y1; y++) for (let x = x0; x < x1; x++) visit(x, y);
}

test("after any walk, on either side of zero, each cell of the window lies where the shader looks for it", () => {
  const texture = Array.from({ length: WINDOW.h }, () => new Array<string>(WINDOW.w));
  const paint = (rect: CellRect): void => {
    for (const piece of wrapPieces(rect)) {
      eachCell(piece, (x, y) => {
        texture[piece.at.y + y - piece.y0][piece.at.x + x - piece.x0] = `${x},${y}`;
      });
    }
  };
  const random = seededRandom(4);
  // At most 30 cells either way, below both jump limits, so strips alone must keep the window
  // right.
  const stride = (): number => Math.round(60 * random() - 30);
  let centre = CENTRE;
  paint(windowAround(centre));
  for (let step = 0; step < 100; step++) {
    const next = { x: centre.x + stride(), y: centre.y + stride() };
    enteringStrips(centre, next).forEach(paint);
    centre = next;
    let wrong = 0;
    eachCell(windowAround(centre), (x, y) => {
      if (texture[wrapped(y, WINDOW.h)][wrapped(x, WINDOW.w)] !== `${x},${y}`) wrong++;
    });
    expect(wrong).toBe(0);
  }
});

test.each([
  [6, 8],
  [-7, 6],
  [8, -8],
])("the strips painted ahead hold what a step by %i, %i needs", (dx, dy) => {
  // Both offsets are nonzero, so there are exactly two strips, columns first.
  const [columns, rows] = enteringStrips(CENTRE, { x: CENTRE.x + dx, y: CENTRE.y + dy });
  expect(contains(stripAhead(CENTRE, "x", dx), columns)).toBe(true);
  expect(contains(stripAhead(CENTRE, "y", dy), rows)).toBe(true);
});
