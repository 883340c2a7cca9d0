/** The sixteen flowers of the meadow. Each stands with its foot at the origin. */
import { TAU } from "../../../core/numbers";
import {
  blend,
  fillCircle,
  fillCurve,
  fillEllipse,
  fillOutline,
  inFrame,
  type Outline,
  radialGradient,
  strokeCurve,
  strokeLine,
} from "../../kit";
import type { Ctx } from "../../types";
import { type BakedSprite, bakeSprite, downward, type SpriteBox } from "../kit";

/**
 * Three tones of one blossom: paintBlossom runs each petal from `lo` at its foot through `mid` to
 * `hi` at its tip.
 */
interface FlowerPalette {
  hi: string;
  mid: string;
  lo: string;
  /** From its middle to its rim. */
  eye: readonly string[];
}

/**
 * Shared by four of the six palettes. paintBlossom reads exactly three stops from an eye, so every
 * list needs three colors.
 */
const EYE = ["#fff6c8", "#ffc933", "#b86a10"];

const FLOWER_PALETTES = {
  pink: { hi: "#ffe0ee", mid: "#ff5fa2", lo: "#b0215f", eye: EYE },
  gold: { hi: "#fff6c4", mid: "#ffc62e", lo: "#c47208", eye: ["#ffd7a0", "#e0701e", "#7a3208"] },
  cyan: { hi: "#dcfbff", mid: "#3fd0e6", lo: "#16799a", eye: EYE },
  purple: { hi: "#f0dcff", mid: "#a864f0", lo: "#55248f", eye: EYE },
  coral: { hi: "#ffe4d2", mid: "#ff7a4a", lo: "#b33a1a", eye: ["#fff3c0", "#ffd24a", "#b8701a"] },
  white: { hi: "#ffffff", mid: "#fdf1f8", lo: "#c8aecb", eye: EYE },
} satisfies Record<string, FlowerPalette>;

const STEM = "#3f8f3a";

/**
 * The stem ends at (`lean`, -`height`), as y grows downward. The two leaves keep their size
 * whatever the height; the sign `s` mirrors them to either side of the foot.
 */
function paintFlowerStem(ctx: Ctx, height: number, lean: number): void {
  strokeCurve(ctx, [0, 0, 0.2 * lean + 1, -0.55 * height, lean, -height], STEM, 1.4, "round");
  for (const s of [-1, 1]) {
    const green = blend(ctx, 0, 0, 5 * s, -2, "#2f7a3a", "#7ad060");
    fillCurve(ctx, [0, -0.4, 2.6 * s, -3.4, 5.4 * s, -1.8, 2.8 * s, 0.4, 0, -0.4], green);
  }
}

/** Of a blossom with the radius 1, pointing up. */
const PETALS = {
  round: [
    [0, 0],
    [-0.78, -0.35, -0.62, -1.15, 0, -1.05],
    [0.62, -1.15, 0.78, -0.35, 0, 0],
  ],
  heart: [
    [0, 0],
    [-0.8, -0.3, -0.7, -1.12, -0.2, -1.08],
    [-0.05, -1.05, 0, -0.9],
    [0.05, -1.05, 0.2, -1.08],
    [0.7, -1.12, 0.8, -0.3, 0, 0],
  ],
  star: [
    [0, 0],
    [-0.42, -0.45, 0, -1.15],
    [0.42, -0.45, 0, 0],
  ],
} satisfies Record<string, Outline>;

/**
 * Petals and eye are drawn around (0, 0) with the radius 1, and inFrame moves and scales them into
 * place. `turn` is the angle of the first petal in radians.
 */
function paintBlossom(
  ctx: Ctx,
  { hi, mid, lo, eye }: FlowerPalette,
  x: number,
  y: number,
  radius: number,
  petals: number,
  turn: number,
  shape: keyof typeof PETALS,
): void {
  // A canvas gradient follows the transform in force when it fills. This one gradient therefore
  // turns with each petal and keeps its dark end at the blossom's middle.
  const color = downward(ctx, 0, -1.1, [
    [0, lo],
    [0.45, mid],
    [1, hi],
  ]);
  // The lower vertical scale flattens the ring of petals: a radius of 4.4 becomes about 3.7 in
  // height. The eye gets a frame of its own below, so that it is not flattened as well.
  inFrame(ctx, [x, y, 0, radius, 0.84 * radius], () => {
    ctx.rotate(turn);
    for (let n = 0; n < petals; n++) {
      fillOutline(ctx, PETALS[shape], color);
      // The streak stops short of the petal's tip, which is at -1.15 for a star. In the heart,
      // -0.78 also stays below the notch at -0.9.
      strokeLine(ctx, [0, -0.3, 0, shape === "star" ? -0.9 : -0.78], "rgba(255,255,255,0.45)", 0.09);
      // The turns add up, so five petals stand 72 degrees apart and the loop closes the full
      // circle.
      ctx.rotate(TAU / petals);
    }
  });
  inFrame(ctx, [x, y, 0, radius], () => {
    const middle = radialGradient(ctx, -0.12, -0.14, 0, 0, 0, 0.34, [
      [0, eye[0]],
      [0.55, eye[1]],
      [1, eye[2]],
    ]);
    fillEllipse(ctx, 0, 0, 0.32, 0.28, middle);
    fillCircle(ctx, -0.1, -0.1, 0.08, "rgba(255,255,255,0.8)");
  });
}

