/** Finds places to start: far from everybody for a lone entity, amid the team's land in a team. */
import { GRID, IO_CONFIG, MOVEMENT } from "../../core/tuning";
import type { MatchEntity, MatchState, Point, RandomSource, SpawnHazard } from "../types";
import { isClearLand, isLand, labelComponents } from "../world/land";
import { offersStartLand } from "./startLand";

export interface SpawnSearch {
  /** The entity being placed. */
  ignore?: MatchEntity;
  /** Past places to keep away from. */
  avoid?: readonly Point[];
  /** Distance that a lone entity keeps from them, in cells; 0 when absent. In a team far places are only preferred. */
  avoidDistance?: number;
}

/** Nobody starts on a land mass with fewer cells. */
const SPAWN_COMPONENT_MIN = 120;
/** Result of `nearestSquare` for an empty list: farther than any cell. */
const NOBODY = 1e18;

// ---------------------------------------------------------------- the map

const massSizes = new WeakMap<Uint8Array, { width: number; sizes: Int32Array }>();

/** Size in cells of the land mass that a cell belongs to; 0 for water. Computed once for each land mask. */
export function landComponentSize({ world: { land } }: MatchState, cell: number): number {
  let known = massSizes.get(land);
  if (known?.width !== GRID.w) {
    const { label, sizes } = labelComponents(land, GRID.w, GRID.h);
    known = { width: GRID.w, sizes: label.map((mass) => sizes[mass]) };
    massSizes.set(land, known);
  }
  return known.sizes[cell];
}

export function isSpawnable(state: MatchState, { x, y }: Point): boolean {
  return isLand(state.world.land, x, y) && landComponentSize(state, y * GRID.w + x) >= SPAWN_COMPONENT_MIN;
}

function isVacant({ owner, trailOwner }: MatchState, cell: number): boolean {
  return owner[cell] < 0 && trailOwner[cell] < 0;
}

/** A cell at least `border` cells away from the grid's edge. */
function drawPoint(random: RandomSource, border: number): Point {
  const x = border + Math.floor(random() * (GRID.w - 2 * border));
  const y = border + Math.floor(random() * (GRID.h - 2 * border));
  return { x, y };
}

function nearestSquare(points: readonly Point[], x: number, y: number): number {
  let least = NOBODY;
  for (const point of points) {
    const dx = point.x - x;
    const dy = point.y - y;
    const square = dx * dx + dy * dy;
    if (square < least) least = square;
  }
  return least;
}

const nearestDistance = (points: readonly Point[], { x, y }: Point) => Math.sqrt(nearestSquare(points, x, y));

/** Positions and teams of the living entities, without the ignored one. */
function othersInPlay({ entities }: MatchState, ignored?: MatchEntity): (Point & { team?: string })[] {
  const others = entities.filter((entity) => entity.alive && !entity.departed && entity !== ignored);
  return others.map(({ cx, cy, team }) => ({ x: cx, y: cy, team }));
}

/** How far inside a hazard a point lies: 0 outside of them all, 1 in the middle of one. */
function hazardDepth(hazards: readonly SpawnHazard[], x: number, y: number): number {
  let depth = 0;
  for (const hazard of hazards) {
    const distance = Math.sqrt((hazard.x - x) ** 2 + (hazard.y - y) ** 2);
    depth = Math.max(depth, 1 - distance / hazard.r);
  }
  return depth;
}

// ---------------------------------------------------------------- alone

/** Around a solo start: radius without owned land and trails, and radius without water. */
const VACANT_RADIUS = 9;
const DRY_RADIUS = 6;
/** Least distance from a power-up box. */
const BOX_CLEARANCE = MOVEMENT.startRadius + 6;
const FAR = IO_CONFIG.spawnDistance;

/** Everything that a solo start keeps away from. */
interface SoloContext {
  others: readonly Point[];
  past: readonly Point[];
  boxes: readonly Point[];
  hazards: readonly SpawnHazard[];
}

