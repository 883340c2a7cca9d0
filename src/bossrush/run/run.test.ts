// @vitest-environment jsdom
import type { User } from "@supabase/supabase-js";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { childSafeName, setDisplayNameMapper } from "../../data/names/names";
import { accountStore, startAccount } from "../../data/player/account";
import { type BackendStandIn, useBackendStandIn } from "../../data/player/backendStandIn";
import { loadSave } from "../../data/player/save";
import { getToasts } from "../../data/toasts";
import { translate } from "../../i18n/translate";
import { netLook } from "../../online/wire";
import type { BossRushRunSummary, RunMember } from "../../shell/bossRushCalls";
import { pageHidden } from "../../shell/pageHidden";
import { fallOnOwnTrail } from "../../sim/eliminate";
import { joinRemoteEntity } from "../../sim/peers/remote";
import { respawnAway } from "../../sim/spawn/spawn";
import { tryDash } from "../../sim/steering";
import { setOwner } from "../../sim/territory";
import type { Monster, MonsterKind } from "../../sim/types";
import { MonsterBroadcaster } from "../monsters/broadcaster";
import { BOSS_RUSH } from "../monsters/config";
import { nearestDistance } from "../monsters/placement";
import { addMonsters, arenaMatch } from "../monsters/testArena";
import type { MonsterTransport } from "../monsters/transport";
import { goDown } from "./falls";
import { beginRun, POLL_MS, pollRun, startPolling } from "./follow";
import { causeOfFall } from "./hud/causeOfFall";
import { objectiveTarget } from "./objective";
import { reviveMate } from "./revive";
import { checkStageClear, collectEarlierStages, collectFromEndedRun } from "./rewards";
import { newRun } from "./state";
import { stepRun } from "./step";

// Vitest lifts this above the imports, so the modules under test already load the mocked sounds.
vi.mock("../../shell/audio/effects");

let backend: BackendStandIn;

// Time stands still unless a test advances it, so polls, late answers and stage ages can be placed
// to the millisecond.
beforeEach(() => {
  vi.useFakeTimers();
  backend = useBackendStandIn();
});
// The name mapper and the hidden flag belong to modules and outlive a test, so they are put back
// for the next one.
afterEach(() => {
  vi.useRealTimers();
  setDisplayNameMapper(null);
  pageHidden.set(false);
});

const member = (userId: string, downed = false): RunMember => ({
  ...{ userId, username: `typed by ${userId}` },
  ...{ revives: 0, downed, present: true },
});

interface Entry {
  stage?: number;
  downed?: boolean;
  /** Of the monsters; without one the player is in charge of them. */
  transport?: MonsterTransport;
}

