/** The bleached skull of a horned dragon, with an ember in its eye. */
import { TAU } from "../../core/numbers";
import {
  blend,
  fillCurve,
  fillEllipse,
  fillOutline,
  fillPolygon,
  glowing,
  inClip,
  inFrame,
  linearGradient,
  quadraticPoint,
  radialGradient,
  registerProps,
  softGlow,
  strokeCurve,
  strokeEllipse,
  strokeLine,
} from "../kit";
import type { Ctx, PropOverlay, PropPainter } from "../types";

/**
 * One skull is painted from back to front in unscaled coordinates that look left, and a frame with
 * a negative x scale mirrors it when the hue asks for that. Helpers that need the light on the
 * left of the screen are told the side and turn their gradients round, because the frame would
 * mirror those too. The glowing eye is a separate overlay drawn outside that frame, so it works
 * out side and scale again for itself. Loading the module registers both under one name.
 */
const SKULL_BONE = { hi: "#fffaf0", light: "#f4ead2", mid: "#d9cca9", dark: "#a8987a" };
const SKULL_HORN = { tip: "#e9dcc0", light: "#8a7566", mid: "#5a4a44", dark: "#3a2e30" };
/** Eye socket, mouth and nostril. */
const SKULL_HOLLOW = "#1d1018";
const SKULL_MOSS = ["#a7b86a", "#7c8a4f", "#56613a"];
const EMBER_RGB = "255,140,60";
/**
 * In unscaled skull coordinates. With the offsets 1.2 and 1.6 that eyeGlow adds, this gives (-1.8,
 * -22.4), the centre of the ember painted in eyeSocket, so the two places must move together.
 */
const SKULL_EYE = { x: -3, y: -24 };
const SKULL_SCALE = 1.2;

/** 1 when the snout points left, as all numbers here have it; -1 when the skull is mirrored. */
function skullSide(hue: number): 1 | -1 {
  // Both the painter and the overlay ask here, which keeps the glow on the eye. The two outcomes
  // are the 2 buckets registered below.
  return hue < 0.5 ? 1 : -1;
}

/** A horn along a quadratic curve, `w` wide at its root to either side. */
function dragonHorn(ctx: Ctx, spine: readonly number[], w: number, far: boolean, broken: boolean): void {
  // Root, control point and tip of the curve.
  const [x0, y0, cx, cy, x1, y1] = spine;
  // A broken horn stops at 0.55 of the curve but tapers as if it were whole, so it ends in a stump
  // about half as wide as its root.
  const end = broken ? 0.55 : 1;
  const outer: number[] = [];
  const inner: number[] = [];
  for (let k = 0; k <= 14; k++) {
    const s = (end * k) / 14;
    // The edges run beside the chord to the next point and meet at the tip, where there is none.
    const [x, y] = quadraticPoint(x0, y0, cx, cy, x1, y1, s);
    // A point slightly further on gives the direction of the curve. At s = 1 the limit makes it
    // the same point.
    const [nx, ny] = quadraticPoint(x0, y0, cx, cy, x1, y1, Math.min(1, s + 0.01));
    // The fallback of 1 matters at the tip, where the distance is 0: dividing by it would turn the
    // last edge points into NaN.
    const length = Math.sqrt((nx - x) ** 2 + (ny - y) ** 2) || 1;
    // Dividing by the length here lets the unnormalised direction serve as the normal below. With
    // w = 6.4 and s = 0.5 each edge lies 3.456 from the spine.
    const half = (w * (1 - 0.92 * s)) / length;
    outer.push(x - (ny - y) * half, y + (nx - x) * half);
    inner.push(x + (ny - y) * half, y - (nx - x) * half);
  }
  const edges = outer.slice();
  // Going back along the inner edge from tip to root makes one closed outline that doesn't cross
  // itself.
  for (let k = 14; k >= 0; k--) edges.push(inner[2 * k], inner[2 * k + 1]);

  // For a broken horn this is the break, so the whole range of colours is fitted into the stump.
  const [tipX, tipY] = quadraticPoint(x0, y0, cx, cy, x1, y1, end);
  const { tip, light, mid, dark } = SKULL_HORN;
  const stops: [number, string][] = far
    ? [
        [0, dark],
        [0.7, mid],
        [1, broken ? mid : "#b8a68c"],
      ]
    : [
        [0, mid],
        [0.35, light],
        [0.8, "#a89480"],
        [1, tip],
      ];
  fillPolygon(ctx, edges, linearGradient(ctx, x0, y0, tipX, tipY, stops));
  // Points with the same index face each other across the horn, so each pair gives a rib. The ribs
  // stop short of the tip or break.
  for (let k = 2; k < (broken ? 9 : 12); k += 2) {
    const ring = [outer[2 * k], outer[2 * k + 1], inner[2 * k], inner[2 * k + 1]];
    strokeLine(ctx, ring, far ? "rgba(10,6,10,0.35)" : "rgba(20,12,16,0.35)", 0.9);
  }
  // Points 1 to 12 of the 15, leaving out the root and the thin end.
  if (!far) strokeLine(ctx, outer.slice(2, 26), "rgba(255,240,220,0.35)", 1.1, "round");
  if (broken) {
    // Indices 28 and 29 hold the last of the 15 points, the two corners of the break. The
    // splinters zigzag between them in bone colour and replace the straight cut.
    const [ax, ay, bx, by] = [outer[28], outer[29], inner[28], inner[29]];
    const [mx, my] = [(ax + bx) / 2, (ay + by) / 2];
    const splinters = [ax, ay, mx + 1.2, my - 2.2, mx - 0.4, my + 0.6, bx, by, mx - 1, my + 1.6];
    fillPolygon(ctx, splinters, SKULL_BONE.mid);
  }
}

