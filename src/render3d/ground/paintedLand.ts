/** Where everybody's land is painted into the ground's texture: finds what has changed hands since. */
import { GRID } from "../../core/tuning";
import { CHUNK_CELLS } from "../../render2d/ground/groundGrid";
import type { MatchState, Point } from "../../sim/types";
import { type CellRect, grown, overlap } from "./windowMath";

/** Squares and ms that one frame may spend, and the seconds for which a repainted square rests. */
const SQUARES_AT_ONCE = 2;
const REPAINT_MS = 4;
const REST = 0.15;
/** Cells beyond a square that its borders and their light reach. */
const REACH = 3;
/** A square's key is its row times this, plus its column. */
const KEY_ROW = 4096;

const withinGrid = (rect: CellRect): CellRect => overlap(rect, { x0: 0, x1: GRID.w, y0: 0, y1: GRID.h });

function squareAt(key: number): CellRect {
  const x0 = (key % KEY_ROW) * CHUNK_CELLS;
  const y0 = Math.floor(key / KEY_ROW) * CHUNK_CELLS;
  return { x0, x1: x0 + CHUNK_CELLS, y0, y1: y0 + CHUNK_CELLS };
}

export class PaintedLand {
  /** Owners as they were painted. */
  private readonly painted = new Int8Array(GRID.w * GRID.h);
  private readonly repaintedAt = new Map<number, number>();
  private landVersion = -1;
  /** Some cells may differ from their picture. */
  private stale = false;

  /** True when land has changed hands since the last call. */
  noticeChange({ landVersion }: MatchState): boolean {
    if (landVersion === this.landVersion) return false;
    this.landVersion = landVersion;
    this.stale = true;
    return true;
  }

  /** These cells have just been painted. */
  remember({ owner }: MatchState, rect: CellRect): void {
    const { x0, x1, y0, y1 } = withinGrid(rect);
    if (x0 >= x1) return;
    for (let y = y0; y < y1; y++) {
      this.painted.set(owner.subarray(y * GRID.w + x0, y * GRID.w + x1), y * GRID.w + x0);
    }
  }

  /** Has a few changed squares of the window repainted, those nearest to `focus` first; `time` in seconds. */
  catchUp(
    state: MatchState,
    window: CellRect,
    focus: Point,
    time: number,
    repaint: (rect: CellRect) => void,
  ): void {
    if (!this.stale) return;
    const changed = this.changedSquares(state, window);
    this.stale = changed.length > 0;
    const distance = (key: number): number => {
      const { x0, x1, y0, y1 } = squareAt(key);
      return Math.hypot((x0 + x1) / 2 - focus.x, (y0 + y1) / 2 - focus.y);
    };
    const due = changed
      .filter((key) => time - (this.repaintedAt.get(key) ?? -REST) >= REST)
      .sort((a, b) => distance(a) - distance(b));
    const end = performance.now() + REPAINT_MS;
    for (const key of due.slice(0, SQUARES_AT_ONCE)) {
      const square = overlap(squareAt(key), window);
      repaint(overlap(grown(square, REACH), window));
      this.remember(state, square);
      this.repaintedAt.set(key, time);
      if (performance.now() > end) break;
    }
  }

  /** Keys of the squares that hold a changed cell. Repainting one covers the neighbours of its cells too. */
  private changedSquares({ owner }: MatchState, window: CellRect): number[] {
    const { x0, x1, y0, y1 } = withinGrid(window);
    const keys = new Set<number>();
    for (let y = y0; y < y1; y++) {
      for (let x = x0; x < x1; x++) {
        if (owner[y * GRID.w + x] === this.painted[y * GRID.w + x]) continue;
        keys.add(Math.floor(y / CHUNK_CELLS) * KEY_ROW + Math.floor(x / CHUNK_CELLS));
      }
    }
    return [...keys];
  }
}
