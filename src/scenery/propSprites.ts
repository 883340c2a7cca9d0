/**
 * Props are painted once per world, type and hue variant and then copied from shared pages. The sprites of one
 * world at one resolution live until the next frame of another.
 */
import { probeBegin, probeCount, probeEnd } from "../core/frameProbe";
import type { DecoItem } from "../sim/types";
import { type AtlasPage, packSprite, releasePages } from "./atlas";
import { freeCanvas, stampSilhouette, tintPicture } from "./baking";
import { BASE_PROP_PAINTERS } from "./base/baseProps";
import { linearGradient, propRegistry } from "./kit";
import { hueBucket, hueBuckets } from "./propTables";
import type { Ctx, PropPass } from "./types";
import { type PixelBox, visibleBox } from "./visibleBox";

/** The area that a prop's art may use around its foot, in prop units. */
export const PROP_BAKE_BOX = { side: 100, above: 150, below: 40 };
const BOX_W = 2 * PROP_BAKE_BOX.side;
const BOX_H = PROP_BAKE_BOX.above + PROP_BAKE_BOX.below;

export interface PropSprite {
  /** The page that holds the pixels. */
  canvas: HTMLCanvasElement;
  /** Its place and size on the page, in pixels. */
  sx: number;
  sy: number;
  sw: number;
  sh: number;
  /** Its top left corner as seen from the foot, and its size, in prop units. */
  ox: number;
  oy: number;
  w: number;
  h: number;
}

// ---------------------------------------------------------------- props without art of their own

/**
 * Draws a prop that has no painter of its own. With a pass it paints into a bake, at an item at (0, 0) of scale
 * 1; with null it draws the prop at its place in the world, shadow included.
 */
type FallbackPropPainter = (
  ctx: Ctx,
  item: DecoItem,
  clock: number,
  worldId: string,
  pass: PropPass | null,
) => void;

export let fallbackPropPainter: FallbackPropPainter | null = null;

export function setFallbackPropPainter(painter: FallbackPropPainter): void {
  fallbackPropPainter = painter;
}

// ---------------------------------------------------------------- one bake

type BakePaint = (ctx: Ctx, pass: PropPass) => void;

/** The pages that hold all sprites. */
const atlasPages: AtlasPage[] = [];

/** The outline's width in prop units. */
const OUTLINE = 1.45;
/** Pixels around what the small probe picture found. */
const CROP_PAD = 32;
/** The faintest pixel that belongs to a sprite, 0..255. */
const VISIBLE = 7;

/** Set when a body's painter asks for blur. */
let wantsGlow = false;

/** Bodies are never blurred: whoever asks for blur gets a glow pass instead. */
function trapBlur(ctx: Ctx): void {
  Object.defineProperty(ctx, "shadowBlur", {
    get: () => 0,
    set(blur: number) {
      wantsGlow ||= blur > 0;
    },
  });
}

/** The canvases that every bake works on, empty between two. They stay in main memory, where they are read. */
const scratch: Partial<Record<"probe" | "body" | "outlined" | "halo", Ctx>> = {};

function scratchContext(name: keyof typeof scratch, w: number, h: number): Ctx | null {
  let ctx = scratch[name];
  if (!ctx) {
    ctx = document.createElement("canvas").getContext("2d", { willReadFrequently: true }) ?? undefined;
    if (!ctx) return null;
    if (name === "probe" || name === "body") trapBlur(ctx);
    scratch[name] = ctx;
  }
  ctx.canvas.width = Math.max(1, Math.ceil(w));
  ctx.canvas.height = Math.max(1, Math.ceil(h));
  return ctx;
}

/** Paints at `res` pixels per prop unit what a crop of the bake box shows, and leaves the styles as they were. */
function paintCrop(ctx: Ctx, paint: BakePaint, pass: PropPass, res: number, left: number, top: number): void {
  ctx.save();
  ctx.setTransform(res, 0, 0, res, PROP_BAKE_BOX.side * res - left, PROP_BAKE_BOX.above * res - top);
  paint(ctx, pass);
  ctx.restore();
}

/** The part of the bake box to paint, from what a picture of a quarter of its size shows. */
function cropAround(found: PixelBox, fullW: number, fullH: number): PixelBox {
  const left = Math.max(0, 4 * found.left - CROP_PAD);
  const top = Math.max(0, 4 * found.top - CROP_PAD);
  const right = Math.min(fullW, 4 * (found.left + found.w) + CROP_PAD);
  const bottom = Math.min(fullH, 4 * (found.top + found.h) + CROP_PAD);
  return { left, top, w: right - left, h: bottom - top };
}

/** Warm light from the upper left, violet shade at the lower right, on what is painted already. */
function lightBody(ctx: Ctx, res: number, { left, top }: PixelBox): void {
  const light = linearGradient(ctx, 55 * res - left, 60 * res - top, 140 * res - left, 158 * res - top, [
    [0, "rgba(255,248,215,0.2)"],
    [0.45, "rgba(255,255,255,0)"],
    [1, "rgba(24,14,60,0.24)"],
  ]);
  tintPicture(ctx, light);
}

