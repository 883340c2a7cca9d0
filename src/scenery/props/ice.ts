/** Snow, ice and penguins of the ice kingdom. */
import { TAU } from "../../core/numbers";
import {
  blend,
  curvePath,
  fillCircle,
  fillCurve,
  fillDome,
  fillDots,
  fillEllipse,
  fillOutline,
  fillPolygon,
  fillRect,
  fillRoundRect,
  frac,
  glowing,
  inClip,
  inFrame,
  paletteGradient,
  pointsPath,
  registerProps,
  roundRectPath,
  softGlow,
  strokeEllipse,
  strokeLine,
  toneBall,
  toneGradient,
  withoutInk,
} from "../kit";
import type { Ctx, PropOverlay, PropPainter, Tones } from "../types";

const ICE_SNOW: Tones = { light: "#ffffff", mid: "#eef6ff", dark: "#b9cfe8" };
const ICE_BLUE: Tones = { light: "#e9fbff", mid: "#9fdcf5", dark: "#4f9cc9" };
const ICE_DEEP: Tones = { light: "#7fc6f0", mid: "#3d8fd0", dark: "#1f5a9a" };
const ICE_PINE: Tones = { light: "#5fbf8c", mid: "#2e8a62", dark: "#1a5a40" };
const ICE_SLATE: Tones = { light: "#9aa8bd", mid: "#6b7a92", dark: "#45526a" };
const ICE_RED: Tones = { light: "#ff8a8a", mid: "#ef3b4a", dark: "#a01f33" };
const ICE_CARROT = "#ff8f1c";
const ICE_TWIG = "#7a5232";
/**
 * Bare channel triplets, so each use can add its own alpha: icecastle wraps this one in rgba()
 * with 0.4, and softGlow takes the triplet and the strength separately.
 */
const ICE_WARM_RGB = "255,200,110";
const ICE_COLD_RGB = "200,240,255";

/**
 * Keyed by the same ids as the art below. The floe has no entry, so its size is not set here.
 */
const ICE_SCALE = {
  icecastle: 0.95,
  igloo: 0.85,
  snowman: 1,
  snowtree: 0.85,
  icespire: 0.8,
  frozenfall: 0.85,
  crystalice: 0.85,
  snowrock: 0.85,
  penguins: 0.85,
};

// ---------------------------------------------------------------- shared shapes

/** A lumpy band of snow along y from x0 to x1, about `h` high. */
function snowDrift(ctx: Ctx, x0: number, x1: number, y: number, h: number): void {
  // The outline runs along the top from left to right and returns along the underside, which
  // closes it into one band. After the start the points go in pairs, a bump and then the joint
  // where it ends. The outermost bumps lie half a step beyond the ends: for -10 to 10 the step is
  // 4 and they sit at -12 and 12, which rounds the band off.
  const step = (x1 - x0) / 5;
  const edge = [x0, y];
  for (let a = 0; a <= 5; a++) {
    const x = x0 + a * step;
    edge.push(x - step / 2, y - h * (a % 2 === 1 ? 1 : 0.7), x, y - 0.5 * h);
  }
  for (let a = 5; a >= 0; a--) {
    const x = x0 + a * step;
    edge.push(x + step / 2, y + h * (a % 2 === 1 ? 0.7 : 0.35), x, y + 0.2 * h);
  }
  fillCurve(ctx, edge, blend(ctx, 0, y - h, 0, y + 0.6 * h, ICE_SNOW.light, ICE_SNOW.dark));
}

/** Fills the path begun last with ice whose upper left half shines; the corners are those of its gradient. */
function iceFacet(ctx: Ctx, x0: number, y0: number, x1: number, y1: number, tones = ICE_BLUE): void {
  // The caller's path serves twice, first for this fill and then as the clip, so callers must
  // build it directly before the call and nothing may begin another path in between.
  ctx.fillStyle = toneGradient(ctx, tones, x0, y0, x1, y1);
  ctx.fill();
  // The shine is a triangle in the corner of the box, cut to the facet by the clip. For the castle
  // wall, -34,-40 to 34,0, its corners are (-34,-40), (0,-40) and (-34,0).
  inClip(ctx, () => fillPolygon(ctx, [x0, y0, (x0 + x1) / 2, y0, x0, y1], "rgba(255,255,255,0.35)"));
}

