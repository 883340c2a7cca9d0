/** Hats of the neo collection: gradients that follow one tint, outlined in white. */
import { isBackView, isSideView, oval, type Surface } from "../kit/artKit";
import { bar, clipped, disc, fillShape, mirrored, placed, rimmed, strokeShape } from "../kit/flatShapes";
import {
  neoBrim,
  neoDome,
  neoHighlight,
  neoSparkle,
  type Ramp,
  sameColor,
  shadeHex,
  threeStopGradient,
  tintedGradient,
  wearStar,
  whiteStroke,
} from "../kit/wearKit";
import { paintShape } from "./painters";

/** `ramp` gives the designed colours, or a ramp round the tint. */
type NeoPainter = (ctx: Surface, ramp: Ramp, tint: string | null) => void;

/** The cuff of a beanie, with a gradient from side to side. */
function cuff(ctx: Surface, c0: string, c1: string, c2: string): void {
  // The gradient spans x = -14 to 14. The beanies below pass fixed colours, so their cuffs stay
  // the same when a tint changes the dome.
  neoBrim(ctx, threeStopGradient(ctx, -14, 0, 14, 0, c0, c1, c2));
}

const berryBeanie: NeoPainter = (ctx, ramp) => {
  neoDome(ctx, 13, 12.5, ramp(-12, -12, 12, 0, "#ff8ab0", "#ff2d55", "#b3123a"));
  for (const [x, y] of [
    [-8, -6],
    [-2, -8.5],
    [4, -6.5],
    [9, -8],
    [-5, -11],
    [2, -12.3],
    [-10, -3.5],
    [8, -3.8],
  ]) {
    oval(ctx, x, y, 0.7, 1.2, "#ffe58a");
  }
  neoHighlight(ctx, -6, -8);
  cuff(ctx, "#c8143f", "#ff4d73", "#c8143f");
  const leaf = threeStopGradient(ctx, 0, 0, 7.5, 0, "#1fae4b", "#5ee86a", "#a8ff6b");
  // The leaf path points along positive x, so a quarter turn aims it down the crown, and the
  // spreads fan the five out by up to 1.25 radians. The middle one reaches from y = -12 to -4.5.
  // The leaf gradient is laid in the same coordinates and turns with them.
  for (const spread of [-1.25, -0.62, 0, 0.62, 1.25]) {
    placed(ctx, 0, -12, Math.PI / 2 + spread, () =>
      rimmed(ctx, "M0 0 Q3 -2.6 7.5 0 Q3 2.6 0 0 Z", leaf, 0.6),
    );
  }
  bar(ctx, -1, -16.5, 2, 5, 1, "#1fae4b");
  neoSparkle(ctx, 11, -12, 1.8);
};

const phoenixHelm: NeoPainter = (ctx, ramp) => {
  // The flames go down before the dome, which hides their feet at y = -10. Each gradient ends at
  // that flame's own tip, so the yellow lies at the point whether it is -20 or -23 high.
  for (const [left, right, tipX, tipY] of [
    [-7, -1, -6, -20],
    [-3, 3, 0, -23],
    [1, 7, 6, -20],
  ]) {
    const flame = `M${left} -10 Q${left - 1} -16 ${tipX} ${tipY} Q${right} -16 ${right} -10 Z`;
    fillShape(ctx, flame, threeStopGradient(ctx, 0, -10, 0, tipY, "#ff2d6e", "#ff8a1f", "#ffe34a"));
  }
  neoDome(ctx, 13.5, 13, ramp(-13, 0, 13, -13, "#ff2d6e", "#ff8a1f", "#ffd84a"));
  neoHighlight(ctx, -6.5, -8);
  bar(ctx, -13.8, -4.5, 27.6, 5, 2.4, threeStopGradient(ctx, -14, 0, 14, 0, "#ffb526", "#fff1a6", "#ffb526"));
  // Outlines the band through the path that `bar` has just left current, so the two calls must
  // stay together.
  whiteStroke(ctx, 1.1);
  if (!isBackView()) rimmed(ctx, "M0 -5 L2.6 -2 L0 1 L-2.6 -2 Z", "#ff2d6e", 0.7);
  neoSparkle(ctx, 12, -15, 2);
};

