/** Makes up frames and requests that are nearly right: wrong types, deep, huge, cut short. */
import { broadcastFrame } from "./realtime/testSockets";

interface Named {
  name: string;
  /** Columns or parameters. */
  fields: string[];
}

/**
 * All chance here comes from `random`, so a seeded one makes the same frames and requests again.
 */
export interface Stranger {
  /**
   * Must stay below 1, or `pick` reads past the end of its list. It is also called without its
   * object, so it cannot use `this`.
   */
  random(): number;
  /** Both empty when signed out. */
  id: string;
  token: string;
  /** The channel of those it wants to disturb. */
  topic: string;
  /**
   * Neither this list nor the next may be empty, since the name of a picked entry is read at once.
   */
  tables: Named[];
  procedures: Named[];
}

/**
 * For example, nested(2) is "[[]]".
 */
const nested = (depth: number) => "[".repeat(depth) + "]".repeat(depth);

const TEXTS = [
  "",
  "constructor",
  "__proto__",
  "\0",
  "\ud800",
  "NaN",
  "{{{{{{{{",
  "' or true --",
  "summer",
  "QM-1234",
];

/** As JSON, since some are too deep to be written from a value. */
const VALUES = [
  ...["null", "true", "0", "1", "-1", "0.5", "2147483647", "-9223372036854775808", "1e308", "1e999"],
  ...["[]", "{}", "[null]", '{"toString":1}', '{"__proto__":{"a":1}}'],
  ...[nested(10), nested(6000), `${'{"a":'.repeat(2000)}1${"}".repeat(2000)}`],
  ...[...TEXTS, "[".repeat(12_000), "x".repeat(60_000), "x".repeat(300_000)].map((text) =>
    JSON.stringify(text),
  ),
];

/**
 * With four entries, a random 0.5 gives index 2. An entry that stands twice in a list is twice as
 * likely, which is how the lists below set their odds.
 */
function pick<T>({ random }: Stranger, list: readonly T[]): T {
  return list[Math.floor(random() * list.length)];
}

/** The JSON of a value in which each part is swapped by this chance; now and then it is cut short. */
function spoil(stranger: Stranger, whole: unknown, chance: number): string {
  // The chance is taken at the root too, so the whole value may be swapped; a swapped part is not
  // looked into further. Keys are written without escaping, so they must not contain quotes or
  // backslashes. Arrays in a template join with commas, which JSON needs.
  const write = (value: unknown): string => {
    if (stranger.random() < chance) return pick(stranger, VALUES);
    if (Array.isArray(value)) return `[${value.map(write)}]`;
    if (value === null || typeof value !== "object") return JSON.stringify(value);
    return `{${Object.entries(value).map(([key, part]) => `"${key}":${write(part)}`)}}`;
  };
  const text = write(whole);
  return stranger.random() < 0.05 ? text.slice(0, stranger.random() * text.length) : text;
}

/**
 * About three in ten are binary broadcasts, the others are JSON text.
 */
export function strangeFrame(stranger: Stranger): string | Buffer {
  const { random, id, token, topic } = stranger;
  if (random() < 0.3) {
    const frame = broadcastFrame(topic, spoil(stranger, { moves: [1, 2] }, 0.3));
    // Spoils one of the first seven bytes. The buffer drops the fraction, so the new byte is 0 to
    // 39.
    if (random() < 0.4) frame[Math.floor(random() * 7)] = random() * 40;
    return random() < 0.1 ? frame.subarray(0, random() * 40) : frame;
  }
  const feed = {
    event: "*",
    schema: "public",
    table: pick(stranger, stranger.tables).name,
    filter: `id=eq.${id}`,
  };
  // Half the picks of the key are the stranger's own. Three in five ask for no row changes; the
  // others repeat the same feed once or 40 times.
  const config = {
    private: true,
    presence: {
      key: pick(stranger, [`u:${id}`, `u:${id}`, "watch-1", pick(stranger, TEXTS)]),
      enabled: true,
    },
    postgres_changes: Array(pick(stranger, [0, 0, 0, 1, 40])).fill(feed),
  };
  // `pick` gets a finished list, so the random numbers for the third kind of event are drawn even
  // when another one is taken.
  const [event, payload] = pick<[string, object]>(stranger, [
    ["phx_join", { access_token: token, config }],
    ["presence", { event: "track", payload: { uid: id, phx_ref: "1", metas: [] } }],
    ["access_token", { access_token: token }],
    [pick(stranger, ["phx_leave", "heartbeat", "broadcast"]), {}],
  ]);
  return spoil(stranger, ["1", "2", `realtime:${topic}`, event, payload], 0.1);
}