/** Standing at (x, y); looks right with `facing` 1, left with -1. */
function penguin(ctx: Ctx, x: number, y: number, s: number, tilt: number, facing: number): void {
  // The bird is drawn once, looking right with its feet at the origin. A facing of -1 makes the
  // horizontal scale negative and mirrors it, and the tilt turns it about the feet, so the head
  // sways while the feet stay put.
  inFrame(ctx, [x, y, tilt, s * facing, s], () => {
    fillEllipse(ctx, 0, -9, 6.4, 9, "#2a3550");
    fillEllipse(ctx, 1.4, -7.6, 4.4, 7, "#ffffff");
    fillCircle(ctx, 0, -17, 4.6, "#2a3550");
    fillEllipse(ctx, 1.8, -17, 2.6, 2.4, "#ffffff");
    fillCircle(ctx, 2.4, -17.6, 0.9, "#1a1a2a");
    fillPolygon(ctx, [4, -16.4, 7.4, -15.4, 4, -14.4], ICE_CARROT);
    fillEllipse(ctx, -2, -0.4, 2.6, 1.2, ICE_CARROT);
    fillEllipse(ctx, 2.4, -0.4, 2.6, 1.2, ICE_CARROT);
    fillEllipse(ctx, -5.6, -9, 1.8, 5, "#2a3550", 0.3);
  });
}

// ---------------------------------------------------------------- buildings

/** A round tower of width `w` whose wall ends at `top`. */
function iceTower(ctx: Ctx, x: number, w: number, top: number): void {
  const left = x - w / 2;
  const right = x + w / 2;
  // The ground is y = 0 and up is negative, so the height is -top: a top of -64 gives a wall 64
  // high.
  roundRectPath(ctx, left, top, w, -top, 3);
  iceFacet(ctx, left, top, right, 0);
  const roof = toneGradient(ctx, ICE_DEEP, x - w, top - 22, x + w, top);
  fillPolygon(ctx, [x, top - 24, right + 3, top + 1, left - 3, top + 1], roof);
  snowDrift(ctx, left - 3, right + 3, top + 1, 2.6);
  fillRoundRect(ctx, x - 2.6, top + 10, 5.2, 8, 2.6, "#fff0b8");
}

const icecastle: PropPainter = (ctx) => {
  // Painted from back to front. The middle tower spans x from -11 to 11 down to the ground, so the
  // gate, from -9 to 9, has to come after it or it would vanish.
  pointsPath(ctx, [-34, -40, 34, -40, 34, 0, -34, 0]);
  iceFacet(ctx, -34, -40, 34, 0);
  // Seven merlons 8 wide at a pitch of 10 run from -34 to 26 + 8 = 34, exactly the width of the
  // wall.
  for (let k = 0; k < 7; k++)
    fillRect(ctx, -34 + 10 * k, -46, 8, 6, k % 2 === 0 ? ICE_BLUE.mid : ICE_BLUE.light);
  snowDrift(ctx, -36, 36, -40, 3);
  iceTower(ctx, -34, 16, -64);
  iceTower(ctx, 34, 16, -64);
  iceTower(ctx, 0, 22, -88);
  fillCurve(ctx, [-9, 0, -9, 0, -9, -16, 0, -28, 9, -16, 9, 0, 9, 0], "#2a4a78");
  fillEllipse(ctx, 0, -6, 7, 5, `rgba(${ICE_WARM_RGB},0.4)`);
  glowing(ctx, "#ffd88a", 4.2, () => fillDots(ctx, [-12, -18, 12, -18], 1.4, "#fff6d8"));
  snowDrift(ctx, -40, 40, -1, 3.4);
  return true;
};

