import { GRID } from "../../core/tuning";
import { CHUNK_CELLS } from "./groundGrid";
import { crossingX, crossingY, SQUARE_SEGMENTS, squareCase } from "./marchingSquares";
import type { TerrainFields } from "./terrainFields";

/** The land field's value at the coast. */
const COAST = 0.5;
/** World pixels between two samples of the land field. */
const STEP = GRID.cell / 2;

const corners = new Float64Array(4);

/**
 * The coast within a piece of ground in world pixels, null where there is none. The squares on a seam belong to
 * both pieces.
 */
export function coastPath({ land, sw, sh }: TerrainFields, cx: number, cy: number): Path2D | null {
  const side = 2 * CHUNK_CELLS;
  const right = Math.min(sw - 2, side * cx + side - 1);
  const bottom = Math.min(sh - 2, side * cy + side - 1);
  let path: Path2D | null = null;
  for (let j = Math.max(0, side * cy - 1); j <= bottom; j++) {
    for (let i = Math.max(0, side * cx - 1); i <= right; i++) {
      const at = j * sw + i;
      corners[0] = land[at];
      corners[1] = land[at + 1];
      corners[2] = land[at + sw + 1];
      corners[3] = land[at + sw];
      const segments = SQUARE_SEGMENTS[squareCase(COAST, corners)];
      for (let k = 0; k < segments.length; k++) {
        path ??= new Path2D();
        const x = (i + 0.5 + crossingX(segments[k], COAST, corners)) * STEP;
        const y = (j + 0.5 + crossingY(segments[k], COAST, corners)) * STEP;
        if (k % 2 === 0) path.moveTo(x, y);
        else path.lineTo(x, y);
      }
    }
  }
  return path;
}
