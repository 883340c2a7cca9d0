/** What an arrival on a cell does: cut, capture, lay trail, collide, collect. */
import { captureEnclosed } from "./capture";
import { addBurst } from "./effects";
import { eliminateEntity, fallOnOwnTrail } from "./eliminate";
import { entityCell, isOwnCell, sameSide } from "./entity";
import { noteCut } from "./peers/crossings";
import { takeCellPickups } from "./pickups";
import { layTrailCell } from "./trail";
import type { MatchEntity, MatchState, NetHooks } from "./types";

/** What happens when a local entity arrives on its current cell. */
export function enterCell(state: MatchState, entity: MatchEntity): void {
  const cell = entityCell(entity);
  if (state.io) noteVisit(state, entity, cell);
  const cut = cutTrail(state, entity, cell);

  if (isOwnCell(state, cell, entity)) {
    if (entity.trail.length > 0) captureEnclosed(state, entity);
  } else if (entity.trailSet.has(cell)) {
    // In free mode only touching the own line counts, which the move tests.
    if (!entity.free) {
      fallOnOwnTrail(state, entity);
      return;
    }
  } else {
    entity.protect = 0;
    layTrailCell(state, entity, cell);
    if (checkCellCollision(state, entity, cut)) return;
  }
  takeCellPickups(state, entity);
}

/** The peers hear of the visit, and compare its time with those of their own entities. */
function noteVisit(state: MatchState, entity: MatchEntity, cell: number): void {
  const at = state.wallClock();
  entity.visited.push({ cell, at });
  if (!entity.trailSet.has(cell)) state.trailAt[cell] = at;
}

/** Cuts a rival's trail on the cell. Returns the rival if another client decides whether it falls. */
function cutTrail(state: MatchState, entity: MatchEntity, cell: number): MatchEntity | null {
  const mark = state.trailOwner[cell];
  if (mark < 0) return null;
  const rival = state.entities[mark];
  if (sameSide(entity, rival)) return null;
  if (!rival.remote || !state.io) {
    eliminateEntity(state, rival, entity.isPlayer, entity, cell);
    return null;
  }
  reportCut(state, state.io, rival, entity, cell);
  addBurst(state, entity.cx, entity.cy, rival.base, 0.4, 0);
  return rival;
}

function reportCut(
  state: MatchState,
  io: NetHooks,
  victim: MatchEntity,
  cutter: MatchEntity,
  cell: number,
): void {
  noteCut(victim, state.wallClock());
  io.onCut(victim, cutter, cell);
}

/**
 * The entity has just laid trail on its cell: a rival who stands there cuts it. True when one did. If another client
 * controls the entity, that client hears of the cut and decides. `cut` is the rival whom the entity has just cut itself.
 */
export function checkCellCollision(
  state: MatchState,
  entity: MatchEntity,
  cut: MatchEntity | null = null,
): boolean {
  const { cx, cy } = entity;
  for (const rival of state.entities) {
    if (rival.cx !== cx || rival.cy !== cy || !rival.alive || rival.departed) continue;
    if (rival === cut || sameSide(entity, rival)) continue;
    const cell = entityCell(entity);
    if (!entity.remote) {
      eliminateEntity(state, entity, rival.isPlayer, rival, cell);
      return true;
    }
    if (!rival.remote && state.io) {
      reportCut(state, state.io, entity, rival, cell);
      return true;
    }
  }
  return false;
}
