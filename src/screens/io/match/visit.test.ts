// @vitest-environment jsdom

import type { User } from "@supabase/supabase-js";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Refusal } from "../../../core/rpc";
import { accountStore } from "../../../data/player/account";
import { type BackendStandIn, useBackendStandIn } from "../../../data/player/backendStandIn";
import { testNewPage } from "../../../data/player/owed";
import { loadSave } from "../../../data/player/save";
import { subscribeToasts } from "../../../data/toasts";
import type { ProfileRow } from "../../../data/types";
import { fetchAonCampaign, recordWonLands } from "../../../online/worlds/winners";
import { playLose } from "../../../shell/audio/effects";
import { eliminateEntity } from "../../../sim/eliminate";
import { setOwner } from "../../../sim/territory";
import { IO_MODES, type IoMode } from "./modes";
import { payOpenLives } from "./openLives";
import { enterIoWorld, type IoVisit } from "./visit";

// Vitest lifts this above the imports and replaces the module with spies, so playLose makes no
// sound and a test can ask whether it was called.
vi.mock("../../../shell/audio/effects");
// Only creditProgress is replaced. The rest stays real, above all accountStore, which signIn
// writes to. The factory runs before credited is initialised, which does no harm because the array
// is touched only once a credit is made.
vi.mock("../../../data/player/account", async (original) => ({
  ...(await original<object>()),
  creditProgress: async (_xp: number, coins: number) => void credited.push(coins),
}));

/**
 * Coins of each credit, in order, with the xp left out. Won rounds and picked-up coins land in the
 * same list, so [250, 7] is a win followed by seven collected coins.
 */
const credited: number[] = [];
let server: BackendStandIn;
/** What the server knows of each life, in the order in which they began. */
let lives: Map<unknown, { xp: number; won: boolean }>;

// Starts each test with an empty device, a stopped clock, a new server and ana signed in. The
// three procedures below form a small model of the server that tests replace piece by piece.
beforeEach(() => {
  localStorage.clear();
  vi.useFakeTimers();
  vi.mocked(playLose).mockClear();
  vi.spyOn(console, "warn").mockImplementation(() => {});
  // Emptied in place, since the mock above keeps pushing to this same array.
  credited.length = 0;
  server = useBackendStandIn();
  signIn("ana");
  // The save keeps its own figures.
  server.failure = new Error("No profiles here");
  lives = new Map();
  // An unknown life yields a throwaway record that isn't in the map, so whatever is written to it
  // is lost.
  const lifeOf = (id: unknown) => lives.get(id) ?? { xp: 0, won: false };
  // A repeated call with the same id puts back the same record. Xp and win survive a retry, and
  // the life keeps its place, because a Map doesn't move a key that is set again.
  server.procedures.io_start_session = ({ p_session_id }) =>
    void lives.set(p_session_id, lifeOf(p_session_id));
  // Pays only for a life whose beginning has arrived. A settlement that overtakes it gets 0 xp and
  // 0 coins, and the life's xp stays 0 in the map, which the tests on lost calls would notice.
  server.procedures.io_settle_session = ({ p_session_id }) => {
    lifeOf(p_session_id).xp = 20;
    return lives.has(p_session_id) ? { xp: 20, coins: 4 } : { xp: 0, coins: 0 };
  };
  server.procedures.record_aon_campaign_win = ({ p_session_id }) => {
    // A Refusal is the server's final answer, unlike the plain Error of fail() below, after which
    // the call is tried again.
    if (!lives.has(p_session_id)) throw new Refusal("This win belongs to no life.");
    lifeOf(p_session_id).won = true;
    // The played world is "summer", so a recorded win makes "ice" the next one.
    return { worlds: ["summer", "ice"] };
  };
});
afterEach(() => void vi.useRealTimers());

function signIn(id: string): void {
  server.signIn(id);
  accountStore.set({ ...accountStore.get(), user: { id } as User });
}
/** All calls but the season's report and the reading of the profile, which are sent independently. */
const calls = (): string[] =>
  server.calls.map(({ name }) => name).filter((name) => name !== "add_my_pass_match" && name !== "select");
