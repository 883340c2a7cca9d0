/** Prints of the cool collection. */
import { TAU } from "../../core/numbers";
import { oval } from "../kit/artKit";
import {
  clipped,
  disc,
  fillShape,
  mirrored,
  polar,
  rimmed,
  sparkle,
  star,
  strokeShape,
  wedge,
} from "../kit/flatShapes";
import {
  goldGradient,
  sameColor,
  shadeHex,
  smallGloss,
  tintOr,
  WEAR_RAINBOW,
  whiteStroke,
} from "../kit/wearKit";
import { BADGE, type PrintPainter, paintPrint, radialRamp } from "./printParts";

/**
 * Paints small prints for clothes, each within a few units of the point (0, -7). drawCoolPrint
 * passes the PRINTS table to paintPrint, and the painter found there receives the context and a
 * set of tones and gradient makers, of which it takes what it needs. Shapes are layered in call
 * order, and patterns that would spill over are clipped to their outline first. Gradient
 * coordinates are those of the drawing, not of the shape being filled, so moving a shape means
 * moving its gradient too.
 */
const YELLOW = "#ffd84a";

const flames: PrintPainter = (ctx, { tinted }) => {
  for (const [x, height, half] of [
    [-2.8, 8, 2.6],
    [0.4, 11, 3],
    [3.4, 7.4, 2.4],
  ]) {
    // Each row above is x, height and half the base width. The middle one, 0.4, 11 and 3, stands
    // on y = -1.2 from x = -2.6 to 3.4 and has its tip at (1.3, -12.2).
    const tongue =
      `M${x - half} -1.2 Q${x - half - 0.4} ${-1.2 - 0.6 * height} ${x + 0.3 * half} ${-1.2 - height} ` +
      `Q${x + 0.2 * half} ${-1.2 - 0.45 * height} ${x + half} -1.2 Z`;
    // The gradient ends at this tongue's own tip, so short tongues show the whole range of colours
    // too.
    rimmed(ctx, tongue, tinted(0, -1.2, 0, -1.2 - height, "#ff2d6e", "#ff8a1f", "#ffe34a"), 0.6);
  }
  sparkle(ctx, -4.6, -11.6, 1.1);
};

/**
 * One string per row and one character per column; "1" is painted, anything else stays empty.
 */
const HEART_PIXELS = ["0110110", "1111111", "1111111", "0111110", "0011100", "0001000"];

const pixelHeart: PrintPainter = (ctx, { tinted }) => {
  // Squares of 1.3 on a pitch of 1.45 leave gaps of 0.15. The colour is whatever fillStyle holds,
  // so it must be set before the call.
  const drawPixel = (column: number, row: number): void =>
    ctx.fillRect(-5.075 + 1.45 * column, -12 + 1.45 * row, 1.3, 1.3);
  ctx.fillStyle = tinted(-5, -12, 5, -2, "#ff8ab0", "#ff2d55", "#b3123a");
  HEART_PIXELS.forEach((pixels, row) => {
    for (let column = 0; column < pixels.length; column++) if (pixels[column] === "1") drawPixel(column, row);
  });
  ctx.fillStyle = "#ffffff";
  // Repaints a square that is already part of the heart, as a highlight at the upper left.
  drawPixel(1, 1);
  sparkle(ctx, 4.8, -12.6, 1);
};

const tieDye: PrintPainter = (ctx) => {
  for (let k = 0; k < 12; k++) {
    // Twelve wedges of 30 degrees go through the six colours twice, so opposite wedges match.
    const start = (k * TAU) / 12;
    // Overlaps the next one, so that no seam shows.
    wedge(ctx, 0, -7, 5.2, start, start + TAU / 12 + 0.02, WEAR_RAINBOW[k % 6]);
  }
  const spiral: string[] = [];
  // One and a half turns. The radius grows from 0.4 to just over 5, which keeps the line inside
  // the wedges' radius of 5.2.
  for (let angle = 0; angle < 3 * Math.PI; angle += 0.15) spiral.push(polar(0.4 + 0.5 * angle, angle, 0, -7));
  strokeShape(ctx, `M${spiral.join(" L")}`, "rgba(255,255,255,0.75)", 0.8);
  strokeShape(ctx, BADGE, "#ffffff", 0.8);
  sparkle(ctx, 4.6, -12.4, 1.1);
};

