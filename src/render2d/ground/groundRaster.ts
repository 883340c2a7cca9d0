/**
 * Decides the colour of every pixel of a piece of ground. What the steps of the recipe tell one another about a
 * pixel stands in the arrays below, one row at a time: nothing is allocated for a pixel.
 */
import type { Rgb } from "../../core/color";
import { clamp01, mix } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import { CHUNK_CELLS, chunkOrigin, groundChunkPx } from "./groundGrid";
import { cellHash, groundNoise } from "./groundNoise";
import type { GroundStyle } from "./groundStyles";
import { sampleLand2x, type TerrainFields } from "./terrainFields";

/** Most raster pixels per world pixel. */
export const GROUND_RASTER_MAX_RES = 0.75;

const WIDTH = groundChunkPx(GROUND_RASTER_MAX_RES);
const row = () => new Float64Array(WIDTH);

/** World x of each pixel's centre. */
const worldX = row();
/** Where it lies in the strips below: the value to its left, and how far it is past that. */
const sampleAt = new Int32Array(WIDTH);
const sampleT = row();
const toneAt = new Int32Array(WIDTH);
const toneT = row();

/** World y of the row's pixels. */
let worldY = 0;
/** The land field: 0.5 at the coast. */
const land = row();
/** Broad and fine noise, 0..1. */
const tone = row();
const grain = row();
/** The land field roughened by noise, and how much of the pixel is land. */
const level = row();
const cover = row();
/** The sand field roughened by noise, and how much of the land is band rather than inland ground. */
const sand = row();
const band = row();
/** Colour of the land. */
const red = row();
const green = row();
const blue = row();
/** Colour and opacity of what the piece shows beside the land. */
const underRed = row();
const underGreen = row();
const underBlue = row();
const underAlpha = row();

/** Field samples along the row, from the one left of the piece on. */
const STRIP = 2 * CHUNK_CELLS + 2;
const landStrip = new Float64Array(STRIP);
const sandStrip = new Float64Array(STRIP);
const slopeXStrip = new Float64Array(STRIP);
const slopeYStrip = new Float64Array(STRIP);
/** The tone noise along the row; the last value repeats the first. */
const toneStrip = new Float64Array(257);

// ---------------------------------------------------------------- helpers

/** Added to world coordinates before they index a table, so that none is negative. */
const SHIFT = 40960;
/** Values of the tone noise for each world pixel. */
const TONE_STEP = 0.42;

function bell(value: number, center: number, spread: number): number {
  const d = (value - center) / spread;
  return Math.exp(-d * d);
}

/** A coordinate within its tile of a pattern. */
function within(value: number, period: number): number {
  return value - Math.floor(value / period) * period;
}

function along(strip: Float64Array, at: number, t: number): number {
  return mix(strip[at], strip[at + 1], t);
}

/** The nearest value of a noise table whose sides are `mask` + 1 long. */
function noiseAt(table: Float32Array, mask: number, x: number, y: number): number {
  return table[((y + SHIFT) & mask) * (mask + 1) + ((x + SHIFT) & mask)];
}

/** Mixes a colour into that of the land. */
function tint(i: number, color: Rgb, amount: number): void {
  red[i] = mix(red[i], color[0], amount);
  green[i] = mix(green[i], color[1], amount);
  blue[i] = mix(blue[i], color[2], amount);
}

/** Multiplies the colour of the land. */
function light(i: number, factor: number): void {
  red[i] *= factor;
  green[i] *= factor;
  blue[i] *= factor;
}

// ---------------------------------------------------------------- what lies where

/** Column of the 2x fields at which the strips of a piece begin. */
function firstSample(cx: number): number {
  return 2 * CHUNK_CELLS * cx - 1;
}

function placeColumns(cx: number, res: number, size: number): void {
  for (let i = 0; i < size; i++) {
    const x = chunkOrigin(cx) + (i + 0.5) / res;
    const sample = (2 * x) / GRID.cell - 0.5;
    const toneX = TONE_STEP * x + SHIFT;
    worldX[i] = x;
    sampleAt[i] = Math.floor(sample) - firstSample(cx);
    sampleT[i] = sample - Math.floor(sample);
    toneAt[i] = toneX & 255;
    toneT[i] = toneX - Math.floor(toneX);
  }
}