/**
 * Makes a procedure that answers after one second of the fake clock. The timer's third argument is
 * passed on to done, so the promise resolves with the answer.
 */
const late = (answer: object) => () => new Promise((done) => setTimeout(done, 1000, answer));
const fail = () => Promise.reject(new Error("deadlock detected"));

const enter = (mode: IoMode["id"], id = "ana"): IoVisit =>
  enterIoWorld({ id, username: "Ana" } as ProfileRow, "summer", IO_MODES[mode]);

/** Frames in which the clock runs and the player hardly moves. */
async function run(visit: IoVisit, seconds: number): Promise<void> {
  // Ten frames a second: run(visit, 3.5) makes 35 frames and moves the clock by 3.5 s, while the
  // simulation advances only 0.035 s. Countdowns and retries therefore run at full speed.
  for (let frame = 0; frame < seconds * 10; frame++) {
    // A new life may begin on a coin.
    visit.session.game.pickups = [];
    // The step comes before the check, as the first step begins the life that the check works
    // with. A win or fall set up by a test is likewise noticed only in the next run.
    visit.step(0.001);
    visit.check();
    // The async form also lets promises settle between timers, so that chained server calls get
    // ahead within a frame.
    await vi.advanceTimersByTimeAsync(100);
  }
}

/**
 * Gives each land cell to owner 0, which is the player here: the reports then show a territory
 * peak of 100. The win itself is found by the match in the next step.
 */
function takeAllLand({ session: { game } }: IoVisit): void {
  for (const [cell, isLand] of game.world.land.entries()) if (isLand) setOwner(game, cell, 0);
}

function fall({ session: { game, player } }: IoVisit): void {
  player.protect = 0;
  eliminateEntity(game, player, false, null);
}

/**
 * Puts a claim by someone else in place of the current one. A negative number dates it back, so
 * -2.1 means 2.1 s ago.
 */
function crownRival({ session: { game } }: IoVisit, secondsAhead: number): void {
  game.aon = { winner: { uid: "u:ben", name: "Ben", color: "#fff" }, at: game.wallClock() + secondsAhead };
}

test("a fallen life is paid once, with the coins picked up, whatever follows", async () => {
  const visit = enter("classic");
  const { coins } = loadSave();
  await run(visit, 1);
  visit.session.game.coins = 30;
  fall(visit);
  await run(visit, 1);
  // 30 coins picked up and 4 granted by the server make 34. Only the 30 pass through the credit,
  // as the next two checks show.
  expect(visit.view.get().result).toMatchObject({ xp: 20, coins: 34, waiting: false, failed: false });
  expect(loadSave()).toMatchObject({ coins: coins + 30, stats: { eliminations: 1 } });
  expect(credited).toEqual([30]);

  // The rival's win ends the round while the card is still open. The restart finds the life
  // already over, so there is no second settlement, only the start of a new life.
  crownRival(visit, 0);
  await run(visit, 9);
  expect(visit.view.get()).toMatchObject({ result: null, winner: null });
  expect(calls()).toEqual(["io_start_session", "io_settle_session", "io_start_session"]);
});

test("the card counts all coins of a life, and those for a rival who falls after the player aren't lost", async () => {
  const visit = enter("classic");
  await run(visit, 1);
  visit.session.game.coins = 60;
  visit.holdEarnings(); // as the page is hidden
  await run(visit, 1);
  fall(visit);
  await run(visit, 1);
  expect(visit.view.get().result).toMatchObject({ coins: 64 });
  // These come after the settlement has been reported, so they miss the card, but starting the
  // next life credits them before the match forgets them.
  visit.session.game.coins = 15;
  visit.startNewLife();
  expect(credited).toEqual([60, 15]);
});

