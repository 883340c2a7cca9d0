/** Derives a character's motion from how its entity has moved since the previous draw. */
import { clamp01, wrapped } from "../../core/numbers";
import { DEATH_SECONDS } from "../../core/tuning";
import type { CharacterView } from "../kit/artKit";
import { speciesFloats } from "./speciesRig";
import type {
  Blink,
  CharacterDrawState,
  CharacterMotion,
  CharacterPose,
  DrawableEntity,
  Gaze,
  SpeciesRig,
} from "./types";

/** A longer pause between two draws is no motion. */
const LONGEST_STEP = 0.25;
/** Cells: a longer way between two draws is a teleport. */
const TELEPORT = 2;
/** Units that floating species stay above the ground. */
export const FLOAT_LIFT = 8;

/** How quickly a yaw follows: share of the gap a second, and degrees a second at most. */
interface TurnRates {
  rate: number;
  max: number;
}

/**
 * The head is quicker than the body in both values, so the body visibly lags behind it in a turn.
 */
const HEAD_TURN: TurnRates = { rate: 13, max: 820 };
const BODY_TURN: TurnRates = { rate: 10, max: 640 };

/** Cycles a second, from 9 cells a second on: a little below a player's pace. */
const GAIT_RATES: Partial<Record<SpeciesRig["loco"], number>> = {
  plod: 2.2,
  hop: 2.3,
  waddle: 3,
  scuttle: 2.6,
};

const { sin, cos, abs, max, min, sqrt, exp, PI } = Math;

/** Into -180..180 degrees. */
function wrapDegrees(x: number): number {
  return wrapped(x + 180, 360) - 180;
}

/**
 * Closes the share 1 - exp(-rate * dt) of the gap, which keeps the turn nearly independent of the
 * frame rate, and then limits the step. At 60 draws a second the head closes 19% of the gap but at
 * most 13.7 degrees, so the limit applies to gaps above about 70 degrees. The gap is wrapped to
 * take the shorter way round; the result is wrapped again because the step may cross 180.
 */
function turnToward(angle: number, target: number, dt: number, { rate, max: fastest }: TurnRates): number {
  const gap = wrapDegrees(target - angle) * (1 - exp(-dt * rate));
  return wrapDegrees(angle + max(-fastest * dt, min(fastest * dt, gap)));
}

// ---------------------------------------------------------------- heading and view

/** The yaws at which heads can show their front and their side, and bodies their front, in degrees. */
export const FRONT_YAW = 66;
export const SIDE_YAWS = [58, 122] as const;
export const BODY_YAW = 120;
/** Those who have no side to show turn this far. */
export const FLAT_YAW = 40;

/** Some bodies have no side or back to show: they only turn a little. */
export function isFlat({ id, sp }: SpeciesRig): boolean {
  return sp.anatomy === "object" || id === "octopus" || id === "ghost";
}

/** Each view holds a little beyond the angle at which it began. */
function nextView(view: CharacterView, yaw: number): CharacterView {
  // `yaw` is the absolute angle, 0..180. The thresholds differ by direction so that a heading near
  // one of them doesn't flicker: the front gives way above 66 but returns only below 58, and the
  // back begins above 122 but lasts down to 114.
  if (yaw > SIDE_YAWS[1] || (view === "back" && yaw >= 114)) return "back";
  return yaw > FRONT_YAW || (view !== "front" && yaw >= SIDE_YAWS[0]) ? "side" : "front";
}

