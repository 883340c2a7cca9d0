/** How entities get from cell to cell: along the grid, or freely with a heading. */
import { isBlockedCell } from "./bots/botSearch";
import { gridWallTurn } from "./bots/bots";
import { enterCell } from "./cellEntry";
import { fallOnOwnTrail } from "./eliminate";
import { mainStep } from "./entity";
import { entitySpeed, faceLandCentroid, turnToward } from "./steering";
import { appendTrailPoint } from "./trail";
import type { MatchEntity, MatchState, Step } from "./types";
import { isLand } from "./world/land";
import { type LandField, landField, slideOnShore } from "./world/shore";

/** Most cells that one move, or one part of a free move, can enter. */
const MAX_CELLS = 8;
/** Longest part of a free move, in cells. */
const SUB_STEP = 0.25;
/** How far inside a cell an entity is put when it meets the cell's edge. */
const EDGE = 1e-6;
/** A free-mode entity hits its own trail line closer than this; the newest points don't count. */
const HIT_RADIUS = 0.25;
export const HIT_EXEMPT_POINTS = 10;
/**
 * Cells in which the own line can't be hit around its first point, where whoever comes home closes the loop, and around
 * the place where the player was stuck last: there is no room to turn beside the line.
 */
const FREE_RADIUS = 2;
/** The shore has turned a move aside when less than this share of it leads ahead. */
const AHEAD = 0.9;

/** Moves the entity onto a cell; false when it fell there or was put elsewhere. */
function arrive(state: MatchState, entity: MatchEntity, x: number, y: number): boolean {
  entity.cx = x;
  entity.cy = y;
  enterCell(state, entity);
  return entity.alive && entity.cx === x && entity.cy === y;
}

// ---------------------------------------------------------------- along the grid

function isOpen(state: MatchState, { cx, cy }: MatchEntity, step: Step): boolean {
  return isLand(state.world.land, cx + step.x, cy + step.y);
}

/** Takes the queued turn if land lies that way. */
function takeQueuedTurn(state: MatchState, entity: MatchEntity): boolean {
  const { queued } = entity;
  if (!queued || !isOpen(state, entity, queued)) return false;
  entity.dir = queued;
  entity.queued = null;
  return true;
}

/** One move of a grid-mode entity. */
export function moveOnGrid(state: MatchState, entity: MatchEntity, dt: number): void {
  let budget = entitySpeed(state, entity) * dt;
  for (let round = 0; round < MAX_CELLS && budget > 0; round++) {
    const ahead = entity.dir;
    if (!entity.isPlayer && isBlockedCell(state, entity, entity.cx + ahead.x, entity.cy + ahead.y, null)) {
      const turn = gridWallTurn(state, entity);
      if (turn) {
        entity.dir = turn;
        entity.queued = null;
      }
    }
    if (!isOpen(state, entity, entity.dir)) {
      if (takeQueuedTurn(state, entity)) continue;
      entity.t = 0;
      return;
    }
    const rest = 1 - entity.t;
    if (budget < rest) {
      entity.t += budget;
      return;
    }
    budget -= rest;
    entity.t = 0;
    if (!arrive(state, entity, entity.cx + entity.dir.x, entity.cy + entity.dir.y)) return;
    takeQueuedTurn(state, entity);
  }
}

// ---------------------------------------------------------------- freely

function standsInCell({ px, py, cx, cy }: MatchEntity): boolean {
  return Math.floor(px) === cx && Math.floor(py) === cy;
}

/** One move of a free-mode entity. */
export function moveFree(state: MatchState, entity: MatchEntity, dt: number): void {
  if (!standsInCell(entity)) startFromCell(state, entity);
  if (entity.steerTo !== null) {
    entity.heading = turnToward(entity.heading, entity.steerTo, dt, entity.isPlayer);
  }

  const { px: x0, py: y0, heading } = entity;
  const distance = entitySpeed(state, entity) * dt;
  const parts = Math.max(1, Math.ceil(distance / SUB_STEP));
  const dx = (Math.cos(heading) * distance) / parts;
  const dy = (Math.sin(heading) * distance) / parts;
  const field = landField(state.world.land);
  for (let part = 0; part < parts; part++) {
    if (!movePart(state, entity, field, dx, dy)) return;
  }

  appendTrailPoint(entity, x0, y0);
  const covered = (entity.px - x0) ** 2 + (entity.py - y0) ** 2;
  entity.stuck = covered < (0.3 * distance) ** 2;
  if (entity.stuck && entity.isPlayer) {
    entity.stuckAt.x = entity.px;
    entity.stuckAt.y = entity.py;
  }
  entity.aside = isTurnedAside(entity.px - x0, entity.py - y0, dx * parts, dy * parts);
  entity.dir = mainStep(Math.cos(heading), Math.sin(heading));
  entity.t = 0;
  entity.queued = null;
}

