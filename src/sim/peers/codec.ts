/** What peers send each other about cells and positions. Runs are pairs: first cell, length. */
import { GRID } from "../../core/tuning";
import { shownPosition } from "../entity";
import type { MatchEntity, MatchState } from "../types";

/** The runs of a list of cells. */
export function encodeRuns(cells: readonly number[]): number[] {
  const runs: number[] = [];
  for (const cell of [...cells].sort((a, b) => a - b)) {
    const last = runs.length - 2;
    if (last >= 0 && runs[last] + runs[last + 1] === cell) runs[last + 1]++;
    else runs.push(cell, 1);
  }
  return runs;
}

/** The runs of everything an entity owns. */
export function encodeOwnedRuns({ owner }: MatchState, { id }: MatchEntity): number[] {
  const runs: number[] = [];
  let start = owner.indexOf(id);
  while (start >= 0) {
    let end = start + 1;
    while (end < owner.length && owner[end] === id) end++;
    runs.push(start, end - start);
    start = owner.indexOf(id, end);
  }
  return runs;
}

/** The runs of every id's land in one pass, by entity id; an empty list without land. */
export function encodeTerritories({ entities, owner }: MatchState): number[][] {
  const runs: number[][] = entities.map(() => []);
  const end = owner.length;
  let start = 0;
  while (start < end) {
    const id = owner[start];
    let next = start + 1;
    while (next < end && owner[next] === id) next++;
    if (id >= 0) runs[id].push(start, next - start);
    start = next;
  }
  return runs;
}

/**
 * Visits the runs that a peer sent, each with its first cell and the one after its last. Runs are clipped to
 * the grid, and the visits end after as many cells as the grid has: a short message must not cause much work.
 */
export function eachRun(runs: readonly number[], visit: (start: number, end: number) => void): void {
  const size = GRID.w * GRID.h;
  let left = size;
  for (let i = 0; i + 1 < runs.length && left > 0; i += 2) {
    if (!Number.isInteger(runs[i]) || !Number.isInteger(runs[i + 1])) continue;
    const start = Math.max(0, runs[i]);
    const end = Math.min(runs[i] + runs[i + 1], start + left, size);
    if (end <= start) continue;
    visit(start, end);
    left -= end - start;
  }
}

/** The cells of runs from a peer: never more than the grid has. */
export function decodeRuns(runs: readonly number[]): number[] {
  const cells: number[] = [];
  eachRun(runs, (start, end) => {
    for (let cell = start; cell < end; cell++) cells.push(cell);
  });
  return cells;
}

/** Bounds of an entity's land, in cells, inclusive. */
export interface LandBox {
  x0: number;
  y0: number;
  x1: number;
  y1: number;
}

/** The bounds of every id's land in one pass, by entity id; null without land. */
export function landBoxes({ entities, owner }: MatchState): (LandBox | null)[] {
  const { w, h } = GRID;
  const boxes: (LandBox | null)[] = entities.map(() => null);
  for (let y = 0, cell = 0; y < h; y++) {
    for (let x = 0; x < w; x++, cell++) {
      const id = owner[cell];
      if (id < 0) continue;
      const box = boxes[id];
      if (!box) {
        boxes[id] = { x0: x, y0: y, x1: x, y1: y };
        continue;
      }
      if (x < box.x0) box.x0 = x;
      else if (x > box.x1) box.x1 = x;
      box.y1 = y;
    }
  }
  return boxes;
}

/** Shown position and match time, to 0.001. */
export type PositionStamp = [x: number, y: number, time: number];

const toThousandth = (value: number) => Math.round(value * 1000) / 1000;

export function positionStamp(state: MatchState, entity: MatchEntity): PositionStamp {
  const { x, y } = shownPosition(entity);
  return [toThousandth(x), toThousandth(y), toThousandth(state.time)];
}
