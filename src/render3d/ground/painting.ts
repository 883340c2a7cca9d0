/** The ground is painted by the 2D renderer, light included, so that both views show the same. */
import { Color, SRGBColorSpace, type Texture } from "three";
import { newCanvas } from "../../art/kit/bakeCache";
import type { Rgb } from "../../core/color";
import { GRID } from "../../core/tuning";
import { drawMatch2D } from "../../render2d/frame";
import { groundStyleFor } from "../../render2d/ground/groundStyles";
import type { LightBox } from "../../render2d/types";
import { freeCanvas } from "../../scenery/baking";
import type { Ctx } from "../../scenery/types";
import type { MatchState, WorldMap } from "../../sim/types";
import { canvasTexture } from "../materials";
import { QUALITY } from "../settings";
import { type CellRect, WINDOW } from "./windowMath";

export const PX_PER_CELL = QUALITY.groundPxPerCell;

/** Canvases grow in steps of so many pixels, and so seldom. */
const SIZE_STEP = 256;

/** Painted cells, on their way into the ground's texture. */
export interface GroundPicture {
  ctx: Ctx;
  /** Of the canvas; it is on the GPU only after `initTexture`, and read from the canvas until then. */
  texture: Texture;
  /** The cell at its upper left corner. */
  x: number;
  y: number;
}

export function createPicture(): GroundPicture {
  const ctx = document.createElement("canvas").getContext("2d", { alpha: false })!;
  const texture = canvasTexture(ctx.canvas);
  texture.flipY = texture.generateMipmaps = false;
  return { ctx, texture, x: 0, y: 0 };
}

/** Makes a picture ready to take these cells; what it held is void. */
export function framePicture(picture: GroundPicture, { x0, x1, y0, y1 }: CellRect): void {
  const { canvas } = picture.ctx;
  const roundedUp = (cells: number): number => Math.ceil((cells * PX_PER_CELL) / SIZE_STEP) * SIZE_STEP;
  if (canvas.width < roundedUp(x1 - x0)) canvas.width = roundedUp(x1 - x0);
  if (canvas.height < roundedUp(y1 - y0)) canvas.height = roundedUp(y1 - y0);
  picture.texture.dispose();
  picture.x = x0;
  picture.y = y0;
}

export function releasePicture({ ctx, texture }: GroundPicture): void {
  texture.dispose();
  freeCanvas(ctx.canvas);
}

/** The map and a whole window around it. Gradients span this, so that pieces painted apart meet without a seam. */
export function worldLightBox(): LightBox {
  const { w, h, cell } = GRID;
  return {
    left: -WINDOW.w * cell,
    top: -WINDOW.h * cell,
    w: (w + 2 * WINDOW.w) * cell,
    h: (h + 2 * WINDOW.h) * cell,
  };
}

/** Paints cells of `world` into the upper left corner of a canvas. */
function paintCells(
  ctx: Ctx,
  state: MatchState,
  world: WorldMap,
  { x0, x1, y0, y1 }: CellRect,
  territory: boolean,
): void {
  const viewport = { w: (x1 - x0) * PX_PER_CELL, h: (y1 - y0) * PX_PER_CELL, dpr: 1 };
  drawMatch2D(ctx, state, viewport, {
    cx: (x0 + x1) / 2,
    cy: (y0 + y1) / 2,
    scale: PX_PER_CELL / GRID.cell,
    world,
    trails: false,
    ships: false,
    territory,
    lighting: true,
    lightBox: worldLightBox(),
    clock: 0,
  });
}

export function paintPicture(
  picture: GroundPicture,
  state: MatchState,
  world: WorldMap,
  rect: CellRect,
  territory: boolean,
): void {
  const { ctx } = picture;
  framePicture(picture, rect);
  ctx.save();
  // An earlier, larger piece may have left a larger canvas, and the light would be painted over all of it.
  ctx.beginPath();
  ctx.rect(0, 0, (rect.x1 - rect.x0) * PX_PER_CELL, (rect.y1 - rect.y0) * PX_PER_CELL);
  ctx.clip();
  paintCells(ctx, state, world, rect, territory);
  ctx.restore();
}

/** The mean of a few pixels well west of the map; null where they cannot be painted or read. */
function sampleOffMap(state: MatchState, world: WorldMap): Rgb | null {
  try {
    const ctx = newCanvas(2, 2)!.getContext("2d", { willReadFrequently: true })!;
    const y = Math.floor(GRID.h / 2);
    paintCells(ctx, state, world, { x0: -24, x1: -23, y0: y, y1: y + 1 }, false);
    const { data } = ctx.getImageData(0, 0, 2, 2);
    const mean = (at: number): number => (data[at] + data[at + 4] + data[at + 8] + data[at + 12]) / 4;
    return [mean(0), mean(1), mean(2)];
  } catch {
    return null;
  }
}

/** The colour of the world beyond its map. */
export function offMapColor(state: MatchState, world: WorldMap): Color {
  const [r, g, b] = sampleOffMap(state, world) ?? groundStyleFor(world.theme).outside;
  return new Color().setRGB(r / 255, g / 255, b / 255, SRGBColorSpace);
}
