/** The open trail: its cells, their marks in `trailOwner`, and the line that the renderers draw. */
import { GRID } from "../core/tuning";
import { cellCentre, isOwnCell, isTeamTrail, shownPosition } from "./entity";
import type { MatchEntity, MatchState } from "./types";

/** Least distance between two points of the drawn trail. */
const POINT_GAP = 0.15;
/** Most numbers in a drawn trail, two a point. */
const MAX_TRAIL_NUMBERS = 12000;

// ---------------------------------------------------------------- cells

/**
 * Appends a cell to the open trail. A team mate's mark on it always stays; a rival's gives way only to an entity
 * that walks here itself, not to news about a remote one.
 */
export function layTrailCell(state: MatchState, entity: MatchEntity, cell: number): void {
  entity.trail.push(cell);
  entity.trailSet.add(cell);
  const { trailOwner } = state;
  if (trailOwner[cell] < 0 || (!entity.remote && !isTeamTrail(state, cell, entity))) {
    trailOwner[cell] = entity.id;
  }
}

function unmark(state: MatchState, entity: MatchEntity, cell: number): void {
  if (state.trailOwner[cell] === entity.id) state.trailOwner[cell] = -1;
}

/** Removes the open trail and its line. */
export function clearTrail(state: MatchState, entity: MatchEntity): void {
  const { trail } = entity;
  if (trail.length > 0 && !entity.remote) {
    entity.recentTrail = trail.slice();
    entity.recentTrailAt = state.time;
  }
  for (const cell of trail) unmark(state, entity, cell);
  trail.length = 0;
  entity.trailSet.clear();
  entity.trailPts.length = 0;
  entity.cutAt = -Infinity;
}

function dropOldestCells(state: MatchState, entity: MatchEntity, count: number): void {
  for (const cell of entity.trail.splice(0, count)) {
    unmark(state, entity, cell);
    entity.trailSet.delete(cell);
  }
  if (entity.trail.length === 0) entity.trailPts.length = 0;
}

/** Cuts the trail from its start through the cell; false when the cell isn't on it. */
export function trimTrailThrough(state: MatchState, entity: MatchEntity, cell: number): boolean {
  const index = entity.trail.lastIndexOf(cell);
  if (index < 0) return false;
  dropOldestCells(state, entity, index + 1);
  entity.trailPts.splice(0, cutPoint(entity.trailPts, cell));
  return true;
}

/** Where the line leaves a cell: its last point inside, else the nearest one. The result indexes the point's x. */
function cutPoint(points: readonly number[], cell: number): number {
  const x = cell % GRID.w;
  const y = Math.floor(cell / GRID.w);
  let nearest = 0;
  let least = Infinity;
  for (let i = points.length - 2; i >= 0; i -= 2) {
    if (Math.floor(points[i]) === x && Math.floor(points[i + 1]) === y) return i;
    const dx = points[i] - x - 0.5;
    const dy = points[i + 1] - y - 0.5;
    const distance = dx * dx + dy * dy;
    if (distance <= least) {
      least = distance;
      nearest = i;
    }
  }
  return nearest;
}

/** Drops the part of the trail that leads up to its last cell on own or team land. */
export function trimTrailToLand(state: MatchState, entity: MatchEntity): void {
  const index = entity.trail.findLastIndex((cell) => isOwnCell(state, cell, entity));
  if (index < 0) return;
  dropOldestCells(state, entity, index + 1);
  const points = entity.trailPts;
  for (let i = points.length - 2; i >= 0; i -= 2) {
    const cell = Math.floor(points[i + 1]) * GRID.w + Math.floor(points[i]);
    if (isOwnCell(state, cell, entity)) {
      points.splice(0, i);
      return;
    }
  }
}

// ---------------------------------------------------------------- the drawn line

function addPoint(points: number[], x: number, y: number): void {
  if (points.length < MAX_TRAIL_NUMBERS) points.push(x, y);
}

/** A line that begins late starts with the trail's cells; the newest one holds the entity itself. */
function addCellCentres({ trail, trailPts }: MatchEntity): void {
  for (let i = 0; i < trail.length - 1; i++) {
    const { x, y } = cellCentre(trail[i]);
    addPoint(trailPts, x, y);
  }
}

function extendLine(points: number[], x: number, y: number): void {
  const dx = x - points[points.length - 2];
  const dy = y - points[points.length - 1];
  if (points.length === 0 || dx * dx + dy * dy >= POINT_GAP * POINT_GAP) addPoint(points, x, y);
}

/** Extends the line of a free-mode entity, whose last move began at (x0, y0). */
export function appendTrailPoint(entity: MatchEntity, x0: number, y0: number): void {
  const { trail, trailPts } = entity;
  if (trail.length === 0) {
    trailPts.length = 0;
    return;
  }
  if (trailPts.length === 0) {
    addCellCentres(entity);
    addPoint(trailPts, x0, y0);
  }
  extendLine(trailPts, entity.px, entity.py);
}

/** Extends the line of a grid-mode or remote entity to where it is drawn. */
export function appendShownTrailPoint(entity: MatchEntity): void {
  const { trail, trailPts } = entity;
  if (trail.length === 0) {
    trailPts.length = 0;
    return;
  }
  if (trailPts.length === 0) addCellCentres(entity);
  const { x, y } = shownPosition(entity);
  extendLine(trailPts, x, y);
}
