/** Prints of the campaign worlds. */
import { TAU } from "../../core/numbers";
import { oval } from "../kit/artKit";
import {
  bar,
  clipped,
  disc,
  dome,
  fillShape,
  glint,
  mirrored,
  placed,
  polar,
  rimmed,
  sparkle,
  star,
  strokeArc,
  strokeShape,
} from "../kit/flatShapes";
import { circlePath, goldGradient, shadeHex, smallGloss, tintOr, whiteStroke } from "../kit/wearKit";
import { BADGE, inGlow, type PrintPainter, paintPrint, radialRamp } from "./printParts";

/**
 * Stands before GAUDY because that list reads it while the module loads.
 */
const YELLOW = "#ffd84a";
/** The candies and lamps of the fairs. */
const GAUDY = ["#ff5eb4", "#41eaff", "#6ee87f", YELLOW, "#8a6bff", "#ff8a1f"];

/**
 * The rays go down before the core, which hides their bases: both the bases and the core have a
 * radius of 3.4 about (0, -7).
 */
const sunRays: PrintPainter = (ctx, { accent }) => {
  const between = tintOr(accent, YELLOW, "#ff8a1f");
  for (let k = 0; k < 12; k++) {
    // Twelve rays at steps of 30 degrees. Even ones reach 5.6 in the accent colour, odd ones reach
    // 5 in the second colour, so long and short alternate all the way round.
    placed(ctx, 0, -7, (k * TAU) / 12, () =>
      fillShape(
        ctx,
        `M${polar(3.4, -0.18)} L${k % 2 ? 5 : 5.6} 0 L${polar(3.4, 0.18)} Z`,
        k % 2 ? between : accent,
      ),
    );
  }
  const core = radialRamp(ctx, [-1, -8, 0.3], [0, -7, 3.6], [0, "#ffffff"], [0.4, "#fff1a6"], [1, "#ffb526"]);
  disc(ctx, 0, -7, 3.4, core);
  // This call names no shape: it outlines the context's current path, here the core's circle. It
  // therefore has to follow directly after the shape it belongs to, in this painter and in the
  // others that use it.
  whiteStroke(ctx, 0.8);
  sparkle(ctx, 4.8, -12.2, 1.1);
};

const climbingVine: PrintPainter = (ctx, { tinted }) => {
  strokeShape(ctx, "M-1 -1.4 C-5 -5 4 -7 0 -12.4", "#1a9a44", 1.4);
  // The ramp is laid out in a leaf's own coordinates, from stem at 0 to tip at 4. A canvas
  // gradient follows the transform in force when it is painted, so this one serves all three
  // leaves whatever their place and turn.
  const leaf = tinted(0, 0, 4, 0, "#1a9a44", "#3fd45a", "#a8ff6b");
  for (const [x, y, turn] of [
    [-2.6, -4.2, -2.4],
    [2.2, -7.6, -0.5],
    [-1.6, -10.4, -2.6],
  ]) {
    placed(ctx, x, y, turn, () => rimmed(ctx, "M0 0 Q1.8 -1.6 4 0 Q1.8 1.6 0 0 Z", leaf, 0.6));
  }
  sparkle(ctx, 4.4, -12, 1.1, YELLOW);
};

const runeLeaf: PrintPainter = (ctx, { accent, light, dark, ramp }) => {
  rimmed(ctx, "M0 -13 Q5.4 -8 0 -1.2 Q-5.4 -8 0 -13 Z", ramp(-4, -13, 4, -1, light, accent, dark));
  const rune = "M0 -11 V-3 M0 -8.6 L2 -10 M0 -6.4 L-2 -7.8 M0 -4.4 L1.8 -5.6";
  // The stroke is drawn inside the glow callback, which keeps the glow to the rune and off the
  // leaf.
  inGlow(ctx, YELLOW, 3, () => strokeShape(ctx, rune, YELLOW, 0.9));
  sparkle(ctx, 4.4, -12.4, 1.1);
};

