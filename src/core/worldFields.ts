/** Small shared definitions of the match world. No imports: both renderers and the match model load them. */

// ---------------------------------------------------------------- the box rush

export const BOX_RUSH = {
  /** Length of a round in seconds. */
  roundSeconds: 300,
  /** Most untaken hunt boxes on the map. */
  activeBoxes: 12,
  /** Seconds between two new hunt boxes while at least one is out. */
  spawnEvery: 1.25,
  /** Seconds until an eliminated player comes back. */
  respawnSeconds: 3,
  /** A bot heads for the nearest untaken hunt box closer than this, in cells. */
  npcSeek: 32,
};

export function isBoxRushMode(mode: string | null | undefined): boolean {
  return mode === "box_rush" || mode === "team_box_rush";
}

// ---------------------------------------------------------------- terrain zones

/** Values of a world's `region` mask. */
export const TERRAIN_ZONES = {
  NONE: 0,
  BEACH: 1,
  GRASSLAND: 2,
  JUNGLE: 3,
  MAGIC: 4,
  LAKESIDE: 5,
  HIDDEN: 6,
  ISLET: 7,
} as const;

// ---------------------------------------------------------------- scenery entries

/** Where a prop may stand. */
export type PropZone = "sand" | "shore" | "inland" | "land";

/** One scenery entry of a world theme. */
export interface ThemeObjectSpec {
  /** Prop type id. */
  type: string;
  zone: PropZone;
  /** Relative weight of the random pick. */
  weight: number;
  /** Terrain zone the prop belongs to; absent where it may stand in any. */
  region?: number;
}

export function themeObject(type: string, zone: PropZone, weight = 1, region?: number): ThemeObjectSpec {
  return region === undefined ? { type, zone, weight } : { type, zone, weight, region };
}

// ---------------------------------------------------------------- the land field

/** Field samples per cell, along each side. */
export const LAND_FIELD_SCALE = 4;

const LAND_FIELD_BLUR_RADIUS = 2;

/** The land mask, finer and blurred: 1 deep inland, 0 far out at sea, in between at the shore. */
export interface LandField {
  /** Samples across. */
  w: number;
  /** Samples down. */
  h: number;
  /** Samples 0..1, row by row. */
  data: Float32Array;
}

/** Fields by the land mask they were built from. One is only valid for the grid size it was built with. */
export const landFieldCache = new WeakMap<object, LandField>();

/** Blurs every row, or every column, of a w x h source into the target. Beyond a line's ends lies water. */
export function boxBlurPass(
  source: Float32Array,
  target: Float32Array,
  w: number,
  h: number,
  alongRows: boolean,
): void {
  const radius = LAND_FIELD_BLUR_RADIUS;
  const weight = 1 / (2 * radius + 1);
  const lines = alongRows ? h : w;
  const length = alongRows ? w : h;
  const lineStep = alongRows ? w : 1;
  const step = alongRows ? 1 : w;
  for (let line = 0; line < lines; line++) {
    const start = line * lineStep;
    let sum = 0;
    for (let i = 0; i < radius && i < length; i++) sum += source[start + i * step];
    for (let i = 0; i < length; i++) {
      if (i + radius < length) sum += source[start + (i + radius) * step];
      if (i > radius) sum -= source[start + (i - radius - 1) * step];
      target[start + i * step] = sum * weight;
    }
  }
}

function fieldAt(field: LandField, i: number, j: number): number {
  return i < 0 || j < 0 || i >= field.w || j >= field.h ? 0 : field.data[j * field.w + i];
}

/** The field between its samples, at a point in cells. */
export function sampleLandField(field: LandField, x: number, y: number): number {
  const fx = x * LAND_FIELD_SCALE - 0.5;
  const fy = y * LAND_FIELD_SCALE - 0.5;
  const i = Math.floor(fx);
  const j = Math.floor(fy);
  const u = fx - i;
  const v = fy - j;
  const above = fieldAt(field, i, j) * (1 - u) + fieldAt(field, i + 1, j) * u;
  const below = fieldAt(field, i, j + 1) * (1 - u) + fieldAt(field, i + 1, j + 1) * u;
  return above * (1 - v) + below * v;
}

