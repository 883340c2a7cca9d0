/*
 * Draws the ground layers of a frame from back to front. drawTerrain works out the visible area
 * from the canvas transform, lets drawSurface paint the sea, lava, sky, nebulae or floor, runs the
 * caller's hook, and then blits the land pieces and strokes their coasts. Movement is computed
 * from `clock` alone, so nothing is carried from frame to frame but two caches: the water picture
 * of one world and the joined coast path of one set of pieces. The painters work in world pixels
 * and must leave alpha and blending as they found them, since later layers use the same context.
 */
import type { Rgb } from "../../core/color";
import { wrapped } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import { createContext, freeCanvas } from "../../scenery/baking";
import { blend, fillRect, inFrame } from "../../scenery/kit";
import type { CellBox, Ctx, Paint } from "../../scenery/types";
import type { WorldMap } from "../../sim/types";
import type { ChunkImage, LightBox } from "../types";
import { beginGroundFrame, blitGroundChunks, type GroundChunk, withGroundChunks } from "./groundChunks";
import type { GroundStyle } from "./groundStyles";
import { paintShallows, SHALLOWS_PX_PER_CELL } from "./shallows";
import {
  causticTexture,
  cloudPuffTexture,
  floorTexture,
  lavaTexture,
  nebulaSprite,
  TEXTURE_SIDE,
} from "./surfaceTextures";
import { type TerrainFields, terrainFields } from "./terrainFields";

/** Draws the visible pieces of ground; `matrix` maps world pixels to device pixels. */
type ChunkBlit = (chunks: readonly ChunkImage[], matrix: DOMMatrixReadOnly) => void;

