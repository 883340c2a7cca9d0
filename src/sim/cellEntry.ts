/** What an arrival on a cell does: cut, capture, lay trail, collide, collect. */
import { captureEnclosed } from "./capture";
import { addBurst } from "./effects";
import { eliminateEntity } from "./eliminate";
import { entityCell, isOwnCell, sameSide } from "./entity";
import { takeCellPickups } from "./pickups";
import { layTrailCell } from "./trail";
import type { MatchEntity, MatchState } from "./types";

/** What happens when a local entity arrives on its current cell. */
export function enterCell(state: MatchState, entity: MatchEntity): void {
  const cell = entityCell(entity);
  if (state.io) entity.visited.push(cell);
  cutTrail(state, entity, cell);

  if (isOwnCell(state, cell, entity)) {
    if (entity.trail.length > 0) captureEnclosed(state, entity);
  } else if (entity.trailSet.has(cell)) {
    // In free mode only touching the own line counts, which the move tests.
    if (!entity.free) {
      eliminateEntity(state, entity, false, null);
      return;
    }
  } else {
    entity.protect = 0;
    layTrailCell(state, entity, cell);
    if (checkCellCollision(state, entity)) return;
  }
  takeCellPickups(state, entity);
}

/** Cuts a rival's trail on the cell. Whether a rival of another client falls is for that client to decide. */
function cutTrail(state: MatchState, entity: MatchEntity, cell: number): void {
  const mark = state.trailOwner[cell];
  if (mark < 0) return;
  const rival = state.entities[mark];
  if (sameSide(entity, rival)) return;
  if (rival.remote && state.io) {
    state.io.onCut(rival, entity, cell);
    addBurst(state, entity.cx, entity.cy, rival.base, 0.4, 0);
  } else {
    eliminateEntity(state, rival, entity.isPlayer, entity, cell);
  }
}

/**
 * The entity has just laid trail on its cell: a rival who stands there cuts it. True when one did. If another client
 * controls the entity, that client hears of the cut and decides.
 */
export function checkCellCollision(state: MatchState, entity: MatchEntity): boolean {
  const { cx, cy } = entity;
  for (const rival of state.entities) {
    if (rival.cx !== cx || rival.cy !== cy || !rival.alive || rival.departed) continue;
    if (sameSide(entity, rival)) continue;
    const cell = entityCell(entity);
    if (!entity.remote) {
      eliminateEntity(state, entity, rival.isPlayer, rival, cell);
      return true;
    }
    if (!rival.remote && state.io) {
      state.io.onCut(entity, rival, cell);
      return true;
    }
  }
  return false;
}