/** Teeth through x, length for each, rooted at y; `dir` 1 points them down, -1 up. */
function fangs(ctx: Ctx, teeth: readonly number[], y: number, w: number, dir: 1 | -1): void {
  for (let i = 0; i < teeth.length; i += 2) {
    const x = teeth[i];
    // The sign carries the direction, so one outline serves both jaws. A lower tooth of 4.2 rooted
    // at y = -7.6 ends at y = -11.8.
    const tip = dir * teeth[i + 1];
    const left = [x - w, y, x - 0.2 * w, y + 0.7 * tip, x + 0.25 * w, y + tip];
    const paint = blend(ctx, x - w, 0, x + w, 0, SKULL_BONE.hi, SKULL_BONE.mid);
    fillCurve(ctx, [...left, x + 0.35 * w, y + 0.4 * tip, x + w, y], paint);
  }
}

function lowerJaw(ctx: Ctx, side: 1 | -1): void {
  const { light, mid, dark } = SKULL_BONE;
  const jaw = [
    [-33, -6.5],
    [-34.4, -4, -32, -2.4],
    [-24, 0.6, -6, 0.2],
    [12, 0, 21, -4],
    [24, -8, 21, -13],
    [6, -10.4, -6, -8.4],
    [-22, -6.8, -33, -6.5],
  ];
  // The light comes from the left, whichever way the skull looks.
  const [from, to] = side === 1 ? [-33, 21] : [21, -33];
  // In the mirrored frame x = 21 lands on the left of the screen, so the bright end has to start
  // there.
  fillOutline(ctx, jaw, blend(ctx, from, 0, to, 0, light, mid, dark));
  // The first half repeats the lower edge of the jaw and the second returns a little above it. If
  // the jaw's outline changes, these points must follow.
  fillCurve(
    ctx,
    [-32, -2.4, -24, 0.6, -6, 0.2, 12, 0, 21, -4, 8, -2, -6, -2, -22, -1.6, -32, -2.4],
    "rgba(90,78,60,0.35)",
  );
  // The dark mouth goes in before the fangs so that they stand out against it, and the cranium
  // later covers its upper edge.
  fillPolygon(ctx, [-31, -6.4, -6, -8.2, 12, -11, 10, -14, -30, -11], SKULL_HOLLOW);
}

