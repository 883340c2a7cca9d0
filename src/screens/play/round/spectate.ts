import { DEATH_SECONDS } from "../../../sim/entity";
import type { MatchEntity, MatchState } from "../../../sim/types";

/** Whom the camera follows in place of the fallen player. */
export function watched({ entities, spectateId }: MatchState): MatchEntity | null {
  return spectateId === null ? null : entities[spectateId];
}

/** Moves the camera on to the next one alive; it stays where nobody is. */
export function watchNext(match: MatchState): void {
  const alive = match.entities.filter((entity) => entity.alive);
  const next = alive.find(({ id }) => id > (match.spectateId ?? -1)) ?? alive[0];
  if (next) match.spectateId = next.id;
}

/** In every frame of a spectator: finds somebody to follow, and another once that one's fall has been seen. */
export function keepWatching(match: MatchState): void {
  const followed = watched(match);
  if (!followed || (!followed.alive && followed.deathT >= DEATH_SECONDS)) watchNext(match);
}
