import type { Ctx } from "../scenery/types";
import type { WorldMap } from "../sim/types";
import type { LightBox } from "./types";

/**
 * Lays the world's light over everything drawn so far, in the world transform. Its gradients span the light
 * box, or what the canvas shows when there is none.
 */
export function drawLighting(
  _ctx: Ctx,
  _world: WorldMap,
  _x0: number,
  _x1: number,
  _y0: number,
  _y1: number,
  _clock: number,
  _lightBox?: LightBox,
): void {}