const surfCap: NeoPainter = (ctx, ramp) => {
  const crown = "M-12.8 0 A12.8 10.8 0 0 1 12.8 0 Z";
  rimmed(ctx, crown, ramp(-12, 0, 12, -11, "#1e4fff", "#20b8ff", "#8af7ff"), 1.1);
  const wave =
    "M-14 -2 Q-8 -9 -2 -5 Q3 -2 6 -7 Q9 -10 14 -6 L14 -3.6 Q9 -7 6.5 -4 Q2 .5 -3 -2.8 Q-8 -6 -14 .5 Z";
  // The wave is wider than the crown, 14 against 12.8 to either side, and the clip trims it to the
  // crown's outline.
  clipped(ctx, crown, () => fillShape(ctx, wave, "#ffffff"));
  neoHighlight(ctx, -5.5, -6.3);
  if (!isBackView()) {
    // The bill moves from 3 to 7 units off centre in the side view, and from behind it is left
    // out.
    placed(ctx, isSideView() ? 7 : 3, 0.5, 0, () => {
      const bill = threeStopGradient(ctx, -13, 0, 14, 4, "#1e3cff", "#1e4fff", "#20b8ff");
      rimmed(ctx, "M14 0 A14 4.4 0 0 1 -14 0 Z", bill, 1.1);
    });
  }
  disc(ctx, 0, -10.6, 1.9, "#ffd84a");
  neoSparkle(ctx, -12, -11, 1.8, "#ffd84a");
};

const candyBucket: NeoPainter = (ctx, ramp) => {
  oval(ctx, 0, 0.5, 17.5, 5, ramp(-17, 0, 17, 0, "#ff9ad5", "#ff5eb4", "#c72f86"));
  whiteStroke(ctx, 1.1);
  const crown = "M-12 -.5 L-9.5 -11 Q0 -14 9.5 -11 L12 -.5 Q0 2 -12 -.5 Z";
  rimmed(ctx, crown, ramp(-12, -12, 12, 0, "#ffc2e6", "#ff5eb4", "#d93a93"), 1.1);
  let icing = "M-10 -9.8 Q0 -13.4 10 -9.8";
  // The icing's outline has reached its right end when the drips start, so the rows must run from
  // right to left, or it would cross itself. A drip goes down at x + 1.2 and comes back up at x -
  // 1.2: the length 5.8 at x = -2 ends at y = -3.6.
  for (const [x, length] of [
    [8.5, 3.6],
    [5, 5.4],
    [1.5, 3],
    [-2, 5.8],
    [-5.5, 3.4],
    [-8.8, 4.6],
  ]) {
    const end = -9.4 + length;
    icing += `L${x + 1.2} -9.4 Q${x + 1.3} ${end} ${x} ${end} Q${x - 1.3} ${end} ${x - 1.2} -9.4`;
  }
  fillShape(ctx, `${icing} Z`, "#fff4fb");
  for (const [x, y, turn, color] of [
    [-7, -3, 0.5, "#ffd84a"],
    [-3, -6, 2, "#41eaff"],
    [2, -4, 1.1, "#6ee87f"],
    [6.5, -6, 2.4, "#8a6bff"],
    [8, -2.5, 0.9, "#ff8a1f"],
    [-9.5, -6.5, 2, "#ffd84a"],
  ] as const) {
    placed(ctx, x, y, turn, () => strokeShape(ctx, "M-1.2 0 L1.2 0", color, 1.1));
  }
  neoSparkle(ctx, 13, -9, 1.8);
};