/** Reads a 2x field along the row and returns its highest value there. */
function fillStrip(
  strip: Float64Array,
  field: Float32Array,
  { sw, sh }: TerrainFields,
  cx: number,
  fallback: number,
): number {
  const y = (2 * worldY) / GRID.cell - 0.5;
  const j = Math.floor(y);
  const first = firstSample(cx);
  let highest = 0;
  for (let c = 0; c < STRIP; c++) {
    const isInside = first + c >= 0 && first + c < sw;
    const at = j * sw + first + c;
    const above = isInside && j >= 0 ? field[at] : fallback;
    const below = isInside && j + 1 < sh ? field[at + sw] : fallback;
    strip[c] = mix(above, below, y - j);
    highest = Math.max(highest, strip[c]);
  }
  return highest;
}

function fillToneStrip(toneNoise: Float32Array): void {
  const y = TONE_STEP * worldY + SHIFT;
  const above = (y & 255) * 256;
  const below = ((y + 1) & 255) * 256;
  const t = y - Math.floor(y);
  for (let c = 0; c < 256; c++) {
    toneStrip[c] = mix(toneNoise[above + c], toneNoise[below + c], t);
  }
  toneStrip[256] = toneStrip[0];
}

function measure(i: number, grainNoise: Float32Array): void {
  land[i] = along(landStrip, sampleAt[i], sampleT[i]);
  tone[i] = along(toneStrip, toneAt[i], toneT[i]);
  grain[i] = noiseAt(grainNoise, 127, worldX[i], worldY);
  const broad = tone[i] - 0.5;
  const fine = grain[i] - 0.5;
  level[i] = land[i] + broad * 0.14 + fine * 0.025;
  cover[i] = clamp01((level[i] - 0.5) * 36 + 0.5);
  sand[i] = along(sandStrip, sampleAt[i], sampleT[i]) + broad * 0.34 + fine * 0.05;
  band[i] = clamp01((sand[i] - 0.44) * 7);
}

// ---------------------------------------------------------------- inland ground

/** 0 dark to 1 light. */
function inlandTone(i: number, { ground, variation }: GroundStyle): number {
  const { grainNoise, patternNoise } = groundNoise();
  const x = worldX[i];
  const e = 0.42 + (tone[i] - 0.5) * 1.15 * variation + (grain[i] - 0.5) * 0.32;
  switch (ground) {
    case "meadow":
    case "cloudmeadow":
      return e + (noiseAt(grainNoise, 127, x, 0.45 * worldY) - 0.5) * 0.38;
    case "jungle":
      return e + (noiseAt(patternNoise, 255, 0.9 * x, 0.9 * worldY) - 0.5) * 0.5;
    case "rock": {
      const ridge = 1 - Math.abs(2 * noiseAt(patternNoise, 255, 1.1 * x, 1.1 * worldY) - 1);
      return ridge > 0.92 ? e - (ridge - 0.92) * 9 : e;
    }
    case "metal": {
      // Plates with a dark seam and a light bevel.
      const edge = Math.min(within(x + SHIFT, 40), within(worldY + SHIFT, 40));
      return 0.5 + (e - 0.5 + (edge < 1.3 ? -0.45 : edge < 2.6 ? 0.25 : 0)) * 0.45;
    }
    case "snow":
      return 0.62 + (e - 0.42) * 0.5;
    case "candy":
      return 0.55 + (e - 0.42) * 0.55;
    default:
      return e;
  }
}

/** The colours of the world's zones; noise blurs their borders. */
function paintZone(i: number, colors: Float32Array, w: number, h: number, e: number): void {
  const x = worldX[i] / GRID.cell - 0.5 + (tone[i] - 0.5) * 3;
  const y = worldY / GRID.cell - 0.5 + (grain[i] - 0.5) * 0.6;
  const column = Math.min(w - 1, Math.max(0, Math.floor(x)));
  const line = Math.min(h - 1, Math.max(0, Math.floor(y)));
  const tx = clamp01(x - column);
  const ty = clamp01(y - line);
  const a = 3 * (line * w + column);
  const b = column < w - 1 ? a + 3 : a;
  const down = line < h - 1 ? 3 * w : 0;
  const brightness = 0.72 + 0.5 * e;
  const shareA = (1 - tx) * (1 - ty) * brightness;
  const shareB = tx * (1 - ty) * brightness;
  const shareC = (1 - tx) * ty * brightness;
  const shareD = tx * ty * brightness;
  const c = a + down;
  const d = b + down;
  red[i] = colors[a] * shareA + colors[b] * shareB + colors[c] * shareC + colors[d] * shareD;
  green[i] =
    colors[a + 1] * shareA + colors[b + 1] * shareB + colors[c + 1] * shareC + colors[d + 1] * shareD;
  blue[i] = colors[a + 2] * shareA + colors[b + 2] * shareB + colors[c + 2] * shareC + colors[d + 2] * shareD;
}

