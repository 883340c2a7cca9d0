/**
 * The registry that the prop modules fill when they load, and the drawing vocabulary that all scenery art is
 * written in. Shapes are lists of numbers; every helper sets the styles it needs and leaves them set.
 */
import { traceRoundBox } from "../art/kit/artKit";
import { clamp01, TAU } from "../core/numbers";
import type { Ctx, Paint, PropArtSet, PropOverlay, PropPainter, PropPass, ShadowSpec, Tones } from "./types";

// ---------------------------------------------------------------- the registry

export const propRegistry = {
  /** Still painters by prop id. */
  art: new Map<string, PropPainter>(),
  /** Moving parts by prop id. */
  live: new Map<string, PropOverlay>(),
  /** Ids of the props that hide a character far behind them. */
  tall: new Set<string>(),
  /** Ground shadows by prop id. */
  shadow: new Map<string, ShadowSpec>(),
  /** Baked hue variants by prop id. */
  buckets: new Map<string, number>(),
};

function copyInto<T>(target: Map<string, T>, entries: Readonly<Record<string, T>> = {}): void {
  for (const [id, entry] of Object.entries(entries)) target.set(id, entry);
}

/** Draws at a factor about the foot. */
function scaledPainter(painter: PropPainter, scale: number): PropPainter {
  return (ctx, hue, worldId, pass) => inFrame(ctx, [0, 0, 0, scale], () => painter(ctx, hue, worldId, pass));
}

function scaledOverlay(overlay: PropOverlay, scale: number): PropOverlay {
  return (ctx, item, clock) => inFrame(ctx, [0, 0, 0, scale], () => overlay(ctx, item, clock));
}

export function registerProps(set: PropArtSet): void {
  copyInto(propRegistry.art, set.art);
  copyInto(propRegistry.live, set.live);
  for (const [id, scale] of Object.entries(set.scale ?? {})) {
    propRegistry.art.set(id, scaledPainter(set.art[id], scale));
    const overlay = set.live?.[id];
    if (overlay) propRegistry.live.set(id, scaledOverlay(overlay, scale));
  }
  for (const id of set.tall ?? []) propRegistry.tall.add(id);
  copyInto(propRegistry.shadow, set.shadow);
  copyInto(propRegistry.buckets, set.buckets);
}

// ---------------------------------------------------------------- variants

/** The entry that a hue in 0..1 selects from a list of equally likely ones. */
export function pickByHue<T>(hue: number, entries: readonly T[]): T {
  return entries[Math.min(entries.length - 1, Math.floor(hue * entries.length))];
}

/** A painter whose second variant is its mirror image. */
export function withMirrorImage(paint: (ctx: Ctx, pass: PropPass) => void): PropPainter {
  return (ctx, hue, _worldId, pass) => {
    inFrame(ctx, [0, 0, 0, hue < 0.5 ? 1 : -1], () => paint(ctx, pass));
    return true;
  };
}

/** The part of a number after the point, 0..1 for negative numbers too. */
export function frac(value: number): number {
  return value - Math.floor(value);
}

// ---------------------------------------------------------------- gradients

/** A gradient along a line; stops are [offset, colour] pairs. */
export function linearGradient(
  ctx: Ctx,
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  stops: readonly (readonly [number, string])[],
): CanvasGradient {
  const gradient = ctx.createLinearGradient(x0, y0, x1, y1);
  for (const [offset, color] of stops) gradient.addColorStop(offset, color);
  return gradient;
}

/** A gradient from one circle to another; stops as for `linearGradient`. */
export function radialGradient(
  ctx: Ctx,
  x0: number,
  y0: number,
  r0: number,
  x1: number,
  y1: number,
  r1: number,
  stops: readonly (readonly [number, string])[],
): CanvasGradient {
  const gradient = ctx.createRadialGradient(x0, y0, r0, x1, y1, r1);
  for (const [offset, color] of stops) gradient.addColorStop(offset, color);
  return gradient;
}

/** A gradient along a line through evenly spaced colours. */
export function blend(
  ctx: Ctx,
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  ...colors: string[]
): CanvasGradient {
  const gradient = ctx.createLinearGradient(x0, y0, x1, y1);
  colors.forEach((color, i) => {
    gradient.addColorStop(i / Math.max(1, colors.length - 1), color);
  });
  return gradient;
}

/** A gradient from a palette's light tone over its mid tone, at `midAt`, to its dark tone. */
export function toneGradient(
  ctx: Ctx,
  tones: Tones,
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  midAt = 0.5,
): CanvasGradient {
  const gradient = ctx.createLinearGradient(x0, y0, x1, y1);
  gradient.addColorStop(0, tones.light);
  gradient.addColorStop(midAt, tones.mid);
  gradient.addColorStop(1, tones.dark);
  return gradient;
}