const horizon: PrintPainter = (ctx, { ramp, tinted }) => {
  fillShape(ctx, BADGE, tinted(0, -12, 0, -2, "#8a6bff", "#ff5eb4", "#ffb03a"));
  // Sun and water are plain shapes that reach past the badge, so they are clipped to it. The water
  // starts at -6.6, the sun's base line, and is painted second.
  clipped(ctx, BADGE, () => {
    dome(ctx, 0, -6.6, 3, 3, ramp(0, -10, 0, -6, "#fff6c0", YELLOW, "#ffb21e"));
    ctx.fillStyle = ramp(0, -6.6, 0, -1.8, "#4a5adf", "#2a3a9f", "#1e2a7a");
    ctx.fillRect(-6, -6.6, 12, 5);
    strokeShape(ctx, "M-2 -5.4 H2 M-1.2 -4.2 H1.2 M-.6 -3 H.6", "rgba(255,255,255,0.8)", 0.6);
  });
  // The white edge is stroked after the clip has ended; inside it, the outer half of the line
  // would be cut away.
  strokeShape(ctx, BADGE, "#ffffff", 0.8);
  sparkle(ctx, 4.6, -11.8, 1.1);
};

const riftPlate: PrintPainter = (ctx, { ramp, tinted }) => {
  const plate = "M-5 -12.6 H5 L4.6 -5 L0 -1 L-4.6 -5 Z";
  rimmed(ctx, plate, tinted(-5, -12.6, 5, -1, "#6a5a7e", "#3f3350", "#26203a"));
  // The ramp spans nearly the full height of the crack, so the colour runs from yellow at the top
  // to pink at the bottom along its zigzag.
  const lava = ramp(0, -12, 0, -2, "#ffe34a", "#ff8a1f", "#ff2d6e");
  const crack = "M-.6 -12.2 L1.2 -9.4 L-1.2 -7 L1 -4.4 L.2 -2.8";
  inGlow(ctx, "#ff8a1f", 4, () => strokeShape(ctx, crack, lava, 1.3));
  sparkle(ctx, -3.6, -10.4, 1);
};

const mistRibbons: PrintPainter = (ctx, { accent, light, dark, ramp }) => {
  for (const [y, side] of [
    [-10.6, 1],
    [-7, -1],
    [-3.4, 1],
  ]) {
    // `side` flips the curve left to right, so neighbouring ribbons wave in opposite directions.
    // For y = -10.6 and side 1 it runs from (-4.6, -10.1) to (4.6, -11.1); with side -1 the same
    // heights run from right to left.
    const ribbon = `M${-4.6 * side} ${y + 0.5} C${-2 * side} ${y - 1.6} ${1.4 * side} ${y + 1.6} ${4.6 * side} ${y - 0.5}`;
    // The white line is 1.9 wide and the coloured one on top 1.1, which leaves a white edge of 0.4
    // on either side.
    strokeShape(ctx, ribbon, "#ffffff", 1.9);
    strokeShape(ctx, ribbon, ramp(-5, y, 5, y, light, accent, dark), 1.1);
  }
  sparkle(ctx, -4.6, -13, 1.1);
};

const ringedPlanet: PrintPainter = (ctx, { light, dark }) => {
  // Draws half of the tilted ring, beginning at `start`. With y pointing down, PI gives the upper
  // half and 0 the lower.
  const halfRing = (start: number) =>
    placed(ctx, 0, -7, -0.35, () => strokeArc(ctx, 0, 0, 5.4, 1.7, start, start + Math.PI, "#ffffff", 1.1));
  // The order makes the depth: the upper half is painted before the planet and passes behind it,
  // the lower half after it and passes in front.
  halfRing(Math.PI);
  const planet = radialRamp(ctx, [-1.2, -8.4, 0.3], [0, -7, 4], [0, "#ffffff"], [0.4, light], [1, dark]);
  disc(ctx, 0, -7, 3.4, planet);
  halfRing(0);
  for (const [x, y] of [
    [-4, -12],
    [4.4, -11.6],
    [-4.2, -2.4],
    [3.8, -2.2],
  ]) {
    disc(ctx, x, y, 0.75, YELLOW);
  }
  sparkle(ctx, 0, -12.6, 1.1);
};

const taffy: PrintPainter = (ctx, { accent, tinted }) => {
  const wrapper = tintOr(accent, "#ff5eb4", "#91e9f5");
  rimmed(ctx, "M-3 -7 L-5.6 -9.4 L-4.8 -7 L-5.6 -4.6 Z", shadeHex(wrapper, 0.55), 0.6);
  rimmed(ctx, "M3 -7 L5.6 -9.4 L4.8 -7 L5.6 -4.6 Z", wrapper, 0.6);
  // The ellipse is made of two half arcs, because an SVG arc that ends where it starts draws
  // nothing.
  const candy = "M3.6 -7 A3.6 3 0 1 1 -3.6 -7 A3.6 3 0 1 1 3.6 -7 Z";
  fillShape(ctx, candy, tinted(-3.6, -10, 3.6, -4, "#ffc2e6", "#ff5eb4", "#c72f86"));
  let stripes = "";
  // Each stripe climbs from -3.6 to -10.4 while moving 4 to the right. That is taller than the
  // candy, which spans -4 to -10, so the clip trims both ends to its curve.
  for (let x = -6; x <= 6; x += 2.4) stripes += `M${x - 2} -3.6 L${x + 2} -10.4`;
  clipped(ctx, candy, () => strokeShape(ctx, stripes, "rgba(255,255,255,0.75)", 0.9));
  strokeShape(ctx, candy, "#ffffff", 0.8);
  sparkle(ctx, 4.2, -12, 1.1);
};