/** Turns head and body toward the direction of travel. */
function turn(state: CharacterDrawState, dx: number, dy: number, dt: number): void {
  const flat = isFlat(state.rig);
  if (dx !== 0 || dy !== 0) {
    // The arguments are swapped on purpose: 0 faces down the screen toward the viewer, 90 is
    // right, -90 is left and 180 is away.
    let target = (Math.atan2(dx, dy) * 180) / PI;
    if (flat) {
      const away = abs(target);
      // Folds the rear half onto the front and keeps the sign: 150 becomes 30, 90 is limited to
      // 40, and straight away (180) becomes 0.
      target = (target < 0 ? -1 : 1) * min(FLAT_YAW, away > 90 ? 180 - away : away);
    }
    if (dt > 0) {
      // The body follows the head's new yaw rather than the target, so the head leads. Without a
      // time step (first draw, long pause) both jump to the target instead of swinging in.
      state.yaw = turnToward(state.yaw, target, dt, HEAD_TURN);
      state.bodyYaw = turnToward(state.bodyYaw, state.yaw, dt, BODY_TURN);
    } else {
      state.yaw = target;
      state.bodyYaw = target;
    }
  }
  // From here on it also runs without a direction, so view and side always match the current yaw.
  // Within 12 degrees of 0 or 180 `facing` stays as it was, or it would flip with tiny changes of
  // sign.
  const away = abs(state.yaw);
  // Straight toward the viewer or away, it keeps the side that it faced.
  if (away > 12 && away < 168) state.facing = state.yaw > 0 ? 1 : -1;
  state.view = flat ? "front" : nextView(state.view, away);
  // The body shows its back above 120 degrees and keeps it until 112, by the same kind of margin
  // as the view.
  state.bodyBack = !flat && abs(state.bodyYaw) > (state.bodyBack ? 112 : BODY_YAW);
}

// ---------------------------------------------------------------- the pose

/** The gait at full speed, `phase` in cycles. */
function poseGait(pose: CharacterPose, loco: SpeciesRig["loco"], phase: number): void {
  // `c` swings once per cycle, `swing` peaks twice per cycle, once for each step, and `quick` runs
  // at double speed. Arms are mostly changed relative to the rest pose that `strikePose` has set,
  // so that must come first.
  const c = sin(2 * PI * phase);
  const swing = abs(c);
  const quick = sin(4 * PI * phase);
  switch (loco) {
    case "trot":
      pose.nearLeg = 0.45 * c;
      pose.farLeg = -0.45 * c;
      pose.nearArm -= 0.32 * c;
      pose.farArm -= 0.32 * c;
      pose.lift = 3.2 * swing;
      pose.lean = 0.08;
      pose.earFlop = -0.18 * abs(cos(2 * PI * phase));
      pose.tailSwing += 0.3 * c;
      break;
    case "plod":
      pose.nearLeg = 0.36 * c;
      pose.farLeg = -0.36 * c;
      pose.nearArm -= 0.3 * c;
      pose.farArm -= 0.3 * c;
      // With 1 - swing the body is highest as the legs pass each other and lowest at full stride.
      pose.lift = 1.3 * (1 - swing);
      pose.lean = 0.05 * c + 0.03;
      break;
    case "waddle":
      pose.nearLeg = 0.26 * c;
      pose.farLeg = -0.26 * c;
      pose.nearArm -= 0.3 + 0.3 * swing;
      pose.farArm += 0.3 + 0.3 * swing;
      pose.lift = 1.4 * swing;
      pose.lean = 0.14 * c;
      break;
    case "hop": {
      // One arc per cycle, 0 to 1 and back. The sixth power confines the squash to the moment near
      // the ground: at half height `landing` is only 0.016, at height 0 it is 1 and gives scaleY
      // 0.88 and scaleX 1.08.
      const height = sin(PI * wrapped(phase, 1));
      const landing = (1 - height) ** 6;
      pose.nearLeg = 0.55 * height;
      pose.farLeg = 0.45 * height;
      pose.nearArm -= 0.5 * height;
      pose.farArm -= 0.3 * height;
      pose.lift = 6 * height;
      pose.scaleY += 0.08 * height - 0.12 * landing;
      pose.scaleX -= 0.05 * height - 0.08 * landing;
      pose.earFlop = 0.35 * height;
      break;
    }
    case "scuttle":
      pose.nearLeg = 0.5 * quick;
      pose.farLeg = -0.5 * quick;
      pose.nearArm = -0.25 + 0.25 * quick;
      pose.farArm = 0.25 + 0.25 * quick;
      pose.lift = 1.2 * abs(quick);
      pose.shift = 1.6 * quick;
      break;
    case "stride":
      pose.nearLeg = 0.45 * c;
      pose.farLeg = -0.45 * c;
      pose.nearArm -= 0.25 * c;
      pose.farArm -= 0.25 * c;
      pose.lift = 2 * (1 - swing);
      pose.lean = 0.05;
      pose.headBob = 1.2 * swing;
      break;
    case "squish":
      // Leaves the ground only in the half of the beat in which the body is stretched.
      pose.lift = 2.4 * max(0, quick);
      pose.scaleY += 0.1 * quick;
      pose.scaleX -= 0.08 * quick;
      break;
    default:
      pose.nearLeg = 0.55 * c;
      pose.farLeg = -0.55 * c;
      pose.nearArm -= 0.6 * c;
      pose.farArm -= 0.6 * c;
      pose.lift = 1.7 * (1 - swing);
      pose.lean = 0.07;
      pose.scaleY -= 0.03 * swing;
      pose.scaleX += 0.02 * swing;
      pose.headBob = 0.5 * swing;
  }
}

