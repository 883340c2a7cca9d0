/** Machines, stalls, lamps and bunting of the amusement park. */
import {
  across,
  blend,
  down,
  fillCircle,
  fillPolygon,
  fillRect,
  fillRoundRect,
  frac,
  inFrame,
  shadedBall,
  softGlow,
  starPoints,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  strokeSame,
  toneBall,
} from "../kit";
import type { Ctx, PropArtSet, PropOverlay, PropPainter, Tones } from "../types";
import {
  hangingDiscs,
  PARK_CREAM,
  PARK_GLASS,
  PARK_GOLD,
  PARK_PINK,
  PARK_PURPLE,
  PARK_RED,
  PARK_STEEL,
  PARK_TEAL,
  PARK_WARM_RGB,
  paintBulb,
  paintPennant,
  paintPlushHead,
  paintSign,
  pennantSpots,
  pointedRoof,
} from "./parkShapes";

/** Light at y0, dark at y1, without the tone between. */
function lightToDark(ctx: Ctx, { light, dark }: Tones, y0: number, y1: number): CanvasGradient {
  // The gradient is fixed in the prop's coordinates, not to a shape, so `y0` and `y1` have to
  // match the top and bottom of what is filled with it.
  return blend(ctx, 0, y0, 0, y1, light, dark);
}

function lightToMid(ctx: Ctx, { light, mid }: Tones, y0: number, y1: number): CanvasGradient {
  // Stops at the middle tone, which keeps sign plates and awnings bright down to their lower edge.
  return blend(ctx, 0, y0, 0, y1, light, mid);
}

function paintWheel(ctx: Ctx, x: number, r: number): void {
  // The centre is fixed at 3 above the ground line, so a radius of 6.4 reaches 3.4 below it and a
  // radius of 4 reaches 1 below.
  shadedBall(ctx, x, -3, r, PARK_STEEL.light, "#3a3550", "#1d1a2c");
}

// ---------------------------------------------------------------- popcorn

const popcornmachine: PropPainter = (ctx) => {
  // The wheels come before the cart, which covers their upper inner parts.
  for (const x of [-15, 15]) {
    paintWheel(ctx, x, 6.4);
    fillCircle(ctx, x, -3, 2.4, PARK_GOLD.mid);
  }
  fillRoundRect(ctx, -22, -30, 44, 24, 4, down(ctx, PARK_RED, -30, -6));
  fillRect(ctx, -22, -30, 44, 2.6, PARK_GOLD.mid);
  fillPolygon(ctx, starPoints(0, -18, 6, 2.6), PARK_GOLD.light);

  // An opaque back keeps the outline's ink out of the glass.
  fillRoundRect(ctx, -20, -70, 40, 40, 3, "#d09a5c");
  toneBall(ctx, 0, -62, 6, PARK_STEEL);
  // Remainders scatter 26 pieces without random numbers, so each repaint gives the same heap. The
  // last factor lowers the heap towards the sides. For `k` = 3, `x` is 5.9 and the height above
  // -33 is 11.1 × 0.73, so `y` is about -41.1.
  for (let k = 0; k < 26; k++) {
    const x = -16 + ((7.3 * k) % 32);
    const y = -33 - ((3.7 * k) % 14) * (1 - Math.abs(x) / 22);
    shadedBall(ctx, x, y, 3.2, "#fffdf2", "#fff0c8", "#e6c27a");
  }
  // The tinted glass has to follow the kettle and the popcorn to lie in front of them.
  fillRoundRect(ctx, -20, -70, 40, 40, 3, PARK_GLASS);
  fillPolygon(ctx, [-15, -66, -10, -66, -17, -40, -20, -40], "rgba(255,255,255,0.5)");
  for (const x of [-20, 20]) fillRect(ctx, x - 1.6, -71, 3.2, 41, PARK_GOLD.dark);

  const [red, cream] = [PARK_RED, PARK_CREAM].map((tones) => lightToDark(ctx, tones, -90, -70));
  // Six segments of 8 span -24 to 24; the gold bar after them is slightly wider and covers the
  // roof's lower edge.
  pointedRoof(ctx, -90, -70, 8, 6, [red, cream]);
  fillRect(ctx, -25, -72, 50, 3, PARK_GOLD.mid);
  toneBall(ctx, 0, -92, 3, PARK_GOLD);
  fillRoundRect(ctx, -12, -86, 24, 10, 3, lightToMid(ctx, PARK_GOLD, -86, -76));
  paintSign(ctx, "POP!", -80.6, PARK_RED.dark);
  return true;
};

