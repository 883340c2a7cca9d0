/** The post that brings fallen team mates back. In names it is the shop, and the figure in it the wizard. */
import { GRID } from "../../core/tuning";
import { fillCircle } from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import type { Point } from "../../sim/types";
import { creaturePainters } from "./creaturePainters";

/** Of the ring and of the mark on the minimap. */
export const SHOP_RING_COLOR = "#57f5ff";
/** Outline of the figure in the post. */
export const WIZARD_INK = "#241a4f";

/** In the world transform; `clock` is the effects clock in seconds. */
export function drawShop(ctx: Ctx, spot: Point, clock: number, near: boolean): void {
  ctx.save();
  ctx.translate(spot.x * GRID.cell, spot.y * GRID.cell);
  creaturePainters.drawShopRing?.(ctx, clock, near, 0.62);
  creaturePainters.drawShopBeam?.(ctx, clock);
  ctx.restore();
}

/** On a minimap of `size` pixels that shows `cells` cells across; `time` is the match time. */
export function drawShopMarker(ctx: Ctx, spot: Point, size: number, cells: number, time: number): void {
  const x = (spot.x / cells) * size;
  const y = (spot.y / cells) * size;
  const swell = 0.5 + 0.5 * Math.sin(2.2 * time);
  ctx.globalAlpha = 0.45 + 0.35 * swell;
  fillCircle(ctx, x, y, 3.2 + 2.2 * swell, SHOP_RING_COLOR);
  ctx.globalAlpha = 1;
  fillCircle(ctx, x, y, 1.8, "#ffffff");
}
