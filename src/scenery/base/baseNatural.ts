/** Plants, rocks and lava of the worlds that share the base props. */
import { TAU } from "../../core/numbers";
import {
  ballGradient,
  blend,
  fillCircle,
  fillCurve,
  fillDots,
  fillEllipse,
  fillOutline,
  fillPolygon,
  fillRect,
  glowing,
  inClip,
  inFrame,
  linearGradient,
  pickByHue,
  quadraticPoint,
  radialGradient,
  shadedBall,
  shadedBalls,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  strokeSame,
} from "../kit";
import type { Ctx, PropPainter } from "../types";

/** Three tones of one material, in the order that the constant's comment gives. */
type Triple = readonly [string, string, string];

// ---------------------------------------------------------------- leaves and blossoms

/** -1 when the edge of negative y catches the light in a frame turned by this angle, else 1. */
function litSide(angle: number): number {
  // In a frame turned by `angle`, the edge of negative y faces (sin, -cos) on the canvas. The
  // light comes from the upper left, direction (-0.6, -0.8), and the test is the sign of the dot
  // product of the two. At angle 0 it compares 0.8 < 0 and gives -1, the upper edge; at angle pi,
  // -0.8 < 0 gives 1, because the frame is then upside down.
  return 0.8 * Math.cos(angle) < 0.6 * Math.sin(angle) ? 1 : -1;
}

/** A blade along the x axis whose edge towards `lit` (-1 or 1 on the y axis) is light. */
function fillBlade(ctx: Ctx, length: number, half: number, dark: string, light: string, lit: number): void {
  // The curves are quadratic, so they reach only half way to their control points: controls at
  // twice `half` make the blade exactly `half` wide on either side of the axis, at 0.45 of its
  // length.
  const x = 0.4 * length;
  // The gradient runs from the lit edge to the other one, so flipping the sign of `lit` swaps the
  // two tones without touching the outline.
  const paint = blend(ctx, 0, lit * half, 0, -lit * half, light, dark);
  fillCurve(ctx, [0, 0, x, -2 * half, length, 0, x, 2 * half, 0, 0], paint);
}

/** A leaf rooted at (x, y). */
function paintLeaf(
  ctx: Ctx,
  x: number,
  y: number,
  angle: number,
  length: number,
  half: number,
  dark: string,
  light: string,
): void {
  // The root is the frame's origin and the blade runs along its x axis. `litSide` must get the
  // same angle as the frame, or the light edge turns with the leaf instead of staying towards the
  // light.
  inFrame(ctx, [x, y, angle], () => {
    fillBlade(ctx, length, half, dark, light, litSide(angle));
    strokeLine(ctx, [1, 0, 0.92 * length, 0], "rgba(10,40,20,0.35)", 0.7);
  });
}

/** A five-petal blossom centred at (x, y); colours are light, mid and dark. */
function paintPetalStar(ctx: Ctx, x: number, y: number, r: number, colors: Triple, turn: number): void {
  const [light, mid, dark] = colors;
  inFrame(ctx, [x, y, turn], () => {
    // One gradient serves all five petals. A canvas gradient follows the transform in force when
    // it is used, so after each rotation it again runs from the centre to the tip of the petal
    // being filled.
    const petal = linearGradient(ctx, 0, 0, 0, -r, [
      [0, dark],
      [0.35, mid],
      [1, light],
    ]);
    for (let k = 0; k < 5; k++) {
      fillOutline(
        ctx,
        [
          [0, 0],
          [-0.5 * r, -0.3 * r, -0.5 * r, -r, 0, -r],
          [0.5 * r, -r, 0.5 * r, -0.3 * r, 0, 0],
        ],
        petal,
      );
      // Five turns of a fifth add up to a full circle, so the stamen below is drawn in the same
      // orientation as the first petal.
      ctx.rotate(TAU / 5);
    }
    strokeLine(ctx, [0, 0, 0.5 * r, -0.6 * r], "#fff2a0", 1.2);
    fillCircle(ctx, 0.5 * r, -0.6 * r, 1.2, "#ffe066");
  });
}

/** Elliptical petals around a head, `out` from it, dark at the head and light outside. */
function paintPetals(
  ctx: Ctx,
  x: number,
  y: number,
  count: number,
  out: number,
  rx: number,
  ry: number,
  stops: readonly (readonly [number, string])[],
  turn = 0,
): void {
  // The radius `out + ry` is where the petals end, so the last colour stop falls on their tips. A
  // flower with `out` 3.6 and `ry` 4 gets a gradient of radius 7.6.
  const paint = radialGradient(ctx, x, y, 0, x, y, out + ry, stops);
  for (let k = 0; k < count; k++) {
    const angle = (k / count) * TAU + turn;
    // Angle 0 points straight up, hence sine for x and minus cosine for y. Turning the ellipse by
    // the same angle keeps `ry` along the radius and `rx` across it.
    fillEllipse(ctx, x + out * Math.sin(angle), y - out * Math.cos(angle), rx, ry, paint, angle);
  }
}

// ---------------------------------------------------------------- palms

