/** Prints of the first shirts and of the hiphop collection, and the way to the other still prints. */
import { TAU } from "../../core/numbers";
import {
  bar,
  clipped,
  disc,
  fillShape,
  mirrored,
  placed,
  rimmed,
  sparkle,
  star,
  strokeArc,
  strokeShape,
  wedge,
} from "../kit/flatShapes";
import { goldGradient, shadeHex, smallGloss, tintOr, whiteStroke } from "../kit/wearKit";
import { drawCoolPrint } from "./coolPrints";
import { type PrintPainter, paintPrint, radialRamp } from "./printParts";
import { drawWorldPrint } from "./worldPrints";

/**
 * Draws a shirt's emblem by name, first from the PRINTS table here and then from the world and
 * cool families, until one reports that it knew the shape. For a shape in PRINTS, paintPrint sets
 * round joins and caps, derives light, dark and gradient inks from the accent, and runs the
 * painter. Painters stack shapes from back to front around (0, -7), with y growing downward.
 * Several outline or stroke whatever path the previous call left current, so such pairs must stay
 * together.
 */
const GOLD = "#ffb526";
const YELLOW = "#ffd84a";
const PUPIL = "#2a1650";
const FAINT = "rgba(255,255,255,0.5)";

// ---------------------------------------------------------------- the first shirts

const waves: PrintPainter = (ctx, { accent, light, ramp }) => {
  for (const [y, bulge] of [
    [-9.5, 4.5],
    [-4.5, 3.8],
  ]) {
    // The crest is drawn about its own origin and moved by y, with `bulge` changing how far its
    // back swells to the left. Its top lies near -2.6, so at y -9.5 it reaches about -12.1, where
    // the first two foam dots sit.
    const crest = `M-5.5 2.5 Q${-bulge} -3 .5 -2.6 Q5.5 -2.4 5.3 .4 Q5 2 3 1.2 Q1.8 .3 2.8 -.6 Q-1 -.6 -.5 2.5 Z`;
    placed(ctx, 0, y, 0, () =>
      rimmed(ctx, crest, ramp(-5, 2, 5, -3, shadeHex(accent, -0.25), accent, light)),
    );
  }
  for (const [x, y] of [
    [-1.5, -12],
    [1.6, -12.1],
    [-1.2, -6.8],
    [1.4, -6.9],
  ]) {
    disc(ctx, x, y, 0.95, "#ffffff");
  }
  sparkle(ctx, -4.6, -12.6, 1.2);
};

const paintSplash: PrintPainter = (ctx, { accent }) => {
  for (const [x, y, r, rim, middle] of [
    [-2.2, -8, 3.2, accent, YELLOW],
    [2.8, -5, 2.6, "#41eaff", "#8a6bff"],
    [2.4, -10.6, 1.9, "#6ee87f", "#39ffd0"],
  ] as const) {
    // The highlight starts up and to the left by 0.4 of the radius, so it scales with the blob:
    // the first one, at (-2.2, -8) with radius 3.2, is lit from (-3.48, -9.28).
    const from = [x - 0.4 * r, y - 0.4 * r, 0.2] as const;
    disc(ctx, x, y, r, radialRamp(ctx, from, [x, y, r], [0, "#ffffff"], [0.35, middle], [1, rim]));
    whiteStroke(ctx, 0.7);
  }
  sparkle(ctx, -4.8, -2.6, 1.2);
};

const compass: PrintPainter = (ctx, { accent, ramp }) => {
  disc(ctx, 0, -7, 5, goldGradient(ctx, -12, -2, accent));
  whiteStroke(ctx, 0.8);
  disc(ctx, 0, -7, 3.7, ramp(0, -11, 0, -3, "#fffdf0", "#f1ead2", "#d9cfb0"));
  fillShape(ctx, "M0 -10.4 L1.1 -7 H-1.1 Z", "#ff2d55");
  fillShape(ctx, "M0 -3.6 L1.1 -7 H-1.1 Z", "#4a5578");
  // The two needle halves share a base at y -7, and the hub hides that join.
  disc(ctx, 0, -7, 0.7, GOLD);
  smallGloss(ctx, -2.4, -9.6);
  sparkle(ctx, 4.6, -11.8, 1.2);
};

