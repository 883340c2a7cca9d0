/** Where the player's lives begin, and how two who begin one at the same moment come apart. */
import { IO_CONFIG } from "../../core/tuning";
import { MAX_PAST, NEW_LIFE_PROTECTION } from "../../sim/spawn/spawn";
import { respawnWithOptions } from "../../sim/spawn/spawnFacade";
import type { MatchEntity, MatchState } from "../../sim/types";

/**
 * Seconds of a new life in which the player may still be moved to another place. On slow lines two messages take as
 * long one after the other: whoever begins later has heard of the player, and chosen its own place all the same.
 */
const MOVABLE_SECONDS = 0.6;
/** Cells within which a rival's start is too near. Where room is short, the search itself allows little more. */
const CROWDED = IO_CONFIG.minSpawnDistance / 2;

/** Puts the player far from everybody and from its past places. The peers have yet to be told. */
export function placePlayer(game: MatchState): void {
  const player = game.entities[0];
  const avoid = player.ioPast;
  const away = avoid.length > 0 ? { avoid, avoidDistance: IO_CONFIG.minSpawnDistance } : {};
  player.ioPast = [...avoid, respawnWithOptions(game, player, away)].slice(-MAX_PAST);
  player.protect = NEW_LIFE_PROTECTION;
  // Peers would take cells of the former place for a walk from the new one.
  player.visited = [];
}

/**
 * Whoever begins a life looks for the place farthest from everybody. Those who do so at the same moment don't know of
 * each other yet, and often choose the same one: then the later in the order of uids moves. Computer players never do,
 * and teams that keep their land may start together. `lifeBeganAt` is the match time at which the player was placed.
 */
export function isCrowdedBy(game: MatchState, lifeBeganAt: number, { uid, home }: MatchEntity): boolean {
  const player = game.entities[0];
  const hasJustBegun = player.alive && game.time - lifeBeganAt < MOVABLE_SECONDS;
  if (game.keepTerritory || !hasJustBegun || uid > player.uid) return false;
  return Math.hypot(home.x - player.home.x, home.y - player.home.y) < CROWDED;
}
