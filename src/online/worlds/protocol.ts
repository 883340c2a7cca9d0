/**
 * The messages of an open world: the shared ones, the claim of a win, and the refresh of all land. The session
 * adds `since` to those that tell land: the time of the last win, by which `rounds.ts` knows their round.
 */
import { DEFAULT_CUSTOM_COLOR } from "../../core/color";
import { cleanLook } from "../../data/catalogue/look";
import { hexOr } from "../../data/catalogue/wearables";
import type { TeamLand } from "../../sim/peers/teamLand";
import { isNpc } from "../npcs";
import {
  type Fields,
  isEntries,
  isNumber,
  isNumbers,
  isUid,
  type PeerMessage,
  readPeerMessage,
} from "../wire";

export interface WinMessage {
  t: "win";
  uid: string;
  name: string;
  color: string;
  /** Seconds on the server's clock. */
  at: number;
}

export interface LandEntry {
  uid: string;
  runs: number[];
}

/** `teams`: all land of every team, as the shepherd knows it, or a peer that knows of more. */
export interface OwnMessage {
  t: "own";
  entries: LandEntry[];
  teams?: TeamLand[];
}

export type WorldMessage = WinMessage | OwnMessage;
export type IoMessage = PeerMessage | WorldMessage;

const isLandEntry = (entry: Fields): entry is Fields & LandEntry => isUid(entry.uid) && isNumbers(entry.runs);

const isTeamLand = (entry: Fields): entry is Fields & TeamLand =>
  typeof entry.team === "string" && isNumbers(entry.runs);

export const readTeams = (teams: unknown): TeamLand[] | null =>
  isEntries<TeamLand>(teams, isTeamLand) ? teams : null;

export function readIoMessage(message: Fields): IoMessage | null {
  const { uid, name, color, at, entries, teams } = message;
  // Unchecked, as in `readPeerMessage`.
  const t = message.t as IoMessage["t"];
  if (t === "own") {
    return isEntries<LandEntry>(entries, isLandEntry)
      ? { t, entries, teams: readTeams(teams) ?? undefined }
      : null;
  }
  if (t !== "win") {
    t satisfies PeerMessage["t"];
    return readPeerMessage(message);
  }
  if (!isUid(uid) || isNpc(uid) || !isNumber(at) || typeof color !== "string") return null;
  return { t, uid, name: cleanLook({ name }).name, color: hexOr(color, DEFAULT_CUSTOM_COLOR), at };
}
