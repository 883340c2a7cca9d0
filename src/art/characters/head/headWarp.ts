/**
 * Turns a head without drawing it anew: the face slides toward the side the head turns to while its far
 * half is compressed. Lengths are character units from the head's centre.
 */
import { newCanvas } from "../../kit/bakeCache";
import { FRONT_YAW } from "../motion";
import { hasEyesOnTop } from "../speciesRig";
import type { SpeciesRig } from "../types";

/** Pairs of source x and destination x, both ascending; straight lines between them. */
export type WarpMap = readonly number[];

/** Width of the face at a completed turn, and of the features in the side view. */
export const TURN_SQUEEZE = 0.62;
/** How far the face's centre slides, in half widths of the head: the skin, and the features on it. */
const SKIN_SLIDE = 0.34;
export const FEATURE_SLIDE = 1.25 * SKIN_SLIDE;
/** A turn fraction is the sine of the yaw. At this one the front turn is complete, and the side view takes over. */
export const FULL_TURN_SIN = Math.sin((FRONT_YAW * Math.PI) / 180);
/** Step k of a front turn has the turn fraction k / 12. */
export const FRONT_TURN_STEPS = 12;
/** Step k of a side view narrows the face to k / 16. */
export const SIDE_SQUEEZE_STEPS = 16;

export interface FrontTurnWarp {
  /** Slide of the face's centre. */
  dx: number;
  /** Width of the near half, as a factor. */
  sx: number;
  /** Moves markings, snout, masks and glasses. */
  ball: WarpMap;
  /** The same for eyes, blush and mouth, which stay off the head's outline. */
  face: WarpMap;
  /** Moves what is painted on the head's surface. */
  skin: WarpMap;
  /** The turn fraction, 0..1. */
  f: number;
}

/** The side view of a head turning away: features at x move to px + sx (x - px). */
export interface SideSqueeze {
  sx: number;
  px: number;
}

/** Puts what is drawn next where the side view shows the features of the face. */
export function placeOnSide(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  squeeze: SideSqueeze | null = null,
): void {
  if (squeeze) ctx.transform(squeeze.sx, 0, 0, 1, squeeze.px * (1 - squeeze.sx), 0);
  ctx.transform(TURN_SQUEEZE, 0, 0, 1, FEATURE_SLIDE * rig.headRx, 0);
}

export function warpAt(map: WarpMap, x: number): number {
  if (x <= map[0]) return x - map[0] + map[1];
  for (let i = 2; i < map.length; i += 2) {
    if (x > map[i]) continue;
    const width = map[i] - map[i - 2];
    return width > 0 ? map[i - 1] + ((x - map[i - 2]) / width) * (map[i + 1] - map[i - 1]) : map[i + 1];
  }
  return map[map.length - 1];
}

/** The x that the map moves to `x`; null beyond the map's right end. */
export function warpSourceAt(map: WarpMap, x: number): number | null {
  if (x <= map[1]) return x - map[1] + map[0];
  for (let i = 2; i < map.length; i += 2) {
    if (x > map[i + 1]) continue;
    const width = map[i + 1] - map[i - 1];
    return width > 0 ? map[i - 2] + ((x - map[i - 1]) / width) * (map[i] - map[i - 2]) : map[i];
  }
  return null;
}

function turnSlide(rx: number, f: number, slide = SKIN_SLIDE): { dx: number; sx: number } {
  const turn = Math.min(1, f / FULL_TURN_SIN);
  return { dx: rx * slide * turn, sx: 1 - (1 - TURN_SQUEEZE) * turn * turn };
}

/**
 * "skin" holds both edges of the head in place; "ball" lets the whole far side crowd toward the centre.
 * What hangs over the near edge folds onto it.
 */
