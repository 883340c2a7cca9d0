/** Whom the camera follows while the player is down. */
import { wrapped } from "../../core/numbers";
import { watched } from "../../screens/play/round/spectate";
import type { MatchEntity, MatchState } from "../../sim/types";

const isMate = (entity: MatchEntity): boolean => entity.alive && !entity.departed && !entity.isPlayer;

/** On to the next mate, or with -1 back to the one before. */
export function watchMate(match: MatchState, step: 1 | -1): void {
  const mates = match.entities.filter(isMate);
  const index = mates.findIndex(({ id }) => id === match.spectateId);
  match.spectateId = mates.length > 0 ? mates[wrapped(index + step, mates.length)].id : null;
}

/** In every frame of a player who is down: mates come, go and return as new entities. */
export function keepWatchingMates(match: MatchState): void {
  const followed = watched(match);
  if (!followed || !isMate(followed)) match.spectateId = match.entities.find(isMate)?.id ?? null;
}