test("a won round is recorded, settled with its land and followed by a new life, one after the other", async () => {
  server.procedures.io_settle_session = late({ xp: 20, coins: 4 });
  const visit = enter("aoncamp");
  const { game, player } = visit.session;
  takeAllLand(visit);
  // The win is still less than four seconds old, so an earlier claim could replace it and nothing
  // may be credited yet. One second later it has been claimed, and the outcome is on the card.
  await run(visit, 3.5);
  expect(visit.view.get().winner).toMatchObject({ me: true, left: 5 });
  expect(credited).toEqual([]);
  await run(visit, 1);
  expect(visit.view.get().outcome).toEqual({ next: "ice", done: false });

  await run(visit, 4);
  // The match runs again while the server is still settling.
  expect([player.alive, player.cells > 0, game.aon.winner]).toEqual([true, true, null]);
  expect(calls().slice(1)).toEqual(["record_aon_campaign_win", "io_settle_session", "io_start_session"]);
  expect(server.paramsOf("add_my_pass_match")).toMatchObject([{ p_won: true }]);
  expect(server.paramsOf("io_settle_session")).toMatchObject([
    { p_territory_peak: 100, p_eliminated: false },
  ]);
  expect(loadSave().stats.territory).toBe(game.landCells);
  // The life ended with the round and not by a fall, so there is no losing sound, just as
  // p_eliminated is false.
  expect(playLose).not.toHaveBeenCalled();

  takeAllLand(visit);
  await run(visit, 9);
  expect(credited).toEqual([250, 250]);
  const settled = server.paramsOf("io_settle_session").map((params) => params.p_session_id);
  // Three lives have begun by now. The two that won are settled once each, in their order, and the
  // third is still running.
  expect(settled).toEqual([...lives.keys()].slice(0, 2));
});

test("a win that an earlier claim replaces brings nothing", async () => {
  const visit = enter("classic");
  takeAllLand(visit);
  await run(visit, 2);
  // Two seconds after the player's win, a claim 2.1 s old is the earlier one. It arrives before
  // the four seconds are up, so the player's win has not been claimed yet.
  crownRival(visit, -2.1);
  await run(visit, 7);
  expect(credited).toEqual([]);
  expect(calls()).not.toContain("record_classic_io_win");
});

test("a winner who leaves at once is paid, and crowned before the life ends", async () => {
  server.procedures.record_classic_io_win = late({});
  const visit = enter("classic");
  takeAllLand(visit);
  await run(visit, 1);
  // Not awaited here: leaving waits for the server's late answer, which comes only when run()
  // moves the clock.
  const left = visit.leave();
  await run(visit, 0.5);
  expect(calls().at(-1)).toBe("record_classic_io_win");
  await run(visit, 8);
  await left;
  // The win is already claimed and the life over, so closing after leaving must add neither a call
  // nor a credit.
  visit.close(); // as its page goes
  await run(visit, 0.5);
  expect(calls().slice(-2)).toEqual(["record_classic_io_win", "io_settle_session"]);
  expect(credited).toEqual([250]);
});

test("a winner who goes by the browser's back button is paid as by the exit", async () => {
  const visit = enter("classic");
  takeAllLand(visit);
  await run(visit, 1);
  visit.session.game.coins = 7;
  visit.close();
  await run(visit, 0.5);
  expect(calls().slice(1)).toEqual(["record_classic_io_win", "io_settle_session"]);
  expect(server.paramsOf("io_settle_session")).toMatchObject([{ p_territory_peak: 100 }]);
  // The win is claimed before the collected coins are credited, hence this order.
  expect(credited).toEqual([250, 7]);
});

test("a winner whose page is hidden is paid, and begins the next round with the others", async () => {
  const visit = enter("aoncamp");
  takeAllLand(visit);
  await run(visit, 1);
  visit.holdEarnings();
  expect(credited).toEqual([250]);
  // No step() in this loop: a hidden page draws no frames, and unseen() alone must carry the
  // countdown to the next round.
  for (let second = 0; second < 9; second++) {
    await vi.advanceTimersByTimeAsync(1000);
    visit.unseen();
  }
  const { game, player } = visit.session;
  // Fewer than 200 cells shows that the player stands on a new small start and no longer holds the
  // whole land.
  expect([game.aon.winner, player.cells < 200]).toEqual([null, true]);
  expect(credited).toEqual([250]);
  await run(visit, 1);
  expect(calls()).toEqual([
    ...["io_start_session", "record_aon_campaign_win", "io_settle_session"],
    "io_start_session",
  ]);
});