/** Bright leaves, glowing specks and dark dust. */
function addAccent(i: number, ground: GroundStyle["ground"]): void {
  if (ground === "jungle" && grain[i] > 0.8) {
    red[i] = 0.6 * red[i] + 70;
    green[i] = 0.7 * green[i] + 30;
    blue[i] *= 0.5;
  } else if (ground === "moss" && grain[i] > 0.93 && tone[i] > 0.52) {
    red[i] = 0.4 * red[i] + 76;
    green[i] = 0.4 * green[i] + 150;
    blue[i] = 0.4 * blue[i] + 146;
  } else if (ground === "regolith" && grain[i] < 0.1) {
    red[i] *= 0.8;
    green[i] *= 0.8;
    blue[i] *= 0.85;
  }
}

function paintInland(i: number, { style, groundRGB, w, h }: TerrainFields): void {
  const { g0, g1, g2 } = style;
  const e = clamp01(inlandTone(i, style));
  if (groundRGB) paintZone(i, groundRGB, w, h, e);
  else {
    const from = e < 0.5 ? g0 : g1;
    red[i] = from[0];
    green[i] = from[1];
    blue[i] = from[2];
    tint(i, e < 0.5 ? g1 : g2, e < 0.5 ? 2 * e : 2 * e - 1);
  }
  addAccent(i, style.ground);
  // Darker along the band.
  light(i, 1 - (1 - clamp01(Math.abs(sand[i] - 0.5) * 6)) * 0.16);
}

// ---------------------------------------------------------------- the band along the coast

/** 0 dark to 1 light. */
function bandTone(i: number, kind: GroundStyle["band"]): number {
  const x = worldX[i] + SHIFT;
  const y = worldY + SHIFT;
  const broad = tone[i] - 0.5;
  const fine = grain[i] - 0.5;
  switch (kind) {
    case "beach": {
      const ripple = Math.sin((0.8 * worldX[i] + 0.45 * worldY) * 0.33 + 9 * tone[i]);
      return 0.5 + broad * 0.7 + fine * 0.4 + ripple * 0.16;
    }
    case "mud":
      return 0.4 + broad * 1.1 + fine * 0.45;
    case "stone": {
      // Staggered courses, with mortar and a bevel along the top and left of each stone.
      const course = Math.floor(y / 9);
      const column = (x + 6 * (course & 1)) / 12;
      const left = column - Math.floor(column);
      const top = y / 9 - course;
      if (left < 0.12 || top < 0.16) return 0.05;
      const stone = (cellHash(Math.floor(column), course, 7) & 255) / 255;
      return 0.35 + stone * 0.45 + fine * 0.2 + (left < 0.24 || top < 0.3 ? 0.15 : 0);
    }
    case "basalt": {
      const { patternNoise } = groundNoise();
      const ridge = 1 - Math.abs(2 * noiseAt(patternNoise, 255, 1.4 * worldX[i], 1.4 * worldY) - 1);
      return 0.45 + fine * 0.5 + broad * 0.4 - (ridge > 0.9 ? 0.5 : 0);
    }
    case "cloudfringe":
      return 0.35 + 0.9 * tone[i] + fine * 0.1;
    case "craterrim":
      return 0.4 + broad * 1.1 + fine * 0.5;
    case "plate":
      return 0.5 + fine * 0.15 - (within(x, 20) < 1 || within(y, 20) < 1 ? 0.4 : 0);
    default:
      return 0.5 + broad * 0.7 + fine * 0.4;
  }
}

function paintBand(i: number, { band: kind, b0, b1 }: GroundStyle): void {
  const e = clamp01(bandTone(i, kind));
  const share = band[i];
  red[i] = mix(red[i], mix(b0[0], b1[0], e), share);
  green[i] = mix(green[i], mix(b0[1], b1[1], e), share);
  blue[i] = mix(blue[i], mix(b0[2], b1[2], e), share);
}