/** Legs and arms trail while floating along. */
function poseFloat(pose: CharacterPose, walk: number, time: number, id: number): void {
  // Adding `id` shifts the wave, so that characters side by side don't move in step; the other
  // waves below use it the same way.
  pose.nearLeg = 0.2 + 0.08 * sin(3 * time + id);
  pose.farLeg = 0.34 + 0.08 * sin(3 * time + id + 1.2);
  // Blends between hanging and trailing arms by `walk` itself, which is why `blendGait` isn't
  // applied after this pose.
  pose.nearArm = 0.3 * walk - 0.12 * (1 - walk);
  pose.farArm = 0.5 * walk + 0.12 * (1 - walk);
  pose.lean = 0.16 * walk;
}

/** Weakens the gait toward standing still. */
function blendGait(pose: CharacterPose, walk: number): void {
  pose.nearLeg *= walk;
  pose.farLeg *= walk;
  // Arms fade toward their rest angles and scales toward 1, not toward 0. The 0.14 must match the
  // rest pose in `strikePose`, or the arms would shift on stopping: a near arm at 0.46 with walk
  // 0.5 becomes 0.16.
  pose.nearArm = -0.14 + (pose.nearArm + 0.14) * walk;
  pose.farArm = 0.14 + (pose.farArm - 0.14) * walk;
  pose.lift *= walk;
  pose.lean *= walk;
  pose.shift *= walk;
  pose.headBob *= walk;
  pose.earFlop *= walk;
  pose.scaleX = 1 + (pose.scaleX - 1) * walk;
  pose.scaleY = 1 + (pose.scaleY - 1) * walk;
}

/**
 * Runs after `blendGait`, so the height above the ground stays in full when the character stands
 * still.
 */
function poseFloating(pose: CharacterPose, rig: SpeciesRig, idle: number, time: number, id: number): void {
  if (speciesFloats(rig.id)) {
    const bob = rig.sp.idle === "hover" ? 1.8 * sin(4 * time + id) : 3 * sin(2 * time + id);
    pose.lift += FLOAT_LIFT + bob;
  } else if (rig.sp.idle === "sway") {
    pose.lean += 0.06 * sin(1.8 * time + id) * idle;
  }
}

