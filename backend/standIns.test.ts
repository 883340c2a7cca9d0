/**
 * The labs play against stand-ins of the server. Here they get the same calls as the real one at the same moments, and
 * must give the same answers. `LAB_SEEDS=1-100` chooses other calls.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, beforeEach, expect, it, vi } from "vitest";
import { seededRandom } from "../src/core/random";
import { HeroesServer } from "../src/online/lab/heroesServer";
import { labSeeds } from "../src/online/lab/linkLab";
import { RoomServer } from "../src/online/lab/roomServer";
import type { Room, RoomPlayer } from "../src/online/rooms/api";
import { type Player, startBackend, type TestBackend } from "./testing";

const ROUNDS = 20;

type StandIn = Pick<RoomServer | HeroesServer, "call">;
type Call = [name: string, params?: Record<string, unknown>];

const folder = mkdtempSync(join(tmpdir(), "quillmoor-time-"));
const clock = join(folder, "now");
let now = Date.now();
let backend: TestBackend;
let players: Player[];
beforeAll(async () => {
  writeFileSync(clock, String(now));
  // The database's thread has a clock of its own, which now stands still between two calls.
  const code = `import { readFileSync } from "node:fs";
    Date.now = () => Number(readFileSync(${JSON.stringify(clock)}, "utf8"));`;
  vi.stubEnv("NODE_OPTIONS", `--import=data:text/javascript,${encodeURIComponent(code)}`);
  backend = await startBackend();
  vi.unstubAllEnvs();
  players = await Promise.all(["Ana", "Ben", "Cleo"].map((name) => backend.player(name)));
});
afterAll(async () => {
  await backend.close();
  rmSync(folder, { recursive: true });
});

function setTime(ms: number): void {
  now = ms;
  writeFileSync(clock, String(now), { flag: "r+" }); // in one go: the database may be reading
}

/** As a page reads it, but with times as numbers, since each server writes them in its own way. */
const read = (answer: unknown) =>
  JSON.parse(JSON.stringify(answer ?? null), (_key, value) =>
    /^\d{4}-\d\d-\d\dT/.test(value) ? Date.parse(value) : value,
  );

/** Runs something of a stand-in at the real server's time. */
function onTime<T>(run: () => T): T {
  const clockOfDevice = vi.spyOn(Date, "now").mockReturnValue(now);
  const result = run();
  clockOfDevice.mockRestore();
  return result;
}

async function compare(standIn: StandIn, player: Player, [name, params = {}]: Call): Promise<void> {
  setTime(now + 1);
  const real = await player.call(name, params).then(read, ({ message }) => message);
  const answer = onTime(() => {
    try {
      return read(standIn.call(player.id, name, params));
    } catch (error) {
      return (error as Error).message;
    }
  });
  // A stand-in leaves out what no lab reads.
  expect({ answer: real }, `${name} ${JSON.stringify(params)}`).toMatchObject({ answer });
}

/** Chosen players make chosen calls just before and just after each limit, in seconds from a time. */
async function compareAround(standIn: StandIn, from: number, limits: number[], choose: () => Call) {
  for (const limit of limits) {
    for (const before of [10, 0]) {
      setTime(from + 1000 * limit - before);
      for (let n = 0; n < 4; n++) await compare(standIn, oneOf(players), choose());
    }
  }
}

let random: () => number;
const oneOf = <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)];
const upTo = (most: number): number => Math.floor(random() * (most + 1));
const chance = (seed: number) => seededRandom(Math.imul(seed, 2654435761));

// No player reaches the limit of a day's pay.
beforeEach(() => backend.sql("update private.player_state set day = day - 1"));

it.each(labSeeds(1, 2))("a room, seed %i", async (seed) => {
  random = chance(seed);
  const [host, guest] = players;
  const rows = async <Row>(table: string) => (await host.client.from(table).select("*")).data as Row[];
  await backend.sql("delete from public.rooms");
  await host.client.from("rooms").insert({ code: "QM-4821", host_id: host.id, seed: 1 });
  const [{ id }] = await rows<Room>("rooms");
  const look = { username: "", character_id: "fox", color_id: "blue" };
  for (const { id: user_id, client } of [host, guest])
    await client.from("room_players").insert({ room_id: id, user_id, ...look });
  const standIn = new RoomServer((await rows<Room>("rooms"))[0], await rows<RoomPlayer>("room_players"), []);

  const choose = (): Call => {
    const { round_no = ROUNDS } = standIn.tables.rooms[0] ?? {};
    const round = { p_room_id: id, p_round: round_no - upTo(1) };
    const result = { p_position: 1 + upTo(4), p_total_players: 1 + upTo(2), p_kos: upTo(12) };
    return oneOf<Call>([
      ["server_now"],
      ["online_start_match", { p_room_id: id }],
      ["online_start_next_round", round],
      ["online_settle_round", { ...round, ...result, p_percent: 30, p_eliminated: false }],
      ["online_round_results", { ...round, p_places: null }],
      ["online_round_results", { ...round, p_places: [{ id: `${now}` }] }],
    ]);
  };

  for (let round = 1; round <= ROUNDS; round++) {
    for (const player of [guest, host]) {
      const next = standIn.tables.rooms[0].round_no + 1;
      await compare(standIn, player, ["online_start_next_round", { p_room_id: id, p_round: next }]);
      await compare(standIn, player, ["online_start_match", { p_room_id: id }]);
    }
    await compareAround(standIn, standIn.rounds.get(round)!.startedAt, [0, 5, 60], choose);
  }
  await host.client.from("rooms").delete().eq("id", id);
  standIn.tables.rooms.pop();
  await compareAround(standIn, now, [1], choose);
});

it.each(labSeeds(1, 2))("DAZIDA DE, seed %i", async (seed) => {
  random = chance(seed);
  const join: Call = ["heroes_my_match_state", { p_present: true, p_release: false }];
  const crew = players.slice(1); // the first player comes later, when the round may take nobody any more
  for (let round = 0; round < ROUNDS; round++) {
    await backend.sql("truncate private.heroes_rounds restart identity cascade");
    await backend.sql("update public.heroes_best set no = null"); // it was the number of another round
    for (const player of crew) await player.call(...join);
    await backend.sql(`update private.heroes_rounds
      set ends_at = now() + interval '310 s', started_at = now() - interval '590 s'`);
    const standIn = onTime(() => new HeroesServer({ profiles: crew }, 310));

    await compareAround(standIn, standIn.rounds[0].endsAt, [-300, -180, -60, 0, 10, 30], () => {
      const p_round_key = `h${1 + upTo(standIn.rounds.length - 1)}`;
      const land = { p_blue_percent: oneOf([20, 40, 50]), p_red_percent: oneOf([10, 30, 40]) };
      return oneOf<Call>([
        join,
        ["heroes_settle_round", { p_round_key, ...land, p_away: upTo(1) === 0 }],
        ["heroes_collect_round", { p_round_key, p_read: upTo(1) === 0 }],
      ]);
    });
  }
});