export function strangeRequest(stranger: Stranger) {
  const [method, path, body] = pick(stranger, [tableRequest, procedureRequest, accountRequest])(stranger);
  // Signed out, the empty token makes this header an empty text, not a missing one.
  const headers = {
    authorization: stranger.random() < 0.05 ? "Bearer a.b.c" : stranger.token && `Bearer ${stranger.token}`,
    accept: pick(stranger, ["*/*", "application/vnd.pgrst.object+json"]),
    prefer: pick(stranger, ["", "return=representation", "resolution=merge-duplicates"]),
  };
  // `breaksOff` changes nothing in the request itself; it tells the caller to act on it.
  return { method, path, headers, body: spoil(stranger, body, 0.15), breaksOff: stranger.random() < 0.03 };
}

type Request = [method: string, path: string, body: unknown];

function tableRequest(stranger: Stranger): Request {
  const { name, fields } = pick(stranger, stranger.tables);
  // One name is picked and then repeated, so 110 means the same column 110 times, joined by
  // commas.
  const columns = () => Array(pick(stranger, [1, 1, 2, 110])).fill(pick(stranger, [...fields, "*"]));
  // The cut keeps the longest values, of 300,000 characters, out of the address.
  const value = pick(stranger, [stranger.id, pick(stranger, TEXTS), pick(stranger, VALUES).slice(0, 5000)]);
  const test = pick(stranger, [
    `eq.${value}`,
    `not.gt.${value}`,
    `in.(${value})`,
    "is.true",
    "is.null",
    value,
  ]);
  const query = new URLSearchParams([
    ["select", `${columns()}`],
    [pick(stranger, fields), test],
    [pick(stranger, ["order", "limit", "offset", "on_conflict"]), `${columns()}`],
  ]);
  // If both picks hit the same field, the row has just that one, with the value 1.
  const row = { [pick(stranger, fields)]: stranger.id, [pick(stranger, fields)]: 1 };
  const body = pick(stranger, [row, row, [row, row], Array(500).fill(row)]);
  return [
    pick(stranger, ["GET", "GET", "POST", "PATCH", "DELETE", "PUT"]),
    `/rest/v1/${name}?${query}`,
    body,
  ];
}

/**
 * Names every parameter of the procedure, so that wrong arguments come mostly from `spoil`.
 */
function procedureRequest(stranger: Stranger): Request {
  const { name, fields } = pick(stranger, stranger.procedures);
  const params = fields.map((field) => [
    field,
    field.endsWith("_id") ? stranger.id : pick(stranger, [0, 1, null]),
  ]);
  return ["POST", `/rest/v1/rpc/${name}`, Object.fromEntries(params)];
}

function accountRequest(stranger: Stranger): Request {
  // The values are JSON, where the lone surrogate is written as an escape; encodeURIComponent
  // would throw on a raw one.
  const odd = encodeURIComponent(pick(stranger, VALUES).slice(0, 100));
  const [method, path] = pick(stranger, [
    ["POST", "/auth/v1/signup"],
    ["POST", `/auth/v1/token?grant_type=${pick(stranger, ["password", "refresh_token", odd])}`],
    ["POST", `/auth/v1/logout?scope=${pick(stranger, ["%00", odd])}`],
    ["PUT", "/auth/v1/user"],
    ["POST", "/functions/v1/kid-signup"],
    ["GET", pick(stranger, ["*", `/${odd}.js`, `/rest/v1/${odd}`, "/rest/v1/%E0", "http://["])],
  ]);
  // Just 20 addresses, so that sign-ups meet accounts which exist already.
  const email = `${Math.floor(stranger.random() * 20)}@strange.example`;
  const password = pick(stranger, ["short", "short", "long enough"]);
  return [method, path, { email, password, username: "SunnyOtter4821", refresh_token: "x", data: { a: 1 } }];
}
