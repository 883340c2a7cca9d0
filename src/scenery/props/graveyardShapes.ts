/** Materials, masonry, weeds and fire that the graveyard and the dark castle share. */
import { fillCurve, fillRect, paletteGradient, strokeCurve, strokeLine } from "../kit";
import type { Ctx, Tones } from "../types";

export const GRAVE_PALE_STONE: Tones = { light: "#c3c9da", mid: "#8b93ab", dark: "#575e78" };
export const GRAVE_CASTLE_STONE: Tones = { light: "#b4aebf", mid: "#7c768c", dark: "#4e495e" };
export const GRAVE_SLATE: Tones = { light: "#6e6a93", mid: "#46426b", dark: "#2b2848" };
export const GRAVE_IRON: Tones = { light: "#6a6880", mid: "#3a384c", dark: "#1e1d2a" };
export const GRAVE_BARK: Tones = { light: "#8a7a6a", mid: "#5a4a40", dark: "#33282a" };
export const GRAVE_ASH_BARK: Tones = { light: "#9a96a6", mid: "#66627a", dark: "#3c3a4c" };
export const GRAVE_PUMPKIN: Tones = { light: "#ffc070", mid: "#ff8a1f", dark: "#c0520a" };
export const GRAVE_LEAF: Tones = { light: "#9fdc6a", mid: "#5aa63a", dark: "#2f6a28" };
export const GRAVE_VIOLET: Tones = { light: "#e2c6ff", mid: "#a066ff", dark: "#5a2fb0" };
export const GRAVE_GOLD: Tones = { light: "#fff0a8", mid: "#e8b54a", dark: "#a8761a" };

export const GRAVE_GREEN_RGB = "140,255,160";
export const GRAVE_VIOLET_RGB = "190,140,255";
export const GRAVE_FIRE_RGB = "255,180,90";
export const GRAVE_RED_RGB = "255,90,70";

const GRAVE_TUFT_GREEN = "rgba(110,160,80,0.85)";

/** How all materials here are shaded. */
export const graveShade = paletteGradient;

/** A piece of wall in courses, lit from the left. */
export function stoneBlock(
  ctx: Ctx,
  x: number,
  y: number,
  w: number,
  h: number,
  palette: Tones,
  rows = 3,
): void {
  fillRect(ctx, x, y, w, h, graveShade(ctx, palette, x, y, x + w, y + h));
  const mortar = "rgba(30,25,45,0.28)";
  const course = h / rows;
  for (let k = 1; k < rows; k++) {
    const joint = y + k * course;
    strokeLine(ctx, [x, joint, x + w, joint], mortar, 0.9);
    for (let c = k % 2 === 1 ? w / 4 : w / 2.2; c < w - 2; c += w / 2) {
      strokeLine(ctx, [x + c, joint - course, x + c, joint], mortar, 0.9);
    }
  }
  fillRect(ctx, x, y, 0.35 * w, h, "rgba(255,255,255,0.14)");
}

const FIRE_COLORS = ["#ff7a1a", "#ffb43a", "#fff2b0"];

/** A flame that stands on (x, y); colours from the outside in, `phase` in radians, `clock` in seconds. */
export function torchFlame(
  ctx: Ctx,
  x: number,
  y: number,
  size: number,
  clock: number,
  phase: number,
  colors: readonly string[] = FIRE_COLORS,
): void {
  const stretch = 1 + 0.12 * Math.sin(13 * clock + phase) + 0.08 * Math.sin(7.7 * clock + 2 * phase);
  const lean = 0.8 * Math.sin(5 * clock + phase);
  colors.forEach((color, i) => {
    const o = size * (1 - 0.3 * i);
    const belly = y - 4 * o * stretch;
    const tip = y - 7 * o * stretch;
    fillCurve(
      ctx,
      [x - 2.6 * o, y, x - 2.8 * o, belly, x + lean, tip, x + 2.8 * o, belly, x + 2.6 * o, y],
      color,
    );
  });
}

/** Grass on a ledge or at a wall's foot, from `w` left of x to half as much again on its right. */
export function graveTuft(ctx: Ctx, x: number, y: number, w: number): void {
  const bumps = [x - w, y];
  for (let k = 0; k < 5; k++) {
    const left = x - w + (k * w) / 2;
    bumps.push(left + w / 4, y - (k % 2 === 0 ? 2.4 : 4), left + w / 2, y);
  }
  fillCurve(ctx, bumps, GRAVE_TUFT_GREEN);
}

/** Four blades that fan out. */
export function weedSprig(ctx: Ctx, x: number, y: number, k = 1): void {
  for (const lean of [-0.5, -0.15, 0.2, 0.55]) {
    const blade = [x, y, x + 4 * lean * k, y - 3 * k, x + 7 * lean * k, y - 6 * k];
    strokeCurve(ctx, blade, "#4f7a3c", 1.2 * k, "round");
  }
}
