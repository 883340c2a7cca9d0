/** Prints of the neo collection, whose gradients follow the accent, and the galaxy. */
import { oval, type Surface } from "../kit/artKit";
import {
  bar,
  clipped,
  disc,
  fillShape,
  mirrored,
  placed,
  polar,
  rimmed,
  sparkle,
  strokeArc,
  strokeShape,
} from "../kit/flatShapes";
import { mixHex, sameColor, whiteStroke } from "../kit/wearKit";
import { type PrintPainter, paintPrint, radialRamp } from "./printParts";

/**
 * Paints a shirt's emblem around (0, -7), in drawing units with y growing downward. drawNeoTee
 * sends the galaxy to its own function and looks up other names in TEES through paintPrint, which
 * builds inks from the accent and runs the painter, or returns false with nothing drawn. Painters
 * use `tinted` for gradients that may follow the accent and `ramp` for colours that stay as
 * designed. Later calls cover earlier ones, so statement order is stacking order.
 */
const YELLOW = "#ffd84a";

const berry: PrintPainter = (ctx, { tinted }) => {
  const flesh = tinted(-5, -11, 5, -1, "#ff8ab0", "#ff2d55", "#b3123a");
  rimmed(ctx, "M0 -1 C-6 -5 -5.5 -11.5 0 -10.6 C5.5 -11.5 6 -5 0 -1 Z", flesh);
  for (const [x, y] of [
    [-2.5, -7.5],
    [1, -8.2],
    [3, -5.6],
    [-1, -4.6],
    [0.6, -2.8],
    [-3.2, -5.2],
  ]) {
    oval(ctx, x, y, 0.45, 0.75, "#ffe58a");
  }
  // Five leaf tips fan over the upper half circle, with a notch nearer the middle after each. The
  // sine is negative from π to 2π, which lifts them: k = 0 gives (-3.4, -11.6) and k = 2 gives (0,
  // -13.4).
  let leaves = "M0 -10.4";
  for (let k = 0; k <= 4; k++) {
    const angle = Math.PI * (1 + k / 4);
    leaves += `L${3.4 * Math.cos(angle)} ${-11.6 + 1.8 * Math.sin(angle)} L${1.2 * Math.cos(angle + 0.4)} -11.2`;
  }
  fillShape(ctx, `${leaves} Z`, "#3fd45a");
  sparkle(ctx, 4.5, -11.5, 1.2);
};

const flameCrest: PrintPainter = (ctx, { ramp, tinted }) => {
  const gold = ramp(-5, -12, 5, 0, "#fff1a6", "#ffb526", "#e8900f");
  rimmed(ctx, "M-5 -12 H5 V-6 Q5 -2 0 0 Q-5 -2 -5 -6 Z", gold);
  const flame =
    "M0 -10.6 Q3.6 -7 2.6 -4 Q1.8 -1.8 0 -1.6 Q-2.6 -1.8 -2.8 -4.2 Q-2.8 -6 -1.2 -7.2 " +
    "Q-.8 -5.6 .2 -5.4 Q.8 -8 0 -10.6 Z";
  fillShape(ctx, flame, tinted(0, -1.6, 0, -10.6, "#ff2d6e", "#ff8a1f", "#ffe34a"));
  sparkle(ctx, 4.6, -12.4, 1.2);
};

const waveBadge: PrintPainter = (ctx, { tinted }) => {
  const badge = "M5.4 -6.5 A5.4 5.4 0 1 1 -5.4 -6.5 A5.4 5.4 0 1 1 5.4 -6.5 Z";
  fillShape(ctx, badge, tinted(0, -12, 0, -1, "#8af7ff", "#20b8ff", "#1e4fff"));
  // The wave runs out to x ±6 and y 0, past the circle of radius 5.4, so the clip trims it. The
  // white edge comes after the clip and covers the cut at full width.
  clipped(ctx, badge, () => {
    disc(ctx, -2, -9, 1.8, YELLOW);
    const wave =
      "M-6 -2 Q-4 -7.5 1 -7.6 Q5 -7.6 5 -4.8 Q4.6 -3 2.6 -3.6 Q1.4 -4.5 2.6 -5.6 Q-.6 -5 .6 -1 " +
      "H6 V0 H-6 Z";
    rimmed(ctx, wave, "#1e3cff", 0.9);
  });
  strokeShape(ctx, badge, "#ffffff", 0.9);
  sparkle(ctx, 4.6, -11.6, 1.2);
};

