/*
 * Rasters two pieces that lie side by side in four kinds of generated world, and checks that a
 * picture depends neither on how its rows are split over calls nor on which piece draws a shared
 * column.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { setGridSize } from "../../core/tuning";
import { generateWorld } from "../../sim/world/generate";
import { GROUND_BORDER_PX, groundChunkPx } from "./groundGrid";
import { rasterGroundRows } from "./groundRaster";
import { type TerrainFields, terrainFields } from "./terrainFields";

const RES = 0.5;
const SIZE = groundChunkPx(RES);

beforeAll(() => setGridSize(48));
afterAll(() => setGridSize(120));

function rasterPiece(fields: TerrainFields, cx: number, cy: number, rowsAtOnce = SIZE): Uint8ClampedArray {
  // Starts zeroed, because the raster skips open sea and sky without writing to them.
  const buffer = new Uint8ClampedArray(4 * SIZE * SIZE);
  for (let row = 0; row < SIZE; row += rowsAtOnce) {
    rasterGroundRows(fields, cx, cy, RES, buffer, SIZE, row, Math.min(SIZE, row + rowsAtOnce));
  }
  return buffer;
}

/** Water, lava, a floating island and a world with zones. */
test.each(["summer", "volcano", "cloud", "io"])("%s: slices and neighbours fit together", (worldId) => {
  const fields = terrainFields(generateWorld(7, 1, 7, worldId));
  const left = rasterPiece(fields, 0, 1);
  const right = rasterPiece(fields, 1, 1);
  // Two blank pictures would pass the comparisons below.
  expect(right.some((value) => value > 0)).toBe(true);
  expect(rasterPiece(fields, 1, 1, 4)).toEqual(right);

  // Each reaches over the seam: there both show the same columns.
  const overlap = 2 * GROUND_BORDER_PX * RES;
  for (let y = 0; y < SIZE; y++) {
    const start = 4 * y * SIZE;
    const end = start + 4 * SIZE;
    // The overlap is 2 * 2 * 0.5 = 2 columns, so the last 8 bytes of a left row must equal the
    // first 8 of the right one.
    expect(left.subarray(end - 4 * overlap, end)).toEqual(right.subarray(start, start + 4 * overlap));
  }
});