/** A player and a mate in a run, with a server that keeps the rules of the real one. */
function enter({ stage = 1, downed = false, transport }: Entry = {}) {
  // These two objects are the server's own records. A test changes them to change what the server
  // knows, and the page learns of it with the next answer.
  const [me, mate] = [member("me", downed), member("mate")];
  const server = { stage, over: false, paid: [] as number[] };
  // After the last stage is cleared server.stage is 11, but the summary still names 10.
  const summary = () => ({ id: "run", stage: Math.min(10, server.stage) }) as BossRushRunSummary;
  // The clone keeps the page from seeing later changes to the records, and lets a delayed answer
  // keep the state of its own moment.
  const news = () => structuredClone({ run: summary(), members: [me, mate] });
  // Clearing stage 10 raises the count to 11 and thereby ends the run. Any earlier stage stands
  // both players up for the next one.
  function moveOn(): void {
    server.over = ++server.stage > 10;
    me.downed = mate.downed = false;
  }
  Object.assign(backend.procedures, {
    boss_rush_reconnect() {
      if (server.over) throw new Error("This run is over.");
      return news();
    },
    // A claim for the current stage moves the team on, while one for an earlier stage just pays.
    // After a cleared run stage 10 can still be claimed, since the count is 11; after a run failed
    // on stage 5, a claim for 5 throws.
    boss_rush_complete_stage({ p_stage }: { p_stage: number }) {
      if (p_stage === server.stage && server.over) throw new Error("This run is over.");
      if (p_stage === server.stage) moveOn();
      const paid = { coins: 100, xp: 50 };
      // A repeated claim grants null but still names the pay, which is how the page can show a
      // result whose first answer was lost.
      const granted = server.paid.includes(p_stage) ? null : paid;
      server.paid.push(p_stage);
      return { run: summary(), granted, paid };
    },
    // A report that names a stage already left marks nobody down. One without a stage would count
    // for the current stage.
    boss_rush_report_downed: ({ p_stage = server.stage }) => (me.downed ||= p_stage === server.stage),
    // The server judges for itself: the run fails if the player is down and the mate is down or
    // absent. Otherwise the call changes nothing.
    boss_rush_fail_run: () => (server.over ||= me.downed && (mate.downed || !mate.present)),
    add_my_pass_match() {},
  });

  const match = arenaMatch("u:me");
  match.keepTerritory = true;
  const [player] = match.entities;
  const session = { stage, tick() {}, enterNewLife: () => respawnAway(match, player) };
  const run = newRun(
    { userId: "me", match, session, monsters: addMonsters(match, stage, transport) },
    news(),
  );
  beginRun(run);

  return {
    ...{ run, player, server, me, mate, moveOn },
    view: run.view.get,
    // Counts requests that failed as well as those that were answered.
    calls: (name: string) => backend.paramsOf(`boss_rush_${name}`).length,
    // Polls by hand, as no timer was started by enter. The poll isn't awaited, because an answer
    // held back by a fake timer would block the test; advancing by 0 ms lets an immediate answer
    // arrive.
    async poll(times = 1) {
      for (let i = 0; i < times; i++) {
        await vi.advanceTimersByTimeAsync(POLL_MS);
        void pollRun(run);
        await vi.advanceTimersByTimeAsync(0);
      }
    },
    /** The team holds all the land. */
    async paint() {
      // Sets the count of cells alone and asks for the check directly. It passes only if the stage
      // is at least 10 s old and the last news is younger than that, hence the polls before most
      // uses.
      player.cells = match.landCells;
      checkStageClear(run);
      await vi.advanceTimersByTimeAsync(0);
    },
    /** The next call does this instead. */
    once(
      name: string,
      instead: (usual: () => unknown) => unknown = () => Promise.reject(new Error("offline")),
    ) {
      // The usual procedure is put back before the replacement runs, so a retry reaches the real
      // rules. By default the request is lost: the call rejects and the server has done nothing.
      const key = `boss_rush_${name}`;
      const usual = backend.procedures[key];
      backend.procedures[key] = (params) => {
        backend.procedures[key] = usual;
        return instead(() => usual(params, "me"));
      };
    },
  };
}

/** The server acts at once, and its answer takes so long. */
const late = (ms: number) => (usual: () => unknown) => {
  // The answer is taken now and delivered later, so it can be out of date when it arrives.
  const answer = usual();
  return new Promise((done) => setTimeout(done, ms, answer));
};

// With 40 % and two members, the 60 % that may stay unpainted shrinks to 60 / 1.22 = 49.2, which
// leaves 50.8, rounded to 51. The last row meets the cap of 92.
test.each([
  [40, 1, 40],
  [40, 2, 51],
  [55, 4, 73],
  [72, 6, 87],
  [95, 1, 92],
])("a stage of %i %% asks a team of %i for %i", (percent, members, target) => {
  expect(objectiveTarget(percent, members)).toBe(target);
});

test.each([
  ["request", undefined],
  [
    "answer",
    (usual: () => unknown) => {
      // The server has moved to stage 2 and booked the pay before the answer is lost, so the
      // second claim is granted nothing and must still give a result.
      usual();
      throw new Error("offline");
    },
  ],
])(
  "a completion whose %s is lost is asked for again, and shows what the stage has brought",
  async (_lost, instead) => {
    const { view, poll, paint, once, server, calls } = enter();
    await poll(4);
    once("complete_stage", instead);
    await paint();
    expect(view().result).toBeNull();
    await poll(3);
    expect(view().result).toEqual({ stage: 1, coins: 100, xp: 50, diamonds: 0 });
    // Two claims, yet the server stands at stage 2: the repeat did not clear another stage.
    expect([server.stage, calls("complete_stage")]).toEqual([2, 2]);
  },
);

test("stages that mates have cleared are collected once each, also when the first try fails", async () => {
  const { run, view, poll, once, server, moveOn } = enter();
  // The server is now at stage 3 while the page still plays stage 1, so two stages are owed at
  // once.
  moveOn();
  moveOn();
  once("complete_stage");
  await poll(3);
  expect(server.paid).toEqual([1, 2]);
  expect([run.stage, view().result?.stage, view().countIn]).toEqual([3, 2, 3]);
});

