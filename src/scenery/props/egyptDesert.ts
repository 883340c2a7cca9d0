/** Oasis, market, pottery, dunes and rocks of the desert. */
import {
  across,
  ballGradient,
  blend,
  fillCurve,
  fillEllipse,
  fillPolygon,
  fillRect,
  fillRoundRect,
  inClip,
  inFrame,
  linearGradient,
  pickByHue,
  shadedBall,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  withMirrorImage,
  withoutInk,
} from "../kit";
import type { Ctx, PropArtSet, PropPainter } from "../types";
import {
  EGYPT_LAPIS,
  EGYPT_LINEN,
  EGYPT_PALM,
  EGYPT_SAND,
  EGYPT_TERRACOTTA,
  EGYPT_TURQUOISE,
  EGYPT_WOOD,
  paintDatePalm,
  paintGlyphBand,
} from "./egyptShapes";

// ---------------------------------------------------------------- oasis

const REEDS: readonly (readonly [x: number, height: number, lean: number])[] = [
  [-24, 13, -2],
  [-21, 10, 1],
  [21, 12, 2],
  [24, 9, -1],
  [-14, 8, 0],
  [16, 8, 1],
];

/**
 * The pool is built from three ellipses, each smaller than the last, so that sand and then grass
 * remain as rims round the water. Palms, reeds and jar follow in that order, each in front of what
 * came before.
 */
const oasispool: PropPainter = (ctx) => {
  fillEllipse(ctx, 0, -6, 34, 13, across(ctx, EGYPT_SAND, -34, 34, 0.45));
  fillEllipse(ctx, 0, -6.5, 30, 11, blend(ctx, 0, -17.5, 0, 4.5, "#86b55a", "#4a7434"));
  const { light, mid, dark } = EGYPT_TURQUOISE;
  fillEllipse(ctx, 0, -6.5, 24, 8.4, ballGradient(ctx, -4, -9, 24, light, mid, dark));
  // Angles between pi and two pi lie on the upper half of an ellipse, so both glints arch upwards.
  strokeEllipse(ctx, -5, -7, 10, 3, "rgba(255,255,255,0.5)", 1, 3.4, 5.4);
  strokeEllipse(ctx, 8, -3.4, 8, 2.2, "rgba(255,255,255,0.5)", 1, 3.5, 5.6);

  paintDatePalm(ctx, -16, -12, 40, -1);
  paintDatePalm(ctx, 14, -10, 32, 1);
  REEDS.forEach(([x, height, lean], i) => {
    // The control point stays straight above the root, so a reed rises upright before it bends.
    // The first, 13 high with lean -2, ends 4.8 to the left at y = -17.
    const tip = x + 2.4 * lean;
    strokeCurve(ctx, [x, -4, x, -4 - 0.6 * height, tip, -4 - height], EGYPT_PALM.dark, 1.5, "round");
    // Positions 0 and 2 are the two tallest reeds. Reordering the list would give the heads to
    // others.
    if (i === 0 || i === 2) fillEllipse(ctx, tip, -5 - height, 1.2, 2.6, EGYPT_TERRACOTTA.dark);
  });
  fillEllipse(ctx, 27, -3.6, 4.4, 5.2, across(ctx, EGYPT_TERRACOTTA, 22.6, 31.4), 0.35);
  fillEllipse(ctx, 29.6, -7.6, 2.2, 1.2, EGYPT_TERRACOTTA.dark, 0.35);
  return true;
};

// ---------------------------------------------------------------- market

const FRUIT: readonly (readonly [x: number, y: number, color: string])[] = [
  [-15, -22, "#d84f3c"],
  [-11.4, -22.6, "#e8a13c"],
  [-13, -24.4, "#c4432f"],
  [10, -22.2, "#7fae3c"],
  [14, -22.6, "#d8b03c"],
];

function paintBasket(ctx: Ctx, x: number): void {
  // Gradient coordinates are not relative to the basket, so they have to move with x for both
  // baskets to be shaded alike.
  const weave = linearGradient(ctx, x - 6, 0, x + 6, 0, [
    [0, "#e0b978"],
    [0.45, "#c39a52"],
    [1, "#8a6a34"],
  ]);
  fillPolygon(ctx, [x - 6, -14, x - 4.4, -20.4, x + 4.4, -20.4, x + 6, -14], weave);
  for (const y of [-18.4, -16.2]) strokeLine(ctx, [x - 5.2, y, x + 5.2, y], "rgba(110,80,40,0.4)", 0.8);
}

