import type { IncomingMessage } from "node:http";
import type { Duplex } from "node:stream";
import { WebSocketServer } from "ws";
import { SENDER_LIMITS } from "../../../src/core/senderLimits";
import type { Auth } from "../auth";
import type { Claims, Database } from "../db";
import { logError } from "../http";
import type { Turns } from "../turns";
import { newPurse, spend } from "./budget";
import { appear, broadcast, forgetRestedSenders, newChannels } from "./channels";
import { readBroadcast, readMessage } from "./frames";
import { countReply, cutSlowest, dismiss, type Peer, reply } from "./member";
import { expel, join, leave, type Relay, renew, reviewAll } from "./membership";
import type { RowFeeds } from "./rowFeeds";

/** Between two pings, in ms; a client that leaves three of them unanswered counts as gone. */
const PING_MS = 3000;
/** Between two looks at what waits for slow clients, in ms. */
const QUEUES_MS = 500;
/** Between two readings of everybody's rights, in ms. */
const REVIEW_MS = 15_000;
/**
 * A frame that comes in pieces, and a message of several frames, are kept in their pieces until they are whole. Each
 * costs some hundred bytes, even if it brings a single one. Browsers split long messages.
 */
const PIECES = { maxFragments: 64, maxBufferedChunks: 1024 };

interface Realtime {
  upgrade(req: IncomingMessage, socket: Duplex, head: Buffer, address: string): void;
  close(): void;
}

/** Channels with broadcasts, presence and row changes, as the hosted service's client library speaks. */
export function realtimeService(db: Database, auth: Auth, turns: Turns, feeds: RowFeeds): Realtime {
  const maxPayload = SENDER_LIMITS.frameBytes;
  const server = new WebSocketServer({
    noServer: true,
    maxPayload,
    perMessageDeflate: false,
    autoPong: false,
    ...PIECES,
  });
  const relay: Relay = { db, auth, turns, channels: newChannels(), feeds };
  const peers = new Set<Peer>();

  const pulse = setInterval(() => {
    for (const peer of peers) {
      if (++peer.missed > 3) peer.socket.terminate();
      else peer.socket.ping();
      for (const member of peer.members.values()) if (isExpired(member.caller)) expel(relay, member);
    }
    forgetRestedSenders(relay.channels);
  }, PING_MS);
  const queues = setInterval(() => cutSlowest(peers), QUEUES_MS);
  const reviews = setInterval(() => reviewAll(relay).catch(logError), REVIEW_MS);

  return {
    upgrade(req, stream, head, address) {
      const key = new URL(req.url ?? "/", "http://local").searchParams.get("apikey") ?? "";
      server.handleUpgrade(req, stream, head, (socket) => {
        const peer: Peer = { socket, stream, address, key, members: new Map(), missed: 0, replies: 0 };
        peers.add(peer);
        socket.on("close", () => peers.delete(peer));
        listenTo(relay, peer);
      });
    },
    close() {
      clearInterval(pulse);
      clearInterval(queues);
      clearInterval(reviews);
      for (const peer of peers) {
        for (const member of peer.members.values()) relay.feeds.end(member);
        peer.socket.terminate();
      }
      server.close();
    },
  };
}

/** Whatever goes wrong with what a connection sends ends that connection, and nothing else. */
function listenTo(relay: Relay, peer: Peer): void {
  const { socket } = peer;
  const purse = newPurse(SENDER_LIMITS.messages);

  function admit(frame: Buffer): boolean {
    if (socket.readyState !== socket.OPEN) return false;
    peer.missed = 0;
    const covered = spend(purse, 1, frame.length);
    if (!covered) dismiss(peer, "flood");
    return covered;
  }

  socket.on("ping", (data) => {
    if (admit(data)) countReply(peer, (sent) => socket.pong(data, false, sent));
  });
  socket.on("pong", admit);
  socket.on("message", (frame: Buffer, isBinary) => {
    if (admit(frame)) receive(relay, peer, frame, isBinary).catch(() => dismiss(peer, "nonsense"));
  });
  socket.on("error", () => socket.terminate());
  socket.on("close", () => {
    for (const member of peer.members.values()) leave(relay, member);
  });
}

async function receive(relay: Relay, peer: Peer, frame: Buffer, isBinary: boolean): Promise<void> {
  if (isBinary) {
    if (peer.members.size === 0) throw new Error("Nobody to tell"); // the game joins a channel first
    const message = readBroadcast(frame);
    const sender = peer.members.get(message.topic);
    if (sender) broadcast(relay.channels, sender, message);
    return;
  }
  const message = readMessage(frame);
  const member = peer.members.get(message.topic);
  switch (message.event) {
    case "heartbeat":
      return reply(peer, message, "ok");
    case "phx_join":
      return join(relay, peer, message);
    case "phx_leave":
      if (member) leave(relay, member);
      return reply(peer, message, "ok");
    case "access_token":
      return member && renew(relay, member, message.token);
    case "presence":
      return member && reply(peer, message, appear(relay.channels, member, message.record) ? "ok" : "error");
  }
}

function isExpired(caller: Claims): boolean {
  return caller.role === "authenticated" && caller.exp < Date.now() / 1000;
}
