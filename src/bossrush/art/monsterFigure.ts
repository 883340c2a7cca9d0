/** One monster in one pose, in sprite units around its foot point. It faces right. */
import {
  fillCircle,
  fillCurve,
  fillDome,
  fillEllipse,
  fillPolygon,
  fillRoundRect,
  inClip,
  inFrame,
  pointsPath,
  shadedBall,
  strokeCurve,
  strokeLine,
  strokeSame,
} from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import { CRESTS } from "./crests";
import { MONSTER_INK, type MonsterLook, type MonsterPalette } from "./monsterLooks";

/** Half the body's width and height at rest, and how high its middle stands. */
const MONSTER_BODY = { rx: 21, ry: 15.5, rise: 24 };
const LEG_WIDTH = 8.4;

/**
 * Worked out once for a figure and handed to each part, so that legs, face and crest follow the
 * same stretch.
 */
interface Body {
  /** Stretch, and how far the legs are drawn in, 0..1. */
  sx: number;
  sy: number;
  tuck: number;
  /** Half its width and height, and the y of its middle. */
  rx: number;
  ry: number;
  y: number;
}

/** Wide on the ground, tall and thin in the air. */
function hopPose(phase: number): Body {
  // 0 at both ends of the hop and 1 in its middle.
  const tuck = Math.sin(Math.PI * phase);
  const sy = 0.82 + 0.4 * tuck;
  const { rx, ry, rise } = MONSTER_BODY;
  // The width is divided by what the height is multiplied by, so the body keeps its area. On the
  // ground `sy` is 0.82, which gives half sizes of about 25.6 by 12.7; at the top it is 1.22,
  // which gives about 17.2 by 18.9.
  return { sx: 1 / sy, sy, tuck, rx: rx / sy, ry: ry * sy, y: -rise * (0.75 + 0.25 * sy) };
}

/**
 * Takes `x` in the units of the body at rest, hence the division by the resting `rx`; callers
 * multiply by `sx` themselves when they place the piece. The cap of 0.999 keeps the root real for
 * an `x` beyond the body, where it would be NaN. The final 1 sinks the piece just under the edge.
 */
function topEdge({ y, ry }: Body, x: number): number {
  return y - ry * Math.sqrt(1 - Math.min(0.999, Math.abs(x) / MONSTER_BODY.rx) ** 2) + 1;
}

function paintLeg(
  ctx: Ctx,
  body: Body,
  x: number,
  foot: number,
  hip: number,
  color: string,
  pad: string,
): void {
  const grounded = 1 - body.tuck;
  // `foot` and `hip` are heights, and the leg grows upwards from its foot. A front leg shrinks
  // from about 14 on the ground to about 4.1 at the top of the hop, just above the minimum.
  const length = Math.max(4, foot - hip);
  inFrame(ctx, [x * (1 + 0.1 * grounded) * body.sx, foot, 0.18 * grounded * Math.sign(x)], () => {
    fillRoundRect(ctx, -LEG_WIDTH / 2, -length, LEG_WIDTH, length, 3.4, color);
    fillRoundRect(ctx, -LEG_WIDTH / 2, -5, LEG_WIDTH, 5, 2.4, pad);
  });
}

/**
 * Extends to the left, behind a figure that faces right. Its root lies inside the body, which is
 * painted later and hides it.
 */
function paintTail(ctx: Ctx, { rx, ry, y }: Body, { deep, spike }: MonsterPalette): void {
  const end = y + 0.2 * ry;
  strokeCurve(ctx, [-0.7 * rx, y + 0.4 * ry, -rx - 6, y + 0.85 * ry, -rx - 13, end], deep, 7, "round");
  fillPolygon(ctx, [-rx - 21, y + 0.1 * ry, -rx - 10, end - 6, -rx - 12, end, -rx - 11.5, end + 5.5], spike);
}

function paintBody(ctx: Ctx, { rx, ry, y }: Body, { top, mid, deep, belly }: MonsterPalette): void {
  // The ball is always painted with radius 20 and the frame stretches it, so its shading stretches
  // along with the body.
  inFrame(ctx, [0, y, 0, rx / 20, ry / 20], () => shadedBall(ctx, 0, 0, 20, top, mid, deep));
  ctx.globalAlpha = 0.28;
  fillEllipse(ctx, 0, y - 0.55 * ry, 0.72 * rx, 0.4 * ry, deep);
  ctx.globalAlpha = 0.9;
  fillEllipse(ctx, 0.5, y + 0.42 * ry, 0.5 * rx, 0.42 * ry, belly);
  // The parts painted after the body rely on full opacity.
  ctx.globalAlpha = 1;
  fillEllipse(ctx, -0.4 * rx, y - 0.7 * ry, 0.22 * rx, 0.16 * ry, "rgba(255,255,255,0.5)", -0.5);
}

