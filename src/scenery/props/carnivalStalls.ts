/** Booths, tents, balloons and other small things of the haunted carnival. */
import {
  across,
  ballGradient,
  blend,
  fillCircle,
  fillCurve,
  fillDots,
  fillEllipse,
  fillPolygon,
  fillRect,
  fillRoundRect,
  glowing,
  inClip,
  inFrame,
  linearGradient,
  outlinePath,
  pickByHue,
  quadraticPoint,
  softGlow,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  strokeSame,
  toneBall,
  withMirrorImage,
} from "../kit";
import type { Ctx, PropArtSet, PropOverlay, PropPainter } from "../types";
import {
  CARNIVAL_CREAM,
  CARNIVAL_CYAN,
  CARNIVAL_DUSK,
  CARNIVAL_GOLD,
  CARNIVAL_GOLD_RGB,
  CARNIVAL_PINK,
  CARNIVAL_PURPLE,
  CARNIVAL_RED,
  CARNIVAL_WOOD,
  carnivalBulb,
  plankPanel,
  scallopedAwning,
} from "./carnivalShapes";

// ---------------------------------------------------------------- stalls and tents

const ticketstand: PropPainter = (ctx, hue) => {
  // One hue value picks the look of a stall; here the lower half gives red, while the service tent
  // gives cyan for the same half.
  const color = hue < 0.5 ? CARNIVAL_RED : CARNIVAL_CYAN;
  const { hi, light, dark, deep } = CARNIVAL_DUSK;
  for (const x of [-14, 14]) {
    fillCircle(ctx, x, -5, 6.2, deep);
    strokeEllipse(ctx, x, -5, 4.4, 4.4, hi, 1.1);
    // Each line crosses the whole wheel, so four of them, 45 degrees apart, make eight spokes.
    // Their half length of 4.2 ends inside the rim at 4.4.
    for (let k = 0; k < 4; k++) {
      const [dx, dy] = [4.2 * Math.cos((k * Math.PI) / 4), 4.2 * Math.sin((k * Math.PI) / 4)];
      strokeLine(ctx, [x - dx, -5 - dy, x + dx, -5 + dy], hi, 1.1);
    }
  }
  fillRoundRect(ctx, -22, -30, 44, 24, 2.4, across(ctx, CARNIVAL_CREAM, -22, 22, 0.45));
  fillRect(ctx, -22, -12, 44, 5, color.mid);
  fillRoundRect(ctx, -12, -27, 24, 12, 1.6, blend(ctx, 0, -27, 0, -15, "#ffeab0", "#e0a83c"));
  // Inset by 1 from the panel before it, which remains visible as a frame. The two bars follow so
  // that they stand dark against the lit pane.
  glowing(ctx, "#ffd166", 9, () => fillRoundRect(ctx, -11, -26, 22, 10, 1.4, "rgba(255,236,180,0.85)"));
  for (const x of [-4, 4]) strokeLine(ctx, [x, -27, x, -15], CARNIVAL_WOOD.dark, 1.1);
  // Cream is the even colour and starts at the left; with six stripes the right end is coloured.
  // The prize booth uses seven, so both of its ends are cream.
  scallopedAwning(ctx, -25, 25, -36, -28, 6, color, CARNIVAL_CREAM);
  fillRoundRect(ctx, -24, -40, 48, 6, 2, blend(ctx, 0, -40, 0, -34, light, dark));
  strokeLine(ctx, [0, -40, 0, -46], hi, 1.4);
  carnivalBulb(ctx, 0, -47.5, 1.9);
  fillRoundRect(ctx, -14, -14.6, 28, 3.4, 1.2, "rgba(255,246,231,0.9)");
  for (let k = 0; k < 6; k++) fillRect(ctx, -11.5 + 4 * k, -13.8, 2.2, 1.8, color.dark);
  return true;
};

const PLUSH_COLORS = [CARNIVAL_GOLD, CARNIVAL_PINK, CARNIVAL_CYAN, CARNIVAL_RED, CARNIVAL_PURPLE];
const PENNANT_COLORS = [CARNIVAL_RED, CARNIVAL_CREAM, CARNIVAL_CYAN, CARNIVAL_GOLD];