/** A rectangle in world pixels. */
interface Area {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/**
 * Derived styles hold fractions, so a channel of 88.92 is written as 88.
 */
const rgbText = ([r, g, b]: Rgb): string => `rgb(${Math.trunc(r)},${Math.trunc(g)},${Math.trunc(b)})`;

function fillArea(ctx: Ctx, { left, top, right, bottom }: Area, paint: Paint): void {
  // Areas that don't meet come out of `overlap` with right below left; the check keeps such a
  // negative size from being painted.
  if (right > left && bottom > top) fillRect(ctx, left, top, right - left, bottom - top, paint);
}

function overlap({ left, top, right, bottom }: Area, bounds: Area): Area {
  return {
    left: Math.max(left, bounds.left),
    top: Math.max(top, bounds.top),
    right: Math.min(right, bounds.right),
    bottom: Math.min(bottom, bounds.bottom),
  };
}

/** Repeats a texture over an area; false where no pattern can be made of it. */
function fillTexture(
  ctx: Ctx,
  { left, top, right, bottom }: Area,
  texture: HTMLCanvasElement,
  x = 0,
  y = 0,
  scale = 1,
): boolean {
  const pattern = ctx.createPattern(texture, "repeat");
  if (!pattern) return false;
  // The area is converted into the pattern's own frame so that it still covers the same world
  // pixels once inFrame applies offset and scale. With x 97 and scale 1.55, a left of 407 becomes
  // 200, and 200 * 1.55 + 97 is 407 again.
  const area = {
    left: (left - x) / scale,
    top: (top - y) / scale,
    right: (right - x) / scale,
    bottom: (bottom - y) / scale,
  };
  inFrame(ctx, [x, y, 0, scale], () => fillArea(ctx, area, pattern));
  return true;
}

// ---------------------------------------------------------------- water

let shallowsCache: { world: WorldMap; canvas: HTMLCanvasElement } | null = null;

function shallowsCanvas(fields: TerrainFields): HTMLCanvasElement {
  // Only one world's picture is kept, compared by identity. Painting it visits every pixel with
  // several noise and distance samples, so it must not happen each frame.
  if (shallowsCache?.world === fields.world) return shallowsCache.canvas;
  freeCanvas(shallowsCache?.canvas);
  const ctx = createContext(fields.w * SHALLOWS_PX_PER_CELL, fields.h * SHALLOWS_PX_PER_CELL)!;
  const { canvas } = ctx;
  const image = ctx.createImageData(canvas.width, canvas.height);
  paintShallows(fields, image.data);
  ctx.putImageData(image, 0, 0);
  shallowsCache = { world: fields.world, canvas };
  return canvas;
}

/** Cells between the world's edge and the seabed. */
const SEABED_INSET = 1.5;

function drawSea(ctx: Ctx, fields: TerrainFields, view: Area, clock: number): void {
  const { style, w, h } = fields;
  const { cell } = GRID;
  // paintShallows fades to this same colour at the world's border, so the picture of the water
  // runs into the plain sea without a seam.
  fillArea(ctx, view, rgbText(style.deep));
  const sea = overlap(view, { left: 0, top: 0, right: w * cell, bottom: h * cell });
  if (sea.right <= sea.left || sea.bottom <= sea.top) return;

  const gap = SEABED_INSET * cell;
  // The water picture is opaque up to 1.6 cells from the world's edge, so a seabed that starts at
  // 1.5 has its straight border hidden. A larger inset would show it.
  const seabed = overlap(sea, { left: gap, top: gap, right: w * cell - gap, bottom: h * cell - gap });
  fillArea(ctx, seabed, rgbText(style.seabed));
  if (style.causticAlpha > 0) {
    const side = TEXTURE_SIDE;
    // A texture scaled by 1.55 repeats after 1.55 sides, so the offset has to wrap at that length;
    // wrapping at one side would make the light jump.
    const period = side * 1.55;
    ctx.globalAlpha = style.causticAlpha;
    fillTexture(ctx, seabed, causticTexture(), (9 * clock) % side, (4 * clock) % side);
    ctx.globalAlpha = 0.6 * style.causticAlpha;
    const x = 97 - ((6 * clock) % period);
    const y = 41 + ((7 * clock) % period);
    fillTexture(ctx, seabed, causticTexture(), x, y, 1.55);
    // The water picture comes next and carries its own transparency, so it must be drawn at full
    // strength.
    ctx.globalAlpha = 1;
  }

  // Pixels of the water picture per world pixel: 3 for each cell, so a cell of 30 world pixels
  // would give 0.1. Only the visible part of the picture is copied.
  const k = SHALLOWS_PX_PER_CELL / cell;
  const width = sea.right - sea.left;
  const height = sea.bottom - sea.top;
  const canvas = shallowsCanvas(fields);
  ctx.drawImage(canvas, sea.left * k, sea.top * k, width * k, height * k, sea.left, sea.top, width, height);
}

// ---------------------------------------------------------------- lava, sky and space

function drawLava(ctx: Ctx, view: Area, clock: number): void {
  const side = TEXTURE_SIDE;
  const period = side * 1.8;
  fillTexture(ctx, view, lavaTexture(), (5 * clock) % side, (2.2 * clock) % side);
  ctx.globalCompositeOperation = "lighter";
  // Swings between 0.09 and 0.23, so the added second layer makes the lava pulse without washing
  // out the first.
  ctx.globalAlpha = 0.16 + 0.07 * Math.sin(1.7 * clock);
  fillTexture(ctx, view, lavaTexture(), -((3 * clock) % period), (4 * clock) % period, 1.8);
  ctx.globalAlpha = 1;
  ctx.globalCompositeOperation = "source-over";
}

/** Draws a picture of the given half sizes about a point, where it can be seen. */
function drawAround(
  ctx: Ctx,
  { left, top, right, bottom }: Area,
  image: HTMLCanvasElement,
  x: number,
  y: number,
  halfW: number,
  halfH: number,
): void {
  if (x + halfW < left || x - halfW > right || y + halfH < top || y - halfH > bottom) return;
  ctx.drawImage(image, x - halfW, y - halfH, 2 * halfW, 2 * halfH);
}

/** Its gradient spans `span`, or the view when there is none. */
function drawSky(ctx: Ctx, { w, h }: TerrainFields, view: Area, clock: number, span?: LightBox): void {
  // With a span the gradient keeps its place when only part of the sky is drawn; without one it
  // stretches over whatever is visible.
  const [top, bottom] = span ? [span.top, span.top + span.h] : [view.top, view.bottom];
  fillArea(ctx, view, blend(ctx, 0, top, 0, bottom, "#4fa3ee", "#9fd6ff"));

  // One puff for 420 cells but at least 10: a world of 120 by 120 cells gets 34. Place, size and
  // strength follow from k, so the clouds are the same each time and need no stored state.
  const puffs = Math.max(10, Math.round((w * h) / 420));
  for (let k = 0; k < puffs; k++) {
    // The three speeds, 0.35, 0.47 and 0.59 cells a second, let the puffs drift past each other.
    const x = wrapped(37.17 * k + clock * (0.35 + 0.12 * (k % 3)), w + 24) - 12;
    const y = wrapped(53.91 * k, h + 16) - 8;
    const size = 0.8 + 0.25 * ((7 * k) % 5);
    ctx.globalAlpha = 0.5 + 0.12 * ((3 * k) % 4);
    drawAround(ctx, view, cloudPuffTexture(), x * GRID.cell, y * GRID.cell, 110 * size, 70 * size);
  }
  ctx.globalAlpha = 1;
}

const NEBULAE: readonly (readonly [rgb: string, alpha: number])[] = [
  ["255,89,214", 0.22],
  ["100,250,255", 0.16],
  ["120,90,255", 0.2],
];

/** The backdrop of the frame shows between them. */
function drawNebulae(ctx: Ctx, { w, h }: TerrainFields, view: Area, clock: number): void {
  const count = Math.max(6, Math.round((w * h) / 1400));
  for (let k = 0; k < count; k++) {
    const x = wrapped(41.3 * k + 0.3 * clock, w + 30) - 15;
    const y = wrapped(67.7 * k + 0.1 * clock, h + 30) - 15;
    const r = (9 + 3 * ((5 * k) % 4)) * GRID.cell;
    drawAround(ctx, view, nebulaSprite(...NEBULAE[k % 3]), x * GRID.cell, y * GRID.cell, r, 0.6 * r);
  }
}

function drawSurface(ctx: Ctx, fields: TerrainFields, view: Area, clock: number, skySpan?: LightBox): void {
  const { surface, mid } = fields.style;
  // The last branch is the floor, which falls back to the plain `mid` colour when no pattern can
  // be made.
  if (surface === "water") drawSea(ctx, fields, view, clock);
  else if (surface === "lava") drawLava(ctx, view, clock);
  else if (surface === "sky") drawSky(ctx, fields, view, clock, skySpan);
  else if (surface === "space") drawNebulae(ctx, fields, view, clock);
  else if (!fillTexture(ctx, view, floorTexture())) fillArea(ctx, view, rgbText(mid));
}

// ---------------------------------------------------------------- along the coast

let coastline: { chunks: readonly GroundChunk[]; path: Path2D } | null = null;

/** The coasts of all pieces as one path: pieces share the lines on their seams, which must not show twice. */
function joinCoasts(chunks: readonly GroundChunk[]): Path2D {
  const before = coastline?.chunks;
  // Compares the pieces one by one, because the list may be a new array with the same pieces. A
  // single replaced piece rebuilds the path.
  if (coastline && before?.length === chunks.length && chunks.every((chunk, i) => chunk === before[i])) {
    return coastline.path;
  }
  const path = new Path2D();
  for (const { coast } of chunks) if (coast) path.addPath(coast);
  coastline = { chunks, path };
  return path;
}

/** Foam that breathes, the glow of lava, or a rim of light. */
function drawCoast(ctx: Ctx, chunks: readonly GroundChunk[], style: GroundStyle, clock: number): void {
  const { surface, foam, foamAlpha, washAlpha, rim } = style;
  const swell = Math.sin(1.3 * clock);
  const coast = joinCoasts(chunks);
  const stroke = (color: string, width: number, alpha: number) => {
    ctx.strokeStyle = color;
    ctx.lineWidth = width;
    ctx.globalAlpha = alpha;
    ctx.stroke(coast);
  };
  ctx.save();
  ctx.lineCap = "round";
  if (surface === "water" && foamAlpha > 0) {
    // The wash is 7 to 15 pixels wide and swings between half and one and a half times washAlpha.
    // It is stroked before the shift below, so only the thin foam line moves, by 0 to 3 pixels.
    stroke(rgbText(foam), 11 + 4 * swell, washAlpha * (1 + 0.5 * swell));
    ctx.translate(0, 1.5 + 1.5 * swell);
    stroke(rgbText(foam), 2.2, 0.5 + 0.15 * Math.sin(2.1 * clock + 1));
  } else if (surface === "lava") {
    ctx.globalCompositeOperation = "lighter";
    stroke("rgb(255,140,40)", 14, 0.18 + 0.08 * swell);
  } else if (surface === "space" && rim) {
    ctx.globalCompositeOperation = "lighter";
    stroke(rgbText(rim), 3, 0.22 + 0.12 * swell);
  }
  ctx.restore();
}

// ---------------------------------------------------------------- the ground of a frame

/**
 * Draws sea, lava, sky or space, then the land on it and the strokes along the coast, in the world transform.
 * `box` holds the visible cells, `clock` is in seconds, `res` comes from `quantizeRenderScale`, the canvas size
 * is in device pixels, and `budget` in ms goes into ground of later frames. A sky's gradient lies over `skySpan`.
 */
export function drawTerrain(
  ctx: Ctx,
  world: WorldMap,
  box: CellBox,
  clock: number,
  res: number,
  canvasWidth: number,
  canvasHeight: number,
  drawOnSurface?: () => void,
  blitChunks: ChunkBlit = (chunks, matrix) => blitGroundChunks(ctx, matrix, chunks, res),
  budget = 1.5,
  skySpan?: LightBox,
): void {
  if (typeof document === "undefined") return;
  beginGroundFrame(world, res);
  const fields = terrainFields(world);
  const matrix = ctx.getTransform();
  // Inverts the transform, which must have no rotation and one scale for both axes, as `a` serves
  // for x and y. With a scale of 2, e at -300 and a canvas of 800, the view runs from 150 to 550.
  const left = -matrix.e / matrix.a;
  const top = -matrix.f / matrix.a;
  const view = {
    left,
    top,
    right: left + canvasWidth / matrix.a,
    bottom: top + canvasHeight / matrix.a,
  };
  drawSurface(ctx, fields, view, clock, skySpan);
  // Runs between the surface and the land, so the land covers whatever it draws where they
  // overlap.
  drawOnSurface?.();
  // The hook may have left another transform behind; the pieces and the coast need the one from
  // the start, and the same holds after blitChunks.
  ctx.setTransform(matrix);
  withGroundChunks(fields, box, budget, (chunks) => {
    blitChunks(chunks, matrix);
    ctx.setTransform(matrix);
    drawCoast(ctx, chunks, fields.style, clock);
  });
}