function paintCrown(ctx: Ctx, { rx, ry, y }: Body): void {
  const seat = y - 0.86 * ry;
  // Five points, and the notches between them.
  const edge = [7, 1, 7, 1, 11, 1, 7, 1, 7].flatMap((height, i) => [(i / 8 - 0.5) * rx, seat - height]);
  // The nine heights have become x, y pairs spread evenly over `rx`. The middle one, at `i` = 4,
  // is the tallest point and sits at x = 0.
  pointsPath(ctx, [-0.5 * rx, seat + 4, ...edge, 0.5 * rx, seat + 4]);
  // Without an edge of its own it would melt into golden horns and flames.
  strokeSame(ctx, MONSTER_INK, 1.6, "round");
  // Fills the path that was just inked. Coming after the stroke, it covers the inner half of the
  // line and leaves 0.8 outside.
  ctx.fillStyle = "#ffd34d";
  ctx.fill();
  fillRoundRect(ctx, -0.54 * rx, seat + 2.4, 1.08 * rx, 4.2, 2, "#b8790d");
}

function paintEyes(ctx: Ctx, { sx, sy, rx, ry, y }: Body, heavy: boolean, angry: boolean): void {
  const x = 0.42 * rx;
  const level = y - 0.28 * ry;
  for (const side of [-1, 1]) {
    fillEllipse(ctx, side * x, level, 6.4 * sx, 7 * sy, "#ffffff");
    fillEllipse(ctx, side * (x + 1.1), level + (angry ? 1.4 : 0.6), 3.2 * sx, 3.7 * sy, "#1a1330");
    // The shift of -1.4 isn't mirrored: both eyes catch the light on the same side.
    fillCircle(ctx, side * (x + 0.2) - 1.4, level - 2.1, 1.6, "rgba(255,255,255,0.95)");
    if (!angry && !heavy) continue;
    // The inner end is 3.2 lower than the outer one, which makes the frown.
    const brow = [side * (x - 5.6), level - 4.6, side * (x + 5), level - 7.8];
    strokeLine(ctx, brow, MONSTER_INK, heavy ? 3.8 : 2.6, "round");
  }
}

function paintMouth(ctx: Ctx, { sx, sy, rx, ry, y }: Body, angry: boolean): void {
  const level = y + 0.22 * ry;
  const half = (angry ? 11 : 9) * sx;
  const depth = (angry ? 6.6 : 4.8) * sy;
  const lips = [
    -half,
    level - 1,
    0,
    level + 2 * depth,
    half,
    level - 1,
    0,
    level + 0.35 * depth,
    -half,
    level - 1,
  ];
  fillCurve(ctx, lips, "#43163a");
  // Clips to the mouth, which is still the current path, so this has to follow `fillCurve`
  // directly.
  inClip(ctx, () => fillEllipse(ctx, 0, level + 0.9 * depth, half / 2, depth / 2, "#ff8fb4"));
  // Height of the upper lip at a share of the half width, -1 to 1. It is the quadratic curve of
  // `lips` solved for x, so the teeth hang exactly from the lip. With a depth of 6.6 the middle
  // lies at `level` + 0.655.
  const upperLip = (share: number) => level - 1 + ((1 - share * share) * (0.35 * depth + 1)) / 2;
  for (const side of [-1, 1]) {
    const corner = (share: number, drop = 0) => [side * share * half, upperLip(share) + drop];
    fillPolygon(ctx, [...corner(0.3), ...corner(0.58), ...corner(0.44, 4.2)], "#ffffff");
    fillEllipse(ctx, side * 0.74 * rx, level - 1.5, 3.8, 2.5, "rgba(255,120,160,0.42)");
  }
}

/** `phase` is that of its hop, 0..1. */
export function paintMonster(
  ctx: Ctx,
  look: MonsterLook,
  palette: MonsterPalette,
  phase: number,
  angry: boolean,
): void {
  const body = hopPose(phase);
  const { sx, tuck, ry, y } = body;
  // From here on the order of painting is the depth: hind legs, tail and crest go behind the body,
  // the crown, front legs and face before it.
  for (const x of [-17, 16])
    paintLeg(ctx, body, x, -8 * tuck - 2, y + 0.55 * ry, palette.deep, "rgba(0,0,0,0.2)");
  paintTail(ctx, body, palette);
  CRESTS[look.crest](ctx, palette, (x, lean, paint, side = 1) =>
    inFrame(ctx, [x * sx, topEdge(body, x), lean, side], paint),
  );
  for (const x of [-5.5, 0.5, 6.5]) fillDome(ctx, x * sx, topEdge(body, x) + 0.5, 4, 3.4, palette.spikeDeep);
  paintBody(ctx, body, palette);
  if (look.crown) paintCrown(ctx, body);
  for (const x of [-9, 8.5]) paintLeg(ctx, body, x, -8 * tuck, y + 0.7 * ry, palette.foot, palette.spikeDeep);
  paintEyes(ctx, body, look.heavy, angry);
  paintMouth(ctx, body, angry);
}