const pennantAndGate: PropOverlay = (ctx, { p }, clock) => {
  const w = 1.8 * Math.sin(4 * clock + 6 * p);
  // The pole starts at the tip of the middle tower's roof, -88 - 24 = -112; a change to that
  // tower's height must be made here too.
  strokeLine(ctx, [0, -112, 0, -124], "#2a4a78", 1);
  // The sway is zero at the pole, w in the middle and 1.3 times w at the tip, so the cloth stays
  // fastened while its free end swings most.
  fillCurve(ctx, [0, -124, 6, -123 + w, 12, -121 + 1.3 * w, 6, -118 + w, 0, -117], ICE_RED.mid);
  softGlow(ctx, "ik|gate", 0, -8, 18, ICE_WARM_RGB, 0.2 + 0.06 * Math.sin(1.3 * clock + p));
};

const igloo: PropPainter = (ctx) => {
  fillDome(ctx, 0, 0, 26, 28, toneGradient(ctx, ICE_SNOW, -24, -30, 24, 0, 0.6));
  // The clip is the dome just filled, so the joints can be drawn as a plain grid that overshoots
  // and is trimmed to the curve.
  inClip(ctx, () => {
    const joint = "rgba(120,150,190,0.5)";
    // Upper half arcs with heights 21, 14 and 7, all as wide as the dome, so the courses meet at
    // its foot.
    for (let k = 1; k <= 3; k++) strokeEllipse(ctx, 0, 0, 26, 28 - 7 * k, joint, 1, Math.PI, TAU);
    for (let row = 0; row <= 3; row++) {
      for (let n = -3; n <= 3; n++) {
        // Odd rows shift by 4, half of the spacing of 8, which staggers the joints like laid
        // blocks.
        const x = 8 * n + 4 * (row % 2);
        strokeLine(ctx, [x, -7 * row - 7, x, -7 * row], joint, 1);
      }
    }
  });
  fillDome(ctx, 14, 0, 11, 12, blend(ctx, 0, -14, 0, 0, ICE_SNOW.light, ICE_SNOW.dark));
  fillDome(ctx, 16, 0, 6, 8, "#3a2a1c");
  fillDome(ctx, 16, -2, 4, 5, "rgba(255,190,90,0.6)");
  return true;
};

const iglooLight: PropOverlay = (ctx, { p }, clock) => {
  softGlow(ctx, "ik|igloo", 16, -3, 12, ICE_WARM_RGB, 0.28 + 0.08 * Math.sin(1.7 * clock + p));
};

// ---------------------------------------------------------------- the snowman

const snowman: PropPainter = (ctx, hue) => {
  // The hue changes just the scarf and hat: 0.49 gives red wool, 0.5 already blue.
  const wool = hue < 0.5 ? ICE_RED : ICE_DEEP;
  // Stacked from the ground up, each ball sinking into the one below: the first ends at -28 and
  // the second begins at -24.
  toneBall(ctx, 0, -12, 16, ICE_SNOW);
  toneBall(ctx, 0, -36, 12, ICE_SNOW);
  toneBall(ctx, 0, -55, 9, ICE_SNOW);
  fillDots(ctx, [0, -40, 0, -33, 0, -26], 1.6, "#2a2a3a");
  fillDots(ctx, [-3.4, -57, 3.4, -57], 1.5, "#2a2a3a");
  // The outer dots sit 1.2 higher than the middle one, which bends the row into a smile.
  for (let k = -2; k <= 2; k++) fillCircle(ctx, 1.8 * k, -50.6 - 0.6 * Math.abs(k), 0.8, "#2a2a3a");
  fillPolygon(ctx, [0, -55, 9, -53.4, 0, -52.4], ICE_CARROT);
  fillRoundRect(ctx, -10, -47.5, 20, 5, 2.4, wool.mid);
  fillRoundRect(ctx, 3, -45, 5, 12, 2, wool.dark);
  fillRect(ctx, -8, -46.5, 16, 1, wool.light);
  fillRoundRect(ctx, -8, -66, 16, 4, 1.6, wool.dark);
  fillRoundRect(ctx, -5.6, -72, 11.2, 7, 2, wool.mid);
  return true;
};

