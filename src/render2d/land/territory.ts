/** Everybody's land as smooth shapes, painted over the ground piece by piece and kept until it changes. */
import { hexToRgb, isHexColor, rgbToHex } from "../../core/color";
import { probeCount } from "../../core/frameProbe";
import { GRID } from "../../core/tuning";
import { createContext, freeCanvas } from "../../scenery/baking";
import { fillCircle, strokeLine } from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import type { MatchEntity, MatchState, PaintWave, WorldMap } from "../../sim/types";
import { blitGroundChunks } from "../ground/groundChunks";
import { CHUNK_CELLS, chunkKey, chunkOrigin } from "../ground/groundGrid";
import { groundStyleFor } from "../ground/groundStyles";
import type { ChunkImage } from "../types";
import { type TerritoryOutline, territoryOutline } from "./territoryOutline";

/** Pieces of ground whose territory may be repainted in one frame. */
export const TERRITORY_REPAINTS = 6;
/** Frames shorter than this, in ms, repaint half as many. */
const FAST_FRAME = 12;
/** Milliseconds of a frame after which the rest waits for the next one, on slow devices. */
const REPAINT_TIME = 8;

/** Pieces kept before old ones are dropped, and how many then stay. */
const TERRITORY_CHUNK_CAP = 64;
const TERRITORY_CHUNKS_KEPT = 48;
/** Frames after which a piece out of sight may be dropped. */
const OUT_OF_SIGHT = 30;

/** Cells around a piece whose owners shape its outlines. */
const RING = 2;
/** Cells along each side of a piece with the ring around it. */
const SNAP_SIDE = CHUNK_CELLS + 2 * RING;
/** In a snapshot: not read yet, differs from every owner. */
const UNREAD = -2;

interface TerritoryChunk {
  cx: number;
  cy: number;
  /** The ground with the land on it; null where nobody owns any. */
  comp: HTMLCanvasElement | null;
  /** The ground canvas that `comp` was made over. */
  base: HTMLCanvasElement | null;
  /** Owners of its cells and of the ring around them, -1 beyond the grid. */
  snap: Int8Array;
  /** Everybody's colours at the last repaint. */
  colors: string;
  /** `territoryFrame` when it was last in sight, and when it was last repainted. */
  used: number;
  painted: number;
}

/** Counts the frames of the territory layer. */
export let territoryFrame = 0;

const chunkCache = new Map<number, TerritoryChunk>();

/** What the local player's latest capture added within a piece. */
interface GainedArea {
  area: Path2D;
  /** `territoryFrame` when it was made. */
  frame: number;
}

const gainedAreas = new Map<number, GainedArea>();

/**
 * The land that the local player's latest capture added within a piece of ground, when the piece was repainted in that
 * frame or later. To be filled by the even-odd rule.
 */
export function localTerritoryArea(cx: number, cy: number, frame: number): Path2D | null {
  const entry = gainedAreas.get(chunkKey(cx, cy));
  return entry && entry.frame >= frame ? entry.area : null;
}

/** The smooth outline of the cells in and around a piece that pass the test. */
function outlineAround(cx: number, cy: number, isOwned: (cell: number) => boolean): TerritoryOutline<Path2D> {
  const { w, h } = GRID;
  const x0 = cx * CHUNK_CELLS - RING;
  const y0 = cy * CHUNK_CELLS - RING;
  const side = SNAP_SIDE - 1;
  const test = (x: number, y: number) => x >= 0 && y >= 0 && x < w && y < h && isOwned(y * w + x);
  return territoryOutline(test, x0, y0, x0 + side, y0 + side, () => new Path2D());
}

/**
 * Keeps what lies between the outline of the older land and that of all land. Both are smooth: the captured cells
 * themselves would show their corners where they meet the older land.
 */
