/**
 * The ground's texture holds a window of cells around the camera. It wraps on both axes, so that a cell keeps its
 * place in it and a move needs only the cells that have come into view.
 */
import { wrapped } from "../../core/numbers";
import type { Point } from "../../sim/types";

/** In cells. */
export const WINDOW = { w: 86, h: 68 } as const;
/** The camera sees farther to the north: the window's centre lies so many cells north of its target. */
export const WINDOW_LEAD = 4;
/** The window follows once its centre is so many cells off. */
const STEP = 6;
/** Depth of the ground that is painted ahead, and how far it reaches past the window's corners. */
const AHEAD = 8;

/** Whole cells; the ends are left out. */
export interface CellRect {
  x0: number;
  x1: number;
  y0: number;
  y1: number;
}

export type Axis = "x" | "y";

export function grown({ x0, x1, y0, y1 }: CellRect, by: number): CellRect {
  return { x0: x0 - by, x1: x1 + by, y0: y0 - by, y1: y1 + by };
}

export function overlap(a: CellRect, b: CellRect): CellRect {
  return {
    x0: Math.max(a.x0, b.x0),
    x1: Math.min(a.x1, b.x1),
    y0: Math.max(a.y0, b.y0),
    y1: Math.min(a.y1, b.y1),
  };
}

export function contains(outer: CellRect, inner: CellRect): boolean {
  return outer.x0 <= inner.x0 && outer.x1 >= inner.x1 && outer.y0 <= inner.y0 && outer.y1 >= inner.y1;
}

export function windowAround({ x, y }: Point): CellRect {
  return { x0: x - WINDOW.w / 2, x1: x + WINDOW.w / 2, y0: y - WINDOW.h / 2, y1: y + WINDOW.h / 2 };
}

/** How the window gets from one centre to another: not at all, by strips, or painted anew. */
export function windowMove(from: Point, to: Point): "stay" | "step" | "jump" {
  const dx = Math.abs(to.x - from.x);
  const dy = Math.abs(to.y - from.y);
  if (dx >= WINDOW.w / 2 || dy >= WINDOW.h / 2) return "jump";
  return dx >= STEP || dy >= STEP ? "step" : "stay";
}

/** The columns, then the rows, that a step brings into view. */
export function enteringStrips(from: Point, to: Point): CellRect[] {
  const before = windowAround(from);
  const now = windowAround(to);
  const strips: CellRect[] = [];
  if (to.x !== from.x) strips.push(to.x > from.x ? { ...now, x0: before.x1 } : { ...now, x1: before.x0 });
  if (to.y !== from.y) strips.push(to.y > from.y ? { ...now, y0: before.y1 } : { ...now, y1: before.y0 });
  return strips;
}

/** The cells beyond the edge towards which the camera is `offset` cells off the centre. */
export function stripAhead(centre: Point, axis: Axis, offset: number): CellRect {
  const inner = windowAround(centre);
  const outer = grown(inner, AHEAD);
  if (axis === "x") return offset > 0 ? { ...outer, x0: inner.x1 } : { ...outer, x1: inner.x0 };
  return offset > 0 ? { ...outer, y0: inner.y1 } : { ...outer, y1: inner.y0 };
}

function cutAtWrap(from: number, to: number, span: number): [from: number, to: number][] {
  const wrap = from - wrapped(from, span) + span;
  if (to <= wrap) return [[from, to]];
  return [
    [from, wrap],
    [wrap, to],
  ];
}

/** Cuts a rectangle no larger than the window where the texture wraps; `at` is a piece's place in it, in cells. */
export function wrapPieces(rect: CellRect): (CellRect & { at: Point })[] {
  return cutAtWrap(rect.y0, rect.y1, WINDOW.h).flatMap(([y0, y1]) =>
    cutAtWrap(rect.x0, rect.x1, WINDOW.w).map(([x0, x1]) => ({
      x0,
      x1,
      y0,
      y1,
      at: { x: wrapped(x0, WINDOW.w), y: wrapped(y0, WINDOW.h) },
    })),
  );
}
