/*
 * Lays two soft darkenings over a frame: cloud shadows that drift in the world transform, and a
 * vignette fixed to the screen. Each is painted into a canvas kept at module level and then
 * stamped with drawImage, which spares later frames the gradients. The cloud sprite stays as first
 * baked, while the vignette is repainted when the view's size or the strength changes.
 */
import { wrapped } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import { createContext } from "../../scenery/baking";
import { fillCircle, fillRect, radialGradient } from "../../scenery/kit";
import type { CellBox, Ctx } from "../../scenery/types";
import type { LightingMode, WorldMap } from "../../sim/types";
import { groundStyleFor } from "../ground/groundStyles";
import type { Viewport } from "../types";

// ---------------------------------------------------------------- cloud shadows

const CLOUD_W = 256;
const CLOUD_H = 160;
/** Soft blobs that make up the shadow of a cloud: centre and radius. */
const CLOUD_BLOBS = [
  [90, 80, 62],
  [150, 70, 58],
  [120, 96, 50],
  [190, 92, 40],
  [60, 96, 38],
];

let cloud: HTMLCanvasElement | null = null;

function cloudSprite(): HTMLCanvasElement {
  if (cloud) return cloud;
  const ctx = createContext(CLOUD_W, CLOUD_H)!;
  for (const [x, y, r] of CLOUD_BLOBS) {
    const shade = radialGradient(ctx, x, y, 0, x, y, r, [
      [0, "rgba(18,40,70,0.55)"],
      [0.6, "rgba(18,40,70,0.32)"],
      [1, "rgba(18,40,70,0)"],
    ]);
    fillCircle(ctx, x, y, r, shade);
  }
  cloud = ctx.canvas;
  return cloud;
}

/** In the world transform; `clock` in seconds. */
export function drawCloudShadows(ctx: Ctx, world: WorldMap, box: CellBox, clock: number): void {
  if (!groundStyleFor(world.theme).cloudShadows) return;
  const { w, h, cell } = GRID;
  const sprite = cloudSprite();
  // A 120 by 120 grid gives 14400 / 1100, rounded to 13 clouds; small maps still get three.
  const count = Math.max(3, Math.round((w * h) / 1100));
  ctx.globalAlpha = 0.34;
  for (let i = 0; i < count; i++) {
    const scale = 1.6 + ((13 * i) % 7) * 0.22;
    const cloudW = CLOUD_W * scale;
    const cloudH = CLOUD_H * scale;
    // Centres start 20 cells left of the map and wrap 20 cells past its right side. The widest
    // cloud, at scale 1.6 + 6 * 0.22 = 2.92, reaches 374 world pixels from its centre, less than
    // 20 cells of 20 pixels, so the jump back happens out of sight.
    const left = (wrapped(47.3 * i + 0.55 * clock, w + 40) - 20) * cell - cloudW / 2;
    const top = (wrapped(71.9 * i + 0.18 * clock, h + 30) - 15) * cell - cloudH / 2;
    const isInView =
      left < (box.x1 + 1) * cell &&
      left + cloudW > box.x0 * cell &&
      top < (box.y1 + 1) * cell &&
      top + cloudH > box.y0 * cell;
    if (isInView) ctx.drawImage(sprite, left, top, cloudW, cloudH);
  }
  ctx.globalAlpha = 1;
}

// ---------------------------------------------------------------- the vignette

const DARK_MODES: readonly LightingMode[] = ["moonlit", "glow", "neon", "lava"];

let vignette: { key: string; canvas: HTMLCanvasElement } | null = null;

function fillVignette(ctx: Ctx, w: number, h: number, strength: number): void {
  const diagonal = Math.sqrt(w * w + h * h);
  // The shade ends beyond the corners, which lie at 0.5 of the diagonal: in a 390 by 700 view they
  // get about 71% of `strength`.
  const shade = radialGradient(ctx, w / 2, h / 2, 0.42 * Math.min(w, h), w / 2, h / 2, 0.62 * diagonal, [
    [0, "rgba(16,10,44,0)"],
    [1, `rgba(16,10,44,${strength})`],
  ]);
  fillRect(ctx, 0, 0, w, h, shade);
}

/** Darkens the edges of the whole viewport. */
export function drawVignette(ctx: Ctx, { w, h, dpr }: Viewport, lighting: LightingMode): void {
  const strength = DARK_MODES.includes(lighting) ? 0.34 : 0.24;
  const key = `${w}|${h}|${strength}`;
  if (vignette?.key !== key) {
    const canvas = vignette?.canvas ?? document.createElement("canvas");
    // Setting a canvas's size also clears it, so a reused one does not add new shade to old.
    canvas.width = Math.max(1, Math.round(w));
    canvas.height = Math.max(1, Math.round(h));
    fillVignette(canvas.getContext("2d")!, w, h, strength);
    vignette = { key, canvas };
  }
  ctx.save();
  ctx.scale(dpr, dpr);
  ctx.drawImage(vignette.canvas, 0, 0, w, h);
  ctx.restore();
}
