/** The painted pieces of the lobbies. Each draws around its anchor, the point where it stands, within its box. */
import { mixColor } from "../../art/kit/artKit";
import { TAU } from "../../core/numbers";
import {
  fillCircle,
  fillCurve,
  fillEllipse,
  fillOutline,
  fillPolygon,
  fillRect,
  inClip,
  inFrame,
  linearGradient,
  quadraticPoint,
  radialGradient,
  strokeCurve,
  strokeLine,
} from "../kit";
import type { Ctx } from "../types";
import { downward, type SpriteBox, xorshiftRandom } from "./kit";

/**
 * Each box must hold all that its painter can reach plus the outline, since `bakeSprite` makes the
 * canvas just that large and cuts off the rest. The bush's balls reach at most 25 + 21 = 46 units
 * sideways and 12 + 22 + 21 = 55 up, within the 49 and 58 given here.
 */
export const BUSH_BOX: SpriteBox = [98, 72, 49, 58];
export const ROCK_BOX: SpriteBox = [76, 45, 38, 34];
export const TORCH_BOX: SpriteBox = [30, 80, 15, 72];
/**
 * The box ends 170 - 10 = 160 units right of the anchor and the leaf's tip lies at x = `length`,
 * so a longer leaf would lose its tip.
 */
export const LEAF_BOX: SpriteBox = [170, 120, 10, 110];
export const CLOUD_BOX: SpriteBox = [200, 86, 100, 74];
export const SAILBOAT_BOX: SpriteBox = [40, 44, 20, 38];

// ---------------------------------------------------------------- palm

type FrondColors = readonly [spine: string, inner: string, outer: string];

/**
 * In radians, with y growing downward: 0 points right and -π/2 straight up.
 */
const BACK_FRONDS = [-2.75, -2.1, -1.35, -0.75, -0.2];
const FRONT_FRONDS = [-3.05, -2.45, -1.75, -1.05, -0.45, 0.1];
const BACK_GREENS: FrondColors = ["#1f4d3f", "#2d6b4b", "#3a7e50"];
const FRONT_GREENS: FrondColors = ["#2a6446", "#3f8f55", "#62b061"];
/**
 * The palm's box, its parts and its coconuts hold heights that fit this one but are written out as
 * plain numbers, so they have to move along with it.
 */
const CROWN_Y = -176;

function paintLeaflet(ctx: Ctx, length: number, width: number, color: string): void {
  fillCurve(ctx, [0, 0, 0.45 * length, -width, length, 0, 0.45 * length, 0.7 * width, 0, 0], color);
}

/**
 * The lower row goes first, so the brighter upper row and then the spine cover its roots. The
 * mirroring starts where the cosine falls below -0.15: on an upright palm the frond at -1.75
 * (cosine -0.18) is mirrored, the one at -1.35 (0.22) is not.
 */
function paintFrond(
  ctx: Ctx,
  x: number,
  y: number,
  angle: number,
  length: number,
  droop: number,
  [spine, inner, outer]: FrondColors,
): void {
  function row(turn: number, near: string, far: string): void {
    for (let n = 1; n <= 17; n++) {
      const s = n / 18;
      // Wide enough to overlap: ink and rim light would turn single thin ones into fish bones.
      const width = 9 - 3.5 * s;
      // The near colour lasts for 11 leaflets, as 11 / 18 = 0.61, and the far one for the last
      // six. Every second leaflet is mixed with dark green, which keeps overlapping neighbours
      // apart.
      const color = mixColor(s < 0.62 ? near : far, "#143c2d", 0.22 * (n % 2));
      // The tangent of the curve y = droop * s² at this leaflet, so that `turn` counts from the
      // drooping curve and not from the frond's straight axis.
      const slope = Math.atan2(2 * droop * s, length);
      inFrame(ctx, [length * s, droop * s * s, slope + turn], () =>
        paintLeaflet(ctx, (1 - 0.72 * s) * length * 0.34, width, color),
      );
    }
  }
  // Upside down where it points left, so that it still droops toward the ground.
  inFrame(ctx, [x, y, angle, 1, Math.cos(angle) < -0.15 ? -1 : 1], () => {
    row(0.9, spine, spine);
    row(-0.8, inner, outer);
    strokeCurve(ctx, [0, 0, 0.5 * length, 0.25 * droop, length, droop], spine, 2, "round");
  });
}

