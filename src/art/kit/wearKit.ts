/** What hats, glasses and shirt prints are drawn with. */
import { hexToRgb, rgbToHex } from "../../core/color";
import { oval, type Surface, traceRoundBox, traceStar } from "./artKit";

// ---------------------------------------------------------------- animated shapes

/** The shapes that move, in one set for each kind: their painters follow the phase of a loop. Others stand still. */
export const ANIMATED_HATS: ReadonlySet<string> = new Set([
  "crown",
  "ledcap",
  "sequinbucket",
  "pombeanie",
  "starwizard",
  "magictop",
  "jester",
  "partyhat",
  "fez",
  "boppers",
  "crystalcrown",
  "pumpkinhat",
  "witchbat",
  "spiderbeanie",
]);

export const ANIMATED_GLASSES: ReadonlySet<string> = new Set([
  "eqshades",
  "heartbeat",
  "codevisor",
  "hypnowheel",
  "radarvisor",
  "starlens",
  "fireeyes",
  "googly",
  "rainbowwave",
  "scanner",
  "webspecs",
  "batshades",
  "eyepop",
]);

export const ANIMATED_SHIRTS: ReadonlySet<string> = new Set([
  "pulsetee",
  "eqtee",
  "lavatee",
  "turntable",
  "warptee",
  "chomper",
  "fireworks",
  "fishtank",
  "rainbowscroll",
  "stormtee",
  "skeletontee",
  "pumpkintee",
  "ghosttee",
  "classic-turntable",
  "classic-pumpkintee",
]);

/** Frames of one loop, shown at ten a second. */
export const ACCESSORY_FRAMES = 12;

/** The frame shown at a time in seconds, also for negative times. */
export function accessoryFrame(time: number): number {
  const frame = Math.floor(time * 10) % ACCESSORY_FRAMES;
  return frame < 0 ? frame + ACCESSORY_FRAMES : frame;
}

/** The phase, 0..1, of the accessory that is being drawn; 0 for a still one. */
export let accessoryPhase = 0;

/** Set right before an accessory is drawn; frame -1 stands for a still one. */
export function setAccessoryPhase(frame: number): void {
  accessoryPhase = Math.max(0, frame) / ACCESSORY_FRAMES;
}

// ---------------------------------------------------------------- colours

export const WEAR_RAINBOW = ["#ff4f5e", "#ff9f1c", "#ffe14a", "#4fd17a", "#3fb4ff", "#9b6bff"] as const;

/**
 * Lightens (t > 0) or darkens (t < 0) a colour. The result has the form rgb(...): neither `shadeHex` nor
 * appended alpha digits work on it.
 */
