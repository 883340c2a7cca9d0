/** How fast an entity goes and where it heads. */
import { TAU } from "../core/numbers";
import { GRID, MOVEMENT, POWER_UPS } from "../core/tuning";
import { currentDashBonus } from "../data/player/powerups";
import { entityPosition, hasBoost, mainStep } from "./entity";
import type { MatchEntity, MatchState, Point, Step } from "./types";

/** The local player turns faster than all others: radians per second, and share of the gap closed per second. */
const PLAYER_TURN = { limit: 5 * Math.PI, rate: 30 };
const OTHER_TURN = { limit: (10 * Math.PI) / 3, rate: 16 };
/** Radians; a wish to turn farther is taken for a slip of the thumb. */
const U_TURN = (5 * Math.PI) / 6;

/** An angle difference, wrapped into -pi .. pi. */
export function wrapAngle(angle: number): number {
  return angle - TAU * Math.round(angle / TAU);
}

// ---------------------------------------------------------------- speed

/** Current speed in cells per second. */
export function entitySpeed(state: MatchState, entity: MatchEntity): number {
  let speed = entity.dashTimer > 0 ? MOVEMENT.dashSpeed : entity.speed;
  if (hasBoost(entity, "SPEED")) speed *= POWER_UPS.SPEED.strength;
  if (entity.slowT > 0) speed *= entity.slowMul;
  if (!entity.isPlayer && hasBoost(state.entities[0], "FREEZE")) speed *= POWER_UPS.FREEZE.strength;
  return speed;
}

/** Starts a dash; false while it is dead or the dash cools down. */
export function tryDash(entity: MatchEntity): boolean {
  if (entity.dashCd > 0 || !entity.alive) return false;
  entity.dashTimer = MOVEMENT.dashDuration + (entity.isPlayer ? currentDashBonus() : 0);
  entity.dashCd = MOVEMENT.dashCooldown;
  return true;
}

/** Slows the entity; a weaker slow never softens a stronger one. */
export function slowEntity(entity: MatchEntity, seconds: number, factor: number): void {
  entity.slowMul = entity.slowT > 0 ? Math.min(entity.slowMul, factor) : factor;
  entity.slowT = Math.max(entity.slowT, seconds);
}

// ---------------------------------------------------------------- direction

/** Grid mode: stores the turn to take at the next cell, unless it leads straight back. */
export function queueTurn(entity: MatchEntity, turn: Step): void {
  const { dir } = entity;
  const back = turn.x === -dir.x && turn.y === -dir.y;
  if (!back) entity.queued = turn;
}

/** The heading after turning toward a target for `dt`; `fast` is the local player's way of turning. */
export function turnToward(heading: number, target: number, dt: number, fast: boolean): number {
  const { limit, rate } = fast ? PLAYER_TURN : OTHER_TURN;
  const turn = wrapAngle(target - heading) * Math.min(1, dt * rate);
  return heading + Math.max(-limit * dt, Math.min(limit * dt, turn));
}

/** Steers freely toward the vector; none keeps the heading. Switches the entity to free mode. */
export function steerFree(entity: MatchEntity, vector: Point | null): void {
  if (!entity.free) {
    // Past half way it is over a cell that it hasn't entered yet, and would be put back to its cell's middle.
    entity.t = Math.min(entity.t, 0.49);
    const { x, y } = entityPosition(entity);
    entity.free = true;
    entity.px = x;
    entity.py = y;
    entity.heading = Math.atan2(entity.dir.y, entity.dir.x);
  }
  if (!vector || (vector.x === 0 && vector.y === 0)) {
    entity.steerTo = null;
    return;
  }
  const angle = Math.atan2(vector.y, vector.x);
  if (entity.aimFree) {
    entity.heading = angle;
    entity.steerTo = angle;
    entity.dir = mainStep(vector.x, vector.y);
  } else if (entity.stuck || Math.abs(wrapAngle(angle - entity.heading)) <= U_TURN) {
    entity.steerTo = angle;
  }
}

const centroids = new WeakMap<Uint8Array, Point>();

/** Mean of the land's cell centres; the grid's centre without land. */
export function landCentroid(land: Uint8Array): Point {
  const known = centroids.get(land);
  if (known) return known;
  const { w, h } = GRID;
  let count = 0;
  let sumX = 0;
  let sumY = 0;
  for (let y = 0; y < h; y++) {
    for (let x = 0; x < w; x++) {
      if (land[y * w + x] !== 1) continue;
      count++;
      sumX += x + 0.5;
      sumY += y + 0.5;
    }
  }
  const centre = count > 0 ? { x: sumX / count, y: sumY / count } : { x: w / 2, y: h / 2 };
  centroids.set(land, centre);
  return centre;
}

/** Heads for the middle of the land. */
export function faceLandCentroid(state: MatchState, entity: MatchEntity): void {
  const centre = landCentroid(state.world.land);
  const dx = centre.x - entity.px;
  const dy = centre.y - entity.py;
  if (dx * dx + dy * dy < 1) return;
  entity.heading = Math.atan2(dy, dx);
  entity.dir = mainStep(dx, dy);
}

/** Puts the local player into free mode, facing the land; does nothing once it steers freely. */
export function startFreeSteering(state: MatchState): void {
  const player = state.entities[0];
  if (!player?.isPlayer || player.remote || !player.alive || player.free) return;
  steerFree(player, null);
  faceLandCentroid(state, player);
}