/** The left arm rests; the right one waves now and then. */
const snowmanArms: PropOverlay = (ctx, { p }, clock) => {
  strokeLine(ctx, [-10, -38, -24, -44], ICE_TWIG, 1.6, "round");
  strokeLine(ctx, [-20, -42.5, -22, -48], ICE_TWIG, 1.6, "round");
  // Clipping the negative half of the sine leaves the arm at rest for half of each cycle, and the
  // cube keeps it low until near the peak: a sine of 0.5 lifts it by just 0.125.
  const lift = Math.max(0, Math.sin(1.1 * clock + 5 * p)) ** 3;
  // The angle goes from -0.5 at rest to about -1.4 when raised. The quick shake is multiplied by
  // the lift too, so a resting arm holds still.
  const angle = -0.5 - 0.9 * lift + 0.25 * lift * Math.sin(9 * clock);
  inFrame(ctx, [10, -38, angle], () => {
    strokeLine(ctx, [0, 0, 15, 0], ICE_TWIG, 1.6, "round");
    strokeLine(ctx, [10, 0, 14 * Math.cos(0.7), -14 * Math.sin(0.7)], ICE_TWIG, 1.6, "round");
  });
};

// ---------------------------------------------------------------- trees, rocks and ice

const snowtree: PropPainter = (ctx) => {
  fillRect(ctx, -2.4, -10, 4.8, 10, ICE_TWIG);
  // From the bottom tier up, so that each one hides the tip below it. Each hem lies 2 lower than
  // that tip: the first tier ends at -12 - 16 = -28 and the next starts at -26, leaving no gap.
  for (const [y, w, h] of [
    [-12, 18, 16],
    [-26, 14, 15],
    [-39, 10, 13],
    [-50, 6, 11],
  ]) {
    const tier = [0, y - h, w, y, w, y, 0, y + 3, -w, y];
    fillCurve(ctx, tier, paletteGradient(ctx, ICE_PINE, -w, y - h, w, y));
    const top = y - h - 0.6;
    // The cap reaches 0.62 of the tier's half width. Its folds lie lower than its hem, so the snow
    // hangs down in two lobes: in the lowest tier the hem is near -18.1 and the folds pull towards
    // -15.2.
    const [x, hem, fold] = [0.62 * w, y - 0.38 * h, y - 0.2 * h];
    const cap = [0, top, x, hem, x, hem, 0.3 * w, fold, 0, y - 0.34 * h, -0.3 * w, fold, -x, hem];
    fillCurve(ctx, cap, blend(ctx, 0, y - h, 0, y - 0.3 * h, ICE_SNOW.light, ICE_SNOW.mid));
  }
  snowDrift(ctx, -12, 12, 0, 2.6);
  return true;
};

const icespire: PropPainter = (ctx) => {
  for (const [x, h, w, lean] of [
    [-8, 34, 6, -2],
    [9, 28, 5.4, 3],
    [0, 46, 7.4, 0],
    [-15, 20, 4.4, -2],
    [15, 18, 4, 2],
  ]) {
    // The lean moves the tip alone; the base stays centred on x.
    pointsPath(ctx, [x - w, 0, x + lean, -h, x + w, 0]);
    iceFacet(ctx, x - w, -h, x + w, 0);
  }
  snowDrift(ctx, -20, 20, 0, 2.6);
  return true;
};

const spireGlint: PropOverlay = (ctx, { p }, clock) => {
  // One run takes 2.5 seconds, and p sets where in it a spire starts. The glint slides from -44 to
  // -4, with an alpha of zero at both ends, so its jump back to the top is never seen.
  const u = frac(0.4 * clock + p);
  const y = -44 + 40 * u;
  strokeLine(ctx, [-2, y, 2, y - 5], `rgba(255,255,255,${0.85 * Math.sin(Math.PI * u)})`, 1.6, "round");
  softGlow(ctx, "ik|spire", 0, -24, 18, ICE_COLD_RGB, 0.12 + 0.05 * Math.sin(1.2 * clock + p));
};