const markettent: PropPainter = (ctx, hue) => {
  // Three choices, matching the 3 buckets that egypt.ts registers for this prop.
  const stripe = pickByHue(hue, [EGYPT_TERRACOTTA, EGYPT_LAPIS, EGYPT_TURQUOISE]).mid;
  // The doubled point 20, -13 is control and end point at once, which keeps the right side of the
  // hanging straight while top and bottom sag.
  const cloth = [-20, -29, 0, -25, 20, -29, 20, -13, 20, -13, 0, -12, -20, -13];
  fillCurve(ctx, cloth, across(ctx, EGYPT_LINEN, -20, 20, 0.45));
  paintGlyphBand(ctx, -15, -25, 30, 7, "rgba(119,57,28,0.5)", 6);
  for (const x of [-22, 22]) fillRect(ctx, x - 1.6, -34, 3.2, 34, across(ctx, EGYPT_WOOD, x - 1.6, x + 1.6));

  // The legs reach up to y = -10 and the counter down to -9.6, so painting the counter afterwards
  // hides the joint.
  for (const x of [-20, 17]) fillRect(ctx, x, -10, 3, 10, "#5b4023");
  const counter = linearGradient(ctx, 0, -14, 0, -9.6, [
    [0, "#c39a63"],
    [0.4, "#a67c48"],
    [1, "#6d4e2b"],
  ]);
  fillRoundRect(ctx, -24, -14, 48, 4.4, 1.4, counter);
  for (const x of [-13, 12]) paintBasket(ctx, x);
  // The fruit has fixed positions that suit the baskets at -13 and 12: the first three belong to
  // the left one, the last two to the right. Moving a basket means changing that list too.
  for (const [x, y, color] of FRUIT) shadedBall(ctx, x, y, 2.2, "#ffffff", color, "rgba(90,40,20,0.9)");
  for (const [x, y] of [
    [-1, -16.4],
    [3, -16.8],
  ]) {
    fillEllipse(ctx, x, y, 4, 2, "#d8a95e", 0.15);
  }

  // The awning comes last to hang in front of poles and cloth. It must be the path filled directly
  // before the clip, which trims the straight stripes to its sagging edges.
  fillCurve(ctx, [-26, -34, 0, -27, 26, -34, 26, -30, 26, -30, 0, -23, -26, -30], EGYPT_LINEN.light);
  inClip(ctx, () => {
    // Nine stripes 6 apart, the outer ones ending at x = -25.8 and 25.8, just inside the awning.
    for (let k = -4; k <= 4; k++) fillRect(ctx, 6 * k - 1.8, -36, 3.6, 14, stripe);
  });
  return true;
};

// ---------------------------------------------------------------- pottery

/** An amphora on its foot at the origin. */
function paintPot(ctx: Ctx, w: number, h: number, band: string): void {
  // The signed width mirrors the handle. Both handles are drawn before the body, which then covers
  // their lower ends.
  for (const side of [-w, w]) {
    const handle = [0.16 * side, -0.97 * h, 0.62 * side, -1.02 * h, 0.36 * side, -0.64 * h];
    strokeCurve(ctx, handle, EGYPT_TERRACOTTA.dark, 1.6, "round");
  }
  const pot = [-0.22, 0, -0.5, -0.3, -0.38, -0.72, -0.3, -1, 0, -1, 0.3, -1, 0.38, -0.72, 0.5, -0.3, 0.22, 0];
  // The outline is stored in fractions, with x at even and y at odd positions. For a pot 15 wide
  // and 22 high, -0.38, -0.72 becomes -5.7, -15.84.
  fillCurve(
    ctx,
    pot.map((value, i) => value * (i % 2 === 0 ? w : h)),
    across(ctx, EGYPT_TERRACOTTA, -w / 2, w / 2, 0.4),
  );
  inClip(ctx, () => fillRect(ctx, -0.4 * w, -0.56 * h, 0.8 * w, 0.1 * h, band));
  fillEllipse(ctx, -0.2 * w, -0.62 * h, 0.06 * w, 0.2 * h, "rgba(255,255,255,0.28)");
  fillRoundRect(ctx, -0.2 * w, -1.08 * h, 0.4 * w, 0.13 * h, 0.8, EGYPT_TERRACOTTA.mid);
  fillEllipse(ctx, 0, -1.06 * h, 0.16 * w, 0.035 * h, EGYPT_TERRACOTTA.dark);
}

