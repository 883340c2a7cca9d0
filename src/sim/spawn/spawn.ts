/** Where entities start, and how they come back. */
import { wrapped } from "../../core/numbers";
import { IO_CONFIG } from "../../core/tuning";
import { hasStartTerritory, updateAliveCount } from "../entity";
import { moveMissions } from "../missions";
import { clearTrail } from "../trail";
import type { MatchEntity, MatchState, Point, RandomSource, WorldMap } from "../types";
import {
  farthestSpawnPoint,
  findSpawnPoint,
  findTeamSpawnPoint,
  isSoloSpawn,
  isSpawnable,
  isTeamSpawn,
  type SpawnSearch,
} from "./spawnSearch";
import { clearTerritory, giveStartLand, placeEntityAt } from "./startLand";

export interface RespawnOptions extends Omit<SpawnSearch, "ignore"> {
  /** Tried first. */
  prefer?: Point;
}

/** Past places an entity remembers. */
export const MAX_PAST = 6;
/** Seconds of protection of a new life. */
export const NEW_LIFE_PROTECTION = 2.5;

/** The world's spawn point of a slot; slots wrap around, negative ones too. */
export function slotPoint({ spawns }: WorldMap, slot: number): Point {
  return spawns[wrapped(slot, spawns.length)];
}

export function spawnAtSlot(state: MatchState, entity: MatchEntity, slot: number): Point {
  const point = slotPoint(state.world, slot);
  giveStartLand(state, entity, point);
  return { ...point };
}

/** Finds a place for the entity and puts it there, with start land. Doesn't revive it. */
export function respawnEntity(
  state: MatchState,
  entity: MatchEntity,
  random: RandomSource = Math.random,
  { prefer, avoid, avoidDistance = 0 }: RespawnOptions = {},
): Point {
  const { team } = entity;
  const search = { ignore: entity, avoid };
  if (state.keepTerritory && team) {
    const preferred = prefer && isTeamSpawn(state, prefer, team, search);
    const point = preferred ? { ...prefer } : findTeamSpawnPoint(state, team, random, search);
    giveStartLand(state, entity, point);
    return point;
  }

  const near = IO_CONFIG.minSpawnDistance;
  const relaxed = { ...search, avoidDistance: Math.min(avoidDistance, near) };
  if (prefer && isSoloSpawn(state, prefer, near, relaxed)) {
    placeEntityAt(state, entity, prefer);
    if (hasStartTerritory(entity)) return { ...prefer };
  }
  for (let attempt = 0; attempt < 4; attempt++) {
    const point = findSpawnPoint(state, random, attempt === 0 ? { ...search, avoidDistance } : relaxed);
    if (!isSpawnable(state, point)) continue;
    placeEntityAt(state, entity, point);
    if (hasStartTerritory(entity)) return point;
  }
  giveStartLand(state, entity, farthestSpawnPoint(state, random, entity));
  return { ...entity.home };
}

// ---------------------------------------------------------------- coming back

/** Brings an entity back to life at a point, with start land and fresh counters. */
export function reviveAt(state: MatchState, entity: MatchEntity, point: Point): void {
  const { home } = entity;
  // Whoever was just placed here has its start land already. Where territory is kept, the count can't tell.
  const isElsewhere = point.x !== home.x || point.y !== home.y;
  if (state.keepTerritory || isElsewhere || !hasStartTerritory(entity)) giveStartLand(state, entity, point);

  entity.deathT = 0;
  entity.eliminatedAt = 0;
  entity.mood = "HAPPY";
  entity.moodT = 0;
  entity.kos = 0;
  entity.boxes = 0;
  entity.dashCd = 0;
  entity.dashTimer = 0;
  entity.boosts = {};
  entity.visited = [];
  entity.protect = NEW_LIFE_PROTECTION;
  entity.alive = true;
  entity.lifeStatus = "ALIVE";
  if (entity.isPlayer) {
    resetTallies(state);
    moveMissions(state);
  }
  updateAliveCount(state);
}

function resetTallies(state: MatchState): void {
  state.elimination = { eliminated: false, at: 0, by: null, ownTrail: false };
  state.playerKOs = 0;
  state.boxesOpened = 0;
  state.coinsCollected = 0;
  state.powerUpsUsed = 0;
  state.captures = 0;
  state.coins = 0;
  state.xp = 0;
}

/** The entity's past places, and the one where it stands now. */
function pastPlaces({ ioPast, cx, cy }: MatchEntity): Point[] {
  return [...ioPast, { x: cx, y: cy }].slice(-MAX_PAST);
}

/** Where the entity would come back; moves nothing. */
export function pickRespawnPoint(
  state: MatchState,
  entity: MatchEntity,
  random: RandomSource = Math.random,
): Point {
  const search = { ignore: entity, avoid: pastPlaces(entity), avoidDistance: IO_CONFIG.spawnDistance };
  return state.keepTerritory && entity.team
    ? findTeamSpawnPoint(state, entity.team, random, search)
    : findSpawnPoint(state, random, search);
}

/** Removes the entity without an elimination and revives it at once, away from its past places. */
export function respawnAway(
  state: MatchState,
  entity: MatchEntity,
  random: RandomSource = Math.random,
  preferred: Point | null = null,
): Point {
  entity.alive = false;
  entity.lifeStatus = "ELIMINATED";
  entity.pending.length = 0;
  entity.queued = null;
  clearTrail(state, entity);
  if (!state.keepTerritory) clearTerritory(state, entity);

  const avoid = pastPlaces(entity);
  const point = respawnEntity(state, entity, random, {
    avoid,
    avoidDistance: IO_CONFIG.spawnDistance,
    prefer: preferred ?? undefined,
  });
  entity.ioPast = [...avoid, point].slice(-MAX_PAST);
  reviveAt(state, entity, point);
  return point;
}