const pirateCoin: PrintPainter = (ctx, { accent }) => {
  disc(ctx, 0, -7, 5.2, goldGradient(ctx, -12, -2, accent));
  whiteStroke(ctx, 0.8);
  // The bones cross at (0, -6.7), so they are drawn before the skull, which covers the crossing.
  strokeShape(ctx, "M-3 -4 L3 -9.4 M3 -4 L-3 -9.4", "#ffffff", 1.1);
  disc(ctx, 0, -7.6, 2.4, "#ffffff");
  bar(ctx, -1.3, -6.2, 2.6, 1.8, 0.5, "#ffffff");
  for (const x of [-0.9, 0.9]) disc(ctx, x, -7.7, 0.65, PUPIL);
  sparkle(ctx, 4.8, -11.8, 1.2);
};

const cutGem: PrintPainter = (ctx, { accent, light, ramp }) => {
  const gem = "M-5 -9.6 L-2.6 -12.4 H2.6 L5 -9.6 L0 -1.4 Z";
  rimmed(ctx, gem, ramp(-5, -12.4, 5, -1.4, light, accent, "#ff8ad8"));
  clipped(ctx, gem, () => {
    const facets = "M-5 -9.6 H5 M-2.6 -12.4 L-1.4 -9.6 L0 -1.4 L1.4 -9.6 L2.6 -12.4";
    strokeShape(ctx, facets, "rgba(255,255,255,0.65)", 0.6);
    fillShape(ctx, "M-5 -9.6 H-1.4 L0 -1.4 Z", "rgba(255,255,255,0.4)");
  });
  sparkle(ctx, 4.6, -12.6, 1.3);
  sparkle(ctx, -4.6, -3.4, 0.9);
};

const bolt: PrintPainter = (ctx, { tinted }) => {
  const zigzag = "M1.8 -13 L-4.4 -6 H-.4 L-2.2 -1 L4.6 -8.4 H.6 L2.8 -13 Z";
  // `tinted` keeps the designed colours while the accent equals its middle stop. Changing YELLOW
  // therefore also changes which accent leaves the bolt as designed.
  rimmed(ctx, zigzag, tinted(0, -13, 0, -1, "#fff6b0", YELLOW, "#ff8a1f"));
  sparkle(ctx, -4.4, -11.4, 1.2);
  sparkle(ctx, 4.6, -3.2, 1);
};

const beachBall: PrintPainter = (ctx, { accent }) => {
  [accent, "#ffffff", YELLOW, "#ffffff", "#20b8ff", "#ffffff"].forEach((panel, k) => {
    // Six panels of 60 degrees start at the top, since a quarter turn is taken off: k = 0 spans
    // -90 to -30 degrees.
    const start = (k * TAU) / 6 - TAU / 4;
    wedge(ctx, 0, -7, 5, start, start + TAU / 6, panel);
  });
  const shade = radialRamp(
    ctx,
    [-1.6, -9, 0.5],
    [0, -7, 5.4],
    [0, "rgba(255,255,255,0.35)"],
    [1, "rgba(30,20,80,0.25)"],
  );
  // Besides shading the panels, this leaves a full circle as the current path for the white
  // outline; after the last wedge it would be a single panel.
  disc(ctx, 0, -7, 5, shade);
  whiteStroke(ctx, 0.8);
  disc(ctx, 0, -7, 1, "#ffffff");
  smallGloss(ctx, -2.4, -9.6, 1.4, 0.8);
  sparkle(ctx, 4.8, -12, 1.2, FAINT);
};

