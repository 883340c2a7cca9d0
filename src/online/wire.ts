/** The messages that both match protocols share, and the check that each passes on arrival. */
import { fnv1a } from "../core/hash";
import { cleanLook } from "../data/catalogue/look";
import { MAX_ENTITIES } from "../sim/entity";
import type { PositionStamp } from "../sim/peers/codec";
import type { EntityLook, MatchEntity, Point } from "../sim/types";
import { IO_NPC_NAMES, isNpc, nth } from "./npcs";
import { TEAMS } from "./rooms/teams";

/** A look as messages carry it. */
type NetLook = EntityLook;

/** What a page hands a session about its player. */
export interface PlayerIdentity {
  /** "u:" and the account id. */
  uid: string;
  name: string;
  look: NetLook;
}

export interface MoveEntry {
  uid: string;
  /** Entered since the last entry, in order. */
  cells: number[];
  /** When it entered each of them, in seconds on the server's clock. Older versions of the game don't send it. */
  times?: number[];
  dir: Point;
  speed: number;
  kos: number;
  boxes: number;
  /** Cells that the sender counts as its land; open worlds only. */
  own?: number;
  /** Absent once the entity has fallen: the entry then only carries its counts. */
  p?: PositionStamp;
}

export interface JoinMessage {
  t: "join";
  uid: string;
  look: NetLook;
  home: Point;
  /** Boxes that the player keeps in a new life of a box rush. */
  boxes?: number;
}

export interface SnapMessage {
  t: "snap";
  uid: string;
  /** Uid of the peer that asked for the snapshot. */
  to: string;
  look: NetLook;
  home: Point;
  /** Runs of its land. */
  owned: number[];
  trail: number[];
  /** Its cell. */
  at: Point;
  alive: boolean;
  kos: number;
  boxes: number;
  /** The sender's page draws no frames, so nobody plays there. */
  idle?: boolean;
}

export type PeerMessage =
  | JoinMessage
  | SnapMessage
  /** The entity has left. In an open world it may enter a new life at once. */
  | { t: "leave"; uid: string }
  /** `over`: the sender knows that the round has ended. Its entities stand still, but are sent on. */
  | { t: "moves"; entries: MoveEntry[]; over?: boolean }
  /** The entity has captured these cells. Here and in a "cut", `time` is in seconds on the server's clock. */
  | { t: "cap"; uid: string; runs: number[]; time?: number }
  | { t: "dead"; uid: string; by: string | null }
  /** To the client of the victim, which decides: `by` crossed the victim's trail on the cell `at`. */
  | { t: "cut"; victim: string; by: string; at: number; time?: number }
  /** What is left of the entity's trail after a shield has saved it. */
  | { t: "line"; uid: string; cells: number[] }
  /** Asks all peers for snapshots of their entities, and for the boxes. */
  | { t: "snapreq"; uid: string }
  /** To the player's other pages: server time in ms since which this page has been in the match. */
  | { t: "here"; uid: string; since: number }
  /** A box lies here; `k` is absent for a power-up. */
  | { t: "box"; nid: string; x: number; y: number; k?: "HUNT" }
  | { t: "took"; nid: string; by: string };

export function netLook({ name, base, light, hat, shirt, glasses, species, team }: MatchEntity): NetLook {
  return { name, base, light, hat, shirt, glasses, species, team };
}

// ---------------------------------------------------------------- single values

const UID = /^(u|npc):[\w:-]{1,120}$/;
const MAX_BOX_ID = 128;
const MAX_COUNT = 1_000_000;
/** Cells of one entry; an honest one has a handful. */
const MAX_STEPS = 256;
/** Cells of an open trail; what follows them is cut off. */
const MAX_TRAIL = 4000;
/** Numbers in a list of runs or cells: one for each cell of the largest grid. */
const MAX_NUMBERS = 200 * 200;

export type Fields = Readonly<Record<string, unknown>>;

export const isFields = (value: unknown): value is Fields => typeof value === "object" && value !== null;
export const isNumber = (value: unknown): value is number => Number.isFinite(value);
export const isUid = (value: unknown): value is string => typeof value === "string" && UID.test(value);

export function isBoxId(value: unknown): value is string {
  return typeof value === "string" && value.length > 0 && value.length <= MAX_BOX_ID;
}

export function isNumbers(value: unknown, most = MAX_NUMBERS): value is number[] {
  return Array.isArray(value) && value.length <= most && value.every(Number.isFinite);
}