/**
 * The blossom's x repeats the stem's lean, here 0.6, so that it sits over the stem's end. Change
 * both together, and `head` in HEROES_FLOWERS with the blossom's height.
 */
function paintRoundFlower(ctx: Ctx, palette: FlowerPalette): void {
  paintFlowerStem(ctx, 6, 0.6);
  paintBlossom(ctx, palette, 0.6, -9.5, 4.4, 5, 0.2, "round");
}

function paintHeartFlower(ctx: Ctx, palette: FlowerPalette): void {
  paintFlowerStem(ctx, 5.5, -0.5);
  paintBlossom(ctx, palette, -0.5, -9, 4.6, 5, -0.1, "heart");
}

function paintStarFlower(ctx: Ctx, palette: FlowerPalette): void {
  paintFlowerStem(ctx, 6, 0.4);
  paintBlossom(ctx, palette, 0.4, -9.5, 4.6, 6, 0, "star");
}

/**
 * The two outer petals come first and the front one covers their inner edges. The palette's eye is
 * not used, as the closed cup hides the middle.
 */
function paintTulip(ctx: Ctx, { hi, mid, lo }: FlowerPalette): void {
  paintFlowerStem(ctx, 6, 0);
  const sides = blend(ctx, 0, -6, 0, -14.4, lo, mid, hi);
  for (const s of [-1, 1]) {
    fillOutline(
      ctx,
      [
        [0, -6],
        [4.4 * s, -6, 4.6 * s, -10.5, 3.6 * s, -14.4],
        [0.4 * s, -12.4, 0, -6],
      ],
      sides,
    );
  }
  const front = [-2.4, -7, -3.2, -12, 0, -15.5, 3.2, -12, 2.4, -7, 0, -5.2, -2.4, -7];
  fillCurve(ctx, front, blend(ctx, 0, -7, 0, -15.5, mid, hi));
  strokeCurve(ctx, [-1.3, -8, -1.8, -11, -0.5, -13.4], "rgba(255,255,255,0.5)", 0.6, "round");
}

function paintSprig(ctx: Ctx, palette: FlowerPalette): void {
  // With a height of 0.1 practically only the two leaves are left of the stem; the four strokes
  // below form the branching stalk.
  paintFlowerStem(ctx, 0.1, 0);
  for (const stem of [
    [0, 0, 0, -5],
    [0, -4, -4, -8.5],
    [0, -4, 4.2, -9],
    [0, -4.5, 0.2, -10.5],
  ]) {
    strokeLine(ctx, stem, STEM, 1.2, "round");
  }
  paintBlossom(ctx, palette, -4, -9, 2.7, 5, 0.4, "round");
  paintBlossom(ctx, palette, 4.2, -9.6, 2.6, 5, 0.1, "round");
  paintBlossom(ctx, palette, 0.2, -12, 3, 5, 0.7, "round");
}

/** `head` is the height of the blossom in units. */
const HEROES_FLOWERS: { paint: typeof paintTulip; head: number; colors: (keyof typeof FLOWER_PALETTES)[] }[] =
  [
    { paint: paintRoundFlower, head: 9.5, colors: ["pink", "cyan", "purple", "coral"] },
    { paint: paintHeartFlower, head: 9, colors: ["purple", "gold", "pink"] },
    { paint: paintStarFlower, head: 9.5, colors: ["gold", "coral", "cyan"] },
    { paint: paintTulip, head: 11, colors: ["pink", "coral", "purple"] },
    { paint: paintSprig, head: 11, colors: ["cyan", "pink", "white"] },
  ];

/**
 * Width, height, and the foot's place from the left and from the top, in units. This leaves 19
 * units above the foot, enough for the tulip's tip at 15.5.
 */
const FLOWER_BOX: SpriteBox = [24, 24, 12, 19];
const FLOWER_LIGHT = { sunX: 0.7, sunY: -1, line: 0.8, rim: 0.9, rimColor: "#ffe2a8", shade: 0.22 };

export interface FlowerSprite extends BakedSprite {
  /**
   * In units above the foot; drawTwinkle multiplies it by the flower's own scale.
   */
  head: number;
  /** White ones are planted more seldom. */
  white: boolean;
}

/** With `scale` pixels to a unit. */
export function bakeFlowers(scale: number): FlowerSprite[] {
  // Gives one sprite for each pair of shape and color: 4 + 3 + 3 + 3 + 3 = 16, of which one is
  // white.
  return HEROES_FLOWERS.flatMap(({ paint, head, colors }) =>
    colors.map((color) => ({
      ...bakeSprite(...FLOWER_BOX, scale, (ctx) => paint(ctx, FLOWER_PALETTES[color]), FLOWER_LIGHT),
      head,
      white: color === "white",
    })),
  );
}