/** A frond rooted at (x, y): leaflets hang from both sides of a drooping spine, light ones on its upper side. */
function paintPalmFrond(
  ctx: Ctx,
  x: number,
  y: number,
  angle: number,
  length: number,
  droop: number,
  colorA: string,
  colorB: string,
): void {
  // Fronds to the left are mirrored, so that they droop as well.
  inFrame(ctx, [x, y, angle, 1, Math.cos(angle) < 0 ? -1 : 1], () => {
    // Side -1 is the upper one, in mirrored frames too. It is painted first, so the leaflets of
    // the lower side lie over it where they meet.
    for (const side of [-1, 1]) {
      for (let k = 1; k <= 10; k++) {
        // Dividing by 11 with k from 1 to 10 leaves out both ends of the spine, so no leaflet
        // grows from the root or the very tip.
        const t = k / 11;
        // Leaflets shrink towards the tip: with a length of 33 the first has a size of about 11.1
        // and the last about 3.8.
        const size = (1 - 0.75 * t) * length * 0.36;
        const sx = length * t;
        // This parabola stays close to the spine stroked at the end, deviating by at most a tenth
        // of `droop`, or 1.6 units for a droop of 16. Reshape the two together, or the leaflets
        // come loose from the spine.
        const sy = droop * t * t;
        // The control point bends each leaflet. Its end lies 1.1 sizes below the spine on the
        // lower side but only 0.6 above it on the upper side, which makes the whole frond look
        // weighed down.
        const cy = sy + 0.34 * side * size + 0.05 * droop;
        strokeCurve(
          ctx,
          [sx, sy, sx + 0.275 * size, cy, sx + 0.55 * size, sy + (0.85 * side + 0.25) * size],
          side < 0 ? colorB : colorA,
          3.1 - 1.4 * t,
          "round",
        );
      }
    }
    // The spine comes last to cover the roots of the leaflets.
    strokeCurve(ctx, [0, 0, 0.5 * length, 0.2 * droop, length, droop], colorA, 1.8, "round");
  });
}

/**
 * Chooses the colours once and returns a painter that keeps them, so drawing depends only on
 * `hue`, which decides the way the trunk leans. The foot stands at the origin and up is negative
 * y.
 */
function makePalmPainter(sunset: boolean): PropPainter {
  const wood = sunset ? ["#3f2a22", "#6e4a36", "#a37356"] : ["#5a3a22", "#9a6a3c", "#c99a5e"];
  const ring = sunset ? "rgba(40,24,20,0.55)" : "rgba(70,40,20,0.5)";
  const [dark, mid, light] = sunset ? ["#244a3c", "#3e6e50", "#6f9a66"] : ["#1f6e34", "#3d9a3f", "#7ccf52"];
  return (ctx, hue) => {
    const x = hue < 0.5 ? 9 : -8;
    const y = -58;
    // The same trunk curve moved sideways by `shift`; the strokes below pile up three of them,
    // each narrower and further left.
    const trunk = (shift: number) => [shift, 0, 0.1 * x + shift, -30, x + shift, y];
    fillCurve(ctx, [-8, 2, -4.5, -2, -4.5, -11, 0, -11, 4.5, -11, 4.5, -2, 8, 2, 0, 6, -8, 2], wood[0]);
    // At the foot the dark stroke spans -4.75 to 4.75 and the middle one -4.25 to 2.25, which
    // leaves a thin dark rim on the left and a broad shadow on the right. Any other order would
    // bury the lighter strokes.
    strokeCurve(ctx, trunk(0), wood[0], 9.5, "round");
    strokeCurve(ctx, trunk(-1), wood[1], 6.5, "round");
    strokeCurve(ctx, trunk(-2.5), wood[2], 2, "round");
    for (let k = 1; k <= 10; k++) {
      const t = k / 11;
      // These are the unshifted trunk's own control points, so every ring is centred on the trunk.
      // A change to `trunk` has to be repeated here.
      const [rx, ry] = quadraticPoint(0, 0, 0.1 * x, -30, x, y, t);
      // The half width falls from about 4.1 to 3.3 up the trunk and stays inside the 4.75 of the
      // dark stroke.
      const half = 4.2 - t;
      strokeCurve(ctx, [rx - half, ry, rx, ry + 1.6, rx + half, ry], ring, 1.2);
    }
    // Fronds are painted from back to front: the three darker ones first, then the lighter ones
    // that hang over them.
    paintPalmFrond(ctx, x, y, -2.55, 30, -2, dark, mid);
    paintPalmFrond(ctx, x, y, -1.55, 26, -4, dark, mid);
    paintPalmFrond(ctx, x, y, -0.55, 30, -2, dark, mid);
    paintPalmFrond(ctx, x, y, Math.PI - 0.15, 33, 16, mid, light);
    paintPalmFrond(ctx, x, y, 0.15, 33, 16, mid, light);
    // The lowest two bend upwards and leave the coconuts free.
    paintPalmFrond(ctx, x, y, 2.2, 27, -12, mid, light);
    paintPalmFrond(ctx, x, y, 0.95, 27, -12, mid, light);
    // Coconuts come after all fronds so that none covers them, and the ball after them hides the
    // point where the fronds meet.
    shadedBalls(ctx, [x - 3, y + 4, 3.4, x + 3, y + 5, 3.4, x, y + 7, 3.4], "#b4834a", "#6b4a24", "#3a2410");
    shadedBall(ctx, x, y, 3.2, light, mid, dark);
    return true;
  };
}

// ---------------------------------------------------------------- trees and bushes

/** Leaf colours by world: dark, mid, light. */
const TREE_LEAF_PALETTES: ReadonlyMap<string, Triple> = new Map([
  ["sunset", ["#2c5140", "#4f8158", "#9cc07a"]],
  ["cloud", ["#3f8a63", "#6bbf7c", "#b8eca0"]],
]);
/**
 * Used for each world without an entry in the map above, so it must keep the same order of dark,
 * mid, light.
 */
const GREEN_LEAVES: Triple = ["#1f6a36", "#3f9a41", "#8fd65a"];

/** Sunlit leaves on a ball of foliage: dots of `size` at `out`, both as parts of its radius, at these angles. */
function paintLeafDots(
  ctx: Ctx,
  [x, y, r]: readonly number[],
  angles: readonly number[],
  out: number,
  size: number,
  paint: string,
): void {
  for (const angle of angles) {
    fillCircle(ctx, x + out * r * Math.cos(angle), y + out * r * Math.sin(angle), size * r, paint);
  }
}

