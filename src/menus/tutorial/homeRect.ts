/** The rectangle of land on which every scene of the tutorial plays, and the places on it that the scripts name. */
import { clamp } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import type { MatchState, Point } from "../../sim/types";
import { isLand } from "../../sim/world/land";

export interface HomeRect {
  /** The corner where the player starts, and the one across. */
  home: Point;
  far: Point;
  /** From `home` toward `far`: +1 or -1. */
  sx: number;
  sy: number;
  /** Steps between the corners. */
  w: number;
  h: number;
  /** One lap from home to home, first along x. */
  corners: Point[];
}

/** Tried in this order. */
const HOME_SIZES = [
  [12, 9],
  [11, 8],
  [10, 8],
  [9, 7],
  [8, 6],
  [7, 5],
  [6, 5],
  [5, 4],
];
const OPENINGS = [
  [1, 1],
  [1, -1],
  [-1, 1],
  [-1, -1],
];
/** Cells between a rectangle and the grid's edge. */
const MARGIN = 2;

/** Around the rectangle between two corners, first along x, from `from` to `from`. */
export function lapCorners(from: Point, to: Point): Point[] {
  return [from, { x: to.x, y: from.y }, to, { x: from.x, y: to.y }, from];
}

/** Null where the rectangle would hold water or come too near to the grid's edge. */
export function fitHomeRect(
  { world }: MatchState,
  origin: Point,
  w: number,
  h: number,
  sx: number,
  sy: number,
): HomeRect | null {
  for (let j = 0; j <= h; j++) {
    for (let i = 0; i <= w; i++) {
      const x = origin.x + i * sx;
      const y = origin.y + j * sy;
      const inside = x >= MARGIN && y >= MARGIN && x < GRID.w - MARGIN && y < GRID.h - MARGIN;
      if (!inside || !isLand(world.land, x, y)) return null;
    }
  }
  const home = { x: origin.x, y: origin.y };
  const far = { x: home.x + w * sx, y: home.y + h * sy };
  return { home, far, sx, sy, w, h, corners: lapCorners(home, far) };
}

/** The largest rectangle at a spawn point; else a small one anywhere, and at worst a single point. */
export function findHomeRect(state: MatchState): HomeRect {
  const { spawns } = state.world;
  for (const [w, h] of HOME_SIZES) {
    for (const spawn of spawns) {
      for (const [sx, sy] of OPENINGS) {
        const rect = fitHomeRect(state, spawn, w, h, sx, sy);
        if (rect) return rect;
      }
    }
  }
  for (let y = 3; y < GRID.h - 8; y += 2) {
    for (let x = 3; x < GRID.w - 8; x += 2) {
      const rect = fitHomeRect(state, { x, y }, 6, 5, 1, 1);
      if (rect) return rect;
    }
  }
  const home = spawns[0];
  return (
    fitHomeRect(state, home, 2, 2, 1, 1) ?? { home, far: home, sx: 1, sy: 1, w: 0, h: 0, corners: [home] }
  );
}

/** The corners of one lap, home last. */
export function loopRoute({ corners }: HomeRect): Point[] {
  return corners.slice(1);
}

/** A point on the first edge, at least four cells from home. */
export function edgePoint({ home, sx, w }: HomeRect, fraction: number): Point {
  return { x: home.x + sx * Math.max(4, Math.round(w * fraction)), y: home.y };
}

/** The y of the row that lies `k` rows inside the first edge. */
export function innerRow({ home, sy, h }: HomeRect, k: number): number {
  return home.y + sy * clamp(k, 2, Math.max(2, h - 2));
}

/** A lap `inset` cells inside the rectangle: its four corners and the first one again. */
export function innerRect({ home, far, sx, sy, w, h }: HomeRect, inset: number): Point[] {
  const r = clamp(inset, 1, Math.max(1, Math.floor((Math.min(w, h) - 1) / 2)));
  return lapCorners({ x: home.x + sx * r, y: home.y + sy * r }, { x: far.x - sx * r, y: far.y - sy * r });
}

/** The cells of an inner rectangle left (-1) or right (+1) of its middle. */
export function innerHalfCells(rect: HomeRect, inset: number, side: number): number[] {
  const [a, , b] = innerRect(rect, inset);
  const middle = (a.x + b.x) / 2;
  const cells: number[] = [];
  for (let y = Math.min(a.y, b.y); y <= Math.max(a.y, b.y); y++) {
    for (let x = Math.min(a.x, b.x); x <= Math.max(a.x, b.x); x++) {
      if ((x - middle) * side > 0) cells.push(y * GRID.w + x);
    }
  }
  return cells;
}
