import type { Duplex } from "node:stream";
import type { WebSocket } from "ws";
import type { Claims } from "../db";
import type { Envelope } from "./frames";
import type { Rights } from "./rights";

/** What may wait for a slow client, in bytes; beyond it the client is cut off, since nobody waits for it. */
const QUEUE_LIMIT = 4 * 1024 * 1024;
/** What may wait for all clients together, in bytes. */
const ALL_QUEUES_LIMIT = 128 * 1024 * 1024;
/** Replies that may wait for one client: far more than the game ever asks for at once. */
const REPLIES_LIMIT = 100;
/** In bytes; more is not held back for a common write. */
const GATHER_LIMIT = 64 * 1024;
const GOODBYE_MS = 500;

/** One connection. */
export interface Peer {
  socket: WebSocket;
  /** The line below the socket. */
  stream: Duplex;
  address: string;
  /** The app's public key, which stands in for a token while nobody is signed in. */
  key: string;
  /** By topic. */
  members: Map<string, Member>;
  /** Pings without an answer. */
  missed: number;
  /** Replies that still wait to be sent. */
  replies: number;
}

/** A connection's place on one channel. */
export interface Member {
  peer: Peer;
  topic: string;
  /** Tells this stay from an earlier one on the same channel. */
  joinRef: string | null;
  caller: Claims;
  /** Only private channels carry broadcasts and presence; the others carry row changes. */
  isPrivate: boolean;
  /** On a private channel, once the database has answered. */
  rights: Rights | null;
  /** Presence key; empty for none. */
  key: string;
  /** Published presence record, null for none. */
  presence: Record<string, unknown> | null;
  /** How many row feeds it follows. */
  feeds: number;
}

/** The payload is JSON already: writing it is the costly part, and many may get the same. */
export function send(member: Member, event: string, payload: string): void {
  deliver(member.peer, messageTo(member, event, payload));
}

export function messageTo({ joinRef, topic }: Member, event: string, payload: string): string {
  return `[${JSON.stringify(joinRef)},null,${JSON.stringify(topic)},"${event}",${payload}]`;
}

export function reply(peer: Peer, to: Envelope, status: "ok" | "error", response: object = {}): void {
  const message = JSON.stringify([to.joinRef, to.ref, to.topic, "phx_reply", { status, response }]);
  countReply(peer, (sent) => deliver(peer, message, sent));
}

/** Whoever goes on asking reads the replies first. */
export function countReply(peer: Peer, send: (sent: () => void) => void): void {
  if (peer.replies >= REPLIES_LIMIT) return dismiss(peer, "flood");
  peer.replies++;
  send(() => peer.replies--);
}

export function deliver({ socket, stream }: Peer, message: string | Buffer, sent?: () => void): void {
  if (socket.bufferedAmount > QUEUE_LIMIT) socket.terminate();
  if (socket.readyState !== socket.OPEN) return;
  if (!stream.writableCorked) gather(stream);
  socket.send(message, sent);
  if (stream.writableLength > GATHER_LIMIT) stream.uncork();
}

/** Cuts off the slowest clients while too much waits for all together: many slow ones could fill the memory. */
export function cutSlowest(peers: Iterable<Peer>, limit = ALL_QUEUES_LIMIT): void {
  let waiting = 0;
  for (const { socket } of [...peers].sort((a, b) => a.socket.bufferedAmount - b.socket.bufferedAmount)) {
    waiting += socket.bufferedAmount;
    if (waiting > limit) socket.terminate();
  }
}

const gathering: Duplex[] = [];

/**
 * A write costs the same for one small message as for ten. All that one turn of the event loop brings for a listener
 * leaves in one write, so the further the server falls behind, the cheaper each message gets.
 */
function gather(stream: Duplex): void {
  stream.cork();
  if (gathering.push(stream) > 1) return;
  setImmediate(() => {
    for (const each of gathering.splice(0)) each.uncork();
  });
}

/** Says why a connection ends. It is heard no more, and one that goes on sending all the same is torn off. */
export function dismiss({ socket }: Peer, fault: "flood" | "nonsense"): void {
  if (fault === "flood") socket.close(1008, "Too many messages");
  else socket.close(1007, "Not understood");
  setTimeout(() => socket.terminate(), GOODBYE_MS).unref();
}
