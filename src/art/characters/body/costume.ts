/** The marks that tell torsos apart, painted inside the torso's outline under the shirt print. */
import {
  CREAM,
  ellipsePath,
  fillInked,
  INK,
  inkFor,
  mixColor,
  type Point,
  polylinePath,
  quadCurvePath,
  starPath,
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { SIDES, spot } from "../shapes";
import type { CharacterPalette, SpeciesRig } from "../types";

const GOLD = "#ffcf4a";

/**
 * The measures that all painters share, worked out once per drawing. x = 0 is the middle of the
 * body and y grows downward, so `top + down * length` runs from the shoulder line at 0 to the hip
 * line at 1, whatever the size of the torso.
 */
interface TorsoFrame {
  ctx: CanvasRenderingContext2D;
  rig: SpeciesRig;
  pal: CharacterPalette;
  /** The shoulder line and the hip line. */
  top: number;
  hipY: number;
  /** From the shoulder line to the hip line. */
  length: number;
  /** Half widths. */
  shoulder: number;
  waist: number;
  /** The line of the waistband. */
  waistY: number;
  /** The shirt's second colour. */
  accent: string;
  /** Seen from behind. */
  back: boolean;
}

type MarkPainter = (torso: TorsoFrame) => void;

/**
 * Either part may be missing: a torso with only `chest` has a bare back, and one with only
 * `around` looks the same from both sides unless its painter reads `back`.
 */
interface Marks {
  /** What goes round the body. */
  around?: MarkPainter;
  /** What only the front shows, over the former. */
  chest?: MarkPainter;
}

/**
 * An id without marks arrives as undefined and draws nothing. The order matters, as several chests
 * cover part of what `around` has just painted.
 */
function drawMarks(marks: Marks | undefined, torso: TorsoFrame): void {
  marks?.around?.(torso);
  if (!torso.back) marks?.chest?.(torso);
}

/**
 * With a shoulder line at 40 and a hip line at 60, `length` is 20, and a mark at 0.42 lies at
 * 48.4. The accent falls back to the trim colour where the palette has no detail colour.
 */
function torsoFrame(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  waistY: number,
  back: boolean,
): TorsoFrame {
  const { shoulderY: top, hipY } = rig;
  return {
    ctx,
    rig,
    pal,
    top,
    hipY,
    length: hipY - top,
    shoulder: rig.shoulderW / 2,
    waist: rig.waistW / 2,
    waistY,
    accent: pal.detail ?? pal.trim,
    back,
  };
}

// ---------------------------------------------------------------- shapes

function fillPolygon(ctx: CanvasRenderingContext2D, color: string, ...points: Point[]): void {
  ctx.fillStyle = color;
  ctx.fill(polylinePath(points, true));
}

/**
 * The path stays open, unlike that of `fillPolygon`, so the last point is not joined to the first.
 */
function strokeLine(ctx: CanvasRenderingContext2D, color: string, width: number, ...points: Point[]): void {
  strokeRound(ctx, polylinePath(points), color, width);
}

function fillBox(
  ctx: CanvasRenderingContext2D,
  color: string,
  x: number,
  y: number,
  w: number,
  h: number,
): void {
  ctx.fillStyle = color;
  ctx.fillRect(x, y, w, h);
}

function fillStar(
  ctx: CanvasRenderingContext2D,
  color: string,
  x: number,
  y: number,
  r: number,
  inner: number,
) {
  ctx.fillStyle = color;
  ctx.fill(starPath(x, y, r, inner));
}

/** All across the body, which cuts it to its width. */
function belt({ ctx, waistY }: TorsoFrame, color: string, above: number, height: number): void {
  // `above` is the distance from the waistband line up to the belt's top edge. With 1.8 above and
  // a height of 1.9, the belt ends 0.1 below the line.
  fillBox(ctx, color, -20, waistY - above, 40, height);
}

function outlinePocket(
  ctx: CanvasRenderingContext2D,
  color: string,
  width: number,
  x: number,
  y: number,
  w: number,
) {
  ctx.strokeStyle = color;
  ctx.lineWidth = width;
  // x and y are the top left corner. The stroke straddles the edge, so a width of 0.8 adds 0.4
  // outside the box on each side.
  ctx.strokeRect(x, y, w, 2.8);
}

/** From both shoulders to the waist on the other side. */
function crossedStraps(torso: TorsoFrame, inset: number, width: number, endY: number): void {
  // The two straps mirror each other and so cross at x = 0. With half widths of 9 and 7 and an
  // inset of 1, one runs from 8 on its own side to 6.5 on the other.
  const { ctx, top, shoulder, waist, accent } = torso;
  for (const side of SIDES) {
    strokeLine(ctx, accent, width, [-side * (shoulder - inset), top + 1], [side * (waist - 0.5), endY]);
  }
}

// ---------------------------------------------------------------- tee and suit torsos

const COSTUMES: ReadonlyMap<string, Marks> = new Map<string, Marks>([
  [
    "kid",
    { chest: ({ ctx, top, length, accent }) => fillStar(ctx, accent, 0.5, top + 0.42 * length, 3.2, 1.5) },
  ],
  [
    "surfer",
    {
      around({ ctx, pal, top, length, shoulder, waistY, accent }) {
        for (const down of [0.35, 0.58]) {
          fillBox(ctx, withAlpha(accent, 0.9), -shoulder, top + down * length, 2 * shoulder, 1.4);
        }
        // The flowers lie below the waistband line, so they take their tint from the base colour
        // and not from the accent of the stripes above it.
        const flower = withAlpha(mixColor(pal.base, INK, 0.2), 0.8);
        spot(ctx, flower, -4, waistY + 2, 1);
        spot(ctx, flower, 2, waistY + 3.5, 1);
        spot(ctx, flower, 5.5, waistY + 1.6, 1);
      },
    },
  ],
  [
    "diver",
    {
      around({ ctx, top, shoulder, waist, waistY, accent }) {
        for (const side of SIDES) {
          strokeLine(ctx, accent, 1.5, [side * (shoulder - 1.5), top + 2], [side * (waist - 1), waistY]);
        }
      },
      chest({ ctx, pal, top, length }) {
        // The line comes first, so that the dot near its head lies over it.
        strokeLine(ctx, withAlpha(inkFor(pal.top), 0.7), 0.9, [0, top + 0.5], [0, top + 0.55 * length]);
        spot(ctx, pal.chrome, 0, top + 1.5, 0.9);
      },
    },
  ],
  [
    "marina",
    {
      // From behind, this whole triangle shows. In front, the smaller cream one covers its middle
      // and leaves an accent border, 2.1 wide on each side at the shoulder line.
      around: ({ ctx, top, length, accent }) =>
        fillPolygon(ctx, accent, [-4.5, top], [0, top + 0.5 * length], [4.5, top]),
      chest({ ctx, top, length }) {
        fillPolygon(ctx, CREAM, [-2.4, top], [0, top + 0.34 * length], [2.4, top]);
        for (const side of SIDES) {
          for (const down of [0.52, 0.74]) spot(ctx, GOLD, 3.4 * side, top + down * length, 0.9);
        }
      },
    },
  ],
  [
    "pip",
    {
      around({ ctx, pal, top, length, waistY }) {
        // The height is measured from the shoulder line though the box starts lower, so it reaches
        // 0.4 of the length past the waistband. In the colour of the pants, it runs into them
        // without a gap.
        fillBox(ctx, pal.pants, -4.5, top + 0.4 * length, 9, waistY - top);
        for (const side of SIDES) {
          // Starts at 0.42, just inside the bib that begins at 0.4, so that strap and bib join.
          strokeLine(ctx, pal.pants, 1.8, [4 * side, top + 0.42 * length], [5.5 * side, top]);
        }
      },
      chest({ ctx, pal, top, length }) {
        for (const side of SIDES) spot(ctx, GOLD, 3.6 * side, top + 0.46 * length, 0.8);
        outlinePocket(ctx, withAlpha(inkFor(pal.pants), 0.6), 0.7, -2.2, top + 0.56 * length, 4.4);
      },
    },
  ],
  [
    "atlas",
    {
      around(torso) {
        const { ctx, pal, top, length, shoulder, back } = torso;
        // From behind the jacket is one piece. In front, two boxes leave a gap from -2.6 to 2.6
        // where the shirt shows.
        if (back) fillBox(ctx, pal.base, -shoulder, top, 2 * shoulder, length);
        else {
          // The jacket is open.
          fillBox(ctx, pal.base, -shoulder, top, shoulder - 2.6, length);
          // As wide as half the shoulders but starting at 2.6, this box overshoots by 2.6, which
          // falls outside the torso's outline.
          fillBox(ctx, pal.base, 2.6, top, shoulder, length);
        }
        // After the jacket, so that the belt lies over it.
        belt(torso, "#5a3a2a", 1.8, 1.9);
      },
      chest({ ctx, pal, top, length, waistY }) {
        // Each pocket is 3.4 wide, so they span -6.8 to -3.4 and 3.4 to 6.8: mirrored, and clear
        // of the opening.
        for (const x of [-6.8, 3.4]) {
          outlinePocket(ctx, withAlpha(inkFor(pal.base), 0.7), 0.8, x, top + 0.36 * length, 3.4);
        }
        // The buckle stands out 0.2 above and 0.2 below the belt. It belongs to the chest, so the
        // back shows a plain belt.
        fillBox(ctx, GOLD, -1.3, waistY - 2, 2.6, 2.3);
      },
    },
  ],
  [
    "celeste",
    {
      around({ ctx, top, shoulder, waist, waistY, accent, back }) {
        // It lies on one shoulder.
        const side = back ? -1 : 1;
        // `side` swaps the ends for the back view. In front the sash starts at negative x and ends
        // at `waist`; from behind it starts at positive x, and so stays on the same shoulder of
        // the body.
        strokeLine(ctx, accent, 3, [side * (1 - shoulder), top + 0.5], [side * waist, waistY - 0.5]);
      },
      // At the sash's lower end as seen from the front. It needs no swap, because a chest is not
      // drawn from behind.
      chest: ({ ctx, waist, waistY }) => spot(ctx, GOLD, waist - 1.2, waistY - 2, 1.5),
    },
  ],
  [
    "milo",
    {
      around: ({ ctx, top, length, accent }) =>
        fillPolygon(ctx, accent, [-3.2, top], [0, top + 0.4 * length], [3.2, top]),
      chest({ ctx, pal, top, length, waistY }) {
        // The pouch narrows from 9.2 to 7.2 and stops 0.3 short of the waistband. It is only
        // outlined, so the shirt shows through.
        const pouch: Point[] = [
          [-4.6, top + 0.66 * length],
          [4.6, top + 0.66 * length],
          [3.6, waistY - 0.3],
          [-3.6, waistY - 0.3],
        ];
        strokeRound(ctx, polylinePath(pouch, true), withAlpha(inkFor(pal.top), 0.7), 0.8);
        for (const side of SIDES) {
          // The cords start on the accent triangle and end beside it: at 0.36 of the length the
          // triangle is only about 0.3 wide to each side, the cords are at 1.6.
          strokeLine(ctx, CREAM, 0.8, [1.8 * side, top + 0.8], [1.6 * side, top + 0.36 * length]);
        }
      },
    },
  ],
  [
    "marrowind",
    {
      around: (torso) => belt(torso, "#3b2530", 2.2, 2.3),
      chest({ ctx, top, length, waistY, accent }) {
        fillPolygon(ctx, CREAM, [-3.8, top], [0, top + 0.52 * length], [3.8, top]);
        // Measured in units and not in shares of the length, so it keeps its size on a longer
        // torso. It must follow the cream triangle that it lies on.
        fillPolygon(ctx, accent, [-1.6, top + 1], [1.6, top + 1], [0, top + 5]);
        for (const side of SIDES) {
          for (const down of [0.4, 0.6]) spot(ctx, GOLD, 4.2 * side, top + down * length, 0.85);
        }
        // Reaches 0.3 past the belt at both edges.
        fillBox(ctx, GOLD, -1.8, waistY - 2.5, 3.6, 2.9);
      },
    },
  ],
  [
    "kiterowan",
    {
      around: ({ ctx, top, shoulder, accent }) =>
        strokeLine(ctx, accent, 2.6, [1 - shoulder, top + 1], [0, top + 3], [shoulder - 1, top + 1]),
      // The tail begins at `top + 3`, the lowest point of the band round the neck, so the two hang
      // together. Only the front shows it.
      chest: ({ ctx, top, length, accent }) =>
        fillPolygon(ctx, accent, [1, top + 3], [4.2, top + 0.62 * length], [1.4, top + 0.5 * length]),
    },
  ],
  [
    "mushroom",
    {
      around({ ctx, pal, top, length }) {
        const color = withAlpha(pal.base, 0.9);
        spot(ctx, color, -3.5, top + 0.3 * length, 1.3);
        spot(ctx, color, 3, top + 0.55 * length, 1.3);
      },
    },
  ],
  [
    "astravale",
    {
      around: (torso) => belt(torso, mixColor(torso.pal.base, INK, 0.35), 1.4, 1.6),
      chest({ ctx, top, length, accent }) {
        const middle = top + 0.4 * length;
        // The widest point is at 0.4 and the lower tip at 0.72, so the diamond is longer below
        // than above. The white dot shares `middle` and stays at its widest point.
        fillPolygon(ctx, accent, [0, top + 1.5], [4.4, middle], [0, top + 0.72 * length], [-4.4, middle]);
        spot(ctx, "#ffffff", 0, middle, 1.6);
      },
    },
  ],
  [
    "latch",
    {
      around: (torso) => crossedStraps(torso, 1, 1.8, torso.waistY),
      chest({ ctx, top, length, accent }) {
        // Both discs share a centre, so the smaller one must come second or it would vanish under
        // the larger.
        spot(ctx, accent, 0, top + 0.52 * length, 2);
        spot(ctx, inkFor(accent), 0, top + 0.52 * length, 0.9);
      },
    },
  ],
  [
    "voltessa",
    {
      chest({ ctx, top, length }) {
        // The points go round the outline in order, down one side of the zigzag and up the other.
        // In another order the edges would cross.
        const bolt: Point[] = [
          [1.2, top + 1],
          [-3.2, top + 0.46 * length],
          [-0.2, top + 0.46 * length],
          [-1.8, top + 0.86 * length],
          [3.6, top + 0.34 * length],
          [0.6, top + 0.34 * length],
        ];
        fillInked(ctx, polylinePath(bolt, true), "#ffe14d", 0.7);
      },
    },
  ],
  [
    "slipstream",
    {
      chest({ ctx, top, length, accent }) {
        // Pairs of a share of the length and a width. Each streak rises by 2 from left to right
        // and starts one unit further out: a width of 7 runs from -4.5 to 3.5.
        for (const [down, width] of [
          [0.3, 7],
          [0.5, 9],
          [0.7, 6],
        ]) {
          const y = top + down * length;
          strokeLine(ctx, accent, 1.5, [-width / 2 - 1, y + 1.2], [width / 2, y - 0.8]);
        }
      },
    },
  ],
  [
    "prismara",
    {
      chest({ ctx, top, length }) {
        const middle = top + 0.36 * length;
        const prism: Point[] = [
          [0, top + 1],
          [4.2, middle],
          [0, top + 0.74 * length],
          [-4.2, middle],
        ];
        // The gradient is fixed to the torso's coordinates and not to the prism's path, so it runs
        // aslant from the upper left to the lower right.
        const colors = ctx.createLinearGradient(-4, top, 4, top + 0.7 * length);
        colors.addColorStop(0, "#fff7a8");
        colors.addColorStop(0.5, "#ff9ce2");
        colors.addColorStop(1, "#7be3ff");
        const path = polylinePath(prism, true);
        ctx.fillStyle = colors;
        ctx.fill(path);
        // The edge comes after the fill, which would otherwise cover the inner half of the line.
        strokeRound(ctx, path, "#ffffff", 0.7);
      },
    },
  ],
  [
    "titanbloom",
    {
      around: (torso) => belt(torso, mixColor(torso.pal.base, INK, 0.4), 2, 2.2),
      chest({ ctx, pal, top, length, waistY, accent }) {
        spot(ctx, accent, 0, top + 0.4 * length, 3);
        // The star's radius of 2.2 within a disc of 3 leaves an accent rim around its points.
        fillStar(ctx, pal.base, 0, top + 0.4 * length, 2.2, 0.9);
        fillBox(ctx, GOLD, -2, waistY - 2.3, 4, 2.8);
      },
    },
  ],
  [
    "mindweaver",
    {
      chest({ ctx, top, length, accent }) {
        strokeRound(ctx, ellipsePath(0, top + 0.42 * length, 3.2, 3.2), accent, 1.2);
        spot(ctx, accent, 0, top + 0.42 * length, 1.2);
        strokeLine(ctx, accent, 1.2, [-2.5, top], [0, top + 3.2], [2.5, top]);
      },
    },
  ],
  [
    "frostveil",
    {
      chest({ ctx, pal, top, length }) {
        for (const side of SIDES) {
          // Both shards keep their inner corners at least 1.2 from the middle, which leaves a
          // strip of shirt between them.
          const shard: Point[] = [
            [1.5 * side, top + 1],
            [5.5 * side, top + 0.36 * length],
            [1.2 * side, top + 0.7 * length],
          ];
          fillInked(ctx, polylinePath(shard, true), "#e8fbff", 0.6, withAlpha(pal.base, 0.9));
        }
      },
    },
  ],
  [
    "emberheart",
    {
      chest({ ctx, top, length }) {
        const root = top + 0.78 * length;
        const flame = new Path2D();
        // Three curves: up the left side to the tip, down into the notch, then down the right
        // side. The last ends at `root`, where the first began, so the shape is closed without a
        // further call.
        flame.moveTo(0, root);
        flame.quadraticCurveTo(-4.6, top + 0.5 * length, -1.2, top + 1.2);
        flame.quadraticCurveTo(-0.2, top + 0.34 * length, 1.6, top + 0.2 * length);
        flame.quadraticCurveTo(5, top + 0.52 * length, 0, root);
        ctx.fillStyle = "#ffb23f";
        ctx.fill(flame);
        spot(ctx, "#ff5d3a", 0, top + 0.6 * length, 1.5, 2.2);
      },
    },
  ],
  [
    "umbraward",
    {
      chest({ ctx, top, length, accent }) {
        for (const r of [3.8, 1.8]) strokeRound(ctx, ellipsePath(0, top + 0.44 * length, r, r), accent, 1.1);
      },
    },
  ],
  [
    "nightrelay",
    {
      around(torso) {
        // The straps end within the belt, which spans from 1.5 above the waistband line to 0.2
        // below it. Painted second, the belt hides their ends.
        crossedStraps(torso, 1.5, 1.2, torso.waistY - 0.5);
        belt(torso, mixColor(torso.pal.top, INK, 0.3), 1.5, 1.7);
      },
    },
  ],
  [
    "starling",
    { chest: ({ ctx, top, length }) => fillStar(ctx, "#ffffff", 0, top + 0.44 * length, 3.4, 1.5) },
  ],
  [
    "crystalcreature",
    {
      around({ ctx, top, length, shoulder }) {
        // The pale wedge and the crease share this point, so the crease bends just at the wedge's
        // tip.
        const middle: Point = [0, top + 0.6 * length];
        fillPolygon(ctx, "rgba(255,255,255,0.55)", [-3, top + 1], middle, [3, top + 1]);
        strokeLine(ctx, "rgba(255,255,255,0.6)", 0.6, [-shoulder, top + 0.5 * length], middle, [
          shoulder,
          top + 0.4 * length,
        ]);
      },
    },
  ],
  [
    "forestspirit",
    {
      around({ ctx, pal, top }) {
        const leaf = mixColor(pal.light, "#c8f59a", 0.4);
        // The tilt takes the sign of the side, so the two leaves mirror each other. The upright
        // leaf comes last and lies over the place between them.
        for (const side of SIDES) spot(ctx, leaf, 3 * side, top + 2.2, 3.6, 1.8, 0.5 * side);
        spot(ctx, leaf, 0, top + 3.4, 2.2, 3.2);
      },
    },
  ],
]);

/**
 * One suit for the whole family. Its band is placed from the hip line, from 3 to 1.6 above it, and
 * not from the waistband.
 */
const SPACE_SUIT: Marks = {
  around: ({ ctx, pal, hipY }) => fillBox(ctx, pal.trim, -20, hipY - 3, 40, 1.4),
  chest({ ctx, top, length, accent }) {
    const y = top + 0.45 * length;
    spot(ctx, accent, 0, y, 2.4);
    // Wider but flatter than the disc of radius 2.4, the tilted ring passes over it and sticks out
    // on both sides.
    strokeRound(ctx, ellipsePath(0, y, 4, 1.2, -0.3), "#ffffff", 0.7);
  },
};

/** On tee and suit torsos; `waistY` is the line of the waistband. */
export function drawCostumeDetail(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  waistY: number,
  back: boolean,
): void {
  // The family is asked first, so an alien gets the suit even if its id has a costume of its own.
  // Any other id without an entry stays plain.
  const marks = rig.family === "ALIENS" ? SPACE_SUIT : COSTUMES.get(rig.id);
  drawMarks(marks, torsoFrame(ctx, rig, pal, waistY, back));
}

// ---------------------------------------------------------------- belly and bird torsos

/** A stripe that tapers from each side of the body inward. */
function sideStripes(
  ctx: CanvasRenderingContext2D,
  color: string,
  y: number,
  from: number,
  to: number,
  height: number,
) {
  // Each stripe is a triangle with its upright base at `from` and its tip at `to`, a little above
  // half its height. `from` must be the outer value for it to taper inward.
  for (const side of SIDES) {
    fillPolygon(ctx, color, [from * side, y], [to * side, y + 0.45 * height], [from * side, y + height]);
  }
}

const drawBellyPlates: MarkPainter = ({ ctx, pal, top, length }) => {
  const color = withAlpha(inkFor(pal.belly), 0.45);
  for (const down of [0.4, 0.6, 0.8]) {
    const y = top + down * length;
    // The control point lies 1 below the ends, so the curve sags by 0.5 in the middle.
    strokeRound(ctx, quadCurvePath(-4.5, y, 0.6, y + 1, 5.5, y), color, 0.8);
  }
};

const drawSpots: MarkPainter = ({ ctx, rig, pal, top, hipY }) => {
  // The id alone is not enough: an animal listed with this painter gets spots only if its species
  // says so.
  if (rig.sp.markings !== "spots") return;
  const color = withAlpha(mixColor(pal.base, INK, 0.3), 0.55);
  spot(ctx, color, -6, top + 3, 1.3);
  spot(ctx, color, 6.5, top + 5, 1.1);
  spot(ctx, color, -7, hipY - 3, 1);
};

const drawShortStripes: MarkPainter = ({ ctx, pal, top }) => {
  const color = withAlpha(mixColor(pal.base, INK, 0.55), 0.6);
  // 3 and 7 are units below the shoulder line, not shares of the length as in most painters here,
  // so the stripes stay 4 apart on any torso.
  for (const down of [3, 7]) sideStripes(ctx, color, top + down, 9, 5.5, 1.8);
};

/**
 * By rig id, like `COSTUMES`; animals with the same marks share one painter. An id that is not
 * listed gets no marks.
 */
const MARKINGS: ReadonlyMap<string, Marks> = new Map<string, Marks>([
  [
    "tiger",
    {
      around({ ctx, pal, top, length }) {
        const color = mixColor(pal.base, INK, 0.55);
        // The first row is 2.5 below the shoulder line and the others follow at 0.28 of the
        // length. On a length of 20 they start at 2.5, 8.1 and 13.7.
        for (let n = 0; n < 3; n++) sideStripes(ctx, color, top + 2.5 + 0.28 * n * length, 10, 4.8, 2.6);
      },
    },
  ],
  [
    "turtle",
    {
      chest({ ctx, rig, pal, top, hipY, length }) {
        const shell = mixColor(pal.light, "#fff3b0", 0.35);
        // Centred at 0.55 with a half height of 0.52, the shell spans 0.03 to 1.07 of the length,
        // slightly past the hip line. On a length of 20 it ends 1.4 below that line, so the
        // upright seam, which ends 1 below, stays on it.
        spot(ctx, shell, 0, top + 0.55 * length, 0.36 * rig.hipW, 0.52 * length);
        const seam = withAlpha(inkFor(pal.light), 0.5);
        for (const down of [0.35, 0.62, 0.88]) {
          strokeLine(ctx, seam, 0.8, [-5, top + down * length], [5, top + down * length]);
        }
        strokeLine(ctx, seam, 0.8, [0, top + 0.5], [0, hipY + 1]);
      },
    },
  ],
  [
    "crab",
    {
      chest: ({ ctx, pal, top, length }) =>
        spot(ctx, withAlpha(pal.light, 0.65), 0, top + 0.55 * length, 5, 0.35 * length),
    },
  ],
  ["dinosaur", { chest: drawBellyPlates }],
  ["dragonling", { chest: drawBellyPlates }],
  ["trex", { chest: drawBellyPlates }],
  ["gecko", { around: drawSpots }],
  ["frog", { around: drawSpots }],
  ["axolotl", { around: drawSpots }],
  ["fox", { around: drawSpots }],
  ["cat", { around: drawShortStripes }],
  ["redpanda", { around: drawShortStripes }],
  [
    "owl",
    {
      chest({ ctx, pal, top, length }) {
        const color = withAlpha(inkFor(pal.belly), 0.5);
        // Pairs of x and a share of the length: two feathers above, three below, the middle one of
        // these slightly higher. Each is a small V, 2.4 wide and 1 deep.
        for (const [x, down] of [
          [-2.5, 0.45],
          [2.5, 0.45],
          [0, 0.7],
          [-4, 0.72],
          [4, 0.72],
        ]) {
          const y = top + down * length;
          strokeLine(ctx, color, 0.8, [x - 1.2, y], [x, y + 1], [x + 1.2, y]);
        }
      },
    },
  ],
]);

/** On belly and bird torsos. */
export function drawBodyMarkings(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  back: boolean,
): void {
  // These torsos are given the hip line as their waistband, since the frame needs one. No painter
  // in `MARKINGS` reads `waistY`; one that did would get the hip line.
  drawMarks(MARKINGS.get(rig.id), torsoFrame(ctx, rig, pal, rig.hipY, back));
}
