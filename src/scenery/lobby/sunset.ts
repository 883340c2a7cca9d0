/** The sunset over the sea that both lobbies show. All lengths are layout pixels. */
import { clamp, clamp01, TAU } from "../../core/numbers";
import { fillCircle, fillEllipse, fillRect, inFrame, linearGradient, strokeCurve, strokeSame } from "../kit";
import type { Ctx } from "../types";
import {
  type BakedSprite,
  type BakeOptions,
  bakeSprite,
  downward,
  drawSprite,
  outward,
  paintCoarsely,
  type SpriteBox,
  type Stops,
  xorshiftRandom,
} from "./kit";
import { CLOUD_BOX, paintCloud } from "./pieces";

export interface SunsetLayout {
  /** The window. */
  w: number;
  h: number;
  dpr: number;
  /** The scale of all things, which grows with the window. */
  v: number;
  horizon: number;
  sun: { x: number; y: number; r: number };
}

export const sceneScale = (w: number, h: number): number => clamp(Math.sqrt(w * h) / 560, 0.78, 1.9);

/** A prop of the size `k`, lit by the sun as it is seen from (x, y). */
export function bakeProp(
  { v, dpr, sun }: SunsetLayout,
  x: number,
  y: number,
  k: number,
  box: SpriteBox,
  painter: (ctx: Ctx) => void,
  options?: Partial<BakeOptions>,
): BakedSprite {
  return bakeSprite(...box, v * k * dpr, painter, {
    sunX: sun.x - x,
    sunY: sun.y - (y - 20 * v),
    ...options,
  });
}

// ---------------------------------------------------------------- what stands still

/** Sky and sea take one colour for each square of this side, before the layout's scale. */
const GRADIENT_STEP = 1.5;

/** The sun's glow ends at the part `reach` of the window's longer side. */
export function paintSky(
  ctx: Ctx,
  { w, h, v, horizon, sun }: SunsetLayout,
  colors: Stops,
  reach: number,
): void {
  const glow = outward(ctx, sun.x, sun.y, reach * Math.max(w, h), [
    [0, "rgba(255,252,232,1)"],
    [0.035, "rgba(255,244,200,0.95)"],
    [0.1, "rgba(255,214,140,0.55)"],
    [0.3, "rgba(255,160,110,0.2)"],
    [1, "rgba(255,160,110,0)"],
  ]);
  // The sea covers the rest; one pixel more leaves no seam at a broken pixel ratio.
  paintCoarsely(ctx, w, 0, horizon + 1, GRADIENT_STEP * v, (coarse) => {
    fillRect(coarse, 0, 0, w, horizon + 1, downward(ctx, 0, horizon, colors));
    fillRect(coarse, 0, 0, w, horizon + 1, glow);
  });
}

/** A flat wisp of haze, lit from below. */
export function paintStreak(ctx: Ctx, x: number, y: number, rx: number, ry: number, tilt: number): void {
  const streak = downward(ctx, -ry, ry, [
    [0, "rgba(200,150,220,0)"],
    [0.6, "rgba(255,190,190,0.35)"],
    [1, "rgba(255,226,170,0.55)"],
  ]);
  inFrame(ctx, [x, y, tilt], () => fillEllipse(ctx, 0, 0, rx, ry, streak));
}

export function paintSun(ctx: Ctx, { w, v, sun }: SunsetLayout): void {
  const disc = outward(ctx, sun.x, sun.y, 1.25 * sun.r, [
    [0, "#fffef4"],
    [0.72, "#fff4cf"],
    [0.86, "rgba(255,226,150,0.7)"],
    [1, "rgba(255,226,150,0)"],
  ]);
  fillCircle(ctx, sun.x, sun.y, 1.25 * sun.r, disc);
  const glare = linearGradient(ctx, 0, 0, w, 0, [
    [0, "rgba(255,246,220,0)"],
    [clamp01(sun.x / w), "rgba(255,246,220,0.55)"],
    [1, "rgba(255,246,220,0)"],
  ]);
  fillRect(ctx, 0, sun.y - 1.2 * v, w, 2.4 * v, glare);
}

/** The silhouette of a palm on the horizon that stands at (x, y). */
export function paintFarPalm(ctx: Ctx, x: number, y: number, v: number, color: string): void {
  inFrame(ctx, [x, y, 0, v], () => {
    strokeCurve(ctx, [0, 0, 3, -8, 1, -16], color, 1.4);
    for (let k = 0; k < 5; k++) {
      const angle = Math.PI + (k * Math.PI) / 4;
      fillEllipse(ctx, 1 + 4 * Math.cos(angle), -16 + 3 * Math.sin(angle), 5, 1.3, color, angle);
    }
  });
}

/** `deep` are its colours below the band that mirrors the sky. The sun's path is `radius` wide and `stretch` times as long. */
export function paintSea(
  ctx: Ctx,
  { w, h, v, horizon, sun }: SunsetLayout,
  deep: Stops,
  radius: number,
  stretch: number,
): void {
  const sea = downward(ctx, horizon, h, [[0, "#ffd9a8"], [0.05, "#e8a9a6"], [0.2, "#7fa6c0"], ...deep]);
  paintCoarsely(ctx, w, horizon, h, GRADIENT_STEP * v, (coarse) => fillRect(coarse, 0, horizon, w, h, sea));
  const haze = downward(ctx, horizon - 14 * v, horizon + 18 * v, [
    [0, "rgba(255,238,205,0)"],
    [0.5, "rgba(255,238,205,0.7)"],
    [1, "rgba(255,238,205,0)"],
  ]);
  fillRect(ctx, 0, horizon - 14 * v, w, 32 * v, haze);
  const sunPath = outward(ctx, 0, 0, radius, [
    [0, "rgba(255,244,200,0.95)"],
    [0.35, "rgba(255,206,140,0.5)"],
    [1, "rgba(255,206,140,0)"],
  ]);
  inFrame(ctx, [sun.x, horizon, 0, v, stretch * v], () =>
    fillRect(ctx, -radius, 0, 2 * radius, radius, sunPath),
  );
}

