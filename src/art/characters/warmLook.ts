/** Bakes what a character is going to show as it turns, blinks and feels, so that no later frame has to. */
import { bakeForAWhile, hasBakeRoom, newCanvas, nextBakeFrame } from "../kit/bakeCache";
import { ACCESSORY_FRAMES } from "../kit/wearKit";
import { drawAntenna, drawGhostSheet, drawTentacles } from "./body/movingParts";
import { drawStateFor } from "./drawState";
import { headStep } from "./head/headGroup";
import { advanceMotion, BODY_YAW, FLAT_YAW, FRONT_YAW, isFlat, SIDE_YAWS } from "./motion";
import { faceSprite, glassesSprite, hatSprite, headSprite, torsoSprite } from "./partSprites";
import type { Blink, CharacterDrawState, CharacterFrame, DrawableEntity, FaceMood, Gaze } from "./types";

const BLINKS: readonly Blink[] = [0, 1, 2];
const GAZES: readonly Gaze[] = [1, 0, -1];
/** Moods that a match brings about. They are short, and who is in one of them mostly runs and looks ahead. */
const MOODS: readonly FaceMood[] = ["CELEBRATE", "EXCITED", "ANGRY", "WORRIED", "SURPRISED", "DEFEATED"];

/** Few and small, and everybody soon shows them all. */
function warmBlinks(state: CharacterDrawState): void {
  for (const blink of BLINKS) {
    faceSprite(state, "HAPPY", blink, 1, false);
    if (!isFlat(state.rig)) faceSprite(state, "HAPPY", blink, 1, true);
  }
}

function warmFaces(state: CharacterDrawState, side: boolean): void {
  for (const blink of BLINKS) {
    for (const look of GAZES) faceSprite(state, "HAPPY", blink, look, side);
    for (const mood of MOODS) faceSprite(state, mood, blink, 1, side);
  }
  // The fallen stand still and look anywhere.
  for (const look of GAZES) faceSprite(state, "DEFEATED", 2, look, side);
}

function warmTurns(state: CharacterDrawState): void {
  const { rig } = state;
  const flat = isFlat(rig);
  for (let yaw = 0; yaw <= (flat ? FLAT_YAW : FRONT_YAW); yaw++) {
    headSprite(state, "front", headStep(rig, "front", yaw));
  }
  warmFaces(state, false);
  if (!flat) {
    for (let yaw = SIDE_YAWS[0]; yaw <= SIDE_YAWS[1]; yaw++) {
      headSprite(state, "side", headStep(rig, "side", yaw));
    }
    warmFaces(state, true);
  }
  for (let frame = 0; frame < ACCESSORY_FRAMES; frame++) {
    const time = (frame + 0.5) / 10;
    hatSprite(state, time, "front");
    glassesSprite(state, time, false);
    if (rig.torso === "none") continue;
    for (let yaw = 0; yaw <= (flat ? FLAT_YAW : BODY_YAW); yaw += 10) torsoSprite(state, time, yaw, false);
  }
}

/** Seconds in which every swaying part has been everywhere, and the shortest time that it stays in one place. */
const SWAY_CYCLE = 2.1;
const SWAY_STEP = 0.02;

let scratch: CanvasRenderingContext2D | null = null;

function warmMovingParts(frame: CharacterFrame): void {
  const { id, sp } = frame.state.rig;
  if (sp.antenna === "none" && id !== "octopus" && id !== "ghost") return;
  scratch ??= newCanvas(1, 1)?.getContext("2d") ?? null;
  if (!scratch) return;
  // Between standing and running, parts sway through the same shapes.
  for (const walk of [1, 0]) {
    for (let time = 0; time < SWAY_CYCLE; time += SWAY_STEP) {
      const moved = { ...frame, time, motion: { ...frame.motion, walk, wearTime: time } };
      drawAntenna(scratch, moved);
      if (id === "octopus") drawTentacles(scratch, moved);
      else if (id === "ghost") drawGhostSheet(scratch, moved);
    }
  }
}

/**
 * Bakes some more of a look that is shown already; `scale` is in pixels a unit. Call it once a frame until it
 * returns true.
 */
export function warmLook(entity: DrawableEntity, scale: number): boolean {
  nextBakeFrame();
  // The entity's own state: it keeps this scale if it comes into view while the camera's zoom pulses.
  const state = drawStateFor(entity, scale);
  return bakeForAWhile(() => {
    warmBlinks(state);
    if (!hasBakeRoom()) return;
    warmTurns(state);
    // A copy, so that its motion goes on undisturbed.
    const motion = advanceMotion({ ...state }, entity, 0, 0, 0);
    warmMovingParts({ entity, state, motion, time: 0 });
  });
}