function keepGainedArea({ owner }: MatchState, wave: PaintWave, cx: number, cy: number, area: Path2D): void {
  const captured = capturedCells(wave);
  const older = outlineAround(cx, cy, (cell) => owner[cell] === 0 && captured[cell] === 0);
  const gained = new Path2D(area);
  gained.addPath(older.area);
  gainedAreas.set(chunkKey(cx, cy), { area: gained, frame: territoryFrame });
}

/** The latest capture, and 1 for each cell that it took. */
let latest: { n: number; cells: Uint8Array } | null = null;

function capturedCells({ n, runs }: PaintWave): Uint8Array {
  if (latest?.n !== n) {
    latest = { n, cells: new Uint8Array(GRID.w * GRID.h) };
    for (let i = 0; i < runs.length; i += 2) latest.cells.fill(1, runs[i], runs[i + 1] + 1);
  }
  return latest.cells;
}

// ---------------------------------------------------------------- markers

const markerTiles: (HTMLCanvasElement | undefined)[] = [];

function paintMarker(ctx: Ctx, marker: number): void {
  const white = "rgba(255,255,255,0.45)";
  if (marker === 1) {
    fillCircle(ctx, 5, 5, 2.2, "rgba(20,16,50,0.32)");
    fillCircle(ctx, 15, 15, 2.2, "rgba(20,16,50,0.32)");
  } else if (marker === 2) {
    for (const x of [-15, -5, 5]) strokeLine(ctx, [x, x + 30, x + 30, x], white, 2.4);
  } else {
    strokeLine(ctx, [10, 3, 10, 17], white, 1.6);
    strokeLine(ctx, [3, 10, 17, 10], white, 1.6);
  }
}

/** The pattern over the land of a player whose colour resembles another's: one tile a cell. */
function markerTile(marker: number): HTMLCanvasElement {
  let tile = markerTiles[marker];
  if (!tile) {
    const ctx = createContext(GRID.cell, GRID.cell)!;
    paintMarker(ctx, marker);
    tile = ctx.canvas;
    markerTiles[marker] = tile;
  }
  return tile;
}

// ---------------------------------------------------------------- painting a piece

let fillLayer: HTMLCanvasElement | null = null;
let detailLayer: HTMLCanvasElement | null = null;

/** An empty canvas of the ground's size; the given one is used again. */
function clearCanvas(canvas: HTMLCanvasElement | null, side: number): HTMLCanvasElement {
  const cleared = canvas ?? document.createElement("canvas");
  if (cleared.width !== side) cleared.width = cleared.height = side;
  else {
    const ctx = cleared.getContext("2d")!;
    ctx.setTransform(1, 0, 0, 1, 0, 0);
    ctx.clearRect(0, 0, side, side);
  }
  return cleared;
}

function shadeOf(color: string): string {
  if (!isHexColor(color)) return color;
  const [r, g, b] = hexToRgb(color);
  return rgbToHex(r * 0.58, g * 0.58, b * 0.58);
}

function paintOwner(fill: Ctx, detail: Ctx, state: MatchState, entity: MatchEntity, cx: number, cy: number) {
  const { owner, paintWave } = state;
  const { area, litEdges, shadeEdges } = outlineAround(cx, cy, (cell) => owner[cell] === entity.id);
  if (entity.id === 0 && paintWave) keepGainedArea(state, paintWave, cx, cy, area);

  fill.fillStyle = entity.base;
  fill.fill(area, "evenodd");

  if (entity.marker > 0) {
    detail.fillStyle = detail.createPattern(markerTile(entity.marker), "repeat")!;
    detail.fill(area, "evenodd");
  }
  const stroke = (path: Path2D, color: string, width: number, alpha = 1) => {
    detail.globalAlpha = alpha;
    detail.strokeStyle = color;
    detail.lineWidth = width;
    detail.stroke(path);
  };
  detail.save();
  detail.clip(area, "evenodd");
  stroke(area, entity.light, 18, 0.3);
  stroke(area, entity.light, 7, 0.55);
  stroke(litEdges, "rgba(255,255,255,0.9)", 2.6);
  stroke(shadeEdges, shadeOf(entity.base), 2.6);
  detail.restore();
  stroke(area, "rgba(26,18,60,0.6)", 1.6);
}