/** Strokes from the horizon down to `bottom`: every third is dark, the others shine the more the nearer the sun's path is. */
export function paintWaves(
  ctx: Ctx,
  { w, v, horizon, sun }: SunsetLayout,
  seed: number,
  count: number,
  bottom: number,
): void {
  const random = xorshiftRandom(seed);
  for (let n = 0; n < count; n++) {
    const depth = random();
    const y = horizon + (bottom - horizon) * depth * depth + 2;
    const x = random() * w;
    const half = (6 + 40 * depth + 18 * random()) * v;
    const lit = Math.max(0, 1 - Math.abs(x - sun.x) / (0.35 * w));
    const color =
      n % 3 === 0
        ? `rgba(20,50,100,${0.12 + 0.12 * depth})`
        : `rgba(255,${214 + 30 * lit},${170 + 50 * lit},${0.14 + 0.3 * lit})`;
    const arch = [x - half, y, x, y - 2 * (1 + 2 * depth) * v, x + half, y];
    strokeCurve(ctx, arch, color, (0.8 + 1.8 * depth) * v, "round");
  }
}

// ---------------------------------------------------------------- what moves

export interface Cloud {
  sprite: BakedSprite;
  y: number;
  /** Pixels to a unit. */
  k: number;
  /** Pixels a second. */
  speed: number;
  /** The part of its way that it has behind it at time 0. */
  offset: number;
}

/** Lit from below, with `scale` pixels to a unit. */
export function bakeCloud(seed: number, scale: number): BakedSprite {
  const light = { sunX: 0, sunY: 1, ink: null, shade: 0, rimColor: "#fff1cc" };
  return bakeSprite(...CLOUD_BOX, scale, (ctx) => paintCloud(ctx, seed), light);
}

/** They drift to the right across a window `w` wide, and come round again. */
export function drawClouds(ctx: Ctx, clouds: readonly Cloud[], w: number, alpha: number, t: number): void {
  ctx.globalAlpha = alpha;
  for (const { sprite, y, k, speed, offset } of clouds) {
    const span = w + sprite.wu * k;
    const right = (offset * span + t * speed) % span;
    drawSprite(ctx, sprite, right - (sprite.wu - sprite.ox) * k, y, k);
  }
  ctx.globalAlpha = 1;
}

/** `wing` is half its span, `flap` how far the tips are up, -1..1. */
export function drawBird(ctx: Ctx, x: number, y: number, v: number, wing: number, flap: number): void {
  const tips = y - 2.5 * v * flap;
  ctx.beginPath();
  ctx.moveTo(x - wing, tips);
  ctx.quadraticCurveTo(x - wing / 2, y - 2.5 * v, x, y);
  ctx.quadraticCurveTo(x + wing / 2, y - 2.5 * v, x + wing, tips);
  strokeSame(ctx, "rgba(90,50,100,0.6)", 1.4 * v, "round");
}

/** A speck of sunlight on the water. */
interface Glitter {
  /** Across the sun's path, -1..1. */
  dx: number;
  /** From the horizon toward the viewer, 0..1. */
  depth: number;
  phase: number;
  speed: number;
}

/** Their speeds lie between `slowest` and `fastest`. */
export function makeGlitter(count: number, slowest: number, fastest: number): Glitter[] {
  const random = xorshiftRandom(77);
  return Array.from({ length: count }, () => ({
    dx: 2 * (random() - 0.5),
    depth: random(),
    phase: TAU * random(),
    speed: slowest + (fastest - slowest) * random(),
  }));
}

/** The sun's path on the water: it is `width` wide at the horizon and grows by `spread` with every pixel down to `bottom`. */
export interface SunPath {
  glitter: Glitter[];
  width: number;
  spread: number;
  bottom: number;
}

export function drawGlitter(
  ctx: Ctx,
  { v, horizon, sun }: SunsetLayout,
  { glitter, width, spread, bottom }: SunPath,
  sparkle: HTMLCanvasElement,
  t: number,
): void {
  const top = horizon + 3 * v;
  const length = Math.max(0, bottom - top);
  beginLights(ctx);
  for (const { dx, depth, phase, speed } of glitter) {
    const shine = Math.sin(t * speed + phase);
    if (shine < 0.15) continue;
    const y = top + length * depth * depth;
    const x = sun.x + dx * 0.9 * v * (width + spread * (y - horizon)) + 4 * v * Math.sin(0.6 * t + phase);
    const size = (5 + 9 * depth) * v * shine;
    addLight(ctx, sparkle, x, y, 2 * size, 0.7 * size, 0.95 * shine);
  }
  endLights(ctx);
}

/** Until `endLights`, all that is drawn adds to what is there. Switching costs as much as drawing a small light. */
export function beginLights(ctx: Ctx): void {
  ctx.globalCompositeOperation = "lighter";
}

export function endLights(ctx: Ctx): void {
  ctx.globalAlpha = 1;
  ctx.globalCompositeOperation = "source-over";
}

/** Draws a light around (x, y); between `beginLights` and `endLights`. */
export function addLight(
  ctx: Ctx,
  light: HTMLCanvasElement,
  x: number,
  y: number,
  w: number,
  h: number,
  alpha: number,
): void {
  ctx.globalAlpha = alpha;
  ctx.drawImage(light, x - w / 2, y - h / 2, w, h);
}
