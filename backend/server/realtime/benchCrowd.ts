/** A process of the benchmark that plays clients, so that their work does not count as the server's delay. */
import { once } from "node:events";
import { setTimeout as wait } from "node:timers/promises";
import { type Account, broadcastFrame, joinedSocket, onBroadcast } from "./testSockets";

export interface Crowd {
  url: string;
  rooms: { topic: string; players: Account[] }[];
  /** Each calls again as soon as it has its answer. */
  callers: Account[];
}

/** Position messages a second, as a match sends them. */
const RATE = 20;
const SECONDS = 6;
/** The first second warms the code of both sides. */
const FIRST_MEASURED = RATE;

async function play(url: string, { topic, players }: Crowd["rooms"][number]) {
  const delays: number[] = [];
  const sockets = await Promise.all(
    players.map((player) => joinedSocket(url, topic, player, { headers: { "x-forwarded-for": player.id } })),
  );
  for (const socket of sockets)
    onBroadcast<{ n: number; sent: number }>(socket, ({ n, sent }) => {
      if (n >= FIRST_MEASURED) delays.push(performance.now() - sent);
    });
  return async (): Promise<number[]> => {
    await Promise.all(
      sockets.map(async (socket) => {
        const start = performance.now() + Math.random() * (1000 / RATE);
        for (let n = 0; n < RATE * SECONDS; n++) {
          await wait(start + (n * 1000) / RATE - performance.now());
          socket.send(
            broadcastFrame(topic, JSON.stringify({ n, sent: performance.now(), moves: "x".repeat(300) })),
          );
        }
      }),
    );
    const expected = players.length * (players.length - 1) * (RATE * SECONDS - FIRST_MEASURED);
    for (let late = 0; late < 100 && delays.length < expected; late++) await wait(100);
    if (delays.length !== expected) throw new Error(`${delays.length} of ${expected} messages arrived`);
    return delays;
  };
}

async function keepCalling(url: string, { token }: Account): Promise<number[]> {
  const headers = { authorization: `Bearer ${token}` };
  const calls = [
    ["public_leaderboard?order=level.desc&limit=25"],
    ["rpc/credit_my_progress", '{"p_xp":1,"p_coins":1}'],
    ["rpc/get_daily_missions", "{}"],
  ];
  const end = performance.now() + SECONDS * 1000;
  for (let n = 0; performance.now() < end; n++) {
    const [path, body] = calls[n % calls.length];
    const answer = await fetch(`${url}/rest/v1/${path}`, { method: body ? "POST" : "GET", headers, body });
    const text = await answer.text();
    if (!answer.ok) throw new Error(text);
  }
  return [];
}

const [{ url, rooms, callers }] = (await once(process, "message")) as [Crowd];
const matches = await Promise.all(rooms.map((room) => play(url, room)));
process.send!("ready");
await once(process, "message");
const delays = await Promise.all([
  ...matches.map((run) => run()),
  ...callers.map((one) => keepCalling(url, one)),
]);
process.send!(delays.flat(), () => process.exit());