const ferrisWheel: PrintPainter = (ctx, { accent, ramp }) => {
  strokeShape(ctx, "M-3.6 -1 L0 -7.6 L3.6 -1", ramp(-3, 0, 3, 0, "#c98a12", "#ffb526", "#c98a12"), 1.1);
  disc(ctx, 0, -7.6, 4, "rgba(255,255,255,0.18)");
  // disc has filled the wheel faintly and left its circle as the current path; the stroke below
  // turns that same circle into the golden rim. Starting another path in between would move the
  // rim.
  ctx.strokeStyle = goldGradient(ctx, -12, -2, accent);
  ctx.lineWidth = 1.5;
  ctx.stroke();
  let spokes = "";
  // Spokes end at 3.8, just short of the rim's centre line at 4, so they meet the gold without
  // crossing it.
  for (let k = 0; k < 6; k++) spokes += `M0 -7.6 L${polar(3.8, (k * TAU) / 6, 0, -7.6)}`;
  strokeShape(ctx, spokes, "#ffffff", 0.6);
  GAUDY.forEach((cabin, k) => {
    // The half step hangs the cabins between the spokes: spokes lie at 0 and 60 degrees, the first
    // cabin at 30. The divisor 6 has to match the number of colours in GAUDY, or the cabins will
    // be spaced unevenly.
    placed(ctx, 0, -7.6, ((k + 0.5) * TAU) / 6, () => disc(ctx, 4, 0, 1.15, cabin));
    // Can stand outside the placed call because path points are fixed by the transform under which
    // they were added, and the current path is no part of the state that save and restore handle.
    whiteStroke(ctx, 0.4);
  });
  disc(ctx, 0, -7.6, 1, YELLOW);
  sparkle(ctx, -4.8, -12.8, 1);
};

const snowflake: PrintPainter = (ctx, { tinted }) => {
  let arms = "";
  let hexagon = "";
  for (let k = 0; k < 6; k++) {
    // The quarter turn back makes the first arm point straight up.
    const angle = (k * TAU) / 6 - Math.PI / 2;
    // The point 3 units out on the arm, where its two side twigs branch off. For the first arm
    // this is (0, -10), and the tip lies at (0, -12.2).
    const [x, y] = [3 * Math.cos(angle), 3 * Math.sin(angle) - 7];
    arms += `M0 -7 L${polar(5.2, angle, 0, -7)}`;
    for (const turn of [-0.8, 0.8]) arms += `M${x} ${y} L${polar(1.6, angle + turn, x, y)}`;
    // These corners leave out the quarter turn, so they fall midway between the arms and each arm
    // crosses the middle of a flat side.
    hexagon += `${k ? "L" : "M"}${polar(1.6, (k * TAU) / 6, 0, -7)}`;
  }
  strokeShape(ctx, arms, tinted(-5, -12, 5, -2, "#ffffff", "#9ae8ff", "#41b8ff"), 1.5);
  fillShape(ctx, hexagon, "#ffffff");
  sparkle(ctx, 4.6, -12.4, 1.1);
};

const seashell: PrintPainter = (ctx, { light, tinted }) => {
  const shell = "M0 -1.6 L-5.2 -8.4 Q-4.8 -12.8 0 -12.8 Q4.8 -12.8 5.2 -8.4 Z";
  rimmed(ctx, shell, tinted(0, -12.8, 0, -1.6, "#ffd1c2", "#ff9ab4", light));
  const ribs = "M0 -2.2 L-3.6 -12.2 M0 -2.2 L-1.8 -12.2 M0 -2.2 V-12.2 M0 -2.2 L1.8 -12.2 M0 -2.2 L3.6 -12.2";
  strokeShape(ctx, ribs, "rgba(255,255,255,0.8)", 0.6);
  // The pearl is painted last of the shell's parts and covers the point (0, -2.2) where all ribs
  // meet.
  disc(ctx, 0, -3, 1.3, radialRamp(ctx, [-0.4, -3.4, 0.1], [0, -3, 1.4], [0, "#ffffff"], [1, "#c8d2ff"]));
  sparkle(ctx, 4.6, -12.6, 1.1);
};

