/*
 * Checks the land helpers on small masks drawn by hand, then whole worlds through
 * `buildLandMasks`. The helpers take their sizes as arguments, while `buildLandMasks` reads the
 * shared `GRID`, so the world tests depend on its current size. The patch rectangles sit right at
 * the limit of 90 cells.
 */
import { afterEach, expect, test } from "vitest";
import { GRID, setGridSize } from "../../core/tuning";
import {
  buildLandMasks,
  type LandBoard,
  labelComponents,
  repairConnectivity,
  smoothLand,
  waterDistance,
  widenNecks,
} from "./land";
import { TERRAIN_ZONES as ZONE } from "./terrainZones";
import { WORLD_THEMES } from "./themes";

const SIZE = 40;

/** A mask of land rectangles. */
function lands(...rects: [x: number, y: number, w: number, h: number][]): Uint8Array {
  const mask = new Uint8Array(SIZE * SIZE);
  for (const [left, top, w, h] of rects) {
    // The end of `fill` is exclusive, so x = 10 and w = 10 cover columns 10 to 19. A rectangle
    // past the right edge would run on into the next row.
    for (let y = top; y < top + h; y++) mask.fill(1, y * SIZE + left, y * SIZE + left + w);
  }
  return mask;
}

const count = (mask: Uint8Array): number => mask.reduce((sum, cell) => sum + cell, 0);

afterEach(() => setGridSize(120));

test("the water is as far as the nearest of eight ways to it", () => {
  // Land all over, but for one cell below and to the right of the middle.
  const board: LandBoard = { land: new Uint8Array(400).fill(1), w: 20, h: 20 };
  (board.land as Uint8Array)[13 * 20 + 13] = 0;
  // A diagonal probe moves 0.71 a step: 10.5 + 3 * 0.71 = 12.63 is still cell 12, but 10.5 + 4 *
  // 0.71 = 13.34 is the water.
  expect(waterDistance(board, 10.5, 10.5, 7)).toBe(4);
  expect(waterDistance(board, 10.5, 10.5, 3)).toBe(Number.POSITIVE_INFINITY);
  expect(waterDistance(board, 19.5, 10.5, 7)).toBe(1);
});

test("labels pieces in the order of their first cells; corners don't join", () => {
  // The single cell at (7, 3) meets the first piece only at the corner of (6, 2), so it stays a
  // piece of its own.
  const { label, sizes } = labelComponents(lands([5, 1, 2, 2], [1, 2, 2, 3], [7, 3, 1, 1]), SIZE, SIZE);
  expect(sizes).toEqual([0, 4, 6, 1]);
  expect(label[3 * SIZE + 7]).toBe(3);
});

test("widens what is at most 5 cells across", () => {
  const mask = lands([20, 5, 1, 1], [0, 14, SIZE, 3], [0, 30, SIZE, 6]);
  // One pass only: a second would find the new disc, 5 cells across, narrow again and widen it
  // further.
  widenNecks(mask, SIZE, SIZE, 1);
  const heightAt = (from: number, to: number): number =>
    count(mask.filter((_, cell) => cell % SIZE === 20 && cell >= from * SIZE && cell < to * SIZE));
  // A disc of radius 2 adds two rows above and below: 1 becomes 5 and 3 becomes 7, while 6 rows
  // stay.
  expect([heightAt(0, 10), heightAt(10, 25), heightAt(25, 40)]).toEqual([5, 7, 6]);
});

test("smoothing sinks spurs and fills notches", () => {
  const mask = lands([10, 10, 10, 10], [15, 9, 1, 1], [30, 30, 1, 1]);
  mask[10 * SIZE + 12] = 0;
  smoothLand(mask, SIZE, SIZE);
  expect(mask).toEqual(lands([10, 10, 10, 10]));
});

test.each([
  ["sinks a patch of 89 cells", [29, 20, 8, 11], { patches: 1, removed: 1, carved: 0, mainRatio: 1 }],
  ["joins a patch of 90 cells", [29, 20, 9, 10], { patches: 1, removed: 0, carved: 1, mainRatio: 1 }],
] as const)("%s", (_, [x, y, w, h], report) => {
  const mask = lands([1, 1, 15, 38], [x, y, w, h]);
  // 8 * 11 is 88 cells; this one on the patch's right side makes 89.
  if (report.removed) mask[21 * SIZE + x + w] = 1;
  expect(repairConnectivity(mask, SIZE, SIZE)).toEqual(report);
  // This cell lies inside the patch: it sinks in the first case, where `carved` is 0, and stays in
  // the second, where it is 1.
  expect(mask[25 * SIZE + 32]).toBe(report.carved);
});

test("an empty sea needs no repair", () => {
  const report = { patches: 0, removed: 0, carved: 0, mainRatio: 1 };
  expect(repairConnectivity(lands(), SIZE, SIZE)).toEqual(report);
});

test("only three worlds change with their seed", () => {
  const changed = Object.keys(WORLD_THEMES).filter(
    (id) => Buffer.compare(buildLandMasks(id, 7).land, buildLandMasks(id, 8).land) !== 0,
  );
  expect(changed).toEqual(["summer", "jungle", "io"]);
});

test("marks sand, shore and beaches", () => {
  setGridSize(180);
  for (const id of ["io", "heroes"]) {
    const { land, sand, shore, region } = buildLandMasks(id, 7);
    const isNear = (cell: number, radius: number, kind: number): boolean => {
      const x = cell % GRID.w;
      const y = Math.floor(cell / GRID.w);
      for (let cy = y - radius; cy <= y + radius; cy++) {
        for (let cx = x - radius; cx <= x + radius; cx++) {
          const isOut = cx < 0 || cy < 0 || cx >= GRID.w || cy >= GRID.h;
          // Beyond the grid counts as water but not as land, as in `markCoast`, where the edge
          // makes sand and no shore.
          if (isOut && kind === 0) return true;
          const isWithin = (cx - x) ** 2 + (cy - y) ** 2 <= radius * radius;
          if (!isOut && isWithin && land[cy * GRID.w + cx] === kind) return true;
        }
      }
      return false;
    };
    const wrong = land.findIndex((kind, cell) =>
      kind === 1
        ? shore[cell] === 1 || (sand[cell] === 1) !== isNear(cell, 4, 0)
        : sand[cell] === 1 || (shore[cell] === 1) !== isNear(cell, 5, 1),
    );
    expect(wrong).toBe(-1);

    const zones = new Set(region.filter((_, cell) => land[cell] === 1));
    const sandZones = new Set(region.filter((_, cell) => sand[cell] === 1));
    // Outside io `region` is left at 0, so heroes shows a single value.
    expect(zones.size).toBe(id === "io" ? 7 : 1);
    expect(sandZones.has(ZONE.GRASSLAND) || sandZones.has(ZONE.LAKESIDE)).toBe(false);
  }
});