function soloContext(state: MatchState, { ignore, avoid = [] }: SpawnSearch): SoloContext {
  return {
    others: othersInPlay(state, ignore),
    past: avoid,
    boxes: state.pickups.filter(({ kind, taken }) => kind === "BOX" && !taken),
    hazards: state.spawnHazards?.() ?? [],
  };
}

function isVacantAround(state: MatchState, x: number, y: number, radius: number): boolean {
  const { w, h } = GRID;
  if (x < radius || y < radius || x >= w - radius || y >= h - radius) return false;
  for (let dy = -radius; dy <= radius; dy++) {
    for (let dx = -radius; dx <= radius; dx++) {
      const inside = dx * dx + dy * dy <= radius * radius;
      if (inside && !isVacant(state, (y + dy) * w + x + dx)) return false;
    }
  }
  return true;
}

/** How good a solo start would be; -1 for an unfit one. `apart` and `fromPast` are least distances. */
function rateSoloSpawn(
  state: MatchState,
  { x, y }: Point,
  { others, past, boxes, hazards }: SoloContext,
  apart: number,
  fromPast: number,
): number {
  const { land, sand } = state.world;
  const cell = y * GRID.w + x;
  // Most candidates of a crowded map fail here, before any distance is measured.
  if (land[cell] !== 1 || sand[cell] === 1 || !isVacant(state, cell)) return -1;
  const rivalSquare = nearestSquare(others, x, y);
  if (rivalSquare < apart * apart) return -1;
  const pastSquare = nearestSquare(past, x, y);
  if (pastSquare < fromPast * fromPast) return -1;
  if (hazardDepth(hazards, x, y) > 0 || nearestSquare(boxes, x, y) < BOX_CLEARANCE * BOX_CLEARANCE) return -1;
  if (!isVacantAround(state, x, y, VACANT_RADIUS) || !isClearLand(land, x, y, DRY_RADIUS)) return -1;
  return Math.min(Math.sqrt(rivalSquare), 2 * FAR) + 0.5 * Math.min(Math.sqrt(pastSquare), FAR);
}

/** Whether an entity may start alone on the point, at least `apart` cells from everybody. */
export function isSoloSpawn(state: MatchState, point: Point, apart: number, search: SpawnSearch): boolean {
  const rating = rateSoloSpawn(state, point, soloContext(state, search), apart, search.avoidDistance ?? 0);
  return rating >= 0 && isSpawnable(state, point);
}

/** A point far from everybody. Always finds one. */
export function findSpawnPoint(
  state: MatchState,
  random: RandomSource = Math.random,
  options: SpawnSearch = {},
): Point {
  const context = soloContext(state, options);
  const fromPast = options.avoidDistance ?? 0;
  const near = IO_CONFIG.minSpawnDistance;
  const least = fromPast > 0 ? near : 0;
  // Each row asks for less than the one before: distance from others, distance from past places, tries.
  const tiers = [
    [FAR, fromPast, 1600],
    [0.75 * FAR, Math.max(0.6 * fromPast, least), 900],
    [near, Math.max(0.35 * fromPast, least), 900],
    [0.7 * near, least, 900],
    [0.7 * near, 0.6 * least, 600],
  ];
  for (const [apart, past, tries] of tiers) {
    let best: Point | null = null;
    let bestScore = -1;
    for (let i = 0; i < tries; i++) {
      const point = drawPoint(random, 3);
      const rating = rateSoloSpawn(state, point, context, apart, past);
      if (rating < 0) continue;
      const score = rating + 12 * random();
      if (score > bestScore && isSpawnable(state, point)) {
        best = point;
        bestScore = score;
      }
      if (best && i > 0.45 * tries) break;
    }
    if (best) return best;
  }
  return anyVacantPoint(state, random, context);
}