/** A list with at most one entry for each entity that a match can hold. */
export function isEntries<T>(value: unknown, isEntry: (entry: Fields) => entry is Fields & T): value is T[] {
  if (!Array.isArray(value) || value.length > MAX_ENTITIES) return false;
  return value.every((entry) => isFields(entry) && isEntry(entry));
}

export function isCount(value: unknown): value is number {
  return isNumber(value) && Number.isInteger(value) && value >= 0 && value <= MAX_COUNT;
}

function isPoint(value: unknown): value is Point {
  return isFields(value) && isNumber(value.x) && isNumber(value.y);
}

function isMoveEntry(entry: Fields): entry is Fields & MoveEntry {
  const { uid, cells, times, dir, speed, kos, boxes, own, p } = entry;
  return (
    isUid(uid) &&
    isNumbers(cells, MAX_STEPS) &&
    (times === undefined || isNumbers(times, MAX_STEPS)) &&
    isPoint(dir) &&
    isNumber(speed) &&
    isCount(kos) &&
    isCount(boxes) &&
    (own === undefined || isNumber(own)) &&
    (p === undefined || (isNumbers(p, 3) && p.length === 3))
  );
}

/** Older versions of the game tell no time. */
const readTime = ({ time }: Fields): number | undefined => (isNumber(time) ? time : undefined);

const firstCells = (trail: number[]): number[] =>
  trail.length > MAX_TRAIL ? trail.slice(0, MAX_TRAIL) : trail;

export function readLook(uid: string, given: Fields): NetLook {
  const look = cleanLook(given);
  // Children see the names of computer players unchanged, and any peer can claim to be one.
  if (isNpc(uid) && !IO_NPC_NAMES.includes(look.name)) look.name = nth(IO_NPC_NAMES, fnv1a(uid));
  return { ...look, team: TEAMS.find((team) => team.id === given.team)?.id };
}

// ---------------------------------------------------------------- messages

/** The message that a peer sent, or null when it is malformed or of a type that is not shared. */
export function readPeerMessage(m: Fields): PeerMessage | null {
  const { uid, by, nid, look, home } = m;
  // Anything may arrive. Only with this type does the compiler name a message that has no case here.
  const t = m.t as PeerMessage["t"];
  switch (t) {
    case "moves":
      return isEntries<MoveEntry>(m.entries, isMoveEntry)
        ? { t, entries: m.entries, over: m.over === true }
        : null;
    case "leave":
    case "snapreq":
      return isUid(uid) ? { t, uid } : null;
    case "here":
      return isUid(uid) && isNumber(m.since) ? { t, uid, since: m.since } : null;
    case "join": {
      const { boxes = 0 } = m;
      const isValid = isUid(uid) && isFields(look) && isPoint(home) && isCount(boxes);
      return isValid ? { t, uid, look: readLook(uid, look), home, boxes } : null;
    }
    case "snap": {
      const { to, owned, trail, at, alive, kos, boxes } = m;
      if (!isUid(uid) || !isUid(to) || !isFields(look) || !isPoint(home) || !isPoint(at)) return null;
      if (!isNumbers(owned) || !isNumbers(trail) || typeof alive !== "boolean") return null;
      if (!isCount(kos) || !isCount(boxes)) return null;
      return {
        t,
        uid,
        to,
        look: readLook(uid, look),
        home,
        owned,
        trail: firstCells(trail),
        at,
        alive,
        kos,
        boxes,
        idle: m.idle === true,
      };
    }
    case "cap":
      return isUid(uid) && isNumbers(m.runs) ? { t, uid, runs: m.runs, time: readTime(m) } : null;
    case "dead":
      return isUid(uid) && (by === null || isUid(by)) ? { t, uid, by } : null;
    case "cut":
      return isUid(m.victim) && isUid(by) && isCount(m.at)
        ? { t, victim: m.victim, by, at: m.at, time: readTime(m) }
        : null;
    case "line":
      return isUid(uid) && isNumbers(m.cells) ? { t, uid, cells: firstCells(m.cells) } : null;
    case "box": {
      const { x, y } = m;
      return isBoxId(nid) && isNumber(x) && isNumber(y)
        ? { t, nid, x, y, k: m.k === "HUNT" ? m.k : undefined }
        : null;
    }
    case "took":
      return isBoxId(nid) && isUid(by) ? { t, nid, by } : null;
    default:
      t satisfies never;
      return null;
  }
}
