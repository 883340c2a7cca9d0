import { GRID } from "../../core/tuning";
import type { ConnectivityReport, LandMasks, Point } from "../types";
import { designShape, islandShape, openWorldZones } from "./shapes";
import { TERRAIN_ZONES as ZONE } from "./terrainZones";

/** Land this close to water is sand. */
const SAND_RADIUS = 4;
/** Water this close to land is shore. */
const SHORE_RADIUS = 5;
/** Smaller detached patches are sunk, larger ones joined to the main land. */
const MIN_PATCH_CELLS = 90;
const CAUSEWAY_RADIUS = 6;
const MAX_REPAIRS = 12;

/** Whether a point lies on the grid. It may come from a peer: texts and null are no numbers here. */
export function isOnGrid(x: number, y: number): boolean {
  return Number.isFinite(x) && Number.isFinite(y) && x >= 0 && y >= 0 && x < GRID.w && y < GRID.h;
}

/** Whether (x, y) lies on the grid and is land. */
export function isLand(land: Uint8Array, x: number, y: number): boolean {
  return x >= 0 && y >= 0 && x < GRID.w && y < GRID.h && land[y * GRID.w + x] === 1;
}

/** Whether the whole square around (x, y) lies on the grid and all cells within the radius are land. */
export function isClearLand(land: Uint8Array, x: number, y: number, radius: number): boolean {
  const { w, h } = GRID;
  if (x < radius || y < radius || x >= w - radius || y >= h - radius) return false;
  for (let dy = -radius; dy <= radius; dy++) {
    for (let dx = -radius; dx <= radius; dx++) {
      if (land[(y + dy) * w + x + dx] === 0 && dx * dx + dy * dy <= radius * radius) return false;
    }
  }
  return true;
}

/** Land with its size, on which monsters walk. */
export interface LandBoard {
  /** 1 for land, by cell. */
  land: ArrayLike<number>;
  /** Cells across and down. */
  w: number;
  h: number;
}

/** Whether a point, which may lie anywhere in its cell, is land. `isLand` takes whole cells only. */
export function isLandAt({ land, w, h }: LandBoard, x: number, y: number): boolean {
  const column = Math.trunc(x);
  const row = Math.trunc(y);
  return column >= 0 && row >= 0 && column < w && row < h && land[row * w + column] === 1;
}

/** The eight directions in which `waterDistance` looks. */
const PROBES = [
  [1, 0],
  [-1, 0],
  [0, 1],
  [0, -1],
  [0.71, 0.71],
  [-0.71, 0.71],
  [0.71, -0.71],
  [-0.71, -0.71],
];

/** Whole cells to the nearest water in eight directions, infinity when it is farther than `most`. */
export function waterDistance(board: LandBoard, x: number, y: number, most: number): number {
  for (let step = 1; step <= most; step++) {
    if (PROBES.some(([dx, dy]) => !isLandAt(board, x + dx * step, y + dy * step))) return step;
  }
  return Number.POSITIVE_INFINITY;
}

export interface Components {
  /** Label of each cell, 0 outside the mask. */
  label: Int32Array;
  /** Cells by label; entry 0 is 0. */
  sizes: number[];
}

/** Labels the side-connected pieces of a mask from 1 up, in the order of their first cells. */
export function labelComponents(mask: Uint8Array, w: number, h: number): Components {
  const label = new Int32Array(w * h);
  const queue = new Int32Array(w * h);
  const sizes = [0];
  let end = 0;
  const reach = (cell: number): void => {
    if (mask[cell] === 0 || label[cell] !== 0) return;
    label[cell] = sizes.length;
    queue[end++] = cell;
  };
  for (let first = 0; first < mask.length; first++) {
    end = 0;
    reach(first);
    for (let i = 0; i < end; i++) {
      const cell = queue[i];
      const x = cell % w;
      if (x > 0) reach(cell - 1);
      if (x < w - 1) reach(cell + 1);
      if (cell >= w) reach(cell - w);
      if (cell < w * (h - 1)) reach(cell + w);
    }
    if (end > 0) sizes.push(end);
  }
  return { label, sizes };
}

/** The label of the largest component, the lower one on a tie; 0 without any. */
export function largestLabel(sizes: number[]): number {
  return sizes.indexOf(Math.max(...sizes));
}