/** A ball of foliage on the shade that it throws on those behind it, with a glint on its upper left. */
function paintFoliage(
  ctx: Ctx,
  x: number,
  y: number,
  r: number,
  light: string,
  mid: string,
  dark: string,
): void {
  // The shade is a slightly smaller circle set 2 lower, so once the ball covers it only a crescent
  // shows, 1.5 deep at the bottom. It can darken only what is already painted, which is why
  // callers must list balls from back to front.
  fillCircle(ctx, x + 0.5, y + 2, r - 0.5, "rgba(8,40,28,0.3)");
  shadedBall(ctx, x, y, r, light, mid, dark);
  fillEllipse(ctx, x - 0.38 * r, y - 0.42 * r, 0.26 * r, 0.14 * r, "rgba(255,255,235,0.4)", -0.7);
}

/** Balls of a tree's crown, from its shaded bottom to its top. */
const CROWN_TIERS = [
  [
    [-15, -40, 13],
    [15, -41, 13],
    [0, -36, 13],
  ],
  [
    [-19, -51, 12],
    [19, -52, 12],
    [-8, -57, 15],
    [9, -58, 14],
    [0, -48, 15],
  ],
  [
    [-4, -67, 11],
    [8, -66, 9],
  ],
];
/**
 * Angles in radians, all with a negative sine, so the dots stay on the upper half of a ball.
 */
const CROWN_DOTS = [-2.7, -2.15, -1.6, -1.05, -0.5];

const tree: PropPainter = (ctx, hue, worldId) => {
  // The palettes run from dark to light, while `paintFoliage` takes light first; mind the order
  // when passing them on.
  const [dark, mid, light] = TREE_LEAF_PALETTES.get(worldId) ?? GREEN_LEAVES;
  const bark = linearGradient(ctx, -8.5, 0, 8.5, 0, [
    [0, "#9a6a40"],
    [0.55, "#6e4526"],
    [1, "#4a2c18"],
  ]);
  fillCurve(ctx, [-8.5, 0, -3.8, -5, -3.2, -34, 0, -34, 3.2, -34, 3.8, -5, 8.5, 0, 0, 3, -8.5, 0], bark);
  // `inClip` receives no shape and relies on the trunk outline that `fillCurve` has just left as
  // the current path. Drawing anything in between would clip the crown's shadow to the wrong
  // shape.
  inClip(ctx, () => fillEllipse(ctx, 0, -24, 7, 5, "rgba(10,30,15,0.35)"));
  strokeCurve(ctx, [-1, -28, -4, -36, -12, -40], "#5a3620", 3, "round");
  strokeCurve(ctx, [1, -29, 4, -37, 11, -42], "#5a3620", 3, "round");
  // The lowest tier takes `mid` as its light tone and much fainter dots, so it reads as shaded by
  // the tiers painted over it.
  CROWN_TIERS.forEach((balls, tier) => {
    const dots = tier === 0 ? "rgba(255,255,255,0.06)" : "rgba(235,255,190,0.22)";
    for (const ball of balls) {
      const [x, y, r] = ball;
      paintFoliage(ctx, x, y, r, tier === 0 ? mid : light, mid, dark);
      paintLeafDots(ctx, ball, CROWN_DOTS, 0.78, 0.26, dots);
    }
  });
  // Splits the hue into thirds: 0.2 gives 0 and a plain tree, 0.5 gives 1 and fruit, 0.8 gives 2
  // and blossoms.
  const variant = Math.floor(hue * 3);
  if (variant === 1) {
    const fruits = [-19, -47, 2.4, -9, -60, 2.4, 4, -46, 2.4, 17, -53, 2.4, -6, -37, 2.4];
    shadedBalls(ctx, fruits, "#ffb1a8", "#e8423a", "#9c1f1a");
  } else if (variant === 2) {
    fillDots(ctx, [-21, -50, -10, -61, 1, -50, 11, -64, 20, -50, -7, -40], 1.9, "#ffe4f0");
  }
  return true;
};

const BUSH_BALLS = [
  [-9, -6, 8],
  [9, -6, 8],
  [0, -5, 8],
  [-5, -13, 9],
  [6, -14, 8],
];

const bush: PropPainter = (ctx, hue, worldId) => {
  const [dark, mid, light] = TREE_LEAF_PALETTES.get(worldId) ?? GREEN_LEAVES;
  // The two balls at y -13 and -14 come last and throw their shade on the three lower ones.
  for (const ball of BUSH_BALLS) {
    const [x, y, r] = ball;
    paintFoliage(ctx, x, y, r, light, mid, dark);
    paintLeafDots(ctx, ball, [-2.6, -1.9, -1.2, -0.5], 0.75, 0.25, "rgba(235,255,190,0.2)");
  }
  // Numbers go in threes of x, y and radius. Both berry variants share these places and differ
  // only in colour; variant 0 stays without berries.
  const berries = [-11, -7, 1.9, -4, -15, 1.9, 1, -6, 1.9, 8, -14, 1.9, 11, -5, 1.9];
  const variant = Math.floor(hue * 3);
  if (variant === 1) shadedBalls(ctx, berries, "#ffd9f0", "#ff6fb3", "#b02e72");
  if (variant === 2) shadedBalls(ctx, berries, "#fff4b0", "#ffcc33", "#b07a10");
  return true;
};

