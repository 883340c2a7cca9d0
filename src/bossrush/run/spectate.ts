/** Whom the camera follows while the player is down. */
import { wrapped } from "../../core/numbers";
import { DEATH_SECONDS } from "../../core/tuning";
import { watched } from "../../screens/play/round/spectate";
import type { MatchEntity, MatchState } from "../../sim/types";

const isMate = (entity: MatchEntity): boolean => entity.alive && !entity.departed && !entity.isPlayer;

/** On to the next mate, or with -1 back to the one before. */
export function watchMate(match: MatchState, step: 1 | -1): void {
  const mates = match.entities.filter(isMate);
  const index = mates.findIndex(({ id }) => id === match.spectateId);
  match.spectateId = mates.length > 0 ? mates[wrapped(index + step, mates.length)].id : null;
}

/**
 * In every frame of a player who has been down since `fallenAt` (match time): mates come, go and return as new
 * entities. As in battles, the own fall is seen first.
 */
export function keepWatchingMates(match: MatchState, fallenAt: number): void {
  const followed = watched(match);
  if (followed?.isPlayer && match.time - fallenAt < DEATH_SECONDS) return;
  if (!followed || !isMate(followed)) match.spectateId = match.entities.find(isMate)?.id ?? null;
}
