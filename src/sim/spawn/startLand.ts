/** The land that an entity starts a life with. */
import { GRID, MOVEMENT } from "../../core/tuning";
import { RIGHT, START_MIN_CELLS, STEPS } from "../entity";
import { finishSweeps } from "../takeover";
import { setOwner } from "../territory";
import { clearTrail } from "../trail";
import type { MatchEntity, MatchState, Point } from "../types";
import { isLand } from "../world/land";

/** Cells of a full start disc. */
const START_DISC_CELLS = 49;
/** How far from home, in cells, crowded starts may reach for free land. */
const GROW_RADIUS = 12;

/** Frees everything an entity owns; takeovers from it or to it end first. */
export function clearTerritory(state: MatchState, entity: MatchEntity): void {
  finishSweeps(state, ({ from, to }) => from === entity.id || to === entity.id);
  const { owner } = state;
  let cell = owner.indexOf(entity.id);
  while (cell >= 0) {
    setOwner(state, cell, -1);
    cell = owner.indexOf(entity.id, cell + 1);
  }
}

// ---------------------------------------------------------------- the start disc

/** Up to a full disc of connected cells around a point, nearest first. `accepts` judges each cell once. */
function cellsAround(state: MatchState, home: Point, accepts: (cell: number) => boolean): number[] {
  const offered = new Set<number>();
  const edge: { x: number; y: number; square: number }[] = [];
  const offer = (x: number, y: number) => {
    const cell = y * GRID.w + x;
    if (!isLand(state.world.land, x, y) || offered.has(cell)) return;
    offered.add(cell);
    edge.push({ x, y, square: (x - home.x) ** 2 + (y - home.y) ** 2 });
  };
  const cells: number[] = [];
  offer(home.x, home.y);
  while (edge.length > 0 && cells.length < START_DISC_CELLS) {
    let nearest = 0;
    for (let i = 1; i < edge.length; i++) if (edge[i].square < edge[nearest].square) nearest = i;
    const [{ x, y }] = edge.splice(nearest, 1);
    const cell = y * GRID.w + x;
    if (!accepts(cell)) continue;
    cells.push(cell);
    for (const step of STEPS) offer(x + step.x, y + step.y);
  }
  return cells;
}

/** Whether the cell lies where the entity's life began. */
export function isAtHome({ home }: MatchEntity, cell: number): boolean {
  const dx = (cell % GRID.w) - home.x;
  const dy = Math.floor(cell / GRID.w) - home.y;
  return dx * dx + dy * dy <= MOVEMENT.startRadius ** 2;
}

/** The entity that starts a life. A search for a place may know only its team. */
type Starter = Partial<Pick<MatchEntity, "id" | "team">>;

/**
 * The land that an entity would start with at a point: free cells, its own, and those of unprotected entities
 * that have plenty. Where teams start together, also mates' cells, except around the homes of living ones.
 */
function startLand(state: MatchState, home: Point, { id, team }: Starter): number[] {
  const { owner, trailOwner, entities, keepTerritory } = state;
  const lost = new Map<number, number>();
  return cellsAround(state, home, (cell) => {
    if (trailOwner[cell] >= 0) return false;
    const mark = owner[cell];
    if (mark < 0 || mark === id) return true;
    const holder = entities[mark];
    if (keepTerritory && team && holder.team === team) return !holder.alive || !isAtHome(holder, cell);
    const taken = lost.get(mark) ?? 0;
    // A fallen holder counts 0 cells while a takeover still moves its land.
    const hasPlenty = holder.cells === 0 || holder.cells - taken > START_DISC_CELLS;
    if (holder.protect > 0 || !hasPlenty) return false;
    lost.set(mark, taken + 1);
    return true;
  });
}

/** Whether a life can begin at the point with enough land. */
export function offersStartLand(state: MatchState, point: Point, starter: Starter): boolean {
  return startLand(state, point, starter).length >= START_MIN_CELLS;
}

/** Gives the entity its start disc, as far as there is land for it. */
function fillStartTerritory(state: MatchState, entity: MatchEntity): void {
  for (const cell of startLand(state, entity.home, entity)) setOwner(state, cell, entity.id);
}

/** Whether the entity's own land around home is enough to set out from, whatever it holds elsewhere. */
export function hasHomeLand(state: MatchState, { home, id }: MatchEntity): boolean {
  return cellsAround(state, home, (cell) => state.owner[cell] === id).length >= START_MIN_CELLS;
}

/** Widens the start disc over free land, across water too, until the entity has enough or no more is near. */
export function growStartTerritory(state: MatchState, entity: MatchEntity): void {
  const { home, id } = entity;
  for (let r = MOVEMENT.startRadius; r <= GROW_RADIUS && entity.cells < START_MIN_CELLS; r++) {
    for (let y = home.y - r; y <= home.y + r; y++) {
      for (let x = home.x - r; x <= home.x + r; x++) {
        const cell = y * GRID.w + x;
        const inside = (x - home.x) ** 2 + (y - home.y) ** 2 <= r * r;
        if (!inside || !isLand(state.world.land, x, y)) continue;
        if (state.owner[cell] < 0 && state.trailOwner[cell] < 0) setOwner(state, cell, id);
      }
    }
  }
}

/** Makes the point the entity's home and puts it there, ready to set out. */
function moveHome(entity: MatchEntity, { x, y }: Point): void {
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
  fillStartTerritory(state, entity);
}

/** As `placeEntityAt`. Where the start disc is too small, the entity also gets free land nearby, if any. */
export function giveStartLand(state: MatchState, entity: MatchEntity, point: Point): void {
  placeEntityAt(state, entity, point);
  growStartTerritory(state, entity);
}
