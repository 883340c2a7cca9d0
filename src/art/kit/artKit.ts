/** The colours, paths and fills that every character drawing is painted with. */
import { type Rgb, rgbToHex } from "../../core/color";

/** Line and trim ink of character art. */
export const INK = "#241a4f";
/** Outline colour of baked parts, hats and glasses. */
export const OUTLINE_INK = "#0a090f";
export const CREAM = "#fffaf2";

/** A rectangle in drawing units, `x` and `y` its upper left corner. */
export interface Box {
  x: number;
  y: number;
  w: number;
  h: number;
}

export type Point = readonly [x: number, y: number];
/** What the art is painted on. */
export type Surface = CanvasRenderingContext2D;
export type Painter = (ctx: Surface) => void;

// ---------------------------------------------------------------- colours

const PARSED_LIMIT = 4000;
const MIXED_LIMIT = 6000;
const parsed = new Map<string, Readonly<Rgb>>();
const mixed = new Map<string, string>();

function readColor(color: string): Rgb {
  const text = color.trim();
  const hex = /^#?([0-9a-f]{6}|[0-9a-f]{3})$/i.exec(text)?.[1];
  if (hex) {
    const value = Number.parseInt(hex.length === 3 ? hex.replace(/./g, "$&$&") : hex, 16);
    return [(value >> 16) & 255, (value >> 8) & 255, value & 255];
  }
  const channels = /^rgba?\(\s*([\d.]+)[\s,]+([\d.]+)[\s,]+([\d.]+)/i.exec(text);
  return channels ? [Number(channels[1]), Number(channels[2]), Number(channels[3])] : [128, 128, 128];
}

/** Lets go of all colours worked out so far. */
export function forgetColors(): void {
  parsed.clear();
  mixed.clear();
}

/** Reads hex and rgb() colours; anything else is grey. The triple is shared: never change it. */
export function parseColor(color: string): Readonly<Rgb> {
  let rgb = parsed.get(color);
  if (!rgb) {
    if (parsed.size > PARSED_LIMIT) parsed.clear();
    rgb = readColor(color);
    parsed.set(color, rgb);
  }
  return rgb;
}

/** Moves colour `a` toward `b` by the fraction `t`, which may lie beyond 0..1. */
export function mixColor(a: string, b: string, t: number): string {
  const key = `${a}|${b}|${t}`;
  let hex = mixed.get(key);
  if (hex === undefined) {
    if (mixed.size > MIXED_LIMIT) mixed.clear();
    const [redA, greenA, blueA] = parseColor(a);
    const [redB, greenB, blueB] = parseColor(b);
    hex = rgbToHex(redA + (redB - redA) * t, greenA + (greenB - greenA) * t, blueA + (blueB - blueA) * t);
    mixed.set(key, hex);
  }
  return hex;
}

export function withAlpha(color: string, alpha: number): string {
  const [red, green, blue] = parseColor(color);
  return `rgba(${red},${green},${blue},${alpha})`;
}

export function shadowTone(color: string, k = 1): string {
  return mixColor(color, "#3b2a78", 0.3 * k);
}

export function highlightTone(color: string, k = 1): string {
  return mixColor(color, "#fffbea", 0.5 * k);
}

/** The outline colour of a shape filled with `color`. */
export function inkFor(color: string): string {
  return mixColor(color, OUTLINE_INK, 0.92);
}

// ---------------------------------------------------------------- paths

export function ellipsePath(x: number, y: number, rx: number, ry: number, rotation = 0): Path2D {
  const path = new Path2D();
  path.ellipse(x, y, Math.max(0.01, rx), Math.max(0.01, ry), rotation, 0, Math.PI * 2);
  return path;
}

/** Adds a rounded rectangle; the radius never exceeds half the shorter side. */
export function traceRoundBox(path: CanvasPath, x: number, y: number, w: number, h: number, r: number): void {
  const radius = Math.max(0, Math.min(r, w / 2, h / 2));
  path.moveTo(x + radius, y);
  path.arcTo(x + w, y, x + w, y + h, radius);
  path.arcTo(x + w, y + h, x, y + h, radius);
  path.arcTo(x, y + h, x, y, radius);
  path.arcTo(x, y, x + w, y, radius);
  path.closePath();
}

export function roundBoxPath(x: number, y: number, w: number, h: number, r: number): Path2D {
  const path = new Path2D();
  traceRoundBox(path, x, y, w, h, r);
  return path;
}

/** A tapered capsule round two circles. */
export function limbPath(x1: number, y1: number, r1: number, x2: number, y2: number, r2: number): Path2D {
  const along = Math.atan2(y2 - y1, x2 - x1);
  const quarter = Math.PI / 2;
  const path = new Path2D();
  path.arc(x1, y1, r1, along + quarter, along - quarter);
  path.arc(x2, y2, r2, along - quarter, along + quarter);
  path.closePath();
  return path;
}

/** A closed spline through the points; a lower tension makes straighter sides. */
export function smoothClosedPath(points: readonly Point[], tension = 1): Path2D {
  const count = points.length;
  const pull = tension / 6;
  const path = new Path2D();
  path.moveTo(points[0][0], points[0][1]);
  for (let i = 0; i < count; i++) {
    const before = points[(i + count - 1) % count];
    const from = points[i];
    const to = points[(i + 1) % count];
    const after = points[(i + 2) % count];
    path.bezierCurveTo(
      from[0] + (to[0] - before[0]) * pull,
      from[1] + (to[1] - before[1]) * pull,
      to[0] - (after[0] - from[0]) * pull,
      to[1] - (after[1] - from[1]) * pull,
      to[0],
      to[1],
    );
  }
  path.closePath();
  return path;
}

/** Straight segments through the points, open unless `closed`. */
export function polylinePath(points: readonly Point[], closed = false): Path2D {
  const path = new Path2D();
  points.forEach(([x, y], i) => {
    if (i === 0) path.moveTo(x, y);
    else path.lineTo(x, y);
  });
  if (closed) path.closePath();
  return path;
}

/** One open quadratic curve. */
export function quadCurvePath(
  x0: number,
  y0: number,
  cx: number,
  cy: number,
  x1: number,
  y1: number,
): Path2D {
  const path = new Path2D();
  path.moveTo(x0, y0);
  path.quadraticCurveTo(cx, cy, x1, y1);
  return path;
}

/** Adds a star whose first tip points at the angle `start` (radians). */
export function traceStar(
  path: CanvasPath,
  cx: number,
  cy: number,
  outer: number,
  inner: number,
  points: number,
  start: number,
): void {
  for (let k = 0; k < points * 2; k++) {
    const angle = start + (k * Math.PI) / points;
    const radius = k % 2 === 0 ? outer : inner;
    path.lineTo(cx + Math.cos(angle) * radius, cy + Math.sin(angle) * radius);
  }
  path.closePath();
}

/** A star, its first tip straight up unless `start` says otherwise. */
export function starPath(
  cx: number,
  cy: number,
  outer: number,
  inner: number,
  points = 5,
  start = -Math.PI / 2,
): Path2D {
  const path = new Path2D();
  traceStar(path, cx, cy, outer, inner, points, start);
  return path;
}

// ---------------------------------------------------------------- fills

export function fillInked(
  ctx: CanvasRenderingContext2D,
  path: Path2D,
  fill: string,
  width = 1.1,
  ink: string | null = inkFor(fill),
): void {
  ctx.fillStyle = fill;
  ctx.fill(path);
  if (!ink || width <= 0) return;
  ctx.strokeStyle = ink;
  ctx.lineWidth = width;
  ctx.lineJoin = "round";
  ctx.stroke(path);
}

export function strokeRound(
  ctx: CanvasRenderingContext2D,
  path: Path2D,
  color: string | CanvasGradient,
  width: number,
  cap: CanvasLineCap = "round",
): void {
  ctx.strokeStyle = color;
  ctx.lineWidth = width;
  ctx.lineCap = cap;
  ctx.lineJoin = "round";
  ctx.stroke(path);
}

export interface ShadedFillOptions {
  /** The bounds of the shape; shade and light are placed by it. */
  box: Box;
  fill: string;
  /** Outline width. */
  line?: number;
  /** Outline colour; null draws no outline. */
  ink?: string | null;
  /** The path holds several overlapping shapes: outlines only the silhouette that they make together. */
  union?: boolean;
  /** Colour of the shade along the lower right; null draws none. */
  shadow?: string | null;
  shadowSize?: number;
  /** Banded metal shading in place of the shade. */
  metal?: boolean;
  /** Colour of the light from the upper left; null draws none. */
  light?: string | null;
  /** Paints details, clipped to the shape. */
  inside?: Painter;
  /** Strength of the white highlight, 0..1. */
  gloss?: number;
  /** False leaves out the light edge along the upper left. */
  rim?: boolean;
}

function strokeShifted(
  ctx: CanvasRenderingContext2D,
  path: Path2D,
  dx: number,
  dy: number,
  color: string,
  width: number,
): void {
  ctx.save();
  ctx.translate(dx, dy);
  ctx.strokeStyle = color;
  ctx.lineWidth = width;
  ctx.lineJoin = "round";
  ctx.stroke(path);
  ctx.restore();
}

function fillGrown(ctx: CanvasRenderingContext2D, box: Box, fill: string | CanvasGradient): void {
  ctx.fillStyle = fill;
  ctx.fillRect(box.x - 2, box.y - 2, box.w + 4, box.h + 4);
}

/** Fills an ellipse, or the part of it between two angles, closed by a straight line. */
export function oval(
  ctx: CanvasRenderingContext2D,
  x: number,
  y: number,
  rx: number,
  ry: number,
  fill: string | CanvasGradient,
  rotation = 0,
  start = 0,
  end = Math.PI * 2,
): void {
  ctx.beginPath();
  ctx.ellipse(x, y, rx, ry, rotation, start, end);
  ctx.fillStyle = fill;
  ctx.fill();
}

/** Everything outside a large ellipse toward the upper left: a crescent along the lower right edge. */
function fillShade(ctx: CanvasRenderingContext2D, { x, y, w, h }: Box, color: string, size: number): void {
  const spare = 0.12 * (1 - size);
  ctx.beginPath();
  ctx.rect(x - 4, y - 4, w + 8, h + 8);
  ctx.ellipse(
    x + 0.44 * w,
    y + 0.42 * h,
    w * (0.5 + spare) + 0.8,
    h * (0.52 + spare) + 0.8,
    0,
    0,
    Math.PI * 2,
  );
  ctx.fillStyle = color;
  ctx.fill("evenodd");
}

function fillMetal(ctx: CanvasRenderingContext2D, box: Box, fill: string, shade: string): void {
  const bands = ctx.createLinearGradient(0, box.y, 0, box.y + box.h);
  bands.addColorStop(0, highlightTone(fill, 0.9));
  bands.addColorStop(0.28, fill);
  bands.addColorStop(0.62, fill);
  bands.addColorStop(0.64, shade);
  bands.addColorStop(1, shadowTone(fill, 1.5));
  fillGrown(ctx, box, bands);
}

function fillLight(ctx: CanvasRenderingContext2D, box: Box, light: string): void {
  const cx = box.x + 0.3 * box.w;
  const cy = box.y + 0.24 * box.h;
  const glow = ctx.createRadialGradient(cx, cy, 0, cx, cy, Math.max(box.w, box.h) * 0.5);
  glow.addColorStop(0, withAlpha(light, 0.85));
  glow.addColorStop(0.5, withAlpha(light, 0.28));
  glow.addColorStop(1, withAlpha(light, 0));
  fillGrown(ctx, box, glow);
}

/** Fills a volume: outline, shade on the lower right, light from the upper left, and details inside. */
export function shadedFill(ctx: CanvasRenderingContext2D, path: Path2D, options: ShadedFillOptions): void {
  const { box, fill, line = 1.6, union = false, gloss = 0 } = options;
  const ink = options.ink === undefined ? inkFor(fill) : options.ink;
  const shadow = options.shadow === undefined ? shadowTone(fill) : options.shadow;
  const light = options.light === undefined ? highlightTone(fill) : options.light;
  const outlined = ink && line > 0 ? ink : null;

  if (outlined) {
    // Heavier toward the lower right, as if the shape stood off the ground behind it.
    strokeShifted(ctx, path, 0.32 * line, 0.42 * line, outlined, line * (union ? 2.2 : 1.25));
    // The fill covers whatever lies inside one of the shapes.
    if (union) strokeShifted(ctx, path, 0, 0, outlined, line * 2);
  }

  ctx.save();
  ctx.clip(path);
  fillGrown(ctx, box, fill);
  if (options.metal) fillMetal(ctx, box, fill, shadow || shadowTone(fill));
  else if (shadow) fillShade(ctx, box, shadow, options.shadowSize ?? 1);
  if (light) fillLight(ctx, box, light);
  if (options.inside) {
    ctx.save();
    options.inside(ctx);
    ctx.restore();
  }
  if (gloss > 0) {
    const { x, y, w, h } = box;
    oval(ctx, x + 0.3 * w, y + 0.2 * h, 0.14 * w, 0.08 * h, `rgba(255,255,255,${0.75 * gloss})`, -0.6);
    const dot = Math.min(w, h) * 0.035;
    oval(ctx, x + 0.48 * w, y + 0.13 * h, dot, dot, `rgba(255,255,255,${0.55 * gloss})`);
  }
  if (options.rim !== false && !union) {
    // Shifted down and right, only the upper left edge of the path lies inside the shape.
    strokeShifted(ctx, path, 1.1, 1.2, withAlpha(highlightTone(fill, 1.2), 0.55), 1);
  }
  ctx.restore();

  if (outlined && !union) strokeShifted(ctx, path, 0, 0, outlined, line);
}

// ---------------------------------------------------------------- the side a hat is seen from

export type CharacterView = "front" | "side" | "back";

let hatView: CharacterView = "front";

/** Set for one hat drawing, and back to "front" after it. */
export function setHatView(view: CharacterView): void {
  hatView = view;
}

export function isBackView(): boolean {
  return hatView === "back";
}

export function isSideView(): boolean {
  return hatView === "side";
}