const leaf: PrintPainter = (ctx, { tinted }) => {
  const blade = "M0 -1.2 C-6.4 -3 -6 -11.4 -.4 -12.8 C5.8 -12 6.4 -3.2 0 -1.2 Z";
  rimmed(ctx, blade, tinted(-5, -12, 5, -1, "#a8ff6b", "#3fd45a", "#1a9a44"));
  // The midrib and the ribs form one path, so the translucent white is laid down once and
  // crossings don't turn brighter. At y -4 a rib dips from -5.6 to -4 and rises to -5.6 again.
  let veins = "M0 -1.6 Q-.6 -7 -.4 -12";
  for (const y of [-4, -6.6, -9.2]) veins += `M-3.8 ${y - 1.6} L-.3 ${y} L3.6 ${y - 1.6}`;
  strokeShape(ctx, veins, "rgba(255,255,255,0.85)", 0.7);
  sparkle(ctx, 4.6, -12, 1.2, YELLOW);
};

const cloudAndSun: PrintPainter = (ctx, { tinted }) => {
  disc(ctx, 2.6, -10, 2.8, radialRamp(ctx, [2.4, -10.4, 0.3], [2.4, -10, 3], [0, "#fff6c0"], [1, "#ffb21e"]));
  // A new path is needed here, or the sun's circle would be filled and outlined with the cloud.
  // The arcs then join up by themselves, as canvas links each arc to the previous end with a
  // straight line.
  ctx.beginPath();
  ctx.arc(-2.6, -6, 2.6, 0.5 * Math.PI, 1.5 * Math.PI);
  ctx.arc(0, -8.2, 3, Math.PI, 1.9 * Math.PI);
  // The end angle is smaller than the start, so the clockwise arc wraps past 2π and runs round the
  // right side to the bottom at (3, -4). closePath then draws the base back to the left.
  ctx.arc(3, -6.4, 2.4, 1.3 * Math.PI, 0.5 * Math.PI);
  ctx.closePath();
  ctx.fillStyle = tinted(0, -11, 0, -3.4, "#ffffff", "#f0f6ff", "#c8dcff");
  ctx.fill();
  whiteStroke(ctx, 0.8);
  sparkle(ctx, -4.6, -11.4, 1.2);
};

const volcano: PrintPainter = (ctx, { ramp, tinted }) => {
  const cone = "M-5.6 -1 L-1.8 -9.6 H1.8 L5.6 -1 Z";
  rimmed(ctx, cone, tinted(0, -9.6, 0, -1, "#8a4a6e", "#5a2f58", "#3a1c40"));
  const lava =
    "M-1.8 -9.6 H1.8 L2.6 -7.6 Q1.6 -6.4 1.2 -5 Q.6 -6.6 0 -7.2 Q-.8 -5.4 -1.6 -4.6 Q-2 -6.6 -2.6 -7.6 Z";
  fillShape(ctx, lava, ramp(0, -9.6, 0, -4.6, "#ffe34a", "#ff8a1f", "#ff2d6e"));
  disc(ctx, -1.6, -11.6, 0.9, GOLD);
  disc(ctx, 1.2, -12.6, 1.1, GOLD);
  disc(ctx, 3.2, -11, 0.7, GOLD);
  sparkle(ctx, -4.6, -12, 1.1);
};

const trophy: PrintPainter = (ctx, { accent, ramp, tinted }) => {
  mirrored(ctx, () => strokeArc(ctx, 3.8, -9.4, 1.8, 1.8, -TAU / 4, TAU / 4, GOLD, 1.2));
  const cup = "M-3.8 -12.4 H3.8 Q3.8 -6.6 .9 -5.6 V-3.6 H-.9 V-5.6 Q-3.8 -6.6 -3.8 -12.4 Z";
  rimmed(ctx, cup, tinted(-4, -12, 4, -4, "#fff1a6", GOLD, "#c98a12"));
  const base = tintOr(accent, GOLD, "#ffffff");
  // The same colour at both ends with a lighter one between gives the foot a rounded sheen. Equal
  // y values make the ramp horizontal.
  bar(ctx, -2.8, -3.6, 5.6, 2.2, 0.8, ramp(-3, 0, 3, 0, base, shadeHex(base, 0.55), base));
  whiteStroke(ctx, 0.6);
  star(ctx, 0, -9.4, 1.9, 0.8, "#ffffff");
  smallGloss(ctx, -2, -10.6, 0.7, 1.2);
  sparkle(ctx, 4.8, -2.4, 1.1, FAINT);
};

