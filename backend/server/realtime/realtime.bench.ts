/*
 * Measures how long messages take from sender to listener under several loads and offers the
 * results as benchmark rows, each with a limit. A load becomes accounts and match records on a
 * fresh backend, split into crowds, and each crowd goes to a child process of its own. A child has
 * to answer its crowd before any is told "go", so measuring starts when all have reported. The
 * delays of all children are then merged and sorted, and the rows pick their values from that
 * order.
 */
import { type ChildProcess, fork } from "node:child_process";
import type { BenchRow } from "../../../src/core/bench";
import { startBackend } from "../../testing";
import type { Crowd } from "./benchCrowd";

interface Load {
  rooms?: number;
  /** In each room. */
  players?: number;
  callers?: number;
  writers?: number;
  lobbies?: number;
}

const ROOMS_PER_PROCESS = 5;

/** Delays from sender to listener in ms, sorted. */
async function delays({
  rooms = 0,
  players = 0,
  callers = 0,
  writers = 0,
  lobbies = 0,
}: Load): Promise<Float64Array> {
  const backend = await startBackend();
  const children: ChildProcess[] = [];
  try {
    const { url } = backend;
    const accounts = (length: number) =>
      Promise.all(Array.from({ length }, () => backend.player().then(({ id, token }) => ({ id, token }))));
    const nobody: Crowd = { url, rooms: [], callers: [], writers: [], lobbies: [] };
    const crowds: Crowd[] = [
      { ...nobody, callers: await accounts(callers), writers: await accounts(writers) },
    ];
    for (let lobby = 0; lobby < lobbies; lobby++) crowds.push({ ...nobody, lobbies: [await accounts(2)] });
    for (let room = 0; room < rooms; room++) {
      // Rooms 0, 5, 10 and so on put a new crowd at the front, so crowds[0] is the one being
      // filled; ten rooms make two. Each needs its own rooms array, or the push below would fill
      // the one in nobody.
      if (room % ROOMS_PER_PROCESS === 0) crowds.unshift({ ...nobody, rooms: [] });
      const seated = await accounts(players);
      const match = crypto.randomUUID();
      await backend.sql(
        "insert into private.room_rounds (room_id, round, match_id, players) values (gen_random_uuid(), 1, $1, $2)",
        [match, seated.map(({ id }) => id)],
      );
      crowds[0].rooms.push({ topic: `quillmoor-match-${match}`, players: seated });
    }
    children.push(...crowds.map(() => fork(new URL("benchCrowd.ts", import.meta.url))));
    await Promise.all(children.map((child, i) => ask(child, crowds[i])));
    const found = await Promise.all(children.map((child) => ask<number[]>(child, "go")));
    // A typed array sorts by number; a plain one would put 10 before 9.
    return Float64Array.from(found.flat()).sort();
  } finally {
    for (const child of children) child.kill();
    await backend.close();
  }
}

function ask<T>(child: ChildProcess, message: Crowd | "go"): Promise<T> {
  return new Promise((resolve, reject) => {
    child.once("message", resolve).once("close", () => reject(new Error("A process of clients has failed")));
    child.send(message);
  });
}

/** The median and the 99th percentile of one run, in ms. */
function rows(place: string, load: Load, limit: number): BenchRow[] {
  let measured: Promise<Float64Array> | undefined;
  const at = async (part: number) => {
    // Both rows share one run, started by whichever asks first. Of 1,000 delays, the median is at
    // index 500 and the 99th percentile at 990.
    measured ??= delays(load);
    const all = await measured;
    return all[Math.floor(all.length * part)];
  };
  return [
    { name: `${place}: delay, median`, unit: "ms", limit: 5, run: () => at(0.5) },
    { name: `${place}: delay, 99th percentile`, unit: "ms", limit, run: () => at(0.99) },
  ];
}

export default [
  ...rows("room of 16", { rooms: 1, players: 16 }, 30),
  ...rows("IO world of 8", { rooms: 1, players: 8 }, 30),
  ...rows("room of 16, 64 busy callers", { rooms: 1, players: 16, callers: 64 }, 15),
  ...rows("ten rooms of 16", { rooms: 10, players: 16 }, 30),
  {
    name: "lobby beside a busy writer: delay of its row feed, longest",
    unit: "ms",
    limit: 500,
    run: async () => (await delays({ lobbies: 1, writers: 1 })).at(-1)!,
  },
];
