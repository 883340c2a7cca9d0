/** What the drawings of props without art of their own share: halos, blossoms and trees. */
import { TAU } from "../../core/numbers";
import { createContext } from "../baking";
import { faded, fillCircle, fillEllipse, inFrame, strokeCurve, strokeLine } from "../kit";
import { classicPropPass, softShadow } from "../softShadow";
import type { Ctx } from "../types";

// ---------------------------------------------------------------- halos

/** A halo's shape: its colour and blur, and the box around the shape. */
export interface GlowShape {
  color: string;
  /** In pixels. */
  blur: number;
  box: readonly [x: number, y: number, w: number, h: number];
  draw(ctx: Ctx): void;
}

/** Blurred shapes by key, made once; null where there is no canvas to be had. */
const glowSilhouettes = new Map<string, HTMLCanvasElement | null>();

/** The margin that holds a blur. */
function glowPad(blur: number): number {
  return Math.ceil(2.5 * blur);
}

function buildGlowSilhouette({ color, blur, box: [x, y, w, h], draw }: GlowShape): HTMLCanvasElement | null {
  if (typeof document === "undefined") return null;
  const pad = glowPad(blur);
  const ctx = createContext(Math.ceil(w) + 2 * pad, Math.ceil(h) + 2 * pad);
  if (!ctx) return null;
  // The shape itself lies beside the canvas; only its shadow falls on it.
  const aside = ctx.canvas.width + 200;
  ctx.translate(pad - x + aside, pad - y);
  ctx.shadowColor = color;
  ctx.shadowBlur = blur;
  ctx.shadowOffsetX = -aside;
  draw(ctx);
  return ctx.canvas;
}

/** Draws a shape's halo at a part (0..1) of the current alpha. A key keeps the shape of its first call. */
export function drawGlowSilhouette(ctx: Ctx, key: string, alpha: number, shape: GlowShape): void {
  if (classicPropPass() === "body") {
    // Asks the bake for a pass with real blur.
    ctx.shadowBlur = 1;
    ctx.shadowBlur = 0;
    return;
  }
  let silhouette = glowSilhouettes.get(key);
  if (silhouette === undefined) {
    silhouette = buildGlowSilhouette(shape);
    glowSilhouettes.set(key, silhouette);
  }
  if (!silhouette) return;
  const pad = glowPad(shape.blur);
  const [x, y] = shape.box;
  faded(ctx, alpha, () => ctx.drawImage(silhouette, x - pad, y - pad));
}

// ---------------------------------------------------------------- plants

/** `sway` in radians; three blossoms from left to right. */
export function drawTropicalFlower(ctx: Ctx, sway: number, colors: readonly string[]): void {
  inFrame(ctx, [0, 0, sway], () => {
    for (let k = -1; k <= 1; k++) {
      const up = -13 - 3 * Math.abs(k);
      strokeLine(ctx, [4 * k, 0, 5 * k, up], "#315f35", 2.5);
      fillCircle(ctx, 5 * k, up - 1, 4, colors[k + 1]);
    }
  });
}

/** `n` leaves on a ring, each turned to its angle, in the given colours by turns. */
export function leafRing(
  ctx: Ctx,
  [x, y]: readonly number[],
  n: number,
  [ringX, ringY]: readonly number[],
  [rx, ry]: readonly number[],
  colors: readonly string[],
): void {
  for (let k = 0; k < n; k++) {
    const angle = (k * TAU) / n;
    const leafX = x + ringX * Math.cos(angle);
    const leafY = y + ringY * Math.sin(angle);
    fillEllipse(ctx, leafX, leafY, rx, ry, colors[k % colors.length], angle);
  }
}

/** A round-crowned tree; `big` for a tall one with more leaves. */
export function drawClassicTree(ctx: Ctx, sway: number, leaves: readonly string[], big: boolean): void {
  const top = big ? -49 : -37;
  softShadow(ctx, 3, 5, big ? 20 : 17, big ? 8 : 7);
  inFrame(ctx, [0, 0, sway], () => {
    strokeCurve(ctx, [0, 0, 6, -22, 2, top], "#4a2d1d", big ? 10 : 8, "round");
    strokeCurve(ctx, [-1, 0, 5, -22, 1, top], "#8a5830", big ? 6 : 4, "round");
    leafRing(ctx, [2, top], big ? 7 : 6, [13, 8], big ? [17, 10] : [14, 8], leaves);
    fillEllipse(ctx, -4, top - 5, big ? 10 : 8, big ? 6 : 5, leaves[2], -0.35);
  });
}

/** A tree with a trunk of its own colour. */
export function drawGenericTree(
  ctx: Ctx,
  trunk: string,
  leaves: readonly string[],
  sway: number,
  big: boolean,
): void {
  const top = big ? -48 : -36;
  softShadow(ctx, 3, 5, big ? 20 : 16, big ? 8 : 7);
  inFrame(ctx, [0, 0, sway], () => {
    strokeCurve(ctx, [0, 0, 8, -22, 2, top], "#38261c", big ? 10 : 8, "round");
    strokeCurve(ctx, [0, 0, 8, -22, 2, top], trunk, big ? 6 : 5, "round");
    leafRing(ctx, [2, top], big ? 6 : 5, [13, 8], big ? [16, 9] : [12, 7], leaves);
    fillEllipse(ctx, -3, top - 5, big ? 9 : 7, big ? 5 : 4, leaves[2], -0.4);
  });
}
