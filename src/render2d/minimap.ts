import { parseColor } from "../art/kit/artKit";
import type { Rgb } from "../core/color";
import { clamp01, mix } from "../core/numbers";
import { GRID } from "../core/tuning";
import { fillCircle } from "../scenery/kit";
import type { Ctx } from "../scenery/types";
import { entityPosition } from "../sim/entity";
import type { MatchEntity, MatchState, WorldMap } from "../sim/types";
import { isClearLand, isLand } from "../sim/world/land";
import { type GroundStyle, groundStyleFor, zoneColors } from "./ground/groundStyles";
import { terrainFields } from "./ground/terrainFields";
import { drawShopMarker } from "./things/revivePost";

/** The world without its players. */
interface MinimapBase {
  world: WorldMap;
  /** Side in pixels. */
  size: number;
  /** Red, green, blue and alpha of each pixel. */
  data: Uint8ClampedArray<ArrayBuffer>;
  /** 1 for land, by pixel. */
  land: Uint8Array;
  /** The cell that each pixel shows. */
  cells: Uint32Array;
}

// ---------------------------------------------------------------- the world

const blend = (a: Readonly<Rgb>, b: Readonly<Rgb>, t: number): Rgb => [
  mix(a[0], b[0], t),
  mix(a[1], b[1], t),
  mix(a[2], b[2], t),
];

/** `distance` to the nearest land in cells. */
function waterColor(style: GroundStyle, x: number, y: number, distance: number): Rgb {
  const depth = clamp01((distance - 0.5) / 7);
  switch (style.surface) {
    case "sky":
      return [111 + 20 * depth, 182 + 20 * depth, 242];
    case "space":
      return (7 * x + 13 * y) % 29 === 0 ? [180, 190, 255] : [16, 16, 44];
    case "lava":
      return [255 - 110 * depth, 120 - 80 * depth, 34 - 16 * depth];
    default:
      return depth < 0.45
        ? blend(style.shallow, style.mid, depth / 0.45)
        : blend(style.mid, style.deep, (depth - 0.45) / 0.55);
  }
}

function buildMinimapBase(world: WorldMap, size: number): MinimapBase {
  const { w } = GRID;
  const { land, sand, region, theme } = world;
  const style = groundStyleFor(theme);
  const { dist } = terrainFields(world);
  const zones = zoneColors(theme);
  const drySand = blend(style.b0, style.b1, 0.5);
  const landColor = (x: number, y: number): Readonly<Rgb> => {
    const cell = y * w + x;
    if (sand[cell] !== 1) return zones.get(region[cell]) ?? style.g1;
    return isClearLand(land, x, y, 1) ? drySand : style.b1;
  };

  const made: MinimapBase = {
    world,
    size,
    data: new Uint8ClampedArray(4 * size * size),
    land: new Uint8Array(size * size),
    cells: new Uint32Array(size * size),
  };
  const scale = w / size;
  for (let pixel = 0; pixel < size * size; pixel++) {
    const x = Math.floor((pixel % size) * scale);
    const y = Math.floor(Math.floor(pixel / size) * scale);
    const cell = y * w + x;
    made.cells[pixel] = cell;
    made.land[pixel] = land[cell];
    const color = isLand(land, x, y) ? landColor(x, y) : waterColor(style, x, y, dist[cell] ?? 20);
    made.data.set(color, 4 * pixel);
    made.data[4 * pixel + 3] = 255;
  }
  return made;
}

// ---------------------------------------------------------------- the match on it

let base: MinimapBase | null = null;
let buffer: ImageData | null = null;
/** Whose land the buffer shows, by pixel: from one map to the next few pixels change hands. */
let shown = new Int16Array(0);
/** For a pixel that shows something else. */
const STALE = -2;
/** The players' colours in the buffer. */
let shownColors: string[] = [];

function tintLand(
  data: Uint8ClampedArray,
  { data: ground, land, cells }: MinimapBase,
  state: MatchState,
): void {
  const { owner, entities } = state;
  if (entities.some(({ base }, id) => base !== shownColors[id])) {
    shownColors = entities.map((entity) => entity.base);
    shown.fill(STALE);
  }
  for (let pixel = 0; pixel < cells.length; pixel++) {
    const id = land[pixel] === 1 ? owner[cells[pixel]] : -1;
    if (id === shown[pixel]) continue;
    shown[pixel] = id;
    const color = id in shownColors && parseColor(shownColors[id]);
    for (let channel = 0; channel < 3; channel++) {
      const at = 4 * pixel + channel;
      data[at] = color ? 0.15 * ground[at] + 0.85 * color[channel] : ground[at];
    }
  }
}

/** The first row or column of pixels that shows this row or column of cells. */
const firstPixel = (line: number, size: number): number => Math.ceil((line * size) / GRID.w);

/** Lights all pixels that show the cell. */
function lightCell(data: Uint8ClampedArray, size: number, cell: number, light: number): void {
  const x = cell % GRID.w;
  const y = Math.floor(cell / GRID.w);
  for (let row = firstPixel(y, size); row < firstPixel(y + 1, size); row++) {
    for (let column = firstPixel(x, size); column < firstPixel(x + 1, size); column++) {
      const pixel = row * size + column;
      shown[pixel] = STALE;
      const at = 4 * pixel;
      for (let channel = at; channel < at + 3; channel++) data[channel] += (255 - data[channel]) * light;
    }
  }
}

/** Land that is about to change hands flashes. */
function flashTakeovers(data: Uint8ClampedArray, size: number, state: MatchState): void {
  const flash = 0.55 + 0.35 * Math.sin(18 * state.fxTime);
  for (const { cells, done } of state.aonSweeps) {
    for (let i = done; i < cells.length; i++) lightCell(data, size, cells[i], flash);
  }
}

/** Dots and the revive post are measured on a map of this side, however many pixels the real one has. */
const DRAWN_SIZE = 96;

function drawDot(ctx: Ctx, entity: MatchEntity, x: number, y: number, fxTime: number): void {
  if (entity.aonLeader) {
    fillCircle(ctx, x, y, 6.5 * (1 + 0.25 * Math.sin(6 * fxTime)), "rgba(255,40,40,0.35)");
    fillCircle(ctx, x, y, 4.2, "#fff");
    fillCircle(ctx, x, y, 3.2, "#ff2a2a");
  } else {
    fillCircle(ctx, x, y, entity.isPlayer ? 3 : 2, "#fff");
    fillCircle(ctx, x, y, entity.isPlayer ? 2 : 1.3, entity.base);
  }
}

/** Draws the whole world into the top left `size` x `size` pixels of a small canvas. */
export function drawMinimap(ctx: Ctx, state: MatchState, size: number): void {
  if (!buffer || base?.world !== state.world || base.size !== size) {
    base = buildMinimapBase(state.world, size);
    buffer = ctx.createImageData(size, size);
    buffer.data.set(base.data);
    shown = new Int16Array(size * size).fill(-1);
  }
  const { data } = buffer;
  tintLand(data, base, state);
  flashTakeovers(data, size, state);
  ctx.putImageData(buffer, 0, 0);

  const scale = DRAWN_SIZE / GRID.w;
  ctx.save();
  ctx.scale(size / DRAWN_SIZE, size / DRAWN_SIZE);
  for (const entity of state.entities) {
    if (!entity.alive || entity.departed) continue;
    const { x, y } = entityPosition(entity);
    drawDot(ctx, entity, x * scale, y * scale, state.fxTime);
  }
  if (state.shop) drawShopMarker(ctx, state.shop, DRAWN_SIZE, GRID.w, state.time);
  ctx.restore();
}