const prizebooth: PropPainter = (ctx, hue) => {
  const color = pickByHue(hue, [CARNIVAL_RED, CARNIVAL_CYAN, CARNIVAL_PURPLE]);
  plankPanel(ctx, -24, -34, 48, 30, CARNIVAL_WOOD);
  fillRect(ctx, -21, -31, 42, 18, "rgba(14,10,30,0.45)");
  for (let shelf = 0; shelf < 2; shelf++) {
    const y = -28 + 8 * shelf;
    fillRect(ctx, -21, y + 5.4, 42, 1.2, "rgba(255,255,255,0.08)");
    for (let k = 0; k < 5; k++) {
      const x = -18 + 9 * k;
      // Adding the shelf number moves the colours along by one, so no toy stands below another of
      // the same colour: the upper shelf starts with gold, the lower with pink.
      const plush = PLUSH_COLORS[(k + shelf) % 5];
      // These dots go behind the ball, which covers their lower parts and leaves two ears; the
      // smaller pair must follow the ball to show as eyes.
      fillDots(ctx, [x - 2.4, y - 0.6, x + 2.4, y - 0.6], 1.4, plush.dark);
      toneBall(ctx, x, y + 2.4, 3.4, plush);
      fillDots(ctx, [x - 1.1, y + 2, x + 1.1, y + 2], 0.6, "rgba(20,14,40,0.7)");
    }
  }
  const counter = blend(ctx, 0, -12, 0, -3, CARNIVAL_CREAM.light, CARNIVAL_CREAM.dark);
  fillRoundRect(ctx, -26, -12, 52, 9, 1.8, counter);
  fillRect(ctx, -26, -5, 52, 2.4, color.mid);
  for (const d of [-1, 1]) strokeLine(ctx, [28 * d, -42, 30 * d, -50], CARNIVAL_DUSK.hi, 1.1);
  scallopedAwning(ctx, -28, 28, -42, -33, 7, color, CARNIVAL_CREAM);
  strokeCurve(ctx, [-30, -50, 0, -44, 30, -50], "rgba(220,225,255,0.5)", 0.8);
  for (let k = 0; k < 7; k++) {
    // Uses the same six numbers as the string above, so the pennants hang from it only while both
    // agree. Sampling at (k + 0.5) / 7 leaves half a gap at each end.
    const [x, y] = quadraticPoint(-30, -50, 0, -44, 30, -50, (k + 0.5) / 7);
    fillPolygon(ctx, [x - 2.4, y, x + 2.4, y, x, y + 5.4], PENNANT_COLORS[k % 4].mid);
  }
  for (const x of [-20, 20]) carnivalBulb(ctx, x, -14, 1.6);
  return true;
};

const servicetent: PropPainter = (ctx, hue) => {
  const { mid } = hue < 0.5 ? CARNIVAL_CYAN : CARNIVAL_RED;
  // At y -21 the canvas is about 9.75 wide on either side, so ropes that start at 10 appear to
  // leave its edge.
  for (const d of [-1, 1]) strokeLine(ctx, [10 * d, -21, 30 * d, 0], "#a9aed8", 0.9);
  fillPolygon(ctx, [0, -34, 24, -2, -24, -2], across(ctx, CARNIVAL_CREAM, -24, 24, 0.45));
  // Depends on the tent triangle still being the current path. The stripes are plain upright bars,
  // and the clip slants them off along the sides.
  inClip(ctx, () => {
    for (let k = -3; k <= 3; k++) fillRect(ctx, 8 * k - 2.6, -36, 5.2, 36, mid);
  });
  // Painted after the stripes so that the opening covers them; the cream flap then overlaps its
  // right edge.
  fillCurve(ctx, [-6, -2, -6, -20, 0, -22, 6, -20, 6, -2], "#1a1436");
  fillCurve(ctx, [5, -2, 12, -12, 7, -20, 11, -10, 9.5, -2], CARNIVAL_CREAM.dark);
  strokeLine(ctx, [0, -34, 0, -4], "rgba(24,14,40,0.35)", 1);
  strokeLine(ctx, [0, -34, 0, -42], CARNIVAL_DUSK.hi, 1.2);
  fillPolygon(ctx, [0, -42, 9, -39, 0, -36], mid);
  return true;
};

// ---------------------------------------------------------------- backstage

function paintCrate(ctx: Ctx, x: number, y: number, w: number, h: number): void {
  const { deep } = CARNIVAL_WOOD;
  fillRoundRect(ctx, x, y, w, h, 1.6, across(ctx, CARNIVAL_WOOD, x, x + w, 0.4));
  // The diagonals stop 1 short of the corners, so the strokes stay on the box.
  strokeLine(ctx, [x + 1, y + 1, x + w - 1, y + h - 1], deep, 1.2);
  strokeLine(ctx, [x + w - 1, y + 1, x + 1, y + h - 1], deep, 1.2);
  strokeLine(ctx, [x + 1, y + 1.2, x + w - 1, y + 1.2], "rgba(255,236,200,0.22)", 0.8);
}