const donut: PrintPainter = (ctx, { ramp, tinted }) => {
  disc(ctx, 0, -6.5, 5.3, ramp(0, -12, 0, -1, "#ffcf8a", "#e9963f", "#a8642a"));
  whiteStroke(ctx, 0.8);
  // Thirty points, 12 degrees apart. In the lower half, where the sine is positive, every third
  // one drips from radius 4.4 to 5, as at k = 3; dough of radius 5.3 still shows outside.
  const icing = Array.from({ length: 30 }, (_, k) => {
    const angle = (2 * Math.PI * k) / 30;
    const drip = k % 3 === 0 && Math.sin(angle) > 0 ? 0.6 : 0;
    return polar(4.4 + drip, angle, 0, -6.5);
  });
  fillShape(ctx, `M${icing.join(" L")} Z`, tinted(-4, -11, 4, -2, "#ffc2e6", "#ff5eb4", "#c72f86"));
  disc(ctx, 0, -6.5, 1.6, "#8a4a1c");
  for (const [x, y, turn, color] of [
    [-2.8, -8.6, 0.4, "#ffffff"],
    [2.6, -9, 2, YELLOW],
    [3.4, -5.2, 1, "#41eaff"],
    [-3.4, -4.6, 2.2, "#6ee87f"],
    [0, -3.4, 0.2, "#8a6bff"],
    [-0.4, -9.8, 1.4, "#ffffff"],
  ] as const) {
    placed(ctx, x, y, turn, () => strokeShape(ctx, "M-1 0 H1", color, 0.9));
  }
  sparkle(ctx, 4.8, -11.6, 1.2);
};

const gemHeart: PrintPainter = (ctx, { tinted }) => {
  const heart = "M0 -1 C-7 -5.5 -5 -12.5 0 -9.2 C5 -12.5 7 -5.5 0 -1 Z";
  rimmed(ctx, heart, tinted(-5, -11, 5, -1, "#ff9ad5", "#ff5eb4", "#8a6bff"));
  clipped(ctx, heart, () => {
    const facets = "M-5 -7.5 H5 M-2.6 -10.4 L-1.2 -7.5 L0 -1 L1.2 -7.5 L2.6 -10.4";
    strokeShape(ctx, facets, "rgba(255,255,255,0.55)", 0.7);
    fillShape(ctx, "M-4.6 -7.5 H-1.2 L0 -1 Z", "rgba(255,255,255,0.4)");
  });
  sparkle(ctx, 4.4, -11.2, 1.3);
};

const tigerPaw: PrintPainter = (ctx, { tinted }) => {
  const pads = tinted(-5, -12, 5, -1, "#ffc35a", "#ff8a1f", "#e8600f");
  oval(ctx, 0, -4, 3.6, 3, pads);
  whiteStroke(ctx, 0.8);
  for (const [x, y] of [
    [-4, -8],
    [-1.4, -10.2],
    [1.4, -10.2],
    [4, -8],
  ]) {
    // The tilt follows x, from -0.32 at x -4 to 0.32 at x 4, so the toes fan outward.
    oval(ctx, x, y, 1.4, 1.8, pads, 0.08 * x);
    whiteStroke(ctx, 0.7);
  }
  oval(ctx, -1.2, -5, 1.2, 0.7, "rgba(255,255,255,0.45)", -0.4);
  sparkle(ctx, 4.8, -12, 1.2, YELLOW);
};

