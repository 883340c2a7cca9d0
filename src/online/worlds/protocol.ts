/** The messages of an open world: the shared ones, the claim of a win, and the refresh of all land. */
import { DEFAULT_CUSTOM_COLOR } from "../../core/color";
import { cleanLook } from "../../data/catalogue/look";
import { hexOr } from "../../data/catalogue/wearables";
import { isNpc } from "../npcs";
import {
  type Fields,
  isEntries,
  isFields,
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

export type WorldMessage = WinMessage | { t: "own"; entries: LandEntry[] };
export type IoMessage = PeerMessage | WorldMessage;

export interface PresenceMember {
  uid: string;
  name: string;
  /** Milliseconds on the server's clock; the earliest is the shepherd. */
  joinedAt: number;
}

const isLandEntry = (entry: Fields): entry is Fields & LandEntry => isUid(entry.uid) && isNumbers(entry.runs);

export function readIoMessage(message: Fields): IoMessage | null {
  const { t, uid, name, color, at, entries } = message;
  if (t === "own") return isEntries<LandEntry>(entries, isLandEntry) ? { t, entries } : null;
  if (t !== "win") return readPeerMessage(message);
  if (!isUid(uid) || isNpc(uid) || !isNumber(at) || typeof color !== "string") return null;
  return { t, uid, name: cleanLook({ name }).name, color: hexOr(color, DEFAULT_CUSTOM_COLOR), at };
}

/** When the owner of a presence record came; whoever doesn't say comes last. */
export function readJoinedAt(record: unknown): number {
  return isFields(record) && isNumber(record.joinedAt) ? record.joinedAt : Infinity;
}