const wingedStar: PrintPainter = (ctx, { accent, light, ramp }) => {
  const wing = "M1.8 -7.6 Q4.4 -10.8 5.6 -10.4 Q5 -8.6 5.4 -7.6 Q4.4 -6.2 1.8 -5.8 Z";
  const feathers = ramp(0, -10, 5.6, -6, "#ffffff", light, accent);
  // The ramp is set out for the right wing. It is painted inside the mirrored callback, so the
  // other wing gets the same shading, flipped.
  mirrored(ctx, () => rimmed(ctx, wing, feathers, 0.6));
  star(ctx, 0, -7, 4, 1.8, goldGradient(ctx, -11, -3));
  whiteStroke(ctx, 0.8);
  sparkle(ctx, 0, -1.6, 1);
};

const spiritFlame: PrintPainter = (ctx, { accent, light, ramp }) => {
  const flame = "M0 -12.8 C4.4 -10 5 -4 2 -2 Q.6 -3.4 0 -1.6 Q-.8 -3.4 -2.2 -2 C-5 -4 -4 -9 0 -12.8 Z";
  const fill = ramp(0, -12.8, 0, -1.6, "#ffffff", light, accent);
  // The glow belongs to the fill alone; the white outline is stroked outside the callback and
  // stays crisp.
  inGlow(ctx, accent, 4, () => fillShape(ctx, flame, fill));
  strokeShape(ctx, flame, "#ffffff", 0.8);
  mirrored(ctx, () => oval(ctx, 1.3, -7, 0.6, 0.9, "#2a1650"));
  sparkle(ctx, 4.6, -12, 1.1);
};

const dragonShield: PrintPainter = (ctx, { ramp, tinted }) => {
  const shield = "M-5 -12.6 H5 V-6.4 Q5 -2.4 0 -1 Q-5 -2.4 -5 -6.4 Z";
  fillShape(ctx, shield, tinted(-5, -12.6, 5, -1, "#a8ff6b", "#2fbf55", "#1a7a44"));
  let scales = "";
  for (let row = 0; row < 5; row++) {
    for (let column = 0; column < 4; column++) {
      // Each arc is a half circle that hangs down and ends 3 to the left of its start. That equals
      // the column spacing, so the arcs of a row join up. Odd rows move by 1.5, half a scale: row
      // 0 starts at x = -4.5 and row 1 at -3.
      scales += `M${-4.5 + 3 * column + (row % 2 ? 1.5 : 0)} ${-12 + 2.4 * row} a1.5 1.5 0 0 1 -3 0`;
    }
  }
  clipped(ctx, shield, () => strokeShape(ctx, scales, "rgba(255,255,255,0.5)", 0.6));
  strokeShape(ctx, shield, "#ffffff", 0.8);
  const flame = "M0 -10.4 Q2.6 -7.4 1.6 -5 Q0 -3.6 -1.6 -5 Q-2.4 -7 0 -10.4 Z";
  // This ramp is given from bottom to top, so the first colour, red, lies at the base and yellow
  // at the tip.
  fillShape(ctx, flame, ramp(0, -3.6, 0, -10.4, "#ff2d6e", "#ff8a1f", "#ffe34a"));
  sparkle(ctx, 4.6, -13, 1);
};

const tabard: PrintPainter = (ctx, { accent, light, dark, ramp }) => {
  const cloth = "M-4.8 -12.4 H4.8 V-6.6 Q4.8 -2.6 0 -1 Q-4.8 -2.6 -4.8 -6.6 Z";
  rimmed(ctx, cloth, ramp(-5, -12, 5, -1, light, accent, dark));
  // Both bars share one gradient in the same coordinates, so their shading matches where they
  // cross.
  const gold = goldGradient(ctx);
  bar(ctx, -0.9, -11, 1.8, 8.4, 0.5, gold);
  bar(ctx, -3.6, -8.6, 7.2, 1.8, 0.5, gold);
  smallGloss(ctx, -2.6, -10.6, 1, 0.6);
  sparkle(ctx, 4.8, -13, 1);
};

