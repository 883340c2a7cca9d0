/** What the painted backdrops of the lobbies are made with: the sprite baker, ready-made lights, and their dice. */
import { withAlpha } from "../../art/kit/artKit";
import { newCanvas } from "../../art/kit/bakeCache";
import { TAU } from "../../core/numbers";
import { createContext, freeCanvas, tintPicture } from "../baking";
import { fillCurve, fillRect, inFrame, linearGradient, radialGradient } from "../kit";
import type { Ctx } from "../types";

export const SCENE_INK = "#2a1745";

/** Where a drawing lies around its anchor: width and height in units, then the anchor's place inside. */
export type SpriteBox = readonly [wu: number, hu: number, ox: number, oy: number];

export interface BakedSprite {
  c: HTMLCanvasElement;
  /** The anchor within the box, and the size of the box, in units. */
  ox: number;
  oy: number;
  wu: number;
  hu: number;
}

export interface BakeOptions {
  /** The direction toward the sun, of any length. */
  sunX: number;
  sunY: number;
  /** Width of the outline in units. */
  line?: number;
  /** Colour of the outline; null for none. */
  ink?: string | null;
  /** Strength of the shadow on the far side; 0 for none. */
  shade?: number;
  /** Width in units of the light along the edges that face the sun. */
  rim?: number;
  rimColor?: string;
}

export type Stops = readonly (readonly [number, string])[];

/** Numbers in [0, 1), the same for one seed on every device. */
export function xorshiftRandom(seed: number): () => number {
  let state = seed >>> 0 || 1;
  return () => {
    state ^= state << 13;
    state ^= state >>> 17;
    state ^= state << 5;
    return ((state >>> 0) % 100000) / 100000;
  };
}

export function makeCanvas(w: number, h: number): HTMLCanvasElement {
  return newCanvas(Math.ceil(w), Math.ceil(h))!;
}

/** A new canvas with a drawing on it; blank where the device has no context to give. */
function painted(w: number, h: number, paint: (ctx: Ctx) => void): HTMLCanvasElement {
  const canvas = makeCanvas(w, h);
  const ctx = canvas.getContext("2d");
  if (ctx) paint(ctx);
  return canvas;
}

/** Empties a layer of the window's size and gives its context, which counts in layout pixels. */
export function sizeLayer(layer: HTMLCanvasElement, w: number, h: number, dpr: number): Ctx | null {
  layer.width = Math.round(w * dpr);
  layer.height = Math.round(h * dpr);
  const ctx = layer.getContext("2d");
  ctx?.setTransform(dpr, 0, 0, dpr, 0, 0);
  return ctx;
}

/** A gradient from the height `top` down to `bottom`. */
export function downward(ctx: Ctx, top: number, bottom: number, stops: Stops): CanvasGradient {
  return linearGradient(ctx, 0, top, 0, bottom, stops);
}

/** A gradient from a point out to the radius `r`. */
export function outward(ctx: Ctx, x: number, y: number, r: number, stops: Stops): CanvasGradient {
  return radialGradient(ctx, x, y, 0, x, y, r, stops);
}

/**
 * Paints wide, soft gradients into the rows from `top` to `bottom` of a window `w` wide, with one colour for each
 * square of `step` layout pixels. The steps are too fine to see, and a gradient is dear for every pixel.
 */
export function paintCoarsely(
  ctx: Ctx,
  w: number,
  top: number,
  bottom: number,
  step: number,
  paint: (ctx: Ctx) => void,
): void {
  const coarse = painted(w / step, (bottom - top) / step, (small) => {
    small.scale(small.canvas.width / w, small.canvas.height / (bottom - top));
    small.translate(0, -top);
    paint(small);
  });
  ctx.imageSmoothingEnabled = false;
  ctx.drawImage(coarse, 0, top, w, bottom - top);
  ctx.imageSmoothingEnabled = true;
  freeCanvas(coarse);
}

/** Gives a drawing the house look: an ink outline, warm light and a bright rim toward the sun, shade away from it. */
export function bakeSprite(
  wu: number,
  hu: number,
  ox: number,
  oy: number,
  scale: number,
  painter: (ctx: Ctx) => void,
  { sunX, sunY, line = 1.5, ink = SCENE_INK, shade = 0.3, rim = 2.2, rimColor = "#ffd98f" }: BakeOptions,
): BakedSprite {
  const shape = painted(wu * scale, hu * scale, (ctx) => {
    ctx.setTransform(scale, 0, 0, scale, ox * scale, oy * scale);
    painter(ctx);
  });
  const distance = Math.hypot(sunX, sunY) || 1;
  const dx = sunX / distance;
  const dy = sunY / distance;
  const c = painted(shape.width, shape.height, (ctx) => {
    if (ink && line * scale > 0.2) layInk(ctx, shape, line * scale, ink);
    ctx.drawImage(shape, 0, 0);
    if (shade > 0) layShade(ctx, dx, dy, shade);
    if (rim * scale > 0.3) layRim(ctx, shape, dx * rim * scale, dy * rim * scale, rimColor);
  });
  freeCanvas(shape);
  return { c, ox, oy, wu, hu };
}