/** Sets every cell within a disc to 1. */
function stampDisc(mask: Uint8Array, w: number, h: number, cx: number, cy: number, r: number): void {
  for (let y = Math.max(0, cy - r); y <= Math.min(h - 1, cy + r); y++) {
    for (let x = Math.max(0, cx - r); x <= Math.min(w - 1, cx + r); x++) {
      if ((x - cx) ** 2 + (y - cy) ** 2 <= r * r) mask[y * w + x] = 1;
    }
  }
}

/** How far to each side a neck's water may lie. */
const NECK_REACH = 3;
const NECK_DISC = 2;

/** Widens strips of land that are at most 5 cells across. */
export function widenNecks(mask: Uint8Array, w: number, h: number, passes = 2): void {
  const meetsWater = (x: number, y: number, dx: number, dy: number): boolean => {
    for (let i = 1; i <= NECK_REACH; i++) {
      x += dx;
      y += dy;
      if (x < 0 || y < 0 || x >= w || y >= h || mask[y * w + x] === 0) return true;
    }
    return false;
  };
  const isNarrow = (x: number, y: number, dx: number, dy: number): boolean =>
    meetsWater(x, y, dx, dy) && meetsWater(x, y, -dx, -dy);

  for (let pass = 0; pass < passes; pass++) {
    const necks: Point[] = [];
    for (let y = 1; y < h - 1; y++) {
      for (let x = 1; x < w - 1; x++) {
        if (mask[y * w + x] === 0) continue;
        if (isNarrow(x, y, 1, 0) || isNarrow(x, y, 0, 1) || isNarrow(x, y, 1, 1) || isNarrow(x, y, 1, -1)) {
          necks.push({ x, y });
        }
      }
    }
    for (const { x, y } of necks) stampDisc(mask, w, h, x, y, NECK_DISC);
  }
}

/** Smooths ragged coasts: spurs sink and notches fill, each sweep in place, until nothing changes. */
export function smoothLand(mask: Uint8Array, w: number, h: number, sweeps = 12): void {
  for (let sweep = 0, changed = true; changed && sweep < sweeps; sweep++) {
    changed = false;
    for (let y = 1; y < h - 1; y++) {
      for (let cell = y * w + 1; cell < y * w + w - 1; cell++) {
        const sides = mask[cell - 1] + mask[cell + 1] + mask[cell - w] + mask[cell + w];
        if (mask[cell] === 1 ? sides > 1 : sides < 3) continue;
        mask[cell] = 1 - mask[cell];
        changed = true;
      }
    }
  }
}

/** The closest cells of a patch and the main land, from a sample of both. */
function closestPair({ label }: Components, w: number, patch: number, main: number): [Point, Point] | null {
  const h = label.length / w;
  let pair: [Point, Point] | null = null;
  let best = Infinity;
  for (let cell = 0; cell < label.length; cell++) {
    const x = cell % w;
    const y = (cell - x) / w;
    if (label[cell] !== patch || (x + y) % 2 !== 0) continue;
    for (let my = 0; my < h; my++) {
      const rows = (my - y) ** 2;
      if (rows >= best) continue;
      for (let other = Math.ceil((my * w) / 3) * 3; other < (my + 1) * w; other += 3) {
        if (label[other] !== main) continue;
        const mx = other - my * w;
        const square = rows + (mx - x) ** 2;
        if (square >= best) continue;
        best = square;
        pair = [
          { x, y },
          { x: mx, y: my },
        ];
      }
    }
  }
  return pair;
}

function cutCauseway(mask: Uint8Array, w: number, h: number, from: Point, to: Point): void {
  const dx = to.x - from.x;
  const dy = to.y - from.y;
  const steps = Math.ceil(Math.sqrt(dx * dx + dy * dy));
  for (let i = 0; i <= steps; i++) {
    const x = Math.round(from.x + (dx * i) / steps);
    const y = Math.round(from.y + (dy * i) / steps);
    stampDisc(mask, w, h, x, y, CAUSEWAY_RADIUS);
  }
}