/** Bands that the water darkens. */
const WET_BANDS: readonly GroundStyle["band"][] = ["beach", "mud", "stone", "caramel", "ice"];

function isFloating({ surface }: GroundStyle): boolean {
  return surface === "sky" || surface === "space";
}

/** The glow of lava, the wet edge and the rim. */
function paintShore(i: number, style: GroundStyle, isWet: boolean): void {
  const depth = clamp01((level[i] - 0.5) / 0.2);
  if (depth === 1) return;
  if (style.surface === "lava") {
    const heat = (1 - depth) * (1 - depth);
    red[i] += 150 * heat;
    green[i] += 55 * heat;
    blue[i] += 8 * heat;
    return;
  }
  if (isWet) tint(i, style.wet, (1 - Math.sqrt(depth)) * 0.7);
  if (style.rim) tint(i, style.rim, bell(level[i], 0.53, 0.03) * 0.85);
}

/** Lights the slopes that face the top left. */
function addRelief(i: number): void {
  const fade = clamp01(1 - (level[i] - 0.5) / 0.4);
  if (fade === 0) return;
  const slope = along(slopeXStrip, sampleAt[i], sampleT[i]) + along(slopeYStrip, sampleAt[i], sampleT[i]);
  // Not a number where the field ends.
  if (!Number.isNaN(slope)) light(i, 1 + Math.min(0.2, Math.max(-0.22, slope * 1.25 * fade)));
}

// ---------------------------------------------------------------- beside the land

function setUnder(i: number, r: number, g: number, b: number, alpha: number): void {
  underRed[i] = r;
  underGreen[i] = g;
  underBlue[i] = b;
  underAlpha[i] = alpha;
}

/** Thickens toward the shore, with a thin broken line farther out. */
function paintFoam(i: number, { foam, foamAlpha }: GroundStyle): void {
  const near = clamp01((level[i] - 0.24) / 0.26);
  const thick = near * near * near * (0.55 + 0.45 * tone[i] + (grain[i] - 0.5) * 0.4);
  const line = bell(level[i], 0.2, 0.03) * 0.35 * clamp01((tone[i] - 0.35) * 3);
  setUnder(i, foam[0], foam[1], foam[2], clamp01(thick + line) * foamAlpha);
}

/** A dark crust with a hot line near the shore. */
function paintCrust(i: number): void {
  const near = clamp01((level[i] - 0.12) / 0.36);
  const crust = near * near * (0.55 + 0.45 * clamp01((tone[i] - 0.3) * 2.5));
  const heat = bell(level[i], 0.44, 0.05);
  const r = 40 + 30 * grain[i];
  const g = 22 + 12 * grain[i];
  const hot = 0.85 * heat;
  setUnder(i, mix(r, 255, hot), mix(g, 205, hot), mix(20, 90, hot), Math.min(1, crust + 0.7 * heat));
}

/** Cells beside a floating island in which its cliff or its shadow may show. */
const CLIFF_REACH = 3;

function isOpenSky(i: number, { dist, w, h }: TerrainFields): boolean {
  const column = Math.min(w - 1, Math.max(0, Math.floor(worldX[i] / GRID.cell)));
  const line = Math.min(h - 1, Math.max(0, Math.floor(worldY / GRID.cell)));
  return dist[line * w + column] >= CLIFF_REACH;
}