const backstagecrates = withMirrorImage((ctx) => {
  paintCrate(ctx, -20, -14, 17, 14);
  paintCrate(ctx, -2, -12, 15, 12);
  // Its lower edge is -27 + 13 = -14, exactly the top of the first crate, so it rests there;
  // changing one height means moving the other.
  paintCrate(ctx, -17, -27, 15, 13);
  // The origin moves to the foot of the prop, so it tips about its base. A turn of -0.34 radians
  // leans the top about 10 units to the left, over the crates.
  inFrame(ctx, [14, -1, -0.34], () => {
    fillRoundRect(ctx, -3.2, -30, 6.4, 30, 2.4, across(ctx, CARNIVAL_RED, -3.2, 3.2));
    fillEllipse(ctx, 0, -30, 3.2, 1.5, CARNIVAL_CREAM.mid);
  });
  // Painted before the carton, whose rim at y -9 covers the lower part of the dots, so they seem
  // to heap out of it.
  fillDots(ctx, [18, -10, 20.4, -10.6, 22, -9.6], 1.5, CARNIVAL_GOLD.light);
  fillPolygon(ctx, [16, -1, 23, -1, 22, -9, 17, -9], CARNIVAL_CREAM.light);
  for (const x of [17.4, 20.4]) fillRect(ctx, x, -8.4, 1.4, 7.2, CARNIVAL_RED.mid);
});

// ---------------------------------------------------------------- posts, balloons and flags

const carnivalpost: PropPainter = (ctx) => {
  const { light, mid, dark, deep } = CARNIVAL_DUSK;
  // The gradient is slightly wider than the post (3 against 2.4 on each side), so the outermost
  // tones are never quite reached.
  const post = linearGradient(ctx, -3, 0, 3, 0, [
    [0, light],
    [0.4, mid],
    [1, deep],
  ]);
  fillRoundRect(ctx, -2.4, -40, 4.8, 40, 1.6, post);
  fillRoundRect(ctx, -5, -3.4, 10, 3.6, 1.4, dark);
  // The arm ends at x 8, the middle of the lantern, and the overlay centres its light on that x
  // too. The lantern and its cap are painted later and cover the end of the arm.
  strokeCurve(ctx, [0, -40, 0, -48, 8, -47], mid, 2.6, "round");
  fillPolygon(ctx, [3.4, -46, 12.6, -46, 11, -36, 5, -36], CARNIVAL_GOLD.dark);
  glowing(ctx, "#ffd166", 12, () => {
    fillPolygon(ctx, [4.4, -45, 11.6, -45, 10.2, -37, 5.8, -37], "rgba(255,240,196,0.9)");
  });
  fillRoundRect(ctx, 3, -47.6, 10, 2.2, 0.8, deep);
  fillPolygon(ctx, [-2.4, -26, -11, -22.5, -2.4, -19], CARNIVAL_CYAN.mid);
  return true;
};

/**
 * Each set needs three entries, since BALLOONS refers to 0, 1 and 2; entry 0 is used twice, so two
 * of the four balloons match.
 */
const BALLOON_SETS = [
  [CARNIVAL_RED, CARNIVAL_GOLD, CARNIVAL_CYAN],
  [CARNIVAL_PURPLE, CARNIVAL_PINK, CARNIVAL_CREAM],
  [CARNIVAL_CYAN, CARNIVAL_PINK, CARNIVAL_GOLD],
];
/** Place and entry of the set. */
const BALLOONS = [
  [-9, -40, 0],
  [3, -47, 1],
  [10, -36, 2],
  [-3, -33, 0],
];

const balloonbunch: PropPainter = (ctx, hue) => {
  const colors = pickByHue(hue, BALLOON_SETS);
  fillEllipse(ctx, 0, -0.5, 5, 2, CARNIVAL_DUSK.dark);
  fillRoundRect(ctx, -1.4, -14, 2.8, 14, 1, CARNIVAL_WOOD.dark);
  // All strings go first, in a loop of their own, so none crosses the front of a balloon. Each
  // ends at y + 6, inside the ellipse of half height 7.4, where the balloon hides its tip.
  for (const [x, y] of BALLOONS) {
    strokeCurve(ctx, [0, -13, 0.4 * x, 0.55 * y, x, y + 6], "rgba(220,226,255,0.45)", 0.7);
  }
  // The order of the list is the depth: later balloons lie over earlier ones.
  for (const [x, y, entry] of BALLOONS) {
    const { light, mid, dark } = colors[entry];
    fillEllipse(ctx, x, y, 6.2, 7.4, ballGradient(ctx, x, y, 7, light, mid, dark));
    fillPolygon(ctx, [x - 1.6, y + 7, x + 1.6, y + 7, x, y + 9.4], dark);
    fillEllipse(ctx, x - 2.2, y - 2.8, 1.8, 2.6, "rgba(255,255,255,0.5)", -0.5);
  }
  return true;
};

