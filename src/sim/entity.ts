/** Whoever plays: how an entity is made, where it is, how it feels and who is on whose side. */
import { hexToRgb, rgbDistance } from "../core/color";
import { clamp01 } from "../core/numbers";
import { GRID, MOVEMENT, type PowerUpKind } from "../core/tuning";
import type { EntityLook, MatchEntity, MatchState, Mood, Personality, Point, Step } from "./types";

/** Entity ids run from 0 to one below this: the grids hold them in signed bytes. */
export const MAX_ENTITIES = 127;
/** Cells that everyone should hold after spawning. */
export const START_MIN_CELLS = 12;

// ---------------------------------------------------------------- unit steps

export const RIGHT: Step = Object.freeze({ x: 1, y: 0 });
export const LEFT: Step = Object.freeze({ x: -1, y: 0 });
export const DOWN: Step = Object.freeze({ x: 0, y: 1 });
export const UP: Step = Object.freeze({ x: 0, y: -1 });

/** In the order in which every search looks around. */
export const STEPS: readonly Step[] = [RIGHT, LEFT, DOWN, UP];

/** The shared record of a unit step; null for any other vector. */
export function unitStep(dx: number, dy: number): Step | null {
  return STEPS.find((step) => step.x === dx && step.y === dy) ?? null;
}

/** The unit step along the longer axis of a vector. */
export function mainStep(dx: number, dy: number): Step {
  if (Math.abs(dx) >= Math.abs(dy)) return dx >= 0 ? RIGHT : LEFT;
  return dy >= 0 ? DOWN : UP;
}

/** Whether one step turns off the other's line, so that it neither goes on nor back. */
function isCorner(a: Step, b: Step): boolean {
  return a.x * b.x + a.y * b.y === 0;
}

// ---------------------------------------------------------------- making one

interface EntitySetup {
  id: number;
  /** Home cell, where it stands. */
  home: Point;
  look: EntityLook;
  isPlayer?: boolean;
  uid?: string;
  remote?: boolean;
  /** Cells per second. */
  speed?: number;
  personality?: Personality;
  mistake?: number;
  iq?: number;
  /** Match time now. */
  lastSeen?: number;
}

export function createEntity(setup: EntitySetup): MatchEntity {
  const { look, home } = setup;
  return {
    id: setup.id,
    isPlayer: setup.isPlayer ?? false,
    name: look.name,
    base: look.base,
    light: look.light,
    hat: look.hat,
    shirt: look.shirt ?? "",
    glasses: look.glasses ?? "",
    species: look.species,
    team: look.team,
    cx: home.x,
    cy: home.y,
    t: 0,
    dir: RIGHT,
    queued: null,
    speed: setup.speed ?? MOVEMENT.speed,
    free: false,
    px: home.x + 0.5,
    py: home.y + 0.5,
    heading: 0,
    steerTo: null,
    stuck: false,
    stuckAt: { x: Infinity, y: Infinity },
    aside: false,
    aimFree: false,
    trail: [],
    trailSet: new Set(),
    trailPts: [],
    recentTrail: [],
    recentTrailAt: 0,
    home: { x: home.x, y: home.y },
    cells: 0,
    personality: setup.personality ?? "EXPLORER",
    mistake: setup.mistake ?? 0,
    iq: setup.iq,
    nextPanicAt: 0,
    alive: true,
    lifeStatus: "ALIVE",
    deathT: 0,
    eliminatedAt: 0,
    killedBy: undefined,
    mood: "HAPPY",
    moodT: 0,
    lean: 0,
    face: 0,
    protect: 0,
    savedFrom: -1,
    savedUntil: -Infinity,
    slowT: 0,
    slowMul: 1,
    dashTimer: 0,
    dashCd: 0,
    boosts: {},
    marker: 0,
    aonLeader: false,
    uid: setup.uid ?? "",
    remote: setup.remote ?? false,
    departed: false,
    pending: [],
    visited: [],
    lastSeen: setup.lastSeen ?? 0,
    kos: 0,
    boxes: 0,
    ioPast: [],
    lastDir: undefined,
    prevDir: undefined,
    turnCx: -1,
    turnCy: -1,
    reportedCells: undefined,
    shownX: NaN,
    shownY: NaN,
    posBuf: [],
    playT: NaN,
    playLag: 0.1,
    remoteRate: 1,
    cutAt: -Infinity,
  };
}

/** Distance in RGB below which two body colours look alike. */
const TWIN_GAP = 34;

/** Look-alikes are drawn over different markers. */
export function markColorTwins(entities: readonly MatchEntity[]): void {
  const colors = entities.map(({ base }) => hexToRgb(base));
  entities.forEach((entity, index) => {
    const twins = entities.slice(0, index).filter((_, i) => rgbDistance(colors[i], colors[index]) < TWIN_GAP);
    const free = [1, 2, 3].find((marker) => twins.every((twin) => twin.marker !== marker));
    entity.marker = twins.length === 0 ? 0 : (free ?? 1);
  });
}

// ---------------------------------------------------------------- how it is

export function hasBoost(entity: MatchEntity, kind: PowerUpKind): boolean {
  return (entity.boosts[kind] ?? 0) > 0;
}

/** Planning quality, 0..1. */
export function entityIq(entity: MatchEntity): number {
  return clamp01(entity.iq ?? 0.35);
}