/** An entity that was put onto another cell sets out from there. */
function startFromCell(state: MatchState, entity: MatchEntity): void {
  entity.px = entity.cx + 0.5;
  entity.py = entity.cy + 0.5;
  entity.heading = Math.atan2(entity.dir.y, entity.dir.x);
  if (!entity.isPlayer) return;
  if (entity.steerTo !== null) entity.heading = entity.steerTo;
  else faceLandCentroid(state, entity);
}

/** One part of a free move, along the shore where it would leave the land; false when it ended the move. */
function movePart(state: MatchState, entity: MatchEntity, field: LandField, dx: number, dy: number): boolean {
  const { px, py, isPlayer } = entity;
  const [vx, vy] = slideOnShore(field, px, py, dx, dy);
  // Nobody steers along a shore on purpose, so its push leads no player onto the own line.
  if (isPlayer && isTurnedAside(vx, vy, dx, dy) && isOnOwnLine(entity, px + vx, py + vy)) return true;
  if (!advanceThroughCells(state, entity, vx, vy)) return false;
  if (isOnOwnLine(entity, entity.px, entity.py)) fallOnOwnTrail(state, entity);
  return entity.alive && standsInCell(entity);
}

/** Whether a move that was meant to be (dx, dy) has lost much of its way ahead. */
function isTurnedAside(vx: number, vy: number, dx: number, dy: number): boolean {
  return vx * dx + vy * dy < AHEAD * (dx * dx + dy * dy);
}

/**
 * Moves by a vector, entering every land cell on the way; at water the rest of the move slides along the cell's
 * edge. False when the entity fell or was put elsewhere.
 */
function advanceThroughCells(state: MatchState, entity: MatchEntity, vx: number, vy: number): boolean {
  const { land } = state.world;
  for (let round = 0; round < MAX_CELLS && (vx !== 0 || vy !== 0); round++) {
    const { cx, cy, px, py } = entity;
    if (Math.floor(px + vx) === cx && Math.floor(py + vy) === cy) {
      entity.px += vx;
      entity.py += vy;
      return true;
    }
    // Shares of the vector that reach the cell's edges.
    const tx = vx === 0 ? Infinity : ((vx > 0 ? cx + 1 : cx) - px) / vx;
    const ty = vy === 0 ? Infinity : ((vy > 0 ? cy + 1 : cy) - py) / vy;
    const share = Math.max(0, Math.min(1, tx, ty));
    entity.px += share * vx;
    entity.py += share * vy;
    // Taken before the vector shrinks: nothing is left of one that ends exactly on the edge.
    const side = (tx <= ty ? vx : vy) > 0 ? 1 : -1;
    vx *= 1 - share;
    vy *= 1 - share;
    if (tx <= ty) {
      const open = isLand(land, cx + side, cy);
      entity.px = (side > 0 ? cx + 1 : cx) + (open ? side : -side) * EDGE;
      if (!open) vx = 0;
      else if (!arrive(state, entity, cx + side, cy)) return false;
    } else {
      const open = isLand(land, cx, cy + side);
      entity.py = (side > 0 ? cy + 1 : cy) + (open ? side : -side) * EDGE;
      if (!open) vy = 0;
      else if (!arrive(state, entity, cx, cy + side)) return false;
    }
  }
  return true;
}

/** Whether a place is on a free-mode entity's own trail line. */
function isOnOwnLine({ trail, trailPts, stuckAt }: MatchEntity, px: number, py: number): boolean {
  if (trail.length === 0) return false;
  const end = trailPts.length - 2 * HIT_EXEMPT_POINTS;
  for (let i = 0; i < end; i += 2) {
    const x = trailPts[i];
    const y = trailPts[i + 1];
    if (!isNear(x, y, px, py, HIT_RADIUS)) continue;
    if (isNear(x, y, trailPts[0], trailPts[1], FREE_RADIUS)) continue;
    if (!isNear(x, y, stuckAt.x, stuckAt.y, FREE_RADIUS)) return true;
  }
  return false;
}

function isNear(x0: number, y0: number, x1: number, y1: number, radius: number): boolean {
  const dx = x0 - x1;
  const dy = y0 - y1;
  return dx * dx + dy * dy < radius * radius;
}