const throwingStar: PrintPainter = (ctx, { tinted }) => {
  const steel = tinted(-5, -12, 5, -2, "#ffffff", "#b8c2e0", "#5a6488");
  glint(ctx, 0, -7, 5.2, 1.8, steel);
  whiteStroke(ctx, 0.8);
  disc(ctx, 0, -7, 1.4, "#ff2d55");
  whiteStroke(ctx, 0.5);
  sparkle(ctx, 4.6, -12.4, 1.1);
};

const circuit: PrintPainter = (ctx, { accent, tinted }) => {
  let pins = "";
  for (const d of [-2, 0, 2])
    pins += `M${d} -11.8 V-10.4 M${d} -3.6 V-2.2 M-5 ${d - 7} H-3.6 M3.6 ${d - 7} H5`;
  strokeShape(ctx, pins, "#c8d2ff", 0.7);
  bar(ctx, -3.6, -10.6, 7.2, 7.2, 1.2, tinted(-3.6, -10.6, 3.6, -3.4, "#4a5adf", "#2a3a8f", "#1c2147"));
  whiteStroke(ctx, 0.8);
  const glow = tintOr(accent, "#2a3a8f", "#3de0ff");
  inGlow(ctx, glow, 4, () => bar(ctx, -1.6, -8.6, 3.2, 3.2, 0.6, shadeHex(glow, 0.55)));
  sparkle(ctx, 4.8, -12.6, 1);
};

const lifeRing: PrintPainter = (ctx, { accent }) => {
  // One eighth of the ring about the origin: out to radius 5.2, along the outer arc, in to 3.4,
  // and back along the inner arc, which therefore needs the opposite sweep flag.
  const segment = `M3.4 0 H5.2 A5.2 5.2 0 0 1 ${polar(5.2, TAU / 8)} L${polar(3.4, TAU / 8)} A3.4 3.4 0 0 0 3.4 0 Z`;
  for (let k = 0; k < 8; k++) {
    // The number of segments has to stay even, or two of the same colour would meet where the ring
    // closes.
    placed(ctx, 0, -7, (k * TAU) / 8, () => fillShape(ctx, segment, k % 2 ? "#ffffff" : accent));
  }
  circlePath(ctx);
  whiteStroke(ctx, 0.8);
  strokeShape(ctx, "M0 -9.4 V-4.8 M-1.2 -8.6 H1.2 M-1.8 -6 Q0 -3.8 1.8 -6", goldGradient(ctx), 0.9);
  disc(ctx, 0, -9.8, 0.6, "#ffb526");
  smallGloss(ctx, -3.2, -10, 1, 0.5);
  sparkle(ctx, 4.8, -12.6, 1);
};

const ringmasterCoat: PrintPainter = (ctx, { accent }) => {
  rimmed(ctx, "M0 -11 L-4.6 -13 V-9 Z M0 -11 L4.6 -13 V-9 Z", goldGradient(ctx, -13, -9, accent), 0.6);
  disc(ctx, 0, -11, 1, "#c98a12");
  // The gradient is centred on the origin, so each button is moved there by placed. Discs drawn
  // directly at x and y would lie outside its circle and come out in the flat end colour.
  const button = radialRamp(ctx, [-0.3, -0.3, 0.1], [0, 0, 1], [0, "#fff6c0"], [1, "#ffb526"]);
  for (const x of [-2.4, 2.4]) {
    for (const y of [-7, -4.4, -1.8]) placed(ctx, x, y, 0, () => disc(ctx, 0, 0, 0.95, button));
  }
  sparkle(ctx, 0, -5, 1);
};

const scarab: PrintPainter = (ctx, { tinted }) => {
  const shimmer = tinted(0, -10, 5.4, -5, "#39ffd0", "#20b8ff", "#1e4fff");
  mirrored(ctx, () => rimmed(ctx, "M1 -9.4 Q5.6 -11.4 5.4 -6.4 Q4 -4.6 1 -6.4 Z", shimmer, 0.6));
  // The body reaches 2 to either side and is painted over the wings, which start at x = 1, so
  // their roots disappear beneath it.
  oval(ctx, 0, -6.4, 2, 3.6, goldGradient(ctx, -10, -3));
  whiteStroke(ctx, 0.7);
  disc(ctx, 0, -10.4, 1.3, "#ffb526");
  strokeShape(ctx, "M0 -9.6 V-3", "#c98a12", 0.5);
  sparkle(ctx, 4.6, -2.4, 1);
};