// ---------------------------------------------------------------- hiphop

const sprayCan: PrintPainter = (ctx, { accent, light, dark, ramp }) => {
  // The ramp spans exactly the can's width, from -3.8 to -3.8 + 4.6 = 0.8, so its edges show the
  // full dark and light colours.
  bar(ctx, -3.8, -9, 4.6, 8, 1.2, ramp(-3.8, 0, 0.8, 0, dark, accent, light));
  whiteStroke(ctx, 0.8);
  bar(ctx, -3, -10.6, 3, 1.8, 0.6, "#e8ecff");
  whiteStroke(ctx, 0.5);
  ctx.fillStyle = "rgba(255,255,255,0.75)";
  ctx.fillRect(-3.2, -7.4, 0.9, 5);
  for (const [x, y, r, paint] of [
    [2, -11.6, 0.9, "#ff5eb4"],
    [3.6, -12.4, 0.7, YELLOW],
    [4.4, -10.6, 1, "#41eaff"],
    [2.8, -9.4, 0.6, "#6ee87f"],
    [5, -12.6, 0.5, "#8a6bff"],
    [3.4, -8.2, 0.5, "#ff5eb4"],
  ] as const) {
    disc(ctx, x, y, r, paint);
  }
  sparkle(ctx, 3.8, -3, 1.1);
};

const boombox: PrintPainter = (ctx, { accent, light, dark, ramp }) => {
  strokeShape(ctx, "M-2.6 -11 V-12.4 H2.6 V-11", "#ffffff", 0.9);
  bar(ctx, -5.4, -11, 10.8, 8, 1.6, ramp(-5, -11, 5, -3, light, accent, dark));
  whiteStroke(ctx, 0.8);
  for (const x of [-2.8, 2.8]) {
    // Gradient coordinates are not relative to the disc, so each speaker needs its own ramp
    // centred on its x.
    disc(ctx, x, -7, 2.1, radialRamp(ctx, [x, -7, 0.2], [x, -7, 2.2], [0, "#5a6488"], [1, "#1c2147"]));
    ctx.strokeStyle = YELLOW;
    ctx.lineWidth = 0.6;
    // Strokes the circle that `disc` left as the current path, so no other drawing may come
    // between them.
    ctx.stroke();
  }
  smallGloss(ctx, -3.4, -10, 1.4, 0.5);
  sparkle(ctx, 4.8, -13, 1);
};

const vinylRecord: PrintPainter = (ctx, { accent, light, ramp }) => {
  disc(ctx, 0, -7, 5.2, radialRamp(ctx, [-1.5, -8.5, 0.5], [0, -7, 5.2], [0, "#4a5070"], [1, "#141830"]));
  whiteStroke(ctx, 0.8);
  // The radii stay between the label's 2 and the record's 5.2, so the grooves lie on bare vinyl.
  for (const groove of [4.2, 3.4, 2.8]) {
    strokeArc(ctx, 0, -7, groove, groove, 0, TAU, "rgba(255,255,255,0.18)", 0.4);
  }
  disc(ctx, 0, -7, 2, ramp(-2, -9, 2, -5, light, accent, "#ff5eb4"));
  disc(ctx, 0, -7, 0.45, "#141830");
  wedge(ctx, 0, -7, 5, -2.6, -2.1, "rgba(255,255,255,0.4)");
  sparkle(ctx, 4.6, -12.4, 1.1);
};