/** A palette's gradient along a line whose mid tone lies a little nearer to the dark one. */
export function paletteGradient(
  ctx: Ctx,
  tones: Tones,
  x0: number,
  y0: number,
  x1: number,
  y1: number,
): CanvasGradient {
  return toneGradient(ctx, tones, x0, y0, x1, y1, 0.55);
}

/** A palette's gradient from light at x0 to dark at x1. */
export function across(ctx: Ctx, tones: Tones, x0: number, x1: number, midAt = 0.5): CanvasGradient {
  return toneGradient(ctx, tones, x0, 0, x1, 0, midAt);
}

/** A palette's gradient from light at y0 to dark at y1. */
export function down(ctx: Ctx, tones: Tones, y0: number, y1: number, midAt = 0.5): CanvasGradient {
  return toneGradient(ctx, tones, 0, y0, 0, y1, midAt);
}

/** Lights a ball from the upper left. */
export function ballGradient(
  ctx: Ctx,
  x: number,
  y: number,
  r: number,
  hi: string,
  mid: string,
  lo: string,
): CanvasGradient {
  return radialGradient(ctx, x - 0.4 * r, y - 0.45 * r, 0.08 * r, x, y, 1.05 * r, [
    [0, hi],
    [0.5, mid],
    [1, lo],
  ]);
}

// ---------------------------------------------------------------- paths

/** Begins a closed rounded rectangle, to be filled, stroked or clipped. The radius is at most half a side. */
export function roundRectPath(ctx: Ctx, x: number, y: number, w: number, h: number, r: number): void {
  ctx.beginPath();
  traceRoundBox(ctx, x, y, w, h, r);
}

/**
 * An outline as a list of steps. The first is its start [x, y]; each further one ends in a point: [x, y] by a
 * straight line, [cx, cy, x, y] by a quadratic curve, [c1x, c1y, c2x, c2y, x, y] by a cubic one.
 */
export type Outline = readonly (readonly number[])[];

/** Begins the path of an outline, to be filled, stroked or clipped. */
export function outlinePath(ctx: Ctx, outline: Outline): void {
  ctx.beginPath();
  ctx.moveTo(outline[0][0], outline[0][1]);
  for (let i = 1; i < outline.length; i++) {
    const step = outline[i];
    if (step.length === 2) ctx.lineTo(step[0], step[1]);
    else if (step.length === 4) ctx.quadraticCurveTo(step[0], step[1], step[2], step[3]);
    else ctx.bezierCurveTo(step[0], step[1], step[2], step[3], step[4], step[5]);
  }
}

/** Begins a polyline through x0, y0, x1, y1 and so on. */
export function pointsPath(ctx: Ctx, points: readonly number[]): void {
  ctx.beginPath();
  for (let i = 0; i < points.length; i += 2) ctx.lineTo(points[i], points[i + 1]);
}

/**
 * Begins a chain of quadratic curves through x0, y0 and then cx, cy, x, y for each. A control point that repeats
 * the end makes a straight line.
 */
export function curvePath(ctx: Ctx, points: readonly number[]): void {
  ctx.beginPath();
  ctx.moveTo(points[0], points[1]);
  for (let i = 2; i < points.length; i += 4) {
    ctx.quadraticCurveTo(points[i], points[i + 1], points[i + 2], points[i + 3]);
  }
}

/** The corners of a star for `fillPolygon`, the first straight up. */
export function starPoints(x: number, y: number, outer: number, inner: number, tips = 5): number[] {
  const points: number[] = [];
  for (let i = 0; i < tips * 2; i++) {
    const radius = i % 2 === 0 ? outer : inner;
    const angle = (i * Math.PI) / tips - Math.PI / 2;
    points.push(x + radius * Math.cos(angle), y + radius * Math.sin(angle));
  }
  return points;
}

/** The point at `t` (0..1) of a quadratic curve. */
export function quadraticPoint(
  x0: number,
  y0: number,
  cx: number,
  cy: number,
  x1: number,
  y1: number,
  t: number,
): [x: number, y: number] {
  const a = (1 - t) * (1 - t);
  const b = 2 * t * (1 - t);
  const c = t * t;
  return [a * x0 + b * cx + c * x1, a * y0 + b * cy + c * y1];
}

// ---------------------------------------------------------------- filled shapes

export function fillRect(ctx: Ctx, x: number, y: number, w: number, h: number, paint: Paint): void {
  ctx.fillStyle = paint;
  ctx.fillRect(x, y, w, h);
}

