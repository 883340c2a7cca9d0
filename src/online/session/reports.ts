/** The messages that a client sends about its own entities and boxes. */
import { encodeOwnedRuns, encodeRuns, positionStamp } from "../../sim/peers/codec";
import type { MatchEntity, MatchState, NetHooks, Pickup } from "../../sim/types";
import { serverClockNow } from "../serverClock";
import { type MoveEntry, netLook, type PeerMessage, type SnapMessage } from "../wire";

/** Whether this client controls the entity. */
export const isDriven = (entity: MatchEntity): boolean => !entity.remote && !entity.departed;

/**
 * Turns events of the simulation into messages. Land and cuts carry a time, and `serverClockNow()
 * / 1000` brings it to the seconds that the messages use. A new box is announced only if it has a
 * `nid`, since peers could not name it in a later "took".
 */
export function newsHooks(send: (message: PeerMessage) => void): NetHooks {
  return {
    onDeath: ({ uid }, by) => send({ t: "dead", uid, by }),
    onCapture: ({ uid }, cells) =>
      send({ t: "cap", uid, runs: encodeRuns(cells), time: serverClockNow() / 1000 }),
    onCut: (victim, cutter, cell) =>
      send({ t: "cut", victim: victim.uid, by: cutter.uid, at: cell, time: serverClockNow() / 1000 }),
    onLine: ({ uid }, cells) => send({ t: "line", uid, cells }),
    onBoxSpawn: (box) => box.nid && send(boxMessage(box, box.nid)),
    onBoxTaken: (nid, taker) => send({ t: "took", nid, by: taker.uid }),
  };
}

/**
 * Serves both the hook for new boxes and `boxMessages`. A kind other than "HUNT" leaves `k`
 * undefined.
 */
export function boxMessage({ x, y, kind }: Pickup, nid: string): PeerMessage {
  return { t: "box", nid, x, y, k: kind === "HUNT" ? kind : undefined };
}

/** Takes the cells that the entity has entered since its last entry. */
export function takeMoveEntry(game: MatchState, entity: MatchEntity): MoveEntry {
  const { uid, visited, speed, kos, boxes, alive } = entity;
  // A new list, not an emptied one: `visited` still holds the old one, which is read below. Doing
  // so before the check of `alive` also drops the last cells of a fallen entity, so they can't
  // turn up in a later entry.
  entity.visited = [];
  if (!alive) return { uid, cells: [], dir: entity.dir, speed, kos, boxes };
  const dir = entity.queued ?? entity.dir;
  const cells = visited.map(({ cell }) => cell);
  // A step without a time counts as 0, so `times` stays as long as `cells` and both match by
  // index.
  const times = visited.map(({ at = 0 }) => at);
  return { uid, cells, times, dir, speed, kos, boxes, p: positionStamp(game, entity) };
}

export function snapMessage(game: MatchState, entity: MatchEntity, to: string): SnapMessage {
  const { uid, home, cx, cy, alive, kos, boxes } = entity;
  const owned = encodeOwnedRuns(game, entity);
  // A copy, so that steps taken after this call don't change the message.
  const trail = entity.trail.slice();
  return {
    t: "snap",
    uid,
    to,
    look: netLook(entity),
    home,
    owned,
    trail,
    at: { x: cx, y: cy },
    alive,
    kos,
    boxes,
  };
}

/** Every box that lies on the ground when its turn comes. */
export function* boxMessages(game: MatchState): Generator<PeerMessage> {
  for (const box of game.pickups) if (box.nid && !box.taken) yield boxMessage(box, box.nid);
}
