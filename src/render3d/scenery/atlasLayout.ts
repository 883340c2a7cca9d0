/** Which picture of the atlas a prop shows, and where the pictures lie. */
import { hueBucket } from "../../scenery/propTables";
import type { DecoItem } from "../../sim/types";
import { QUALITY } from "../settings";

/** The picture of a prop in world pixels, and how far down in it the foot stands. */
export const PROP_CELL = { w: 160, h: 150, foot: 123 } as const;
/** Atlas pixels between two pictures. */
const GAP = 6;
const SMALL_ATLAS = 2048;
const LARGE_ATLAS = 4096;
/** In tenths. */
const LOWEST_SCALE = 11;

export interface AtlasLayout {
  /** The atlas in pixels: no higher than its rows need. */
  w: number;
  h: number;
  /** Atlas pixels per world pixel. */
  scale: number;
  cellW: number;
  cellH: number;
  columns: number;
  /** Pictures for which there is room. */
  capacity: number;
}

/** Props of one look share a picture. */
export function propLook(item: DecoItem): string {
  return `${item.type}|${hueBucket(item)}|${Math.round(3 * item.s)}`;
}

function layOut(looks: number, side: number, scale: number): AtlasLayout {
  const cellW = Math.round(PROP_CELL.w * scale);
  const cellH = Math.round(PROP_CELL.h * scale);
  const columns = Math.floor(side / (cellW + GAP));
  const rows = Math.min(Math.floor(side / (cellH + GAP)), Math.ceil(looks / columns));
  return { w: side, h: rows * (cellH + GAP), scale, cellW, cellH, columns, capacity: columns * rows };
}

/** The atlas grows first, then the pictures shrink; only after that are some left out. */
export function atlasLayout(looks: number): AtlasLayout {
  let layout = layOut(looks, SMALL_ATLAS, QUALITY.propScale);
  for (
    let tenths = Math.round(10 * layout.scale);
    layout.capacity < looks && tenths >= LOWEST_SCALE;
    tenths--
  ) {
    layout = layOut(looks, LARGE_ATLAS, tenths / 10);
  }
  return layout;
}

/** The upper left corner of a picture, in pixels. */
export function cellCorner({ columns, cellW, cellH }: AtlasLayout, cell: number): [x: number, y: number] {
  return [(cell % columns) * (cellW + GAP), Math.floor(cell / columns) * (cellH + GAP)];
}
