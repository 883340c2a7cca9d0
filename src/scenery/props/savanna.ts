/** The savanna: umbrella trees over dry grass. */
import {
  across,
  down,
  fillCurve,
  fillEllipse,
  inFrame,
  registerProps,
  shadedBalls,
  strokeCurve,
  toneBall,
  toneGradient,
} from "../kit";
import type { Ctx, PropOverlay, PropPainter, Tones } from "../types";

/**
 * Paints five dry-land props on a canvas, each standing on y = 0 with negative y going up, and
 * hands them to the prop registry. A painter lays down still art from back to front, so the order
 * of its calls decides what hides what. The acacia and the tall grass also have an overlay that
 * works out its moving parts afresh from the clock and p, keeping no state between frames. Painter
 * and overlay agree on positions only through the numbers written here, so moving a part in one
 * may mean moving it in the other.
 */
const ACACIA_LEAVES_A: Tones = { light: "#b7d86a", mid: "#7fae3a", dark: "#4f7a24" };
const ACACIA_LEAVES_B: Tones = { light: "#c9e07a", mid: "#94b845", dark: "#5f8a2c" };
const ACACIA_BARK: Tones = { light: "#b48a62", mid: "#8a6240", dark: "#5c3f27" };
const BAOBAB_BARK: Tones = { light: "#d6b08a", mid: "#b08660", dark: "#7a5a3c" };
const SAVANNA_ROCK: Tones = { light: "#e6c79c", mid: "#c49a6c", dark: "#8c6643" };
const TERMITE_CLAY: Tones = { light: "#e9a868", mid: "#c97a3c", dark: "#8f4f22" };
const DRY_GRASS: Tones = { light: "#ffe7a0", mid: "#e8bf55", dark: "#b88a2c" };

const SAVANNA_SCALE = { acacia: 0.95, baobab: 0.9, termitemound: 0.85, tallgrass: 0.8, savannarock: 0.85 };

/** Balls of foliage through x, y, r for each, the first at the back, with sunlit leaves on their upper left. */
function leafCluster(ctx: Ctx, balls: readonly number[], leaves: Tones): void {
  // Three numbers make one ball, so the list length must be a multiple of three: the 24 numbers of
  // ACACIA_CROWN give eight balls. A ball gets its leaves before the next is painted, so a nearer
  // ball also covers the leaves behind it.
  for (let i = 0; i < balls.length; i += 3) {
    const [x, y, r] = balls.slice(i, i + 3);
    toneBall(ctx, x, y, r, leaves);
    // The offsets are in radii and grow with the ball: with r = 10 the first leaf sits 6.2 to the
    // left and 2 up.
    for (const [dx, dy] of SUNLIT)
      fillEllipse(ctx, x + dx * r, y + dy * r, 0.15 * r, 0.09 * r, leaves.light, dx);
  }
}

const SUNLIT = [
  [-0.62, -0.2],
  [-0.38, -0.55],
  [0.05, -0.68],
  [-0.12, -0.3],
  [0.3, -0.35],
];

/** Blades of grass and the shade between them. */
// biome-ignore format: a curve
const TUFT = [
  -10, 0, -13, -8, -12, -16, -8, -11, -6, -5, -6, -16, -4, -24, -1, -15, 0, -7,
  1, -18, 4, -26, 6, -15, 6, -5, 9, -10, 12, -18, 13, -8, 10, 0, 0, 2.6, -10, 0,
];
/**
 * The lines start in the notches between the blades, such as (-6, -5), which are points of TUFT
 * too; change both together.
 */
const TUFT_SHADE = [
  [-6, -5, -6, -2, -4, 0],
  [0, -7, 0.4, -3, 0, 0.6],
  [6, -5, 6, -2, 4.6, 0],
];

/**
 * The foot of the tuft lands on (x, y). The gradient is made inside the frame, so its span shrinks
 * with the blades: at scale 0.45 the tallest blade, 26 units, stands 11.7 high.
 */
