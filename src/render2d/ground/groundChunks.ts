/** The painted pieces of ground of one world at one resolution. */
import { probeBegin, probeEnd } from "../../core/frameProbe";
import { createContext, freeCanvas } from "../../scenery/baking";
import type { CellBox, Ctx } from "../../scenery/types";
import type { WorldMap } from "../../sim/types";
import type { ChunkImage } from "../types";
import { coastPath } from "./coastline";
import { paintChunkDetails } from "./groundDetails";
import { CHUNK_CELLS, CHUNK_SIDE, chunkKey, GROUND_BORDER_PX, groundChunkPx } from "./groundGrid";
import { GROUND_RASTER_MAX_RES, rasterGroundRows } from "./groundRaster";
import { type TerrainFields, terrainFields } from "./terrainFields";

export interface GroundChunk extends ChunkImage {
  /** Canvas pixels per world pixel. */
  res: number;
  /** Its piece of the coastline in world pixels. */
  coast: Path2D | null;
  /** The `groundFrame` that used it last. */
  used: number;
}

/** A piece that is rasterised a few rows at a time. */
interface GroundChunkJob {
  cx: number;
  cy: number;
  /** The next row. */
  row: number;
  img: ImageData;
}

/** The cache grows beyond this only while every piece is in use. */
const GROUND_CACHE_MAX = 72;
/** Frames for which a piece counts as in use. */
const IN_USE = 2;
/** Rows between two looks at the clock. */
const ROWS_AT_ONCE = 4;

const groundChunkCache = new Map<number, GroundChunk>();
let currentWorld: WorldMap | null = null;
/** 0 until the first frame. */
let currentRes = 0;
/** Counts the frames. */
let groundFrame = 0;
let job: GroundChunkJob | null = null;

/** The ground's resolution for a scale in device pixels per world pixel: quarter steps from 0.5 to 1.25. */
export function quantizeRenderScale(scale: number): number {
  return Math.max(0.5, Math.min(1.25, Math.round(4 * scale) / 4));
}

// ---------------------------------------------------------------- painting a piece

function rasterSize(): number {
  return groundChunkPx(Math.min(currentRes, GROUND_RASTER_MAX_RES));
}

function rasterRows(fields: TerrainFields, cx: number, cy: number, img: ImageData, from: number, to: number) {
  const res = Math.min(currentRes, GROUND_RASTER_MAX_RES);
  rasterGroundRows(fields, cx, cy, res, img.data, img.width, from, to);
}

/** Takes the raster on its way to a larger canvas. */
let enlarger: HTMLCanvasElement | null = null;

function drawRaster(ctx: Ctx, img: ImageData): void {
  const side = ctx.canvas.width;
  if (img.width === side) {
    ctx.putImageData(img, 0, 0);
    return;
  }
  enlarger ??= document.createElement("canvas");
  if (enlarger.width !== img.width) enlarger.width = enlarger.height = img.width;
  enlarger.getContext("2d")!.putImageData(img, 0, 0);
  ctx.imageSmoothingQuality = "high";
  ctx.drawImage(enlarger, 0, 0, side, side);
}

/** Drops the piece that has gone unused for longest, if any has. */
function evictChunk(): void {
  let oldest: GroundChunk | null = null;
  for (const chunk of groundChunkCache.values()) {
    if (chunk.used < groundFrame - IN_USE && chunk.used < (oldest?.used ?? Infinity)) oldest = chunk;
  }
  if (!oldest) return;
  freeCanvas(oldest.canvas);
  groundChunkCache.delete(chunkKey(oldest.cx, oldest.cy));
}

/** One pixel, never shown. */
let sink: Ctx | null = null;

/**
 * Browsers put drawing off until a canvas is used: this makes them paint it now, or all pieces that come into view
 * together would be painted in that frame.
 */
function paintNow(canvas: HTMLCanvasElement): void {
  sink ??= createContext(1, 1)!;
  sink.drawImage(canvas, 0, 0);
  // Forgets the picture.
  sink.canvas.width = 1;
}