const rocket: PrintPainter = (ctx, { accent, ramp }) => {
  fillShape(ctx, "M0 -2.6 Q-1.6 -.4 0 .6 Q1.6 -.4 0 -2.6 Z", "#ff8a1f");
  // The fins' inner edge is at x = 1.6, where the hull is wider than that, so the hull painted
  // next hides the joint.
  mirrored(ctx, () => fillShape(ctx, "M1.6 -6 L3.6 -3 L1.6 -3.4 Z", accent));
  const hull = "M0 -13 Q2.6 -10 1.8 -3 H-1.8 Q-2.6 -10 0 -13 Z";
  rimmed(ctx, hull, ramp(-2, 0, 2, 0, "#c8d2ff", "#ffffff", "#c8d2ff"), 0.6);
  disc(ctx, 0, -8, 1.1, ramp(0, -9, 0, -7, "#41eaff", "#20b8ff", "#1e4fff"));
  sparkle(ctx, -4.4, -11.4, 1, YELLOW);
  sparkle(ctx, 4.4, -8.4, 0.8, YELLOW);
};

const dinosaur: PrintPainter = (ctx, { tinted }) => {
  const head =
    "M-5 -2 L-4.4 -9.4 Q-2 -12.6 2.4 -11.4 Q5.4 -10.6 5.2 -7.6 L.6 -6.8 V-5.2 L3.6 -4.8 Q3 -2 -1 -2 Z";
  rimmed(ctx, head, tinted(-5, -12, 5, -2, "#a8ff6b", "#3fd45a", "#1a9a44"));
  disc(ctx, -0.8, -9.4, 1.3, "#ffffff");
  disc(ctx, -0.5, -9.3, 0.65, "#2a1650");
  // These teeth hang in the notch of the head's outline, between the jaws at y = -6.8 and -5.2; a
  // new outline needs new teeth.
  fillShape(ctx, "M1 -6.9 L1.6 -5.8 L2.2 -7 Z M2.6 -6.9 L3.2 -5.8 L3.8 -7 Z", "#ffffff");
  sparkle(ctx, 4.6, -13, 1, YELLOW);
};

const gamepad: PrintPainter = (ctx, { accent, light, dark, ramp }) => {
  const pad =
    "M-3 -9.4 H3 Q5.6 -9.4 5.4 -5.6 Q5.2 -3 3.6 -3.6 L2.2 -5 H-2.2 L-3.6 -3.6 " +
    "Q-5.2 -3 -5.4 -5.6 Q-5.6 -9.4 -3 -9.4 Z";
  rimmed(ctx, pad, ramp(-5, -9.4, 5, -3, light, accent, dark));
  ctx.fillStyle = "#ffffff";
  // Two bars with the same centre, (-2.7, -7.2), form the cross.
  ctx.fillRect(-3.9, -7.6, 2.4, 0.8);
  ctx.fillRect(-3.1, -8.4, 0.8, 2.4);
  // The four buttons sit one unit from (2.6, -7), one in each direction.
  disc(ctx, 2.6, -8, 0.5, YELLOW);
  disc(ctx, 3.6, -7, 0.5, "#ff2d55");
  disc(ctx, 2.6, -6, 0.5, "#6ee87f");
  disc(ctx, 1.6, -7, 0.5, "#41eaff");
  smallGloss(ctx, -3.4, -8.8, 1.2, 0.4);
  sparkle(ctx, 0, -11.8, 1);
};

const pizza: PrintPainter = (ctx, { tinted }) => {
  const slice = "M-5 -11.4 Q0 -13.4 5 -11.4 L0 -1.4 Z";
  rimmed(ctx, slice, tinted(0, -12, 0, -1.4, "#fff1a6", YELLOW, "#ffb526"));
  // The crust repeats the top curve of the slice, so both paths have to change together.
  fillShape(ctx, "M-5 -11.4 Q0 -13.4 5 -11.4 L4.6 -10.4 Q0 -12.2 -4.6 -10.4 Z", "#d9822b");
  for (const [x, y] of [
    [-1.8, -8.6],
    [1.8, -8.8],
    [0, -5.4],
  ]) {
    const lit = [x - 0.3, y - 0.3, 0.1] as const;
    // The inner circle is shifted up and left by 0.3, which puts the bright spot off centre and
    // makes the slice of sausage look round.
    disc(ctx, x, y, 1.1, radialRamp(ctx, lit, [x, y, 1.2], [0, "#ff8a8a"], [1, "#d61f3c"]));
  }
  sparkle(ctx, 4.6, -2.8, 1);
};

