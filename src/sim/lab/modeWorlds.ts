/** Every world as its mode plays it, for tests and pictures. */
import { GRID, IO_CONFIG, setGridSize } from "../../core/tuning";
import type { WorldMap } from "../types";
import { generateWorld } from "../world/generate";

/** Cells across; 120 where absent. */
const SIZES = new Map([
  ["io", IO_CONFIG.gridSize],
  ["heroes", 200],
  ["bossrush", 170],
]);

export const modeSize = (worldId: string): number => SIZES.get(worldId) ?? 120;

/** Builds a world at its mode's size and leaves the grid as it was. */
export function modeWorld(worldId: string, seed = 7, spawnSeed = seed): WorldMap {
  const { w, h } = GRID;
  setGridSize(modeSize(worldId));
  const world = generateWorld(seed, 8, spawnSeed, worldId);
  setGridSize(w, h);
  return world;
}