/** One of the best among many random cells and the spawn points, when none meets the distances. */
function anyVacantPoint(state: MatchState, random: RandomSource, context: SoloContext): Point {
  const { others, past, hazards } = context;
  const { spawns } = state.world;
  const points = Array.from({ length: 4000 }, () => drawPoint(random, 3));
  const fit = [...points, ...spawns]
    .filter((point) => {
      const vacant = isVacant(state, point.y * GRID.w + point.x);
      return vacant && isSpawnable(state, point) && hazardDepth(hazards, point.x, point.y) === 0;
    })
    .map((point) => ({
      point,
      score: nearestDistance(others, point) + 0.8 * nearestDistance(past, point),
    }))
    .sort((a, b) => b.score - a.score);
  const chosen = fit.at(Math.floor(random() * Math.min(24, fit.length)));
  return { ...(chosen?.point ?? spawns[0]) };
}

/** The last resort: the place farthest from everybody that still offers enough start land. */
export function farthestSpawnPoint(state: MatchState, random: RandomSource, ignored?: MatchEntity): Point {
  const others = othersInPlay(state, ignored);
  let best: Point | null = null;
  let bestScore = -1;
  for (let i = 0; i < 3000; i++) {
    const point = drawPoint(random, 3);
    if (!isSpawnable(state, point)) continue;
    const score = nearestDistance(others, point) + 6 * random();
    if (score > bestScore && offersStartLand(state, point, ignored ?? {})) {
      best = point;
      bestScore = score;
    }
  }
  const { spawns } = state.world;
  return best ?? { ...spawns[Math.floor(random() * spawns.length)] };
}

// ---------------------------------------------------------------- in teams

const TEAM_SPAWN_RULES = {
  /** Wanted distances. */
  fromRivals: 16,
  fromMates: 6,
  /** Border kept free. */
  edge: 6,
  tries: 2500,
};
/** In a crowded match each cell of the team's land at the start adds this score, up to so many cells. */
const HOME_VALUE = 100;
const HOME_CELLS = 25;
/** Half the side of the square in which no rival may have land or a trail. */
const TEAM_REACH = 7;
const TEAM_SQUARE = 2 * TEAM_REACH + 1;

interface TeamContext {
  rivals: readonly Point[];
  mates: readonly Point[];
  hazards: readonly SpawnHazard[];
  /** For each corner of the grid the weights above and left of it, so that four reads sum any square. */
  sums: Int32Array;
}

/** A team's own cell weighs 1, a free one 0, one with a rival's land or trail more than a whole square. */
const RIVAL_WEIGHT = TEAM_SQUARE ** 2 + 1;

let cornerSums = new Int32Array(0);

/** Valid until the next call. */
function sumTeamWeights({ entities, owner, trailOwner }: MatchState, team: string): Int32Array {
  const { w, h } = GRID;
  const weights = new Uint16Array(256).fill(RIVAL_WEIGHT);
  weights[-1 & 255] = 0;
  for (const entity of entities) if (entity.team === team) weights[entity.id] = 1;
  if (cornerSums.length !== (w + 1) * (h + 1)) cornerSums = new Int32Array((w + 1) * (h + 1));
  const sums = cornerSums;
  for (let y = 0; y < h; y++) {
    let row = 0;
    for (let cell = y * w, corner = (y + 1) * (w + 1) + 1; cell < (y + 1) * w; cell++, corner++) {
      row += weights[trailOwner[cell] & 255] === RIVAL_WEIGHT ? RIVAL_WEIGHT : weights[owner[cell] & 255];
      sums[corner] = sums[corner - w - 1] + row;
    }
  }
  return sums;
}

function teamSpawnContext(state: MatchState, team: string, ignored?: MatchEntity): TeamContext {
  const others = othersInPlay(state, ignored);
  return {
    rivals: others.filter((other) => other.team !== team),
    mates: others.filter((other) => other.team === team),
    hazards: state.spawnHazards?.() ?? [],
    sums: sumTeamWeights(state, team),
  };
}

interface TeamSpawnRating {
  /** The team's cells around the point. */
  own: number;
  /** Distances to the nearest rival, mate and past place. */
  dRival: number;
  dMate: number;
  dPast: number;
  /** Result of `hazardDepth`. */
  danger: number;
  /** Keeps the wanted distances, and out of hazards. */
  meets: boolean;
}