function finishGroundChunk(fields: TerrainFields, cx: number, cy: number, img: ImageData): GroundChunk {
  const side = groundChunkPx(currentRes);
  const ctx = createContext(side, side)!;
  drawRaster(ctx, img);
  paintChunkDetails(fields, ctx, cx, cy, currentRes);
  paintNow(ctx.canvas);
  const coast = coastPath(fields, cx, cy);
  const chunk: GroundChunk = { cx, cy, canvas: ctx.canvas, res: currentRes, coast, used: groundFrame };
  groundChunkCache.set(chunkKey(cx, cy), chunk);
  if (groundChunkCache.size > GROUND_CACHE_MAX) evictChunk();
  return chunk;
}

/** The raster of pieces painted at once. */
let scratch: ImageData | null = null;

function bakeChunkNow(fields: TerrainFields, cx: number, cy: number): GroundChunk {
  const size = rasterSize();
  if (job?.cx === cx && job.cy === cy) {
    const { img, row } = job;
    job = null;
    rasterRows(fields, cx, cy, img, row, size);
    return finishGroundChunk(fields, cx, cy, img);
  }
  if (scratch?.width === size) scratch.data.fill(0);
  else scratch = new ImageData(size, size);
  rasterRows(fields, cx, cy, scratch, 0, size);
  return finishGroundChunk(fields, cx, cy, scratch);
}

// ---------------------------------------------------------------- ranges of pieces

/** Columns and rows of the pieces under a box of cells; the first lies beyond the last where there are none. */
function chunkRange({ w, h }: TerrainFields, { x0, x1, y0, y1 }: CellBox): CellBox {
  return {
    x0: Math.max(0, Math.floor(x0 / CHUNK_CELLS)),
    x1: Math.min(Math.ceil(w / CHUNK_CELLS) - 1, Math.floor(x1 / CHUNK_CELLS)),
    y0: Math.max(0, Math.floor(y0 / CHUNK_CELLS)),
    y1: Math.min(Math.ceil(h / CHUNK_CELLS) - 1, Math.floor(y1 / CHUNK_CELLS)),
  };
}

/** One more piece on each side, within the world. */
function withRing({ w, h }: TerrainFields, { x0, x1, y0, y1 }: CellBox): CellBox {
  return {
    x0: Math.max(0, x0 - 1),
    x1: Math.min(Math.ceil(w / CHUNK_CELLS) - 1, x1 + 1),
    y0: Math.max(0, y0 - 1),
    y1: Math.min(Math.ceil(h / CHUNK_CELLS) - 1, y1 + 1),
  };
}

/** True when the ground can be drawn and `world` is the one it belongs to. */
function isCurrent(world: WorldMap): boolean {
  return typeof document !== "undefined" && world === currentWorld && currentRes > 0;
}

// ---------------------------------------------------------------- painting ahead

/** Begins with the missing piece nearest to the middle of a range and its ring. */
function startJob(fields: TerrainFields, range: CellBox): GroundChunkJob | null {
  const around = withRing(fields, range);
  let nearest = Infinity;
  let cx = 0;
  let cy = 0;
  for (let y = around.y0; y <= around.y1; y++) {
    for (let x = around.x0; x <= around.x1; x++) {
      const distance = (x - (range.x0 + range.x1) / 2) ** 2 + (y - (range.y0 + range.y1) / 2) ** 2;
      if (distance >= nearest || groundChunkCache.has(chunkKey(x, y))) continue;
      nearest = distance;
      cx = x;
      cy = y;
    }
  }
  const size = rasterSize();
  return nearest < Infinity ? { cx, cy, row: 0, img: new ImageData(size, size) } : null;
}

/** Paints missing pieces in and around a range for about `budget` ms. */
function sliceBakeChunks(fields: TerrainFields, range: CellBox, budget: number): void {
  const start = performance.now();
  while (performance.now() - start < budget) {
    job ??= startJob(fields, range);
    if (!job) return;
    const { cx, cy, row, img } = job;
    job.row = Math.min(img.height, row + ROWS_AT_ONCE);
    rasterRows(fields, cx, cy, img, row, job.row);
    if (job.row < img.height) continue;
    job = null;
    probeBegin("t.finish");
    finishGroundChunk(fields, cx, cy, img);
    probeEnd("t.finish");
  }
}

