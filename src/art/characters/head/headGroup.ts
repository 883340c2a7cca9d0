/** Places the head with all that sits on it; the origin is the head's centre. */
import type { CharacterView, Painter } from "../../kit/artKit";
import { drawBaked, placeBaked, type SpriteContext } from "../../kit/bakeCache";
import { keyedSprite } from "../../kit/keyedSprites";
import { drawAntenna } from "../body/movingParts";
import { drawObjectParts, objectFaceSlide } from "../body/objectBodies";
import { drawScanLine } from "../effects/effects";
import { faceSprite, frontTurn, glassesSprite, hatSprite, headSprite, partSprite } from "../partSprites";
import { hasEyesOnTop } from "../speciesRig";
import type { CharacterFrame, PartPainter, SpeciesRig } from "../types";
import { drawEar, earAnchor, hasFloppyEars } from "./ears";
import { drawBackHair } from "./hair";
import { FRONT_TURN_STEPS, SIDE_SQUEEZE_STEPS, type WarpMap } from "./headWarp";
import { blitWarped } from "./warpedBlit";

/** Behind the head, or over it when it shows its back. `turn` is the sine of the yaw, without its sign. */
export function drawHair(ctx: SpriteContext, { state }: CharacterFrame, turn: number): void {
  const hair = partSprite(state, "hair", drawBackHair);
  placeBaked(ctx, hair, -0.5 * state.rig.headRx * turn, 0, 0, 1 - 0.3 * turn, 1);
}

const drawEarBack: PartPainter = (ctx, rig, pal) => drawEar(ctx, rig, pal, true);

/** Sine of the yaw beyond which the near ear lies over the head. */
const NEAR_EAR_OVER = 0.8;
/** The same beyond which a hanging ear goes behind the cheek. */
const HANGING_EAR_BEHIND = 0.3;

/**
 * Where a hanging ear is rooted while the face shows: one comes round to the middle of the head's side, the
 * other goes behind the cheek.
 */
function hangingEarX(root: number, side: -1 | 1, turn: number): number {
  return side < 0 ? root * (1 - 0.85 * turn) : root * (1 + 0.3 * turn - 0.8 * turn * turn);
}

/** One animal ear: -1 is the far one, as with arms and legs. Turning heads pull them backward and narrow them. */
function drawEarOn(ctx: SpriteContext, frame: CharacterFrame, side: -1 | 1, turn: number): void {
  const { state, motion } = frame;
  const { rig } = state;
  const anchor = earAnchor(rig);
  const ear =
    anchor &&
    (state.view === "back" ? partSprite(state, "ear|back", drawEarBack) : partSprite(state, "ear", drawEar));
  if (!ear) return;
  const ahead = Math.sqrt(1 - turn * turn);
  const flop = motion.pose.earFlop * (rig.sp.ears === "long" ? 1 : 0.5) * (side > 0 ? 1 : 0.8);
  const hanging = hasFloppyEars(rig) && state.view !== "back";
  // Ears that stand out sideways sweep back over the head; they would cover the eye.
  const swept = side > 0 && turn > NEAR_EAR_OVER && state.view !== "back" && anchor.rot > 1;
  const narrowed = anchor.x * (swept ? 0.25 : 0.55 + 0.45 * ahead);
  ctx.save();
  if (!hanging) ctx.translate(-0.42 * rig.headRx * turn, 0);
  ctx.scale(side, 1);
  ctx.translate(hanging ? hangingEarX(anchor.x, side, turn) : narrowed, anchor.y);
  ctx.scale((swept ? -1 : 1) * (0.72 + 0.28 * ahead), 1);
  ctx.rotate(anchor.rot + flop);
  drawBaked(ctx, ear);
  ctx.restore();
}

/** The side view's face in sixteenths of its width: it narrows as the head turns away. */
function sideSqueeze(rig: SpeciesRig, yaw: number): number {
  // Narrowed, they would slip off their stands.
  if (hasEyesOnTop(rig)) return SIDE_SQUEEZE_STEPS;
  const away = Math.abs(yaw) - 90;
  const width = away < 0 ? 1 : Math.max(0.16, 1 - away / 38);
  return Math.max(1, Math.min(SIDE_SQUEEZE_STEPS, Math.round(SIDE_SQUEEZE_STEPS * width)));
}