test("a closed tab keeps its coins, its match counts once for the season pass, and its won stage is recorded when the campaign is next looked at", async () => {
  const { procedures } = server;
  const record = procedures.record_aon_campaign_win;
  procedures.record_aon_campaign_win = fail;
  const visit = enter("aoncamp");
  takeAllLand(visit);
  await run(visit, 0.1);
  visit.session.game.coins = 7;
  visit.keepEarnings(); // as its page goes
  // The second call finds the win claimed and the coins credited, so it may add nothing.
  visit.keepEarnings();
  expect(credited).toEqual([250, 7]);
  await run(visit, 1);
  const matches = server.paramsOf("add_my_pass_match");
  expect(matches[0]).toMatchObject({ p_won: true });
  // The match may be reported more than once, but under a single request id, by which the repeats
  // can be told from new matches.
  expect(new Set(matches.map(({ p_request_id }) => p_request_id)).size).toBe(1);
  testNewPage();

  procedures.record_aon_campaign_win = record;
  procedures.get_aon_campaign = () => ({ worlds: ["summer"], winners: {} });
  // The first look sends the kept win before it reads the campaign. The second finds nothing left
  // to send, so only the reading is repeated.
  await fetchAonCampaign();
  await fetchAonCampaign();
  expect(calls().slice(1)).toEqual([
    ...["record_aon_campaign_win", "record_aon_campaign_win"],
    ...["get_aon_campaign", "get_aon_campaign"],
  ]);
});

test("nobody's won land pushes out another account's, nor one that an open page of an older version has kept", async () => {
  const won: unknown[] = [];
  server.procedures.record_aon_campaign_win = fail;
  for (const id of ["ana", "ben"]) {
    signIn(id);
    const visit = enter("aoncamp", id);
    takeAllLand(visit);
    await run(visit, 0.1);
    visit.keepEarnings();
    await run(visit, 0.1);
  }
  testNewPage();
  const lifeId = "00000000-0000-4000-8000-000000000001";
  // A single win under its own key, beside those just kept for both accounts. Its life is unknown
  // to the map, which is why the procedure below accepts any life.
  localStorage.setItem("quillmoor.wonStage", JSON.stringify({ world: "ice", lifeId, userId: "ana" }));
  server.procedures.record_aon_campaign_win = ({ p_world }, account) => {
    won.push([account, p_world]);
    return { worlds: ["summer", "ice"] };
  };
  // Each sign-in may send only that account's wins, and ana's second turn must send nothing again.
  for (const id of ["ana", "ben", "ana"]) {
    signIn(id);
    await recordWonLands(id);
  }
  expect(won).toEqual([
    ["ana", "summer"],
    ["ana", "ice"],
    ["ben", "summer"],
  ]);
});

test("a claim from the future is shown for eight seconds", async () => {
  const visit = enter("aon");
  crownRival(visit, 3600);
  await run(visit, 7.5);
  expect(visit.view.get().winner).toMatchObject({ name: "Ben", left: 1 });
  await run(visit, 1);
  expect(visit.view.get().winner).toBeNull();
});

/** Loses the call once for each life. The server has then done its work when only the reply was lost. */
function loseFirst(name: string, loss: string): void {
  const { procedures } = server;
  const work = procedures[name];
  const lost = new Set<unknown>();
  procedures[name] = (params, account) => {
    // Tracked by life, so a later life loses its first call too.
    if (lost.has(params.p_session_id)) return work(params, account);
    lost.add(params.p_session_id);
    // The work is done although the caller sees a failure, so the retry meets its own earlier
    // effect and must not count twice.
    if (loss === "reply") work(params, account);
    return fail();
  };
}

function loseLine(seconds: number): void {
  const { procedures } = server;
  // Whatever procedure is asked for, the answer is a failure. The real ones return after the given
  // seconds of the fake clock, so a test has to keep running for that long.
  server.procedures = new Proxy(procedures, { get: () => fail });
  setTimeout(() => Object.assign(server, { procedures }), seconds * 1000);
}

