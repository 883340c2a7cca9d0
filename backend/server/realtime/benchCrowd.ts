/** A process of the benchmark that plays clients, so that their work does not count as the server's delay. */
import { once } from "node:events";
import { setTimeout as wait } from "node:timers/promises";
import {
  type Account,
  askToJoin,
  broadcastFrame,
  joinedSocket,
  onBroadcast,
  openSocket,
} from "./testSockets";

export interface Crowd {
  url: string;
  rooms: { topic: string; players: Account[] }[];
  /** Each calls again as soon as it has its answer. */
  callers: Account[];
  /** Each changes its own row as fast as it can. */
  writers: Account[];
  /** In each the first player starts one round after the other, and the second waits for the news. */
  lobbies: Account[][];
}

/** Position messages a second, as a match sends them. */
const RATE = 20;
/**
 * Holds for each kind of load. A match player sends 20 * 6 = 120 messages, of which numbers 20 to
 * 119 are measured.
 */
const SECONDS = 6;
/** The first second warms the code of both sides. */
const FIRST_MEASURED = RATE;
const WRITES_AT_ONCE = 32;

/**
 * Joins all players and hands back the sending part as a function, so that each room can be
 * connected before any match begins. The listeners set here fill the list that the returned
 * function waits for.
 */
async function play(url: string, { topic, players }: Crowd["rooms"][number]) {
  const delays: number[] = [];
  const sockets = await Promise.all(
    players.map((player) => joinedSocket(url, topic, player, { headers: { "x-forwarded-for": player.id } })),
  );
  for (const socket of sockets)
    onBroadcast<{ n: number; sent: number }>(socket, ({ n, sent }) => {
      // Sender and listener live in this one process, so both times come from the same clock.
      if (n >= FIRST_MEASURED) delays.push(performance.now() - sent);
    });
  return async (): Promise<number[]> => {
    await Promise.all(
      sockets.map(async (socket) => {
        // Up to 50 ms of offset, so that the players do not all send at the same moment.
        const start = performance.now() + Math.random() * (1000 / RATE);
        for (let n = 0; n < RATE * SECONDS; n++) {
          // Counted from the start and not from the last message, so late timers do not add up:
          // message 40 is due 2000 ms after the start, however late 39 was.
          await wait(start + (n * 1000) / RATE - performance.now());
          socket.send(
            broadcastFrame(topic, JSON.stringify({ n, sent: performance.now(), moves: "x".repeat(300) })),
          );
        }
      }),
    );
    // Nobody hears their own messages: four players make 4 * 3 * 100 = 1200 delays.
    const expected = players.length * (players.length - 1) * (RATE * SECONDS - FIRST_MEASURED);
    // Stragglers get about ten seconds. After that a lost message fails the run instead of
    // flattering the result.
    for (let late = 0; late < 100 && delays.length < expected; late++) await wait(100);
    if (delays.length !== expected) throw new Error(`${delays.length} of ${expected} messages arrived`);
    return delays;
  };
}

async function ask(url: string, { token }: Account, method: string, path: string, body?: object) {
  const headers = { authorization: `Bearer ${token}`, prefer: "return=representation" };
  const answer = await fetch(`${url}/rest/v1/${path}`, {
    method,
    headers,
    body: body && JSON.stringify(body),
  });
  const text = await answer.text();
  if (!answer.ok) throw new Error(text);
  // An empty body is returned as it is, since JSON.parse would throw on it.
  return text && JSON.parse(text);
}

async function keepCalling(url: string, caller: Account): Promise<number[]> {
  const calls: [method: string, path: string, body?: object][] = [
    ["GET", "public_leaderboard?order=level.desc&limit=25"],
    ["POST", "rpc/credit_my_progress", { p_xp: 1, p_coins: 1 }],
    ["POST", "rpc/get_daily_missions", {}],
  ];
  const end = performance.now() + SECONDS * 1000;
  for (let n = 0; performance.now() < end; n++) await ask(url, caller, ...calls[n % calls.length]);
  // These calls are only load; the empty list adds nothing to the measured delays.
  return [];
}

/**
 * Resolves only once the feed is accepted, so a change made afterwards has a listener.
 */
async function follow(url: string, { token }: Account, table: string, id: string) {
  const socket = await openSocket(url);
  const feed = { event: "UPDATE", schema: "public", table, filter: `id=eq.${id}` };
  const status = await askToJoin(socket, table, token, { postgres_changes: [feed] });
  if (status !== "ok") throw new Error(`No feed of ${table}`);
  return socket;
}

async function keepWriting(url: string, writer: Account): Promise<number[]> {
  await follow(url, writer, "profiles", writer.id); // a change that nobody hears of costs nothing
  const end = performance.now() + SECONDS * 1000;
  const write = async (line: number) => {
    for (let n = line; performance.now() < end; n += WRITES_AT_ONCE)
      await ask(url, writer, "PATCH", `profiles?id=eq.${writer.id}`, { hat_color: `#${100_000 + n}` });
  };
  await Promise.all(Array.from({ length: WRITES_AT_ONCE }, (_, line) => write(line)));
  return [];
}

async function startRounds(url: string, [host, guest]: Account[]): Promise<number[]> {
  const [room] = await ask(url, host, "POST", "rooms", { code: "QM-1234", host_id: host.id, seed: 1 });
  const news = await follow(url, guest, "rooms", room.id);
  const delays: number[] = [];
  const end = performance.now() + SECONDS * 1000;
  for (let round = 1; performance.now() < end; round++) {
    await wait(500);
    const start = performance.now();
    // Listens before the call, because the news may arrive ahead of the answer and would then be
    // missed, leaving the round waiting for ever.
    const heard = once(news, "message");
    const [name, params] = round === 1 ? ["match", {}] : ["next_round", { p_round: round }];
    await ask(url, host, "POST", `rpc/online_start_${name}`, { p_room_id: room.id, ...params });
    await heard;
    delays.push(performance.now() - start);
  }
  return delays;
}

const [{ url, rooms, callers, writers, lobbies }] = (await once(process, "message")) as [Crowd];
const matches = await Promise.all(rooms.map((room) => play(url, room)));
process.send!("ready");
// Any second message starts the run, for all kinds of load at once.
await once(process, "message");
const delays = await Promise.all([
  ...matches.map((run) => run()),
  ...callers.map((one) => keepCalling(url, one)),
  ...writers.map((one) => keepWriting(url, one)),
  ...lobbies.map((one) => startRounds(url, one)),
]);
// Exits only when the list has been handed over; the open sockets would otherwise keep the process
// alive.
process.send!(delays.flat(), () => process.exit());
