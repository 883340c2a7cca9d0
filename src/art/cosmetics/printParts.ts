/** What the badge prints of shirts share: gradients round the accent, and glows. */
import type { Painter, Surface } from "../kit/artKit";
import { contextZoom } from "../kit/bakeCache";
import { type Ramp, shadeHex, threeStopGradient, tintedGradient } from "../kit/wearKit";
import { paintShape } from "./painters";

/** The outline of the round badge that many prints fill. */
export const BADGE = "M5.2 -7 A5.2 5.2 0 1 1 -5.2 -7 A5.2 5.2 0 1 1 5.2 -7 Z";

interface PrintInks {
  accent: string;
  light: string;
  dark: string;
  ramp: Ramp;
  /** The designed colours while the accent is the middle one, otherwise a ramp round the accent. */
  tinted: Ramp;
}

/** `phase` runs from 0 to 1 in each loop of a print that moves. */
export type PrintPainter = (ctx: Surface, inks: PrintInks, phase: number) => void;

/** True when the family knows the shape and has painted it. */
export function paintPrint(
  prints: ReadonlyMap<string, PrintPainter>,
  ctx: Surface,
  shape: string,
  accent: string,
  phase = 0,
): boolean {
  return paintShape(prints, ctx, shape, (paint) => {
    const inks: PrintInks = {
      accent,
      light: shadeHex(accent, 0.55),
      dark: shadeHex(accent, -0.3),
      ramp: (...stops) => threeStopGradient(ctx, ...stops),
      tinted: (...stops) => tintedGradient(ctx, ...stops, accent),
    };
    paint(ctx, inks, phase);
  });
}

/** A gradient from the circle (x0, y0, r0) out to the circle (x1, y1, r1); each stop is a place and a colour. */
export function radialRamp(
  ctx: Surface,
  [x0, y0, r0]: readonly [number, number, number],
  [x1, y1, r1]: readonly [number, number, number],
  ...stops: readonly (readonly [at: number, color: string])[]
): CanvasGradient {
  const gradient = ctx.createRadialGradient(x0, y0, r0, x1, y1, r1);
  for (const [at, color] of stops) gradient.addColorStop(at, color);
  return gradient;
}

/** Paints with a glow round everything; `blur` is in drawing units. */
export function inGlow(ctx: Surface, color: string, blur: number, paint: Painter): void {
  ctx.save();
  ctx.shadowColor = color;
  // A shadow's blur is in pixels, whatever the transform.
  ctx.shadowBlur = blur * contextZoom(ctx);
  paint(ctx);
  ctx.restore();
}