const tornpennant: PropPainter = (ctx, hue) => {
  const color = pickByHue(hue, [CARNIVAL_RED, CARNIVAL_CYAN, CARNIVAL_GOLD]);
  const { light, mid, deep } = CARNIVAL_WOOD;
  // The lean follows hue: 0.5 stands upright, and values from 0 to 1 stay within 0.15 radians
  // either way. Turning about the ground point keeps the foot in place, and the callback's result
  // is passed on as the painter's own.
  return inFrame(ctx, [0, 0, (hue - 0.5) * 0.3], () => {
    fillEllipse(ctx, 0, -0.4, 4.4, 1.8, CARNIVAL_DUSK.deep);
    const pole = linearGradient(ctx, -2, 0, 2, 0, [
      [0, light],
      [0.4, mid],
      [1, deep],
    ]);
    fillRoundRect(ctx, -1.8, -38, 3.6, 38, 1.2, pole);
    // Starts and ends at x 1.8, the edge of the pole. In between, the outline jumps between tips
    // at 21, 20 and 17 and notches at 15 and 13, which makes the torn edge.
    const flag = [1.8, -37, 21, -32.5, 15, -29.8, 20, -27.4, 13, -25.6, 17, -23, 1.8, -20];
    fillPolygon(ctx, flag, across(ctx, color, 1.8, 22));
    strokeLine(ctx, [2.4, -35.6, 17, -31.8], "rgba(255,255,255,0.3)", 0.8);
    fillCircle(ctx, 0, -38.6, 1.8, CARNIVAL_GOLD.mid);
    return true;
  });
};

// ---------------------------------------------------------------- pumpkins and graves

function paintPumpkin(ctx: Ctx, x: number, y: number, r: number): void {
  // The centre of the light is raised by 0.3 of the radius, so the top looks lit and the underside
  // falls into the dark tone.
  const skin = ballGradient(ctx, x, y - 0.3 * r, 1.2 * r, "#ffb15e", "#e8792c", "#9c4212");
  fillEllipse(ctx, x, y, r, 0.86 * r, skin);
  for (const rib of [-0.31, 0, 0.31]) {
    strokeEllipse(ctx, x + rib * r, y, 0.3 * r, 0.85 * r, "rgba(140,62,18,0.4)", 0.8);
  }
  // Starts at 0.82 r, just inside the body's edge at 0.86 r, so the stem has no gap at its root.
  // Its sideways bend is in fixed units and does not grow with the pumpkin.
  const stem = [x, y - 0.82 * r, x + 1.6, y - 1.35 * r, x + 3.4, y - 1.2 * r];
  strokeCurve(ctx, stem, "#5c7a3c", 2.6, "round");
}

/** A carved face with light behind it, around the middle of a pumpkin. */
function paintGrin(ctx: Ctx): void {
  const rim = "#6b2a0a";
  for (const d of [-1, 1]) {
    // Multiplying by d mirrors one triangle into two eyes. The first corner is given again at the
    // end, so the rim stroke has all three sides to follow.
    fillPolygon(ctx, [4.6 * d, -2.6, 1.6 * d, -2.6, 3.1 * d, 0.4, 4.6 * d, -2.6], "#ffe08a");
    strokeSame(ctx, rim, 0.6, "round");
  }
  const mouth = [-4.8, 1.8, 0, 8, 4.8, 1.8, 2.4, 3.4, 1.4, 2.4, 0, 4, -1.4, 2.4, -2.4, 3.4, -4.8, 1.8];
  fillCurve(ctx, mouth, "#ffe08a");
  strokeSame(ctx, rim, 0.6, "round");
}