const poppingCorn: PropOverlay = (ctx, { p }, clock) => {
  for (let k = 0; k < 6; k++) {
    // Six pieces share one cycle, a sixth apart, so they leave the kettle one after another.
    const u = frac(1.3 * clock + k / 6 + 3 * p);
    const x = 12 * u * Math.sin(2.4 * k + 9 * p);
    // The sine term lifts a piece slightly before the steady fall wins: -60 at the start, about
    // -61.6 at a quarter, -59 at the half and -38 at the end. The sideways drift grows with `u`,
    // so pieces leave from the middle and spread out.
    fillCircle(ctx, x, -60 + 22 * u - 10 * Math.sin(Math.PI * u), 2, "#fffdf2");
    strokeSame(ctx, "rgba(200,150,70,0.8)", 0.6);
  }
  softGlow(ctx, "ap|popcorn", 0, -50, 22, "255,235,170", 0.16 + 0.05 * Math.sin(2 * clock + p));
};

// ---------------------------------------------------------------- the claw machine

const PLUSH_ROWS = [
  { y: -51, xs: [-10, -3.5, 3, 9.5], colors: [PARK_GOLD, PARK_TEAL, PARK_PINK, PARK_PURPLE] },
  { y: -45, xs: [-13, -6.5, 0, 6.5, 13], colors: [PARK_GOLD, PARK_PINK, PARK_TEAL, PARK_PURPLE, PARK_RED] },
];

/**
 * The case is built in layers: opaque back, toys, glass, glare, then the frame. The hanging claw
 * is left to `clawAndChasingLight`.
 */
const clawmachine: PropPainter = (ctx, hue) => {
  const cabinet = hue < 0.5 ? PARK_PINK : PARK_TEAL;
  fillRoundRect(ctx, -20, -34, 40, 34, 4, across(ctx, cabinet, -20, 20, 0.45));
  fillRoundRect(ctx, 4, -20, 12, 12, 2, "#2a2140");
  fillRect(ctx, 5, -19, 10, 2, "rgba(255,255,255,0.25)");

  fillRect(ctx, -18, -86, 36, 46, "#4a4172");
  for (const { y, xs, colors } of PLUSH_ROWS) {
    // `colors` is read with the index of `xs`, so both lists of a row need the same length. The
    // upper row is listed first, and the lower row overlaps it.
    for (const [k, x] of xs.entries()) paintPlushHead(ctx, x, y, 3.6, colors[k]);
  }
  fillRect(ctx, -18, -86, 36, 46, PARK_GLASS);
  fillPolygon(ctx, [-15, -84, -10, -84, -16, -50, -18, -50], "rgba(255,255,255,0.45)");
  for (const x of [-18, 18]) fillRect(ctx, x - 1.5, -88, 3, 50, cabinet.dark);
  // The rail spans -84 to -82; the claw's cable starts on it at -83.
  fillRect(ctx, -17, -84, 34, 2, PARK_STEEL.mid);

  fillRoundRect(ctx, -21, -40, 42, 8, 2.5, lightToDark(ctx, PARK_STEEL, -40, -32));
  fillRect(ctx, -12.6, -48, 1.6, 9, "#2a2140");
  toneBall(ctx, -11.8, -49, 2.8, PARK_RED);
  toneBall(ctx, 9, -37, 3, PARK_GOLD);

  fillRoundRect(ctx, -22, -104, 44, 17, 5, lightToDark(ctx, PARK_PURPLE, -104, -87));
  paintSign(ctx, "CLAW", -95.5, "#fff6d6");
  // Nine bulbs from -19 to 19. The chasing light repeats this formula, so start, step and height
  // have to change in both places.
  for (let k = 0; k < 9; k++) paintBulb(ctx, 4.75 * k - 19, -105.5, 1.2);
  return true;
};