const frozenfall: PropPainter = (ctx) => {
  fillRoundRect(ctx, -26, -60, 52, 16, 6, blend(ctx, -24, -56, 24, -40, ICE_SLATE.light, ICE_SLATE.dark));
  snowDrift(ctx, -26, 26, -60, 3.4);
  for (let k = 0; k < 7; k++) {
    const x = -18 + 6 * k;
    // The remainder gives uneven lengths that are the same on every draw: 40, 46, 52, 43, 49, 40,
    // 46.
    const length = 40 + 3 * ((7 * k) % 5);
    const bulge = -46 + 0.7 * length;
    curvePath(ctx, [
      x - 3.2,
      -46,
      x,
      -46,
      x + 3.2,
      -46,
      x + 3,
      bulge,
      x,
      length - 46,
      x - 3,
      bulge,
      x - 3.2,
      -46,
    ]);
    // The gradient box ends at -6 whatever the length, so neighbouring icicles have the same shade
    // at the same height.
    iceFacet(ctx, x - 3, -46, x + 3, -6);
  }
  ctx.beginPath();
  ctx.ellipse(0, -2, 26, 6, 0, 0, TAU);
  iceFacet(ctx, -26, -8, 26, 4, ICE_DEEP);
  snowDrift(ctx, -30, -16, 0, 3);
  snowDrift(ctx, 16, 30, 0, 3);
  return true;
};

const fallingSparkles: PropOverlay = (ctx, { p }, clock) => {
  for (let k = 0; k < 3; k++) {
    // The three sparkles run a third of a cycle apart, so they never fall side by side. The sine
    // sets both size and alpha: halfway down a sparkle is 6 high and opaque, at either end it
    // shrinks to nothing.
    const u = frac(0.5 * clock + k / 3 + p);
    const a = Math.sin(Math.PI * u);
    const x = -12 + 12 * k;
    const y = -44 + 38 * u;
    fillPolygon(ctx, [x, y - 3 * a, x + 0.7, y, x, y + 3 * a, x - 0.7, y], `rgba(255,255,255,${a})`);
  }
};

const crystalice: PropPainter = (ctx) => {
  // The tallest crystal comes last and stands in front of the other two.
  for (const [x, h, w] of [
    [-6, 16, 3.6],
    [5, 12, 3.2],
    [0, 22, 4.2],
  ]) {
    // The shoulders sit at three quarters of the height, slightly drawn in: for 22 high and 4.2
    // wide they are at x ±3.36, y -16.5.
    pointsPath(ctx, [x - w, 0, x - 0.8 * w, -0.75 * h, x, -h, x + 0.8 * w, -0.75 * h, x + w, 0]);
    iceFacet(ctx, x - w, -h, x + w, 0);
  }
  snowDrift(ctx, -10, 10, 0, 2);
  return true;
};

const snowrock: PropPainter = (ctx) => {
  const rock = [-17, 0, -18, -12, -8, -17, 2, -21, 10, -15, 18, -9, 17, 0];
  fillCurve(ctx, rock, paletteGradient(ctx, ICE_SLATE, -16, -18, 16, 0));
  // The light and the dark face share the edge from (2,-12) to (6,0), which reads as a ridge.
  fillPolygon(ctx, [-8, 0, -5, -9, 2, -12, 6, 0], "rgba(255,255,255,0.14)");
  fillPolygon(ctx, [6, 0, 2, -12, 11, -10, 15, 0], "rgba(30,40,66,0.2)");
  // The snow hangs over the edge in two tongues.
  const cover = [
    [-14.4, -10],
    [-14, -18.6, 0, -20.2],
    [12, -19.8, 14.6, -9.6],
    [12.4, -7.4, 10.4, -10.6],
    [8, -13.4, 5, -10.4],
    [2, -5.4, -1, -10],
    [-3.4, -13.4, -7, -11],
    [-11, -6.4, -14.4, -10],
  ];
  // The first row is the start and each later one a bend with its end point; the last must return
  // to (-14.4,-10) to close the outline.
  fillOutline(ctx, cover, blend(ctx, 0, -21, 0, -10, ICE_SNOW.light, ICE_SNOW.mid));
  return true;
};