/** From this level up a character counts as deep inland. */
const SHORE_LEVEL = 0.8;
/** How far below its own level a step may lead. */
const SHORE_SLACK = 0.02;
/** Half the distance over which the shore's slope is measured, in cells. */
const SLOPE_STEP = 0.12;

/**
 * The step to take from (x, y) when (dx, dy) is wanted, all in cells: unchanged on land, along the shore
 * where it would lead out to sea, none where neither is possible.
 */
export function slideOnShore(
  field: LandField,
  x: number,
  y: number,
  dx: number,
  dy: number,
): [number, number] {
  const level = Math.min(SHORE_LEVEL, sampleLandField(field, x, y)) - SHORE_SLACK;
  const tx = x + dx;
  const ty = y + dy;
  if (sampleLandField(field, tx, ty) >= level) return [dx, dy];

  const gx = sampleLandField(field, tx + SLOPE_STEP, ty) - sampleLandField(field, tx - SLOPE_STEP, ty);
  const gy = sampleLandField(field, tx, ty + SLOPE_STEP) - sampleLandField(field, tx, ty - SLOPE_STEP);
  const slope = Math.sqrt(gx * gx + gy * gy);
  if (slope < 1e-6) return [0, 0];

  const nx = gx / slope;
  const ny = gy / slope;
  const downhill = Math.min(0, dx * nx + dy * ny);
  const sx = dx - downhill * nx;
  const sy = dy - downhill * ny;
  return sampleLandField(field, x + sx, y + sy) >= level ? [sx, sy] : [0, 0];
}

// ---------------------------------------------------------------- the capture wave

/** The capture wave at one moment. */
export interface WaveFront {
  /** Radius the wave has reached, in cells. */
  r: number;
  /** Width of the coloured band behind the front, in cells. */
  band: number;
  /** Strength of the front, 0..1. */
  front: number;
  /** Strength of the tint over the captured land, 0..1. */
  glaze: number;
  /** Strength of the pale veil ahead of the front, 0..1. */
  veil: number;
}

export type WaveTone = "light" | "mid" | "white" | "pale";

/** Distance from the wave's origin in cells, tone, alpha. */
export type WaveStop = [distance: number, tone: WaveTone, alpha: number];

/** Seconds the tint stays after the wave has arrived. */
const PAINT_WAVE_GLAZE_TAIL = 0.5;
/** Seconds the front takes to fade after the wave has arrived. */
const PAINT_WAVE_FRONT_TAIL = 0.18;

/** Seconds a capture wave takes over so many captured cells. */
export function paintWaveDuration(cells: number): number {
  return 0.4 + 0.3 * Math.min(1, cells / 500);
}

/** The wave `t` seconds after it began, or null when it isn't to be seen. `reach` in cells, `dur` in seconds. */
export function paintWaveFront(wave: { reach: number; dur: number }, t: number): WaveFront | null {
  const { reach, dur } = wave;
  if (t < 0 || t > dur + PAINT_WAVE_GLAZE_TAIL) return null;
  const rest = 1 - Math.min(1, t / dur);
  return {
    r: reach * (1 - rest * rest * rest),
    band: Math.max(2.2, 0.22 * reach),
    front: t < dur ? 1 : Math.max(0, 1 - (t - dur) / PAINT_WAVE_FRONT_TAIL),
    glaze: 0.34 * Math.max(0, 1 - t / (dur + PAINT_WAVE_GLAZE_TAIL)),
    veil: t < dur ? 0.55 : 0,
  };
}

/** The colours of the wave from its origin outwards. */
export function paintWaveStops(wave: WaveFront): WaveStop[] {
  const radius = Math.max(0.001, wave.r);
  const inner = Math.max(0, radius - wave.band);
  const rim = Math.max(inner, radius - 0.55);
  return [
    [0, "light", wave.glaze],
    [inner, "mid", Math.min(0.6, 1.6 * wave.glaze) * wave.front],
    [rim, "mid", 0.55 * wave.front],
    [radius, "white", 0.95 * wave.front],
    [radius + 0.8, "pale", wave.veil],
  ];
}