// The last column counts claims. On the last stage an ended run may be cleared or failed, and the
// claim tells which; it is made twice because the first is lost. On stage 4 the end can only be a
// failure, so nothing is claimed.
test.each([
  ["a mate has cleared the last stage", 10, true, "cleared", 2],
  ["the team has failed the last stage", 10, false, "failed", 2],
  ["the team has failed another stage", 4, false, "failed", 0],
])("the run is over because %s", async (_why, stage, cleared, end, claims) => {
  const { view, poll, once, server, moveOn, calls } = enter({ stage });
  if (cleared) moveOn();
  server.over = true;
  once("complete_stage");
  await poll(4);
  expect([view().end, view().result?.stage]).toEqual([end, cleared ? 10 : undefined]);
  expect([calls("reconnect"), calls("complete_stage")]).toEqual([1, claims]);
});

const claims = () => backend.paramsOf("boss_rush_complete_stage").map(({ p_stage }) => p_stage);
const passMatches = () => backend.paramsOf("add_my_pass_match").map(({ p_won }) => p_won);

test("whoever comes in again is paid for the stage that was cleared as the page closed", async () => {
  backend.signIn("me");
  accountStore.set({ ...accountStore.get(), user: { id: "me" } as User });
  const { run, view, server } = enter({ stage: 4 });
  // Stages 1 and 3 are already paid, so of the three claims just stage 2 is granted. It alone
  // gives a result and a pass match, because stages before the entry stage are not shown on a mere
  // repeat.
  server.paid.push(1, 3);
  await collectEarlierStages(run);
  expect([claims(), passMatches()]).toEqual([[1, 2, 3], [true]]);
  expect(view().result).toEqual({ stage: 2, coins: 100, xp: 50, diamonds: 0 });
  // The account store is shared by the whole module, so the user is taken out again.
  accountStore.set({ ...accountStore.get(), user: null });
});

test("a level that a stage brings is in the save, where the stage's card looks for it", async () => {
  const { paint, poll, once } = enter();
  const row = { id: "me", character_id: "", campaign_stars: {}, powerup_levels: {} };
  backend.rows.set("me", { ...row, level: 2, xp: 90, coins: 40 });
  startAccount();
  backend.signIn("me");
  await poll(4);
  const paid = { level: 3, xp: 10, coins: 190 };
  // The account row changes together with the stage, so the save can have level 3 only if it was
  // read again after the claim.
  once("complete_stage", (usual) => {
    backend.rows.set("me", { ...row, ...paid });
    return usual();
  });
  await paint();
  expect(loadSave()).toMatchObject(paid);
  backend.signOut();
});

// The claims go up from stage 1 until the server says the run is over. On a run failed at stage 4,
// stage 1 was paid before, 2 and 3 are granted, and 4 throws, which leaves 3 as the last result.
test.each([
  ["failed on stage 4", 4, [1, 2, 3, 4], 3],
  ["was cleared", 11, [1, 2, 3, 4, 5, 6, 7, 8, 9, 10], 10],
  ["paid everything before", 2, [1, 2], undefined],
])("a run that %s still pays what is due", async (_how, stage, asked, lastPaid) => {
  const { server } = enter();
  Object.assign(server, { stage, over: true, paid: [1] });
  expect((await collectFromEndedRun("run"))?.stage).toBe(lastPaid);
  expect(claims()).toEqual(asked);
});

test.each([
  ["failed", 5, [3, 4]],
  ["cleared", 11, [3, 4, 5, 6, 7, 8, 9, 10]],
])("who was away while the mates went on is paid too, and the run has %s", async (end, stage, paid) => {
  const { view, poll, server } = enter({ stage: 3 });
  Object.assign(server, { stage, over: true });
  // A minute is longer than the 10 s in which the page trusts that it missed no stage, so it has
  // to claim from stage 3 onward before it can tell how the run ended.
  await vi.advanceTimersByTimeAsync(60_000);
  await poll();
  expect([view().end, server.paid]).toEqual([end, paid]);
});

test("who was away judges no stage before the newest member list has come", async () => {
  const { poll, paint } = enter();
  // The land is complete, but the last news is 60 s old. The team may have grown and the target
  // with it, so the first check must claim nothing.
  await vi.advanceTimersByTimeAsync(60_000);
  await paint();
  expect(claims()).toEqual([]);
  await poll();
  await paint();
  expect(claims()).toEqual([1]);
});

test("a clock that is set back keeps no stage from its end", async () => {
  const { view, poll, paint } = enter();
  await poll(4);
  // The ages of the stage and of the news come from steadyNow. Measured by the wall clock, the
  // stage would seem to lie in the future and stay too young to be cleared.
  vi.setSystemTime(Date.now() - 3_600_000);
  await paint();
  expect(view().result?.stage).toBe(1);
});