const camouflage: PrintPainter = (ctx, { accent }) => {
  fillShape(ctx, BADGE, "#5c7a3a");
  clipped(ctx, BADGE, () => {
    oval(ctx, -3, -10, 2.6, 1.6, "#3d5226", 0.5);
    oval(ctx, 2.8, -4.4, 2.8, 1.8, "#8aa35a", 0.5);
    oval(ctx, -3.4, -3.8, 2, 1.4, "#a9b98a", 0.5);
    oval(ctx, 3.4, -10.4, 2, 1.4, "#8aa35a", 0.5);
  });
  strokeShape(ctx, BADGE, "#ffffff", 0.8);
  star(ctx, 0, -7, 3.2, 1.4, goldGradient(ctx, -10, -4, accent));
  // No outline is passed, only a width: the stroke follows the path that the star has just left on
  // the context, so nothing that starts a new path may come between them.
  whiteStroke(ctx, 0.5);
  sparkle(ctx, 4.6, -12.4, 1);
};

const chequeredFlag: PrintPainter = (ctx, { accent }) => {
  strokeShape(ctx, "M-4.6 -12.6 V-1.2", goldGradient(ctx), 1);
  const cloth =
    "M-4.2 -12.4 Q-1 -13.6 1.4 -12 Q3.4 -10.8 5.4 -11.6 V-5.4 Q3.4 -4.6 1.4 -5.8 Q-1 -7.4 -4.2 -6.2 Z";
  fillShape(ctx, cloth, "#ffffff");
  clipped(ctx, cloth, () => {
    ctx.fillStyle = accent;
    // Even rows start at column 1 and odd rows at column 0, which gives the chequered pattern. Six
    // columns of 1.6 span the cloth from x = -4.2 to 5.4.
    for (let row = 0; row < 5; row++) {
      // The pattern waves with the cloth.
      for (let column = 1 - (row % 2); column < 6; column += 2) {
        ctx.fillRect(-4.2 + 1.6 * column, -13.4 + 1.6 * row + 0.6 * Math.sin(0.9 * column), 1.6, 1.6);
      }
    }
  });
  strokeShape(ctx, cloth, "#ffffff", 0.7);
  disc(ctx, -4.6, -12.8, 0.8, "#ffb526");
  sparkle(ctx, 3.6, -2.6, 1);
};

const galaxyCat: PrintPainter = (ctx, { accent }) => {
  // Both lower corners of an ear lie inside the head's oval, so the head must come second to hide
  // them.
  mirrored(ctx, () => rimmed(ctx, "M1.6 -10.6 L4.4 -12.8 L4.6 -8.4 Z", "#5a2bc8", 0.6));
  const purple = "#7a4dff";
  // The light starts at the upper left, and the outer radius of 5.4 takes in the whole width of
  // the head. The edge is the accent darkened by 0.65, except that the purple named above has a
  // fixed dark tone.
  const fur = radialRamp(
    ctx,
    [-1.6, -8.4, 0.5],
    [0, -6.8, 5.4],
    [0, tintOr(accent, purple, "#ff5ec8")],
    [0.5, accent],
    [1, sameColor(accent, purple) ? "#24145e" : shadeHex(accent, -0.65)],
  );
  oval(ctx, 0, -6.8, 5, 4.4, fur);
  whiteStroke(ctx, 0.8);
  for (const x of [-2, 2]) star(ctx, x, -7.2, 1.5, 0.65, YELLOW);
  fillShape(ctx, "M-.6 -5.4 H.6 L0 -4.7 Z", "#ff9ad5");
  disc(ctx, -3, -4.4, 0.35, "#ffffff");
  disc(ctx, 3.2, -9.6, 0.35, "#ffffff");
  disc(ctx, 1.4, -3.4, 0.35, "#ffffff");
  sparkle(ctx, 4.8, -2.4, 1);
};

const PRINTS: ReadonlyMap<string, PrintPainter> = new Map([
  ["flames", flames],
  ["pixelheart", pixelHeart],
  ["tiedye", tieDye],
  ["rocket", rocket],
  ["dino", dinosaur],
  ["gamepad", gamepad],
  ["pizza", pizza],
  ["camo", camouflage],
  ["racingflag", chequeredFlag],
  ["galaxycat", galaxyCat],
]);

/** True when this family knows the shape and has drawn it. */
export function drawCoolPrint(ctx: CanvasRenderingContext2D, shape: string, accent: string): boolean {
  return paintPrint(PRINTS, ctx, shape, accent);
}