/** The idle gesture of the species; `swell` rises and falls with it. */
function poseSignature(
  pose: CharacterPose,
  { sp }: SpeciesRig,
  progress: number,
  swell: number,
  idle: number,
  time: number,
  id: number,
): void {
  // Fades the gesture out while walking. What uses `swell` alone, such as the sway of the dance,
  // goes on during a walk.
  const weight = swell * idle;
  switch (sp.signature) {
    case "wave":
      // Pulls the arm from wherever the gait left it to the raised angle. The factor 1.6 makes it
      // arrive at weight 0.625 and stay up through the middle of the gesture, during which it
      // waves three times.
      pose.nearArm += (-2.55 + 0.35 * sin(6 * PI * progress) - pose.nearArm) * clamp01(1.6 * weight);
      break;
    case "dance": {
      const beat = sin(4 * PI * progress);
      pose.lean += 0.16 * beat * swell;
      pose.shift += 2.2 * beat * swell;
      pose.nearArm += (-2.2 * (0.5 + 0.5 * beat) - pose.nearArm) * weight;
      pose.farArm += (2.2 * (0.5 - 0.5 * beat) - pose.farArm) * weight;
      pose.lift += 2 * abs(beat) * swell;
      break;
    }
    case "stretch":
      pose.nearArm += (-2.75 - pose.nearArm) * weight;
      pose.farArm += (2.75 - pose.farArm) * weight;
      pose.scaleY *= 1 + 0.07 * weight;
      pose.headTilt -= 0.08 * weight;
      break;
    case "tailSwish":
      pose.tailSwing += sin(9 * time + id) * (0.25 + 0.55 * swell);
      break;
    case "earWiggle":
      pose.earFlop += sin(10 * time + id) * (0.08 + 0.3 * swell);
      break;
    case "oneLeg":
      // Doesn't depend on the gesture's progress: the leg stays up for as long as the character
      // stands.
      pose.legLift = idle;
      break;
    case "spin":
      pose.lean += 0.12 * swell;
      break;
    case "scan":
      pose.headTilt += 0.1 * sin(2 * PI * progress) * swell;
      break;
    case "shellSpin":
      pose.headBob += 3 * swell;
      break;
  }
}

/**
 * Pulls the arms away from what gait and gesture set, so it has to come after both. A victory pose
 * takes precedence over the mood.
 */
function poseMood(pose: CharacterPose, entity: DrawableEntity, idle: number, time: number): void {
  const { alive, mood, id } = entity;
  const victory = entity.pose === "victory";
  if (alive && (victory || mood === "CELEBRATE")) {
    const jump = abs(sin(4.6 * time + id));
    const strength = victory ? 1 : 0.8;
    pose.lift += 5.5 * jump * strength * idle;
    pose.nearArm += (-2.45 + 0.22 * sin(9.2 * time) - pose.nearArm) * strength;
    pose.farArm += (2.45 + 0.22 * sin(9.2 * time + 1) - pose.farArm) * strength;
    pose.scaleY *= 1 + 0.06 * (jump - 0.4);
    // Takes over the legs only when standing outweighs walking; otherwise the gait keeps them.
    if (idle > 0.5) {
      pose.nearLeg = -0.25 * jump;
      pose.farLeg = 0.25 * jump;
    }
  } else if (alive && mood === "EXCITED") {
    pose.nearArm += (-2.3 + 0.25 * sin(12 * time) - pose.nearArm) * 0.85;
  } else if (mood === "SHOCKED" || mood === "SURPRISED") {
    pose.nearArm += (-1.1 - pose.nearArm) * 0.8;
    pose.farArm += (1.1 - pose.farArm) * 0.8;
  } else if (mood === "DEFEATED") {
    pose.headBob += 1.6;
    pose.headTilt += 0.12;
    pose.nearArm = 0.05;
    pose.farArm = -0.05;
    pose.scaleY *= 0.97;
  } else if (mood === "ANGRY") {
    pose.lean += 0.08;
  }
}

/**
 * Comes after gait, gesture and mood, and sweeps both arms to one side in proportion to `dash`; at
 * 1 nothing of their earlier angles is left.
 */
function poseDash(pose: CharacterPose, loco: SpeciesRig["loco"], dash: number): void {
  pose.lean += 0.26 * dash;
  pose.nearArm += (1.05 - pose.nearArm) * dash;
  pose.farArm += (1.25 - pose.farArm) * dash;
  if (loco !== "float") {
    pose.nearLeg *= 1 + 0.5 * dash;
    pose.farLeg *= 1 + 0.5 * dash;
  }
  pose.scaleX *= 1 + 0.05 * dash;
  pose.scaleY *= 1 - 0.04 * dash;
}