const carnivalpumpkin: PropPainter = (ctx, hue) => {
  for (const [x, height] of [
    [-15, 6],
    [-11, 7],
    [13, 6],
    [16, 5],
  ]) {
    strokeLine(ctx, [x, 0.6, x + 1.4, -height], "#6b955c", 1.6, "round");
  }
  paintPumpkin(ctx, -9, -5.4, 6.4);
  paintPumpkin(ctx, 9, -4.6, 5.4);
  // The largest comes last and overlaps the other two. Each centre is raised by about 0.86 of its
  // radius, so all three rest close to y 0.
  paintPumpkin(ctx, 0, -7.4, 8.2);
  // Only pumpkins with hue below 0.5 are carved. The overlay leaves early on the opposite test, so
  // both limits must move together or a plain pumpkin would flicker.
  if (hue < 0.5) {
    inFrame(ctx, [0, -7.4, 0, 1.15], () => glowing(ctx, "#ffb64a", 10, () => paintGrin(ctx)));
  }
  return true;
};

const smallgrave: PropPainter = (ctx, hue) => {
  const variant = pickByHue(hue, [0, 1, 2]);
  // The variant sets the half width: 7.4, 8.2 or 9. The inscription bars, the crack and the ground
  // patch are given as shares of r and scale along.
  const r = 7.4 + 0.8 * variant;
  return inFrame(ctx, [0, 0, (hue - 0.5) * 0.22], () => {
    const stone = linearGradient(ctx, -r, 0, r, 0, [
      [0, "#b7b3c6"],
      [0.45, "#8e8aa2"],
      [1, "#5d5a72"],
    ]);
    outlinePath(ctx, [
      [-r, 0],
      [-r, -17],
    ]);
    // Continues the open path that outlinePath began, from the top of the left side over the crown
    // to the right side. The fill closes the base by itself. The smallest stone is 17 + 7.4 = 24.4
    // high.
    ctx.arc(0, -17, r, Math.PI, 0);
    ctx.lineTo(r, 0);
    ctx.fillStyle = stone;
    ctx.fill();
    fillRect(ctx, -0.62 * r, -15, 1.24 * r, 1.8, "rgba(60,56,80,0.55)");
    fillRect(ctx, -0.44 * r, -11.4, 0.88 * r, 1.6, "rgba(60,56,80,0.55)");
    if (variant === 2) strokeLine(ctx, [0.6 * r, -19, 0.2 * r, -13], "rgba(60,56,80,0.5)", 1);
    // Comes after the stone to cover its straight lower edge, so that it seems to stand in the
    // grass.
    fillEllipse(ctx, 0, 0.6, 1.5 * r, 2.8, "#3f5e42");
    strokeLine(ctx, [-r - 2, 0.4, -r - 3.4, -4.4], "#4b6b46", 1.2, "round");
    strokeLine(ctx, [r + 2, 0.4, r + 3.2, -3.6], "#4b6b46", 1.2, "round");
    return true;
  });
};

// ---------------------------------------------------------------- moving lights

const live: Record<string, PropOverlay> = {
  ticketstand(ctx, { p }, clock) {
    softGlow(ctx, "hc|ticket", 0, -21, 17, CARNIVAL_GOLD_RGB, 0.24 + 0.07 * Math.sin(1.7 * clock + p));
  },
  prizebooth(ctx, { p }, clock) {
    softGlow(ctx, "hc|booth", 0, -22, 24, CARNIVAL_GOLD_RGB, 0.16 + 0.06 * Math.sin(1.5 * clock + p));
  },
  carnivalpost(ctx, { p }, clock) {
    softGlow(ctx, "hc|post", 8, -41, 16, CARNIVAL_GOLD_RGB, 0.3 + 0.1 * Math.sin(2.3 * clock + p));
  },
  carnivalpumpkin(ctx, { p, hue }, clock) {
    if (hue >= 0.5) return;
    // Two sines whose rates are not multiples of each other make an uneven flicker, which stays
    // within 0.15 and 0.45. p shifts both, by different amounts, so pumpkins with different p fall
    // out of step.
    const flicker = 0.3 + 0.1 * Math.sin(3.1 * clock + p) + 0.05 * Math.sin(7.3 * clock + 2 * p);
    softGlow(ctx, "hc|pumpkin", 0, -7.4, 15, "255,180,74", flicker);
  },
};

/**
 * The tent, crates, balloons, pennant and grave have no entry in live, so they are painted without
 * a moving light.
 */
export const STALLS: PropArtSet = {
  art: {
    ticketstand,
    prizebooth,
    servicetent,
    backstagecrates,
    carnivalpost,
    balloonbunch,
    tornpennant,
    carnivalpumpkin,
    smallgrave,
  },
  live,
};