/** The spikes on the crown. */
function crest(ctx: Ctx): void {
  for (const [x, y, height, tilt] of [
    [-6, -31.5, 6, -0.25],
    [2, -34.5, 7, -0.05],
    [10, -34, 6.5, 0.2],
    [17, -30, 5, 0.45],
  ]) {
    // The frame sits at the spike's foot and tilts it there. The base reaches 1 unit below, into
    // the area that the cranium, painted afterwards, covers.
    inFrame(ctx, [x, y, tilt], () => {
      const spike = [-2.6, 1, -1.4, -0.5 * height, 0.8, -height, 1.8, -0.4 * height, 2.6, 1];
      fillCurve(ctx, spike, blend(ctx, -2.6, 0, 2.6, 0, SKULL_BONE.light, SKULL_BONE.dark));
    });
  }
}

function cranium(ctx: Ctx, side: 1 | -1): void {
  const { hi, light, dark } = SKULL_BONE;
  const skull = [
    [-34, -11.5],
    [-36, -15.8, -31, -17.4],
    [-20, -20.6, -12, -26],
    [-4, -35.4, 8, -35.5],
    [21, -35, 23, -23],
    [22.6, -15, 14, -11.5],
    [-2, -13.4, -20, -11],
    [-25, -10.4, -30, -10.6],
    [-33, -10.4, -34, -11.5],
  ];
  // The bright spot lies 12 units to the left on screen in both cases: at x = -14 normally, and at
  // x = 10 when the frame mirrors it.
  const bone = radialGradient(ctx, -2 - 12 * side, -40.5, 2.4, -2, -27, 31.5, [
    [0, hi],
    [0.5, light],
    [1, dark],
  ]);
  fillOutline(ctx, skull, bone);
  // Repeating 14, -11.5 puts the control point on the end point, which makes that piece straight.
  // The points after it retrace the lower edge of the skull.
  const shade = [
    -33, -12.6, -20, -13.6, -6, -14, 6, -15.4, 18, -14, 14, -11.5, 14, -11.5, -2, -13.4, -20, -11,
  ];
  fillCurve(ctx, [...shade, -28, -10.2, -33, -12.6], "rgba(110,95,70,0.3)");
  strokeCurve(ctx, [-30, -16.4, -20, -19.4, -12, -24], "rgba(255,255,255,0.65)", 1.2, "round");

  fillEllipse(ctx, -29, -14.6, 2.6, 1.3, SKULL_HOLLOW, -0.35);
  // As y grows downwards, these angles run along the lower side, giving the nostril a light rim
  // beneath.
  strokeEllipse(ctx, -29, -14.2, 2.8, 1.5, "rgba(255,250,235,0.6)", 0.7, 0.2, 0.9 * Math.PI);
  const cheek = [10, -17.5, 13, -22.6, 19.5, -21.5, 18.6, -17.4, 13, -16.6, 11, -16.4, 10, -17.5];
  fillCurve(ctx, cheek, blend(ctx, 0, -24, 0, -16, "#6a5446", "#9a8468"));
  fillCurve(ctx, [11.6, -18.2, 13.6, -21.6, 17.6, -20.8, 16, -18.6, 11.6, -18.2], "rgba(40,24,24,0.45)");
  strokeCurve(ctx, [-8, -15.5, 4, -14.4, 18, -14.2], SKULL_BONE.light, 2.6, "round");
  // The same curve as the bar above, moved down by 1.3 to act as its shadow.
  strokeCurve(ctx, [-8, -14.2, 4, -13.1, 18, -12.9], "rgba(120,104,80,0.45)", 0.8);
}

function eyeSocket(ctx: Ctx): void {
  fillEllipse(ctx, -2.4, -23.4, 7.6, 5.2, "rgba(120,100,76,0.45)", -0.3);
  const socket = [
    [-10, -22.5],
    [-7, -28.5, 2, -28.5],
    [5, -23.6, 1.5, -20.2],
    [-5, -17.6, -10, -22.5],
  ];
  fillOutline(ctx, socket, SKULL_HOLLOW);
  // Clips to the socket just filled, so the glow can't spill over the bone. The dark ellipse comes
  // last to dim the upper part of the ember.
  inClip(ctx, () => {
    const ember = radialGradient(ctx, -1.8, -22.4, 0, -1.8, -22.4, 3.6, [
      [0, "rgba(255,226,150,0.95)"],
      [0.35, "rgba(255,140,60,0.75)"],
      [1, "rgba(160,40,20,0)"],
    ]);
    glowing(ctx, "#ff7a3c", 6, () => fillEllipse(ctx, -1.8, -22.4, 3.6, 3.6, ember));
    fillEllipse(ctx, -3, -27.4, 8, 3, "rgba(0,0,0,0.5)", -0.3);
  });
}

