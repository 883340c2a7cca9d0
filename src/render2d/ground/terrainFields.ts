import type { Rgb } from "../../core/color";
import { GRID } from "../../core/tuning";
import type { DecoItem, WorldMap } from "../../sim/types";
import { CHUNK_CELLS, chunkKey } from "./groundGrid";
import { type GroundStyle, groundStyleFor, zoneColors } from "./groundStyles";

/** A world's masks as smooth fields. Fields marked "2x" have two samples per cell along each side. */
export interface TerrainFields {
  world: WorldMap;
  /** Cells across and down. */
  w: number;
  h: number;
  /** Samples of the 2x fields across and down. */
  sw: number;
  sh: number;
  /** 2x: 1 deep inland, 0 far out at sea, 0.5 at the coast. */
  land: Float32Array;
  /** 2x: slope of `land` to the right and downward. */
  gradX: Float32Array;
  gradY: Float32Array;
  /** 2x: 1 on water and sand, 0 on inland ground. */
  sand: Float32Array;
  /** Per cell: distance to the nearest land in cells, 0 on land, at most 64. */
  dist: Float32Array;
  /** Per cell red, green and blue of the blurred zone colours, where the world has zones. */
  groundRGB: Float32Array | null;
  style: GroundStyle;
  /** Places in the world's prop list by `chunkKey`: the props whose shadow may touch that piece of ground. */
  decoByChunk: Map<number, number[]>;
}

// ---------------------------------------------------------------- samples

/** A sample of a 2x field, or the fallback beyond its edges. */
function fieldCell(
  array: Float32Array,
  fields: TerrainFields,
  i: number,
  j: number,
  fallback: number,
): number {
  return i >= 0 && j >= 0 && i < fields.sw && j < fields.sh ? array[j * fields.sw + i] : fallback;
}

/** The land field between its samples, in 2x coordinates: 2 * cells - 0.5. Beyond its edges is water. */
export function sampleLand2x(fields: TerrainFields, x: number, y: number): number {
  const { land, sw, sh } = fields;
  const i = Math.floor(x);
  const j = Math.floor(y);
  const tx = x - i;
  const ty = y - j;
  let top: number;
  let bottom: number;
  if (i >= 0 && j >= 0 && i + 1 < sw && j + 1 < sh) {
    const at = j * sw + i;
    top = land[at] + (land[at + 1] - land[at]) * tx;
    bottom = land[at + sw] + (land[at + sw + 1] - land[at + sw]) * tx;
  } else {
    top = fieldCell(land, fields, i, j, 0) * (1 - tx) + fieldCell(land, fields, i + 1, j, 0) * tx;
    bottom = fieldCell(land, fields, i, j + 1, 0) * (1 - tx) + fieldCell(land, fields, i + 1, j + 1, 0) * tx;
  }
  return top + (bottom - top) * ty;
}

// ---------------------------------------------------------------- building them

/** Blurs every row with the weights 1 4 6 4 1, beyond its ends lies 0, and writes it as a column. */
function blurIntoColumns(from: Float32Array, to: Float32Array, w: number, h: number): void {
  for (let y = 0; y < h; y++) {
    const row = y * w;
    let a = 0;
    let b = 0;
    let c = from[row];
    let d = w > 1 ? from[row + 1] : 0;
    for (let x = 0; x < w; x++) {
      const e = x + 2 < w ? from[row + x + 2] : 0;
      to[x * h + y] = (a + e + 4 * (b + d) + 6 * c) / 16;
      a = b;
      b = c;
      c = d;
      d = e;
    }
  }
}

/** Blurs a field of w x h samples in place; it darkens toward its edges. */
export function binomialBlur(field: Float32Array, w: number, h: number, passes: number): void {
  const turned = new Float32Array(w * h);
  for (let pass = 0; pass < passes; pass++) {
    blurIntoColumns(field, turned, w, h);
    blurIntoColumns(turned, field, h, w);
  }
}

/** Spreads a mask of cells over a 2x field and blurs it. */
function smoothMask(w: number, h: number, isSet: (cell: number) => boolean | number): Float32Array {
  const field = new Float32Array(4 * w * h);
  for (let y = 0; y < h; y++) {
    for (let x = 0; x < w; x++) {
      if (!isSet(y * w + x)) continue;
      const at = 4 * w * y + 2 * x;
      field[at] = field[at + 1] = field[at + 2 * w] = field[at + 2 * w + 1] = 1;
    }
  }
  binomialBlur(field, 2 * w, 2 * h, 3);
  return field;
}