function bake(paint: BakePaint, res: number, ink: string): PropSprite | null {
  const fullW = BOX_W * res;
  const fullH = BOX_H * res;
  wantsGlow = false;

  probeBegin("p.find");
  const probe = scratchContext("probe", fullW / 4, fullH / 4);
  if (!probe) return null;
  paintCrop(probe, paint, "body", res / 4, 0, 0);
  const found = visibleBox(probe, 1);
  // How far a halo reaches shows only once it is painted.
  const crop =
    wantsGlow || !found ? { left: 0, top: 0, w: fullW, h: fullH } : cropAround(found, fullW, fullH);
  const { left, top, w, h } = crop;
  probeEnd("p.find");

  probeBegin("p.paint");
  const body = scratchContext("body", w, h);
  let result = scratchContext("outlined", w, h);
  if (!body || !result) return null;
  paintCrop(body, paint, "body", res, left, top);
  probeEnd("p.paint");

  probeBegin("p.outline");
  stampSilhouette(result, body.canvas, OUTLINE * res, ink);
  result.drawImage(body.canvas, 0, 0);
  lightBody(result, res, crop);
  if (wantsGlow) {
    const halo = scratchContext("halo", w, h);
    if (!halo) return null;
    paintCrop(halo, paint, "glow", res, left, top);
    halo.drawImage(result.canvas, 0, 0);
    result = halo;
  }
  probeEnd("p.outline");

  probeBegin("p.trim");
  const trim = visibleBox(result, VISIBLE);
  probeEnd("p.trim");
  if (!trim) return null;

  probeBegin("p.atlas");
  const place = packSprite(atlasPages, result.canvas, trim.left, trim.top, trim.w, trim.h);
  probeEnd("p.atlas");
  return {
    canvas: place.canvas,
    sx: place.x,
    sy: place.y,
    sw: trim.w,
    sh: trim.h,
    ox: (trim.left + left) / res - PROP_BAKE_BOX.side,
    oy: (trim.top + top) / res - PROP_BAKE_BOX.above,
    w: trim.w / res,
    h: trim.h / res,
  };
}

/** Makes a sprite of `res` pixels per prop unit; null when nothing shows or there is no canvas to be had. */
export function bakePropSprite(paint: BakePaint, res: number, ink: string): PropSprite | null {
  try {
    return bake(paint, res, ink);
  } finally {
    for (const { canvas } of Object.values(scratch)) freeCanvas(canvas);
  }
}

// ---------------------------------------------------------------- frames, budget and cache

/** Bakes in one frame, and the milliseconds after which no further one begins. */
const BAKE_BUDGET = { count: 6, ms: 2 };

/** By world, type and hue variant; null for a sprite that came out empty. */
const propSpriteCache = new Map<string, PropSprite | null>();

/** Rises whenever all sprites are dropped. */
export let spriteGeneration = 0;

/** Pixels per prop unit, and the world, of the sprites that are kept. */
let spriteRes = 0;
let spriteWorld = "";

/** The frame in work is known by its clock alone. */
let frameClock = -1;
let frameBakes = 0;
let frameBakeMs = 0;
let bakeLimit = BAKE_BUDGET.count;

/** Runs the callback while any number of sprites may be baked in one frame. */
export function withoutBakeBudget<T>(callback: () => T): T {
  const before = bakeLimit;
  bakeLimit = Number.POSITIVE_INFINITY;
  try {
    return callback();
  } finally {
    bakeLimit = before;
  }
}

function dropSprites(): void {
  releasePages(atlasPages);
  propSpriteCache.clear();
  spriteGeneration++;
}

/**
 * To be called before every prop: the first call with a new clock (seconds) begins a frame, which fixes its
 * world and resolution. `pixelScale` is device pixels per world pixel.
 */
export function beginPropFrame(clock: number, worldId: string, pixelScale: number): void {
  if (clock === frameClock) return;
  frameClock = clock;
  frameBakes = 0;
  frameBakeMs = 0;
  // In steps of a half, and sharp for the largest props too: worlds place them at scales up to 1.2.
  const res = Math.min(2.5, Math.max(1, Math.ceil(pixelScale * 2.4) / 2));
  if (res === spriteRes && worldId === spriteWorld) return;
  dropSprites();
  spriteRes = res;
  spriteWorld = worldId;
}

function isBudgetSpent(): boolean {
  if (frameBakes >= bakeLimit) return true;
  return bakeLimit < Number.POSITIVE_INFINITY && frameBakes > 0 && frameBakeMs > BAKE_BUDGET.ms;
}

/** The sprite of a prop, null when it came out empty, undefined while it waits for a later frame. */
export function propSpriteFor(item: DecoItem, worldId: string, ink: string): PropSprite | null | undefined {
  const { type } = item;
  const bucket = hueBucket(item);
  const key = `${worldId}|${type}|${bucket}`;
  const known = propSpriteCache.get(key);
  if (known !== undefined) return known;
  if (isBudgetSpent()) return undefined;

  frameBakes++;
  const hue = (bucket + 0.5) / hueBuckets(type);
  const painter = BASE_PROP_PAINTERS.get(type) ?? propRegistry.art.get(type);
  const paint: BakePaint = (ctx, pass) => {
    if (painter?.(ctx, hue, worldId, pass)) return;
    fallbackPropPainter?.(ctx, { x: 0, y: 0, type, s: 1, p: 0, hue }, 0, worldId, pass);
  };
  const start = performance.now();
  const sprite = bakePropSprite(paint, spriteRes, ink);
  const ms = performance.now() - start;
  frameBakeMs += ms;
  probeCount(`p:${type}`, ms);
  propSpriteCache.set(key, sprite);
  return sprite;
}