const jungletree: PropPainter = (ctx, hue) => {
  const light = hue < 0.5 ? "#5aa846" : "#77b84a";
  // These are the tones of `light` written as rgb with an alpha: #5aa846 is 90, 168, 70. Change
  // both together to keep the dots in tune with the foliage.
  const sunlit = hue < 0.5 ? "rgba(90,168,70,0.55)" : "rgba(119,184,74,0.6)";
  const bark = linearGradient(ctx, -12, 0, 12, 0, [
    [0, "#6e5238"],
    [0.6, "#4a3422"],
    [1, "#2c1e14"],
  ]);
  const trunk = [-15, 0, -5, -4, -3.5, -50, 0, -50, 3.5, -50, 5, -4, 15, 0];
  // `trunk` ends at the right foot; the points added here lead back to the left foot in waves,
  // which gives the roots their uneven lower edge.
  fillCurve(ctx, [...trunk, 9, 2.5, 6, -2, 0, 5, -5, -1.5, -10, 3, -15, 0], bark);
  strokeCurve(ctx, [-7, -2, -2, -12, -1.2, -44], "rgba(20,12,8,0.4)", 1);
  strokeCurve(ctx, [5, -3, 1.5, -14, 1.6, -42], "rgba(20,12,8,0.4)", 1);
  for (const ball of [
    [-24, -54, 12.5],
    [24, -55, 12.5],
    [0, -50, 13],
    [-13, -48, 10],
    [13, -49, 11],
    [-14, -66, 14],
    [14, -67, 14],
    [0, -73, 16],
  ]) {
    const [x, y, r] = ball;
    paintFoliage(ctx, x, y, r, light, "#1f6a36", "#0f3f22");
    paintLeafDots(ctx, ball, CROWN_DOTS, 0.72, 0.24, sunlit);
    // Angles between 0 and pi lie below the centre, so these leaves fringe the lower rim.
    // Subtracting a quarter turn points the long axis of each ellipse outwards. As they are
    // painted with their own ball, later balls cover part of them.
    for (const angle of [2.45, 1.85, 1.25, 0.65]) {
      fillEllipse(ctx, x + r * Math.cos(angle), y + r * Math.sin(angle), 2.2, 4.5, "#1f6a36", angle - 1.57);
    }
  }
  for (const [x, length, drift] of [
    [-17, 24, -2],
    [9, 18, 1.5],
    [19, 30, 2],
  ]) {
    // The control point swings to the side opposite the end, which bows the vine. The third one
    // starts at (19, -54), is drawn towards (17, -39) and ends at (21, -24), where the ellipse
    // below forms its tip.
    strokeCurve(ctx, [x, -54, x - drift, -54 + 0.5 * length, x + drift, -54 + length], "#2f7a3a", 1.4);
    fillEllipse(ctx, x + drift, -54 + length, 2, 3.4, "#4f9a3f", 0.3);
  }
  return true;
};

const twistedtree: PropPainter = (ctx, hue) => {
  const [light, mid, dark, glow] =
    hue < 0.5 ? ["#d9c8ff", "#8f78e8", "#3c2f7a", "#b99aff"] : ["#c8fff4", "#4fd0c0", "#1f5f6a", "#79fff2"];
  // Two quadratic pieces that meet at (1, -25). The control points lie on opposite sides of that
  // joint and almost in line with it, which keeps the S smooth; moving just one of the three puts
  // a kink in the trunk.
  const trunk = (shift: number) => [
    shift,
    0,
    9 + shift,
    -14,
    1 + shift,
    -25,
    -8 + shift,
    -36,
    shift - 2,
    -48,
  ];
  strokeCurve(ctx, [-9, 2, -4, 1, 0, -6, 4, 1, 10, 2], "#2a1c30", 5, "round");
  strokeCurve(ctx, trunk(0), "#2a1c30", 10, "round");
  strokeCurve(ctx, trunk(-1.2), "#5e4260", 6, "round");
  strokeCurve(ctx, trunk(-3), "#8c6a8c", 1.6, "round");
  // Only the foliage is drawn inside the glow callback; the trunk is finished before it.
  glowing(ctx, glow, 16, () => {
    shadedBalls(ctx, [-15, -54, 12, 15, -54, 12, 0, -49, 12, -8, -62, 13, 8, -62, 14], light, mid, dark);
  });
  for (const [x, y] of [
    [-17, -44],
    [3, -39],
    [17, -44],
  ]) {
    // Each thread starts inside a ball of foliage and ends at y + 6, below the top of the hanging
    // ball at y + 4.8, so no gap shows at either end.
    strokeLine(ctx, [x, y, x, y + 6], "rgba(120,100,160,0.8)", 1);
    shadedBall(ctx, x, y + 7, 2.2, "#ffffff", "#9ffff2", "#3fb0b0");
  }
  fillDots(ctx, [-19, -59, -4, -69, 12, -67, 5, -53], 0.9, "rgba(255,255,255,0.85)");
  return true;
};

// ---------------------------------------------------------------- flowers and small plants

/** Light, mid, dark. */
const FLOWER_COLORS: readonly Triple[] = [
  ["#ffc2dc", "#ff5fa5", "#b82a6a"],
  ["#fff1a8", "#ffcf2e", "#c08a0a"],
  ["#e4d3ff", "#a77bff", "#5c3ab8"],
  ["#ffd2b0", "#ff8a4c", "#b8471c"],
  ["#d4f7ff", "#5fd3f5", "#1d86aa"],
];
/**
 * Light, mid, dark, as `paintPetalStar` unpacks them.
 */
const TROPICAL_COLORS: readonly Triple[] = [
  ["#ffb3c2", "#f0456a", "#8e1838"],
  ["#fff0a0", "#ffb52e", "#b86a0a"],
  ["#f5d0ff", "#c867e8", "#6e2a8e"],
];

const flower: PropPainter = (ctx, hue) => {
  const [light, mid, dark] = pickByHue(hue, FLOWER_COLORS);
  strokeCurve(ctx, [0, 0, 2.5, -7, 0, -14], "#3f8f3a", 2, "round");
  fillEllipse(ctx, -3.6, -4, 4, 1.8, "#57b84a", 0.5);
  fillEllipse(ctx, 4.4, -6, 4, 1.8, "#57b84a", -0.5);
  // With `out` 3.6 and `ry` 4 the petals overlap slightly past the centre; the yellow ball painted
  // next covers the place where they cross.
  paintPetals(ctx, 0, -15, 6, 3.6, 2.6, 4, [
    [0, dark],
    [0.4, mid],
    [1, light],
  ]);
  shadedBall(ctx, 0, -15, 2.4, "#fff6c0", "#ffc43a", "#b87a10");
  return true;
};

