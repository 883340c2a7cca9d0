/*
 * Decides what an address plays. A valid round comes first, then a map run, then a campaign level,
 * and a quick game takes whatever is left. The session key follows the same split, so the page can
 * tell a new match from a mere change of address.
 */
import { findLevel } from "../../data/campaign/campaign";
import { clampMapIndex } from "../../data/campaign/oneChance";
import type { PlaySearch } from "../../shell/routeSearch";
import { campaignLevel } from "./level";
import { mapRun } from "./mapRun";
import { quickGame } from "./quick";
import { roundAddress } from "./round/address";
import { roomRound } from "./round/kind";
import { soloKind } from "./solo";
import type { PlayKind, SoloRules } from "./state";

/**
 * Compares with undefined because 0 is a valid seed.
 */
const isMapRun = ({ level, room, seed }: PlaySearch): boolean => !level && !room && seed === undefined;

/** What an address plays. */
export function playKind(search: PlaySearch): PlayKind {
  const round = roundAddress(search);
  return round ? roomRound(round) : soloKind(soloRules(search));
}

/** What an address that names no round plays. */
export function soloRules(search: PlaySearch): SoloRules {
  if (isMapRun(search)) return mapRun(clampMapIndex(search.stage ?? 0));
  const place = findLevel(search.level ?? "");
  // An unknown level id isn't an error: it gives a quick game.
  return place ? campaignLevel(place, search) : quickGame(search);
}

/** Addresses with the same key play the same match. */
export function playSessionKey(search: PlaySearch): string {
  if (roundAddress(search)) return `online:${search.matchId}`;
  if (isMapRun(search)) return `play:${search.stage ?? "auto"}`;
  const { level = "", seed = "", spawnSeed = "", slot = "" } = search;
  // Missing parts leave their place empty, so a seed can't pass for a slot: level s2 with spawn
  // seed 5 and slot 0 gives "local:s2::5:0".
  return `local:${level}:${seed}:${spawnSeed}:${slot}`;
}
