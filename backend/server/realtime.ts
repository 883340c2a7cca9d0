import { randomUUID } from "node:crypto";
import type { IncomingMessage } from "node:http";
import type { Duplex } from "node:stream";
import { type RawData, type WebSocket, WebSocketServer } from "ws";
import type { Auth } from "./auth";
import { type Claims, type Database, NOBODY } from "./db";
import { logError, record } from "./http";
import { type Feed, rowFeeds } from "./rowFeeds";

/** Largest message a client may send, in bytes. */
const FRAME_LIMIT = 256 * 1024;
/** What may wait for a slow client, in bytes; beyond it the client is cut off, since nobody waits for it. */
const QUEUE_LIMIT = 2 * 1024 * 1024;
/** Messages a second that a client may go on sending, and how many it may send at once. */
const RATE = 100;
const BURST = 300;
const CHANNEL_LIMIT = 50;
const PRESENCE_LIMIT = 4096;
/** Between two signs of life, in ms; after three without an answer a client counts as gone. */
const PING_MS = 3000;

/** First byte of a broadcast, as it comes in and as it goes out. */
const PUSH = 3;
const BROADCAST = 4;

/** One connection. */
interface Peer {
  socket: WebSocket;
  /** The app's public key, which stands in for a token while nobody is signed in. */
  key: string;
  /** By topic. */
  members: Map<string, Member>;
  /** Pings without an answer. */
  missed: number;
  /** Messages it may send now. */
  tokens: number;
  /** When `tokens` was right, ms. */
  countedAt: number;
}

/** A connection's place on one channel. */
export interface Member {
  peer: Peer;
  topic: string;
  /** Tells this stay from an earlier one on the same channel. */
  joinRef: string;
  caller: Claims;
  /** Only private channels carry broadcasts and presence; the others carry row changes. */
  rights: Rights;
  /** Presence key. */
  key: string;
  /** Published presence record, null for none. */
  presence: Record<string, unknown> | null;
  feeds: Feed[];
}

interface Rights {
  hears: boolean;
  speaks: boolean;
  sees: boolean;
  appears: boolean;
}

const NO_RIGHTS: Rights = { hears: false, speaks: false, sees: false, appears: false };

export interface Realtime {
  upgrade(req: IncomingMessage, socket: Duplex, head: Buffer): void;
  close(): void;
}

