/**
 * What each route reads from the address bar. The router hands pages everything that stands there, so a page reads
 * its record through the function of its route.
 */

type RawSearch = Record<string, unknown>;

export interface PlaySearch {
  /** Campaign level. */
  level?: string;
  /** A round of a room: the room's code, then the server's ids of the room and of the match. */
  room?: string;
  roomId?: string;
  matchId?: string;
  world?: string;
  /** These four set the fields of `MatchConfig`; `slot` is the player's spawn point. */
  seed?: number;
  bots?: number;
  spawnSeed?: number;
  slot?: number;
  /** Map of ONE CHANCE, from 0. */
  stage?: number;
  /** From 1. */
  round?: number;
  /** Computer players in the room, for whoever reads the address: the round takes them from the room itself. */
  npcs?: number;
  /** 1 for the room's host. */
  host?: number;
}

const PLAY_TEXTS = ["level", "room", "roomId", "matchId", "world"] as const;
const PLAY_NUMBERS = ["seed", "bots", "spawnSeed", "slot", "stage", "round", "npcs", "host"] as const;

export function playSearch(raw: RawSearch): PlaySearch {
  const search: PlaySearch = {};
  for (const key of PLAY_TEXTS) {
    const value = raw[key];
    if (typeof value === "string") search[key] = value;
  }
  for (const key of PLAY_NUMBERS) {
    const value = raw[key];
    // The router has read the text already, as JSON where it could.
    const number = typeof value === "string" || typeof value === "number" ? Number(value) : Number.NaN;
    if (Number.isFinite(number)) search[key] = number;
  }
  return search;
}

export interface RoomSearch {
  /** Code of the room whose link led here. */
  room?: string;
}

export function roomSearch({ room }: RawSearch): RoomSearch {
  return typeof room === "string" && /^QM-\d{4}$/i.test(room) ? { room } : {};
}

interface AuthSearch extends RoomSearch {
  tab?: "create" | "login";
}

export function authSearch({ tab, room }: RawSearch): AuthSearch {
  const search: AuthSearch = roomSearch({ room });
  if (tab === "create" || tab === "login") search.tab = tab;
  return search;
}

interface IoWorldSearch {
  /** All-or-nothing: a room, or a stage of its campaign. */
  mode?: "aon" | "aoncamp";
}

export function ioWorldSearch({ mode }: RawSearch): IoWorldSearch {
  return mode === "aon" || mode === "aoncamp" ? { mode } : {};
}