test("land of the old stage clears no new one", async () => {
  const { poll, paint, once, server, moveOn } = enter();
  await poll(4);
  moveOn();
  once("reconnect");
  // The first poll is lost and the second brings stage 2. Three more leave that stage younger than
  // 10 s, so the full land clears nothing; the poll after that makes it old enough.
  await poll(2 + 3);
  await paint();
  expect(server.stage).toBe(2);
  await poll();
  await paint();
  expect(server.stage).toBe(3);
});

test("a hidden page gives up the old stage's land too, and a closed one asks no more", async () => {
  const { run, player, moveOn, calls } = enter();
  const stop = startPolling(run);
  const { cells } = player;
  // Gives the player a cell beyond the starting land, so the equal count below shows that the
  // board was really reset.
  setOwner(run.match, run.match.world.land.indexOf(1), player.id);
  pageHidden.set(true);
  moveOn();
  await vi.advanceTimersByTimeAsync(POLL_MS);
  expect([run.stage, player.cells]).toEqual([2, cells]);
  stop();
  pageHidden.set(false);
  await vi.advanceTimersByTimeAsync(POLL_MS);
  // One poll came while the page was hidden. After stop, showing the page again and waiting bring
  // no second one.
  expect(calls("reconnect")).toBe(1);
});

test("an answer that was overtaken does not undo a newer one", async () => {
  const { view, poll, once, me } = enter({ downed: true });
  // This answer still says down. It arrives 1 ms after the second poll's answer, which says the
  // player is up, and must be dropped.
  once("reconnect", late(POLL_MS + 1));
  await poll();
  me.downed = false;
  await poll();
  await vi.advanceTimersByTimeAsync(1);
  expect(view().fall).toBeNull();
});

test("a down report that fails is repeated, and a revive then stands the player up", async () => {
  const { run, view, poll, once, me, calls } = enter();
  once("report_downed");
  goDown(run);
  await poll(3);
  // Two reports in three polls: the lost one and its repeat. Once the member list says down, no
  // further report is sent.
  expect([me.downed, view().fall !== null, calls("report_downed")]).toEqual([true, true, 2]);
  me.downed = false;
  await poll();
  expect(view().fall).toBeNull();
});

test.each([
  ["its entry says down", true, () => {}],
  ["it was revived already", false, ({ me }: Stay) => Object.assign(me, { downed: false, revives: 1 })],
  ["a new stage has begun", false, ({ moveOn }: Stay) => moveOn()],
])("a report whose answer was lost is not repeated when %s", async (_when, down, meanwhile) => {
  const stay = enter();
  // The server has marked the player down although the page sees a failure. The page must find out
  // from the next member list whether the report arrived.
  stay.once("report_downed", (usual) => usual() && Promise.reject(new Error("offline")));
  goDown(stay.run);
  // Lets the report reach the server before the revive or the new stage changes the record.
  await vi.advanceTimersByTimeAsync(0);
  meanwhile(stay);
  await stay.poll(2);
  expect([stay.view().fall !== null, stay.calls("report_downed")]).toEqual([down, 1]);
});
type Stay = ReturnType<typeof enter>;

test("a fall that is reported just after a mate has cleared the stage isn't taken into the next one", async () => {
  const { run, me, view, poll, once, moveOn } = enter();
  // The stage changes just before the server reads the report. Since the report names stage 1, it
  // does not put the player down in stage 2.
  once("report_downed", (usual) => {
    moveOn();
    return usual();
  });
  goDown(run);
  await poll(2);
  expect([run.stage, me.downed, view().fall]).toEqual([2, false, null]);
});

test("a member list from before the fall stands nobody up", async () => {
  const { run, view, poll, once } = enter();
  // The list is drawn up while the player still stands and arrives 500 ms later, after the fall.
  // Taken as news, it would look like a revive.
  once("reconnect", late(500));
  await poll();
  goDown(run);
  await vi.advanceTimersByTimeAsync(1000);
  expect(view().fall).not.toBeNull();
});

test("who comes back down lies still, and the run fails 5 s after the last mate has fallen", async () => {
  const { run, player, view, poll, mate, server } = enter({ downed: true });
  const { cx, cy } = player;
  tryDash(player);
  // One second of steps, long enough for the dash to show if a downed player could still move.
  for (let i = 0; i < 20; i++) stepRun(run, 0.05);
  expect([player.cx, player.cy]).toEqual([cx, cy]);
  await poll(3);
  mate.downed = true;
  await poll(2);
  expect(view().end).toBeNull();
  await vi.advanceTimersByTimeAsync(2000);
  expect([view().end, server.over]).toEqual(["failed", true]);
});

