/** Flat coloured shapes that hats, glasses and prints are put together from. */
import { oval, type Painter, type Surface } from "./artKit";
import { wearRoundRect, wearSparkle, wearStar } from "./wearKit";

type Fill = string | CanvasGradient;

/** `data` is path data as in "M0 0 Q5 5 10 0 Z". */
export function fillShape(ctx: Surface, data: string, fill: Fill): void {
  ctx.fillStyle = fill;
  ctx.fill(new Path2D(data));
}

/** The point at a distance and an angle from (x, y), as path data. */
export function polar(r: number, angle: number, x = 0, y = 0): string {
  return `${x + r * Math.cos(angle)} ${y + r * Math.sin(angle)}`;
}

/** A shape with a thin white rim. */
export function rimmed(ctx: Surface, data: string, fill: Fill, rim = 0.8): void {
  fillShape(ctx, data, fill);
  strokeShape(ctx, data, "#ffffff", rim);
}

/** `data` is path data as in "M0 0 L10 0". */
export function strokeShape(ctx: Surface, data: string, color: Fill, width: number): void {
  ctx.strokeStyle = color;
  ctx.lineWidth = width;
  ctx.stroke(new Path2D(data));
}

export function disc(ctx: Surface, x: number, y: number, r: number, fill: Fill): void {
  oval(ctx, x, y, r, r, fill);
}

/** The upper half of an ellipse, as crowns are. */
export function dome(ctx: Surface, x: number, y: number, rx: number, ry: number, fill: Fill): void {
  oval(ctx, x, y, rx, ry, fill, 0, Math.PI, Math.PI * 2);
}

/** The lower half of an ellipse, as the peaks of caps are. */
export function peak(ctx: Surface, x: number, y: number, rx: number, ry: number, fill: Fill): void {
  oval(ctx, x, y, rx, ry, fill, 0, 0, Math.PI);
}

/** The slice of a disc between two angles. */
export function wedge(
  ctx: Surface,
  x: number,
  y: number,
  r: number,
  start: number,
  end: number,
  fill: Fill,
): void {
  ctx.beginPath();
  ctx.moveTo(x, y);
  ctx.arc(x, y, r, start, end);
  ctx.fillStyle = fill;
  ctx.fill();
}

/** A rectangle with round corners. */
export function bar(ctx: Surface, x: number, y: number, w: number, h: number, r: number, fill: Fill): void {
  wearRoundRect(ctx, x, y, w, h, r);
  ctx.fillStyle = fill;
  ctx.fill();
}

/** A star with five tips, one straight up. */
export function star(ctx: Surface, x: number, y: number, outer: number, inner: number, fill: Fill): void {
  wearStar(ctx, x, y, outer, inner);
  ctx.fillStyle = fill;
  ctx.fill();
}

/** A star with four tips, one straight up. */
export function glint(
  ctx: Surface,
  x: number,
  y: number,
  outer: number,
  inner: number,
  fill: Fill = "#ffffff",
): void {
  wearStar(ctx, x, y, outer, inner, 4, 0);
  ctx.fillStyle = fill;
  ctx.fill();
}

/** A slender glint. */
export function sparkle(ctx: Surface, x: number, y: number, r: number, fill: Fill = "#ffffff"): void {
  ctx.fillStyle = fill;
  wearSparkle(ctx, x, y, r);
}

export function strokeArc(
  ctx: Surface,
  x: number,
  y: number,
  rx: number,
  ry: number,
  start: number,
  end: number,
  color: Fill,
  width: number,
): void {
  ctx.beginPath();
  ctx.ellipse(x, y, rx, ry, 0, start, end);
  ctx.strokeStyle = color;
  ctx.lineWidth = width;
  ctx.stroke();
}

/** Paints in a frame moved to (x, y), turned clockwise and scaled. */
export function placed(ctx: Surface, x: number, y: number, turn: number, paint: Painter, scale = 1): void {
  ctx.save();
  ctx.translate(x, y);
  ctx.rotate(turn);
  ctx.scale(scale, scale);
  paint(ctx);
  ctx.restore();
}

/** Paints the mirror image, then the drawing itself. */
export function mirrored(ctx: Surface, paint: Painter): void {
  ctx.save();
  ctx.scale(-1, 1);
  paint(ctx);
  ctx.restore();
  paint(ctx);
}

/** Paints within an outline, which may be path data. */
export function clipped(ctx: Surface, outline: Path2D | string, paint: Painter): void {
  ctx.save();
  ctx.clip(typeof outline === "string" ? new Path2D(outline) : outline);
  paint(ctx);
  ctx.restore();
}

/** Paints at an alpha of 0..1. */
export function atAlpha(ctx: Surface, alpha: number, paint: Painter): void {
  ctx.save();
  ctx.globalAlpha = alpha;
  paint(ctx);
  ctx.restore();
}
