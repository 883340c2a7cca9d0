/** How characters lie on their sheet, and who gets a cell of it. */
import type { WebGLRenderer } from "three";
import type { Box } from "../../art/kit/artKit";
import { CharGpu } from "./CharGpu";
import type { RecordedQuad } from "./OpRecorder";

const CHAR_H = 150;
const CHAR_FOOT = 22;

/** What a cell usually shows: world pixels from the character's position. */
export const CHAR_BOX: Readonly<Box> = { x: -45, y: CHAR_FOOT - CHAR_H, w: 90, h: CHAR_H };

/** A box grows by so many world pixels at a time, so that the picture in it lies still. */
const GROWTH = 8;

/** Texels a world pixel. */
export function charRes(renderer: WebGLRenderer): number {
  return renderer.capabilities.maxTextureSize < 4096 ? 3 : 4;
}

export function createCharGpu(renderer: WebGLRenderer): CharGpu {
  const res = charRes(renderer);
  return new CharGpu(renderer, CHAR_BOX.w * res, CHAR_BOX.h * res, 2048, res > 3 ? 4096 : 2048);
}

const growthFor = (excess: number): number => GROWTH * Math.ceil(Math.max(0, excess) / GROWTH);

/**
 * Moves quads that were recorded round the origin, at `res` texels a world pixel, into a cell, and sets `box` to
 * what the cell then shows. A long name, a fall or a dash reach out of the usual box: it grows round them.
 */
export function fitIntoCell(quads: readonly RecordedQuad[], res: number, box: Box): void {
  const { min, max } = Math;
  let left = 0;
  let right = 0;
  let top = 0;
  let bottom = 0;
  for (const { m } of quads) {
    left = min(left, m[4] + min(0, m[0]) + min(0, m[2]));
    right = max(right, m[4] + max(0, m[0]) + max(0, m[2]));
    top = min(top, m[5] + min(0, m[1]) + min(0, m[3]));
    bottom = max(bottom, m[5] + max(0, m[1]) + max(0, m[3]));
  }
  const { x, y, w, h } = CHAR_BOX;
  box.x = x - growthFor(x - left / res);
  box.y = y - growthFor(y - top / res);
  box.w = x + w + growthFor(right / res - x - w) - box.x;
  box.h = y + h + growthFor(bottom / res - y - h) - box.y;

  const across = w / box.w;
  const down = h / box.h;
  for (const { m } of quads) {
    m[0] *= across;
    m[1] *= down;
    m[2] *= across;
    m[3] *= down;
    m[4] = (m[4] - res * box.x) * across;
    m[5] = (m[5] - res * box.y) * down;
  }
}

export interface CellHolder {
  /** -1 without one. */
  cell: number;
  /** The clock when it was last in view. */
  seenAt: number;
  /** The player's own character, or the one that the camera follows. */
  vital: boolean;
  /** Cells from the camera's target. */
  distance: number;
}

/**
 * Finds a cell for one who is in view: a free one, or else that of whoever has been out of view longest. When all
 * are in view, only a vital one gets a cell: that of the farthest.
 */
export function cellFor(holder: CellHolder, all: Iterable<CellHolder>, sheet: Pick<CharGpu, "take">): void {
  holder.cell = sheet.take();
  if (holder.cell >= 0) return;
  let loser: CellHolder | undefined;
  for (const other of all) {
    const inView = other.seenAt === holder.seenAt;
    if (other.cell < 0 || (inView && (other.vital || !holder.vital))) continue;
    if (!loser || (other.seenAt - loser.seenAt || loser.distance - other.distance) < 0) loser = other;
  }
  if (!loser) return;
  holder.cell = loser.cell;
  loser.cell = -1;
}