/** Half the differences of each sample's neighbours; beyond the field lies 0. */
function slopes(field: Float32Array, w: number, h: number): { gradX: Float32Array; gradY: Float32Array } {
  const gradX = new Float32Array(w * h);
  const gradY = new Float32Array(w * h);
  for (let y = 0, i = 0; y < h; y++) {
    for (let x = 0; x < w; x++, i++) {
      gradX[i] = ((x < w - 1 ? field[i + 1] : 0) - (x > 0 ? field[i - 1] : 0)) / 2;
      gradY[i] = ((y < h - 1 ? field[i + w] : 0) - (y > 0 ? field[i - w] : 0)) / 2;
    }
  }
  return { gradX, gradY };
}

const FARTHEST = 64;
/** The step to a cell that touches at a corner. */
const DIAGONAL = Math.SQRT2;

/** Lowers each distance to what its neighbours to the left and above allow. */
function spreadDistances(dist: Float32Array, w: number): void {
  for (let i = 0; i < dist.length; i++) {
    let least = dist[i];
    if (least === 0) continue;
    const column = i % w;
    if (column > 0) least = Math.min(least, dist[i - 1] + 1);
    if (i >= w) {
      least = Math.min(least, dist[i - w] + 1);
      if (column > 0) least = Math.min(least, dist[i - w - 1] + DIAGONAL);
      if (column < w - 1) least = Math.min(least, dist[i - w + 1] + DIAGONAL);
    }
    dist[i] = least;
  }
}

function landDistances(land: Uint8Array, w: number): Float32Array {
  const dist = new Float32Array(land.length);
  for (let i = 0; i < land.length; i++) if (!land[i]) dist[i] = FARTHEST;
  // The way back is the same on the field turned around.
  for (let way = 0; way < 2; way++) {
    spreadDistances(dist, w);
    dist.reverse();
  }
  return dist;
}

function blurZones({ theme, region }: WorldMap, fallback: Rgb, w: number, h: number): Float32Array | null {
  if (!theme.regions) return null;
  const colors = zoneColors(theme);
  const result = new Float32Array(3 * w * h);
  const plane = new Float32Array(w * h);
  for (let channel = 0; channel < 3; channel++) {
    for (let i = 0; i < plane.length; i++) plane[i] = (colors.get(region[i] ?? 0) ?? fallback)[channel];
    binomialBlur(plane, w, h, 6);
    for (let i = 0; i < plane.length; i++) result[3 * i + channel] = plane[i];
  }
  return result;
}

/** Reach of a prop's shadow in cells, to each side and up and down. */
const SHADOW_REACH_X = 3;
const SHADOW_REACH_Y = 2;

function listDeco(deco: readonly DecoItem[]): Map<number, number[]> {
  const lists = new Map<number, number[]>();
  const column = (x: number) => Math.floor(x / CHUNK_CELLS);
  deco.forEach(({ x, y }, index) => {
    for (let cy = column(y - SHADOW_REACH_Y); cy <= column(y + SHADOW_REACH_Y); cy++) {
      for (let cx = column(x - SHADOW_REACH_X); cx <= column(x + SHADOW_REACH_X); cx++) {
        const list = lists.get(chunkKey(cx, cy));
        if (list) list.push(index);
        else lists.set(chunkKey(cx, cy), [index]);
      }
    }
  });
  return lists;
}

function buildFields(world: WorldMap): TerrainFields {
  const { w, h } = GRID;
  const land = smoothMask(w, h, (cell) => world.land[cell]);
  const style = groundStyleFor(world.theme);
  return {
    world,
    w,
    h,
    sw: 2 * w,
    sh: 2 * h,
    land,
    ...slopes(land, 2 * w, 2 * h),
    sand: smoothMask(w, h, (cell) => !world.land[cell] || world.sand[cell]),
    dist: landDistances(world.land, w),
    groundRGB: blurZones(world, style.g1, w, h),
    style,
    decoByChunk: listDeco(world.deco),
  };
}

let terrainFieldsCache: TerrainFields | null = null;

/** The fields of the world asked for last are kept. One that differs in its props alone takes them over. */
export function terrainFields(world: WorldMap): TerrainFields {
  const known = terrainFieldsCache;
  if (known?.world === world) return known;
  terrainFieldsCache =
    known?.world.land === world.land
      ? { ...known, world, decoByChunk: listDeco(world.deco) }
      : buildFields(world);
  return terrainFieldsCache;
}
