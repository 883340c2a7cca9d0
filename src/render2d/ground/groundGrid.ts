/** How the ground is cut into square pieces, the chunks. */
import { GRID } from "../../core/tuning";

/** Cells along each side of a piece of ground. */
export const CHUNK_CELLS = 16;
/** World pixels along each side. */
export const CHUNK_SIDE = CHUNK_CELLS * GRID.cell;
/** World pixels by which the picture of a piece reaches over each of its edges. */
export const GROUND_BORDER_PX = 2;

/** Side of a piece's picture at `res` pixels per world pixel. */
export function groundChunkPx(res: number): number {
  return Math.ceil((CHUNK_SIDE + 2 * GROUND_BORDER_PX) * res);
}

/** World pixel at which the picture of a column or row of pieces begins. */
export function chunkOrigin(index: number): number {
  return index * CHUNK_SIDE - GROUND_BORDER_PX;
}

export function chunkKey(cx: number, cy: number): number {
  return cy * 4096 + cx;
}