/** The owners in a snapshot who have an entity, in order of appearance. */
function ownersIn(snap: Int8Array, entities: readonly MatchEntity[]): MatchEntity[] {
  const owners: MatchEntity[] = [];
  let last = -1;
  for (const id of snap) {
    if (id === last) continue;
    last = id;
    const entity = id >= 0 ? entities[id] : undefined;
    if (entity && !owners.includes(entity)) owners.push(entity);
  }
  return owners;
}

/** Keeps a layer only where the ground is. */
function maskByGround(layer: Ctx, ground: HTMLCanvasElement): void {
  layer.setTransform(1, 0, 0, 1, 0, 0);
  layer.globalCompositeOperation = "destination-in";
  layer.drawImage(ground, 0, 0);
  layer.globalCompositeOperation = "source-over";
}

/** Repaints a piece over its ground; false when nobody has land in it or beside it. */
function composeTerritoryChunk(
  state: MatchState,
  chunk: TerritoryChunk,
  ground: HTMLCanvasElement,
  res: number,
  fillAlpha: number,
): boolean {
  const { cx, cy } = chunk;
  const owners = ownersIn(chunk.snap, state.entities);
  if (!owners.some(({ id }) => id === 0)) gainedAreas.delete(chunkKey(cx, cy));
  if (owners.length === 0) return false;

  fillLayer = clearCanvas(fillLayer, ground.width);
  detailLayer = clearCanvas(detailLayer, ground.width);
  const fill = fillLayer.getContext("2d")!;
  const detail = detailLayer.getContext("2d")!;
  for (const layer of [fill, detail]) {
    layer.setTransform(res, 0, 0, res, -chunkOrigin(cx) * res, -chunkOrigin(cy) * res);
    layer.lineCap = layer.lineJoin = "round";
  }
  for (const entity of owners) paintOwner(fill, detail, state, entity, cx, cy);
  maskByGround(fill, ground);
  maskByGround(detail, ground);

  chunk.comp = clearCanvas(chunk.comp, ground.width);
  const comp = chunk.comp.getContext("2d")!;
  comp.drawImage(ground, 0, 0);
  // The ground keeps its light and takes on the owner's hue.
  comp.globalCompositeOperation = "color";
  comp.globalAlpha = 0.92;
  comp.drawImage(fillLayer, 0, 0);
  comp.globalCompositeOperation = "source-over";
  comp.globalAlpha = fillAlpha;
  comp.drawImage(fillLayer, 0, 0);
  comp.globalAlpha = 1;
  comp.drawImage(detailLayer, 0, 0);
  return true;
}

// ---------------------------------------------------------------- the cache

function flushTerritory(): void {
  for (const { comp } of chunkCache.values()) freeCanvas(comp);
  chunkCache.clear();
  gainedAreas.clear();
}

function trimTerritory(): void {
  if (chunkCache.size <= TERRITORY_CHUNK_CAP) return;
  for (const [key, chunk] of chunkCache) {
    if (chunkCache.size <= TERRITORY_CHUNKS_KEPT) return;
    if (territoryFrame - chunk.used <= OUT_OF_SIGHT) continue;
    freeCanvas(chunk.comp);
    chunkCache.delete(key);
    gainedAreas.delete(key);
  }
}

function territoryChunk(cx: number, cy: number): TerritoryChunk {
  let chunk = chunkCache.get(chunkKey(cx, cy));
  if (!chunk) {
    const snap = new Int8Array(SNAP_SIDE * SNAP_SIDE).fill(UNREAD);
    chunk = { cx, cy, comp: null, base: null, snap, colors: "", used: 0, painted: 0 };
    chunkCache.set(chunkKey(cx, cy), chunk);
  }
  return chunk;
}