/**
 * Paints missing ground within a box of cells ahead of its use, for about `budget` ms. It does nothing for a world
 * that isn't the one drawn last.
 */
export function bakeGroundChunks(
  world: WorldMap,
  x0: number,
  x1: number,
  y0: number,
  y1: number,
  budget: number,
): void {
  if (!isCurrent(world)) return;
  const fields = terrainFields(world);
  const range = chunkRange(fields, { x0, x1, y0, y1 });
  if (range.x0 > range.x1 || range.y0 > range.y1) return;
  const around = withRing(fields, range);
  for (const chunk of groundChunkCache.values()) {
    const { cx, cy } = chunk;
    if (cx >= around.x0 && cx <= around.x1 && cy >= around.y0 && cy <= around.y1) chunk.used = groundFrame;
  }
  sliceBakeChunks(fields, range, budget);
}

/** True when the ground of a box of cells can be drawn without painting any first. */
export function groundChunksReady(world: WorldMap, x0: number, x1: number, y0: number, y1: number): boolean {
  if (!isCurrent(world)) return true;
  const range = chunkRange(terrainFields(world), { x0, x1, y0, y1 });
  for (let cy = range.y0; cy <= range.y1; cy++) {
    for (let cx = range.x0; cx <= range.x1; cx++) {
      if (!groundChunkCache.has(chunkKey(cx, cy))) return false;
    }
  }
  return true;
}

// ---------------------------------------------------------------- one frame

function flushGroundChunks(): void {
  for (const { canvas } of groundChunkCache.values()) freeCanvas(canvas);
  groundChunkCache.clear();
  job = null;
}

/** A frame begins: pieces of another world or resolution are dropped. */
export function beginGroundFrame(world: WorldMap, res: number): void {
  groundFrame++;
  if (world === currentWorld && res === currentRes) return;
  flushGroundChunks();
  currentWorld = world;
  currentRes = res;
}

/**
 * Hands the pieces under a box of cells to `draw`, after painting those that are missing, then spends about
 * `budget` ms on more around them.
 */
export function withGroundChunks(
  fields: TerrainFields,
  box: CellBox,
  budget: number,
  draw: (chunks: readonly GroundChunk[]) => void,
): void {
  const range = chunkRange(fields, box);
  const chunks: GroundChunk[] = [];
  for (let cy = range.y0; cy <= range.y1; cy++) {
    for (let cx = range.x0; cx <= range.x1; cx++) {
      let chunk = groundChunkCache.get(chunkKey(cx, cy));
      if (!chunk) {
        probeBegin("t.now");
        chunk = bakeChunkNow(fields, cx, cy);
        probeEnd("t.now");
      }
      chunk.used = groundFrame;
      chunks.push(chunk);
    }
  }
  draw(chunks);
  sliceBakeChunks(fields, range, budget);
}

/** Draws pieces of ground without gaps or overlaps: each edge falls on a whole device pixel. */
export function blitGroundChunks(
  ctx: Ctx,
  matrix: DOMMatrixReadOnly,
  chunks: readonly ChunkImage[],
  res: number,
): void {
  const inset = GROUND_BORDER_PX * res;
  const side = CHUNK_SIDE * res;
  ctx.setTransform(1, 0, 0, 1, 0, 0);
  for (const { cx, cy, canvas } of chunks) {
    const left = Math.round(cx * CHUNK_SIDE * matrix.a + matrix.e);
    const top = Math.round(cy * CHUNK_SIDE * matrix.a + matrix.f);
    const right = Math.round((cx + 1) * CHUNK_SIDE * matrix.a + matrix.e);
    const bottom = Math.round((cy + 1) * CHUNK_SIDE * matrix.a + matrix.f);
    ctx.drawImage(canvas, inset, inset, side, side, left, top, right - left, bottom - top);
  }
  ctx.setTransform(matrix);
}