function grassTuft(ctx: Ctx, x: number, y: number, scale: number): void {
  inFrame(ctx, [x, y, 0, scale], () => {
    fillCurve(ctx, TUFT, down(ctx, DRY_GRASS, -24, 0, 0.6));
    for (const shade of TUFT_SHADE) strokeCurve(ctx, shade, "rgba(120,80,20,0.55)", 1, "round");
  });
}

/** The trunk forks into two boughs that carry the crown. */
// biome-ignore format: a curve
const ACACIA_TRUNK = [
  -7, 1, -3, -14, -4.5, -38, -12, -50, -30, -60, -26, -64, -26, -64, -8, -56, 0, -46,
  8, -58, 26, -66, 29, -61, 29, -61, 12, -52, 5, -38, 4, -14, 8, 1, 0, 3, -7, 1,
];

// biome-ignore format: two rows of leaves
const ACACIA_CROWN = [
  -40, -70, 13, -22, -76, 15, 0, -79, 16, 22, -76, 15,
  40, -70, 13, -30, -66, 12, 30, -66, 12, 0, -68, 14,
];

const acacia: PropPainter = (ctx, hue) => {
  // There are two looks, with a hue of exactly 0.5 taking the second, to match the two buckets
  // registered for the acacia.
  const leaves = hue < 0.5 ? ACACIA_LEAVES_A : ACACIA_LEAVES_B;
  fillCurve(ctx, ACACIA_TRUNK, across(ctx, ACACIA_BARK, -6, 6, 0.55));
  strokeCurve(ctx, [-1, -4, -1, -22, 0, -42], "rgba(60,38,20,0.45)", 1, "round");
  strokeCurve(ctx, [3, -2, 2, -12, 2.4, -28], "rgba(60,38,20,0.45)", 1, "round");
  // This dark disc covers the ends of the boughs and shows as shade between the balls, so it
  // belongs after the trunk and before the leaves.
  fillEllipse(ctx, 0, -64, 56, 11, leaves.dark);
  leafCluster(ctx, ACACIA_CROWN, leaves);
  fillEllipse(ctx, -4, -86, 22, 3.4, "rgba(255,255,230,0.28)", -0.05);
  return true;
};

const acaciaLive: PropOverlay = (ctx, { p }, clock) => {
  // The opacity swings between 0.18 and 0.36, and p shifts the phase so that trees with different
  // p do not shimmer together.
  const alpha = 0.18 + 0.18 * (0.5 + 0.5 * Math.sin(1.4 * clock + 5 * p));
  const sunlight = `rgba(255,255,220,${alpha})`;
  fillEllipse(ctx, -22, -82, 6, 2.4, sunlight);
  fillEllipse(ctx, 18, -83, 5, 2, sunlight);
};

/** Swollen, on short roots. */
// biome-ignore format: a curve
const BAOBAB_TRUNK = [
  -23, 1, -20, -2, -21, -8, -26, -34, -14, -62, 0, -65, 14, -62, 26, -34, 21, -8,
  20, -2, 23, 1, 13, 3, 10, -1, 4, 5, -3, 1, -9, 5, -13, 0, -17, 3, -23, 1,
];

const BARK_FOLDS = [
  [-15, -20],
  [-5, -42],
  [6, -14],
  [15, -34],
];

const baobab: PropPainter = (ctx) => {
  const bark = across(ctx, BAOBAB_BARK, -22, 22);
  // The three boughs start at y = -60, below the top edge of the trunk, and are painted first so
  // that the trunk hides their joints. The crown later hides their tips.
  fillCurve(ctx, [-12, -60, -11, -70, -28, -80, -5, -72, -4, -60], bark);
  fillCurve(ctx, [-4, -60, -3, -70, 0, -86, 3, -70, 4, -60], bark);
  fillCurve(ctx, [4, -60, 5, -72, 28, -80, 11, -70, 12, -60], bark);
  fillCurve(ctx, BAOBAB_TRUNK, bark);
  for (const x of [-9, 0, 9]) {
    strokeCurve(ctx, [x, -4, 1.25 * x, -30, 0.8 * x, -58], "rgba(90,60,35,0.45)", 1.4, "round");
  }
  for (const [x, y] of BARK_FOLDS) {
    strokeCurve(ctx, [x - 4, y, x, y + 2, x + 4, y], "rgba(90,60,35,0.4)", 1.1, "round");
  }
  leafCluster(ctx, [-28, -84, 10, -16, -90, 9, 0, -92, 11, 16, -90, 9, 28, -84, 10], ACACIA_LEAVES_A);
  return true;
};