export function shadeColor(color: string, t: number): string {
  if (!/^\s*#?[0-9a-f]{6}\s*$/i.test(color)) return color || "#808080";
  const [red, green, blue] = hexToRgb(color.trim()).map((channel) => {
    const shaded = t >= 0 ? channel + (255 - channel) * t : channel * (1 + t);
    return Math.min(255, Math.max(0, Math.round(shaded)));
  });
  return `rgb(${red}, ${green}, ${blue})`;
}

/** Moves a #rrggbb colour toward white (t > 0) or black (t < 0). */
export function shadeHex(color: string, t: number): string {
  return mixHex(color, t > 0 ? "#ffffff" : "#000000", Math.abs(t));
}

export function mixHex(a: string, b: string, t: number): string {
  const [redA, greenA, blueA] = hexToRgb(a);
  const [redB, greenB, blueB] = hexToRgb(b);
  return rgbToHex(redA + (redB - redA) * t, greenA + (greenB - greenA) * t, blueA + (blueB - blueA) * t);
}

export function sameColor(a: string, b: string): boolean {
  return a.toLowerCase() === b.toLowerCase();
}

/** Keeps a designed colour where the player has chosen none: `color` still equals the design colour then. */
export function tintOr(color: string, design: string, replacement = design): string {
  return sameColor(color, design) ? replacement : color;
}

// ---------------------------------------------------------------- gradients

/** A gradient between two points through three colours. */
export type Ramp = (
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  c0: string,
  c1: string,
  c2: string,
) => CanvasGradient;

export function threeStopGradient(
  ctx: Surface,
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  c0: string,
  c1: string,
  c2: string,
): CanvasGradient {
  const gradient = ctx.createLinearGradient(x0, y0, x1, y1);
  gradient.addColorStop(0, c0);
  gradient.addColorStop(0.5, c1);
  gradient.addColorStop(1, c2);
  return gradient;
}

/**
 * The design's gradient while the tint is none or the middle stop, which is the item's catalogue colour;
 * otherwise a ramp round the tint, its first stop lightened by `lift`.
 */
export function tintedGradient(
  ctx: Surface,
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  c0: string,
  c1: string,
  c2: string,
  tint: string | null,
  lift = 0.55,
): CanvasGradient {
  if (tint === null || sameColor(tint, c1)) return threeStopGradient(ctx, x0, y0, x1, y1, c0, c1, c2);
  return threeStopGradient(ctx, x0, y0, x1, y1, shadeHex(tint, lift), tint, shadeHex(tint, -0.3));
}

/** The gold of the prints, from (-5, y0) to (5, y1). */
export function goldGradient(ctx: Surface, y0 = -12, y1 = -2, tint: string | null = null): CanvasGradient {
  return tintedGradient(ctx, -5, y0, 5, y1, "#fff1a6", "#ffb526", "#c98a12", tint);
}

/** The gold of the frames of glasses. */
export function goldFrameGradient(ctx: Surface): CanvasGradient {
  return threeStopGradient(ctx, -12, -5, 12, 4, "#ffe9a0", "#ffb526", "#ffd84a");
}

// ---------------------------------------------------------------- paths, which the caller fills or strokes

export function wearRoundRect(ctx: Surface, x: number, y: number, w: number, h: number, r: number): void {
  ctx.beginPath();
  traceRoundBox(ctx, x, y, w, h, r);
}

/** A star, its first tip straight up unless `start` (radians) says otherwise. */
export function wearStar(
  ctx: Surface,
  x: number,
  y: number,
  outer: number,
  inner = 0.45 * outer,
  points = 5,
  start = -Math.PI / 2,
): void {
  ctx.beginPath();
  traceStar(ctx, x, y, outer, inner, points, start);
}

/** `slim` is the narrower heart of the glasses. */
export function heartPath(ctx: Surface, x: number, y: number, s: number, slim = false): void {
  const [low, high, dip] = slim ? [1.4, 0.8, 0.45] : [1.5, 0.9, 0.5];
  ctx.beginPath();
  ctx.moveTo(x, y + 0.9 * s);
  ctx.bezierCurveTo(x - low * s, y - 0.1 * s, x - high * s, y - 1.2 * s, x, y - dip * s);
  ctx.bezierCurveTo(x + high * s, y - 1.2 * s, x + low * s, y - 0.1 * s, x, y + 0.9 * s);
  ctx.closePath();
}

/** The round badge of the prints. */
export function circlePath(ctx: Surface, r = 5.2, y = -7): void {
  ctx.beginPath();
  ctx.arc(0, y, r, 0, Math.PI * 2);
}

// ---------------------------------------------------------------- details

/** A white gloss spot on hats and glasses. */
export function wearGloss(
  ctx: Surface,
  x: number,
  y: number,
  rx: number,
  ry: number,
  rotation = -0.5,
  alpha = 0.55,
): void {
  ctx.save();
  ctx.globalAlpha = alpha;
  oval(ctx, x, y, rx, ry, "#ffffff", rotation);
  ctx.restore();
}

/** The gloss spot of the prints. */
export function smallGloss(ctx: Surface, x: number, y: number, rx = 1.3, ry = 0.7): void {
  oval(ctx, x, y, rx, ry, "rgba(255,255,255,0.5)", -0.5);
}

/** A four-pointed sparkle in the current fill style. */
export function wearSparkle(ctx: Surface, x: number, y: number, r: number): void {
  wearStar(ctx, x, y, r, 0.32 * r, 4, 0);
  ctx.fill();
}

/** Strokes the current path in white. */
export function whiteStroke(ctx: Surface, width: number): void {
  ctx.strokeStyle = "#ffffff";
  ctx.lineWidth = width;
  ctx.stroke();
}

/** The arms of glasses whose rims end at x = -t and t. */
export function templeArms(
  ctx: Surface,
  t: number,
  y: number,
  color: string | CanvasGradient,
  width = 1.6,
): void {
  ctx.strokeStyle = color;
  ctx.lineWidth = width;
  ctx.lineCap = "round";
  ctx.beginPath();
  for (const side of [-1, 1]) {
    ctx.moveTo(side * t, y);
    ctx.lineTo(side * (t + 3), y - 1.5);
  }
  ctx.stroke();
}

/** The rounded square behind a print that has a background colour. */
export function printBadge(ctx: Surface, background: string): void {
  ctx.save();
  wearRoundRect(ctx, -6.6, -13.6, 13.2, 13.2, 4.2);
  ctx.fillStyle = threeStopGradient(
    ctx,
    0,
    -13.6,
    0,
    -0.4,
    shadeHex(background, 0.25),
    background,
    shadeHex(background, -0.2),
  );
  ctx.fill();
  whiteStroke(ctx, 0.9);
  ctx.restore();
}

// ---------------------------------------------------------------- neo hats and glasses

/** The upper half of an ellipse on the hat's anchor line. */
export function neoDome(ctx: Surface, rx: number, ry: number, fill: string | CanvasGradient): void {
  ctx.beginPath();
  ctx.ellipse(0, 0, rx, ry, 0, Math.PI, Math.PI * 2);
  ctx.closePath();
  ctx.fillStyle = fill;
  ctx.fill();
  whiteStroke(ctx, 1.1);
}

export function neoBrim(ctx: Surface, fill: string | CanvasGradient): void {
  wearRoundRect(ctx, -13.8, -3.2, 27.6, 5.6, 2.6);
  ctx.fillStyle = fill;
  ctx.fill();
  whiteStroke(ctx, 1.1);
}

export function neoHighlight(ctx: Surface, x: number, y: number): void {
  oval(ctx, x, y, 2.2, 4, "rgba(255,255,255,0.45)", 0.7);
}

/** Larger than asked: the outline takes away from so thin a shape. */
export function neoSparkle(ctx: Surface, x: number, y: number, r: number, color = "#ffffff"): void {
  ctx.fillStyle = color;
  wearSparkle(ctx, x, y, 1.35 * r);
}

// ---------------------------------------------------------------- rhythms of a phase 0..1

/** The flicker of a candle, between about 0.26 and 1. */
export function pulseWave(phase: number): number {
  return 0.62 + 0.22 * Math.sin(2 * Math.PI * 2 * phase) + 0.16 * Math.sin(2 * Math.PI * 5 * phase + 1.3);
}

/** The swell of a heart that beats twice and rests, 0..1. */
export function heartbeat(phase: number): number {
  if (phase < 0.12) return Math.sin((Math.PI * phase) / 0.12);
  if (phase > 0.22 && phase < 0.34) return 0.7 * Math.sin((Math.PI * (phase - 0.22)) / 0.12);
  return 0;
}

/** The brightness of star number `i`, 0.25..1. */
export function twinkle(phase: number, i: number): number {
  return 0.25 + 0.75 * Math.abs(Math.sin(2 * Math.PI * phase * (1 + (i % 3)) + 1.7 * i));
}