function strikePose(
  pose: CharacterPose,
  state: CharacterDrawState,
  entity: DrawableEntity,
  motion: CharacterMotion,
  time: number,
): void {
  const { rig } = state;
  const { id, face } = entity;
  const { walk, dash } = motion;
  const idle = 1 - walk;
  // The pose record is shared by all characters, so every field is reset here; one left out would
  // carry over from the character drawn before. The later steps add to these values or scale them,
  // so their order matters.
  pose.lift = pose.lean = pose.shift = 0;
  pose.scaleX = pose.scaleY = 1;
  pose.nearLeg = pose.farLeg = pose.legLift = 0;
  pose.nearArm = -0.14;
  pose.farArm = 0.14;
  pose.headTilt = pose.headBob = pose.earFlop = 0;
  pose.tailSwing = 0.12 * sin(5 * time + id);

  if (rig.loco === "float") {
    poseFloat(pose, walk, time, id);
  } else {
    poseGait(pose, rig.loco, state.phase);
    blendGait(pose, walk);
  }
  if (rig.arm === "claw") {
    pose.nearArm += -1.75 + 0.12 * sin(3 * time + id);
    pose.farArm += 1.75 + 0.12 * sin(3 * time + id + 1);
  }

  const breath = sin(2.3 * time + 0.9 * id);
  // Height and width change in opposite directions, and more weakly while walking.
  pose.scaleY *= 1 + 0.018 * breath * (0.4 + 0.6 * idle);
  pose.scaleX *= 1 - 0.008 * breath * idle;
  pose.headBob -= 0.35 * breath;
  pose.nearArm -= 0.03 * breath * idle;
  pose.farArm += 0.03 * breath * idle;

  poseFloating(pose, rig, idle, time, id);
  poseSignature(pose, rig, motion.signProgress, motion.signSwell, idle, time, id);
  poseMood(pose, entity, idle, time);
  if (dash > 0.01) poseDash(pose, rig.loco, dash);
  if (face > 0) {
    const squash = 0.12 * sin(12 * face);
    pose.scaleX *= 1 + squash;
    pose.scaleY *= 1 - squash;
  }
}

// ---------------------------------------------------------------- the face

function blinkAt(time: number, id: number): Blink {
  // The period depends on the id, from 3.1 to 4.9 seconds, so characters don't blink together: id
  // 1 gives 3.1 + 2 * 0.45 = 4 seconds.
  const period = 3.1 + ((7 * id) % 5) * 0.45;
  const moment = (time + 1.37 * id) % period;
  if (moment >= 0.17) return 0;
  // A blink lasts 0.17 seconds: 1 at its start and end, 2 from 0.05 to 0.12. The dead get a
  // constant 2.
  return moment >= 0.05 && moment < 0.12 ? 2 : 1;
}

function gazeAt(time: number, id: number, walk: number): Gaze {
  // A slow wave of about 10 seconds; it is beyond 0.8 on either side for about a fifth of the time
  // each, and the gaze is 0 in between.
  const wander = sin(0.63 * time + 1.3 * id);
  if (walk > 0.5 || wander > 0.8) return 1;
  return wander < -0.8 ? -1 : 0;
}

// ---------------------------------------------------------------- one draw

/** Filled anew by every call, as characters are drawn one after another. */
const shared: CharacterMotion = {
  pose: {
    lift: 0,
    lean: 0,
    shift: 0,
    scaleX: 1,
    scaleY: 1,
    nearLeg: 0,
    farLeg: 0,
    legLift: 0,
    nearArm: 0,
    farArm: 0,
    headTilt: 0,
    headBob: 0,
    earFlop: 0,
    tailSwing: 0,
  },
  walk: 0,
  dash: 0,
  death: 0,
  celebrating: false,
  signing: false,
  signProgress: 0,
  signSwell: 0,
  mood: "HAPPY",
  blink: 0,
  look: 0,
  wearTime: 0,
};