const galaxyBeanie: NeoPainter = (ctx, _ramp, tint) => {
  const violet = "#7a4dff";
  // `ramp` makes linear gradients between two points, so this painter leaves it unused, builds a
  // radial one and handles the tint itself.
  const sky = ctx.createRadialGradient(-4, -8, 1, 0, -4, 15);
  // No tint, or a tint equal to the designed violet, selects the designed colours. Since the null
  // test is part of this constant, the compiler knows that tint is a string wherever `designed` is
  // false.
  const designed = tint === null || sameColor(tint, violet);
  sky.addColorStop(0, designed ? "#ff5ec8" : shadeHex(tint, 0.45));
  sky.addColorStop(0.45, designed ? violet : tint);
  sky.addColorStop(1, designed ? "#24145e" : shadeHex(tint, -0.6));
  neoDome(ctx, 13, 12.5, sky);
  for (const [x, y, r] of [
    [-7, -9, 0.7],
    [5, -10, 0.9],
    [8, -5, 0.6],
    [-2, -5, 0.6],
    [1, -12, 0.5],
  ]) {
    disc(ctx, x, y, r, "#ffffff");
  }
  // The glow shares its centre with the star drawn later. It fades to nothing at radius 9, and the
  // clip keeps it on the crown, so the space round the star stays clear.
  const glow = ctx.createRadialGradient(0, -14.5, 3, 0, -14.5, 9);
  glow.addColorStop(0, "rgba(255,216,74,0.8)");
  glow.addColorStop(1, "rgba(255,216,74,0)");
  clipped(ctx, "M-13 0 A13 12.5 0 0 1 13 0 Z", () => disc(ctx, 0, -14.5, 9, glow));
  neoSparkle(ctx, -9, -4, 1.4);
  cuff(ctx, "#39ffd0", "#41eaff", "#8a6bff");
  // Leaves the star as the current path, which the fill and the white outline below both use.
  wearStar(ctx, 0, -14.5, 4.4, 1.9);
  ctx.fillStyle = "#ffd84a";
  ctx.fill();
  whiteStroke(ctx, 0.8);
};

const tigerBeanie: NeoPainter = (ctx, ramp) => {
  // One ear is described and drawn on both sides. The dome follows, so it covers the lower part of
  // the ears, and from behind the pink inside is omitted.
  mirrored(ctx, () => {
    disc(ctx, 9, -10.5, 4.2, "#ff8a1f");
    whiteStroke(ctx, 1.1);
    if (!isBackView()) disc(ctx, 9, -10.5, 2.2, "#ffb3c8");
  });
  neoDome(ctx, 13, 12, ramp(-12, -12, 12, 0, "#ffc35a", "#ff8a1f", "#e8600f"));
  // The stripes hang from y = -13, above the dome's top at -12, so the clip is needed to cut them
  // off along its curve.
  clipped(ctx, "M-13 0 A13 12 0 0 1 13 0 Z", () => {
    for (const [x, turn] of [
      [-12, 0.3],
      [-6, 0.1],
      [0, 0],
      [6, -0.1],
      [12, -0.3],
    ]) {
      placed(ctx, x, -13, turn, () => fillShape(ctx, "M-1.4 0 L1.4 0 L0 6 Z", "#2a1240"));
    }
  });
  neoHighlight(ctx, -6, -7);
  cuff(ctx, "#ffffff", "#ffe9c8", "#ffffff");
  neoSparkle(ctx, 13, -13, 1.8, "#ffd84a");
};

