/** Colours, bulbs, awnings and girders of the haunted carnival. */
import {
  across,
  down,
  fillCircle,
  fillRect,
  fillRoundRect,
  glowing,
  inClip,
  outlinePath,
  quadraticPoint,
  strokeLine,
  strokeSame,
} from "../kit";
import type { Ctx, Tones } from "../types";

/**
 * Has two steps more than the plain Tones sets, hi above light and deep below dark, and painters
 * read both. It keeps its inferred type so that those names stay known.
 */
export const CARNIVAL_DUSK = {
  hi: "#7b76a6",
  light: "#5f5a90",
  mid: "#454070",
  dark: "#2f2b54",
  deep: "#1c1a3a",
};
export const CARNIVAL_WOOD = { light: "#9a7659", mid: "#725441", dark: "#4d372b", deep: "#2f221b" };
export const CARNIVAL_RED: Tones = { light: "#ff8b98", mid: "#d8394f", dark: "#8c1f34" };
export const CARNIVAL_CREAM: Tones = { light: "#fff6e7", mid: "#eddcc0", dark: "#b89b74" };
export const CARNIVAL_CYAN: Tones = { light: "#a8f6ff", mid: "#3fc8dd", dark: "#1a7288" };
export const CARNIVAL_PURPLE: Tones = { light: "#cfa4ff", mid: "#8d5ad6", dark: "#4e2d8a" };
export const CARNIVAL_GOLD: Tones = { light: "#ffeeb8", mid: "#ffc84d", dark: "#b8791a" };
export const CARNIVAL_PINK: Tones = { light: "#ffc2e4", mid: "#ff7ac0", dark: "#b23d84" };

/**
 * Bare red, green, blue numbers, because softGlow is given the strength separately. They equal
 * #ffd166, #ff7ac0 and #6ef0ff, glow colours used for the painted bulbs, so a change should be
 * made in both forms.
 */
export const CARNIVAL_GOLD_RGB = "255,209,102";
export const CARNIVAL_PINK_RGB = "255,122,192";
export const CARNIVAL_CYAN_RGB = "110,240,255";

export const CARNIVAL_INK = "rgba(8,6,22,0.72)";

export function carnivalBulb(
  ctx: Ctx,
  x: number,
  y: number,
  r: number,
  fill = "#fff0c4",
  glow = "#ffd166",
): void {
  // The halo grows with the bulb: radius 1.4 gets a glow of 4.76.
  glowing(ctx, glow, 3.4 * r, () => fillCircle(ctx, x, y, r, fill));
}

/** `n` + 1 bulbs along a quadratic curve of x0, y0, cx, cy, x1, y1; their glow colours take turns. */
export function bulbGarland(
  ctx: Ctx,
  [x0, y0, cx, cy, x1, y1]: readonly number[],
  n: number,
  r: number,
  glows: readonly string[],
): void {
  // Both ends get a bulb: n = 4 samples 0, 0.25, 0.5, 0.75 and 1. n must be at least 1, as 0 / 0
  // gives no usable position.
  for (let k = 0; k <= n; k++) {
    const [x, y] = quadraticPoint(x0, y0, cx, cy, x1, y1, k / n);
    carnivalBulb(ctx, x, y, r, "#fffaf0", glows[k % glows.length]);
  }
}

/** `n` hanging stripes with round ends, in two colours that take turns; the leftmost is `even`. */
export function scallopedAwning(
  ctx: Ctx,
  x0: number,
  x1: number,
  yTop: number,
  yBottom: number,
  n: number,
  odd: Tones,
  even: Tones,
): void {
  const c = (x1 - x0) / n;
  const outline = [
    [x0, yTop],
    [x1, yTop],
    [x1, yBottom - 1],
  ];
  // Runs right to left, carrying on from the lower right corner. A curve gets only halfway to its
  // control point, so the scallops hang to yBottom + 1.6, not + 4.2.
  for (let k = n - 1; k >= 0; k--) outline.push([x0 + c * (k + 0.5), yBottom + 4.2, x0 + c * k, yBottom - 1]);
  outline.push([x0, yTop]);
  outlinePath(ctx, outline);
  inClip(ctx, () => {
    for (let k = 0; k < n; k++) {
      const stripe = down(ctx, k % 2 === 0 ? even : odd, yTop, yBottom + 4, 0.55);
      // The extra 0.6 of width overlaps the next stripe and avoids hairline gaps; the extra height
      // runs past the scallops for the clip to trim.
      fillRect(ctx, x0 + c * k, yTop - 1, c + 0.6, yBottom - yTop + 7, stripe);
    }
  });
  // Traced again so that the stroke follows the awning whatever path the stripes left.
  outlinePath(ctx, outline);
  strokeSame(ctx, "rgba(24,14,40,0.4)", 0.9);
}

export function plankPanel(ctx: Ctx, x: number, y: number, w: number, h: number, tones: Tones): void {
  fillRoundRect(ctx, x, y, w, h, 1.6, across(ctx, tones, x, x + w, 0.4));
  // Seams start 5 in, repeat every 5.5 and stay 2 clear of the right edge: a 14 wide panel gets
  // two, at 5 and 10.5.
  for (let seam = x + 5; seam < x + w - 2; seam += 5.5) {
    strokeLine(ctx, [seam, y + 1, seam, y + h - 1], "rgba(20,12,30,0.3)", 0.7);
  }
}

export function girderBeam(
  ctx: Ctx,
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  width: number,
  paint = CARNIVAL_DUSK.dark,
): void {
  strokeLine(ctx, [x0, y0, x1, y1], paint, width, "round");
  // A thin light line moved slightly up and left, about a third of the beam's width, makes the
  // beam look rounded.
  const edge = [x0 - 0.3, y0 - 0.5, x1 - 0.3, y1 - 0.5];
  strokeLine(ctx, edge, "rgba(180,190,255,0.3)", 0.34 * width, "round");
}