function paintTrunk(ctx: Ctx, crownX: number, bend: number): void {
  const at = (s: number) => quadraticPoint(0, 0, 24 * bend, -96, crownX, CROWN_Y, s);
  // Narrows from 9.5 at the ground to 5.5 at the crown. The extra 3 apply at s = 0 alone, which
  // flares the foot to 12.5 and is gone by the next sample.
  const halfWidth = (s: number): number => 9.5 - 4 * s + (s === 0 ? 3 : 0);
  const left: number[] = [];
  const right: number[] = [];
  for (let n = 0; n <= 18; n++) {
    const [x, y] = at(n / 18);
    left.push(x - halfWidth(n / 18), y);
    // Put in front, the right side runs from crown to foot, so the joined outline goes up one side
    // and down the other without crossing itself.
    right.unshift(x + halfWidth(n / 18), y);
  }
  const bark = linearGradient(ctx, Math.min(0, crownX) - 12, 0, Math.max(0, crownX) + 12, 0, [
    [0, "#5b3424"],
    [0.55, "#8a5a3a"],
    [1, "#6d4330"],
  ]);
  fillPolygon(ctx, [...left, ...right], bark);
  for (let n = 1; n <= 12; n++) {
    const [x, y] = at(n / 13);
    const r = halfWidth(n / 13);
    strokeCurve(ctx, [x - r, y, x, y + 4, x + r, y], "rgba(52,26,20,0.55)", 1.7);
    strokeCurve(ctx, [x - r, y - 2, x, y + 2, x + r, y - 2], "rgba(255,196,140,0.28)", 1);
  }
}

function paintCoconut(ctx: Ctx, x: number, y: number, r: number): void {
  const husk = radialGradient(ctx, x - 0.35 * r, y - 0.35 * r, 0.1 * r, x, y, r, [
    [0, "#b07a48"],
    [1, "#4a2a1a"],
  ]);
  fillCircle(ctx, x, y, r, husk);
}

/** `lean` moves the crown sideways, `bend` the middle of the trunk; both about -1..1. */
export function paintPalmTree(ctx: Ctx, lean: number, bend: number): void {
  const x = 62 * lean;
  paintTrunk(ctx, x, bend);
  // Painted from back to front: the back fronds cover the trunk's top, the front ones cover those,
  // and the coconuts come last.
  for (const angle of BACK_FRONDS) paintFrond(ctx, x, CROWN_Y, angle + 0.2 * lean, 88, 30, BACK_GREENS);
  for (const angle of FRONT_FRONDS) paintFrond(ctx, x, CROWN_Y + 2, angle + 0.2 * lean, 80, 36, FRONT_GREENS);
  paintCoconut(ctx, x - 6, -169, 6.2);
  paintCoconut(ctx, x + 6, -168, 5.8);
  paintCoconut(ctx, x, -164, 5.4);
}

/** No wider than its crown: every pixel of a box is baked many times over. */
export const palmBox = (lean: number): SpriteBox => [204, 276, 102 - 62 * lean, 272];

/** The two parts of its box that a palm fills, each as left, top, right and bottom: the crown and the trunk. */
export function palmParts(lean: number, bend: number): number[][] {
  const x = 62 * lean;
  // The trunk's x at its foot, middle and crown. Halfway along the curve it is 0.5 * 24 * bend +
  // 0.25 * x, hence the middle term. The margin of 17 below leaves room for the foot's 12.5.
  const sides = [0, 12 * bend + x / 4, x];
  return [
    [x - 102, -272, x + 102, -108],
    [Math.min(...sides) - 17, -108, Math.max(...sides) + 17, 4],
  ];
}

// ---------------------------------------------------------------- on the ground

const BLOSSOMS = [
  ["#ff6f9f", "#ffd1e2"],
  ["#ff9a4a", "#ffe1b8"],
  ["#ffd24a", "#fff3c2"],
];

export function paintFlowerBush(ctx: Ctx, seed: number): void {
  const random = xorshiftRandom(seed);
  // The dice fall in a fixed order, three for each ball and then those for the flowers. One more
  // or one fewer changes all that follows for the same seed.
  const balls = Array.from({ length: 7 }, () => ({
    x: (random() - 0.5) * 50,
    y: -12 - random() * 22,
    r: 12 + random() * 9,
  }));
  // Higher balls first, so the lower ones stand in front.
  for (const { x, y, r } of balls.sort((a, b) => a.y - b.y)) {
    const leaves = radialGradient(ctx, x - 0.3 * r, y - 0.5 * r, 0.1 * r, x, y, r, [
      [0, "#5fae5c"],
      [0.6, "#357a4a"],
      [1, "#23553d"],
    ]);
    fillCircle(ctx, x, y, r, leaves);
  }
  for (let n = 0; n < 5; n++) {
    const x = (random() - 0.5) * 44;
    const y = -14 - random() * 24;
    const size = 4.2 + random() * 1.8;
    const [petal, centre] = BLOSSOMS[n % 3];
    for (let k = 0; k < 5; k++) {
      // Each petal rolls its own turn of less than 1, under the 1.26 between petals, so they sit
      // unevenly but keep their order.
      const angle = (k * TAU) / 5 + random();
      const out = 0.7 * size;
      fillEllipse(
        ctx,
        x + out * Math.cos(angle),
        y + out * Math.sin(angle),
        0.72 * size,
        0.5 * size,
        petal,
        angle,
      );
    }
    fillCircle(ctx, x, y, 0.32 * size, centre);
  }
}

