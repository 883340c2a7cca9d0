import { DEATH_SECONDS } from "../../../core/tuning";
import type { MatchEntity, MatchState } from "../../../sim/types";

/** The entity that a spectator's camera follows; null while it stays with the fallen player. */
export function watched({ entities, spectateId }: MatchState): MatchEntity | null {
  return spectateId === null ? null : entities[spectateId];
}

/** Moves the camera on to the next living entity, if there is one. */
export function watchNext(match: MatchState): void {
  const alive = match.entities.filter((entity) => entity.alive);
  const next = alive.find(({ id }) => id > (match.spectateId ?? -1)) ?? alive[0];
  if (next) match.spectateId = next.id;
}

/**
 * Called in every frame of a spectator. Goes on to the next entity once the followed one's fall has been seen. The
 * player's own fall comes first: whoever looked elsewhere at once would never learn what happened.
 */
export function keepWatching(match: MatchState): void {
  const followed = watched(match) ?? match.entities[0];
  if (!followed.alive && followed.deathT >= DEATH_SECONDS) watchNext(match);
}