const dragonskull: PropPainter = (ctx, hue) => {
  const side = skullSide(hue);
  return inFrame(ctx, [0, 0, 0, SKULL_SCALE * side, SKULL_SCALE], () => {
    const { hi, light, mid } = SKULL_BONE;
    // The far horn goes first, behind everything, and only the mirrored skull has it broken.
    dragonHorn(ctx, [8, -34, 33, -40, 37, -62], 5.4, true, side === -1);
    lowerJaw(ctx, side);
    fangs(ctx, [-28, 4.2, -22, 3.6, -15, 4.6, -9, 3.4, -3, 3], -7.6, 1.7, -1);
    fangs(ctx, [-30.5, 5.2, -25, 4, -18.5, 6.2, -12, 4.4, -6, 3.6, 0, 3], -11.6, 1.9, 1);
    crest(ctx);
    cranium(ctx, side);
    eyeSocket(ctx);
    const brow = [-12, -26.5, -4, -33, 10, -36.5, 2, -29.4, -12, -26.5];
    fillCurve(
      ctx,
      brow,
      linearGradient(ctx, -12, 0, 10, 0, [
        [0, hi],
        [0.6, light],
        [1, mid],
      ]),
    );
    // The second crack begins at the second point of the first, which makes it a fork.
    for (const crack of [
      [4, -34.5, 6, -30.5, 4.5, -28, 7.5, -25],
      [6, -30.5, 9.5, -29.5],
      [-19, -17.8, -17, -15.5, -18, -13.6],
    ]) {
      strokeLine(ctx, crack, "rgba(90,70,55,0.55)", 0.8, "round");
    }
    // Each patch is 0.6 times as high as it is wide. They come before the near horn, which may
    // cover them.
    fillEllipse(ctx, 12, -34.2, 3.4, 2.04, SKULL_MOSS[1]);
    fillEllipse(ctx, 15.5, -33, 2.4, 1.44, SKULL_MOSS[0]);
    fillEllipse(ctx, 9.5, -35.2, 2, 1.2, SKULL_MOSS[0]);
    fillEllipse(ctx, 17.5, -31, 1.6, 0.96, SKULL_MOSS[2]);
    const hinge = [18, -16, 26, -17, 32, -22, 28, -14.5, 19, -11.5];
    fillCurve(ctx, hinge, blend(ctx, 18, 0, 32, 0, mid, light));
    dragonHorn(ctx, [13, -29, 40, -30, 45, -53], 6.4, false, false);
    // Painted over the root of the near horn to finish the joint with the skull.
    strokeEllipse(ctx, 14.5, -29, 2.6, 5.6, SKULL_HORN.dark, 1.2, 0, TAU, 0.25);
    return true;
  });
};

const eyeGlow: PropOverlay = (ctx, { hue, p }, clock) => {
  const side = skullSide(hue);
  // Applies by hand what the painter's frame does: x becomes -2.16, or 2.16 when mirrored, and y
  // becomes -26.88.
  const x = (SKULL_EYE.x + 1.2) * SKULL_SCALE * side;
  const y = (SKULL_EYE.y + 1.6) * SKULL_SCALE;
  // Two waves of different speed make the flicker uneven. Opacity stays between 0.13 and 0.47, so
  // it never goes out or turns negative.
  const alpha = 0.3 + 0.12 * Math.sin(1.7 * clock + p) + 0.05 * Math.sin(4.3 * clock + 2 * p);
  softGlow(ctx, side === 1 ? "dk|eye-l" : "dk|eye-r", x, y, 9.5, EMBER_RGB, alpha);
};

registerProps({
  art: { dragonskull },
  live: { dragonskull: eyeGlow },
  tall: ["dragonskull"],
  shadow: { dragonskull: [37, 9.5, 6, 1.5] },
  buckets: { dragonskull: 2 },
});