export function turnWarpMap(rx: number, f: number, kind: "ball" | "skin", slide = SKIN_SLIDE): WarpMap {
  const turn = Math.min(1, f / FULL_TURN_SIN);
  const { dx, sx } = turnSlide(rx, f, slide);
  const middle = 0.55 * rx;
  const near = dx + middle * Math.min(sx, (0.94 * rx - dx) / middle);
  const fold = rx + 2 * rx * (1 - f) * (1 - f);
  const rest = [0, dx, middle, near, rx, rx, 3 * rx, fold];
  if (kind === "skin") return [-rx, -rx, -middle, dx - middle * sx, ...rest];
  return [-3 * rx, dx - 3 * rx * sx * (1 - 0.55 * turn * turn), ...rest];
}

/** Ends a feature map before the line round the head. */
function offOutline(ball: WarpMap, { head, headRx: rx }: SpeciesRig): WarpMap {
  // Tall heads are narrower at the cheeks.
  const end = (head === "tall" ? 0.9 : 1) * rx - 1;
  // Where the near half's middle goes, the edge (source and destination), and what hangs over it.
  const [near, x, , far, fold] = ball.slice(-5);
  return [...ball.slice(0, -5), Math.min(near, end), x, end, far, fold - rx + end];
}

export function frontTurnWarp(rig: SpeciesRig, step: number): FrontTurnWarp {
  const rx = rig.headRx;
  const f = step / FRONT_TURN_STEPS;
  const { dx, sx } = turnSlide(rx, f, FEATURE_SLIDE);
  // Eyes that stand on top of the head have no far side to hide behind.
  const eyesOnTop = hasEyesOnTop(rig);
  const ball = eyesOnTop
    ? [-3 * rx, dx - 3 * rx * sx, 3 * rx, dx + 3 * rx * sx]
    : turnWarpMap(rx, f, "ball", FEATURE_SLIDE);
  return {
    dx,
    sx,
    ball,
    face: eyesOnTop ? ball : offOutline(ball, rig),
    skin: turnWarpMap(rx, f, "skin"),
    f,
  };
}

/** The side view shows the face as the last step of the front view leaves it. */
export function sideTurn(rig: SpeciesRig): FrontTurnWarp {
  return frontTurnWarp(rig, Math.round(FRONT_TURN_STEPS * FULL_TURN_SIN));
}

/** Beyond every drawing, in character units. */
const FAR = 400;
/** Units of ink along the edge of a drawing. */
const OUTLINE = 1.8;

/** Paints a drawing warped by the map: once for each strip of it. */
export function paintWarped(ctx: CanvasRenderingContext2D, map: WarpMap, paint: () => void): void {
  for (let i = 0; i < map.length; i += 2) {
    const from = i === 0 ? -FAR : map[i - 2];
    const to = map[i];
    const start = warpAt(map, from);
    const end = warpAt(map, to);
    if (end - start < 0.01 || to - from < 0.01) continue;
    const stretch = (end - start) / (to - from);
    // Strips overlap a little, or hairlines would show between them.
    const overlap = i === map.length - 2 ? 0 : 0.3;
    ctx.save();
    ctx.beginPath();
    ctx.rect(start, -FAR, end - start + overlap, 2 * FAR);
    ctx.clip();
    ctx.transform(stretch, 0, 0, 1, start - stretch * from, 0);
    paint();
    ctx.restore();
  }
}

let scratch: CanvasRenderingContext2D | null = null;

/** An empty canvas of the wanted size, kept from bake to bake. */
function clearScratch(w: number, h: number): CanvasRenderingContext2D | null {
  scratch ??= newCanvas(w, h)?.getContext("2d", { willReadFrequently: true }) ?? null;
  if (!scratch) return null;
  // Setting a size clears the canvas and resets its context.
  scratch.canvas.width = w;
  scratch.canvas.height = h;
  return scratch;
}

/**
 * Paints a drawing whose every row is moved by a map of its own. `mapOf` gets the row's height and its
 * pixels; where it returns null the row stays as it is.
 */
