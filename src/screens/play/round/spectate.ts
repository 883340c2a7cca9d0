import { DEATH_SECONDS } from "../../../core/tuning";
import type { MatchEntity, MatchState } from "../../../sim/types";

/** The entity that a spectator's camera follows; null before one is chosen. */
export function watched({ entities, spectateId }: MatchState): MatchEntity | null {
  return spectateId === null ? null : entities[spectateId];
}

/** Moves the camera on to the next living entity, if there is one. */
export function watchNext(match: MatchState): void {
  const alive = match.entities.filter((entity) => entity.alive);
  const next = alive.find(({ id }) => id > (match.spectateId ?? -1)) ?? alive[0];
  if (next) match.spectateId = next.id;
}

/** Called in every frame of a spectator. Chooses an entity to follow, and the next one after its fall. */
export function keepWatching(match: MatchState): void {
  const followed = watched(match);
  if (!followed || (!followed.alive && followed.deathT >= DEATH_SECONDS)) watchNext(match);
}
