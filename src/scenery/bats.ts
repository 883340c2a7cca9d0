import type { WorldMap } from "../sim/types";
import type { Ctx } from "./types";

/**
 * Draws the bats over a box of cells in the world transform. With `strictBand` a flock shows only where its
 * leader's row lies in [y0, y1), so that neighbouring bands draw it once.
 */
export function drawBats(
  _ctx: Ctx,
  _world: WorldMap,
  _x0: number,
  _x1: number,
  _y0: number,
  _y1: number,
  _clock: number,
  _density = 1,
  _strictBand = false,
): void {}