const potterystack = withMirrorImage((ctx, pass) => {
  withoutInk(ctx, pass, () => fillEllipse(ctx, 0, 0.8, 22, 2.8, "rgba(177,138,78,0.45)"));
  inFrame(ctx, [-10, -1], () => paintPot(ctx, 15, 22, "rgba(119,57,28,0.7)"));
  inFrame(ctx, [9, 0], () => paintPot(ctx, 13, 17, "rgba(23,55,111,0.65)"));
  // Turned by 1.35 radians, about 77 degrees, this pot lies almost flat with its neck to the
  // right, in front of the two standing ones.
  inFrame(ctx, [2, -2.4, 1.35], () => paintPot(ctx, 11, 16, "rgba(63,201,189,0.6)"));
});

// ---------------------------------------------------------------- sand and stone

const sanddune = withMirrorImage((ctx) => {
  const { light, mid, deep } = EGYPT_SAND;
  // Root, height and lean of each blade of grass. The roots at y = -11 lie below the crest, so the
  // dune painted next hides them.
  for (const [x, height, lean] of [
    [6, 8, -5],
    [8.4, 6, 0],
    [10.4, 9, 5],
  ]) {
    strokeCurve(ctx, [x, -11, x, -11 - 0.6 * height, x + lean, -11 - height], "#9a9a52", 1.2, "round");
  }
  fillCurve(ctx, [-30, 1, -8, -17, 12, -13, 26, -10, 32, 1], blend(ctx, -30, 0, 32, 0, mid, deep));
  const face = linearGradient(ctx, -30, 0, 12, 0, [
    [0, "#fff0cc"],
    [0.45, light],
    [1, mid],
  ]);
  fillCurve(ctx, [-30, 1, -10, -15, 10, -12, 0, -6, -12, -2], face);
  // Repeats the first curve of the dune exactly, so the light line stays on the crest only as long
  // as both agree.
  strokeCurve(ctx, [-30, 1, -8, -17, 12, -13], "rgba(255,250,224,0.7)", 1.2);
  for (let k = 0; k < 4; k++) {
    const x = 5 * k;
    // Each ripple starts 5 further right and bows 1 unit higher than the one before, so they don't
    // look copied.
    strokeCurve(ctx, [x - 6, -1.4, x + 2, -3 - k, x + 8, -7], "rgba(150,116,64,0.3)", 0.7);
  }
});

const desertrock: PropPainter = (ctx, hue) => {
  // The second look is the same rock 1.22 times as wide and 0.92 times as high. Scaling from the
  // origin leaves it standing on the ground.
  inFrame(ctx, hue < 0.5 ? [0, 0] : [0, 0, 0, 1.22, 0.92], () => {
    const small = blend(ctx, 12, 0, 24, 0, "#e0bd7e", "#8a6537");
    const large = linearGradient(ctx, -15, 0, 15, 0, [
      [0, "#e9c990"],
      [0.4, "#cda469"],
      [1, "#8a6537"],
    ]);
    fillPolygon(ctx, [-15, 1, -12, -10, -3, -16, 8, -14, 15, -5, 14, 1], large);
    // Shares three corners with the large block, so the bright top fits its outline without a gap.
    fillPolygon(ctx, [-12, -10, -3, -16, 8, -14, 1, -10.6], "#f6e0ad");
    strokeLine(ctx, [-13.4, -5.6, -4, -7, 6, -5.4, 14.4, -6], "rgba(120,88,48,0.4)", 0.9);
    strokeLine(ctx, [-14.2, -2.4, -2, -3.4, 8, -2, 14.4, -2.6], "rgba(120,88,48,0.4)", 0.9);
    fillPolygon(ctx, [12, 1, 14, -6, 20, -8, 24, -2, 23, 1], small);
  });
  return true;
};

/**
 * The constants' names become the prop names, which egypt.ts repeats in its shadow and bucket
 * tables; renaming one here means renaming it there.
 */
export const EGYPT_DESERT: PropArtSet = {
  art: { oasispool, markettent, potterystack, sanddune, desertrock },
};
