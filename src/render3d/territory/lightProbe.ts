/**
 * The ground's texture carries the world's light already, and land belongs under that light. So the light is
 * measured, as a factor and a sum for each place: the shader takes it off, paints the land and puts it back.
 */
import { newCanvas } from "../../art/kit/bakeCache";
import { GRID } from "../../core/tuning";
import { drawLighting } from "../../render2d/air/lighting";
import { freeCanvas } from "../../scenery/baking";
import { fillRect } from "../../scenery/kit";
import type { WorldMap } from "../../sim/types";
import { worldLightBox } from "../ground/painting";
import { type ByteTexture, byteTexture } from "./dataTexture";

const TEXELS_PER_CELL = 4;
/** The two greys that are lit, 0..255. */
const DARK = 64;
const BRIGHT = 191;

function lightOverGrey(world: WorldMap, grey: number): Uint8ClampedArray {
  const w = GRID.w * TEXELS_PER_CELL;
  const h = GRID.h * TEXELS_PER_CELL;
  const canvas = newCanvas(w, h)!;
  const ctx = canvas.getContext("2d", { willReadFrequently: true })!;
  fillRect(ctx, 0, 0, w, h, `rgb(${grey},${grey},${grey})`);
  ctx.scale(TEXELS_PER_CELL / GRID.cell, TEXELS_PER_CELL / GRID.cell);
  drawLighting(ctx, world, 0, GRID.w - 1, 0, GRID.h - 1, 0, worldLightBox());
  const { data } = ctx.getImageData(0, 0, w, h);
  freeCanvas(canvas);
  return data;
}

/** `mul` holds half the factor, `add` half of one more than the sum. */
export function probeLight(world: WorldMap): { mul: ByteTexture; add: ByteTexture } {
  const dark = lightOverGrey(world, DARK);
  const bright = lightOverGrey(world, BRIGHT);
  const mul = byteTexture(GRID.w * TEXELS_PER_CELL, GRID.h * TEXELS_PER_CELL, 4);
  const add = byteTexture(GRID.w * TEXELS_PER_CELL, GRID.h * TEXELS_PER_CELL, 4);
  const factors = new Uint8ClampedArray(mul.image.data.buffer);
  const sums = new Uint8ClampedArray(add.image.data.buffer);
  for (let i = 0; i < dark.length; i++) {
    const factor = (bright[i] - dark[i]) / (BRIGHT - DARK);
    factors[i] = (255 * factor) / 2;
    sums[i] = (255 + dark[i] - DARK * factor) / 2;
  }
  return { mul, add };
}
