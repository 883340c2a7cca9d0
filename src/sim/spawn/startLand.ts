/** The land that an entity starts a life with. */
import { GRID, MOVEMENT } from "../../core/tuning";
import { isOwnCell, RIGHT, START_MIN_CELLS } from "../entity";
import { advanceSweeps } from "../takeover";
import { paintStartDisc, setOwner } from "../territory";
import { clearTrail } from "../trail";
import type { MatchEntity, MatchState, Point } from "../types";
import { isLand } from "../world/land";

/** Cells of a full start disc. */
const START_DISC_CELLS = 49;
/** How far from home, in cells, crowded starts may reach for free land. */
const GROW_RADIUS = 12;
/** Half the side of the square around home in which a start disc is topped up. */
const FILL_REACH = 16;

/** Frees everything an entity owns; running takeovers end first. */
export function clearTerritory(state: MatchState, entity: MatchEntity): void {
  if (state.aonSweeps.length > 0) advanceSweeps(state, true);
  const { owner } = state;
  let cell = owner.indexOf(entity.id);
  while (cell >= 0) {
    setOwner(state, cell, -1);
    cell = owner.indexOf(entity.id, cell + 1);
  }
}

/** Land without any trail within a radius of a point. */
function openLandWithin(state: MatchState, { x: cx, y: cy }: Point, radius: number): number[] {
  const cells: number[] = [];
  for (let y = cy - radius; y <= cy + radius; y++) {
    for (let x = cx - radius; x <= cx + radius; x++) {
      const cell = y * GRID.w + x;
      const inside = (x - cx) ** 2 + (y - cy) ** 2 <= radius * radius;
      if (inside && isLand(state.world.land, x, y) && state.trailOwner[cell] < 0) cells.push(cell);
    }
  }
  return cells;
}

/** Makes the free land and the mates' land around home the entity's. */
export function claimTeamDisc(state: MatchState, entity: MatchEntity): void {
  for (const cell of openLandWithin(state, entity.home, MOVEMENT.startRadius)) {
    if (state.owner[cell] < 0 || isOwnCell(state, cell, entity)) setOwner(state, cell, entity.id);
  }
}

/** Widens the start disc until the entity has enough land or no more is near. */
export function growStartTerritory(state: MatchState, entity: MatchEntity): void {
  for (let r = MOVEMENT.startRadius; r <= GROW_RADIUS && entity.cells < START_MIN_CELLS; r++) {
    for (const cell of openLandWithin(state, entity.home, r)) {
      if (state.owner[cell] < 0) setOwner(state, cell, entity.id);
    }
  }
}

/** Whether a new start may take the cell: free land, or land of somebody who has plenty and no protection. */
function isUpForGrabs(state: MatchState, entity: MatchEntity, cell: number): boolean {
  if (state.trailOwner[cell] >= 0) return false;
  const mark = state.owner[cell];
  if (mark < 0) return true;
  const { protect, cells } = state.entities[mark];
  return mark !== entity.id && protect <= 0 && cells > START_DISC_CELLS;
}

/** Tops the start land up to a full disc, nearest cells first. */
function fillStartTerritory(state: MatchState, entity: MatchEntity): void {
  const { home } = entity;
  const { land } = state.world;
  const considered = new Set<number>();
  const candidates: { x: number; y: number; distance: number }[] = [];
  const consider = (x: number, y: number) => {
    const cell = y * GRID.w + x;
    if (!isLand(land, x, y) || considered.has(cell)) return;
    considered.add(cell);
    if (!isUpForGrabs(state, entity, cell)) return;
    candidates.push({ x, y, distance: (x - home.x) ** 2 + (y - home.y) ** 2 });
  };
  const considerAround = (x: number, y: number) => {
    consider(x + 1, y);
    consider(x - 1, y);
    consider(x, y + 1);
    consider(x, y - 1);
  };

  for (let y = home.y - FILL_REACH; y <= home.y + FILL_REACH; y++) {
    for (let x = home.x - FILL_REACH; x <= home.x + FILL_REACH; x++) {
      if (isLand(land, x, y) && state.owner[y * GRID.w + x] === entity.id) considerAround(x, y);
    }
  }
  if (entity.cells === 0) consider(home.x, home.y);

  while (entity.cells < START_DISC_CELLS && candidates.length > 0) {
    let nearest = 0;
    for (let i = 1; i < candidates.length; i++) {
      if (candidates[i].distance < candidates[nearest].distance) nearest = i;
    }
    const [{ x, y }] = candidates.splice(nearest, 1);
    const cell = y * GRID.w + x;
    // Its holder may have come down to a start disc meanwhile.
    if (!isUpForGrabs(state, entity, cell)) continue;
    setOwner(state, cell, entity.id);
    considerAround(x, y);
  }
}

/** Makes the point the entity's home and puts it there, ready to set out. */
export function moveHome(entity: MatchEntity, { x, y }: Point): void {
  entity.home = { x, y };
  entity.cx = x;
  entity.cy = y;
  entity.t = 0;
  entity.dir = RIGHT;
  entity.queued = null;
  entity.pending.length = 0;
}

/** Moves the entity and its home to a point, with a fresh start disc. */
export function placeEntityAt(state: MatchState, entity: MatchEntity, point: Point): void {
  clearTrail(state, entity);
  if (!state.keepTerritory) clearTerritory(state, entity);
  moveHome(entity, point);
  paintStartDisc(state, entity);
  if (!state.keepTerritory && entity.cells < START_DISC_CELLS) fillStartTerritory(state, entity);
}

/** Puts the entity at a point with enough land to set out from, however crowded it is there. */
export function giveStartLand(state: MatchState, entity: MatchEntity, point: Point): void {
  placeEntityAt(state, entity, point);
  growStartTerritory(state, entity);
}