/** A shift as whole pixels, at least one in all: such a copy takes a fraction of the time. */
function wholeShift(dx: number, dy: number): [number, number] {
  const stretch = 1 / Math.min(1, Math.hypot(dx, dy) || 1);
  return [Math.round(dx * stretch), Math.round(dy * stretch)];
}

function layInk(ctx: Ctx, shape: HTMLCanvasElement, width: number, ink: string): void {
  for (let k = 0; k < 8; k++) {
    const angle = (k * TAU) / 8;
    ctx.drawImage(shape, ...wholeShift(width * Math.cos(angle), width * Math.sin(angle)));
  }
  tintPicture(ctx, ink);
}

function layShade(ctx: Ctx, dx: number, dy: number, shade: number): void {
  const x = ctx.canvas.width / 2;
  const y = ctx.canvas.height / 2;
  const r = Math.max(x, y);
  const light = linearGradient(ctx, x + dx * r, y + dy * r, x - dx * r, y - dy * r, [
    [0, "rgba(255,214,150,0.16)"],
    [0.5, "rgba(255,255,255,0)"],
    [1, `rgba(46,20,86,${shade})`],
  ]);
  tintPicture(ctx, light);
}

/** The shape less itself, moved away from the sun, is a crescent along the edges that face it. */
function layRim(ctx: Ctx, shape: HTMLCanvasElement, dx: number, dy: number, color: string): void {
  const crescent = createContext(shape.width, shape.height);
  if (!crescent) return;
  crescent.drawImage(shape, 0, 0);
  tintPicture(crescent, color);
  crescent.globalCompositeOperation = "destination-out";
  crescent.drawImage(shape, ...wholeShift(-dx, -dy));
  ctx.globalAlpha = 0.95;
  ctx.drawImage(crescent.canvas, 0, 0);
  ctx.globalAlpha = 1;
  freeCanvas(crescent.canvas);
}

/** With its anchor at (x, y), and `k` pixels to a unit. */
export function drawSprite(ctx: Ctx, sprite: BakedSprite, x: number, y: number, k: number): void {
  ctx.drawImage(sprite.c, x - sprite.ox * k, y - sprite.oy * k, sprite.wu * k, sprite.hu * k);
}

export function makeGlowSprite(size: number, centre: string, middle: string): HTMLCanvasElement {
  return painted(size, size, (ctx) => {
    const glow = outward(ctx, size / 2, size / 2, size / 2, [
      [0, centre],
      [0.25, middle],
      [1, withAlpha(middle, 0)],
    ]);
    fillRect(ctx, 0, 0, size, size, glow);
  });
}

export function makeSparkleSprite(size: number): HTMLCanvasElement {
  return painted(size, size, (ctx) => {
    const r = size / 2;
    const c = 0.07 * size;
    ctx.translate(r, r);
    fillCurve(ctx, [0, -r, c, -c, r, 0, c, c, 0, r, -c, c, -r, 0, -c, -c, 0, -r], "rgb(255,246,214)");
    const core = outward(ctx, 0, 0, size / 4, [
      [0, "#ffffff"],
      [1, "rgba(255,220,150,0)"],
    ]);
    fillRect(ctx, -r, -r, size, size, core);
  });
}

/** The parts of a window's height, from the top, between which the vignette is clear. */
export const VIGNETTE_CLEAR = [0.16, 0.77] as const;

/** Darkens the corners and the top edge of a window, in its rows from `top` to `bottom`. */
export function paintVignette(ctx: Ctx, w: number, h: number, top: number, bottom: number): void {
  paintCoarsely(ctx, w, top, bottom, 4, (coarse) => {
    const edge = outward(coarse, 0, 0, 1, [
      [0.55, "rgba(40,10,60,0)"],
      [1, "rgba(40,10,60,0.38)"],
    ]);
    inFrame(coarse, [0.5 * w, 0.45 * h, 0, 1.2 * w, 0.9 * h], () => fillRect(coarse, -1, -1, 2, 2, edge));
    const band = downward(coarse, 0, VIGNETTE_CLEAR[0] * h, [
      [0, "rgba(40,20,90,0.3)"],
      [1, "rgba(40,20,90,0)"],
    ]);
    fillRect(coarse, 0, 0, w, VIGNETTE_CLEAR[0] * h, band);
  });
}
