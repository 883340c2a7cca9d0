/** Outlines of a field: where it crosses a level between its samples, square by square. */

/** Edges of a square: 0 top, 1 right, 2 bottom, 3 left. */
const TOP = 0;
const RIGHT = 1;
const BOTTOM = 2;
const LEFT = 3;

/**
 * The segments across a square, as pairs of edges, by the corners that reach the level: top left 8, top right 4,
 * bottom right 2, bottom left 1. Of the two saddles, 5 and 10, each joins its corners through the middle; with the
 * segments of the other one it keeps them apart.
 */
export const SQUARE_SEGMENTS: readonly (readonly number[])[] = [
  [],
  [LEFT, BOTTOM],
  [BOTTOM, RIGHT],
  [LEFT, RIGHT],
  [TOP, RIGHT],
  [LEFT, TOP, BOTTOM, RIGHT],
  [TOP, BOTTOM],
  [LEFT, TOP],
  [LEFT, TOP],
  [TOP, BOTTOM],
  [TOP, RIGHT, LEFT, BOTTOM],
  [TOP, RIGHT],
  [LEFT, RIGHT],
  [BOTTOM, RIGHT],
  [LEFT, BOTTOM],
  [],
];

/** How far along an edge the level is crossed. */
function crossing(level: number, from: number, to: number): number {
  return (level - from) / (to - from);
}

/** Place of the crossing on an edge from the square's left, in sides of the square. */
export function crossingX(edge: number, level: number, corners: ArrayLike<number>): number {
  if (edge === LEFT) return 0;
  if (edge === RIGHT) return 1;
  return edge === TOP ? crossing(level, corners[0], corners[1]) : crossing(level, corners[3], corners[2]);
}

/** The same from the square's top. The corners run clockwise from the top left. */
export function crossingY(edge: number, level: number, corners: ArrayLike<number>): number {
  if (edge === TOP) return 0;
  if (edge === BOTTOM) return 1;
  return edge === LEFT ? crossing(level, corners[0], corners[3]) : crossing(level, corners[1], corners[2]);
}

/** Which corners reach the level. */
export function squareCase(level: number, corners: ArrayLike<number>): number {
  return (
    (corners[0] >= level ? 8 : 0) +
    (corners[1] >= level ? 4 : 0) +
    (corners[2] >= level ? 2 : 0) +
    (corners[3] >= level ? 1 : 0)
  );
}
