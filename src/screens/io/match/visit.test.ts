// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type BackendStandIn, useBackendStandIn } from "../../../data/player/backendStandIn";
import { loadSave } from "../../../data/player/save";
import type { ProfileRow } from "../../../data/types";
import { fetchAonCampaign } from "../../../online/worlds/winners";
import { playLose } from "../../../shell/audio/effects";
import { eliminateEntity } from "../../../sim/eliminate";
import { setOwner } from "../../../sim/territory";
import { IO_MODES, type IoMode } from "./modes";
import { enterIoWorld, type IoVisit } from "./visit";

vi.mock("../../../shell/audio/effects");
vi.mock("../../../data/player/account", async (original) => ({
  ...(await original<object>()),
  creditProgress: async (_xp: number, coins: number) => void credited.push(coins),
}));

const credited: number[] = [];
let server: BackendStandIn;

beforeEach(() => {
  localStorage.clear();
  vi.useFakeTimers();
  vi.mocked(playLose).mockClear();
  vi.spyOn(console, "warn").mockImplementation(() => {});
  credited.length = 0;
  server = useBackendStandIn();
  let lives = 0;
  server.procedures.io_start_session = () => ({ sessionId: `life ${++lives}` });
  server.procedures.io_settle_session = () => ({ xp: 20, coins: 4 });
  server.procedures.record_aon_campaign_win = () => ({ worlds: ["summer", "ice"] });
});
afterEach(() => void vi.useRealTimers());

const calls = (): string[] => server.calls.map(({ name }) => name);
const late = (answer: object) => () => new Promise((done) => setTimeout(done, 1000, answer));
const refuse = () => Promise.reject(new Error("deadlock detected"));

async function enter(mode: IoMode["id"]): Promise<IoVisit> {
  const visit = enterIoWorld({ id: "ana", username: "Ana" } as ProfileRow, "summer", IO_MODES[mode]);
  await visit.beforeConnect();
  await visit.beforeConnect();
  return visit;
}

/** Frames in which the clock runs and the player hardly moves. */
async function run(visit: IoVisit, seconds: number): Promise<void> {
  for (let frame = 0; frame < seconds * 10; frame++) {
    // A new life may begin on a coin.
    visit.session.game.pickups = [];
    visit.step(0.001);
    visit.check();
    await vi.advanceTimersByTimeAsync(100);
  }
}

function takeAllLand({ session: { game } }: IoVisit): void {
  for (const [cell, isLand] of game.world.land.entries()) if (isLand) setOwner(game, cell, 0);
}

function fall({ session: { game, player } }: IoVisit): void {
  player.protect = 0;
  eliminateEntity(game, player, false, null);
}

function crownRival({ session: { game } }: IoVisit, secondsAhead: number): void {
  game.aon = { winner: { uid: "u:ben", name: "Ben", color: "#fff" }, at: game.wallClock() + secondsAhead };
}

test("a fallen life is paid once, with the coins picked up, whatever follows", async () => {
  const visit = await enter("classic");
  const { coins } = loadSave();
  await run(visit, 1);
  visit.session.game.coins = 30;
  fall(visit);
  await run(visit, 1);
  expect(visit.view.get().result).toMatchObject({ xp: 20, coins: 34, waiting: null, failed: false });
  expect(loadSave()).toMatchObject({ coins: coins + 34, stats: { eliminations: 1 } });
  expect(credited).toEqual([30]);

  crownRival(visit, 0);
  await run(visit, 9);
  expect(visit.view.get()).toMatchObject({ result: null, winner: null });
  expect(calls()).toEqual(["io_start_session", "io_settle_session", "io_start_session"]);
});

test("a won round is recorded, settled with its land and followed by a new life, one after the other", async () => {
  server.procedures.io_settle_session = late({ xp: 20, coins: 4 });
  const visit = await enter("aoncamp");
  const { game, player } = visit.session;
  takeAllLand(visit);
  await run(visit, 3.5);
  expect(visit.view.get().winner).toMatchObject({ me: true, left: 5 });
  expect(credited).toEqual([]);
  await run(visit, 1);
  expect(visit.view.get().outcome).toEqual({ next: "ice", done: false });

  await run(visit, 4);
  // The match runs again while the server is still settling.
  expect([player.alive, player.cells > 0, game.aon.winner]).toEqual([true, true, null]);
  expect(calls().slice(1)).toEqual(["record_aon_campaign_win", "add_my_pass_match", "io_settle_session"]);
  await run(visit, 1);
  expect(calls().at(-1)).toBe("io_start_session");
  expect(server.paramsOf("add_my_pass_match")).toEqual([{ p_won: true }]);
  expect(server.paramsOf("io_settle_session")).toMatchObject([
    { p_territory_peak: 100, p_eliminated: false },
  ]);
  expect(loadSave().stats.territory).toBe(game.landCells);
  expect(playLose).not.toHaveBeenCalled();

  takeAllLand(visit);
  await run(visit, 9);
  expect(credited).toEqual([250, 250]);
  expect(server.paramsOf("io_settle_session")[1].p_session_id).toBe("life 2");
});

