/*
 * Measures how long broadcasts take from one client through the server to the others, in a room of
 * 16 and a world of 8. The two rows of a place share one run, in which all players join a channel
 * before the first sends. A run with lost or surplus messages throws instead of giving a figure.
 */
import { setTimeout as wait } from "node:timers/promises";
import type { BenchRow } from "../../src/core/bench";
import { startBackend } from "../testing";

/** Position messages a second, as a match sends them. */
const RATE = 20;
const SECONDS = 5;

/** Delays from sender to listener in ms, sorted; clients and server share this process and its one thread. */
async function delays(topic: string, event: string, clients: number): Promise<number[]> {
  const backend = await startBackend();
  const found: number[] = [];
  const channels = await Promise.all(
    Array.from({ length: clients }, async () => {
      const { id, client } = await backend.player();
      const presence = { key: `u:${id}`, enabled: true };
      const channel = client.channel(topic, { config: { private: true, presence } });
      channel.on("broadcast", { event }, ({ payload }) => found.push(performance.now() - payload.sent));
      await new Promise<void>((joined) => channel.subscribe((state) => state === "SUBSCRIBED" && joined()));
      return channel;
    }),
  );
  await Promise.all(
    channels.map(async (channel, i) => {
      // Spreads the senders over one interval: with 16 clients they start 3.125 ms apart instead
      // of all at once every 50 ms.
      await wait((1000 / RATE / clients) * i);
      for (let n = 0; n < RATE * SECONDS; n++) {
        const payload = { sent: performance.now(), moves: "x".repeat(300) };
        void channel.send({ type: "broadcast", event, payload });
        await wait(1000 / RATE);
      }
    }),
  );
  await wait(100);
  await backend.close();
  // Senders don't hear themselves: 16 clients make 16 * 15 * 20 * 5 = 24000 deliveries.
  const expected = clients * (clients - 1) * RATE * SECONDS;
  if (found.length !== expected) throw new Error(`${found.length} of ${expected} messages arrived`);
  return found.sort((a, b) => a - b);
}

function rows(place: string, topic: string, event: string, clients: number): BenchRow[] {
  let measured: Promise<number[]> | undefined;
  const at = async (part: number) => {
    // Keeps the promise, not the result, so the second row waits for the same run even if it asks
    // early.
    measured ??= delays(topic, event, clients);
    const all = await measured;
    return all[Math.floor(all.length * part)];
  };
  return [
    { name: `${place}: delay, median`, unit: "ms", limit: 5, run: () => at(0.5) },
    { name: `${place}: delay, 99th hundredth`, unit: "ms", limit: 30, run: () => at(0.99) },
  ];
}

export default [
  ...rows("room of 16", "quillmoor-match-00000000-0000-4000-8000-000000000000", "match", 16),
  ...rows("IO world of 8", "quillmoor-io-summer-2", "io", 8),
];
