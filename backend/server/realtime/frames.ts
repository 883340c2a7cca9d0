/** The one place where what a connection sends is checked. Whatever has no known shape throws. */
import { parseJson, record } from "../json";

/** In bytes. The largest honest text frame is a join with its token. */
const TEXT_FRAME_LIMIT = 16 * 1024;
/** Refs, topics, events, keys and filters: all that the server keeps or sends back. */
const NAME_LIMIT = 200;

/** First byte of a broadcast, as it comes in and as it goes out. */
const PUSH = 3;
const BROADCAST = 4;
const JSON_ENCODING = 1;

/** A wish to hear of a table's changes. */
export interface FeedWish {
  schema: string;
  table: string;
  event: string;
  filter?: string;
}

export interface Join {
  event: "phx_join";
  /** Empty while nobody is signed in. */
  token: string;
  isPrivate: boolean;
  /** Presence key; empty for none. */
  key: string;
  wantsPresence: boolean;
  feeds: FeedWish[];
}

type Request =
  | Join
  | { event: "access_token"; token: string }
  /** The record to publish; null takes it back. */
  | { event: "presence"; record: Record<string, unknown> | null }
  | { event: "phx_leave" | "heartbeat" | "other" };

/** What a reply names. */
export interface Envelope {
  joinRef: string | null;
  ref: string | null;
  topic: string;
}

/** A text frame is the list [join ref, ref, topic, event, payload]. */
export function readMessage(frame: Buffer): Envelope & Request {
  const list = frame.length <= TEXT_FRAME_LIMIT && parseJson(frame.toString("utf8"));
  if (!Array.isArray(list) || list.length !== 5) throw new Error("Not a message");
  const [joinRef, ref, topic, event, payload] = list;
  return {
    joinRef: joinRef === null ? null : text(joinRef),
    ref: ref === null ? null : text(ref),
    topic: text(topic),
    ...requestOf(text(event), record(payload)),
  };
}

function requestOf(event: string, payload: Record<string, unknown>): Request {
  const token = text(payload.access_token ?? "", TEXT_FRAME_LIMIT);
  switch (event) {
    case "phx_join": {
      const config = record(payload.config);
      const presence = record(config.presence);
      return {
        event,
        token,
        isPrivate: config.private === true,
        key: text(presence.key ?? ""),
        wantsPresence: presence.enabled === true,
        feeds: Array.isArray(config.postgres_changes) ? config.postgres_changes.map(wishOf) : [],
      };
    }
    case "access_token":
      return { event, token };
    case "presence":
      return { event, record: payload.event === "track" ? record(payload.payload) : null };
    default:
      return { event: event === "phx_leave" || event === "heartbeat" ? event : "other" };
  }
}

function wishOf(value: unknown): FeedWish {
  const { schema = "", table = "", event, filter } = record(value);
  const wish = { schema: text(schema), table: text(table), event: text(event) };
  return filter === undefined ? wish : { ...wish, filter: text(filter) };
}

function text(value: unknown, limit = NAME_LIMIT): string {
  if (typeof value !== "string" || value.length > limit) throw new Error("Not a text");
  return value;
}

export interface Broadcast {
  topic: string;
  /** In bytes. */
  size: number;
  /** The frame as listeners get it. Throws when they could not read it, and to find that out costs the most. */
  relayed(): Buffer;
}

/** A binary frame: its kind, five sizes and an encoding, then join ref, ref, topic, event, metadata and payload. */
export function readBroadcast(frame: Buffer): Broadcast {
  const [kind, joinRefSize, refSize, topicSize, eventSize, metaSize, encoding] = frame;
  const topicAt = 7 + joinRefSize + refSize;
  const metaAt = topicAt + topicSize + eventSize;
  const payloadAt = metaAt + metaSize;
  if (kind !== PUSH || !(frame.length >= payloadAt)) throw new Error("Not a broadcast");
  return {
    topic: frame.toString("latin1", topicAt, topicAt + topicSize),
    size: frame.length,
    relayed() {
      // The client library parses both without a guard: bad JSON would throw at every listener.
      if (metaSize > 0) parseJson(frame.toString("utf8", metaAt, payloadAt));
      if (encoding === JSON_ENCODING) parseJson(frame.toString("utf8", payloadAt));
      const head = Buffer.from([BROADCAST, topicSize, eventSize, metaSize, encoding]);
      return Buffer.concat([head, frame.subarray(topicAt)]);
    },
  };
}
