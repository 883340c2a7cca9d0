/** Records that the frame shares with its painters. */
import type { Point, WorldMap } from "../sim/types";

/** The canvas, whose context arrives with an identity transform. */
export interface Viewport {
  /** Size in layout pixels. */
  w: number;
  h: number;
  /** Device pixels per layout pixel. */
  dpr: number;
  /** The place in cells that the picture's middle shows; where absent, whoever the view follows. */
  center?: Point;
}

/** A rectangle in world pixels. */
export interface LightBox {
  left: number;
  top: number;
  w: number;
  h: number;
}

/** Draws the ground layers alone, from a fixed place. */
export interface FixedView {
  /** Centre in cells. */
  cx: number;
  cy: number;
  /** Layout pixels per world pixel. */
  scale: number;
  /** Shown in place of the match's own: the same world with fewer props. */
  world?: WorldMap;
  /** False leaves the trails out. */
  trails?: boolean;
  /** False leaves the ships out. */
  ships?: boolean;
  /** False shows the bare ground. */
  territory?: boolean;
  /** True lays the world's light over the ground. */
  lighting?: boolean;
  /** Where the gradients of light, sky and backdrop lie, so that neighbouring pictures fit together. */
  lightBox?: LightBox;
  /** Seconds shown by everything that loops; the running clock when absent. */
  clock?: number;
}

/** The picture of one piece of ground, which reaches a little over its edges: see `ground/groundGrid.ts`. */
export interface ChunkImage {
  /** Column and row of the piece. */
  cx: number;
  cy: number;
  canvas: HTMLCanvasElement;
}

/** How a horizontal band of the world lies on the screen of a perspective view. */
export interface BandMap {
  /** Its first and last row, in cells. */
  za: number;
  zb: number;
  /** Screen x of column `cx` at the band's top and bottom edge. */
  sxa: number;
  sxb: number;
  /** Screen pixels per cell there. */
  ua: number;
  ub: number;
  cx: number;
}