/** Channels with broadcasts, presence and row changes, as the hosted service's client library speaks. */
export async function realtimeService(db: Database, auth: Auth): Promise<Realtime> {
  const server = new WebSocketServer({ noServer: true, maxPayload: FRAME_LIMIT, perMessageDeflate: false });
  const peers = new Set<Peer>();
  const channels = new Map<string, Set<Member>>();
  const feeds = await rowFeeds(db, send);

  const pulse = setInterval(() => {
    for (const peer of peers) {
      if (++peer.missed > 3) peer.socket.terminate();
      else peer.socket.ping();
      for (const member of peer.members.values()) if (isExpired(member.caller)) expel(member);
    }
  }, PING_MS);

  function connect(socket: WebSocket, key: string): void {
    const peer: Peer = { socket, key, members: new Map(), missed: 0, tokens: BURST, countedAt: Date.now() };
    peers.add(peer);
    socket.on("pong", () => {
      peer.missed = 0;
    });
    socket.on("message", (data, isBinary) => {
      peer.missed = 0;
      if (!mayGoOn(peer)) return socket.close(1008, "Too many messages");
      try {
        if (isBinary) broadcast(peer, bytesOf(data));
        else receive(peer, JSON.parse(bytesOf(data).toString("utf8")));
      } catch {
        socket.close(1007, "Not understood");
      }
    });
    socket.on("error", () => socket.terminate());
    socket.on("close", () => {
      peers.delete(peer);
      for (const member of peer.members.values()) leave(member);
    });
  }

  /** A text message: [join ref, ref, topic, event, payload]. */
  function receive(peer: Peer, message: unknown): void {
    if (!Array.isArray(message) || message.length !== 5) throw new Error("Not a message");
    const [joinRef, ref, topic, event, body] = message;
    const payload = record(body);
    const reply = (status: "ok" | "error", response: object = {}) =>
      deliver(peer, JSON.stringify([joinRef, ref, topic, "phx_reply", { status, response }]));
    if (topic === "phoenix") {
      reply("ok");
      return;
    }
    if (event === "phx_join") {
      join(peer, String(topic), String(joinRef), payload, reply).catch((error) => {
        logError(error);
        reply("error", { reason: "Something went wrong." });
      });
      return;
    }
    const member = peer.members.get(topic);
    if (event === "phx_leave") {
      if (member) leave(member);
      reply("ok");
      return;
    }
    if (!member) return;
    if (event === "access_token") void renew(member, String(payload.access_token));
    if (event === "presence") reply(appear(member, payload) ? "ok" : "error");
  }

  async function join(
    peer: Peer,
    topic: string,
    joinRef: string,
    payload: Record<string, unknown>,
    reply: (status: "ok" | "error", response?: object) => void,
  ): Promise<void> {
    const refuse = (reason: string) => reply("error", { reason });
    const old = peer.members.get(topic);
    if (old) leave(old);
    const caller = callerIn(peer, payload.access_token);
    if (!caller) return refuse("This sign-in has expired.");
    if (!topic.startsWith("realtime:") || peer.members.size >= CHANNEL_LIMIT)
      return refuse("No such channel.");
    const config = record(payload.config);
    const presence = record(config.presence);
    const key = String(presence.key || randomUUID());
    if (key.startsWith("u:") && !(caller.role === "authenticated" && key === `u:${caller.sub}`))
      return refuse("This presence belongs to another account.");
    const wanted = Array.isArray(config.postgres_changes) ? config.postgres_changes.map(record) : [];
    const member: Member = {
      peer,
      topic,
      joinRef,
      caller,
      rights: NO_RIGHTS,
      key,
      presence: null,
      feeds: [],
    };
    for (const feed of wanted) {
      const made = feeds.open(member, feed);
      if (!made) return refuse("These rows cannot be followed.");
      member.feeds.push(made);
    }
    // In place before the rights are known, so that a leave in the meantime finds it.
    peer.members.set(topic, member);
    if (config.private === true) {
      member.rights = await rightsOf(caller, topic);
      if (peer.members.get(topic) !== member) return;
      if (!member.rights.hears && !member.rights.sees) {
        leave(member);
        return refuse("You may not join this channel.");
      }
      const others = channels.get(topic) ?? new Set();
      channels.set(topic, others.add(member));
    }
    feeds.follow(member.feeds);
    reply("ok", { postgres_changes: wanted.map((feed, i) => ({ ...feed, id: member.feeds[i].id })) });
    if (member.rights.sees && presence.enabled === true) send(member, "presence_state", stateOf(topic));
  }

  /** Never to the sender, and to nobody who only counts the players from a menu. */
  function broadcast(peer: Peer, frame: Buffer): void {
    const [kind, joinRef, ref, topicSize, eventSize, metaSize, encoding] = frame;
    const start = 7 + joinRef + ref;
    const end = start + topicSize + eventSize + metaSize;
    if (kind !== PUSH || !(frame.length >= end)) throw new Error("Not a broadcast");
    const topic = frame.toString("latin1", start, start + topicSize);
    const sender = peer.members.get(topic);
    if (!sender?.rights.speaks) return;
    const head = Buffer.from([BROADCAST, topicSize, eventSize, metaSize, encoding]);
    const out = Buffer.concat([head, frame.subarray(start)]);
    for (const member of channels.get(topic) ?? []) {
      if (member.peer !== peer && member.rights.hears && !member.key.startsWith("watch-"))
        deliver(member.peer, out);
    }
  }

  function appear(member: Member, { event, payload }: Record<string, unknown>): boolean {
    if (!member.rights.appears || JSON.stringify(payload ?? {}).length > PRESENCE_LIMIT) return false;
    const old = member.presence;
    member.presence = event === "track" ? { ...record(payload), phx_ref: randomUUID() } : null;
    announce(member, member.presence, old);
    return true;
  }

  function announce(member: Member, joined: object | null, left: object | null): void {
    if (!joined && !left) return;
    const part = (meta: object | null) => (meta ? { [member.key]: { metas: [meta] } } : {});
    const diff = { joins: part(joined), leaves: part(left) };
    for (const other of channels.get(member.topic) ?? [])
      if (other.rights.sees) send(other, "presence_diff", diff);
  }

  function stateOf(topic: string): object {
    const state = new Map<string, { metas: object[] }>();
    for (const { key, presence } of channels.get(topic) ?? []) {
      if (!presence) continue;
      const entry = state.get(key) ?? { metas: [] };
      entry.metas.push(presence);
      state.set(key, entry);
    }
    return Object.fromEntries(state);
  }

  function leave(member: Member): void {
    if (member.peer.members.get(member.topic) === member) member.peer.members.delete(member.topic);
    feeds.end(member.feeds);
    const others = channels.get(member.topic);
    if (!others?.delete(member)) return;
    if (others.size === 0) channels.delete(member.topic);
    announce(member, null, member.presence);
  }

  /** The client library joins again by itself, with the token it has then. */
  function expel(member: Member): void {
    leave(member);
    send(member, "phx_error", {});
  }

  async function renew(member: Member, token: string): Promise<void> {
    const caller = callerIn(member.peer, token);
    const same = caller?.role === member.caller.role && idOf(caller) === idOf(member.caller);
    if (caller) member.caller = caller;
    if (!caller || (!same && member.rights !== NO_RIGHTS)) expel(member);
  }

  function callerIn(peer: Peer, token: unknown): Claims | null {
    return !token || token === peer.key ? NOBODY : auth.callerOf(String(token));
  }

  function rightsOf(caller: Claims, topic: string): Promise<Rights> {
    return db.as(caller, async (query) => {
      const [rights] = await query<Rights>(
        `select private.channel_allowed($1, 'broadcast', false) as hears,
          private.channel_allowed($1, 'broadcast', true) as speaks,
          private.channel_allowed($1, 'presence', false) as sees,
          private.channel_allowed($1, 'presence', true) as appears`,
        [topic.slice("realtime:".length)],
      );
      return rights;
    });
  }

  return {
    upgrade(req, socket, head) {
      const key = new URL(req.url ?? "/", "http://local").searchParams.get("apikey") ?? "";
      server.handleUpgrade(req, socket, head, (client) => connect(client, key));
    },
    close() {
      clearInterval(pulse);
      for (const peer of peers) peer.socket.terminate();
      server.close();
    },
  };
}

function send(member: Member, event: string, payload: object): void {
  deliver(member.peer, JSON.stringify([member.joinRef, null, member.topic, event, payload]));
}

function deliver(peer: Peer, message: string | Buffer): void {
  if (peer.socket.bufferedAmount > QUEUE_LIMIT) peer.socket.terminate();
  else if (peer.socket.readyState === peer.socket.OPEN) peer.socket.send(message);
}

function mayGoOn(peer: Peer): boolean {
  const now = Date.now();
  peer.tokens = Math.min(BURST, peer.tokens + ((now - peer.countedAt) / 1000) * RATE) - 1;
  peer.countedAt = now;
  return peer.tokens > 0;
}

function idOf(caller: Claims | null): string | null {
  return caller?.role === "authenticated" ? caller.sub : null;
}

function isExpired(caller: Claims): boolean {
  return caller.role === "authenticated" && caller.exp < Date.now() / 1000;
}

function bytesOf(data: RawData): Buffer {
  return Array.isArray(data) ? Buffer.concat(data) : Buffer.from(data as Buffer);
}