export function resampleRows(
  ctx: CanvasRenderingContext2D,
  paint: (ctx: CanvasRenderingContext2D) => void,
  mapOf: (y: number, line: Uint32Array, scale: number, originX: number) => WarpMap | null,
): void {
  const { width, height } = ctx.canvas;
  const turned = clearScratch(width, height);
  if (!turned) {
    paint(ctx);
    return;
  }
  const transform = ctx.getTransform();
  turned.setTransform(transform);
  turned.lineCap = "round";
  turned.lineJoin = "round";
  paint(turned);

  const { a: scale, e: originX, f: originY } = transform;
  const image = turned.getImageData(0, 0, width, height);
  const pixels = new Uint32Array(image.data.buffer);
  const unturned = new Uint32Array(width);
  for (let row = 0; row < height; row++) {
    const line = pixels.subarray(row * width, (row + 1) * width);
    let first = 0;
    while (first < width && line[first] === 0) first++;
    if (first === width) continue;
    const map = mapOf((row + 0.5 - originY) / scale, line, scale, originX);
    if (!map) continue;
    unturned.set(line);
    line.fill(0);
    resampleRow(unturned, line, map, scale, originX);
  }
  turned.putImageData(image, 0, 0);
  ctx.save();
  ctx.resetTransform();
  ctx.drawImage(turned.canvas, 0, 0);
  ctx.restore();
}

/**
 * Paints a drawing turned like the surface of a ball: rows at the height of the head's centre turn fully,
 * rows `ry` above or below it not at all.
 */
export function resampleTurned(
  ctx: CanvasRenderingContext2D,
  rx: number,
  ry: number,
  f: number,
  paint: (ctx: CanvasRenderingContext2D) => void,
  kind: "ball" | "skin" = "skin",
): void {
  resampleRows(ctx, paint, (y, line, scale, originX) => {
    const height = y / ry;
    const turn = f * Math.sqrt(Math.max(0, 1 - height * height));
    const map = turnWarpMap(rx, turn, kind);
    let last = line.length - 1;
    while (line[last] === 0) last--;
    // A half covered pixel counts half, or the folded edge would be ragged.
    const end = (last + (line[last] >>> 24) / 255 - originX) / scale;
    if (end <= rx) return map;
    // What hangs over the near edge, such as a spike, shortens but keeps its outline.
    const folded = rx + (end - rx) * (1 - 0.5 * turn);
    return [...map.slice(0, -4), end - OUTLINE, folded - OUTLINE, end, folded, end + FAR, folded + FAR];
  });
}

/** Within one piece of the map the source position advances evenly, so each piece is a plain loop. */
function resampleRow(from: Uint32Array, to: Uint32Array, map: WarpMap, scale: number, originX: number): void {
  const width = from.length;
  let column = 0;
  for (let piece = 0; piece < map.length && column < width; piece += 2) {
    const endColumn = Math.min(width, Math.floor(map[piece + 1] * scale + originX + 0.5));
    if (endColumn <= column) continue;
    // Left of the first point the map is a plain shift.
    const step = piece === 0 ? 1 : (map[piece] - map[piece - 2]) / (map[piece + 1] - map[piece - 1]);
    const x = (column + 0.5 - originX) / scale;
    let position = (map[piece] + (x - map[piece + 1]) * step) * scale + originX - 0.5;
    for (; column < endColumn; column++, position += step) {
      const left = Math.floor(position);
      const a = left >= 0 && left < width ? from[left] : 0;
      const b = left >= -1 && left < width - 1 ? from[left + 1] : 0;
      to[column] = a === b ? a : blend(a, b, position - left);
    }
  }
}

/** Mixes two pixels of four bytes, alpha in the highest, each colour weighted by its alpha. */
function blend(a: number, b: number, t: number): number {
  const weightA = (1 - t) * (a >>> 24);
  const weightB = t * (b >>> 24);
  const alpha = weightA + weightB;
  if (alpha === 0) return 0;
  const share = weightB / alpha;
  const blue = mixByte(a >>> 16, b >>> 16, share);
  const green = mixByte(a >>> 8, b >>> 8, share);
  return (Math.round(alpha) << 24) | (blue << 16) | (green << 8) | mixByte(a, b, share);
}

function mixByte(a: number, b: number, share: number): number {
  const from = a & 255;
  return Math.round(from + ((b & 255) - from) * share);
}
