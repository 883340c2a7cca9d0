/** A beach ball, a clump of bamboo and a flower for worlds whose other props are base props. */
import { TAU } from "../../core/numbers";
import {
  fillCircle,
  fillCurve,
  fillEllipse,
  fillPolygon,
  fillRect,
  inClip,
  inFrame,
  paletteGradient,
  pickByHue,
  radialGradient,
  registerProps,
  strokeCurve,
} from "../kit";
import type { Ctx, PropPainter, Tones } from "../types";

const BALL_PANELS = ["#ff4d5e", "#ffffff", "#3a9cff", "#ffd23a", "#3fcf6a"];
const BAMBOO_STALK: Tones = { light: "#c8f07a", mid: "#7cc63a", dark: "#3f8a2a" };
const BAMBOO_LEAF: Tones = { light: "#a6e86a", mid: "#55b03a", dark: "#2a7a2a" };
const SKYFLOWER_PETALS: readonly Tones[] = [
  { light: "#ffe6f2", mid: "#ff9cc8", dark: "#d8608e" },
  { light: "#f1e2ff", mid: "#c49cff", dark: "#8a5ad8" },
  { light: "#e2f6ff", mid: "#8fd2ff", dark: "#4a96d8" },
];

const BALL_BAMBOO_SKYFLOWER_SCALE = { ball: 0.9, bamboo: 0.9, skyflower: 0.85 };

// ---------------------------------------------------------------- the beach ball

const ball: PropPainter = (ctx) => {
  // The frame's origin is the middle of the ball, 9 above the foot, so a radius of 9 just touches
  // the ground. The highlights after it are placed from the foot again.
  inFrame(ctx, [0, -9], () => {
    ctx.beginPath();
    ctx.arc(0, 0, 9, 0, TAU);
    inClip(ctx, () => {
      // Each half first gets the colour of its outermost panel, because the curved panels drawn
      // next stay inside the circle and would leave slivers along the rim.
      fillRect(ctx, -9, -9, 9, 18, BALL_PANELS[0]);
      fillRect(ctx, 0, -9, 9, 18, BALL_PANELS[4]);
      // Where the seams between the panels bulge to, as seen from the front.
      const seams = [-90, -54, -18, 18, 54, 90].map((degrees) => 18 * Math.sin((degrees * Math.PI) / 180));
      // Six seams bound five panels, so n + 1 stays in range. The seams are control points, and a
      // curve from pole to pole gets half way to them: -14.6 bulges to -7.3, and -18 to the rim at
      // -9.
      BALL_PANELS.forEach((panel, n) => {
        fillCurve(ctx, [0, -9, seams[n], 0, 0, 9, seams[n + 1], 0, 0, -9], panel);
      });
      const shade = radialGradient(ctx, -3.6, -4.05, 0.9, 0, 0, 9.45, [
        [0, "rgba(255,255,255,0.35)"],
        [0.6, "rgba(255,255,255,0)"],
        [1, "rgba(30,20,60,0.3)"],
      ]);
      fillCircle(ctx, 0, 0, 9, shade);
    });
  });
  fillEllipse(ctx, 0, -16.8, 2.6, 1.3, "#ffffff");
  fillEllipse(ctx, -4.2, -12, 2.2, 1.2, "rgba(255,255,255,0.7)", -0.5);
  return true;
};

// ---------------------------------------------------------------- bamboo

/** A cane of height `h` and half width `w`, rooted at x. */
function bambooCulm(ctx: Ctx, x: number, h: number, w: number, tilt: number): void {
  inFrame(ctx, [x, 0, tilt], () => {
    const top = 0.85 * w;
    const cane = [-w, 0, -top, -h, -top, -h, 0, -h - 0.8 * w, top, -h, w, 0, w, 0];
    fillCurve(ctx, cane, paletteGradient(ctx, BAMBOO_STALK, -w, -h, w, 0));
    // Divides the cane into whole segments of about 11: a height of 38 gives three of 12.7, one of
    // 56 five of 11.2. The loop stops 2 short of the top, so no joint lands on the tip.
    const joint = h / Math.round(h / 11);
    for (let y = -joint; y > -h + 2; y -= joint) {
      fillRect(ctx, -1.08 * w, y - 0.9, 2.16 * w, 1.8, BAMBOO_STALK.dark);
      fillRect(ctx, -0.9 * w, y + 1, 1.8 * w, 0.8, "rgba(255,255,255,0.35)");
    }
    fillRect(ctx, -0.55 * w, -h + 1, 0.4 * w, h - 2, "rgba(255,255,255,0.28)");
  });
}

