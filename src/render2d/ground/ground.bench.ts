/*
 * Times the preparation of the map picture: rasterising pieces of ground, deriving the terrain
 * fields and tracing a territory's outline. The rows that generate a world set the grid size
 * first, because it is shared by whatever runs in the process.
 */
import { type BenchRow, meanTime } from "../../core/bench";
import { setGridSize } from "../../core/tuning";
import { generateWorld } from "../../sim/world/generate";
import { territoryOutline } from "../land/territoryOutline";
import { CHUNK_CELLS, groundChunkPx } from "./groundGrid";
import { GROUND_RASTER_MAX_RES, rasterGroundRows } from "./groundRaster";
import { terrainFields } from "./terrainFields";

/** Median over all pieces of a world. */
function rasterTime(worldId: string): number {
  setGridSize(120);
  const fields = terrainFields(generateWorld(7, 8, 7, worldId));
  const size = groundChunkPx(GROUND_RASTER_MAX_RES);
  const buffer = new Uint8ClampedArray(4 * size * size);
  const times: number[] = [];
  for (let cy = 0; cy < Math.ceil(fields.h / CHUNK_CELLS); cy++) {
    for (let cx = 0; cx < Math.ceil(fields.w / CHUNK_CELLS); cx++) {
      const bake = () => rasterGroundRows(fields, cx, cy, GROUND_RASTER_MAX_RES, buffer, size, 0, size);
      times.push(meanTime(bake, 20));
    }
  }
  // The comparator is needed, as sort would otherwise order the numbers as text. For an even count
  // this takes the upper of the two middle values: index 2 of 4.
  return times.sort((a, b) => a - b)[times.length >> 1];
}

export default [
  { name: "a piece of ground, summer", limit: 25, run: () => rasterTime("summer") },
  { name: "a piece of ground, cloud", limit: 30, run: () => rasterTime("cloud") },
  {
    name: "terrain fields of 180 x 180 cells",
    limit: 90,
    run() {
      setGridSize(180);
      const world = generateWorld(7, 8, 7, "summer");
      // Each run gets a new world object with its own copy of the land, so that no result kept for
      // an earlier object can stand in for the work.
      return meanTime(() => terrainFields({ ...world, land: world.land.slice() }), 1000);
    },
  },
  {
    name: "outline of a territory of 20 x 20 cells",
    limit: 12,
    run() {
      // A path that records nothing keeps the cost of real drawing out of the time.
      const path = { moveTo() {}, lineTo() {}, closePath() {} };
      // Land with a ragged edge, a hole and an islet.
      const isOwned = (x: number, y: number) =>
        (x - 9) ** 2 + (y - 9) ** 2 < 60 + 25 * Math.sin(x * 1.3 + y) &&
        Math.abs(x - 7) + Math.abs(y - 8) > 2;
      return meanTime(() => territoryOutline(isOwned, 0, 0, 19, 19, () => path));
    },
  },
] satisfies BenchRow[];
