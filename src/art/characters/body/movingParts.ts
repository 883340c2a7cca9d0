/** Parts that change their shape as they move: tentacles, a ghost's sheet, antennas and a thruster's flame. */
import {
  CREAM,
  ellipsePath,
  fillInked,
  INK,
  mixColor,
  OUTLINE_INK,
  type Painter,
  quadCurvePath,
  strokeRound,
} from "../../kit/artKit";
import { drawBaked, placeBaked, type SpriteContext } from "../../kit/bakeCache";
import { keyedSprite } from "../../kit/keyedSprites";
import { ANIMATED_SHIRTS } from "../../kit/wearKit";
import { headSkinColor } from "../palette";
import type { CharacterFrame } from "../types";
import { drawShirtPrint } from "../wear/wornItems";

/** Each swaying shape is painted at a few positions only. */
function quantized(x: number, steps: number): number {
  // `steps` counts positions per unit and is not the size of a step: with 5, 1.47 becomes 7.35,
  // then 7, then 1.4. The results go into sprite keys, so a coarser grid means fewer sprites to
  // paint.
  return Math.round(x * steps) / steps;
}

// ---------------------------------------------------------------- tentacles

const BACK_TENTACLES = 3;
/**
 * `drawTentacle` recognises the front row by comparing its count with this one, so the two counts
 * have to differ.
 */
const FRONT_TENTACLES = 5;
/** Where the tentacles touch the ground. */
const TENTACLE_TIP = 4.5;

function drawTentacle(ctx: SpriteContext, frame: CharacterFrame, index: number, count: number): void {
  const { state, motion, entity, time } = frame;
  const { rig, pal, s: scale } = state;
  const front = count === FRONT_TENTACLES;
  // Runs from -0.5 to 0.5, for five tentacles in steps of 0.25. A row needs at least two, because
  // a count of one would divide zero by zero.
  const side = index / (count - 1) - 0.5;
  const root = rig.hipY - 1;
  const rootX = 1.5 * side * rig.headRx;
  // The index shifts the phase so that neighbours don't swing together. Standing still this gives
  // -1.6 to 1.6 in steps of 0.2, or 17 positions; a walk weight of 1 moves the range to -3.4 to
  // -0.2.
  const sway = quantized(1.6 * Math.sin(3.4 * (time + entity.id) + 1.7 * index) - 1.8 * motion.walk, 5);
  const tipX = 1.35 * rootX + sway;
  // The tips curl away from the middle; the middle tentacle, whose side is 0, curls to the right.
  const curl = side < 0 ? -1 : 1;
  const curlX = tipX + 2.4 * curl;
  const bendX = rootX + 0.6 * sway;
  // A quadratic curve stays within the hull of its points, so their extremes bound the arm. The
  // margin of 4 leaves room for half the ink stroke, 2.8.
  const left = Math.min(rootX, tipX, curlX, bendX) - 4;
  const right = Math.max(rootX, tipX, curlX, bendX) + 4;
  const key = `tent|${index}|${count}|${sway}|${pal.base}|${pal.light}|${scale}`;
  const paint: Painter = (surface) => {
    const arm = quadCurvePath(rootX, root, bendX, (root + TENTACLE_TIP) / 2, tipX, 3);
    // This second curve dips and turns back up to 1.9, which makes the hook at the tip.
    arm.quadraticCurveTo(curlX, 5, curlX - 0.6 * curl, 1.9);
    strokeRound(surface, arm, OUTLINE_INK, 5.6);
    strokeRound(surface, arm, front ? pal.base : mixColor(pal.base, INK, 0.25), 3.4);
    if (!front) return;
    surface.fillStyle = mixColor(pal.light, "#ffffff", 0.4);
    for (const along of [0.45, 0.72]) {
      // The dots lie on the straight line from root to tip, nudged by a quarter of the sway to
      // follow the bend.
      const x = rootX + (tipX - rootX) * along + 0.25 * sway;
      surface.fill(ellipsePath(x, root + (TENTACLE_TIP - root) * along, 0.65, 0.65));
    }
  };
  // The box starts at root - 4, so this height puts its lower edge at 8.5, four units below the
  // ground.
  const height = TENTACLE_TIP - root + 8;
  drawBaked(ctx, keyedSprite(key, scale, left, root - 4, right - left, height, paint));
}

/**
 * The back row goes first, so the front tentacles overlap it.
 */
export function drawTentacles(ctx: SpriteContext, frame: CharacterFrame): void {
  for (const count of [BACK_TENTACLES, FRONT_TENTACLES]) {
    for (let index = 0; index < count; index++) drawTentacle(ctx, frame, index, count);
  }
}

// ---------------------------------------------------------------- the ghost's sheet

