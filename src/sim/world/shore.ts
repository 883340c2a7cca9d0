/** The shore as a soft slope: how the land mask becomes one, and how whoever walks there slides along it. */
import { GRID } from "../../core/tuning";

/** Field samples per cell, along each side. */
const LAND_FIELD_SCALE = 4;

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
const landFieldCache = new WeakMap<object, LandField>();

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

/** The blur carries land at most two cells far, so five cells decide on the samples of the middle one. */
const SPAN = 5;

/** What each cell of a line of five gives to each sample of the line. Beyond the line's ends lies water. */
const SPAN_WEIGHTS = spanWeights();

function spanWeights(): number[][] {
  const samples = SPAN * LAND_FIELD_SCALE;
  let weights = new Float32Array(samples * SPAN);
  let blurred = new Float32Array(samples * SPAN);
  for (let i = 0; i < samples; i++) weights[i * SPAN + Math.floor(i / LAND_FIELD_SCALE)] = 1;
  for (let pass = 0; pass < 3; pass++) {
    boxBlurPass(weights, blurred, SPAN, samples, false);
    [weights, blurred] = [blurred, weights];
  }
  return Array.from({ length: samples }, (_, i) => [...weights.subarray(i * SPAN, (i + 1) * SPAN)]);
}

/** Stretches the rows of a mask to blurred samples, and turns them into columns: twice gives the whole field. */
function stretchRows(mask: Float32Array, cells: number): Float32Array {
  const rows = mask.length / cells;
  const columns = new Float32Array(mask.length * LAND_FIELD_SCALE);
  for (let i = 0; i < cells * LAND_FIELD_SCALE; i++) {
    const middle = Math.floor(i / LAND_FIELD_SCALE);
    const start = Math.min(Math.max(middle - 2, 0), cells - SPAN);
    const [a, b, c, d, e] = SPAN_WEIGHTS[i - start * LAND_FIELD_SCALE];
    for (let row = 0; row < rows; row++) {
      const at = row * cells + start;
      columns[i * rows + row] =
        a * mask[at] + b * mask[at + 1] + c * mask[at + 2] + d * mask[at + 3] + e * mask[at + 4];
    }
  }
  return columns;
}

/** The smooth field of a land mask, kept while the mask lives and the grid keeps its size. */
export function landField(land: Uint8Array): LandField {
  const w = GRID.w * LAND_FIELD_SCALE;
  const h = GRID.h * LAND_FIELD_SCALE;
  const known = landFieldCache.get(land);
  if (known && known.w === w && known.h === h) return known;
  const field = { w, h, data: stretchRows(stretchRows(new Float32Array(land), GRID.w), GRID.h) };
  landFieldCache.set(land, field);
  return field;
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

// ---------------------------------------------------------------- walking there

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
