/** Parts are painted once into canvases of their own; a frame only places those canvases. */
import { probeBegin, probeCount, probeEnd } from "../../core/frameProbe";
import { type Box, forgetColors, OUTLINE_INK, type Painter } from "./artKit";

/** All that a frame asks of the context it draws on, so that the 3D renderer can record it as quads. */
export interface SpriteContext {
  globalAlpha: number;
  save(): void;
  restore(): void;
  translate(x: number, y: number): void;
  rotate(angle: number): void;
  scale(x: number, y: number): void;
  /** Only the first column is read. */
  getTransform(): { a: number; b: number };
  drawImage(image: HTMLCanvasElement, x: number, y: number, w: number, h: number): void;
  drawImage(
    image: HTMLCanvasElement,
    sourceX: number,
    sourceY: number,
    sourceW: number,
    sourceH: number,
    x: number,
    y: number,
    w: number,
    h: number,
  ): void;
}

export interface BakedImage extends Box {
  canvas: HTMLCanvasElement;
  /** Pixels of the canvas. */
  px: number;
}

/** The baked parts of one look at one scale. */
export interface BakeGroup {
  /** By part key; null stands for a part with nothing to show, which is not tried again. */
  parts: Map<string, BakedImage | null>;
  /** Pixels of all parts. */
  px: number;
  /** The draw counter at the last use. */
  last: number;
  /** Milliseconds of the page's clock at the last use. */
  seen: number;
  /** Evicted: its owner takes a new group at the next draw. */
  dead: boolean;
}

export const BAKE_BUDGET_PX = 12_000_000;
/** Eviction stops below this share of the budget. */
const TRIMMED_SHARE = 0.7;
/** Nothing is baked in advance while the looks on screen take more than this share. */
const SPARE_SHARE = 0.9;
/** A group drawn this recently is on screen, in milliseconds. */
const ON_SCREEN_MS = 400;
const RELIEF_STEP_MS = 2000;
const MAX_RELIEF = 3;

// ---------------------------------------------------------------- baking

/** Null where no document exists. */
export function newCanvas(w: number, h: number): HTMLCanvasElement | null {
  if (typeof document === "undefined") return null;
  const canvas = document.createElement("canvas");
  canvas.width = Math.max(1, w);
  canvas.height = Math.max(1, h);
  return canvas;
}

/** Paints the box into a canvas of its own, at `scale` pixels a unit. */
export function bakeToCanvas(
  scale: number,
  x: number,
  y: number,
  w: number,
  h: number,
  paint: Painter,
): BakedImage | null {
  const canvas = newCanvas(Math.ceil(w * scale), Math.ceil(h * scale));
  const ctx = canvas?.getContext("2d");
  if (!canvas || !ctx) return null;
  ctx.setTransform(scale, 0, 0, scale, -x * scale, -y * scale);
  ctx.lineCap = "round";
  ctx.lineJoin = "round";
  paint(ctx);
  const { width, height } = canvas;
  return { canvas, x, y, w: width / scale, h: height / scale, px: width * height };
}

const OUTLINE_COPIES = 12;

/**
 * Bakes a drawing and draws one ink outline round all of it. The sheen runs over its own box, so that it
 * falls alike on things that are baked over boxes of different sizes; null leaves it out.
 */
export function bakeOutlined(
  scale: number,
  box: Box,
  paint: Painter,
  ink = OUTLINE_INK,
  width = 1.3,
  sheen: Box | null = box,
): BakedImage | null {
  const image = bakeToCanvas(scale, box.x, box.y, box.w, box.h, (ctx) => {
    ctx.save();
    paint(ctx);
    ctx.restore();
    if (!sheen) return;
    const light = ctx.createLinearGradient(sheen.x, sheen.y, sheen.x + 0.6 * sheen.w, sheen.y + sheen.h);
    light.addColorStop(0, "rgba(255,251,234,0.34)");
    light.addColorStop(0.45, "rgba(255,251,234,0)");
    light.addColorStop(0.62, "rgba(59,42,120,0)");
    light.addColorStop(1, "rgba(59,42,120,0.28)");
    ctx.globalCompositeOperation = "source-atop";
    ctx.fillStyle = light;
    // One unit more covers the pixels that rounding the size up has added.
    ctx.fillRect(box.x, box.y, box.w + 1 / scale, box.h + 1 / scale);
  });
  if (!image) return null;

  const outlined = newCanvas(image.canvas.width, image.canvas.height);
  const ctx = outlined?.getContext("2d");
  if (!outlined || !ctx) return image;
  const d = width * scale;
  for (let i = 0; i < OUTLINE_COPIES; i++) {
    const angle = (i / OUTLINE_COPIES) * Math.PI * 2;
    ctx.drawImage(image.canvas, Math.cos(angle) * d + 0.25 * d, Math.sin(angle) * d + 0.35 * d);
  }
  ctx.globalCompositeOperation = "source-in";
  ctx.fillStyle = ink;
  ctx.fillRect(0, 0, outlined.width, outlined.height);
  ctx.globalCompositeOperation = "source-over";
  ctx.drawImage(image.canvas, 0, 0);
  return { ...image, canvas: outlined };
}