const daisy: PropPainter = (ctx, hue) => {
  // The shares are uneven: half of the hue range is white, 0.5 up to 0.66 is pink and the rest is
  // yellow.
  const [light, mid, dark] =
    hue < 0.5
      ? ["#ffffff", "#fff6d8", "#e0d5b8"]
      : hue < 0.66
        ? ["#ffe2ef", "#ffc9e0", "#d8a8c0"]
        : ["#fff0a8", "#ffd86b", "#cf9a48"];
  strokeLine(ctx, [0, 0, 0, -4], "#3f8f3a", 1.3, "round");
  fillEllipse(ctx, -2.4, -1, 2.4, 1.1, "#57b84a", 0.4);
  fillEllipse(ctx, 2.4, -1, 2.4, 1.1, "#57b84a", -0.4);
  // The petals reach 2.6 + 2.4 = 5 from a centre at y -5, so the lowest one just touches the
  // ground line.
  paintPetals(ctx, 0, -5, 8, 2.6, 1.7, 2.4, [
    [0, dark],
    [0.5, mid],
    [1, light],
  ]);
  shadedBall(ctx, 0, -5, 2.2, "#fff9e0", "#ffd23f", "#bf8c1e");
  return true;
};

const tropicalflower: PropPainter = (ctx, hue) => {
  const colors = pickByHue(hue, TROPICAL_COLORS);
  // All angles are negative, so the leaves fan out upwards from the foot; the blossoms painted
  // afterwards lie on top of them.
  for (const [angle, length] of [
    [-2.5, 15],
    [-0.6, 15],
    [-1.6, 13],
    [-2.05, 12],
    [-1.1, 12],
  ]) {
    paintLeaf(ctx, 0, 0, angle, length, 4, "#1e6b34", "#58b84c");
  }
  paintPetalStar(ctx, -5, -12, 6.5, colors, 0.3);
  paintPetalStar(ctx, 6, -9, 5.5, colors, -0.4);
  return true;
};

const giantleaf: PropPainter = (ctx, hue) => {
  const light = hue < 0.5 ? "#4fae48" : "#6cc04e";
  for (const [angle, length] of [
    [-2.55, 30],
    [-0.6, 30],
    [-1.95, 34],
    [-1.2, 34],
    [-1.58, 26],
  ]) {
    inFrame(ctx, [0, 0, angle], () => {
      fillBlade(ctx, length, 9, "#155a2c", light, litSide(angle));
      // `strokeSame` and `inClip` both work on the outline left by `fillBlade`, so these three
      // calls must stay together in this order.
      strokeSame(ctx, "rgba(12,56,28,0.75)", 1.1);
      // The veins are drawn at a fixed height of 7 to either side and rely on the clip to end at
      // the leaf's edge. On a leaf 30 long the last one starts at x = 0.89 * 30 + 4 = 30.7,
      // already beyond the tip.
      inClip(ctx, () => {
        for (const t of [0.35, 0.53, 0.71, 0.89]) {
          const x = t * length;
          strokeLine(ctx, [x + 4, -7, x, 0, x + 4, 7], "rgba(20,50,25,0.7)", 1.1);
        }
      });
      strokeLine(ctx, [0, 0, 0.94 * length, 0], "rgba(220,255,200,0.55)", 1.3, "round");
    });
  }
  return true;
};

const orchid: PropPainter = (ctx, hue) => {
  const [light, mid, dark] =
    hue < 0.5 ? ["#ffd0ef", "#ff6fcf", "#9c2a7e"] : ["#eadcff", "#b77bff", "#5f35a8"];
  paintLeaf(ctx, 0, 0, -2.7, 13, 3.5, "#1e6b34", "#58b84c");
  paintLeaf(ctx, 0, 0, -0.45, 13, 3.5, "#1e6b34", "#58b84c");
  strokeCurve(ctx, [0, 0, -6, -14, 4, -24], "#3f7a3a", 1.4, "round");
  for (const [x, y, r] of [
    [-2, -14, 4.5],
    [2, -20, 4.8],
    [6, -25, 4],
  ]) {
    // Without `as const` the pairs would widen to arrays of string or number, which `paintPetals`
    // does not accept as stops.
    const stops = [
      [0, mid],
      [1, light],
    ] as const;
    paintPetals(ctx, x, y, 5, 0.55 * r, 0.42 * r, 0.6 * r, stops, 0.3);
    shadedBall(ctx, x, y, 1.6, "#fff6c0", dark, dark);
  }
  return true;
};

const mushroom: PropPainter = (ctx, hue) => {
  const [light, mid, dark, glow] =
    hue < 0.5 ? ["#ffc4f4", "#c35ce8", "#6a2a8e", "#ff79df"] : ["#c9f3ff", "#4fb6e8", "#1f4f8e", "#79d8ff"];
  const stem = [-4, 0, -2.4, -8, -3.4, -17, 0, -17, 3.4, -17, 2.4, -8, 4, 0, 0, 2, -4, 0];
  fillCurve(ctx, stem, blend(ctx, -4, 0, 4, 0, "#ffffff", "#c9bde0"));
  // Painted before the cap, whose lower edge rises to y -17 in the middle. What remains visible
  // below that edge darkens the underside and the top of the stem.
  fillEllipse(ctx, 0, -15, 11, 3, "rgba(80,50,110,0.45)");
  // The first entry is the starting point; six numbers make a cubic curve and four a quadratic
  // one. The last point repeats the first, which closes the cap.
  const cap = [
    [-14, -15.5],
    [-14.5, -24, -8, -29, 0, -29],
    [8, -29, 14.5, -24, 14, -15.5],
    [8, -12.5, 0, -17],
    [-8, -12.5, -14, -15.5],
  ];
  glowing(ctx, glow, 14, () => fillOutline(ctx, cap, ballGradient(ctx, 0, -20, 14, light, mid, dark)));
  const spots = "rgba(255,245,255,0.9)";
  fillEllipse(ctx, -6.5, -22, 2.6, 2.2, spots, -0.5);
  fillEllipse(ctx, 1.5, -25.5, 2.4, 1.6, spots);
  fillEllipse(ctx, 8, -20, 2.2, 2.4, spots, -0.3);
  fillEllipse(ctx, 0.5, -18.5, 1.7, 1.4, spots);
  return true;
};

