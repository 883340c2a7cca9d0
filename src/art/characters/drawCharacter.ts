/** Draws living characters: the one entry for matches, portraits and the sprite sheets of the 3D renderer. */
import { DEATH_SECONDS, GRID } from "../../core/tuning";
import type { Box } from "../kit/artKit";
import {
  bakeForAWhile,
  contextZoom,
  drawBaked,
  newCanvas,
  nextBakeFrame,
  placeBaked,
  type SpriteContext,
} from "../kit/bakeCache";
import { drawArm, drawLeg } from "./body/legsArms";
import { drawGhostSheet, drawTentacles, drawThruster } from "./body/movingParts";
import { drawBackPiece, drawTail, drawWing, hasBackPiece, tailAnchor } from "./body/tails";
import { drawStateFor } from "./drawState";
import { drawPowerAura } from "./effects/auras";
import { drawBodyEffects, drawGroundEffects, drawGroundShadow, FLOAT_SHADOW_SCALE } from "./effects/effects";
import { drawNameLabel } from "./effects/nameLabel";
import { drawHair, drawHeadGroup } from "./head/headGroup";
import { advanceMotion } from "./motion";
import { fallenSprite, partSprite, torsoSprite } from "./partSprites";
import { speciesFloats } from "./speciesRig";
import type { CharacterFrame, DrawableEntity, SpeciesRig } from "./types";

const RADIANS = Math.PI / 180;

function drawShadow(ctx: SpriteContext, { state, motion }: CharacterFrame): void {
  const { rig } = state;
  const width = Math.max(rig.shoulderW, rig.hipW, 1.6 * rig.headRx);
  const lift = Math.min(motion.pose.lift, 12);
  const size = speciesFloats(rig.id) ? FLOAT_SHADOW_SCALE : 1;
  drawGroundShadow(ctx, 0, 5, (0.5 * width + 3 - 0.4 * lift) * size, (5.5 - 0.2 * lift) * size);
}

/** How quickly and how far wings beat. */
function wingBeat(wings: SpeciesRig["wings"]): [rate: number, reach: number] {
  if (wings === "kite") return [3, 0.08];
  return [wings === "bat" ? 7 : 16, 0.28];
}

/** Wings, cape and tail: behind the body, or over it when it shows its back. */
function drawBackLayer(ctx: SpriteContext, frame: CharacterFrame, turn: number, ahead: number): void {
  const { entity, state, motion, time } = frame;
  const { rig, facing, tailSide } = state;
  const wing = rig.wings === "none" ? null : partSprite(state, "wing", drawWing);
  if (wing) {
    const [rate, reach] = wingBeat(rig.wings);
    const flap = reach * Math.sin(rate * time + entity.id) - 0.15 * motion.walk;
    for (const side of [-1, 1]) {
      ctx.save();
      ctx.translate(2.5 * side * ahead - 6 * turn, rig.shoulderY + 3);
      ctx.scale(side, 1);
      ctx.rotate(-flap);
      drawBaked(ctx, wing);
      ctx.restore();
    }
  }
  if (hasBackPiece(rig)) drawBaked(ctx, partSprite(state, "back", drawBackPiece), -5 * turn, 0);
  const tail = rig.tail === "none" ? null : partSprite(state, "tail", drawTail, true);
  if (tail) {
    const [x, y] = tailAnchor(rig);
    // Swings through the middle where the body is mirrored at once.
    const mirror = facing * tailSide;
    ctx.save();
    // From behind, tails grow from the middle of the back.
    ctx.translate((state.bodyBack ? 0.25 : 1) * x * ahead * mirror - 7 * turn, y);
    ctx.scale(mirror, 1);
    ctx.rotate(motion.pose.tailSwing);
    drawBaked(ctx, tail);
    ctx.restore();
  }
}

function armAnchor({
  arm,
  torso,
  headRx,
  headRy,
  headCY,
  shoulderW,
  shoulderY,
  armW,
}: SpeciesRig): [number, number] {
  if (arm === "claw") return [headRx - 3, headCY + 2];
  // The head of a cloud hides its shoulders.
  if (torso === "cloud") return [12.5, shoulderY + 8];
  if (torso === "blob") return [headRx - 1.5, headCY + 0.35 * headRy];
  return [shoulderW / 2 + 0.2, shoulderY + armW / 2];
}