export function fillRoundRect(
  ctx: Ctx,
  x: number,
  y: number,
  w: number,
  h: number,
  r: number,
  paint: Paint,
): void {
  ctx.fillStyle = paint;
  roundRectPath(ctx, x, y, w, h, r);
  ctx.fill();
}

export function fillCircle(ctx: Ctx, x: number, y: number, r: number, paint: Paint): void {
  ctx.fillStyle = paint;
  ctx.beginPath();
  ctx.arc(x, y, r, 0, TAU);
  ctx.fill();
}

/** Dots of one size and colour through x0, y0, x1, y1 and so on. */
export function fillDots(ctx: Ctx, points: readonly number[], r: number, paint: Paint): void {
  for (let i = 0; i < points.length; i += 2) fillCircle(ctx, points[i], points[i + 1], r, paint);
}

/** `turn` in radians. */
export function fillEllipse(
  ctx: Ctx,
  x: number,
  y: number,
  rx: number,
  ry: number,
  paint: Paint,
  turn = 0,
): void {
  ctx.fillStyle = paint;
  ctx.beginPath();
  ctx.ellipse(x, y, rx, ry, turn, 0, TAU);
  ctx.fill();
}

/** The upper half of an ellipse. */
export function fillDome(ctx: Ctx, x: number, y: number, rx: number, ry: number, paint: Paint): void {
  ctx.fillStyle = paint;
  ctx.beginPath();
  ctx.ellipse(x, y, rx, ry, 0, Math.PI, TAU);
  ctx.fill();
}

/** The lower half of an ellipse. */
export function fillBowl(ctx: Ctx, x: number, y: number, rx: number, ry: number, paint: Paint): void {
  ctx.fillStyle = paint;
  ctx.beginPath();
  ctx.ellipse(x, y, rx, ry, 0, 0, Math.PI);
  ctx.fill();
}

/** Points as x0, y0, x1, y1 and so on. */
export function fillPolygon(ctx: Ctx, points: readonly number[], paint: Paint): void {
  ctx.fillStyle = paint;
  pointsPath(ctx, points);
  ctx.fill();
}

export function fillOutline(ctx: Ctx, outline: Outline, paint: Paint): void {
  ctx.fillStyle = paint;
  outlinePath(ctx, outline);
  ctx.fill();
}

/** Points as for `curvePath`. */
export function fillCurve(ctx: Ctx, points: readonly number[], paint: Paint): void {
  ctx.fillStyle = paint;
  curvePath(ctx, points);
  ctx.fill();
}

export function shadedBall(
  ctx: Ctx,
  x: number,
  y: number,
  r: number,
  hi: string,
  mid: string,
  lo: string,
): void {
  fillCircle(ctx, x, y, r, ballGradient(ctx, x, y, r, hi, mid, lo));
}

/** Balls of one colouring through x, y, r for each, the first at the back. */
export function shadedBalls(ctx: Ctx, balls: readonly number[], hi: string, mid: string, lo: string): void {
  for (let i = 0; i < balls.length; i += 3)
    shadedBall(ctx, balls[i], balls[i + 1], balls[i + 2], hi, mid, lo);
}

/** A shaded ball in the tones of a palette. */
export function toneBall(ctx: Ctx, x: number, y: number, r: number, tones: Tones): void {
  shadedBall(ctx, x, y, r, tones.light, tones.mid, tones.dark);
}

// ---------------------------------------------------------------- lines

/** Joins are round where the ends are. */
function setPen(ctx: Ctx, paint: Paint, width: number, cap: CanvasLineCap): void {
  ctx.strokeStyle = paint;
  ctx.lineWidth = width;
  ctx.lineCap = cap;
  ctx.lineJoin = cap === "round" ? "round" : "miter";
}

/** A polyline through x0, y0, x1, y1 and so on. */
export function strokeLine(
  ctx: Ctx,
  points: readonly number[],
  paint: Paint,
  width: number,
  cap: CanvasLineCap = "butt",
): void {
  setPen(ctx, paint, width, cap);
  pointsPath(ctx, points);
  ctx.stroke();
}

/** Points as for `curvePath`. */
export function strokeCurve(
  ctx: Ctx,
  points: readonly number[],
  paint: Paint,
  width: number,
  cap: CanvasLineCap = "butt",
): void {
  setPen(ctx, paint, width, cap);
  curvePath(ctx, points);
  ctx.stroke();
}

/** Open; end the outline in its first point to close it. */
export function strokeOutline(
  ctx: Ctx,
  outline: Outline,
  paint: Paint,
  width: number,
  cap: CanvasLineCap = "butt",
): void {
  setPen(ctx, paint, width, cap);
  outlinePath(ctx, outline);
  ctx.stroke();
}

