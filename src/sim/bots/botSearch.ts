/** Bounded looks ahead for bots. They change nothing. */
import { GRID } from "../../core/tuning";
import { entityCell, entityPosition, isOwnCell, sameSide } from "../entity";
import { entitySpeed, turnToward } from "../steering";
import type { MatchEntity, MatchState, Point, Step } from "../types";
import { isLand } from "../world/land";

/** Cells of a dry run; the first -1, if there is one, ends the list. */
type CellList = ArrayLike<number>;

const NO_CELLS: CellList = [];

// ---------------------------------------------------------------- ways home

/** For each cell, the number of the last search that visited it. */
let seen = new Uint32Array(0);
let queue = new Int32Array(0);
let search = 0;
/** From a cell to its neighbours: right, left, down, up. */
const around = [1, -1, 0, 0];

/** Most cells that the search for the nearest home cell looks around from. */
const HOME_LIMIT = 2500;

/**
 * Searches over land from (x, y) in all directions, around the bot's trail and the given cells, for the bot's
 * own land. Returns the first cell found, or -1 after looking around from `limit` cells.
 */
function findOwnLand(
  state: MatchState,
  bot: MatchEntity,
  x: number,
  y: number,
  cells: CellList,
  limit: number,
): number {
  const { w, h } = GRID;
  const { trailOwner } = state;
  const { land } = state.world;
  const { id } = bot;
  if (seen.length < w * h) {
    seen = new Uint32Array(w * h);
    queue = new Int32Array(w * h);
  }
  search++;
  around[2] = w;
  around[3] = -w;
  for (let i = 0; cells[i] >= 0; i++) seen[cells[i]] = search;
  let count = 0;
  queue[count++] = y * w + x;
  seen[queue[0]] = search;
  for (let done = 0; done < count && done < limit; done++) {
    const from = queue[done];
    const column = from % w;
    for (const step of around) {
      const cell = from + step;
      if (seen[cell] === search || land[cell] !== 1 || trailOwner[cell] === id) continue;
      // The rows don't join at the grid's edges.
      if ((step === 1 && column === w - 1) || (step === -1 && column === 0)) continue;
      if (isOwnCell(state, cell, bot)) return cell;
      seen[cell] = search;
      queue[count++] = cell;
    }
  }
  return -1;
}

/** Whether a way leads from (x, y) to the bot's land without touching its trail or the given cells. */
export function canReachHome(
  state: MatchState,
  bot: MatchEntity,
  x: number,
  y: number,
  cells: CellList,
  limit = 700,
): boolean {
  return isOwnCell(state, y * GRID.w + x, bot) || findOwnLand(state, bot, x, y, cells, limit) >= 0;
}

/** The nearest cell of the bot's land on foot, else its home. */
export function nearestHomeCell(state: MatchState, bot: MatchEntity): Point {
  const cell = findOwnLand(state, bot, bot.cx, bot.cy, NO_CELLS, HOME_LIMIT);
  return cell < 0 ? bot.home : cellPoint(cell);
}

// ---------------------------------------------------------------- trails

function cellPoint(cell: number): Point {
  return { x: cell % GRID.w, y: Math.floor(cell / GRID.w) };
}

/** Steps along the grid from an entity to a cell, whatever lies between. */
function walkTo(entity: MatchEntity, cell: number): number {
  return Math.abs((cell % GRID.w) - entity.cx) + Math.abs(Math.floor(cell / GRID.w) - entity.cy);
}

/** Rivals farther away than this along an axis threaten no trail. */
const THREAT_REACH = 40;

/** Whether a rival could reach the bot's trail before the bot is home. */
export function trailThreatened(state: MatchState, bot: MatchEntity): boolean {
  const { trail } = bot;
  const home = nearestHomeCell(state, bot);
  const wayHome = Math.abs(home.x - bot.cx) + Math.abs(home.y - bot.cy);
  return state.entities.some((rival) => {
    if (!rival.alive || rival.departed || sameSide(bot, rival)) return false;
    if (Math.abs(rival.cx - bot.cx) > THREAT_REACH || Math.abs(rival.cy - bot.cy) > THREAT_REACH)
      return false;
    for (let i = 0; i < trail.length; i += 2) if (walkTo(rival, trail[i]) < wayHome + 2) return true;
    return false;
  });
}

/** The prey's trail cell nearest to the hunter. */
export function nearestTrailCell(prey: MatchEntity, hunter: MatchEntity): Point {
  let nearest = entityCell(prey);
  let least = Infinity;
  for (const cell of prey.trail) {
    const distance = walkTo(hunter, cell);
    if (distance >= least) continue;
    least = distance;
    nearest = cell;
  }
  return cellPoint(nearest);
}

// ---------------------------------------------------------------- dry runs of free steering

const PROBE_STEP = 1 / 30;
/** Longest dry run in steps. A step never leads past a neighbouring cell. */
const PROBE_STEPS = 48;

/** Positions after each step of a run that starts at (0, 0) with heading 0: x, y, ... in step lengths. */
export type TurnPath = Float64Array;

export function emptyPath(): TurnPath {
  return new Float64Array(2 * PROBE_STEPS);
}