const dinoSpikes: PrintPainter = (ctx, { ramp, tinted }) => {
  bar(ctx, -2.2, -12.5, 4.4, 12, 2.2, tinted(0, -12, 0, 0, "#a8ff6b", "#3fd45a", "#1a9a44"));
  whiteStroke(ctx, 0.7);
  // The ramp is in one spike's own coordinates. Canvas applies the current transform to a gradient
  // when filling, so `placed` carries it along and it serves all the spikes.
  const horn = ramp(2, 0, 5.2, 1.6, "#ff8a1f", "#ffb526", "#ffe34a");
  mirrored(ctx, () => {
    for (const y of [-11, -7.6, -4.2]) {
      placed(ctx, 0, y, 0, () => fillShape(ctx, "M2 0 L5.2 1.6 L2 3 Z", horn));
    }
  });
  sparkle(ctx, -4.4, -1.6, 1.2);
};

const butterfly: PrintPainter = (ctx, { tinted }) => {
  const wing =
    "M0 -7 C2 -12 5.6 -12 5.2 -7.6 C5 -6.4 2.6 -6.4 0 -7 C2.6 -6.4 4.4 -4 2.6 -2.6 C1.2 -2 .3 -4 0 -7 Z";
  const shine = tinted(0, -12, 5.4, -2.6, "#41eaff", "#8a6bff", "#ff8ad8");
  mirrored(ctx, () => {
    rimmed(ctx, wing, shine, 0.7);
    disc(ctx, 3.6, -9, 0.8, "rgba(255,255,255,0.85)");
  });
  oval(ctx, 0, -6.6, 0.8, 3.4, "#2a1650");
  sparkle(ctx, 4.8, -1.8, 1.2);
};

const TEES: ReadonlyMap<string, PrintPainter> = new Map([
  ["berrytee", berry],
  ["flamecrest", flameCrest],
  ["wavebadge", waveBadge],
  ["donuttee", donut],
  ["gemheart", gemHeart],
  ["tigerpaw", tigerPaw],
  ["dinospikes", dinoSpikes],
  ["butterflytee", butterfly],
]);

function drawGalaxy(ctx: Surface, color: string, accent: string): void {
  // Alpha digits are appended to both colours, so they must have the form #rrggbb; addColorStop
  // throws on a malformed colour. The rim is `color` at zero alpha, which lets the glow fade out.
  const halo = radialRamp(
    ctx,
    [0, -7, 0],
    [0, -7, 10],
    [0, `${accent}dd`],
    [0.55, "#ff5ec8aa"],
    [1, `${color}00`],
  );
  disc(ctx, 0, -7, 10, halo);
  // The half starting at π is the upper one. It is drawn before the planet and the lower half
  // after it, so the ring passes behind and then in front.
  const halfRing = (start: number) =>
    placed(ctx, 0, -7, -0.35, () => strokeArc(ctx, 0, 0, 7.5, 2.3, start, start + Math.PI, "#ffffff", 1.4));
  const [lit, deep] = sameColor(accent, "#39ffd0")
    ? ["#fff6c0", "#ffb21e"]
    : [mixHex(accent, "#ffffff", 0.6), accent];
  halfRing(Math.PI);
  disc(ctx, 0, -7, 3.8, radialRamp(ctx, [-1.2, -8.4, 0.3], [0, -7, 4], [0, lit], [1, deep]));
  halfRing(0);
  sparkle(ctx, -7, -12, 1.8);
  sparkle(ctx, 7.5, -3, 1.5);
  sparkle(ctx, 6, -12.5, 1.1);
  sparkle(ctx, -6.5, -2.5, 1);
}

/** True when this family knows the shape and has drawn it. */
export function drawNeoTee(ctx: Surface, shape: string, color: string, accent: string): boolean {
  // The galaxy's halo needs `color`, while a PrintPainter gets inks made from the accent alone, so
  // it can't be an entry in TEES.
  if (shape !== "galaxy") return paintPrint(TEES, ctx, shape, accent);
  drawGalaxy(ctx, color, accent);
  return true;
}
