/** Many small pictures on a few large canvases, which phones can hold more easily. */
import { newCanvas } from "../art/kit/bakeCache";
import { freeCanvas } from "./baking";

const PAGE_PX = 1024;
/** Empty pixels between two pictures. */
const GUTTER = 2;

export interface AtlasPage {
  /** `__v` counts its sprites: the 3D view copies it again when it has got more. */
  canvas: HTMLCanvasElement & { __v?: number };
  /** Where the next picture goes. */
  x: number;
  y: number;
  /** Height of the tallest picture in the row. */
  row: number;
}

/** Where a picture has been put, in pixels. */
export interface AtlasPlace {
  canvas: HTMLCanvasElement;
  x: number;
  y: number;
}

/** True when the page has room at its cursor, which moves to the next row where this one is full. */
function makeRoom(page: AtlasPage, w: number, h: number): boolean {
  if (page.x + w + GUTTER > page.canvas.width) {
    page.x = 1;
    page.y += page.row + GUTTER;
    page.row = 0;
  }
  return page.y + h + GUTTER <= page.canvas.height;
}

/**
 * Copies a part of a canvas, all in pixels, to the last page, or to a new one when that is full. A browser copies a
 * whole page when it changes between two uses: small pages suit pictures that are made while others are drawn.
 */
export function packSprite(
  pages: AtlasPage[],
  source: HTMLCanvasElement,
  sx: number,
  sy: number,
  w: number,
  h: number,
  pagePx = PAGE_PX,
): AtlasPlace {
  let page = pages.at(-1);
  if (!page || !makeRoom(page, w, h)) {
    const canvas = newCanvas(Math.max(pagePx, w + GUTTER), Math.max(pagePx, h + GUTTER))!;
    page = { canvas, x: 1, y: 1, row: 0 };
    pages.push(page);
  }
  const { canvas, x, y } = page;
  canvas.getContext("2d")!.drawImage(source, sx, sy, w, h, x, y, w, h);
  canvas.__v = (canvas.__v ?? 0) + 1;
  page.x += w + GUTTER;
  page.row = Math.max(page.row, h);
  return { canvas, x, y };
}

export function releasePages(pages: AtlasPage[]): void {
  for (const { canvas } of pages) freeCanvas(canvas);
  pages.length = 0;
}
