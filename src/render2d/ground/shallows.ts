import { clamp01, mix } from "../../core/numbers";
import { ease, groundNoise } from "./groundNoise";
import { binomialBlur, type TerrainFields } from "./terrainFields";

/** Pixels of the water's picture for each cell, along each side. */
export const SHALLOWS_PX_PER_CELL = 3;

/** 0 up to `from`, 1 beyond `to`, smooth in between. */
function smoothStep(from: number, to: number, value: number): number {
  return ease(clamp01((value - from) / (to - from)));
}

/** Distances to the land without the creases of the field they come from. */
function smoothDistances({ dist, w, h }: TerrainFields): Float32Array {
  const smooth = Float32Array.from(dist);
  const weights = new Float32Array(w * h).fill(1);
  binomialBlur(smooth, w, h, 2);
  // The blur counts 0 beyond the world.
  binomialBlur(weights, w, h, 2);
  return smooth.map((value, cell) => value / weights[cell]);
}

/** A value between the cells of a field, held at its edges. */
function sampleCells(field: Float32Array, w: number, h: number, x: number, y: number): number {
  const left = Math.min(w - 1, Math.max(0, Math.floor(x)));
  const top = Math.min(h - 1, Math.max(0, Math.floor(y)));
  const right = Math.min(w - 1, left + 1);
  const below = Math.min(h - 1, top + 1);
  const tx = clamp01(x - left);
  const upper = mix(field[top * w + left], field[top * w + right], tx);
  const lower = mix(field[below * w + left], field[below * w + right], tx);
  return mix(upper, lower, clamp01(y - top));
}

/**
 * Paints the water over a world: bright shallows around the land, through which the seabed and its moving light
 * show, a shelf with a wandering edge, and the open sea.
 */
export function paintShallows(fields: TerrainFields, data: Uint8ClampedArray): void {
  const { w, h, style } = fields;
  const { shallow, mid, deep, seabed } = style;
  const { toneNoise } = groundNoise();
  const distances = smoothDistances(fields);
  const width = w * SHALLOWS_PX_PER_CELL;
  const color = [0, 0, 0];
  for (let j = 0; j < h * SHALLOWS_PX_PER_CELL; j++) {
    const y = (j + 0.5) / SHALLOWS_PX_PER_CELL;
    for (let i = 0; i < width; i++) {
      const x = (i + 0.5) / SHALLOWS_PX_PER_CELL;
      const broad = toneNoise[(j & 255) * 256 + (i & 255)] - 0.5;
      const fine = toneNoise[((2 * j + 90) & 255) * 256 + ((2 * i + 40) & 255)] - 0.5;
      const depth = sampleCells(distances, w, h, x - 0.5, y - 0.5) + 3.4 * broad + 1.2 * fine;
      const toMid = smoothStep(0.8, 4.2, depth);
      const toDeep = 0.35 * smoothStep(3.6, 5.2, depth) + 0.65 * smoothStep(5, 11, depth);
      const sandy = 0.18 - 0.18 * toMid;
      // The sea beyond the world is plain. The seabed ends a little earlier: there its colour is painted in.
      const edge = Math.min(x, y, w - x, h - y);
      const reach = 2.4 + 0.9 * Math.min(5, Math.max(0, depth));
      const toOutside = 1 - smoothStep(0, reach, edge * (1 + 1.5 * broad));
      let see = (0.42 - 0.3 * smoothStep(0.4, 6, depth)) * smoothStep(1.6, 3.4, edge);
      for (let c = 0; c < 3; c++) {
        const water = mix(mix(mix(shallow[c], mid[c], toMid), deep[c], toDeep), seabed[c], sandy);
        color[c] = mix(water, deep[c], toOutside);
        // Water darker than the seabed can't be as clear.
        see = Math.min(see, color[c] / (seabed[c] + 1));
      }
      const at = 4 * (j * width + i);
      // Laid over the seabed it gives the colour.
      for (let c = 0; c < 3; c++) data[at + c] = (color[c] - seabed[c] * see) / (1 - see);
      data[at + 3] = 255 * (1 - see);
    }
  }
}