const dinoBeanie: NeoPainter = (ctx, ramp) => {
  // Laid out in the horn's own coordinates, from foot to tip, so one gradient serves the five
  // horns however they are placed and turned.
  const horn = threeStopGradient(ctx, 0, 1, 0, -6, "#ff8a1f", "#ffb526", "#ffe34a");
  for (const [x, y, turn] of [
    [-9.5, -8, -0.9],
    [-4.5, -11.3, -0.35],
    [1, -12.2, 0.05],
    [6.5, -10.6, 0.5],
    [10.5, -6.8, 1],
  ]) {
    // The turns grow from -0.9 on the left to 1 on the right, which makes the horns stand out from
    // the curve of the crown. The dome drawn next covers their feet.
    placed(ctx, x, y, turn, () => rimmed(ctx, "M-3 1 L0 -6 L3 1 Z", horn, 0.8));
  }
  neoDome(ctx, 13, 12.5, ramp(-12, -12, 12, 0, "#a8ff6b", "#3fd45a", "#1a9a44"));
  // Translucent white lightens whatever lies below, so the spots suit a tinted dome as well.
  const spot = "rgba(255,255,255,0.35)";
  disc(ctx, 5, -6, 1.8, spot);
  disc(ctx, -3, -9, 1.3, spot);
  disc(ctx, 8, -9, 1, spot);
  neoHighlight(ctx, -6.5, -7.5);
  cuff(ctx, "#1a9a44", "#2fbf55", "#1a9a44");
  neoSparkle(ctx, -13, -12, 1.8);
};

const butterflyBand: NeoPainter = (ctx, ramp) => {
  ctx.beginPath();
  ctx.ellipse(0, 9, 14, 12.6, 0, Math.PI * 1.08, Math.PI * 1.92);
  // Both strokes run along the same arc: the white one is 5 wide and the coloured one 3.4, which
  // leaves a white rim of 0.8 on either side. In the other order the white would cover the colour.
  whiteStroke(ctx, 5);
  ctx.strokeStyle = ramp(-14, 0, 14, 0, "#ff8ad8", "#8a6bff", "#41eaff");
  ctx.lineWidth = 3.4;
  ctx.stroke();
  // Drawn round its own middle, so the last argument of `placed` can enlarge it by 1.4 without
  // shifting it. The body comes after the wings and hides the seam where they meet.
  const butterfly = () => {
    const wing = "M0 0 C3 -7 9 -7 8 -1 C7.5 1 4 1 0 0 C4 1.5 6 5 3.5 6 C1.5 6.5 .4 3 0 0 Z";
    const shine = threeStopGradient(ctx, 0, -6, 8, 6, "#41eaff", "#8a6bff", "#ff8ad8");
    mirrored(ctx, () => {
      rimmed(ctx, wing, shine, 0.9);
      disc(ctx, 5.5, -3, 1.1, "rgba(255,255,255,0.85)");
    });
    oval(ctx, 0, 0.6, 1, 3.6, "#2a1650");
  };
  // From behind, the butterfly changes to the other half of the picture, which keeps it on the
  // same side of the head.
  placed(ctx, isBackView() ? -7 : 7, -9, 0, butterfly, 1.4);
  neoSparkle(ctx, -11, -7, 1.6);
};

const HATS: ReadonlyMap<string, NeoPainter> = new Map([
  ["berrybeanie", berryBeanie],
  ["phoenixhelm", phoenixHelm],
  ["surfcap", surfCap],
  ["candybucket", candyBucket],
  ["galaxybeanie", galaxyBeanie],
  ["tigerbeanie", tigerBeanie],
  ["dinobeanie", dinoBeanie],
  ["flutterband", butterflyBand],
]);

/** True when this family knows the shape and has drawn it. Without a tint a hat shows its designed colours. */
export function drawNeoHat(ctx: Surface, shape: string, tint: string | null = null): boolean {
  // Binds the context, the tint and the fixed last argument, so that painters name just the line
  // and the three designed colours.
  const ramp: Ramp = (...stops) => tintedGradient(ctx, ...stops, tint, 0.5);
  // The callback runs for the painter found under the shape. It gets the raw tint beside `ramp`
  // for galaxyBeanie, which mixes its own stops.
  return paintShape(HATS, ctx, shape, (paint) => paint(ctx, ramp, tint));
}
