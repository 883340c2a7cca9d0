/** The effects that are made of pictures. They only place images, so that they can be recorded. */
import { secondsSinceLoad } from "../../core/clock";
import { clamp, clamp01 } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import { drawAmbientParticles } from "../../render2d/air/ambient";
import { creaturePainters } from "../../render2d/things/creaturePainters";
import { drawPickup, flyerPose } from "../../render2d/things/pickups";
import { SHOT_SPRITE_SCALE } from "../../render2d/things/projectileKit";
import type { BandMap } from "../../render2d/types";
import type { Ctx } from "../../scenery/types";
import type { MatchState } from "../../sim/types";
import { PICKUP_RES } from "../pickups/pickupSheet";
import type { ScreenPoint, Stage } from "../stage";
import { splashImage } from "./splashImage";

/** It sets its own transforms; `ratio` is the context's pixels for each layout pixel. */
export type FxPainter = (ctx: Ctx, stage: Stage, state: MatchState, ratio: number) => void;

/** Puts the origin at a point of the screen, with world pixels as large as they are there. */
function moveTo(ctx: Ctx, { sx, sy, unit }: ScreenPoint, ratio: number): void {
  const scale = (unit * ratio) / GRID.cell;
  ctx.setTransform(scale, 0, 0, scale, sx * ratio, sy * ratio);
}

/** Rows of a band, and how many rows the bands reach beyond and before the camera's target. */
const BAND = { rows: 5, beyond: 48, before: 18 };
const AIR_HEIGHT = 1.2;

const bandTop: ScreenPoint = { sx: 0, sy: 0, unit: 0, behind: false };
const band = {} as BandMap;

/** A flat transform is nearly right for a few rows: the air is drawn band after band, each at its own scale. */
export const drawAmbientBands: FxPainter = (ctx, { camTarget, viewport, toScreen }, { world }, ratio) => {
  if (world.theme.particles.length === 0) return;
  const clock = secondsSinceLoad();
  const { x, z } = camTarget;
  const { rows } = BAND;
  // The particles' painter is told 2 for the first band and 1 for the others.
  let mode: 1 | 2 = 2;
  for (let row = Math.floor((z - BAND.beyond) / rows) * rows; row < z + BAND.before; row += rows) {
    const top = toScreen(x, AIR_HEIGHT, row, bandTop);
    const bottom = toScreen(x, AIR_HEIGHT, row + rows);
    if (top.behind || bottom.behind) continue;
    if (bottom.sy < -60 || top.sy > viewport.h + 20 || bottom.sy - top.sy < 0.5) continue;

    const unit = (top.unit + bottom.unit) / 2;
    const rowStep = (bottom.sy - top.sy) / rows;
    const halfWidth = viewport.w / 2 / Math.max(unit, 0.01) + 4;
    band.za = row;
    band.zb = row + rows;
    band.sxa = top.sx;
    band.sxb = bottom.sx;
    band.ua = top.unit;
    band.ub = bottom.unit;
    band.cx = x;
    const left = (top.sx + bottom.sx) / 2 - x * unit;
    const scale = ratio / GRID.cell;
    ctx.setTransform(unit * scale, 0, 0, rowStep * scale, left * ratio, (top.sy - row * rowStep) * ratio);
    drawAmbientParticles(ctx, world, x - halfWidth, x + halfWidth, row, row + rows, clock, mode, band);
    mode = 1;
  }
};

/** Taken pickups on their way to their takers. */
export const drawFlyers: FxPainter = (ctx, { toScreen }, state, ratio) => {
  const { accent, glow } = state.world.theme.palette;
  for (const flyer of state.flyers) {
    const { x, y, scale, alpha } = flyerPose(state, flyer);
    const at = toScreen(x, 1.2, y);
    if (at.behind) continue;
    moveTo(ctx, at, ratio);
    ctx.scale(scale, scale);
    ctx.globalAlpha = clamp01(alpha);
    drawPickup(ctx, { ...flyer, x: 0, y: 0 }, state.fxTime, accent, glow, PICKUP_RES, false);
  }
};

const SHOT_PARTS = ["trail", "body"] as const;

export const drawShots: FxPainter = (ctx, { toScreen }, { projectiles }, ratio) => {
  const { projectileSprite, projectileAlpha } = creaturePainters;
  if (!projectiles || !projectileSprite || !projectileAlpha) return;
  for (const shot of projectiles) {
    if (!shot.active) continue;
    const at = toScreen(shot.x, 1.1, shot.y);
    if (at.behind) continue;
    ctx.globalAlpha = projectileAlpha(shot);
    for (const part of SHOT_PARTS) {
      const sprite = projectileSprite(shot, part);
      if (!sprite) continue;
      const side = sprite.img.width / SHOT_SPRITE_SCALE;
      moveTo(ctx, at, ratio);
      ctx.rotate(sprite.rot);
      ctx.drawImage(sprite.img, -side / 2, -side / 2, side, side);
    }
  }
};

export const drawSplashes: FxPainter = (ctx, { toScreen, viewport }, { splashes }, ratio) => {
  ctx.resetTransform();
  for (const { x, y, text, color, life } of splashes) {
    const { sx, sy, unit, behind } = toScreen(x, 2.1, y);
    // Those of the whole map are listed, and each would be painted.
    if (behind || Math.abs(sx - viewport.w / 2) > viewport.w || sy < -20 || sy > viewport.h + 40) continue;
    const { canvas, ax, ay } = splashImage(text, color, Math.round(clamp(1.05 * unit, 14, 34)), ratio);
    ctx.globalAlpha = clamp01(life);
    ctx.drawImage(canvas, sx * ratio - ax, sy * ratio - ay);
  }
};