const clawAndChasingLight: PropOverlay = (ctx, { p }, clock) => {
  const x = 11 * Math.sin(0.7 * clock + 5 * p);
  // `beat` runs from -0.5 to 0.5 and drives both the height, -76 to -54, and the opening, 0.2 to
  // 0.8. The claw is therefore widest at its lowest point.
  const beat = 0.5 * Math.sin(1.1 * clock + 3 * p);
  const y = -76 + 22 * (beat + 0.5);
  strokeLine(ctx, [x, -83, x, y], "rgba(220,226,240,0.95)", 0.9);
  const open = 0.5 + 0.6 * beat;
  inFrame(ctx, [x, y, 0.12 * Math.sin(3 * clock + p)], () => {
    toneBall(ctx, 0, 0, 2.6, PARK_STEEL);
    for (let j = -1; j <= 1; j++) {
      // The factor `j` is -1, 0 or 1, which gives a left, a straight and a right prong. Fully open
      // at 0.8, the outer prongs bulge towards 5.4 and end at 3.6 from the middle.
      const prong = [0, 1.6, j * (3 + 3 * open), 4, j * (2 + 2 * open), 7.5];
      strokeCurve(ctx, prong, PARK_STEEL.light, 1.4, "round");
    }
  });
  // Picks a bulb from 0 to 8, moving on eight times per unit of clock. At clock 0.5 and `p` 0,
  // bulb 4 in the middle is lit. Each bulb's glow has its own key, since each has its own place.
  const lit = Math.floor(8 * clock + 9 * p) % 9;
  softGlow(ctx, `ap|claw${lit}`, 4.75 * lit - 19, -105.5, 5, PARK_WARM_RGB, 0.9);
};

// ---------------------------------------------------------------- the balloon stand

const balloonstand: PropPainter = (ctx) => {
  for (const x of [-9, 9]) paintWheel(ctx, x, 4);
  fillRect(ctx, -0.8, -44, 1.6, 24, PARK_STEEL.dark);
  fillRoundRect(ctx, -14, -20, 28, 15, 3, lightToDark(ctx, PARK_TEAL, -20, -5));
  fillRect(ctx, -14, -20, 28, 3, PARK_CREAM.light);
  // With a sag of 1, the control point lies 2 below the rim, so each segment's edge bows down by
  // 1.
  pointedRoof(ctx, -50, -40, 7.3, 6, [PARK_PINK.mid, PARK_CREAM.mid], 1);
  return true;
};

const BALLOON_COLORS = [PARK_RED, PARK_GOLD, PARK_TEAL, PARK_PINK, PARK_PURPLE, PARK_GOLD, PARK_RED];

const balloons: PropOverlay = (ctx, { p }, clock) => {
  // The balloons spread 6 apart from -18 to 18, and `k % 3` staggers them over three heights: -66,
  // -73 and -80. All seven strings start at (10, -18) on the cart and end just under their
  // balloon, following its sway.
  BALLOON_COLORS.forEach((tones, k) => {
    const x = -18 + 6 * k + 2 * Math.sin(1.4 * clock + k + 5 * p);
    const y = -66 - 7 * (k % 3) + 1.5 * Math.sin(1.9 * clock + 1.3 * k);
    strokeCurve(ctx, [10, -18, (x + 10) / 2, -40, x, y + 6], "rgba(60,50,90,0.6)", 0.6);
    toneBall(ctx, x, y, 5, tones);
    fillCircle(ctx, x - 1.6, y - 1.8, 1.2, "rgba(255,255,255,0.7)");
  });
};

// ---------------------------------------------------------------- the lamp post

const parklight: PropPainter = (ctx) => {
  fillRoundRect(ctx, -4, -4, 8, 4, 1.5, "#3a3550");
  fillRect(ctx, -1.6, -44, 3.2, 41, blend(ctx, -1.6, 0, 1.6, 0, "#5a5470", "#2a2440"));
  // The fifth of the flag's points lies above its lower corners, which cuts the notch into the
  // cloth.
  fillPolygon(ctx, [1.6, -36, 9, -36, 9, -26, 5.3, -28.4, 1.6, -26], PARK_RED.mid);
  fillRect(ctx, 1.6, -36, 7.4, 1.4, PARK_GOLD.light);
  strokeCurve(ctx, [-8, -46, 0, -52, 8, -46], "#3a3550", 1.6);
  for (const x of [-8, 8]) {
    // The lamps hang at the ends of the curved arm, and `lampGlow` repeats their centres, (-8,
    // -42) and (8, -42).
    shadedBall(ctx, x, -42, 3.8, "#fffbe8", "#ffe7a0", "#e0b45a");
    fillRect(ctx, x - 2.6, -47, 5.2, 1.6, "#3a3550");
  }
  toneBall(ctx, 0, -52, 1.8, PARK_GOLD);
  return true;
};

const lampGlow: PropOverlay = (ctx, { p }, clock) => {
  const glow = 0.22 + 0.05 * Math.sin(1.3 * clock + p);
  softGlow(ctx, "ap|lampL", -8, -42, 12, PARK_WARM_RGB, glow);
  softGlow(ctx, "ap|lampR", 8, -42, 12, PARK_WARM_RGB, glow);
};