/** One loop of the hem, 1.2 seconds: two steps for each frame of an animated print. */
const HEM_FRAMES = 24;
const SCALLOPS = 4;

export function drawGhostSheet(ctx: SpriteContext, frame: CharacterFrame): void {
  const { state, motion } = frame;
  const { rig, pal, s: scale, shirtLook: shirt } = state;
  const { headRx: rx, headRy: ry, headCY: top } = rig;
  const hem = rig.hipY + 4;
  const lean = quantized(-2.5 * motion.walk, 4);
  // Twenty steps a second: a wear time of 0.73 gives 14.6, so moment 14. An animated print then
  // shows frame 7, as two moments share a frame.
  const moment = Math.floor(motion.wearTime * 2 * 10) % HEM_FRAMES;
  const printFrame = shirt && ANIMATED_SHIRTS.has(shirt.shape) ? moment >> 1 : 0;
  // The loop covers one full turn of the sine, so the hem passes from the last moment to the first
  // without a jump.
  const wave = (moment / HEM_FRAMES) * 2 * Math.PI;
  const color = shirt?.color ?? headSkinColor(rig, pal);
  // The shirt's own colour is left out, because `color` already carries it into the key.
  const print = shirt ? `${shirt.shape}|${shirt.accent}|${shirt.bg}` : "";
  const paint: Painter = (surface) => {
    const sheet = new Path2D();
    const width = (1.8 * rx) / SCALLOPS;
    const left = -0.9 * rx + lean;
    sheet.moveTo(-0.96 * rx, top);
    sheet.lineTo(-1.02 * rx, hem - 4);
    sheet.lineTo(left, hem);
    for (let k = 0; k < SCALLOPS; k++) {
      // Control points lie 1.6 to 4.4 below the hem, and the curve reaches half as far. The offset
      // of 1.6 per scallop makes the ripple travel along the edge.
      const depth = hem + 3 + 1.4 * Math.sin(wave + 1.6 * k);
      sheet.quadraticCurveTo(left + (k + 0.5) * width, depth, left + (k + 1) * width, hem);
    }
    sheet.lineTo(1.02 * rx, hem - 4);
    sheet.lineTo(0.96 * rx, top);
    sheet.closePath();
    // The fill covers the inner half of this stroke, which leaves 1.8 of ink outside the sheet.
    strokeRound(surface, sheet, OUTLINE_INK, 3.6);
    fillInked(surface, sheet, color, 0);
    fillInked(surface, sheet, "rgba(60,40,120,0.12)", 0);
    if (!shirt) return;
    // The clip, shift and scale are not undone in this painter, so the print has to stay the last
    // thing it draws.
    surface.clip(sheet);
    // 4.2 under the chin, and the seven print units from a slot to the origin of its print.
    surface.translate(0.5 * lean, top + ry + 8.54);
    // Scaling after the shift keeps the shift in unscaled units, which is why it holds 4.2 + 7 *
    // 0.62 = 8.54.
    surface.scale(0.62, 0.62);
    drawShirtPrint(surface, shirt.shape, shirt.color, shirt.accent, printFrame, shirt.bg);
  };
  // `lean` moves the hem to one side only, but the box grows on both, which keeps it centred on
  // the body.
  const half = 1.1 * rx + Math.abs(lean) + 3;
  const key = `sheet|${color}|${print}|${moment}|${lean}|${scale}`;
  drawBaked(ctx, keyedSprite(key, scale, -half, top - 3, 2 * half, hem - top + 10, paint));
}

// ---------------------------------------------------------------- antennas

const ANTENNA_LENGTH = 10;

const paintSprout: Painter = (ctx) => {
  const stem = quadCurvePath(0, 1, 0, -3, 0, -6);
  strokeRound(ctx, stem, INK, 2.6);
  strokeRound(ctx, stem, "#4fbf63", 1.2);
  for (const side of [-1, 1]) {
    fillInked(ctx, ellipsePath(3.4 * side, -7, 3.6, 1.9, -0.5 * side), "#6fdc6a", 1, INK);
  }
};

/** A striped sunshade. */
const paintParasol: Painter = (ctx) => {
  const pole = quadCurvePath(0, 1, 0, -5, 0, -10);
  strokeRound(ctx, pole, INK, 2.8);
  strokeRound(ctx, pole, CREAM, 1.3);
  const shade = new Path2D(
    "M-10 -7 A10 9 0 0 1 10 -7 Q7.5 -9 5 -7 Q2.5 -9 0 -7 Q-2.5 -9 -5 -7 Q-7.5 -9 -10 -7 Z",
  );
  // The whole shade is cream with one outline; the red panels then cover the first and third
  // quarters and reuse its scalloped lower edge.
  fillInked(ctx, shade, CREAM, 2.4, INK);
  ctx.fillStyle = "#ff5d73";
  for (const [left, right] of [
    [-10, -5],
    [0, 5],
  ]) {
    ctx.fill(
      new Path2D(
        `M0 -16 Q${left} -14 ${left} -7 Q${(left + right) / 2} -9 ${right} -7 Q${right} -14 0 -16 Z`,
      ),
    );
  }
};