export function hasStartTerritory(entity: MatchEntity): boolean {
  return entity.cells >= START_MIN_CELLS;
}

/** Whether nobody can cut its trail now. */
export function isUncuttable(entity: MatchEntity): boolean {
  return entity.trail.length === 0 || entity.protect > 0;
}

export function setMood(entity: MatchEntity, mood: Mood, seconds = 1.2): void {
  if (entity.lifeStatus === "ELIMINATED" && mood !== "DEFEATED") return;
  entity.mood = mood;
  entity.moodT = seconds;
}

/** Seconds that also pass while an online page is hidden and its match time stands still. */
export function ruleClock({ io, time, wallClock }: MatchState): number {
  return io ? wallClock() : time;
}

/** Counts the living anew, and with them the tension. */
export function updateAliveCount(state: MatchState): void {
  const total = state.entities.length;
  let alive = 0;
  for (const entity of state.entities) if (entity.alive) alive++;
  state.aliveCount = alive;
  state.tension = total <= 1 ? 1 : Math.min(1, (total - alive) / (total - 1));
}

/** The present entity with this network id; null for an unknown, empty or missing one. */
export function entityByUid(state: MatchState, uid: string | null | undefined): MatchEntity | null {
  if (!uid) return null;
  return state.entities.find((entity) => entity.uid === uid && !entity.departed) ?? null;
}

// ---------------------------------------------------------------- where it is

/** Index of the cell it stands on. */
export function entityCell(entity: MatchEntity): number {
  return entity.cy * GRID.w + entity.cx;
}

/** The middle of a cell. */
export function cellCentre(cell: number): Point {
  return { x: (cell % GRID.w) + 0.5, y: Math.floor(cell / GRID.w) + 0.5 };
}

/** Its logical position. */
export function entityPosition(entity: MatchEntity): Point {
  const { cx, cy, dir, t, px, py } = entity;
  if (entity.free && Math.floor(px) === cx && Math.floor(py) === cy) return { x: px, y: py };
  return { x: cx + 0.5 + dir.x * t, y: cy + 0.5 + dir.y * t };
}

/** Radius in which a grid-mode bot's corners are rounded. */
const CORNER = 0.4;

/** The point at `u` on the rounded corner at (x, y) between two directions. */
function cornerPoint(x: number, y: number, from: Step, to: Step, u: number): Point {
  const before = CORNER * (1 - u) * (1 - u);
  const after = CORNER * u * u;
  return { x: x - before * from.x + after * to.x, y: y - before * from.y + after * to.y };
}

/** The position at which it is drawn. */
export function shownPosition(entity: MatchEntity): Point {
  const { cx, cy, dir, t, queued, prevDir } = entity;
  if (entity.remote && entity.alive && !Number.isNaN(entity.shownX)) {
    return { x: entity.shownX, y: entity.shownY };
  }
  if (entity.alive && !entity.remote && !entity.free && !entity.isPlayer) {
    const justTurned = prevDir && entity.turnCx === cx && entity.turnCy === cy && isCorner(prevDir, dir);
    if (justTurned && t < CORNER) {
      return cornerPoint(cx + 0.5, cy + 0.5, prevDir, dir, 0.5 + t / (2 * CORNER));
    }
    if (queued && t > 1 - CORNER && isCorner(queued, dir)) {
      const u = (t - (1 - CORNER)) / (2 * CORNER);
      return cornerPoint(cx + 0.5 + dir.x, cy + 0.5 + dir.y, dir, queued, u);
    }
  }
  return entityPosition(entity);
}

/** Remembers a grid-mode bot's last turn, so that its corner can be rounded. */
export function noteTurn(entity: MatchEntity): void {
  const { dir, lastDir } = entity;
  if (lastDir && (lastDir.x !== dir.x || lastDir.y !== dir.y)) {
    entity.prevDir = lastDir;
    entity.turnCx = entity.cx;
    entity.turnCy = entity.cy;
  }
  entity.lastDir = dir;
}

// ---------------------------------------------------------------- sides

export function sameSide(entity: MatchEntity, other: MatchEntity): boolean {
  return entity === other || (!!entity.team && entity.team === other.team);
}

function isSideMark(state: MatchState, mark: number, entity: MatchEntity): boolean {
  if (mark === entity.id) return true;
  return mark >= 0 && !!entity.team && state.entities[mark]?.team === entity.team;
}

/** Whether the cell belongs to the entity or its team. */
export function isOwnCell(state: MatchState, cell: number, entity: MatchEntity): boolean {
  return isSideMark(state, state.owner[cell], entity);
}

/** Whether the cell carries the open trail of the entity or its team. */
export function isTeamTrail(state: MatchState, cell: number, entity: MatchEntity): boolean {
  return isSideMark(state, state.trailOwner[cell], entity);
}

/**
 * For loops over many cells: sets `table[mark & 255]` to 1 for the marks of the entity's side and to 0 for all
 * others, -1 included. Teams may change between two frames, so fill it anew each time. The table has 256 entries.
 */
export function fillSideTable(state: MatchState, entity: MatchEntity, table: Uint8Array): void {
  table.fill(0);
  for (const other of state.entities) if (sameSide(entity, other)) table[other.id] = 1;
}