test.each([
  ["nothing", () => {}],
  ...["io_start_session", "io_settle_session", "record_aon_campaign_win"].flatMap((name) =>
    ["request", "reply"].map(
      (loss) => [`the first ${loss} of ${name}`, () => loseFirst(name, loss)] as const,
    ),
  ),
  ["the line for nine seconds", () => loseLine(9)],
] as const)(
  "a won land and the lives before and after it count in full when %s is lost",
  async (_what, lose) => {
    const visit = enter("aoncamp");
    const failures = vi.fn();
    visit.view.subscribe(({ result, outcome }) => (result?.failed || outcome?.failed) && failures());
    const news = vi.fn();
    // News may come on the card or, when the answer is too late for it, as a toast in the next
    // round. Either one counts.
    visit.view.subscribe(({ outcome }) => outcome?.next === "ice" && news());
    const stop = subscribeToasts(news);
    await run(visit, 1);
    // The first life has already been reported by now, so a lost io_start_session hits the second
    // life.
    lose();
    takeAllLand(visit);
    await run(visit, 9);
    visit.session.game.coins = 30;
    fall(visit);
    await run(visit, 9);
    expect(visit.view.get().result).toMatchObject({ xp: 20, coins: 34, waiting: false, failed: false });
    expect([...lives.values()]).toEqual([
      { xp: 20, won: true },
      { xp: 20, won: false },
    ]);
    expect(credited).toEqual([250, 30]);
    expect(failures).not.toHaveBeenCalled();
    expect(news).toHaveBeenCalled();
    stop();
  },
);

test("nobody waits for the server with the next life, and news that comes late says how old it is", async () => {
  const visit = enter("classic");
  await run(visit, 1);
  loseLine(10);
  visit.session.game.coins = 30;
  fall(visit);
  await run(visit, 1);
  expect(visit.view.get().result).toMatchObject({ coins: 0, waiting: true });
  visit.startNewLife();
  // The second press does nothing while the old card lingers for its three frames. Otherwise a
  // third life would begin.
  visit.startNewLife();
  await run(visit, 1);
  expect([visit.view.get().result, visit.session.player.alive, credited]).toEqual([null, true, [30]]);
  await run(visit, 12);
  // The life began one second into the ten without a line, so its beginning is about nine seconds
  // old when the server hears of it.
  expect(server.paramsOf("io_start_session").at(-1)?.p_age).toBeCloseTo(9, 1);
  expect(lives.size).toBe(2);
});

test("lives that begin while the line is gone reach the server in their order, as each ends the one before", async () => {
  const visit = enter("classic");
  loseLine(9.5);
  await run(visit, 1);
  fall(visit);
  await run(visit, 1);
  visit.startNewLife();
  await run(visit, 12);
  const begun = server.paramsOf("io_start_session").map(({ p_session_id }) => p_session_id);
  // Retries repeat an id, and the Set keeps its first place. The order of the first attempts must
  // be the order in which the server learned of the lives.
  expect([...lives.keys()]).toEqual([...new Set(begun)]);
  expect(lives.size).toBe(2);
});

test("only what the server refuses to pay is called a failure, and the coins picked up are kept", async () => {
  server.procedures.io_settle_session = () => {
    throw new Refusal("Account not ready");
  };
  const visit = enter("classic");
  await run(visit, 1);
  visit.session.game.coins = 30;
  fall(visit);
  await run(visit, 1);
  expect(visit.view.get().result).toMatchObject({ xp: 0, coins: 30, waiting: false, failed: true });
});

