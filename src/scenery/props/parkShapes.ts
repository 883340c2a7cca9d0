/** Colours, bulbs, roofs and toys of the amusement park. */
import {
  fillBowl,
  fillCircle,
  fillCurve,
  fillLettering,
  fillPolygon,
  fillRect,
  glowing,
  quadraticPoint,
  toneBall,
} from "../kit";
import type { Ctx, Paint, Tones } from "../types";

export const PARK_RED: Tones = { light: "#ff8a8a", mid: "#ef3b4a", dark: "#a01f33" };
export const PARK_CREAM: Tones = { light: "#fffaf0", mid: "#f6e8cf", dark: "#cdb48e" };
export const PARK_TEAL: Tones = { light: "#9ff3ff", mid: "#2ec4dc", dark: "#127a92" };
export const PARK_GOLD: Tones = { light: "#fff1b8", mid: "#ffc93c", dark: "#c2841a" };
export const PARK_PINK: Tones = { light: "#ffc6e6", mid: "#ff6fb5", dark: "#b23a7f" };
export const PARK_PURPLE: Tones = { light: "#d8b8ff", mid: "#9a5cff", dark: "#5a2fae" };
export const PARK_STEEL: Tones = { light: "#e9eef8", mid: "#aeb8cc", dark: "#6b7690" };

/** Laid over the inside of a glass case. */
export const PARK_GLASS = "rgba(190,240,255,0.42)";
/** Lamps and marquee lights. */
export const PARK_WARM_RGB = "255,214,110";
/** Thin outlines of small moving parts. */
export const PARK_INK = "rgba(30,20,60,0.55)";
export const SKIN = "#ffd9b0";

export function paintBulb(ctx: Ctx, x: number, y: number, r: number, glow = "#ffd166"): void {
  glowing(ctx, glow, 3.2 * r, () => fillCircle(ctx, x, y, r, "#fffaf0"));
}

export function paintSign(ctx: Ctx, text: string, y: number, paint: Paint): void {
  fillLettering(ctx, text, 0, y, "900 8px system-ui, sans-serif", paint);
}

export function paintPlushHead(ctx: Ctx, x: number, y: number, r: number, tones: Tones): void {
  toneBall(ctx, x, y, r, tones);
  for (const side of [-1, 1]) {
    fillCircle(ctx, x + 0.68 * r * side, y - 0.72 * r, 0.38 * r, tones.mid);
    fillCircle(ctx, x + 0.32 * r * side, y - 0.05 * r, 0.16 * r, "rgba(30,20,60,0.85)");
  }
}

/** Blocks in cream and red by turns, side by side. */
export function checkeredBar(ctx: Ctx, x: number, y: number, w: number, h: number, n: number): void {
  for (let k = 0; k < n; k++) {
    fillRect(ctx, x + w * k, y, w, h, k % 2 === 0 ? PARK_CREAM.light : PARK_RED.mid);
  }
}

/** `n` half discs that hang from one line, in two colours by turns. */
export function hangingDiscs(
  ctx: Ctx,
  x: number,
  y: number,
  r: number,
  step: number,
  n: number,
  paints: readonly [Paint, Paint],
): void {
  for (let k = 0; k < n; k++) fillBowl(ctx, x + step * k, y, r, r, paints[k % 2]);
}

/** `n` segments, `w` wide each, from a roof's tip down to its rim, in two colours by turns; `sag` bows their edges. */
export function pointedRoof(
  ctx: Ctx,
  tipY: number,
  rimY: number,
  w: number,
  n: number,
  paints: readonly [Paint, Paint],
  sag = 0,
): void {
  for (let k = 0; k < n; k++) {
    const x = w * (k - n / 2);
    fillCurve(ctx, [0, tipY, x, rimY, x, rimY, x + w / 2, rimY + 2 * sag, x + w, rimY], paints[k % 2]);
  }
}

/** Where nine pennants hang from a rope of x0, y0, cx, cy, x1, y1. */
export function pennantSpots([x0, y0, cx, cy, x1, y1]: readonly number[]): [x: number, y: number][] {
  return Array.from({ length: 9 }, (_, i) => quadraticPoint(x0, y0, cx, cy, x1, y1, (i + 0.5) / 9));
}

/** `swing` moves the tip sideways. */
export function paintPennant(
  ctx: Ctx,
  x: number,
  y: number,
  half: number,
  length: number,
  swing: number,
  paint: Paint,
): void {
  fillPolygon(ctx, [x - half, y, x + half, y, x + swing, y + length], paint);
}