/** Pixels a unit of what is drawn on the context. */
export function contextZoom(ctx: Pick<SpriteContext, "getTransform">): number {
  const { a, b } = ctx.getTransform();
  return Math.sqrt(a * a + b * b);
}

/** The smallest power of the square root of 2 at or above a zoom, within 0.5..8. */
export function bakeStep(zoom: number): number {
  // Rounding in a chain of transforms must not push a whole scale to the next step.
  const steps = Math.ceil(Math.log2(Math.max(0.3, zoom)) * 2 - 1e-6);
  return Math.min(8, Math.max(0.5, 2 ** (steps / 2)));
}

/** The scale to bake for drawing on this context. */
export function bakeScale(ctx: Pick<SpriteContext, "getTransform">): number {
  return bakeStep(contextZoom(ctx));
}

export function drawBaked(
  ctx: Pick<SpriteContext, "drawImage">,
  image: BakedImage | null,
  dx = 0,
  dy = 0,
): void {
  if (image) ctx.drawImage(image.canvas, image.x + dx, image.y + dy, image.w, image.h);
}

/** Draws the image with its origin at (x, y), turned and stretched about it. */
export function placeBaked(
  ctx: SpriteContext,
  image: BakedImage | null,
  x: number,
  y: number,
  angle = 0,
  scaleX = 1,
  scaleY = scaleX,
): void {
  if (!image) return;
  ctx.save();
  ctx.translate(x, y);
  ctx.rotate(angle);
  ctx.scale(scaleX, scaleY);
  drawBaked(ctx, image);
  ctx.restore();
}

/** Kept from one measurement to the next; null while in use, as painters may measure in turn. */
let measuring: CanvasRenderingContext2D | null = null;

/**
 * The part of a box that a painter covers, found by painting it once at one pixel a unit: a bake over
 * these bounds wastes no pixels and cuts nothing off. Null when nothing is painted; the box itself where
 * no canvas can be made.
 */
export function drawnBounds(box: Box, paint: Painter, margin = 1): Box | null {
  const width = Math.ceil(box.w);
  const height = Math.ceil(box.h);
  const ctx = measuring ?? newCanvas(width, height)?.getContext("2d", { willReadFrequently: true });
  if (!ctx) return box;
  measuring = null;
  // Setting a size clears the canvas and resets its context.
  ctx.canvas.width = width;
  ctx.canvas.height = height;
  ctx.translate(-box.x, -box.y);
  ctx.lineCap = "round";
  ctx.lineJoin = "round";
  paint(ctx);
  const pixels = new Uint32Array(ctx.getImageData(0, 0, width, height).data.buffer);
  measuring = ctx;
  let left = width;
  let right = -1;
  let top = height;
  let bottom = -1;
  for (let row = 0, i = 0; row < height; row++) {
    for (let column = 0; column < width; column++, i++) {
      if (pixels[i] === 0) continue;
      if (column < left) left = column;
      if (column > right) right = column;
      if (row < top) top = row;
      bottom = row;
    }
  }
  if (right < 0) return null;
  return {
    x: box.x + left - margin,
    y: box.y + top - margin,
    w: right - left + 1 + 2 * margin,
    h: bottom - top + 1 + 2 * margin,
  };
}

// ---------------------------------------------------------------- the cache

const groups = new Map<string, BakeGroup>();
let totalPx = 0;
let drawCounter = 0;
let drawTime = 0;
let relief = 0;
let reliefSince = 0;