test("a run that a mate has come back to doesn't fail, and the mate's revive shows", async () => {
  const { run, view, poll, once, me, mate } = enter();
  mate.present = false;
  await poll();
  goDown(run);
  // Nor does it while the player looks away.
  pageHidden.set(true);
  await poll(4);
  pageHidden.set(false);
  // The mate is back by the time the server judges the request, so the server refuses to end the
  // run. The page must accept that and keep polling for the revive.
  once("fail_run", (usual) => {
    mate.present = true;
    return usual();
  });
  await poll(2);
  expect([view().end, view().fall !== null]).toEqual([null, true]);
  me.downed = false;
  await poll();
  expect(view()).toMatchObject({ end: null, fall: null });
});

/** Loses all that is sent. The first of the players is in charge of the monsters. */
function monsterChannel(...uids: string[]): MonsterTransport {
  // The place in the argument list serves as joinedAt, so the first uid has joined earliest.
  const peers = new Map(uids.map((uid, joinedAt) => [uid, { uid, joinedAt }]));
  const nothing = async () => {};
  return {
    ...{ connect: nothing, check: nothing, dispose: nothing, requestKeyframe: nothing },
    ...{ sendSnapshot: nothing, sendTouch: nothing, peers: () => peers },
  };
}

test.each([false, true])("who comes in beside a monster is moved once (down: %s)", async (downed) => {
  const transport = monsterChannel("u:mate", "u:me");
  // The transport delivers nothing by itself. The spy keeps the handlers passed to connect, so the
  // test can hand in the mate's frames.
  const connect = vi.spyOn(transport, "connect");
  const { run, player } = enter({ downed, transport });
  await run.monsters.connect();
  const { monsters } = addMonsters(arenaMatch("u:mate"), 1);
  const shown = monsters.filter(({ active }) => active);
  const broadcaster = new MonsterBroadcaster();
  // Puts a monster 9 cells away and steps once. A nearest distance of 12 or more can then only
  // mean that the player was moved. The second round must give false, and so must both if the
  // player is down.
  const hasMoved = (): boolean => {
    const { cx, cy } = player;
    Object.assign(monsters[0], { x: cx + 9, y: cy });
    connect.mock.calls[0][0].onSnapshot(broadcaster.nextFrame(monsters, 2)!, "u:mate");
    stepRun(run, 0.001);
    return nearestDistance(shown, player.cx, player.cy) >= 12;
  };
  stepRun(run, 0.001);
  expect([hasMoved(), hasMoved()]).toEqual([!downed, false]);
});

test("a hitch after a count-in doesn't cost the leader the monsters", async () => {
  const { run, view, poll, moveOn } = enter({ transport: monsterChannel("u:me", "u:mate") });
  await run.monsters.connect();
  moveOn();
  await poll();
  run.monsters.tick(0.05);
  const places = () => run.monsters.monsters.map(({ x, y }) => [x, y]);
  // Advances the clock and the run together in steps of 50 ms, as steady play would.
  function play(seconds: number): void {
    for (let left = seconds; left > 0; left -= 0.05) {
      vi.advanceTimersByTime(50);
      stepRun(run, 0.05);
    }
  }
  const before = places();
  play(2.9);
  expect([view().countIn, places()]).toEqual([1, before]);
  // The clock runs on for 1.1 s without a step, which is the hitch. The leader must still be in
  // charge afterwards, and the monsters must move.
  vi.advanceTimersByTime(1100);
  play(0.3);
  expect(run.monsters.inCharge).toBe(true);
  expect(places()).not.toEqual(before);
});

test("a shield saves from one touch, and behind a stage's card nothing harms", async () => {
  const { run, player, view, poll, moveOn } = enter();
  // Clears any protection first, so that just the shield or the stage's card can save the player.
  function touch(): void {
    player.protect = 0;
    Object.assign(run.monsters.monsters[0], { x: player.cx + 0.5, y: player.cy + 0.5 });
    stepRun(run, 0.001);
  }
  player.boosts.SHIELD = 9;
  touch();
  expect([view().fall, player.protect]).toEqual([null, 3]);
  // The first touch used up the shield, and touch clears the 3 s of protection that it left, so
  // this one fells the player.
  touch();
  expect(view().fall).not.toBeNull();

  await poll();
  moveOn();
  await poll();
  // Ends the count-in in one step, so the card of stage 1 is all that can hold off the next touch.
  stepRun(run, 3);
  touch();
  expect(view()).toMatchObject({ fall: null, countIn: null, result: { stage: 1 } });
});

