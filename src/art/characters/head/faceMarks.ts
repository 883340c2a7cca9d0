/** What tells animal faces apart under the eyes: masks, patches, stripes and muzzles; and robots' screens. */
import {
  CREAM,
  ellipsePath,
  fillInked,
  INK,
  inkFor,
  mixColor,
  polylinePath,
  quadCurvePath,
  roundBoxPath,
  starPath,
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { SIDES, spot, spotPair } from "../shapes";
import {
  bySpecies,
  cheekStripes,
  crownStripes,
  eyeSpots,
  type HeadFrame,
  type HeadPainter,
} from "./headFrame";

const BLUSH = "#ff8fb1";
const STAR = "#fff4a8";

function foreheadStar({ ctx, ry }: HeadFrame): void {
  ctx.fillStyle = STAR;
  ctx.fill(starPath(0, -0.55 * ry, 2.6, 1.1, 4));
}

/** The far cheek of the mask shrinks as the head turns. */
function foxMask({ ctx, rx, ry, eyeY, turned }: HeadFrame): void {
  const chin = ry + 2;
  // One unit past the head's half width, so that the mask reaches the outline, which cuts it off.
  const left = -rx - 1;
  ctx.fillStyle = CREAM;
  ctx.beginPath();
  ctx.moveTo(left, eyeY - 1);
  ctx.quadraticCurveTo(-3, eyeY + 1, 0, eyeY + 3);
  ctx.quadraticCurveTo(3, eyeY + 1, rx + 1, eyeY - 1);
  ctx.lineTo(rx, chin);
  // The corner of the far cheek moves in with the turn: at 0 it is at -rx, at 1 it is at -0.1 *
  // rx.
  ctx.lineTo(-rx + 0.9 * rx * turned, chin);
  // Facing front, the fill closes the left side with a straight line. Once the head turns, this
  // curve hollows that side out so the cheek narrows.
  if (turned > 0) {
    ctx.quadraticCurveTo(-rx + 0.15 * rx * turned, chin - (0.25 * ry + 2) * turned, left, eyeY - 1);
  }
  ctx.fill();
}

/** Its far end tapers, which shows when the head turns. */
function banditMask({ ctx, rx, eyeY, eyeGap, eyeGround }: HeadFrame): void {
  ctx.fillStyle = eyeGround;
  ctx.beginPath();
  // The path runs along the upper edge to the right and back along the lower one, dipping at the
  // nose to join both halves in one shape.
  ctx.moveTo(-rx - 1, eyeY - 2.5);
  ctx.quadraticCurveTo(-eyeGap, eyeY - 6, -1.5, eyeY - 2.4);
  ctx.quadraticCurveTo(0, eyeY - 1.2, 1.5, eyeY - 2.4);
  ctx.quadraticCurveTo(eyeGap, eyeY - 6, rx + 1, eyeY - 2.5);
  ctx.lineTo(rx + 1, eyeY + 4);
  ctx.quadraticCurveTo(eyeGap, eyeY + 6, 1.8, eyeY + 3.4);
  ctx.quadraticCurveTo(0, eyeY + 4.6, -1.8, eyeY + 3.4);
  ctx.quadraticCurveTo(-eyeGap, eyeY + 6, -rx - 1, eyeY + 4);
  // The point lies at 1.5 times the half width, outside the head as seen from the front.
  ctx.quadraticCurveTo(-1.3 * rx, eyeY + 3.5, -1.5 * rx, eyeY);
  ctx.fill();
}

function tearMarks({ ctx, ry, eyeY, eyeGap, pal }: HeadFrame): void {
  ctx.fillStyle = mixColor(pal.base, INK, 0.45);
  // The factor side mirrors one mark. Each starts 1.5 wide under the eye and widens to 2.3 at the
  // chin.
  for (const side of SIDES) {
    ctx.beginPath();
    ctx.moveTo(side * (eyeGap - 1.5), eyeY + 3);
    ctx.quadraticCurveTo(side * (eyeGap + 1), eyeY + 7, side * (eyeGap - 0.5), ry);
    ctx.lineTo(side * (eyeGap - 2.8), ry);
    ctx.quadraticCurveTo(side * (eyeGap - 1.5), eyeY + 7, side * (eyeGap - 3), eyeY + 3);
    ctx.fill();
  }
}

/** A paler lower half that follows a curve under the eyes. */
function bellyFace({ ctx, rx, ry, eyeY, pal }: HeadFrame): void {
  ctx.fillStyle = pal.belly;
  ctx.beginPath();
  // The sides and the bottom go past the head, and the outline cuts them. The control point at
  // eyeY + 1 lifts the middle of the edge to eyeY + 2.
  ctx.moveTo(-rx - 2, eyeY + 3);
  ctx.quadraticCurveTo(0, eyeY + 1, rx + 2, eyeY + 3);
  ctx.lineTo(rx + 2, ry + 3);
  ctx.lineTo(-rx - 2, ry + 3);
  ctx.fill();
}

function gills({ ctx, rx, eyeY, pal }: HeadFrame): void {
  // All slits are gathered in one path, so that a single stroke draws them in the same shade.
  ctx.beginPath();
  for (const side of SIDES) {
    for (const inward of [0, 1.6, 3.2]) {
      // Three slits a side, 1.6 apart and counted inward from the edge of the head.
      ctx.moveTo(side * (rx - 2.2 - inward), eyeY + 1);
      ctx.lineTo(side * (rx - 2.8 - inward), eyeY + 5);
    }
  }
  ctx.strokeStyle = withAlpha(inkFor(pal.base), 0.6);
  ctx.lineWidth = 0.9;
  ctx.stroke();
}

function facets({ ctx, rx, ry }: HeadFrame): void {
  const top = [0, -1.1 * ry] as const;
  const middle = [-0.3 * rx, -0.1 * ry] as const;
  const left = [-0.86 * rx, -0.42 * ry] as const;
  ctx.fillStyle = withAlpha(CREAM, 0.22);
  ctx.fill(polylinePath([top, middle, left], true));
  const edges = polylinePath([top, middle, [0, ry]]);
  // Both lines pass through the same middle point. Joined in one path they are stroked together,
  // so the see-through colour does not double where they meet.
  edges.addPath(polylinePath([left, middle, [0.92 * rx, 0.36 * ry]]));
  strokeRound(ctx, edges, withAlpha(CREAM, 0.6), 0.8);
}

const pondSpots: HeadPainter = ({ ctx, rx, ry, rig, pal }) => {
  const shelled = rig.id === "turtle";
  // A turtle has spots in any case, in its light colour; the others need the "spots" marking and
  // get a darker shade of their base.
  if (!shelled && rig.sp.markings !== "spots") return;
  const color = withAlpha(shelled ? pal.light : mixColor(pal.base, INK, 0.3), 0.6);
  spot(ctx, color, -0.55 * rx, -0.5 * ry, 1.8);
  spot(ctx, color, 0.4 * rx, -0.62 * ry, 1.4);
  spot(ctx, color, 0.7 * rx, -0.1 * ry, 1.1);
  spot(ctx, color, -0.2 * rx, -0.75 * ry, 1);
};

const whiskerPads: HeadPainter = ({ ctx, eyeY, pal }) => {
  // Each pad is 4 in half width but only 2.6 from the middle, so the two overlap into one muzzle.
  // The dots have to follow, or the pads would hide them.
  spotPair(ctx, mixColor(pal.light, CREAM, 0.5), 2.6, eyeY + 6.2, 4, 3.2);
  const dot = withAlpha(INK, 0.5);
  spotPair(ctx, dot, 2.2, eyeY + 5.6, 0.35);
  spotPair(ctx, dot, 3.6, eyeY + 6.6, 0.35);
  spotPair(ctx, dot, 2.4, eyeY + 7.4, 0.35);
};

const starDots: HeadPainter = ({ ctx, rx, ry }) => {
  const color = withAlpha(CREAM, 0.8);
  spot(ctx, color, -0.6 * rx, -0.3 * ry, 0.8);
  spot(ctx, color, 0.5 * rx, -0.5 * ry, 0.6);
  spot(ctx, color, 0.7 * rx, 0.4 * ry, 0.7);
  spot(ctx, color, -0.3 * rx, 0.6 * ry, 0.5);
};

/** Masks, muzzles and patches, which belong to the face. */
const MARKINGS = bySpecies<HeadPainter>([
  ["fox", foxMask],
  [
    "magicfox",
    (head) => {
      // The mask goes first, so that the star stays on top.
      foxMask(head);
      foreheadStar(head);
    },
  ],
  ["cat spacecat", ({ ctx, eyeY }) => spotPair(ctx, CREAM, 2.2, eyeY + 6.2, 3.2, 2.6)],
  [
    "tiger",
    (head) => {
      const { ctx, eyeY, eyeGap } = head;
      spotPair(ctx, CREAM, 2.4, eyeY + 6.2, 3.6, 2.9);
      // The pale patches above the eyes; the spots before them form the muzzle.
      eyeSpots(head, withAlpha(CREAM, 0.9), eyeGap + 1, eyeY - 4.5, 2.2, 1.4);
    },
  ],
  [
    "dog",
    ({ ctx, eyeY, eyeGap, pal, view }) => {
      // One wide spot forms the muzzle, where the cats have an overlapping pair.
      spot(ctx, pal.light, 0, eyeY + 6.4, 7, 5);
      // Round the far eye.
      if (view !== "side")
        spot(ctx, withAlpha(mixColor(pal.base, INK, 0.3), 0.8), -eyeGap, eyeY - 0.5, 4.2, 4.6, 0.3);
    },
  ],
  ["bear", ({ ctx, eyeY, pal }) => spot(ctx, mixColor(pal.light, CREAM, 0.3), 0, eyeY + 6.2, 6.4, 4.8)],
  [
    "panda",
    (head) => {
      const { ctx, eyeY, eyeGap } = head;
      // The patches take the colour on record as the ground round the eyes. The muzzle follows, so
      // it lies on top where it meets them.
      eyeSpots(head, head.eyeGround, eyeGap, eyeY + 0.6, 4.4, 5.4, -0.5);
      spot(ctx, CREAM, 0, eyeY + 6.4, 5.5, 4);
    },
  ],
  [
    "redpanda",
    (head) => {
      const { ctx, eyeY, eyeGap } = head;
      spot(ctx, CREAM, 0, eyeY + 6.6, 8, 5.2);
      eyeSpots(head, CREAM, eyeGap, eyeY - 5.2, 2.5, 1.6);
      // Comes last, so that the marks run over the cream muzzle down to the chin.
      tearMarks(head);
    },
  ],
  [
    "raccoon",
    (head) => {
      const { ctx, eyeY, eyeGap } = head;
      // The mask has to come first: the muzzle's top, at eyeY + 3.4, reaches into the mask's lower
      // edge.
      banditMask(head);
      spot(ctx, CREAM, 0, eyeY + 7, 5, 3.6);
      eyeSpots(head, CREAM, eyeGap, eyeY - 6.5, 3, 1.4);
    },
  ],
  [
    "monkey",
    (head) => {
      const { ctx, eyeY, eyeGap, pal } = head;
      const face = mixColor(pal.light, "#ffe3c4", 0.45);
      // The eye patches and the muzzle share one colour, so they merge into a single face.
      eyeSpots(head, face, eyeGap - 0.5, eyeY, 5, 5.2);
      spot(ctx, face, 0, eyeY + 6.2, 8.5, 5.4);
    },
  ],
  [
    "gorilla",
    ({ ctx, rx, ry, eyeY, eyeGap, eyeGround: face }) => {
      // From large to small: the bare face, a paler muzzle on it, and then the darker brows across
      // its upper part.
      spot(ctx, face, 0, eyeY + 3.5, 0.72 * rx, 0.62 * ry);
      spot(ctx, mixColor(face, CREAM, 0.18), 0, eyeY + 7, 6.5, 4.2);
      spotPair(ctx, mixColor(face, INK, 0.3), eyeGap - 1.2, eyeY - 4, 5.4, 1.7, 0.12);
    },
  ],
  [
    "sloth",
    (head) => {
      const { ctx, rx, ry, eyeY, eyeGap, pal } = head;
      spot(ctx, mixColor(pal.light, "#fff0d8", 0.45), 0, eyeY + 2.5, 0.75 * rx, 0.62 * ry);
      // The dark patches lie partly on the pale face, so they come after it.
      eyeSpots(head, "#66525c", eyeGap + 0.5, eyeY + 1.2, 5, 2.6, 0.55);
    },
  ],
  ["koala", ({ ctx, eyeY }) => spot(ctx, withAlpha(CREAM, 0.5), 0, eyeY + 7, 6, 4)],
  ["lion", ({ ctx, eyeY }) => spotPair(ctx, CREAM, 2.4, eyeY + 6.2, 3.6, 2.9)],
  [
    "giraffe",
    ({ ctx, rx, eyeY, pal }) => spot(ctx, mixColor(pal.light, CREAM, 0.4), 0, eyeY + 8, 0.66 * rx, 5.4),
  ],
  [
    "zebra",
    ({ ctx, rx, eyeY, pal }) => spot(ctx, mixColor(pal.base, INK, 0.45), 0, eyeY + 8, 0.66 * rx, 5.4),
  ],
  ["pig", (head) => eyeSpots(head, withAlpha(BLUSH, 0.5), 0.66 * head.rx, head.eyeY + 4, 2.6, 1.6)],
  [
    "crocodile",
    ({ ctx, rx, eyeY, pal }) => spot(ctx, mixColor(pal.light, CREAM, 0.35), 0, eyeY + 9, 0.86 * rx, 5.2),
  ],
  ["mouse", ({ ctx, eyeY, pal }) => spotPair(ctx, mixColor(pal.light, CREAM, 0.6), 2, eyeY + 5.8, 2.8, 2.3)],
  [
    "hamster",
    (head) => {
      const { ctx, rx, eyeY, pal } = head;
      eyeSpots(head, mixColor(pal.light, CREAM, 0.5), 0.6 * rx, eyeY + 5.2, 5.2, 4.2);
      // The small muzzle follows the cheeks, which reach in towards the middle and would cover its
      // sides.
      spot(ctx, CREAM, 0, eyeY + 6.4, 3.6, 2.8);
    },
  ],
  [
    "hippo",
    (head) => {
      const { ctx, rx, eyeY, pal } = head;
      spot(ctx, mixColor(pal.base, pal.light, 0.5), 0, eyeY + 7.6, 0.84 * rx, 6.2);
      const lowerEdge = new Path2D();
      // Follows the same ellipse as the muzzle, but only from 27 to 153 degrees, which on a canvas
      // is the underside.
      lowerEdge.ellipse(0, eyeY + 7.6, 0.84 * rx, 6.2, 0, 0.15 * Math.PI, 0.85 * Math.PI);
      strokeRound(ctx, lowerEdge, withAlpha(inkFor(pal.base), 0.3), 0.9);
      eyeSpots(head, withAlpha(BLUSH, 0.45), 0.7 * rx, eyeY + 3.4, 2.4, 1.5);
    },
  ],
  [
    "capybara",
    ({ ctx, rx, eyeY, pal }) => spot(ctx, mixColor(pal.base, INK, 0.18), 0, eyeY + 7.5, 0.72 * rx, 6.2),
  ],
  ["otter seal", whiskerPads],
  ["bunny", ({ ctx, eyeY }) => spotPair(ctx, CREAM, 2.2, eyeY + 6, 3, 2.5)],
  [
    "magicalbunny",
    (head) => {
      // The same muzzle as the plain bunny's, with the star added.
      spotPair(head.ctx, CREAM, 2.2, head.eyeY + 6, 3, 2.5);
      foreheadStar(head);
    },
  ],
  [
    "squirrel",
    (head) => {
      const { ctx, eyeY, eyeGap, pal } = head;
      eyeSpots(head, withAlpha(pal.light, 0.8), eyeGap + 2, eyeY + 4.4, 3.6, 3);
      spotPair(ctx, CREAM, 2.2, eyeY + 6, 3, 2.5);
    },
  ],
  [
    "hedgehog",
    ({ ctx, rx, ry, eyeY, pal }) =>
      spot(ctx, mixColor(pal.light, "#ffe9cc", 0.5), 0, eyeY + 4, 0.9 * rx, 0.78 * ry),
  ],
  [
    "penguin",
    (head) => {
      const { ctx, rx, eyeY, eyeGap } = head;
      // The eye patches and the lower spot are both cream and overlap, so they read as one white
      // face.
      eyeSpots(head, CREAM, eyeGap - 0.3, eyeY + 0.5, 5.6, 6.2);
      spot(ctx, CREAM, 0, eyeY + 6, 0.72 * rx, 5.5);
    },
  ],
  [
    "toucan",
    (head) => {
      const { ctx, rx, eyeY, eyeGap } = head;
      spot(ctx, CREAM, 0, eyeY + 7, 0.8 * rx, 5.5);
      // The blue rings come after the cream spot, which would otherwise cover their lower ends.
      eyeSpots(head, "#5ec8ff", eyeGap, eyeY, 4.4, 4.8);
    },
  ],
  ["parrot", (head) => eyeSpots(head, CREAM, head.eyeGap, head.eyeY + 0.5, 4.6, 5.2)],
  ["owl", (head) => eyeSpots(head, mixColor(head.pal.light, CREAM, 0.45), head.eyeGap, head.eyeY, 6.4)],
  ["peacock", (head) => eyeSpots(head, CREAM, head.eyeGap + 1, head.eyeY - 0.5, 3.2, 1.6, -0.2)],
  ["flamingo", ({ ctx, rx, eyeY }) => spot(ctx, withAlpha(CREAM, 0.5), 0, eyeY + 4, 0.5 * rx, 3)],
  [
    "trex",
    ({ ctx, rx, ry, pal }) =>
      spot(ctx, withAlpha(mixColor(pal.light, CREAM, 0.45), 0.9), 0, 0.72 * ry, 0.72 * rx, 0.42 * ry),
  ],
  [
    "frog gecko axolotl turtle",
    ({ ctx, rx, ry, pal }) =>
      spot(ctx, withAlpha(mixColor(pal.light, CREAM, 0.5), 0.9), 0, 0.75 * ry, 0.8 * rx, 0.45 * ry),
  ],
  [
    "rhino",
    ({ ctx, rx, ry, eyeY, pal }) => {
      spot(ctx, mixColor(pal.base, pal.light, 0.45), 0, eyeY + 7.5, 0.8 * rx, 7);
      // The ends are at 0.3 of the half height above the centre and the control point at 0.45, so
      // the wrinkle bows up to 0.375.
      const wrinkle = quadCurvePath(-0.7 * rx, -0.3 * ry, 0, -0.45 * ry, 0.7 * rx, -0.3 * ry);
      strokeRound(ctx, wrinkle, withAlpha(inkFor(pal.base), 0.35), 0.8);
    },
  ],
  [
    "dinosaur dragonling",
    ({ ctx, rx, eyeY, pal }) => spot(ctx, mixColor(pal.light, CREAM, 0.3), 0, eyeY + 7.5, 0.8 * rx, 5.2),
  ],
  [
    "unicorn",
    ({ ctx, rx, eyeY, pal }) => spot(ctx, mixColor(pal.light, CREAM, 0.45), 0, eyeY + 8, 0.72 * rx, 5.6),
  ],
  ["crab", ({ ctx, rx, ry, pal }) => spot(ctx, withAlpha(pal.light, 0.6), 0, 0.55 * ry, 0.6 * rx, 0.4 * ry)],
  [
    "moonie",
    ({ ctx, ry, headColor }) => {
      spot(ctx, "#fff3b0", 0, -0.5 * ry, 3.4);
      // A disc in the head's own colour covers the upper right of the yellow one and leaves a
      // crescent. The trick needs headColor to match what lies under it.
      spot(ctx, headColor, 1.6, -0.58 * ry, 3);
    },
  ],
]);

/** Stripes, spots and shades of the skin all round the head. */
const PATTERNS = bySpecies<HeadPainter>([
  ["cat spacecat", (head) => crownStripes(head, head.markColor, 3.6, 1.1, -0.55 * head.ry, 0.2)],
  [
    "tiger",
    (head) => {
      const { ry, eyeY, markColor } = head;
      // The crown takes upright stripes and the cheeks two more at the given heights, both in the
      // colour that the head supplies for marks.
      crownStripes(head, markColor, 4, 1.3, -0.45 * ry, 0.3);
      cheekStripes(head, markColor, [eyeY + 1, eyeY + 4.5], 1.4, 5);
    },
  ],
  [
    "zebra",
    (head) => {
      const { ry, eyeY } = head;
      // The stripes have a fixed dark colour here and not markColor, so they stay the same
      // whatever the palette.
      crownStripes(head, "#2b2140", 4.5, 1.4, -0.4 * ry, 0.25);
      cheekStripes(head, "#2b2140", [eyeY - 1, eyeY + 3], 1.5, 5.5);
    },
  ],
  [
    "giraffe",
    ({ ctx, rx, ry, eyeY, pal }) => {
      const brown = mixColor(pal.base, "#7a3f12", 0.45);
      // Sizes and places are uneven on purpose of pattern: no spot mirrors another. All are
      // fractions of the head, apart from the heights tied to the eyes.
      spot(ctx, brown, -0.62 * rx, -0.45 * ry, 3.2, 2.6, 0.4);
      spot(ctx, brown, 0.55 * rx, -0.55 * ry, 2.8, 2.2, 0.4);
      spot(ctx, brown, 0.78 * rx, eyeY + 1, 2.2, 2.6, 0.4);
      spot(ctx, brown, -0.8 * rx, eyeY + 2, 2, 2.4, 0.4);
      spot(ctx, brown, 0, -0.78 * ry, 2.4, 1.6, 0.4);
    },
  ],
  [
    "crocodile",
    ({ ctx, rx, ry, pal }) => {
      const color = withAlpha(mixColor(pal.base, INK, 0.3), 0.55);
      spot(ctx, color, 0, -0.7 * ry, 1.5);
      // The single spot sits on the middle line, and the pairs keep the rest symmetrical.
      spotPair(ctx, color, 0.5 * rx, -0.55 * ry, 1.5);
      spotPair(ctx, color, 0.75 * rx, -0.1 * ry, 1.5);
    },
  ],
  [
    "shark",
    (head) => {
      bellyFace(head);
      // The slits begin at eyeY + 1 and run into the pale half, which would hide them if it came
      // later.
      gills(head);
    },
  ],
  ["dolphin", bellyFace],
  [
    "pumpkinhead",
    ({ ctx, rx, ry }) => {
      // There is no 0, so the middle stays free of a rib.
      for (const t of [-0.62, -0.28, 0.28, 0.62]) {
        // The control point lies further out than the ends, so each rib bulges. For t = 0.62 it
        // starts at 0.31 of the half width, swells to 0.55 and ends at 0.34.
        const rib = quadCurvePath(0.5 * t * rx, -ry, 1.25 * t * rx, 0, 0.55 * t * rx, ry);
        strokeRound(ctx, rib, withAlpha("#c8560a", 0.75), 1.1);
      }
      spot(ctx, withAlpha("#ffb35a", 0.55), -0.35 * rx, -0.5 * ry, 0.18 * rx, 0.25 * ry, -0.4);
    },
  ],
  [
    "octopus",
    ({ ctx, rx, ry, pal }) => {
      const color = withAlpha(mixColor(pal.light, CREAM, 0.35), 0.75);
      spot(ctx, color, -0.55 * rx, -0.55 * ry, 2.2);
      spot(ctx, color, 0.45 * rx, -0.75 * ry, 1.6);
      spot(ctx, color, 0.72 * rx, -0.2 * ry, 1.3);
      spot(ctx, color, -0.15 * rx, -0.95 * ry, 1.4);
      spot(ctx, color, -0.78 * rx, -0.05 * ry, 1.2);
    },
  ],
  [
    "trex",
    ({ ctx, rx, ry, pal }) => {
      const ridge = withAlpha(mixColor(pal.base, INK, 0.3), 0.45);
      // The tilt grows with x, so the ridges fan outward: at a half width of 16 the outer ones
      // lean by 0.03 * 7.2, about 0.22 radians, and the middle one stands upright.
      for (const x of [-0.45 * rx, 0, 0.45 * rx]) spot(ctx, ridge, x, -0.78 * ry, 1.4, 3.4, 0.03 * x);
    },
  ],
  [
    "dinosaur",
    ({ ctx, rx, ry, pal }) => {
      const color = withAlpha(mixColor(pal.base, INK, 0.3), 0.5);
      spot(ctx, color, -0.6 * rx, -0.4 * ry, 1.4);
      spot(ctx, color, 0.55 * rx, -0.5 * ry, 1.4);
      spot(ctx, color, 0.75 * rx, -0.05 * ry, 1.4);
    },
  ],
  ["frog gecko axolotl turtle", pondSpots],
  ["crystalcreature", facets],
  ["cosmicblob galaxybot", starDots],
  [
    "slime",
    ({ ctx, rx, ry }) => {
      const color = withAlpha(CREAM, 0.3);
      // These bubbles sit below the head's centre, where y is positive.
      spot(ctx, color, -0.45 * rx, 0.45 * ry, 2);
      spot(ctx, color, 0.55 * rx, 0.25 * ry, 1.4);
      spot(ctx, color, 0.2 * rx, 0.7 * ry, 1);
    },
  ],
]);

/** Painted inside the head's outline, under the face markings. */
export function drawSkinPattern(head: HeadFrame): void {
  // A species without an entry gets no pattern, and the optional call then does nothing.
  PATTERNS.get(head.rig.id)?.(head);
}

/** Painted inside the head's outline. */
export function drawFaceMarkings(head: HeadFrame): void {
  MARKINGS.get(head.rig.id)?.(head);
  // Chosen by family and not by id, so each robot gets a screen. It comes after the markings and
  // covers them where they overlap.
  if (head.rig.family === "ROBOTS") drawRobotScreen(head);
}

function drawRobotScreen({ ctx, rig, pal, rx, ry }: HeadFrame): void {
  const { id } = rig;
  // A dome gets an ellipse and other heads a rounded box. For half sizes of 16 and 14 the box is
  // 26 wide and 21.4 high, which leaves 3.6 above it and 3 below.
  const screen =
    rig.head === "dome"
      ? ellipsePath(0, 1.5, rx - 3.5, ry - 3.5)
      : roundBoxPath(-rx + 3, -ry + 3.6, 2 * rx - 6, 2 * ry - 6.6, 4.5);
  fillInked(ctx, screen, pal.screen, 1.2, mixColor(pal.metal, INK, 0.55));

  ctx.save();
  // Until the restore, paint stays on the screen, so the glow, the grid and the shine can use the
  // bounds of the whole head.
  ctx.clip(screen);
  const glow = ctx.createLinearGradient(0, -ry, 0, ry);
  glow.addColorStop(0, withAlpha(pal.led, 0.18));
  // The same colour at zero strength, so the glow fades out downwards without changing hue.
  glow.addColorStop(1, withAlpha(pal.led, 0));
  ctx.fillStyle = glow;
  ctx.fillRect(-rx, -ry, 2 * rx, 2 * ry);
  if (id === "pixelbot") {
    ctx.fillStyle = withAlpha(pal.led, 0.12);
    // Squares of 1.2 at every 2 units leave gaps of 0.8, like the dots of a coarse display.
    for (let x = -rx; x < rx; x += 2) {
      for (let y = -ry; y < ry; y += 2) ctx.fillRect(x, y, 1.2, 1.2);
    }
  }
  if (id === "galaxybot") {
    ctx.fillStyle = withAlpha(CREAM, 0.7);
    // Fixed offsets from the head's centre, which do not grow with the head.
    for (const [x, y] of [
      [-7, -5],
      [6, -6],
      [-3, 6],
      [8, 4],
      [1, -8],
    ]) {
      ctx.fillRect(x, y, 0.8, 0.8);
    }
  }
  ctx.fillStyle = withAlpha(CREAM, 0.16);
  ctx.fill(
    polylinePath(
      [
        [-rx, -ry + 4],
        [-rx + 7, -ry + 4],
        [-rx + 1, ry],
        [-rx - 6, ry],
      ],
      true,
    ),
  );
  // The details that follow need the clip gone. The star and the band start above the screen's top
  // edge, and the neon line lies half outside the screen.
  ctx.restore();

  if (id === "magicbot") {
    ctx.fillStyle = "#ffe066";
    ctx.fill(starPath(0, -ry + 1.8, 2.4, 1.1));
  } else if (id === "robobee") {
    ctx.fillStyle = "#2b2140";
    ctx.fillRect(-rx, -ry, 2 * rx, 2.2);
  } else if (id === "neonbot") {
    // Retraces the screen's edge in the led colour, over the darker line that fillInked left
    // there.
    strokeRound(ctx, screen, withAlpha(pal.led, 0.9), 1);
  }
}