/** Three leaves that grow from (x, y) to the right (`dir` 1) or left (-1). */
function bambooLeaves(ctx: Ctx, x: number, y: number, dir: number): void {
  for (const [turn, a] of [
    [-0.5, 12],
    [-0.1, 14],
    [0.35, 11],
  ]) {
    // `dir` changes the sign of both the turn and the x scale, so the left leaves mirror the right
    // ones. The turns come to 0.1, 0.5 and 0.95 radians.
    inFrame(ctx, [x, y, dir * (0.6 + turn), dir, 1], () => {
      const leaf = [0, 0, a / 2, -0.28 * a, a, 0.06 * a, a / 2, 0.26 * a, 0, 0];
      fillCurve(ctx, leaf, paletteGradient(ctx, BAMBOO_LEAF, 0, -4, a, 3));
    });
  }
}

const bamboo: PropPainter = (ctx) => {
  // Later canes cover earlier ones, and leaves cover them all. The leaves start where the leaning
  // canes are: the one rooted at 6 with tilt 0.07 has moved to about 8.1 at height 30. A new tilt
  // needs new leaf positions.
  bambooCulm(ctx, -6, 44, 2.6, -0.06);
  bambooCulm(ctx, 6, 38, 2.4, 0.07);
  bambooCulm(ctx, 0, 56, 3, 0.01);
  bambooCulm(ctx, -11, 26, 2, -0.12);
  bambooLeaves(ctx, 0.6, -46, 1);
  bambooLeaves(ctx, -1, -40, -1);
  bambooLeaves(ctx, 8.6, -30, 1);
  bambooLeaves(ctx, -8, -34, -1);
  bambooLeaves(ctx, -13, -20, -1);
  fillPolygon(ctx, [10, 0, 12, -8, 14, 0], paletteGradient(ctx, BAMBOO_STALK, 10, -8, 14, 0));
  return true;
};

// ---------------------------------------------------------------- the flower above the clouds

const skyflower: PropPainter = (ctx, hue) => {
  strokeCurve(ctx, [0, 0, -2, -12, 1, -24], "#4fae6a", 1.8, "round");
  const leaf = paletteGradient(ctx, BAMBOO_LEAF, -9, -12, 9, -4);
  fillCurve(ctx, [-0.6, -8, -6, -13, -9, -9, -5, -6, -0.6, -8], leaf);
  fillCurve(ctx, [0.4, -13, 6, -18, 9, -14, 5, -11, 0.4, -13], leaf);
  // One gradient serves all six petals: a canvas gradient follows the transform in force at the
  // fill, so each petal is shaded from its own tip to its base.
  const petal = paletteGradient(ctx, pickByHue(hue, SKYFLOWER_PETALS), -3, -10, 3, 0);
  for (let k = 0; k < 6; k++) {
    inFrame(ctx, [1, -27, (k / 6) * TAU + 0.2], () => {
      fillCurve(ctx, [0, 0, -4.6, -5, 0, -10, 4.6, -5, 0, 0], petal);
    });
  }
  fillCircle(ctx, 1, -27, 2.8, "#ffd84a");
  fillCircle(ctx, 0.1, -27.9, 0.9, "rgba(255,255,255,0.7)");
  return true;
};

// hueBuckets asks its own table before the registry, and skyflower stands there too, so a new
// count has to go into both.
registerProps({
  scale: BALL_BAMBOO_SKYFLOWER_SCALE,
  art: { ball, bamboo, skyflower },
  tall: ["bamboo"],
  shadow: { ball: [8, 2.4, 2, 1], bamboo: [13, 3.4, 2, 1], skyflower: [6, 2, 1, 1] },
  buckets: { skyflower: 3 },
});