// ---------------------------------------------------------------- the ring toss

const gamebooth: PropPainter = (ctx, hue) => {
  // Painting order gives the depth: back wall, toys, posts, bottles, then the counter, whose top
  // edge at -12 meets the bottles' feet.
  fillRect(ctx, -26, -40, 52, 30, lightToDark(ctx, PARK_CREAM, -40, -10));
  fillRect(ctx, -26, -26, 52, 2, "rgba(60,40,90,0.18)");
  const toys = [PARK_PINK, PARK_GOLD, PARK_TEAL, PARK_RED, PARK_PURPLE];
  toys.forEach((tones, k) => {
    paintPlushHead(ctx, 9 * k - 18, -31, 3.6, tones);
  });
  for (const x of [-28, 28]) fillRect(ctx, x - 1, -42, 2, 42, PARK_STEEL.dark);
  const bottles = ["#7be37b", "#ffd84a", "#7bd3ff", "#ff8fb8", "#7be37b"];
  bottles.forEach((color, k) => {
    // Body and neck have different widths, so their left edges differ to share one centre: 8k -
    // 16. The third bottle thus stands at 0, where the ring is drawn around it.
    fillRoundRect(ctx, 8 * k - 17.6, -20, 3.2, 8, 1.2, color);
    fillRect(ctx, 8 * k - 16.7, -23, 1.4, 3.4, color);
  });
  strokeEllipse(ctx, 0, -18, 3.4, 1.4, PARK_RED.mid, 1.2);
  const counter = hue < 0.5 ? PARK_TEAL : PARK_PURPLE;
  fillRoundRect(ctx, -28, -12, 56, 12, 2, lightToDark(ctx, counter, -12, 0));

  const [red, cream] = [PARK_RED, PARK_CREAM].map((tones) => lightToMid(ctx, tones, -50, -41));
  for (let k = 0; k < 8; k++) fillRect(ctx, 7.5 * k - 30, -50, 7.5, 9, k % 2 === 0 ? red : cream);
  // The discs take the same two paints in the same order as the awning, so each continues its own
  // stripe. Below -41 the gradient keeps its last tone, so no edge shows at the join.
  hangingDiscs(ctx, -26.25, -41, 3.75, 7.5, 8, [red, cream]);
  fillRoundRect(ctx, -14, -62, 28, 11, 4, lightToMid(ctx, PARK_GOLD, -62, -51));
  paintSign(ctx, "WIN!", -56.3, PARK_RED.dark);
  return true;
};

// ---------------------------------------------------------------- bunting

const bunting: PropPainter = (ctx) => {
  // Just the posts are still; the rope and its pennants are drawn by the overlay.
  for (const x of [-30, 30]) {
    fillRect(
      ctx,
      x - 1.4,
      -46,
      2.8,
      46,
      blend(ctx, x - 1.4, 0, x + 1.4, 0, PARK_CREAM.light, PARK_CREAM.dark),
    );
    toneBall(ctx, x, -47, 2.4, PARK_GOLD);
  }
  return true;
};

const BUNTING_ROPE = [-30, -44, 0, -26, 30, -44];
/**
 * The rope doesn't move, so the nine hanging points are worked out once on loading. The middle one
 * is at (0, -35).
 */
const BUNTING_SPOTS = pennantSpots(BUNTING_ROPE);
const BUNTING_COLORS = [PARK_RED, PARK_GOLD, PARK_TEAL, PARK_PINK, PARK_PURPLE];

const flutteringPennants: PropOverlay = (ctx, { p }, clock) => {
  strokeCurve(ctx, BUNTING_ROPE, "rgba(60,50,90,0.6)", 0.8);
  BUNTING_SPOTS.forEach(([x, y], i) => {
    // The phase grows by 0.8 from one pennant to the next, so the flutter travels along the rope
    // like a wave.
    const swing = 0.8 * Math.sin(4 * clock + 0.8 * i + 6 * p);
    paintPennant(ctx, x, y, 2.8, 6.6, swing, BUNTING_COLORS[i % 5].mid);
  });
};

/**
 * gamebooth has a painter but no overlay, so its picture comes from `art` alone.
 */
export const PARK_STALLS: PropArtSet = {
  art: { popcornmachine, clawmachine, balloonstand, parklight, gamebooth, bunting },
  live: {
    popcornmachine: poppingCorn,
    clawmachine: clawAndChasingLight,
    balloonstand: balloons,
    parklight: lampGlow,
    bunting: flutteringPennants,
  },
};