test("a win that an earlier claim replaces brings nothing", async () => {
  const visit = await enter("classic");
  takeAllLand(visit);
  await run(visit, 2);
  crownRival(visit, -2.1);
  await run(visit, 7);
  expect(credited).toEqual([]);
  expect(calls()).not.toContain("record_classic_io_win");
});

test("a winner who leaves at once is paid, and crowned before the life ends", async () => {
  server.procedures.record_classic_io_win = late({});
  const visit = await enter("classic");
  takeAllLand(visit);
  await run(visit, 1);
  const left = visit.leave();
  await run(visit, 0.5);
  expect(calls().at(-1)).toBe("record_classic_io_win");
  await run(visit, 8);
  await left;
  visit.close(); // as its page goes
  await run(visit, 0.5);
  expect(calls().slice(-2)).toEqual(["add_my_pass_match", "io_settle_session"]);
  expect(credited).toEqual([250]);
});

test("a winner who goes by the browser's back button is paid as by the exit", async () => {
  const visit = await enter("classic");
  takeAllLand(visit);
  await run(visit, 1);
  visit.session.game.coins = 7;
  visit.close();
  await run(visit, 0.5);
  expect(calls().slice(1)).toEqual(["record_classic_io_win", "add_my_pass_match", "io_settle_session"]);
  expect(server.paramsOf("io_settle_session")).toMatchObject([{ p_territory_peak: 100 }]);
  expect(credited).toEqual([250, 7]);
});

test("a winner whose page is hidden is paid, and begins the next round with the others", async () => {
  const visit = await enter("aoncamp");
  takeAllLand(visit);
  await run(visit, 1);
  for (let second = 0; second < 9; second++) {
    await vi.advanceTimersByTimeAsync(1000);
    visit.unseen();
  }
  const { game, player } = visit.session;
  expect([game.aon.winner, player.cells < 200]).toEqual([null, true]);
  expect(credited).toEqual([250]);
  await run(visit, 1);
  expect(calls()).toEqual([
    ...["io_start_session", "record_aon_campaign_win", "add_my_pass_match", "io_settle_session"],
    "io_start_session",
  ]);
});

test("a closed tab keeps its coins, and its won stage is recorded when the campaign is next looked at", async () => {
  const { procedures } = server;
  const record = procedures.record_aon_campaign_win;
  procedures.record_aon_campaign_win = refuse;
  const visit = await enter("aoncamp");
  takeAllLand(visit);
  await run(visit, 0.1);
  visit.session.game.coins = 7;
  visit.keepEarnings(); // as its page goes
  visit.keepEarnings();
  expect(credited).toEqual([250, 7]);
  await run(visit, 1);

  procedures.record_aon_campaign_win = record;
  await fetchAonCampaign();
  await fetchAonCampaign();
  expect(calls().slice(1)).toEqual([
    ...["record_aon_campaign_win", "record_aon_campaign_win"],
    ...["get_aon_campaign", "get_aon_campaign"],
  ]);
});

test("a claim from the future is shown for eight seconds", async () => {
  const visit = await enter("aon");
  crownRival(visit, 3600);
  await run(visit, 7.5);
  expect(visit.view.get().winner).toMatchObject({ name: "Ben", left: 1 });
  await run(visit, 1);
  expect(visit.view.get().winner).toBeNull();
});

test("without the server the card says so and stays, until a life can be opened", async () => {
  const visit = await enter("classic");
  const { procedures } = server;
  const open = procedures.io_start_session;
  procedures.io_start_session = procedures.io_settle_session = refuse;
  visit.session.game.coins = 30;
  fall(visit);
  await run(visit, 1);
  await visit.startNewLife();
  expect(credited).toEqual([30]);
  expect(visit.view.get().result).toMatchObject({ xp: 0, coins: 0, waiting: null, failed: true });
  expect(loadSave().stats.eliminations).toBe(0);

  procedures.io_start_session = open;
  await Promise.all([visit.startNewLife(), visit.startNewLife()]);
  await run(visit, 1);
  expect([visit.view.get().result, visit.session.player.alive]).toEqual([null, true]);
  expect(server.paramsOf("io_start_session")).toHaveLength(3);
});