/** Sinks small detached patches and joins large ones to the main land. */
export function repairConnectivity(mask: Uint8Array, w: number, h: number): ConnectivityReport {
  let removed = 0;
  let carved = 0;
  for (let repair = 0; ; repair++) {
    const components = labelComponents(mask, w, h);
    const { label, sizes } = components;
    const main = largestLabel(sizes);
    const patches = sizes.length - 1;
    if (patches <= 1 || repair === MAX_REPAIRS) {
      const all = sizes.reduce((sum, size) => sum + size, 0);
      return { patches, removed, carved, mainRatio: all === 0 ? 1 : sizes[main] / all };
    }

    const isSmall = sizes.map((size, i) => i > 0 && i !== main && size < MIN_PATCH_CELLS);
    for (let cell = 0; cell < mask.length; cell++) if (isSmall[label[cell]]) mask[cell] = 0;
    removed += isSmall.filter(Boolean).length;

    const patch = largestLabel(sizes.map((size, i) => (i === main || isSmall[i] ? 0 : size)));
    const pair = patch > 0 && closestPair(components, w, patch, main);
    if (!pair) continue;
    cutCauseway(mask, w, h, ...pair);
    carved++;
  }
}

/** Marks the land near water or the grid's edge, and the water near land. */
function markCoast(land: Uint8Array, w: number, h: number, sand: Uint8Array, shore: Uint8Array): void {
  for (let y = 0; y < h; y++) {
    for (let x = 0; x < w; x++) {
      const cell = y * w + x;
      const kind = land[cell];
      const atEdge = x < SAND_RADIUS || y < SAND_RADIUS || x >= w - SAND_RADIUS || y >= h - SAND_RADIUS;
      if (kind === 1 && atEdge) sand[cell] = 1;

      // The nearest cell of the other kind always has a side on the coast: only those need to reach out.
      const onCoast =
        (x > 0 && land[cell - 1] !== kind) ||
        (x < w - 1 && land[cell + 1] !== kind) ||
        (y > 0 && land[cell - w] !== kind) ||
        (y < h - 1 && land[cell + w] !== kind);
      if (!onCoast) continue;
      const marks = kind === 1 ? shore : sand;
      const r = kind === 1 ? SHORE_RADIUS : SAND_RADIUS;
      for (let cy = Math.max(0, y - r); cy <= Math.min(h - 1, y + r); cy++) {
        for (let cx = Math.max(0, x - r); cx <= Math.min(w - 1, x + r); cx++) {
          const other = cy * w + cx;
          if (land[other] !== kind && (cx - x) ** 2 + (cy - y) ** 2 <= r * r) marks[other] = 1;
        }
      }
    }
  }
}

/** The masks of a world at the grid's current size. */
export function buildLandMasks(worldId: string, seed: number): LandMasks {
  const { w, h } = GRID;
  const size = Math.min(w, h);
  const land = new Uint8Array(w * h);
  const sand = new Uint8Array(w * h);
  const shore = new Uint8Array(w * h);
  const region = new Uint8Array(w * h);
  const hasZones = worldId === "io";

  if (hasZones) {
    const zoneAt = openWorldZones(size, seed);
    for (let cell = 0; cell < land.length; cell++) {
      region[cell] = zoneAt(cell % w, Math.floor(cell / w));
      land[cell] = region[cell] === ZONE.NONE ? 0 : 1;
    }
  } else {
    const isIsland = worldId === "island";
    const shape = isIsland ? islandShape(w, h) : designShape(worldId, seed);
    const scale = isIsland ? 1 : size / 120;
    for (let cell = 0; cell < land.length; cell++) {
      land[cell] = shape((cell % w) / scale, Math.floor(cell / w) / scale) ? 1 : 0;
    }
  }

  widenNecks(land, w, h, 3);
  smoothLand(land, w, h);
  const connectivity = repairConnectivity(land, w, h);
  smoothLand(land, w, h);

  markCoast(land, w, h, sand, shore);
  if (hasZones) {
    for (let cell = 0; cell < land.length; cell++) {
      if (land[cell] === 0) continue;
      if (region[cell] === ZONE.NONE) region[cell] = ZONE.GRASSLAND;
      const turnsToBeach = region[cell] === ZONE.GRASSLAND || region[cell] === ZONE.LAKESIDE;
      if (sand[cell] === 1 && turnsToBeach) region[cell] = ZONE.BEACH;
    }
  }
  return { land, sand, shore, region, connectivity };
}