/** Fills in the path of a turn by an angle. A stuck bot turns on the spot and then goes straight. */
export function layPath(path: TurnPath, turn: number, stuck: boolean): TurnPath {
  let heading = stuck ? turn : 0;
  let x = 0;
  let y = 0;
  for (let i = 0; i < path.length; i += 2) {
    heading = turnToward(heading, turn, PROBE_STEP, false);
    x += Math.cos(heading);
    y += Math.sin(heading);
    path[i] = x;
    path[i + 1] = y;
  }
  return path;
}

/** A dry run of free steering. */
export interface RayProbe extends Point {
  /** Cell of the last position. */
  cx: number;
  cy: number;
  /** Seconds simulated. */
  t: number;
  /** Would touch its own trail. */
  hit: boolean;
  /** Would leave the land. */
  blocked: boolean;
  /** Cells entered that aren't own land, in order; -1 ends them. */
  extra: Int32Array;
}

export function emptyProbe(): RayProbe {
  const extra = new Int32Array(PROBE_STEPS + 1);
  return { x: 0, y: 0, cx: 0, cy: 0, t: 0, hit: false, blocked: false, extra };
}

/** Whether the bot's trail lies on (x, y). The cells where it stands and has just been don't count. */
function hitsTrail(state: MatchState, bot: MatchEntity, x: number, y: number): boolean {
  const cell = y * GRID.w + x;
  return state.trailOwner[cell] === bot.id && cell !== entityCell(bot) && cell !== bot.trail.at(-1);
}

/** Start of a bot's dry runs. */
export interface RunStart extends Point {
  /** One step along the bot's heading, in cells. */
  dx: number;
  dy: number;
}

export function runStart(state: MatchState, bot: MatchEntity): RunStart {
  const { x, y } = entityPosition(bot);
  const length = entitySpeed(state, bot) * PROBE_STEP;
  return { x, y, dx: Math.cos(bot.heading) * length, dy: Math.sin(bot.heading) * length };
}

/** Simulates the bot along a path for at most 1.6 s, and writes into `probe` how far it gets. */
export function followPath(
  state: MatchState,
  bot: MatchEntity,
  start: RunStart,
  path: TurnPath,
  seconds: number,
  probe: RayProbe,
): RayProbe {
  const { dx, dy } = start;
  const steps = Math.min(PROBE_STEPS, Math.ceil(seconds / PROBE_STEP - 1e-6));
  let { x, y } = start;
  let { cx, cy } = bot;
  let extras = 0;
  let step = 0;
  probe.hit = false;
  probe.blocked = false;
  for (; step < steps; step++) {
    const forward = path[2 * step];
    const aside = path[2 * step + 1];
    const nextX = start.x + dx * forward - dy * aside;
    const nextY = start.y + dy * forward + dx * aside;
    const nx = Math.floor(nextX);
    const ny = Math.floor(nextY);
    if (nx !== cx || ny !== cy) {
      probe.blocked = !isLand(state.world.land, nx, ny);
      if (probe.blocked) break;
      const diagonal = nx !== cx && ny !== cy;
      probe.hit =
        hitsTrail(state, bot, nx, ny) ||
        (diagonal && (hitsTrail(state, bot, nx, cy) || hitsTrail(state, bot, cx, ny)));
      if (probe.hit) break;
      const cell = ny * GRID.w + nx;
      if (!isOwnCell(state, cell, bot)) probe.extra[extras++] = cell;
      cx = nx;
      cy = ny;
    }
    x = nextX;
    y = nextY;
  }
  probe.extra[extras] = -1;
  probe.x = x;
  probe.y = y;
  probe.cx = cx;
  probe.cy = cy;
  probe.t = step * PROBE_STEP;
  return probe;
}

const anyPath = emptyPath();

/** Simulates the bot's turn toward an angle. */
export function probeFreeRay(
  state: MatchState,
  bot: MatchEntity,
  angle: number,
  seconds: number,
  probe = emptyProbe(),
): RayProbe {
  const path = layPath(anyPath, angle - bot.heading, bot.stuck);
  return followPath(state, bot, runStart(state, bot), path, seconds, probe);
}

// ---------------------------------------------------------------- dry runs along the grid

/** Whether a bot can't enter (x, y): no land, its own trail, or one of the given cells. */
export function isBlockedCell(
  state: MatchState,
  bot: MatchEntity,
  x: number,
  y: number,
  cells: readonly number[] | null,
): boolean {
  if (!isLand(state.world.land, x, y)) return true;
  const cell = y * GRID.w + x;
  return state.trailOwner[cell] === bot.id || (cells?.includes(cell) ?? false);
}

export interface GridRun {
  /** Cells walked. */
  steps: number;
  /** A way home remains. */
  escape: boolean;
}

export function probeGridRun(state: MatchState, bot: MatchEntity, step: Step, cells = 5): GridRun {
  const extra: number[] = [];
  let { cx, cy } = bot;
  let steps = 0;
  while (steps < cells && !isBlockedCell(state, bot, cx + step.x, cy + step.y, extra)) {
    cx += step.x;
    cy += step.y;
    steps++;
    const cell = cy * GRID.w + cx;
    if (!isOwnCell(state, cell, bot)) extra.push(cell);
  }
  return { steps, escape: steps > 0 && canReachHome(state, bot, cx, cy, extra) };
}
