/** How the online sessions place the entities that this client controls. */
import type { MatchEntity, MatchState, Point, RandomSource } from "../types";
import { type RespawnOptions, respawnEntity } from "./spawn";
import { findSpawnPoint, findTeamSpawnPoint } from "./spawnSearch";

export function respawnWithOptions(
  state: MatchState,
  entity: MatchEntity,
  { rand = Math.random, ...options }: RespawnOptions & { rand?: RandomSource } = {},
): Point {
  return respawnEntity(state, entity, rand, options);
}

/** Teams spawn together only where territory is kept. */
export function spawnPointFor(
  state: MatchState,
  random: RandomSource = Math.random,
  team?: string | null,
): Point {
  return state.keepTerritory && team
    ? findTeamSpawnPoint(state, team, random)
    : findSpawnPoint(state, random);
}

/** Lets a spawn happen only once for its key, even when a session runs its spawn code again. */
export class SpawnClaims {
  private readonly used = new Set<string>();

  /** True the first time only. */
  claim(key: string): boolean {
    if (this.used.has(key)) return false;
    this.used.add(key);
    return true;
  }

  clear(): void {
    this.used.clear();
  }
}
