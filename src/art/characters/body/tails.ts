/** What hangs behind the body: tails, capes, shells, fans and wings. */
import {
  CREAM,
  ellipsePath,
  fillInked,
  highlightTone,
  INK,
  inkFor,
  mixColor,
  type Point,
  polylinePath,
  quadCurvePath,
  shadedFill,
  shadowTone,
  smoothClosedPath,
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { UNICORN_HAIR } from "../palette";
import { shadedEllipse, shadedShape, spot } from "../shapes";
import type { CharacterPalette, SpeciesRig } from "../types";

/** Where the tail's root sits, from the ground point. */
export function tailAnchor(rig: SpeciesRig): Point {
  // The root is tucked 2.5 units inside the wider of waist and hip, so the body can hide where the
  // tail begins. A waist of 16, a hip of 20 and hipY -8 give (-7.5, -11); negative y is up.
  return [-(Math.max(rig.waistW, rig.hipW) / 2) + 2.5, rig.hipY - 3];
}

/**
 * Keep this in step with drawBackPiece: a rig that paints something there but is not named here
 * would be reported as having no back piece.
 */
export function hasBackPiece(rig: SpeciesRig): boolean {
  return rig.cape || rig.id === "turtle" || rig.id === "peacock";
}

// ---------------------------------------------------------------- tails

function drawBrush(ctx: CanvasRenderingContext2D, { id, tail }: SpeciesRig, pal: CharacterPalette): void {
  // The root is the origin. The outline starts slightly to its right, at x 1.5, so the tail
  // overlaps the body instead of just touching it, then swings out to -14 and up to -21.
  const outline: Point[] = [
    [1.5, 1.5],
    [-6, 2],
    [-13, -5],
    [-14, -15],
    [-8, -21],
    [-4.5, -14],
    [-3.5, -6],
    [1.5, -2.5],
  ];
  shadedShape(ctx, outline, 1, {
    fill: pal.base,
    line: 1.6,
    inside(clipped) {
      // Both bushy kinds share the outline and differ here: a fluffy tail gets one pale tip and
      // leaves, a ringed one goes on to the bands.
      if (tail === "fluffy") {
        spot(clipped, id === "dog" ? pal.light : CREAM, -10, -17.5, 5.5, 5, 0.3);
        return;
      }
      const ring = mixColor(pal.base, INK, id === "raccoon" ? 0.55 : 0.4);
      // The three bands step up and outward along the brush, at (-8, -2), (-9.8, -7.8) and (-11.6,
      // -13.6). Their half length of 9 is more than the tail's width needs, so they cross it from
      // edge to edge and depend on the clipping.
      for (let k = 0; k < 3; k++) spot(clipped, ring, -8 - 1.8 * k, -2 - 5.8 * k, 9, 1.7, 0.55);
    },
  });
}

function drawThinTail(ctx: CanvasRenderingContext2D, { id, tail }: SpeciesRig, base: string): void {
  const line = new Path2D();
  line.moveTo(1, 0);
  if (tail === "curl") {
    line.bezierCurveTo(-10, 2, -14, -10, -8, -16);
    line.bezierCurveTo(-3, -20, 1, -15, -3, -12);
  } else {
    line.bezierCurveTo(-8, 2, -6, -9, -12, -13);
    line.quadraticCurveTo(-15, -15, -13, -18);
  }
  const width = id === "otter" ? 4.2 : 2.9;
  // The outline is the same curve stroked wider underneath. The difference in width, halved, is
  // the visible line: 0.95 for 4.8 over 2.9, and 1 for the otter's 6.2 over 4.2. Change both
  // widths together.
  strokeRound(ctx, line, inkFor(base), id === "otter" ? 6.2 : 4.8);
  strokeRound(ctx, line, base, width);
  ctx.save();
  // The highlight is the same curve again, shifted up and left. The shift has to be undone before
  // the tiger's stripes, which must lie exactly on the tail.
  ctx.translate(-0.4, -0.5);
  strokeRound(ctx, line, withAlpha(highlightTone(base), 0.5), 0.8);
  ctx.restore();
  if (id !== "tiger") return;
  // Two dashes of the same line: stripes right across the tail.
  ctx.save();
  // Read along the line: an empty dash, a gap of 7, a stripe from 7 to 8.4, a gap of 5, a stripe
  // from 13.4 to 14.8, then a gap long enough to outlast the tail. The pattern starts with a dash
  // by rule, hence the zero.
  ctx.setLineDash([0, 7, 1.4, 5, 1.4, 100]);
  // The flat cap matters: round caps would lengthen the stripes and turn the zero-length dash into
  // a dot at the root.
  strokeRound(ctx, line, mixColor(base, INK, 0.6), width, "butt");
  ctx.restore();
}

function drawFinTail(ctx: CanvasRenderingContext2D, id: string, { base, light }: CharacterPalette): void {
  // The point at (-12, -4) lies further in than its neighbours at -14 and -15, which notches the
  // fin into an upper and a lower lobe.
  const outline: Point[] = [
    [1.5, -1.5],
    [-7, -3],
    [-14, -12],
    [-12, -4],
    [-15, 3],
    [-7, 1.5],
    [1.5, 2],
  ];
  const fill = id === "axolotl" ? mixColor(base, light, 0.3) : base;
  shadedShape(ctx, outline, 0.7, { fill, gloss: 0.5, line: 1.5 });
}

function drawSquirrelTail(ctx: CanvasRenderingContext2D, { base, light }: CharacterPalette): void {
  const outline = new Path2D();
  // Overlapping circles climb from the root and curl back toward the body at the top. They grow to
  // 7 at the widest part and shrink to 3.6 at the tip.
  for (const [x, y, r] of [
    [-2, -1, 5],
    [-8, -3, 6],
    [-13, -9, 6.5],
    [-15, -17, 7],
    [-13, -25, 6.5],
    [-7, -30, 6],
    [-1, -29, 4.8],
    [1, -24, 3.6],
  ]) {
    outline.addPath(ellipsePath(x, y, r, r));
  }
  // The box is worked out by hand from the circles: the left edge is -15 - 7 = -22, the top -30 -
  // 6 = -36 and the bottom -1 + 5 = 4. Moving or resizing a circle means updating it. The union
  // flag is set here as on the cloud torso, the other outline built from overlapping circles.
  shadedFill(ctx, outline, {
    box: { x: -22, y: -36, w: 26, h: 40 },
    fill: base,
    union: true,
    line: 1.6,
    inside(clipped) {
      spot(clipped, withAlpha(light, 0.8), -13, -18, 3.2, 9, 0.15);
      const fur = withAlpha(shadowTone(base, 1.6), 0.6);
      for (const [x, y] of [
        [-6, -6],
        [-12, -12],
        [-10, -26],
        [-4, -32],
      ]) {
        // Short arcs 3 units long, one from each listed point, suggest tufts without touching the
        // outline's shape.
        strokeRound(clipped, quadCurvePath(x, y, x + 2, y - 1, x + 3, y + 1.5), fur, 0.9);
      }
    },
  });
}

function drawLizardTail(
  ctx: CanvasRenderingContext2D,
  isDragon: boolean,
  { base, light }: CharacterPalette,
): void {
  const outline: Point[] = [
    [2, -4],
    [-8, -3.5],
    [-17, 1.5],
    [-20, 4.5],
    [-15, 5],
    [-6, 4.5],
    [2, 4],
  ];
  shadedShape(ctx, outline, 0.8, { fill: base, line: 1.6 });
  for (let k = 0; k < 3; k++) {
    // The spikes follow the tail's falling upper edge: bases at (-4, -3.2), (-9, -1.6) and (-14,
    // 0). They are painted after the tail, so their lower corners rest on it.
    const x = -4 - 5 * k;
    const y = -3.2 + 1.6 * k;
    const spike: Point[] = [
      [x + 2, y],
      [x - 0.5, y - 3.4],
      [x - 2, y + 0.4],
    ];
    fillInked(ctx, polylinePath(spike, true), isDragon ? light : mixColor(base, light, 0.5));
  }
  // A dinosaur's tail is finished here. The dragon adds a spade whose inner corner at (-19, 4)
  // overlaps the tail's tip at -20, which hides the join.
  if (!isDragon) return;
  const spade: Point[] = [
    [-19, 4],
    [-23, -1],
    [-25, 5.5],
    [-21, 9],
  ];
  shadedShape(ctx, spade, 0.5, { fill: light, line: 1.2 });
}

function drawRainbowTail(ctx: CanvasRenderingContext2D): void {
  // One band is made for each hair colour, and its index fans it out. Band 0 runs from (1, -1) to
  // (-14, -18), band 2 from (1, 1) to (-12, -12), so the bands are close at the root and spread at
  // the end.
  const bands = UNICORN_HAIR.map((_, k) => {
    const band = new Path2D();
    band.moveTo(1, -1 + k);
    band.bezierCurveTo(-8, -2 + 2 * k, -8 - 2 * k, -12 + k, -14 + k, -18 + 3 * k);
    return band;
  });
  // One outline round all of them: between the bands it would leave no room for their colours.
  for (const [k, color] of UNICORN_HAIR.entries()) strokeRound(ctx, bands[k], inkFor(color), 4.2);
  // The colours need a second pass after all the ink. Inking and colouring band by band would let
  // the ink of one band cover the colour of the one before. The widths leave 0.8 of ink on both
  // sides.
  for (const [k, color] of UNICORN_HAIR.entries()) strokeRound(ctx, bands[k], color, 2.6);
}

/**
 * The length of the list sets the number of feathers and its order runs from the lowest feather to
 * the steepest, which is painted last and lies on top.
 */
function featherColors(id: string, { base, light }: CharacterPalette): string[] {
  if (id === "parrot") return ["#3fa7ff", "#ffd23f", base];
  if (id === "toucan") return [mixColor(base, INK, 0.5), base, mixColor(base, INK, 0.3)];
  return [base, light, base];
}

function drawTailFeathers(ctx: CanvasRenderingContext2D, id: string, pal: CharacterPalette): void {
  featherColors(id, pal).forEach((fill, k) => {
    ctx.save();
    // The feather is drawn pointing straight up, so a quarter turn is added to make the first part
    // a direction measured from +x. The three point at -2.5, -2.15 and -1.8 radians: left and up,
    // then steeper toward upright.
    ctx.rotate(-2.5 + 0.35 * k + Math.PI / 2);
    shadedEllipse(ctx, 0, -8, 2.4, 8, { fill, line: 1.2 });
    ctx.restore();
  });
}

/**
 * Six points with strong smoothing make a round tuft, and its right side overlaps the body at x 1.
 */
const COTTON: readonly Point[] = [
  [1, 0],
  [-1, 4.5],
  [-6, 4.5],
  [-8.5, 0],
  [-6.5, -4.5],
  [-1.5, -4.5],
];

const STUB: readonly Point[] = [
  [1, -2],
  [-5, 0],
  [1, 2.5],
];

/** From the tail's root toward -x and up. */
export function drawTail(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  const { id } = rig;
  // Kinds that share a painter are told apart inside it, through rig.tail or the dragon flag.
  // There is no default, so a tail value not listed paints nothing.
  switch (rig.tail) {
    case "fluffy":
    case "ringed":
      return drawBrush(ctx, rig, pal);
    case "puff":
      return shadedShape(ctx, COTTON, 1.2, { fill: CREAM, line: 1.4 });
    case "thin":
    case "curl":
      return drawThinTail(ctx, rig, pal.base);
    case "fin":
      return drawFinTail(ctx, id, pal);
    case "squirrel":
      return drawSquirrelTail(ctx, pal);
    case "dino":
    case "dragon":
      return drawLizardTail(ctx, rig.tail === "dragon", pal);
    case "rainbow":
      return drawRainbowTail(ctx);
    case "feathers":
      return drawTailFeathers(ctx, id, pal);
    case "stub":
      return shadedShape(ctx, STUB, 0.6, { fill: pal.base, line: 1.3 });
  }
}

// ---------------------------------------------------------------- back pieces

function drawCape(ctx: CanvasRenderingContext2D, rig: SpeciesRig, { base, light }: CharacterPalette): void {
  const { id, shoulderY: top, hipY } = rig;
  const side = rig.shoulderW / 2;
  const color = id === "emberheart" ? mixColor(light, "#ff5d3a", 0.55) : mixColor(light, base, 0.35);
  // The right half repeats the left with x negated and the points in reverse order. A change to
  // one curve needs the same change in its partner, or the cape turns lopsided.
  const cloth = new Path2D();
  cloth.moveTo(4 - side, top);
  cloth.quadraticCurveTo(0.4 - side, top + 0.4, -side - 0.4, top + 5);
  cloth.bezierCurveTo(-side - 4, hipY - 2, -side - 7, 4, -side - 6, 5);
  // The control points at 2.5 lie above the ends at 5 and 4.5, so the hem bows upward in two
  // scallops.
  cloth.quadraticCurveTo(-side / 2, 2.5, 0, 4.5);
  cloth.quadraticCurveTo(side / 2, 2.5, side + 6, 5);
  cloth.bezierCurveTo(side + 7, 4, side + 4, hipY - 2, side + 0.4, top + 5);
  cloth.quadraticCurveTo(side - 0.4, top + 0.4, side - 4, top);
  cloth.closePath();
  // The box ends at the hem's y of 5, which is why the height is 5 - top: a shoulder at -20 gives
  // 25. Its 7 extra units on both sides take in the flare of the side curves.
  shadedFill(ctx, cloth, {
    box: { x: -side - 7, y: top, w: 2 * side + 14, h: 5 - top },
    fill: color,
    line: 1.6,
    inside(clipped) {
      const fold = shadowTone(color, 1.6);
      const folds = new Path2D();
      // The factor of -1 or 1 mirrors a single fold, running outward from hip height to just above
      // the hem.
      for (const out of [-1, 1]) {
        folds.moveTo(out * (side + 2), hipY);
        folds.lineTo(out * (side + 4), 4);
      }
      strokeRound(clipped, folds, withAlpha(fold, 0.7), 1);
    },
  });
}

function drawShell(ctx: CanvasRenderingContext2D, rig: SpeciesRig, { base, light }: CharacterPalette): void {
  const { shoulderY, hipY, hipW } = rig;
  const y = (shoulderY + hipY) / 2 - 1;
  // The radii go 5 units past the hip and 6 past half the torso's length, so a rim of shell shows
  // around a body painted over it.
  shadedEllipse(ctx, 0, y, hipW / 2 + 5, (hipY - shoulderY) / 2 + 6, {
    fill: mixColor(base, "#3b6d3f", 0.35),
    line: 1.8,
    inside(clipped) {
      const plates = new Path2D();
      // The plates form a honeycomb: one in the middle, two at 7.4 above and below, and four in
      // side columns shifted by half that, 3.7.
      for (const [x, down] of [
        [0, 0],
        [0, -7.4],
        [0, 7.4],
        [-6.4, -3.7],
        [6.4, -3.7],
        [-6.4, 3.7],
        [6.4, 3.7],
      ]) {
        // Corner 0 points to the right, so the plates have flat tops. They are about 5.5 high in a
        // spacing of 7.4, which leaves almost 2 units between them before the line is drawn.
        const corners = Array.from({ length: 6 }, (_, k): Point => {
          const angle = (k * Math.PI) / 3;
          return [x + 3.6 * Math.cos(angle), y + down + 3.2 * Math.sin(angle)];
        });
        plates.addPath(polylinePath(corners, true));
      }
      strokeRound(clipped, plates, withAlpha(light, 0.85), 1.3);
    },
  });
}

/**
 * The feather's root is the origin and it points straight up for 30 units, so that turning the
 * frame swings it about its root.
 */
const FAN_FEATHER: readonly Point[] = [
  [0, 0],
  [4.5, -14],
  [3.5, -26],
  [0, -30],
  [-3.5, -26],
  [-4.5, -14],
];

function drawFan(ctx: CanvasRenderingContext2D, { hipY }: SpeciesRig, { base }: CharacterPalette): void {
  // From both ends toward the middle, so that the two halves mirror each other.
  for (const k of [0, 10, 1, 9, 2, 8, 3, 7, 4, 6, 5]) {
    ctx.save();
    ctx.translate(0, hipY - 4);
    // The quarter turn again converts a direction into a turn of an upright feather. k = 0 points
    // left and slightly up, k = 5 straight up and k = 10 right and slightly up, with 16.2 degrees
    // between neighbours.
    ctx.rotate(Math.PI * (1.05 + 0.09 * k) + Math.PI / 2);
    shadedShape(ctx, FAN_FEATHER, 0.9, {
      fill: k % 2 === 1 ? mixColor(base, "#1fb89e", 0.35) : base,
      line: 1.2,
      inside(clipped) {
        // The eye is built from large to small, since a later spot covers the middle of the
        // earlier one. Its centre at -23 is measured along the feather, so it turns with it.
        spot(clipped, "#ffd65a", 0, -23, 2.8, 3.4);
        spot(clipped, "#1a8f9e", 0, -23, 1.8, 2.3);
        spot(clipped, "#2a1f5c", 0, -22.6, 0.9, 1.2);
      },
    });
    ctx.restore();
  }
  // The rump, over the roots of the feathers.
  shadedEllipse(ctx, 0, hipY - 3, 5.5, 4.5, { fill: base, line: 1.2 });
}

/** The cape, the turtle's shell or the peacock's fan; the origin is the ground point. */
export function drawBackPiece(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  // These are separate tests, not alternatives: a turtle with a cape would get both, with the
  // shell over the cloth.
  if (rig.cape) drawCape(ctx, rig, pal);
  if (rig.id === "turtle") drawShell(ctx, rig, pal);
  if (rig.id === "peacock") drawFan(ctx, rig, pal);
}

// ---------------------------------------------------------------- wings

interface InsectWing {
  /**
   * Both outlines are control points for a smooth curve with the root near the origin. The lower
   * part is painted first, so the upper one overlaps it.
   */
  upper: readonly Point[];
  lower: readonly Point[];
  /** Where the two veins end. */
  veins: readonly Point[];
  sparkles: readonly Point[];
}

const FAIRY_WING: InsectWing = {
  upper: [
    [0, 0],
    [7, -14],
    [17, -17],
    [19, -9],
    [9, -1],
  ],
  lower: [
    [0, 1],
    [11, 2],
    [14, 8],
    [7, 10],
  ],
  veins: [
    [15, -13],
    [11, 6],
  ],
  sparkles: [
    [12, -11],
    [15, -8],
    [9, 5],
  ],
};

/**
 * Built like the fairy's wing but shorter, reaching x 12 where that one reaches 19.
 */
const BEE_WING: InsectWing = {
  upper: [
    [0, 0],
    [6, -9],
    [12, -9],
    [11, -3],
    [5, 0],
  ],
  lower: [
    [0, 1],
    [8, 2],
    [7, 6],
    [2, 5],
  ],
  veins: [
    [10, -7],
    [6, 4],
  ],
  sparkles: [[8, -6]],
};

function drawInsectWing(
  ctx: CanvasRenderingContext2D,
  { upper, lower, veins, sparkles }: InsectWing,
  { base, light }: CharacterPalette,
): void {
  for (const outline of [lower, upper]) {
    const path = smoothClosedPath(outline, 0.9);
    // The fill is translucent, so whatever lies behind shows through, and the place where the two
    // parts overlap looks denser.
    ctx.fillStyle = withAlpha(mixColor(light, "#dff8ff", 0.5), 0.62);
    ctx.fill(path);
    strokeRound(ctx, path, "rgba(255,255,255,0.95)", 1.2);
  }
  // A vein's index is also the height of its start: the first leaves from y 0, the root of the
  // upper part, and the second from y 1, the root of the lower. The list must therefore name the
  // upper vein first.
  veins.forEach((end, k) => {
    strokeRound(ctx, polylinePath([[1, k], end]), withAlpha(base, 0.45), 0.7);
  });
  for (const [x, y] of sparkles) spot(ctx, "#ffffff", x, y, 0.8);
}

function drawBatWing(ctx: CanvasRenderingContext2D, { base, light }: CharacterPalette): void {
  const skin = new Path2D();
  skin.moveTo(0, 0);
  skin.lineTo(8, -14);
  skin.lineTo(17, -12);
  // The three curves sag inward between the finger tips and give the scalloped edge. The box below
  // follows these points, from y -14 to 2 and out to 17.
  skin.quadraticCurveTo(15, -8, 16, -4);
  skin.quadraticCurveTo(12, -5, 11, -1);
  skin.quadraticCurveTo(7, -3, 4, 2);
  skin.closePath();
  shadedFill(ctx, skin, {
    box: { x: 0, y: -14, w: 17, h: 16 },
    fill: mixColor(base, light, 0.25),
    line: 1.4,
  });
  // The bones fan out from the wing's highest corner at (8, -14) and end on the corners of the
  // scallops, (11, -1) and (16, -4). Moving a corner of the skin means moving its bone too.
  const bones = new Path2D();
  bones.moveTo(1, 0);
  bones.lineTo(8, -14);
  bones.lineTo(11, -1);
  bones.moveTo(8, -14);
  bones.lineTo(16, -4);
  strokeRound(ctx, bones, inkFor(base), 1);
}

function drawKiteWing(ctx: CanvasRenderingContext2D, { base, light }: CharacterPalette): void {
  const root: Point = [0, -2];
  const top: Point = [10, -15];
  const tip: Point = [18, -6];
  const bottom: Point = [8, 4];
  // This point is exactly halfway between top and bottom, so the seam between them is straight.
  // Painting two opposite panels in the base colour leaves the other two light.
  const middle: Point = [9, -5.5];
  shadedFill(ctx, polylinePath([root, top, tip, bottom], true), {
    box: { x: 0, y: -15, w: 18, h: 19 },
    fill: light,
    line: 1.4,
    inside(clipped) {
      clipped.fillStyle = base;
      clipped.fill(polylinePath([top, tip, middle], true));
      clipped.fill(polylinePath([root, bottom, middle], true));
    },
  });
}

/** One wing, from its root toward +x and up. */
export function drawWing(ctx: CanvasRenderingContext2D, { wings }: SpeciesRig, pal: CharacterPalette): void {
  // A rig whose wings value matches no case paints nothing. The wing is drawn for one side alone,
  // so the caller has to mirror the frame for the other.
  switch (wings) {
    case "fairy":
      return drawInsectWing(ctx, FAIRY_WING, pal);
    case "bee":
      return drawInsectWing(ctx, BEE_WING, pal);
    case "bat":
      return drawBatWing(ctx, pal);
    case "kite":
      return drawKiteWing(ctx, pal);
  }
}