/** The cliff under a floating island, and the island's shadow below it. */
function paintCliff(i: number, fields: TerrainFields): void {
  underAlpha[i] = 0;
  const { style } = fields;
  const x = worldX[i];
  const { toneNoise, grainNoise } = groundNoise();
  const sky = style.surface === "sky";
  const ragged = toneNoise[(0.3 * x + SHIFT) & 255] - 0.5;
  // In samples of the 2x field.
  const height = 2 * (sky ? 1.5 + ragged * 1.6 : 1.3 + ragged * 1.1);
  const sampleX = (2 * x) / GRID.cell - 0.5;
  const sampleY = (2 * worldY) / GRID.cell - 0.5;
  const shore = 0.5 - (tone[i] - 0.5) * 0.1;
  let step = 1;
  while (step <= 6 && sampleLand2x(fields, sampleX, sampleY - (step / 6) * height) < shore) step++;
  if (step > 6) {
    if (sampleLand2x(fields, sampleX, sampleY - height - 1.2) < 0.5) return;
    if (sky) setUnder(i, 70, 60, 140, 0.16);
    else setUnder(i, 0, 0, 10, 0.3);
    return;
  }

  // How far down the cliff: 0 at the island's edge, 1 at the foot.
  let above = (step - 1) / 6;
  let depth = step / 6;
  for (let halving = 0; halving < 3; halving++) {
    const middle = (above + depth) / 2;
    if (sampleLand2x(fields, sampleX, sampleY - middle * height) < shore) above = middle;
    else depth = middle;
  }
  const { cliffTop, cliffBottom } = style;
  const rim = style.rim ?? cliffTop;
  const lip = clamp01(1 - depth / 0.18);
  const shade = sky ? 0.85 + 0.3 * tone[i] : 0.82 + 0.36 * grainNoise[(0.7 * x + SHIFT) & 127];
  const brightness = shade * (1 + 0.12 * lip);
  const glow = !sky && style.rim ? 0.35 * lip : 0;
  setUnder(
    i,
    mix(mix(cliffTop[0], cliffBottom[0], depth) * brightness, rim[0], glow),
    mix(mix(cliffTop[1], cliffBottom[1], depth) * brightness, rim[1], glow),
    mix(mix(cliffTop[2], cliffBottom[2], depth) * brightness, rim[2], glow),
    depth > 0.9 ? (1 - depth) * 10 : 1,
  );
}

// ---------------------------------------------------------------- the rows

/** Lays the land over what is beside it. */
function writePixel(i: number, buffer: Uint8ClampedArray, at: number): void {
  const over = cover[i];
  const under = over < 1 ? underAlpha[i] * (1 - over) : 0;
  const alpha = over + under;
  if (alpha <= 0.002) return;
  if (over === 0) red[i] = green[i] = blue[i] = 0;
  buffer[at] = (red[i] * over + underRed[i] * under) / alpha;
  buffer[at + 1] = (green[i] * over + underGreen[i] * under) / alpha;
  buffer[at + 2] = (blue[i] * over + underBlue[i] * under) / alpha;
  buffer[at + 3] = 255 * alpha;
}

/** Below this much land the sea is open. */
const OPEN_SEA = 0.06;

/**
 * Paints the rows `rowStart` to `rowEnd` - 1 of a piece of ground into a zeroed buffer of `size` x `size` RGBA
 * pixels, at `res` pixels per world pixel.
 */
export function rasterGroundRows(
  fields: TerrainFields,
  cx: number,
  cy: number,
  res: number,
  buffer: Uint8ClampedArray,
  size: number,
  rowStart: number,
  rowEnd: number,
): void {
  const { style } = fields;
  const { toneNoise, grainNoise } = groundNoise();
  const floating = isFloating(style);
  const isWet = !floating && WET_BANDS.includes(style.band);
  placeColumns(cx, res, size);
  for (let j = rowStart; j < rowEnd; j++) {
    worldY = chunkOrigin(cy) + (j + 0.5) / res;
    if (fillStrip(landStrip, fields.land, fields, cx, 0) < OPEN_SEA && !floating) continue;
    fillStrip(sandStrip, fields.sand, fields, cx, 1);
    fillStrip(slopeXStrip, fields.gradX, fields, cx, Number.NaN);
    fillStrip(slopeYStrip, fields.gradY, fields, cx, Number.NaN);
    fillToneStrip(toneNoise);
    for (let i = 0; i < size; i++) {
      if (floating && isOpenSky(i, fields)) continue;
      measure(i, grainNoise);
      if (land[i] < OPEN_SEA && !floating) continue;
      if (cover[i] > 0) {
        red[i] = green[i] = blue[i] = 0;
        if (band[i] < 1) paintInland(i, fields);
        if (band[i] > 0) paintBand(i, style);
        paintShore(i, style, isWet);
        addRelief(i);
      }
      if (cover[i] < 1) {
        if (floating) paintCliff(i, fields);
        else if (style.surface === "lava") paintCrust(i);
        else paintFoam(i, style);
      }
      writePixel(i, buffer, 4 * (j * size + i));
    }
  }
}