/** Reads the owners in and around a piece; true when one has changed. */
function refreshSnapshot({ cx, cy, snap }: TerritoryChunk, owner: Int8Array): boolean {
  const { w, h } = GRID;
  let changed = false;
  for (let j = 0, at = 0; j < SNAP_SIDE; j++) {
    const y = cy * CHUNK_CELLS - RING + j;
    for (let i = 0; i < SNAP_SIDE; i++, at++) {
      const x = cx * CHUNK_CELLS - RING + i;
      const id = x >= 0 && y >= 0 && x < w && y < h ? owner[y * w + x] : -1;
      if (snap[at] === id) continue;
      snap[at] = id;
      changed = true;
    }
  }
  return changed;
}

// ---------------------------------------------------------------- one frame

/** The match, its board and the ground's resolution in the last frame. */
let lastState: MatchState | null = null;
let lastOwner: Int8Array | null = null;
let lastRes = 0;
/** When that was, and the smoothed time between two frames; in ms. */
let lastTime = 0;
let frameTime = 16.7;

function beginFrame(state: MatchState, res: number): void {
  territoryFrame++;
  const now = performance.now();
  if (lastTime > 0) frameTime += 0.1 * (Math.min(50, Math.max(1, now - lastTime)) - frameTime);
  lastTime = now;
  if (state === lastState && state.owner === lastOwner && res === lastRes) return;
  flushTerritory();
  lastState = state;
  lastOwner = state.owner;
  lastRes = res;
}

/** Dark ground takes more of the owner's colour. */
export function fillAlphaOn(world: WorldMap): number {
  const [r, g, b] = groundStyleFor(world.theme).g1;
  const luminance = (0.3 * r + 0.59 * g + 0.11 * b) / 255;
  return luminance < 0.3 ? 0.46 : luminance < 0.45 ? 0.36 : 0.24;
}

/** Draws the ground with everybody's land on it. `res` is the ground's resolution. */
export function drawTerritory(
  ctx: Ctx,
  state: MatchState,
  chunks: readonly ChunkImage[],
  matrix: DOMMatrixReadOnly,
  res: number,
  repaints = TERRITORY_REPAINTS,
): void {
  beginFrame(state, res);
  const fillAlpha = fillAlphaOn(state.world);
  let colors = "";
  for (const { base, light, marker } of state.entities) colors += `${base}${light}${marker};`;

  let painted = 0;
  const repaint = (chunk: TerritoryChunk, ground: HTMLCanvasElement) => {
    if (!composeTerritoryChunk(state, chunk, ground, res, fillAlpha)) {
      freeCanvas(chunk.comp);
      chunk.comp = null;
    }
    chunk.base = ground;
    chunk.colors = colors;
    chunk.painted = territoryFrame;
    painted++;
  };

  const waiting: TerritoryChunk[] = [];
  for (const { cx, cy, canvas } of chunks) {
    const chunk = territoryChunk(cx, cy);
    chunk.used = territoryFrame;
    const changed = refreshSnapshot(chunk, state.owner);
    if (chunk.base !== canvas) repaint(chunk, canvas);
    else if (changed || chunk.colors !== colors) waiting.push(chunk);
  }
  const limit = frameTime < FAST_FRAME ? Math.ceil(repaints / 2) : repaints;
  const end = limit < Infinity ? lastTime + REPAINT_TIME : Infinity;
  waiting.sort((a, b) => a.painted - b.painted);
  for (const chunk of waiting) {
    if (painted === 0 || (painted < limit && performance.now() < end)) repaint(chunk, chunk.base!);
    else chunk.snap.fill(UNREAD);
  }

  const images = chunks.map((ground) => {
    const { comp } = territoryChunk(ground.cx, ground.cy);
    return comp ? { cx: ground.cx, cy: ground.cy, canvas: comp } : ground;
  });
  trimTerritory();
  if (painted > 0) probeCount("#repaint", painted);
  blitGroundChunks(ctx, matrix, images, res);
}