test.each([
  ["before the server had paid it", fall],
  ["while it ran", (visit: IoVisit) => visit.keepEarnings()],
])("a life whose tab was closed %s is paid on the next visit, once", async (_when, end) => {
  const visit = enter("classic");
  await run(visit, 1);
  // A promise that stays open: the report goes out, but the page ends without an answer.
  server.procedures.io_settle_session = () => new Promise(() => {});
  end(visit);
  await run(visit, 1);
  testNewPage();
  const settle = vi.fn(() => ({ xp: 20, coins: 4 }));
  server.procedures.io_settle_session = settle;
  void payOpenLives("ben");
  expect(settle).not.toHaveBeenCalled();
  for (let looks = 0; looks < 2; looks++) {
    void payOpenLives("ana");
    await run(visit, 1);
  }
  const reports = server.paramsOf("io_settle_session");
  // The later visit must send the figures kept on the device unchanged, not ones measured anew.
  expect(reports.at(-1)).toEqual(reports[0]);
  expect(reports[0].p_active_seconds).toBeGreaterThan(0);
  expect(settle).toHaveBeenCalledOnce();
});

/** Another tab's menu looks every half minute. Gives the minutes until a life is paid. */
async function minutesUntilPaid(): Promise<number> {
  // Looks at 0, 0.5, 1 minutes and so on, and gives up below 10. It searches all calls so far, so
  // no life may have been settled before it is used.
  for (let minutes = 0; minutes < 10; minutes += 0.5) {
    await payOpenLives("ana");
    if (calls().includes("io_settle_session")) return minutes;
    await vi.advanceTimersByTimeAsync(30_000);
  }
  return Infinity;
}

test("a life whose page a phone ends without a word is paid once the page has said nothing for three minutes", async () => {
  const visit = enter("classic");
  await run(visit, 1);
  // Adds 31 seconds of active play without moving the clock.
  for (let second = 0; second < 31; second++) visit.step(1);
  visit.holdEarnings();
  for (let minute = 0; minute < 10; minute++) {
    await vi.advanceTimersByTimeAsync(60_000);
    // The hidden page goes on renewing its sign of life, so the menu's looks leave its life alone
    // for all ten minutes.
    visit.unseen();
    await payOpenLives("ana");
  }
  expect(calls()).toEqual(["io_start_session"]);
  expect(server.paramsOf("add_my_pass_match")).toEqual([]);

  testNewPage();
  expect(await minutesUntilPaid()).toBe(3);
  await payOpenLives("ana");
  expect(server.paramsOf("io_settle_session")).toMatchObject([{ p_eliminated: false }]);
  expect(server.paramsOf("add_my_pass_match")).toMatchObject([{ p_won: false }]);
});

test("whoever comes back to a page that slept while a menu paid its life is paid for the rest, too", async () => {
  const visit = enter("classic");
  await run(visit, 1);
  visit.holdEarnings();
  await minutesUntilPaid();
  // On waking, the page finds that its life was collected, ends it without a second payment and
  // begins another, which the fall then settles.
  await run(visit, 1);
  fall(visit);
  await run(visit, 1);
  expect([...lives.values()].map(({ xp }) => xp)).toEqual([20, 20]);
});

test("whoever plays on in the world, and comes to no menu, is paid for the life of the page before, too", async () => {
  const before = enter("classic");
  await run(before, 1);
  before.holdEarnings();
  testNewPage();
  await vi.advanceTimersByTimeAsync(180_000);
  const visit = enter("classic");
  await run(visit, 1);
  fall(visit);
  await run(visit, 1);
  // Starting the next life is what looks for open lives of earlier pages. The three figures below
  // belong to the old page's life, the fallen one and the one still running.
  visit.startNewLife();
  await run(visit, 1);
  expect([...lives.values()].map(({ xp }) => xp)).toEqual([20, 20, 0]);
});

test("an ended life stays on the device until the server has heard of its beginning, too", async () => {
  const begin = server.procedures.io_start_session;
  // Each beginning takes ten seconds to arrive, longer than the whole test runs, so both ended
  // lives are still waiting when the storage is read.
  server.procedures.io_start_session = async (life, account) => {
    await new Promise((done) => setTimeout(done, 10_000));
    return begin(life, account);
  };
  const visit = enter("classic");
  for (let life = 0; life < 2; life++) {
    await run(visit, 1);
    fall(visit);
    await run(visit, 1);
    visit.startNewLife();
  }
  await run(visit, 1);
  expect(JSON.parse(localStorage["quillmoor.openLives"])).toHaveLength(2);
});
