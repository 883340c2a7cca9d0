/**
 * What each route reads from the address bar. The router hands pages everything that stands there, so a page reads
 * its record through the function of its route.
 */

type RawSearch = Record<string, unknown>;

export interface PlaySearch {
  /** Campaign level. */
  level?: string;
  room?: string;
  roomId?: string;
  matchId?: string;
  world?: string;
  seed?: number;
  bots?: number;
  spawnSeed?: number;
  slot?: number;
  stage?: number;
  round?: number;
  npcs?: number;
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

export interface AuthSearch {
  tab?: "create" | "login";
  /** Code of the room whose link led here. */
  room?: string;
}

export function authSearch({ tab, room }: RawSearch): AuthSearch {
  const search: AuthSearch = {};
  if (tab === "create" || tab === "login") search.tab = tab;
  if (typeof room === "string" && /^QM-\d{4}$/i.test(room)) search.room = room;
  return search;
}

export interface IoWorldSearch {
  /** All-or-nothing: a room, or a stage of its campaign. */
  mode?: "aon" | "aoncamp";
}

export function ioWorldSearch({ mode }: RawSearch): IoWorldSearch {
  return mode === "aon" || mode === "aoncamp" ? { mode } : {};
}