const vine: PropPainter = (ctx) => {
  const wood = linearGradient(ctx, -10, 0, 10, 0, [
    [0, "#8a6a44"],
    [0.6, "#5a4128"],
    [1, "#3a2918"],
  ]);
  fillCurve(
    ctx,
    [-10.5, 0, -8, -4, -8, -15, 0, -17, 8, -15, 8, -4, 10.5, 0, 4, 3, 0, 0.5, -6, 3, -10.5, 0],
    wood,
  );
  fillEllipse(ctx, 0, -15, 8, 2.8, "#c9a878");
  strokeEllipse(ctx, 0, -15, 4.4, 1.4, "rgba(120,90,60,0.8)", 0.9);
  fillEllipse(ctx, -6.5, -10, 2, 4, "#4f9a3f", 0.2);
  fillEllipse(ctx, -7.5, -2, 3, 1.8, "#4f9a3f");
  // The stem winds up in four quadratic pieces. The leaves below are placed by hand along it, the
  // last at its end (3, -30), so they have to move with it.
  strokeCurve(
    ctx,
    [7, 0, 10, -6, 1, -8, -8, -11, -3, -17, 7, -20, 3, -25, 0, -28, 3, -30],
    "#2f7a2f",
    2,
    "round",
  );
  for (const [x, y, angle] of [
    [8, -4, -0.5],
    [1, -8, 0.6],
    [-5, -12, -2.6],
    [1, -19, 2.9],
    [5, -22, -0.3],
    [3, -30, -1.9],
  ]) {
    paintLeaf(ctx, x, y, angle, 7, 2.6, "#1e6b34", "#6cc04e");
  }
  shadedBalls(ctx, [-3, -17, 2.2, 4, -28, 2.2], "#ffd6f0", "#ff5fb0", "#a8206a");
  return true;
};

const alienplant: PropPainter = (ctx, hue) => {
  const [light, mid, dark] =
    hue < 0.5 ? ["#ffe0fb", "#ff8ae4", "#a02a8e"] : ["#e0ffff", "#64faff", "#1f8a9a"];
  for (const stalk of [
    [-2, 0, -3, -18, -12, -30],
    [2, 0, 4, -18, 12, -32],
    [0, 0, -4, -20, 1, -40],
  ]) {
    strokeCurve(ctx, stalk, "#2c6f6a", 4, "round");
    // The same stalk again, thinner and moved 0.8 to the left by the frame, becomes its lit edge.
    inFrame(ctx, [-0.8, 0], () => strokeCurve(ctx, stalk, "#5fb8a8", 1.4, "round"));
  }
  paintLeaf(ctx, 0, 0, -2.7, 10, 3, "#1f5a5a", "#4fb0a0");
  paintLeaf(ctx, 0, 0, -0.45, 10, 3, "#1f5a5a", "#4fb0a0");
  glowing(ctx, mid, 12, () => {
    // Each ball sits 1 or 2 units above the end of a stalk and, with a radius of 4.8, hides it.
    // Move a stalk's end and its ball together.
    shadedBalls(ctx, [-12, -31, 4.8, 12, -33, 4.8, 1, -42, 4.8], light, mid, dark);
  });
  return true;
};

// ---------------------------------------------------------------- stones and crystals

const GRASSY_WORLDS = new Set(["summer", "island", "jungle", "io", "pirate", "ninja"]);

const rock: PropPainter = (ctx, hue, worldId) => {
  const [light, mid, dark] =
    worldId === "sunset" ? ["#e0a787", "#9c6f72", "#5e4552"] : ["#d6dde2", "#98a6b1", "#5f6d7a"];
  const variant = Math.floor(hue * 3);
  // Variant 2 is the same stone stretched to 1.3 times its width.
  inFrame(ctx, [0, 0, 0, variant === 2 ? 1.3 : 1, 1], () => {
    // The whole silhouette is filled in the middle tone first. The light and dark facets reuse its
    // corners and meet at (2, -9); what they leave uncovered is the front face.
    fillPolygon(ctx, [-12, 0, -13.5, -5, -9, -12.5, -1, -16, 7, -14, 12, -8, 13.5, -1, 10, 1, -6, 1], mid);
    fillPolygon(ctx, [-13.5, -5, -9, -12.5, -1, -16, 2, -9, -6, -5], light);
    fillPolygon(ctx, [13.5, -1, 12, -8, 7, -14, 2, -9, 5, -3, 4, 1, 10, 1], dark);
    strokeLine(ctx, [-6, -5, -3, -3, -4, 0], "rgba(30,30,40,0.35)", 1.1, "round");
  });
  if (variant !== 1 && GRASSY_WORLDS.has(worldId)) {
    // The grass is drawn outside the stretched frame, so its offset follows by hand: -7 * 1.3 is
    // about -9.
    const x = variant === 2 ? -9 : -7;
    for (const [angle, length] of [
      [-2.7, 6],
      [-1.2, 7],
      [-2, 8],
    ]) {
      // Both tones are equal here, so the lit side passed as -1 has no visible effect.
      inFrame(ctx, [x, -7, angle], () => fillBlade(ctx, length, 1.3, "#5fae4a", "#5fae4a", -1));
    }
    fillCircle(ctx, x + 2.5, -8, 1.6, "#8fd66a");
  }
  return true;
};

/**
 * Passing "sunset" instead of the real world gives the warm tones and, since that world is not in
 * `GRASSY_WORLDS`, no grass. The scale raises the stone from 16 to 25.6 units. `rock` ignores the
 * last argument, and its result is handed back through `inFrame`.
 */
const cliffrock: PropPainter = (ctx, hue) =>
  inFrame(ctx, [0, 0, 0, 1.35, 1.6], () => rock(ctx, hue, "sunset", "body"));

