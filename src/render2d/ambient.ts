import type { Ctx } from "../scenery/types";
import type { WorldMap } from "../sim/types";
import type { BandMap } from "./types";

/**
 * Draws what flies, falls and glitters over a box of cells, in the world transform. `band` is 0 for a flat
 * view; a perspective view draws band after band, the first as 2 and the others as 1, each with its map.
 */
export function drawAmbientParticles(
  _ctx: Ctx,
  _world: WorldMap,
  _x0: number,
  _x1: number,
  _y0: number,
  _y1: number,
  _clock: number,
  _band: 0 | 1 | 2 = 0,
  _bandMap?: BandMap,
): void {}
