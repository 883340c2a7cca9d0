/*
 * Scans a canvas row by row, from both ends of each row, and joins the rows' extents into one box;
 * null means no pixel reached the threshold.
 */
import type { Ctx } from "./types";

export interface PixelBox {
  left: number;
  top: number;
  w: number;
  h: number;
}

/** The box around all pixels of at least this alpha (0..255). */
export function visibleBox(ctx: Ctx, alpha: number): PixelBox | null {
  const { width, height } = ctx.canvas;
  const { data } = ctx.getImageData(0, 0, width, height);
  let left = width;
  let right = -1;
  let top = -1;
  let bottom = -1;
  for (let y = 0; y < height; y++) {
    const row = 4 * y * width + 3;
    let first = 0;
    while (first < width && data[row + 4 * first] < alpha) first++;
    if (first === width) continue;
    let last = width - 1;
    // Needs no lower bound: the pixel at `first` stops it at the latest.
    while (data[row + 4 * last] < alpha) last--;
    left = Math.min(left, first);
    right = Math.max(right, last);
    if (top < 0) top = y;
    bottom = y;
  }
  return top < 0 ? null : { left, top, w: right - left + 1, h: bottom - top + 1 };
}