// ---------------------------------------------------------------- penguins

const penguins: PropPainter = (ctx) => {
  // The still picture holds the snow alone, because the birds move and are drawn by the overlay.
  snowDrift(ctx, -16, 16, 0, 2.4);
  return true;
};

const waddlingPenguins: PropOverlay = (ctx, { p }, clock) => {
  // Each bird is 1.7 radians out of step with the next. One value drives both its shift and its
  // tilt, so the body leans the way it steps.
  const waddle = (k: number) => Math.sin(5 * clock + 1.7 * k + 6 * p);
  penguin(ctx, -9 + 0.6 * waddle(0), 0, 0.9, 0.12 * waddle(0), 1);
  penguin(ctx, 8 + 0.6 * waddle(1), 1, 0.8, 0.12 * waddle(1), -1);
  penguin(ctx, 0.6 * waddle(2), 3, 1, 0.12 * waddle(2), 1);
};

const icefloe: PropPainter = (ctx, _hue, _worldId, pass) => {
  withoutInk(ctx, pass, () => fillEllipse(ctx, 0, 3, 22, 6, "rgba(255,255,255,0.18)"));
  return true;
};

const floeWithPenguin: PropOverlay = (ctx, { p }, clock) => {
  // Added to every height below, so that ring, ice and bird rise and sink as one.
  const bob = 0.8 * Math.sin(1.2 * clock + p);
  const u = frac(0.4 * clock + p);
  // The ring widens from 20 to 30 while its alpha falls from 0.4 to zero, which hides the restart.
  // It is drawn first so that the floe covers its inner part.
  strokeEllipse(ctx, 0, 3 + bob, 20 + 10 * u, 5 + 2.4 * u, `rgba(255,255,255,${0.4 * (1 - u)})`, 1);
  fillEllipse(ctx, 0, 2 + bob, 18, 5.4, ICE_BLUE.dark);
  fillEllipse(ctx, 0, -0.4 + bob, 17, 4.6, ICE_SNOW.mid);
  fillEllipse(ctx, -5, -1.6 + bob, 6, 1.6, "rgba(255,255,255,0.8)");
  penguin(ctx, 3, -0.6 + bob, 0.8, 0.1 * Math.sin(4 * clock + 3 * p), 1);
};

// The shorthand keys turn the constants' names into prop ids, so renaming a painter also renames
// its prop and breaks the link to the other tables.
registerProps({
  scale: ICE_SCALE,
  art: { icecastle, igloo, snowman, snowtree, icespire, frozenfall, crystalice, snowrock, penguins, icefloe },
  live: {
    icecastle: pennantAndGate,
    igloo: iglooLight,
    snowman: snowmanArms,
    icespire: spireGlint,
    frozenfall: fallingSparkles,
    penguins: waddlingPenguins,
    icefloe: floeWithPenguin,
  },
  tall: ["icecastle", "snowman", "snowtree", "icespire", "frozenfall"],
  shadow: {
    icecastle: [42, 9, 5, 1.5],
    igloo: [27, 6, 4, 1.2],
    snowman: [14, 4.5, 3, 1.2],
    snowtree: [15, 4.5, 3, 1.2],
    icespire: [16, 4.4, 3, 1],
    frozenfall: [26, 6, 3, 1.2],
    crystalice: [9, 3, 2, 1],
    snowrock: [15, 4, 2, 1],
    penguins: [14, 3.4, 2, 1],
  },
  buckets: { snowman: 2 },
});