test("a revive whose answer was lost is not called a failure", async () => {
  const { run, poll, mate } = enter();
  mate.downed = true;
  await poll();
  // The mate is up on the server, but the page gets an error. The revive count in the refreshed
  // list has to settle it.
  backend.procedures.boss_rush_revive = () => {
    Object.assign(mate, { downed: false, revives: 1 });
    throw new Error("offline");
  };
  await reviveMate(run, "mate");
  expect(getToasts().at(-1)?.text).toContain("is back up");
});

/** Puts a monster beside the player, so many cells to the left. */
function meet({ run, player }: Stay, wanted: MonsterKind, cells: number): Monster {
  const monster = run.monsters.monsters.find(({ kind }) => kind === wanted)!;
  return Object.assign(monster, { x: player.cx + 0.5 - cells, y: player.cy + 0.5 });
}

const isShotBy = (kind: MonsterKind) => (stay: Stay) =>
  Object.assign(meet(stay, kind, 9), { aim: 0.01, aimA: 0 });

/**
 * Makes the cell under the wraith part of the player's trail. The board is stored row by row, so
 * the index is y times the grid size plus x.
 */
function isCut(stay: Stay): void {
  const { x, y } = meet(stay, "wraith", 9);
  stay.run.match.trailOwner[Math.floor(y) * BOSS_RUSH.gridSize + Math.floor(x)] = stay.player.id;
}

test.each<[how: string, fall: (stay: Stay) => unknown, cause: string | null]>([
  ["is touched", (stay) => meet(stay, "splotch", 0), "By Splotch · green"],
  ["loses the trail", isCut, "By Wraith · BLACK"],
  ["is shot", isShotBy("hexer"), "By Hexer · magenta"],
  ["is shot by a champion", isShotBy("champion"), "By Champion · crowned"],
  ["is shot by the boss", isShotBy("boss"), "By The Boss · violet"],
  [
    "meets the own trail",
    ({ run, player }) => fallOnOwnTrail(run.match, player),
    "You ran into your own trail",
  ],
  ["comes back down", ({ me }) => Object.assign(me, { downed: true }), null],
])("whoever %s reads the cause until the revive", async (_how, fall, cause) => {
  // The cases need every kind from splotch to boss on the board, and meet finds them all on stage
  // 10.
  const stay = enter({ stage: 10 });
  const { run, player, me, view, poll } = stay;
  await poll();
  // It stands still, and unprotected.
  Object.assign(player, { protect: 0, slowT: 9, slowMul: 0 });
  fall(stay);
  for (let i = 0; i < 20; i++) stepRun(run, 0.05);
  await poll();
  expect([view().fall !== null, causeOfFall(view().fall, translate)]).toEqual([true, cause]);
  me.downed = false;
  await poll(2);
  expect(view().fall).toBeNull();
});

test("whoever falls sees the place before a mate", () => {
  const { run, player } = enter();
  const { match } = run;
  const mate = joinRemoteEntity(match, "u:mate", netLook(player), player.home);
  goDown(run);
  // The samples lie 0.1, 1.1 and 1.3 s after the fall, so the view passes to the mate between the
  // last two. Stopping at 0.01 instead of 0 keeps rounding from adding a step.
  const followed = [0.1, 1, 0.2].map((seconds) => {
    for (let left = seconds; left > 0.01; left -= 0.05) stepRun(run, 0.05);
    return match.spectateId;
  });
  expect(followed).toEqual([player.id, player.id, mate.id]);
});

test("a refused revive tells a child the price, and not the name that the mate typed", async () => {
  const { run, poll, mate } = enter();
  setDisplayNameMapper(childSafeName);
  mate.revives = 1;
  await poll();
  // Gives the reason about coins just for a price of 1000, so the text also proves that the page
  // reckoned the price from the one earlier revive.
  backend.procedures.boss_rush_revive = ({ p_price }) => ({
    ok: false,
    reason: p_price === 1000 ? "insufficient_coins" : "price_changed",
  });
  await reviveMate(run, "mate");
  const { text } = getToasts().at(-1)!;
  expect(text).toMatch(/1,?000 coins/);
  expect(text).toContain(childSafeName("u:mate", mate.username));
});