/** A plant or the like that sways on top of the head. */
function drawOnStem(ctx: SpriteContext, { entity, state, time }: CharacterFrame, paint: Painter): void {
  // The key names the rig and not the painter, so a rig id must keep to one painter.
  const sprite = keyedSprite(`stem|${state.rig.id}|${state.s}`, state.s, -12, -18, 24, 20, paint);
  // The sway is a rotation of the finished sprite about its foot, up to 0.15 radians either way,
  // so it needs no repainting.
  placeBaked(ctx, sprite, 0, -state.rig.headRy, 0.15 * Math.sin(2 * time + entity.id));
}

/** On top of the head, whose centre is the origin. */
export function drawAntenna(ctx: SpriteContext, frame: CharacterFrame): void {
  const { entity, state, motion, time } = frame;
  const { rig, pal, s: scale } = state;
  const kind = rig.sp.antenna;
  if (kind === "none") return;
  // Both robots are tested after the "none" check, so their plant or parasol needs some other
  // antenna kind in the rig.
  if (rig.id === "gardenbot") {
    drawOnStem(ctx, frame, paintSprout);
    return;
  }
  if (rig.id === "beachbot") {
    // A hat takes its place.
    if (!state.hatLook) drawOnStem(ctx, frame, paintParasol);
    return;
  }
  const stalkColor = kind === "jelly" ? pal.base : "#7c86a6";
  const ballColor = kind === "bee" ? "#ffd93d" : kind === "jelly" ? pal.light : "#ff5d73";
  const sway = quantized(2.4 * Math.sin(3 * time + entity.id) - 1.5 * motion.walk, 5);
  // For a headRy of 12 the stalk starts at -11.5, half a unit inside the head; on a teardrop it
  // starts higher, at -12.96.
  const base = rig.head === "teardrop" ? -1.08 * rig.headRy : 0.5 - rig.headRy;
  const tip = base - ANTENNA_LENGTH;
  // The pulse runs from 2.6 to 3.4 in steps of 0.05, which makes 17 sizes. With its ink the
  // largest reaches 4.4 and still fits the box of 5 each way.
  const radius = quantized(3 + 0.4 * Math.sin(5 * time + entity.id), 20);
  const ball = keyedSprite(`ball|${ballColor}|${radius}|${scale}`, scale, -5, -5, 10, 10, (surface) => {
    fillInked(surface, ellipsePath(0, 0, radius + 1, radius + 1), INK, 0);
    fillInked(surface, ellipsePath(0, 0, radius, radius), ballColor, 0);
    surface.fillStyle = "rgba(255,255,255,0.85)";
    surface.fill(ellipsePath(-0.35 * radius, -0.35 * radius, 0.35 * radius, 0.35 * radius));
  });
  for (const root of kind === "bee" ? [-4, 4] : [0]) {
    const tipX = root * 1.6 + sway;
    const left = Math.min(root, tipX) - 3;
    const width = Math.abs(tipX - root) + 6;
    const key = `stalk|${stalkColor}|${root}|${sway}|${base}|${scale}`;
    const stalk = keyedSprite(key, scale, left, tip - 2, width, ANTENNA_LENGTH + 4, (surface) => {
      const line = quadCurvePath(root, base, root + 0.2 * sway, base - 6, tipX, tip);
      strokeRound(surface, line, INK, 3);
      strokeRound(surface, line, stalkColor, 1.6);
    });
    drawBaked(ctx, stalk);
    // The ball covers the end of its stalk. Both stalks of a bee use the same ball sprite, made
    // once before the loop.
    drawBaked(ctx, ball, tipX, tip);
  }
}

// ---------------------------------------------------------------- hovering robots

export function drawThruster(ctx: SpriteContext, { entity, state, time }: CharacterFrame): void {
  const flame = keyedSprite(`flame|${state.s}`, state.s, -4, -7, 8, 14, (surface) => {
    fillInked(surface, ellipsePath(0, 0, 3, 5), "rgba(255,190,70,0.85)", 0);
    fillInked(surface, ellipsePath(0, -1, 1.6, 3), "rgba(255,250,210,0.95)", 0);
  });
  // The flicker only scales the one flame sprite, between 0.6 and 1, so the flame is never
  // enlarged.
  const size = 0.8 + 0.2 * Math.sin(40 * time + entity.id);
  placeBaked(ctx, flame, 0, state.rig.hipY + 8, 0, size);
}