/** A prism that ends in a point, its foot at (x, 0), leaning by `lean` radians. */
function paintShard(ctx: Ctx, x: number, h: number, half: number, lean: number, colors: Triple): void {
  const [light, mid, dark] = colors;
  // The height at which the sides turn in towards the point. With `half` 5.5 and `h` 28 it is 8.8
  // - 28 = -19.2, so the point takes up the top 8.8 units. `h` must be well above 1.6 times
  // `half`, or the shoulder sinks to the foot.
  const shoulder = 1.6 * half - h;
  inFrame(ctx, [x, 0, lean], () => {
    fillPolygon(ctx, [-half, -1, -half, shoulder, 0, -h, half, shoulder, half, -1, 0, 1.5], mid);
    // The light facet takes the left half and the dark one the right edge, so the middle tone
    // shows only in a strip from the axis to 0.35 of `half`.
    fillPolygon(ctx, [-half, -1, -half, shoulder, 0, -h, 0, 1.5], light);
    fillPolygon(ctx, [half, -1, half, shoulder, 0, -h, 0.35 * half, shoulder + 1, 0.35 * half, 1], dark);
    const shine = -0.6 * half;
    strokeLine(ctx, [shine, -0.25 * h, shine, shoulder], "rgba(255,255,255,0.7)", 0.24 * half, "round");
  });
}

/** Colours are light, mid and dark. */
function makeCrystalPainter(colors: Triple, glow: string): PropPainter {
  return (ctx) => {
    glowing(ctx, glow, 16, () => {
      // The two short shards lean outwards and come first; the tall one is painted last and covers
      // their feet.
      paintShard(ctx, -7, 16, 4, -0.35, colors);
      paintShard(ctx, 7, 13, 3.6, 0.3, colors);
      paintShard(ctx, 0, 28, 5.5, 0.02, colors);
    });
    return true;
  };
}

const ancientstone: PropPainter = (ctx, _hue, worldId) => {
  const color = worldId === "cosmic" ? "#ff8ae4" : "#79fff2";
  const stone = [
    -9.5, 0, -9.5, -14, -8.5, -25, -7.5, -36, 0.5, -36, 8, -35, 9, -24, 9.5, -12, 9.5, 0, 0, 2.5, -9.5, 0,
  ];
  fillCurve(ctx, stone, blend(ctx, -9, -34, 9, 0, "#9a90c0", "#6a5f96", "#3b3463"));
  // The rectangle is larger than the stone on the right and at the bottom; clipping to the outline
  // just filled trims it to a shaded right flank.
  inClip(ctx, () => fillRect(ctx, 3.2, -36, 7, 40, "rgba(0,0,0,0.25)"));
  glowing(ctx, color, 12, () => {
    strokeLine(ctx, [-1, -9, -1, -27], color, 1.8, "round");
    strokeLine(ctx, [-1, -26, 4, -21], color, 1.8, "round");
    strokeLine(ctx, [-1, -19, 4, -14], color, 1.8, "round");
  });
  fillEllipse(ctx, -4, -33.5, 5.6, 2.8, "#3f8a6a", -0.5);
  return true;
};

const basalt: PropPainter = (ctx, hue) => {
  const columns =
    hue < 0.5
      ? [
          [-9, 18, 5],
          [0, 27, 5.5],
          [9, 21, 5],
          [-4, 12, 4.6],
          [5, 10, 4.2],
        ]
      : [
          [-7, 22, 5],
          [4, 30, 6],
          [12, 15, 4.5],
        ];
  // Each entry is x, height and half width. Later columns stand in front of earlier ones, so their
  // order is the depth.
  for (const [x, h, half] of columns) {
    const left = x - half;
    const right = x + half;
    // The front edge lies just left of the middle: for x 0 and `half` 5.5 it is at -0.55. The dark
    // silhouette goes first and stays visible as the right face; the left face and the top share
    // its corners, so no gaps open.
    const edge = left + 0.9 * half;
    fillPolygon(ctx, [left, -0.5, left, -h, x, -h - 2.5, right, -h, right, -0.5, edge, 1.5], "#2f2a35");
    fillPolygon(ctx, [left, -0.5, left, -h, edge, -h + 2, edge, 1.5], "#4b4452");
    fillPolygon(ctx, [left, -h, x, -h - 2.5, right, -h, edge, -h + 2], "#6e6477");
    strokeLine(ctx, [x + 2, -0.75 * h, x + 0.5, -0.5 * h, x + 2.2, -0.2 * h], "rgba(255,120,50,0.5)", 1.1);
  }
  return true;
};

const floatingrock: PropPainter = (ctx) => {
  // The roots are painted before the stone, which hides their upper ends.
  strokeCurve(ctx, [-6, 3, -9, 9, -8, 14], "#6b5a3a", 1.3, "round");
  strokeCurve(ctx, [4, 5, 7, 11, 5, 18], "#6b5a3a", 1.3, "round");
  // Inside this painter `rock` is the gradient and hides the module's painter of that name.
  const rock = blend(ctx, -12, -8, 10, 10, "#b8c4dc", "#8090b0", "#4f5a78");
  fillPolygon(ctx, [-15, -9, -14, -2, -10, 1, -8, 6, -4, 8, -1, 12, 3, 9, 6, 5, 11, 2, 15, -9], rock);
  fillPolygon(ctx, [-14, -2, -10, 1, -8, 6, -4, 8, -4, 0, -8, -6], "rgba(255,255,255,0.2)");
  fillPolygon(ctx, [15, -9, 11, 2, 6, 5, 3, 9, 2, 0, 8, -6], "rgba(30,36,70,0.28)");
  // The tufts rise towards the sides, from about y -5.6 at x 3 to -7.4 at x -11, following the
  // front rim of the grassy top. That ellipse comes next and covers their upper parts.
  for (const x of [-11, -4, 3, 10]) fillEllipse(ctx, x, -5.5 + 0.016 * -x * x, 2.6, 2.8, "#4fb86a");
  fillEllipse(ctx, 0, -9, 16, 5, blend(ctx, 0, -14, 0, -4, "#b3f0a0", "#4fb86a"));
  for (const [x, y] of [
    [-8, -9.5],
    [1, -7],
    [8, -11],
  ]) {
    fillCircle(ctx, x, y, 1.3, "#ffffff");
    fillCircle(ctx, x, y, 0.5, "#ffd23f");
  }
  return true;
};