/** The weights of the square around a point, summed. */
function sumAround(sums: Int32Array, { x, y }: Point, reach: number): number {
  const row = GRID.w + 1;
  const side = 2 * reach + 1;
  const top = (y - reach) * row + x - reach;
  const bottom = top + side * row;
  return sums[bottom + side] - sums[bottom] - sums[top + side] + sums[top];
}

/** Rates a team start; null for an unfit one. `crowded` allows rivals' land nearby. */
function rateTeamSpawn(
  state: MatchState,
  point: Point,
  { rivals, mates, hazards, sums }: TeamContext,
  past: readonly Point[],
  crowded = false,
): TeamSpawnRating | null {
  const { w, h } = GRID;
  const { x, y } = point;
  const { land } = state.world;
  if (x < TEAM_REACH || y < TEAM_REACH || x >= w - TEAM_REACH || y >= h - TEAM_REACH) return null;
  const weight = sumAround(sums, point, crowded ? MOVEMENT.startRadius : TEAM_REACH);
  const isFit = crowded
    ? isLand(land, x, y)
    : weight < RIVAL_WEIGHT && isClearLand(land, x, y, MOVEMENT.startRadius + 1);
  if (!isFit) return null;
  const own = weight % RIVAL_WEIGHT;
  const dRival = nearestDistance(rivals, point);
  const dMate = nearestDistance(mates, point);
  const danger = hazardDepth(hazards, x, y);
  const { fromRivals, fromMates } = TEAM_SPAWN_RULES;
  const meets = dRival >= fromRivals && dMate >= fromMates && danger === 0;
  return { own, dRival, dMate, dPast: nearestDistance(past, point), danger, meets };
}

function scoreTeamSpawn({ own, dRival, dMate, dPast, danger, meets }: TeamSpawnRating): number {
  const { fromRivals, fromMates } = TEAM_SPAWN_RULES;
  return (
    (meets ? 1000 : 0) -
    // Any place outside hazards beats one inside. Among those inside, the one nearest to the edge wins.
    (danger > 0 ? 500 + 1000 * danger : 0) -
    20 * Math.max(0, fromRivals - dRival) -
    15 * Math.max(0, fromMates - dMate) +
    Math.min(dRival, 32) +
    0.2 * Math.min(own, 40) +
    0.3 * Math.min(dPast, 20)
  );
}

/** Whether the point is a good start in the team. */
export function isTeamSpawn(state: MatchState, point: Point, team: string, search: SpawnSearch): boolean {
  const context = teamSpawnContext(state, team, search.ignore);
  const isGood = rateTeamSpawn(state, point, context, search.avoid ?? [])?.meets === true;
  return isGood && isSpawnable(state, point) && offersStartLand(state, point, { team });
}

/** A point far from rivals, amid the team's land where possible. Always finds one. */
export function findTeamSpawnPoint(
  state: MatchState,
  team: string,
  random: RandomSource = Math.random,
  { ignore, avoid = [] }: SpawnSearch = {},
): Point {
  const context = teamSpawnContext(state, team, ignore);
  for (const crowded of [false, true]) {
    let best: Point | null = null;
    let bestScore = -Infinity;
    for (let i = 0; i < TEAM_SPAWN_RULES.tries; i++) {
      const point = drawPoint(random, TEAM_SPAWN_RULES.edge);
      const rating = rateTeamSpawn(state, point, context, avoid, crowded);
      if (!rating) continue;
      const atHome = crowded ? HOME_VALUE * Math.min(rating.own, HOME_CELLS) : 0;
      const score = scoreTeamSpawn(rating) + atHome + 4 * random();
      if (score > bestScore && isSpawnable(state, point) && offersStartLand(state, point, { team })) {
        best = point;
        bestScore = score;
      }
    }
    if (best) return best;
  }
  return farthestSpawnPoint(state, random, ignore);
}