const goldChain: PrintPainter = (ctx, { accent }) => {
  ctx.strokeStyle = goldGradient(ctx, -12, -2, accent);
  ctx.lineWidth = 1.1;
  for (const side of [-1, 1]) {
    for (let k = 0; k < 5; k++) {
      ctx.beginPath();
      // `side` flips both the position and the tilt, which makes the strands mirror images. They
      // run from (±5, -12.8) at k = 0 to (±1.4, -8) at k = 4, where the medallion, drawn
      // afterwards, has its top.
      ctx.ellipse(side * (5 - 0.9 * k), -12.8 + 1.2 * k, 0.95, 0.6, -0.9 * side, 0, TAU);
      ctx.stroke();
    }
  }
  disc(ctx, 0, -5, 3, goldGradient(ctx, -8, -2, accent));
  whiteStroke(ctx, 0.8);
  star(ctx, 0, -5, 1.7, 0.75, tintOr(accent, GOLD, "#ffd44f"));
  smallGloss(ctx, -1.2, -6.4, 0.9, 0.5);
  sparkle(ctx, 3.8, -2, 1);
};

const cassette: PrintPainter = (ctx, { accent, light, dark, ramp }) => {
  bar(ctx, -5.4, -11, 10.8, 7.6, 1.4, ramp(-5, -11, 5, -3.4, light, accent, dark));
  whiteStroke(ctx, 0.8);
  bar(ctx, -4, -10, 8, 3.8, 0.8, "#fff6e8");
  for (const x of [-1.8, 1.8]) {
    disc(ctx, x, -8.1, 1.1, PUPIL);
    disc(ctx, x, -8.1, 0.4, "#ffffff");
  }
  fillShape(ctx, "M-3 -3.4 L-2.2 -5.2 H2.2 L3 -3.4 Z", dark);
  sparkle(ctx, 4.8, -12.6, 1);
};

const jewelledCrown: PrintPainter = (ctx, { accent }) => {
  const crown = "M-5 -3.4 L-5.2 -10.6 L-2.4 -7.4 L0 -12 L2.4 -7.4 L5.2 -10.6 L5 -3.4 Z";
  rimmed(ctx, crown, goldGradient(ctx, -12, -3.4, accent));
  bar(ctx, -5, -5, 10, 1.8, 0.6, "#c98a12");
  disc(ctx, -3, -4.1, 0.7, "#ff2d6e");
  disc(ctx, 0, -4.1, 0.7, tintOr(accent, GOLD, "#f5c84c"));
  disc(ctx, 3, -4.1, 0.7, "#41eaff");
  // The pearls repeat the coordinates of the crown's three peaks and must move with them.
  disc(ctx, 0, -12, 0.7, "#ffffff");
  for (const x of [-5.2, 5.2]) disc(ctx, x, -10.6, 0.7, "#ffffff");
  sparkle(ctx, -3.8, -13, 1);
};

/**
 * This table is asked first, so a name here hides the same name in the world and cool families.
 */
const PRINTS: ReadonlyMap<string, PrintPainter> = new Map([
  ["wave", waves],
  ["splash", paintSplash],
  ["explorer", compass],
  ["pirate", pirateCoin],
  ["crystal", cutGem],
  ["lightning", bolt],
  ["beach", beachBall],
  ["jungle", leaf],
  ["cloud", cloudAndSun],
  ["volcano", volcano],
  ["champion", trophy],
  ["graffiti", sprayCan],
  ["boombox", boombox],
  ["vinyl", vinylRecord],
  ["chain", goldChain],
  ["cassette", cassette],
  ["streetcrown", jewelledCrown],
]);

/** True when this family knows the shape and has drawn it. The fabric's colour is not used. */
export function drawPrintShirt(
  ctx: CanvasRenderingContext2D,
  shape: string,
  _color: string,
  accent: string,
): boolean {
  return (
    paintPrint(PRINTS, ctx, shape, accent) ||
    drawWorldPrint(ctx, shape, accent) ||
    drawCoolPrint(ctx, shape, accent)
  );
}