const cosmicrock: PropPainter = (ctx) => {
  // The ridge from left to right, used twice: as the upper part of the outline and as the glowing
  // line, which therefore follows the edge exactly.
  const top = [-15, -7, -11, -18, -3, -20, 2, -25, 10, -19, 15, -9];
  fillPolygon(ctx, [...top, 10, -2, 3, 0, -9, -1], blend(ctx, -12, 0, 12, 0, "#4f4a8a", "#1a1840"));
  fillPolygon(ctx, [-15, -7, -11, -18, -3, -20, -5, -10], "rgba(255,255,255,0.14)");
  fillEllipse(ctx, 4, -14, 3.4, 2.4, "rgba(0,0,20,0.45)");
  fillEllipse(ctx, -4, -5, 2.4, 1.6, "rgba(0,0,20,0.45)");
  glowing(ctx, "#64faff", 10, () => strokeLine(ctx, top, "#8ffcff", 1.4, "round"));
  return true;
};

// ---------------------------------------------------------------- lava

const glowrock: PropPainter = (ctx) => {
  fillPolygon(
    ctx,
    [-14, 0, -15.5, -13, -3, -25, 12, -19, 15.5, 0],
    blend(ctx, -15, 0, 15, 0, "#57505e", "#1f1b24"),
  );
  fillPolygon(ctx, [-15.5, -13, -3, -25, -2, -14, -11, -7], "rgba(255,255,255,0.12)");
  glowing(ctx, "#ff7737", 14, () => {
    strokeLine(ctx, [-2, -23, 2, -16, -5, -11, 3, -6, 0, -1], "#ffae3d", 2, "round");
  });
  // Repeats the three middle points of the crack with a thinner, paler stroke, so the core looks
  // hotter and the ends fade into orange.
  strokeLine(ctx, [2, -16, -5, -11, 3, -6], "#fff0a0", 0.7, "round");
  return true;
};

const lavavent: PropPainter = (ctx) => {
  const cone = [
    -19, 0, -19, -3, -14, -4, -9, -7, -8, -15, 0, -17, 8, -15, 9, -7, 14, -4, 19, -3, 19, 0, 0, 4, -19, 0,
  ];
  fillCurve(ctx, cone, blend(ctx, -15, 0, 15, 0, "#5a4f5e", "#1f1a22"));
  // The lava stream starts inside the area of the pool, which is painted afterwards and covers its
  // beginning.
  strokeCurve(ctx, [3, -13, 5, -8, 7, -6, 9, -4, 8, 0], "rgba(255,150,50,0.8)", 1.4, "round");
  glowing(ctx, "#ff5c25", 16, () => {
    // The pool's half width of 8 matches the mouth of the cone, whose rim runs from (-8, -15) to
    // (8, -15).
    fillEllipse(ctx, 0, -15, 8, 3.4, ballGradient(ctx, 0, -15, 8, "#fff4a0", "#ff9a24", "#c83a10"));
  });
  return true;
};

const crater: PropPainter = (ctx) => {
  fillEllipse(ctx, 0, -4, 22, 12, blend(ctx, -20, -10, 20, 4, "#6a5f70", "#221d26"));
  for (let k = 0; k < 11; k++) {
    const angle = 0.3 + (k / 11) * TAU;
    // Large and small stones alternate round the rim. As 11 is odd, the first and the last, which
    // are neighbours, are both large.
    const r = k % 2 === 0 ? 4.6 : 3.6;
    shadedBall(ctx, 18.5 * Math.cos(angle), 9 * Math.sin(angle) - 4.5, r, "#857a8c", "#4a4250", "#221d26");
  }
  // Covers the inner parts of the rim stones, so it has to follow the loop; the smaller lava pool
  // then leaves a dark ring of it visible.
  fillEllipse(ctx, 0, -5.6, 16.5, 8.6, "#1c151b");
  glowing(ctx, "#ff5c25", 18, () => {
    fillEllipse(ctx, 0, -5, 14, 6.5, ballGradient(ctx, 0, -5, 14, "#fff2a0", "#ff8a24", "#b8340e"));
  });
  const crust = "rgba(40,10,5,0.55)";
  strokeCurve(ctx, [-13, -6.5, -9, -4, -5, -5.5, -3, -3, -4, 0.5], crust, 1.1, "round");
  strokeCurve(ctx, [13, -3.5, 9, -6, 5, -4.5, 3, -7, 5, -10.5], crust, 1.1, "round");
  fillEllipse(ctx, -6, -13.6, 8, 1.2, "rgba(255,255,255,0.18)", -0.15);
  return true;
};

/**
 * Maps the name of a prop to its painter. The factory calls run once, when the module loads, so
 * the two palms and the two crystals share their drawing code and differ only in the colours bound
 * here.
 */
export const NATURAL_PROPS: Readonly<Record<string, PropPainter>> = {
  palm: makePalmPainter(false),
  sunsetpalm: makePalmPainter(true),
  tree,
  bush,
  jungletree,
  twistedtree,
  flower,
  daisy,
  tropicalflower,
  giantleaf,
  orchid,
  mushroom,
  vine,
  alienplant,
  rock,
  cliffrock,
  crystal: makeCrystalPainter(["#d6fffb", "#5fe0e8", "#2a8aa8"], "#73fff2"),
  energycrystal: makeCrystalPainter(["#ffe0fb", "#ff72e2", "#8e2a8a"], "#ff55dc"),
  ancientstone,
  basalt,
  floatingrock,
  cosmicrock,
  glowrock,
  lavavent,
  crater,
};