/** Called once at the start of every character's draw. */
export function nextBakeFrame(): void {
  drawCounter++;
  drawTime = performance.now();
  if (relief > 0 && drawTime - reliefSince > RELIEF_STEP_MS) easeRelief();
}

export function touchGroup(group: BakeGroup): void {
  group.last = drawCounter;
  group.seen = drawTime;
}

export function bakeGroup(key: string): BakeGroup {
  let group = groups.get(key);
  if (!group) {
    group = { parts: new Map(), px: 0, last: 0, seen: 0, dead: false };
    groups.set(key, group);
  }
  touchGroup(group);
  return group;
}

/** Milliseconds of a frame that may go into baking in advance. */
const BAKE_MS = 3;
const OUT_OF_TIME = new Error("The time for baking is over.");
let bakeDeadline = Number.POSITIVE_INFINITY;

/**
 * Runs a drawing that may bake for some milliseconds. False when parts were left over: the same drawing goes
 * on with them the next time.
 */
export function bakeForAWhile(draw: () => void): boolean {
  bakeDeadline = performance.now() + BAKE_MS;
  try {
    draw();
    return true;
  } catch (error) {
    if (error !== OUT_OF_TIME) throw error;
    return false;
  } finally {
    bakeDeadline = Number.POSITIVE_INFINITY;
  }
}

/** To be called before a bake: ends a drawing whose time is over. */
export function stopLateBake(): void {
  if (performance.now() > bakeDeadline) throw OUT_OF_TIME;
}

/** The part under this key, baked by `make` on the first request. */
export function bakePart(group: BakeGroup, key: string, make: () => BakedImage | null): BakedImage | null {
  const stored = group.parts.get(key);
  if (stored !== undefined) return stored;
  stopLateBake();
  probeBegin("c.bake");
  const image = make();
  probeEnd("c.bake");
  probeCount("#bake", 1);
  group.parts.set(key, image);
  // A bake nested in this one may have evicted the group: nobody would ever subtract these pixels.
  if (image && !group.dead) {
    group.px += image.px;
    totalPx += image.px;
    if (totalPx > BAKE_BUDGET_PX) evictGroups(group);
  }
  return image;
}

function onScreen(group: BakeGroup): boolean {
  return drawTime - group.seen < ON_SCREEN_MS;
}

function dropGroup(key: string, group: BakeGroup): void {
  totalPx -= group.px;
  group.dead = true;
  groups.delete(key);
}

/**
 * Drops all looks that are not on screen, and their colours. For a new match, which brings new faces, or a new scale:
 * a canvas costs a page several kilobytes besides its pixels, and a look has hundreds of them.
 */
export function dropUnseenLooks(): void {
  forgetColors();
  for (const [key, group] of groups) if (!onScreen(group)) dropGroup(key, group);
}

/** Drops the looks that were drawn longest ago, never `keep` and none that is on screen. */
function evictGroups(keep: BakeGroup): void {
  const oldestFirst = [...groups].sort(([, a], [, b]) => a.last - b.last);
  for (const [key, group] of oldestFirst) {
    if (totalPx < TRIMMED_SHARE * BAKE_BUDGET_PX) return;
    if (group !== keep && !onScreen(group)) dropGroup(key, group);
  }
  if (totalPx > BAKE_BUDGET_PX && relief < MAX_RELIEF && drawTime - reliefSince > RELIEF_STEP_MS) {
    relief++;
    reliefSince = drawTime;
  }
}

/**
 * How many steps of the square root of 2 characters should bake below the scale they would like, because
 * those on screen together exceed the budget. 0 nearly always.
 */
export function bakeRelief(): number {
  return relief;
}

function shownPixels(): number {
  let shown = 0;
  for (const group of groups.values()) if (onScreen(group)) shown += group.px;
  return shown;
}

function easeRelief(): void {
  reliefSince = drawTime;
  // One step finer doubles the pixels.
  if (2 * shownPixels() < TRIMMED_SHARE * BAKE_BUDGET_PX) relief--;
}

/** Whether what is on screen leaves room for bakes in advance. */
export function hasBakeRoom(): boolean {
  return shownPixels() < SPARE_SHARE * BAKE_BUDGET_PX;
}

/** Pixels of all living groups, for measurements. */
export function bakedPixels(): number {
  return totalPx;
}