const heroCrest: PrintPainter = (ctx, { accent, light, dark, ramp }) => {
  const crest = "M0 -13 L5 -11 L4.4 -5.4 Q3 -2.4 0 -1 Q-3 -2.4 -4.4 -5.4 L-5 -11 Z";
  rimmed(ctx, crest, ramp(-5, -13, 5, -1, light, accent, dark));
  // The gold begins at the star's upper tip: -7.4 - 3.2 = -10.6.
  star(ctx, 0, -7.4, 3.2, 1.4, goldGradient(ctx, -10.6, -4.4));
  whiteStroke(ctx, 0.5);
  sparkle(ctx, 4.8, -13.2, 1);
};

const monsterFace: PrintPainter = (ctx, { tinted }) => {
  mirrored(ctx, () => fillShape(ctx, "M2.4 -11.4 L3.8 -13.4 L4 -10.6 Z", YELLOW));
  disc(ctx, 0, -7, 5, tinted(-5, -12, 5, -2, "#c08bff", "#8a4dff", "#5a2bc8"));
  whiteStroke(ctx, 0.8);
  for (const x of [-1.9, 1.9]) {
    disc(ctx, x, -8.4, 1.4, "#ffffff");
    // Both pupils move 0.3 to the right, so the eyes look the same way. Mirroring one eye would
    // make them squint.
    disc(ctx, x + 0.3, -8.2, 0.7, "#2a1650");
  }
  fillShape(ctx, "M-3 -5.6 Q0 -3 3 -5.6 Z", "#2a1650");
  const teeth =
    "M-2.4 -5.5 L-1.8 -4.6 L-1.2 -5.5 Z M-.6 -5.5 L0 -4.6 L.6 -5.5 Z M1.2 -5.5 L1.8 -4.6 L2.4 -5.5 Z";
  fillShape(ctx, teeth, "#ffffff");
  sparkle(ctx, 4.8, -12.4, 1);
};

const hibiscus: PrintPainter = (ctx, { tinted }) => {
  // Runs from dark red at the flower's centre to pale pink at the petal's tip, in the petal's own
  // coordinates, so it turns with each of the five.
  const petal = tinted(0, 0, 5.2, 0, "#c8143f", "#ff4d73", "#ffb3c8");
  for (let k = 0; k < 5; k++) {
    // Steps of 72 degrees, starting a quarter turn back so that the first petal points straight
    // up.
    placed(ctx, 0, -7, (k * TAU) / 5 - Math.PI / 2, () =>
      rimmed(ctx, "M0 0 C1.6 -1.8 5.2 -2.2 5.2 0 C5.2 2.2 1.6 1.8 0 0 Z", petal, 0.6),
    );
  }
  strokeShape(ctx, "M0 -7 L1.8 -10", YELLOW, 0.8);
  disc(ctx, 1.8, -10, 0.8, YELLOW);
  disc(ctx, 0, -7, 1.1, YELLOW);
  sparkle(ctx, -4.6, -12.4, 1);
};

/**
 * Maps the shape names that callers pass to their painters. Several names describe the garment and
 * not the picture on it: "gi" draws the throwing star and "goldcollar" the scarab, so look a print
 * up here before changing a painter.
 */
const PRINTS: ReadonlyMap<string, PrintPainter> = new Map([
  ["sunweave", sunRays],
  ["vineguard", climbingVine],
  ["runeleaf", runeLeaf],
  ["horizon", horizon],
  ["riftplate", riftPlate],
  ["mistwrap", mistRibbons],
  ["nebula", ringedPlanet],
  ["taffy", taffy],
  ["midway", ferrisWheel],
  ["frostscale", snowflake],
  ["tidearmor", seashell],
  ["starflight", wingedStar],
  ["spiritstitch", spiritFlame],
  ["dragonscale", dragonShield],
  ["tabard", tabard],
  ["gi", throwingStar],
  ["circuit", circuit],
  ["sailor", lifeRing],
  ["ringcoat", ringmasterCoat],
  ["goldcollar", scarab],
  ["herocape", heroCrest],
  ["monsterfur", monsterFace],
  ["hibiscus", hibiscus],
]);

/** True when this family knows the shape and has drawn it. */
export function drawWorldPrint(ctx: CanvasRenderingContext2D, shape: string, accent: string): boolean {
  // The accent is the one colour a caller chooses. The tones and the ramp helpers that the
  // painters take are supplied by paintPrint.
  return paintPrint(PRINTS, ctx, shape, accent);
}