// biome-ignore format: a curve
const MOUND = [
  -18, 0, -15, -22, -10, -40, -8, -54, -2, -58, 4, -60, 6, -50,
  8, -44, 10, -34, 13, -18, 18, 0, 0, 4, -18, 0,
];

const MOUND_HOLES = [
  [-4, -14],
  [4, -26],
  [-8, -34],
];

const termitemound: PropPainter = (ctx) => {
  const { light, mid } = TERMITE_CLAY;
  fillCurve(ctx, MOUND, across(ctx, TERMITE_CLAY, -16, 16, 0.55));
  shadedBalls(ctx, [-12, -22, 5, 10, -16, 4.5, -4, -44, 4, 8, -36, 3.6], light, mid, mid);
  strokeCurve(ctx, [-3, -54, 3, -40, 0, -30], "rgba(95,45,15,0.45)", 1.2, "round");
  strokeCurve(ctx, [-1, -24, 4, -12, 2, -3], "rgba(95,45,15,0.45)", 1.2, "round");
  for (const [x, y] of MOUND_HOLES) fillEllipse(ctx, x, y, 1.6, 2.2, "#5a2c12");
  return true;
};

const tallgrass: PropPainter = (ctx) => {
  grassTuft(ctx, -6, 0, 1);
  grassTuft(ctx, 8, 1, 0.8);
  return true;
};

/**
 * The first two points are the tips of the two tallest blades of the larger tuft in tallgrass,
 * shifted by its x of -6.
 */
const SEED_HEADS = [
  [-10, -24],
  [-2, -26],
  [8, -22],
];

const tallgrassLive: PropOverlay = (ctx, { p }, clock) => {
  // One sway serves all three stalks, so they lean together. Only the head end moves: the stalk of
  // the head at x = -10 keeps its foot at -6 while the head travels from -11.6 to -8.4.
  const sway = 1.6 * Math.sin(2 * clock + 7 * p);
  for (const [x, y] of SEED_HEADS) {
    strokeCurve(ctx, [0.6 * x, -6, x, 0.6 * y, x + sway, y], DRY_GRASS.mid, 1);
    fillEllipse(ctx, x + sway, y, 1.4, 3, DRY_GRASS.light, 0.2);
  }
};

const savannarock: PropPainter = (ctx) => {
  const boulder = [-16, 0, -18, -16, -6, -22, 10, -26, 16, -12, 18, -4, 14, 0, 0, 3, -16, 0];
  fillCurve(ctx, boulder, toneGradient(ctx, SAVANNA_ROCK, -16, -22, 14, 0));
  strokeCurve(ctx, [-15.4, -9, -4, -6, 3, -9, 9, -12, 15.6, -10], "rgba(110,72,40,0.5)", 1.2);
  strokeCurve(ctx, [-15, -4, -2, -1, 6, -3.6], "rgba(110,72,40,0.35)", 1);
  fillEllipse(ctx, -4, -17, 7, 3, "rgba(255,240,210,0.4)", -0.3);
  // The tuft comes last so that it overlaps the right foot of the boulder.
  grassTuft(ctx, 14, 1, 0.45);
  return true;
};

// The names must agree between these tables. Only the acacia and the tall grass have a live part;
// the other three are still art alone.
registerProps({
  scale: SAVANNA_SCALE,
  art: { acacia, baobab, termitemound, tallgrass, savannarock },
  live: { acacia: acaciaLive, tallgrass: tallgrassLive },
  tall: ["acacia", "baobab"],
  shadow: {
    acacia: [40, 8, 4, 1.2],
    baobab: [24, 6, 3, 1.2],
    termitemound: [16, 4.5, 3, 1],
    tallgrass: [12, 3, 2, 1],
    savannarock: [16, 4.5, 2, 1],
  },
  buckets: { acacia: 2 },
});
