/** What grows on a monster's head, in sprite units. Each piece is painted around its own root. */
import {
  fillCircle,
  fillEllipse,
  fillOutline,
  fillPolygon,
  type Outline,
  starPoints,
  strokeOutline,
  strokeSame,
} from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import type { Crest, MonsterPalette } from "./monsterLooks";

/** Paints a piece rooted on the body's top edge at `x`, leaning by radians; a `side` of -1 mirrors it. */
type RootAt = (x: number, lean: number, paint: () => void, side?: number) => void;

/**
 * A painter never sees the body. It names a place along the head and paints around an origin
 * there, with negative y pointing up. Roots reach 2 or 3 units below that origin because the body
 * is painted afterwards and covers them.
 */
type CrestPainter = (ctx: Ctx, palette: MonsterPalette, rootAt: RootAt) => void;

// biome-ignore format: a shape on each line
const HORN: Record<"whole" | "shade", Outline> = {
  whole: [[-5, 2], [-1.5, -8, -3, -17.5], [7, -10, 5, 2]],
  shade: [[-5, 2], [-1.5, -8, -3, -17.5], [2, -9, -0.5, 2]],
};

// biome-ignore format: a crest's pieces on each line
const PIECES = {
  // x, height, lean
  flames: [[-9, 13, -0.3], [9.5, 15, 0.3], [0.5, 21, 0]],
  spikes: [[-11, 9, -0.55], [-5.5, 15, -0.3], [0.5, 21, -0.12], [6.5, 16, 0.08], [11.5, 10, 0.3]],
  // x, rise, radius
  sparkles: [[-10, 9, 2.6], [9.5, 6, 1.9]],
  orbs: [[-9, 9, 3.4], [1, 15, 4.6], [9.5, 8, 2.8]],
  // x, height
  drops: [[-9, 12], [9.5, 13], [0.5, 18]],
  // x, height, side
  curls: [[-8.5, 11, -1], [0.5, 16, 1], [9, 12, 1]],
};

/**
 * The tip lies at `-h` and the root at 3, whatever the width, so two flames of different size
 * painted in one frame share their base.
 */
const flameShape = (w: number, h: number): Outline => [
  [0, 3],
  [-1.4 * w, 2, -1.1 * w, -0.4 * h, -0.3 * w, -0.62 * h],
  [0.15 * w, -0.78 * h, 0, -h],
  [1.1 * w, -0.62 * h, 1.6 * w, 1, 0, 3],
];

/**
 * Begins and ends at the tip. The control points grow with `h` on both axes, so a taller drop is
 * also a wider one.
 */
const dropShape = (h: number): Outline => [
  [0, -h],
  [0.2 * h, -0.6 * h, 0.62 * h, 0, 0, 0.5],
  [-0.62 * h, 0, -0.2 * h, -0.6 * h, 0, -h],
];

/**
 * Only the stem grows with `h`. The hook keeps its size: at a height of 16 it tops out at -16 and
 * ends at -11, always 5 below the top.
 */
const curlShape = (h: number): Outline => [
  [0, 2],
  [-3, -0.5 * h, -2, -h, 3, -h],
  [7.5, -h, 7.5, 5 - h, 3.8, 5 - h],
];

const horns: CrestPainter = (ctx, { spike, spikeDeep }, rootAt) => {
  const paint = () => {
    fillOutline(ctx, HORN.whole, spike);
    fillOutline(ctx, HORN.shade, spikeDeep);
  };
  // The position and the lean carry their own sign; `side` mirrors only the painted shape, so that
  // the shaded edge swaps sides too.
  for (const side of [-1, 1]) rootAt(10.5 * side, 0.42 * side, paint, side);
};

const flame: CrestPainter = (ctx, { spike, spikeDeep }, rootAt) => {
  // The tallest flame is last in the list and so overlaps its two neighbours.
  for (const [x, height, lean] of PIECES.flames) {
    rootAt(x, lean, () => {
      fillOutline(ctx, flameShape(6, height), spikeDeep);
      fillOutline(ctx, flameShape(4, 0.68 * height), spike);
    });
  }
};

const bolt: CrestPainter = (ctx, { spike, spikeDeep }, rootAt) => {
  rootAt(0.5, 0, () => {
    fillPolygon(ctx, [-4.5, 2, -1, -8.5, -6.5, -8.5, 0, -23, 7, -23, 2.5, -14, 8, -14, 1.5, 2], spike);
    fillPolygon(ctx, [4, -23, 7, -23, 2.5, -14, -0.5, -14], spikeDeep);
  });
  // These float clear of the head: the larger one has its centre 9 up and a radius of 2.6, so its
  // lowest point stays 6.4 above the root.
  for (const [x, rise, r] of PIECES.sparkles) {
    rootAt(x, 0, () => fillPolygon(ctx, starPoints(0, -rise, r, 0.42 * r, 4), spike));
  }
};

const spike: CrestPainter = (ctx, palette, rootAt) => {
  for (const [x, height, lean] of PIECES.spikes) {
    // The extra -0.5 sweeps the whole row backwards, as the figure faces right: the leans of -0.55
    // to 0.3 become -1.05 to -0.2.
    rootAt(x, lean - 0.5, () => {
      fillPolygon(ctx, [-3.4, 3, 0, -height, 3.4, 3], palette.spike);
      fillPolygon(ctx, [1.2, 3, 0, -height, 3.4, 3], palette.spikeDeep);
    });
  }
};

const drop: CrestPainter = (ctx, { spike, spikeDeep }, rootAt) => {
  for (const [x, h] of PIECES.drops) {
    rootAt(x, 0, () => {
      fillOutline(ctx, dropShape(h), spikeDeep);
      fillEllipse(ctx, -0.09 * h, -0.38 * h, 0.1 * h, 0.2 * h, spike, 0.3);
    });
  }
};

const orb: CrestPainter = (ctx, { spike, spikeDeep }, rootAt) => {
  for (const [x, rise, r] of PIECES.orbs) {
    rootAt(x, 0, () => {
      fillCircle(ctx, 0, -rise, r, spikeDeep);
      // Stays inside the dark ball: its centre is about 0.25 r off and its radius 0.62 r, which
      // makes 0.87 r. The rim left over is thickest at the lower right.
      fillCircle(ctx, -0.18 * r, -rise - 0.18 * r, 0.62 * r, spike);
      fillCircle(ctx, -0.35 * r, -rise - 0.38 * r, 0.26 * r, "rgba(255,255,255,0.75)");
    });
  }
};

const wisp: CrestPainter = (ctx, { spikeDeep }, rootAt) => {
  for (const [x, h, side] of PIECES.curls) {
    const paint = () => {
      strokeOutline(ctx, curlShape(h), spikeDeep, 3.2, "round");
      // Strokes the path that `strokeOutline` has just left, so nothing may begin another path in
      // between. The thinner white leaves 0.9 of colour on each side.
      strokeSame(ctx, "rgba(255,255,255,0.85)", 1.4, "round");
    };
    rootAt(x, 0, paint, side);
  }
};

/**
 * Keyed by every `Crest`, so a new crest name fails the type check until it has a painter here.
 */
export const CRESTS: Readonly<Record<Crest, CrestPainter>> = { horns, flame, bolt, spike, drop, orb, wisp };