/** The step of the head's sprite that shows a yaw. */
export function headStep(rig: SpeciesRig, view: CharacterView, yaw: number): number {
  if (view === "side") return sideSqueeze(rig, yaw);
  if (view === "back" || rig.sp.anatomy === "object") return 0;
  return Math.min(FRONT_TURN_STEPS, Math.round(FRONT_TURN_STEPS * Math.sin((Math.abs(yaw) * Math.PI) / 180)));
}

/** The face, the hat and the glasses of the front view; the face slides and narrows as the head turns. */
function drawFront(ctx: SpriteContext, frame: CharacterFrame, step: number, turn: number): void {
  const { entity, state, motion, time } = frame;
  const { rig, s: scale } = state;
  const { walk, wearTime } = motion;
  const isObject = rig.sp.anatomy === "object";
  const warp = frontTurn(rig, step);
  const slide = isObject ? objectFaceSlide(rig) * turn : warp.dx;
  const gaze = walk < 0.5 ? 0.7 * motion.look : 0;
  const x = slide + gaze;
  const y = 0.9 * walk * entity.dir.y;
  const squeeze = isObject ? 0.7 + 0.3 * Math.max(0.42, Math.sqrt(1 - turn * turn)) : 1;

  const face = faceSprite(state, motion.mood, motion.blink, motion.look, false);
  const glasses = glassesSprite(state, wearTime, false);
  const hat = hatSprite(state, wearTime, "front");
  const drawOnFace = (image: typeof face, map: WarpMap): void => {
    if (step > 0) blitWarped(ctx, image, map, gaze, y);
    else placeBaked(ctx, image, x, y, 0, squeeze, 1);
  };
  drawOnFace(face, warp.face);
  if (isObject) {
    const drawSprite = (name: string, left: number, top: number, w: number, h: number, paint: Painter) =>
      drawBaked(ctx, keyedSprite(`obj|${name}|${scale}`, scale, left, top, w, h, paint));
    drawObjectParts(ctx, rig, state.pal, time, walk, entity.id, drawSprite);
  }
  if (state.hatLook) drawAntenna(ctx, frame);
  drawBaked(ctx, hat, 0.12 * x, 0.25 * y);
  drawOnFace(glasses, warp.ball);
}

function drawSide(ctx: SpriteContext, frame: CharacterFrame, squeeze: number): void {
  const { entity, state, motion } = frame;
  const pivot = 0.85 * state.rig.headRx;
  const face = faceSprite(state, motion.mood, motion.blink, motion.look, true);
  const glasses = glassesSprite(state, motion.wearTime, true);
  const hat = hatSprite(state, motion.wearTime, "side");
  const drawOnFace = (image: typeof face, y: number): void => {
    ctx.save();
    ctx.translate(pivot, y);
    ctx.scale(squeeze / SIDE_SQUEEZE_STEPS, 1);
    ctx.translate(-pivot, 0);
    drawBaked(ctx, image);
    ctx.restore();
  };
  drawOnFace(face, 0.9 * motion.walk * entity.dir.y);
  if (state.hatLook) drawAntenna(ctx, frame);
  drawBaked(ctx, hat);
  drawOnFace(glasses, 0);
}

export function drawHeadGroup(ctx: SpriteContext, frame: CharacterFrame, turn: number): void {
  const { entity, state, motion } = frame;
  const { rig, view, yaw } = state;
  const back = view === "back";
  const hanging = hasFloppyEars(rig);
  const farEarLast = back || hanging;
  const nearEarLast = back || (hanging ? turn < HANGING_EAR_BEHIND : turn > NEAR_EAR_OVER);
  if (!farEarLast) drawEarOn(ctx, frame, -1, turn);
  if (!nearEarLast) drawEarOn(ctx, frame, 1, turn);

  const step = headStep(rig, view, yaw);
  drawBaked(ctx, headSprite(state, view, step));
  if (back) drawHair(ctx, frame, turn);
  if (farEarLast) drawEarOn(ctx, frame, -1, turn);
  if (nearEarLast) drawEarOn(ctx, frame, 1, turn);

  if (view === "front") drawFront(ctx, frame, step, turn);
  else if (view === "side") drawSide(ctx, frame, step);
  else {
    if (state.hatLook) drawAntenna(ctx, frame);
    drawBaked(ctx, hatSprite(state, motion.wearTime, "back"));
  }
  if (!state.hatLook) drawAntenna(ctx, frame);
  if (entity.alive) drawScanLine(ctx, frame);
}