/** The character itself, from the ground point; it faces +x. */
function drawBody(ctx: SpriteContext, frame: CharacterFrame): void {
  const { state, motion } = frame;
  const { rig, bodyBack } = state;
  const { pose, walk } = motion;
  const headTurn = Math.sin(Math.abs(state.yaw) * RADIANS);
  // Objects keep their width, and so the places of their arms and legs.
  const bodyYaw = rig.sp.anatomy === "object" ? 0 : state.bodyYaw * RADIANS;
  const turn = Math.sin(Math.abs(bodyYaw));
  const ahead = Math.max(0.42, Math.abs(Math.cos(bodyYaw)));

  if (!bodyBack) drawBackLayer(ctx, frame, turn, ahead);
  const headX = 0.8 * walk + rig.headX + 1.8 * headTurn;
  const headY = rig.headCY + pose.headBob;
  const atHead = (paint: typeof drawHeadGroup): void => {
    ctx.save();
    try {
      ctx.translate(headX, headY);
      ctx.rotate(pose.headTilt);
      paint(ctx, frame, headTurn);
    } finally {
      ctx.restore();
    }
  };
  if (state.view !== "back") atHead(drawHair);

  const [armX, armY] = armAnchor(rig);
  const drawArmOn = (side: -1 | 1): void => {
    if (rig.arm === "none") return;
    const arm = partSprite(state, "arm", drawArm, side < 0);
    placeBaked(ctx, arm, side * (armX * ahead + 2.2 * turn), armY, side < 0 ? pose.farArm : pose.nearArm);
  };
  const claws = rig.arm === "claw";
  if (!claws) drawArmOn(-1);
  if (rig.leg !== "none") {
    const hipX = rig.legX * ahead + 1.4 * turn;
    const farAngle = pose.farLeg + 1.1 * pose.legLift;
    placeBaked(ctx, partSprite(state, "leg", drawLeg, true), -hipX, rig.hipY - 4 * pose.legLift, farAngle);
    placeBaked(ctx, partSprite(state, "leg", drawLeg), hipX, rig.hipY, pose.nearLeg);
  } else if (rig.hover && rig.family === "ROBOTS" && frame.entity.alive) drawThruster(ctx, frame);
  if (rig.id === "octopus") drawTentacles(ctx, frame);
  else if (rig.id === "ghost") drawGhostSheet(ctx, frame);
  if (rig.torso !== "none") {
    const torso = torsoSprite(state, motion.wearTime, state.bodyYaw, bodyBack);
    placeBaked(ctx, torso, 0, 0, 0, 1 - 0.18 * turn, 1);
  }
  if (bodyBack) {
    // Long hair and capes hang over the arms.
    if (!claws) drawArmOn(1);
    drawBackLayer(ctx, frame, turn, ahead);
  }

  atHead(drawHeadGroup);
  if (claws) drawArmOn(-1);
  if (claws || !bodyBack) drawArmOn(1);
}

/** Shadow, effects and body; the origin is the ground point. */
function drawFigure(ctx: SpriteContext, frame: CharacterFrame, shadow: boolean): void {
  const { entity, state, motion } = frame;
  const { pose, death } = motion;
  if (entity.alive) {
    if (shadow) drawShadow(ctx, frame);
    drawGroundEffects(ctx, frame);
  } else ctx.globalAlpha = 1 - death;
  ctx.translate(pose.shift, -pose.lift);
  if (entity.alive) {
    ctx.rotate(pose.lean * state.facing * 0.6);
    ctx.scale(pose.scaleX, pose.scaleY);
    drawPowerAura(ctx, frame);
  } else {
    // Tips over and flattens while it fades.
    ctx.rotate(2.4 * death);
    ctx.scale(1 + 0.25 * death, 1 - 0.35 * death);
  }
  ctx.scale(state.facing, 1);
  if (entity.alive) {
    drawBody(ctx, frame);
    drawBodyEffects(ctx, frame);
  } else
    drawBaked(
      ctx,
      fallenSprite(state, (surface) => drawBody(surface, frame)),
    );
}

/**
 * Draws an entity with its ground point at `pos` (cells of 20 units) and returns the rectangle of its name
 * label, or null without one. All animation follows `time` (seconds). The context comes in with an alpha of
 * 1 and is left as it was, also when a painter throws.
 */
export function drawCharacter(
  ctx: SpriteContext,
  entity: DrawableEntity,
  pos: { x: number; y: number },
  time: number,
  shadow = true,
): Box | null {
  if (!entity.alive && entity.deathT >= DEATH_SECONDS) return null;
  nextBakeFrame();
  const state = drawStateFor(entity, contextZoom(ctx));
  const motion = advanceMotion(state, entity, pos.x, pos.y, time);
  const frame: CharacterFrame = { entity, state, motion, time };
  const x = pos.x * GRID.cell;
  const y = pos.y * GRID.cell;
  ctx.save();
  try {
    ctx.translate(x, y);
    drawFigure(ctx, frame, shadow);
  } finally {
    ctx.restore();
    ctx.globalAlpha = 1;
  }
  ctx.globalAlpha = 1 - motion.death;
  try {
    return drawNameLabel(ctx, frame, x, y);
  } finally {
    ctx.globalAlpha = 1;
  }
}

let scratch: CanvasRenderingContext2D | null | undefined;

/** What is baked before a look is shown, in degrees. */
const WARM_YAWS = [0, 90, 180];

/**
 * Bakes some of a look before it is shown, by drawing it off screen; `scale` is in pixels a unit. Call it once
 * a frame until it returns true.
 */
export function warmCharacter(entity: DrawableEntity, scale: number): boolean {
  scratch ??= newCanvas(64, 64)?.getContext("2d") ?? null;
  const ctx = scratch;
  if (!ctx) return true;
  ctx.setTransform(scale, 0, 0, scale, 32, 32);
  return bakeForAWhile(() => {
    for (const yaw of WARM_YAWS) {
      // A copy, so that the entity's own motion starts when it is shown.
      const posed = { ...entity, free: true, heading: ((90 - yaw) * Math.PI) / 180 };
      drawCharacter(ctx, posed, { x: 0, y: 0 }, 0);
    }
  });
}