/**
 * Advances the state to `time` (seconds) and to the position (cells). The result is the same record every
 * time: it holds until the next call.
 */
export function advanceMotion(
  state: CharacterDrawState,
  entity: DrawableEntity,
  x: number,
  y: number,
  time: number,
): CharacterMotion {
  const { id, alive, dir } = entity;
  const passed = state.init ? time - state.lastT : 0;
  // The step is 0 on the first draw, after a long pause and when time runs backwards. Speed,
  // easing and gait then stand still.
  const dt = passed >= 0 && passed < LONGEST_STEP ? passed : 0;
  const dx = state.init ? x - state.lastX : 0;
  const dy = state.init ? y - state.lastY : 0;
  const way = sqrt(dx * dx + dy * dy);
  const speed = dt > 0 && way < TELEPORT ? way / dt : 0;
  const dashing = entity.dashTimer > 0 ? 1 : 0;
  state.move += ((speed > 0.6 ? 1 : 0) - state.move) * clamp01(9 * dt);
  // Without a time step the factor is `dashing` itself: a running dash counts in full at once,
  // otherwise the old weight stays.
  state.dash += (dashing - state.dash) * (dt > 0 ? clamp01(10 * dt) : dashing);

  if (alive) {
    // The measured movement decides the direction if it is more than jitter and less than a
    // teleport; next comes the heading in radians of a free entity, and last its `dir`. The dead
    // keep their last yaw.
    if (dt > 0 && way > 0.003 && way < TELEPORT) turn(state, dx, dy, dt);
    else if (entity.free && Number.isFinite(entity.heading)) {
      turn(state, cos(entity.heading!), sin(entity.heading!), dt);
    } else turn(state, dir.x, dir.y, dt);
  }
  state.tailSide =
    dt > 0 ? state.tailSide + (state.facing - state.tailSide) * (1 - exp(-14 * dt)) : state.facing;

  if (state.move > 0.05) {
    // Slower walking takes slower steps, but never below 35% of the rate: with the default of 2.8,
    // speed 3 gives about 1.6 cycles a second. At rest the phase is kept, so the gait resumes
    // where it stopped.
    const rate = (GAIT_RATES[state.rig.loco] ?? 2.8) * (0.35 + 0.65 * clamp01(speed / 9));
    state.phase += dt * rate * (1 + 0.6 * state.dash);
  }
  // Stored only after the differences were taken, and after teleports too, so that the next step
  // is measured from the new place.
  state.lastX = x;
  state.lastY = y;
  state.lastT = time;
  state.init = true;

  const motion = shared;
  motion.walk = alive ? state.move : 0;
  motion.dash = alive ? state.dash : 0;
  motion.death = alive ? 0 : min(1, entity.deathT / DEATH_SECONDS);
  motion.celebrating = alive && (entity.pose === "victory" || entity.mood === "CELEBRATE");
  // A cycle lasts about 2.4 seconds, and its last 38% hold the gesture. At 0.81 the progress is
  // 0.5 and the swell is at its peak of 1; it is 0 at both ends, so the gesture begins and ends
  // smoothly.
  const cycle = wrapped(0.42 * time + 0.37 * id, 1);
  motion.signing = alive && cycle > 0.62;
  motion.signProgress = motion.signing ? (cycle - 0.62) / 0.38 : 0;
  motion.signSwell = sin(PI * motion.signProgress);
  if (!alive) motion.mood = "DEFEATED";
  else motion.mood = entity.pose === "victory" ? "CELEBRATE" : entity.mood;
  motion.blink = alive ? blinkAt(time, id) : 2;
  motion.look = gazeAt(time, id, motion.walk);
  motion.wearTime = time + 0.37 * id;
  // Must come after the fields above, as it reads walk, dash and the gesture's progress and swell
  // from `motion`.
  strikePose(motion.pose, state, entity, motion, time);
  return motion;
}