/** A whole ellipse, or its arc between two angles in radians, clockwise from the right. */
export function strokeEllipse(
  ctx: Ctx,
  x: number,
  y: number,
  rx: number,
  ry: number,
  paint: Paint,
  width: number,
  from = 0,
  to = TAU,
  turn = 0,
): void {
  setPen(ctx, paint, width, "butt");
  ctx.beginPath();
  ctx.ellipse(x, y, rx, ry, turn, from, to);
  ctx.stroke();
}

/** X bracing between two uprights at `x0` and `x1`, in bays of one height from `bottom` up to `top`. */
export function strokeBracing(
  ctx: Ctx,
  x0: number,
  x1: number,
  bottom: number,
  top: number,
  bay: number,
  paint: Paint,
  width: number,
): void {
  for (let y = bottom; y > top; y -= bay) {
    strokeLine(ctx, [x0, y, x1, y - bay], paint, width, "round");
    strokeLine(ctx, [x1, y, x0, y - bay], paint, width, "round");
  }
}

/** Strokes the path begun last, such as the one of a filled shape. */
export function strokeSame(ctx: Ctx, paint: Paint, width: number, cap: CanvasLineCap = "butt"): void {
  setPen(ctx, paint, width, cap);
  ctx.stroke();
}

/** Lettering centred on the point. */
export function fillLettering(
  ctx: Ctx,
  text: string,
  x: number,
  y: number,
  font: string,
  paint: Paint,
): void {
  ctx.font = font;
  ctx.textAlign = "center";
  ctx.textBaseline = "middle";
  ctx.fillStyle = paint;
  ctx.fillText(text, x, y);
}

// ---------------------------------------------------------------- frames, clips and glows

/** A local frame: moved to (x, y), turned by radians, scaled. A negative `sx` mirrors. */
type Frame = readonly [x: number, y: number, turn?: number, sx?: number, sy?: number];

/** Draws in a local frame and gives the result. */
export function inFrame<T>(ctx: Ctx, frame: Frame, draw: () => T): T {
  const [x, y, turn = 0, sx = 1, sy = Math.abs(sx)] = frame;
  ctx.save();
  try {
    ctx.translate(x, y);
    ctx.rotate(turn);
    ctx.scale(sx, sy);
    return draw();
  } finally {
    ctx.restore();
  }
}

/** Draws inside the path begun last. */
export function inClip(ctx: Ctx, draw: () => void): void {
  ctx.save();
  try {
    ctx.clip();
    draw();
  } finally {
    ctx.restore();
  }
}

/**
 * Whatever is drawn within glows. For still painters: a bake keeps the blur out of the sprite's body and lays
 * it under the outline. The blur ignores the transform.
 */
export function glowing(ctx: Ctx, color: string, blur: number, draw: () => void): void {
  ctx.shadowColor = color;
  ctx.shadowBlur = blur;
  draw();
  ctx.shadowBlur = 0;
}

/**
 * Faint light or shade on the ground around a still prop. It is drawn in the glow pass alone, which this asks for:
 * in the body the outline's ink would show through.
 */
export function withoutInk(ctx: Ctx, pass: PropPass, draw: () => void): void {
  if (pass === "glow") draw();
  else glowing(ctx, "#000", 1, () => {});
}

/** Draws at a part (0..1) of the current alpha. */
export function faded(ctx: Ctx, alpha: number, draw: () => void): void {
  const before = ctx.globalAlpha;
  ctx.globalAlpha = before * clamp01(alpha);
  draw();
  ctx.globalAlpha = before;
}

/** Gradients and textures made once for every canvas. Keys are a module's tag, a bar and the part's name. */
const gradientCache = new Map<string, unknown>();

export function memoByKey<T>(key: string, make: () => T): T {
  let value = gradientCache.get(key) as T | undefined;
  if (!value) {
    value = make();
    gradientCache.set(key, value);
  }
  return value;
}

/**
 * A soft disc of light for moving parts; `rgb` as "255,214,110". The key keeps the place, radius and colour of
 * its first call: every spot, side and colourway needs a key of its own, and only `alpha` may vary.
 */
export function softGlow(
  ctx: Ctx,
  key: string,
  x: number,
  y: number,
  r: number,
  rgb: string,
  alpha: number,
): void {
  const gradient = memoByKey(key, () =>
    radialGradient(ctx, x, y, 0, x, y, r, [
      [0, `rgba(${rgb},1)`],
      [0.45, `rgba(${rgb},0.35)`],
      [1, `rgba(${rgb},0)`],
    ]),
  );
  faded(ctx, alpha, () => fillCircle(ctx, x, y, r, gradient));
}