export function paintRock(ctx: Ctx, seed: number): void {
  const random = xorshiftRandom(seed);
  const points = [-28, 2];
  for (let k = 0; k <= 8; k++) {
    // From π to 2π the sine is zero or negative, which carries the points from left to right over
    // the top. The points at y = 2 on both sides close a flat base.
    const angle = Math.PI + (k * Math.PI) / 8;
    const radius = 20 + random() * 7;
    points.push(1.3 * Math.cos(angle) * radius, 0.95 * Math.sin(angle) * radius);
  }
  const stone = downward(ctx, -26, 2, [
    [0, "#b6949e"],
    [1, "#6a4f6e"],
  ]);
  fillPolygon(ctx, [...points, 28, 2], stone);
  inClip(ctx, () => fillEllipse(ctx, -6, -17, 9, 4, "rgba(255,226,190,0.35)", -0.3));
}

/** Without its flame. */
export function paintTorchPost(ctx: Ctx): void {
  const bamboo = linearGradient(ctx, -3.2, 0, 3.2, 0, [
    [0, "#7a4a2a"],
    [0.5, "#c89058"],
    [1, "#8a5630"],
  ]);
  fillRect(ctx, -3.2, -58, 6.4, 58, bamboo);
  for (const y of [-14, -30, -46]) fillRect(ctx, -3.6, y, 7.2, 2, "#5a3420");
  fillPolygon(ctx, [-8, -64, 8, -64, 5, -54, -5, -54], "#6a3e22");
  fillRect(ctx, -8, -66, 16, 3, "#d6a25c");
}

/** A big tropical leaf that reaches up and to the right. */
export function paintLeaf(ctx: Ctx, length: number): void {
  const of = (...parts: number[]): number[] => parts.map((part) => part * length);
  fillOutline(
    ctx,
    [[0, 0], of(0.25, -0.55, 0.75, -0.62, 1, -0.42), of(0.7, -0.18, 0.35, -0.02, 0, 0)],
    "#1d4a3c",
  );
  inClip(ctx, () => {
    strokeCurve(ctx, [2, -2, ...of(0.5, -0.38, 0.96, -0.42)], "rgba(120,190,120,0.55)", 2.2);
    for (let k = 1; k <= 6; k++) {
      // A sine close to the midrib's bow, so each vein starts just below it: for k = 3 at 0.41
      // across and 0.21 up, in parts of the length.
      const x = (0.95 * k) / 7;
      const y = -0.38 * Math.sin((1.4 * k) / 7);
      strokeLine(ctx, of(x, y, x + 0.08, y + 0.1), "rgba(10,30,30,0.35)", 1.2);
    }
  });
}

// ---------------------------------------------------------------- far away

/** From the ends inward: the middle puff stands in front. */
const PUFF_ORDER = [0, 6, 1, 5, 2, 4, 3];

export function paintCloud(ctx: Ctx, seed: number): void {
  const random = xorshiftRandom(seed);
  // Only the index counts here, so `puffs` runs from left to right; the painting order comes in
  // below. The radius peaks in the middle, at 39 to 45 against 15 to 21 at the ends.
  const puffs = PUFF_ORDER.map((_, k) => {
    const x = -72 + 24 * k + (random() - 0.5) * 12;
    const r = 15 + 24 * Math.sin((Math.PI * k) / 6) + random() * 6;
    return { x, y: -0.5 * r - 4, r };
  });
  // All puffs and the base form one path with a single fill, so one gradient spans the cloud
  // without seams, and the lights can be clipped to the whole.
  ctx.beginPath();
  ctx.ellipse(0, -5, 90, 11, 0, 0, TAU);
  for (const { x, y, r } of puffs) {
    // A whole circle would hang out below the flat base, and out of the box.
    ctx.moveTo(x + r, y);
    ctx.ellipse(x, y, r, Math.min(r, 6 - y), 0, 0, Math.PI);
    ctx.arc(x, y, r, Math.PI, TAU);
  }
  ctx.fillStyle = downward(ctx, -52, 6, [
    [0, "#d2b0e6"],
    [0.5, "#f2b3cf"],
    [0.82, "#ffc9a6"],
    [1, "#ffe6b8"],
  ]);
  ctx.fill();
  inClip(ctx, () => {
    for (const k of PUFF_ORDER) {
      const { x, y, r } = puffs[k];
      const light = radialGradient(ctx, x - 0.2 * r, y - 0.45 * r, 0.1 * r, x, y, r, [
        [0, "rgba(255,238,236,0.9)"],
        [0.6, "rgba(240,186,214,0.35)"],
        [1, "rgba(240,186,214,0)"],
      ]);
      fillCircle(ctx, x, y, r, light);
    }
    const warmth = downward(ctx, -16, 6, [
      [0, "rgba(255,226,160,0)"],
      [1, "rgba(255,226,160,0.85)"],
    ]);
    fillRect(ctx, -100, -16, 200, 23, warmth);
  });
}

/**
 * The sails end at x = 0 and x = -2, which leaves a slit between them where a mast would be.
 */
export function paintSailboat(ctx: Ctx): void {
  fillPolygon(ctx, [0, -34, 14, -6, 0, -6], "#fff4e2");
  fillPolygon(ctx, [-2, -28, -13, -7, -2, -7], "#ff7a8a");
  fillPolygon(ctx, [-16, -4, 16, -4, 11, 2, -11, 2], "#6a3e3a");
}
