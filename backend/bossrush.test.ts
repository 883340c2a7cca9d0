/*
 * Plays whole runs through the `boss_rush_*` procedures and checks who may enter, what a stage
 * pays, how revives are charged and when a run ends. Rewards, revive prices and the message for a
 * finished run come from the client's module, so server and client are held to the same values.
 * The first group works on one backend with short helpers around the calls, and moves stored times
 * back instead of waiting. The second group sends the same calls over two connections at once,
 * where a stage, a revive or a place must still be counted once.
 */
import { afterAll, beforeAll, describe, expect, it } from "vitest";
import {
  BOSS_RUSH_STAGE_REWARDS,
  type BossRushRunSummary,
  RUN_IS_OVER,
  type RunMember,
  reviveCost,
} from "../src/shell/bossRushCalls";
import { type Connection, type FullPostgres, startPostgres } from "./lab/fullPostgres";
import { type Player, startBackend, type TestBackend } from "./testing";

describe("with one call after the other", () => {
  let backend: TestBackend;
  let ana: Player;
  let ben: Player;
  beforeAll(async () => {
    backend = await startBackend();
    ana = await backend.player("Ana");
    ben = await backend.player("Ben");
  });
  afterAll(() => backend.close());

  const create = (player: Player) => player.call<BossRushRunSummary>("boss_rush_create_run");
  const enter = (player: Player, p_run_id: string) =>
    player.call<BossRushRunSummary>("boss_rush_join_run", { p_run_id });
  // Enters a run that has room, or makes a new one if there is none, so callers look at `id` to
  // learn which it was.
  const quick = (player: Player) => player.call<BossRushRunSummary>("boss_rush_quick_join");
  const list = (player: Player) => player.call<BossRushRunSummary[]>("boss_rush_list_runs");
  // Reading a run also counts as being there: the test about closed pages uses it to mark a member
  // present at a stage.
  const look = (player: Player, p_run_id: string) =>
    player.call<{ run: BossRushRunSummary; members: RunMember[] }>("boss_rush_reconnect", { p_run_id });
  const complete = (player: Player, p_run_id: string, p_stage: number) =>
    player.call("boss_rush_complete_stage", { p_run_id, p_stage });
  const revive = (player: Player, p_run_id: string, target: Player) =>
    player.call("boss_rush_revive", { p_run_id, p_target_user_id: target.id });
  const call = (player: Player, name: string, p_run_id: string) => player.call(name, { p_run_id });
  // Makes the current stage older, because a stage cannot be completed right after it began. Ten
  // seconds are enough wherever this is used.
  const wait = (id: string, seconds: number) =>
    backend.sql(
      "update private.boss_runs set stage_started_at = stage_started_at - make_interval(secs => $2) where id = $1",
      [id, seconds],
    );
  // Moves the last sign of life of the whole run's members back, from its stored value and not
  // from now. Repeated calls add up unless a member has been seen in between.
  const unseen = (id: string, minutes: number) =>
    backend.sql(
      "update private.boss_members set seen_at = seen_at - make_interval(mins => $2) where run_id = $1",
      [id, minutes],
    );

  it("seats six, and later only those who were there", async () => {
    const run = await create(ana);
    // The id is compared with itself, so it is only passed through; the code and the start time
    // are checked by their form.
    expect(run).toEqual({
      ...{ id: run.id, code: expect.stringMatching(/^ZR-\d{4}$/), state: "OPEN", stage: 1 },
      ...{ stageStartedAt: expect.any(String), players: 1, maxPlayers: 6 },
    });
    const others = await Promise.all([1, 2, 3, 4].map(() => backend.player()));
    for (const player of others) await enter(player, run.id);
    // Ana and the four others make five, so Ben takes the last place and the state turns to
    // "FULL".
    expect(await quick(ben)).toMatchObject({ id: run.id, state: "FULL", players: 6 });
    const late = await backend.player();
    await expect(enter(late, run.id)).rejects.toThrow("takes no new players");
    // Entering again as a member is allowed even in a full run and does not count twice.
    expect(await enter(ben, run.id)).toMatchObject({ players: 6 });
    // With the only other run full, the quick join has to make a new one.
    const own = await quick(late);
    expect(own).toMatchObject({ players: 1 });
    // The player's own run comes first, then those of others, full ones included.
    expect((await list(late)).map(({ id }) => id)).toEqual([own.id, run.id]);

    for (const player of others) await call(player, "boss_rush_leave_run", run.id);
    await wait(run.id, 10);
    // Clearing the first stage locks the run. Four places are free again by now, so the refusal
    // that follows comes from the lock and not from the number of players.
    await complete(ana, run.id, 1);
    await expect(enter(late, run.id)).rejects.toThrow("takes no new players");
    expect(await enter(ben, run.id)).toMatchObject({ state: "LOCKED", stage: 2, players: 2 });
    await expect(look(late, run.id)).rejects.toThrow("not in this run");

    // Members find their run also when nobody is there.
    await unseen(run.id, 2);
    const listed = async (player: Player) => (await list(player)).map(({ id, mine }) => [id, mine]);
    expect(await listed(late)).toEqual([[own.id, true]]);
    expect(await listed(ana)).toEqual([
      [run.id, true],
      [own.id, false],
    ]);
    await unseen(run.id, 10);
    // The list is asked for its effect: it ends runs whose members have been silent too long.
    // `look` then fails, and giving `toThrow` an Error compares the whole message, not a part of
    // it.
    await list(ana);
    await expect(look(ana, run.id)).rejects.toThrow(new Error(RUN_IS_OVER));
    // The last member's leaving takes the run off the list, which leaves no runs behind for the
    // tests that follow.
    await call(late, "boss_rush_leave_run", own.id);
    expect(await list(ana)).toEqual([]);
  });

  it("pays every member each stage once, and the last one ends the run", async () => {
    const { id } = await create(ana);
    await enter(ben, id);
    // No time has passed since the run was made, so even the right stage is refused.
    await expect(complete(ana, id, 1)).rejects.toThrow("only just begun");
    for (const { stage, ...granted } of BOSS_RUSH_STAGE_REWARDS) {
      await expect(complete(ana, id, stage + 1)).rejects.toThrow("not cleared yet");
      await wait(id, 10);
      // After the last stage the number stays at 10, where the others move on by one: clearing 9
      // gives 10, and clearing 10 gives 10 with the state "ENDED".
      const run = { state: stage === 10 ? "ENDED" : "LOCKED", stage: Math.min(stage + 1, 10) };
      expect(await complete(ana, id, stage)).toMatchObject({ run, granted, paid: granted });
      // Claiming again is no error. `granted` is what this call paid, so it is null now, while
      // `paid` still tells what the stage brought.
      expect(await complete(ana, id, stage)).toMatchObject({ run, granted: null, paid: granted });
    }
    // Ben claims only now, after Ana has ended the run. Payment is kept per member, so her claims
    // have not used up his.
    expect(await complete(ben, id, 10)).toMatchObject({ granted: { coins: 0, xp: 500, diamonds: 5 } });
    // Stage 11 was "not cleared yet" while the run went on; now that it has ended, the answer is
    // that it is over.
    await expect(complete(ben, id, 11)).rejects.toThrow(new Error(RUN_IS_OVER));
    // The smallest 32-bit integer must get an ordinary refusal and not an overflow error from the
    // arithmetic on stages.
    await expect(complete(ben, id, -2147483648)).rejects.toThrow("not cleared yet");
    const ledger = await backend.sql(
      "select entry_type, amount::int from private.diamond_ledger where user_id = $1",
      [ben.id],
    );
    expect(ledger).toEqual([{ entry_type: "boss_rush", amount: 5 }]);
  });

  it("pays who closed the page for the stages they were there for, once the run is over", async () => {
    const [host, mate] = [await backend.player(), await backend.player()];
    const { id } = await create(host);
    await enter(mate, id);
    for (const stage of [1, 2, 3]) {
      await wait(id, 10);
      await complete(host, id, stage);
      // The mate is seen once more after stage 1 is cleared, which is during stage 2, and not
      // again. That makes stages 1 and 2 theirs and leaves out 3.
      if (stage === 1) await look(mate, id);
    }
    // The list pays what is still owed for ended runs and shows such a run in that answer. Two
    // calls in a row therefore give the id and then nothing.
    const paidFor = async () =>
      (await list(mate)).filter(({ state }) => state === "ENDED").map((run) => run.id);
    expect(await paidFor()).toEqual([]);
    await unseen(id, 10);
    await list(host);
    expect([await paidFor(), await paidFor()]).toEqual([[id], []]);
    const { data } = await mate.client.from("profiles").select("coins").single();
    // 250 coins to start with, 100 for stage 1 and 150 for stage 2.
    expect(data?.coins).toBe(250 + 100 + 150);
  });

  it("refuses nobody a new run for old ones, and keeps only the latest of these", async () => {
    // Ordered by `seen_at`, the longest unseen first, which is the order in which memberships are
    // given up.
    const runsOf = async ({ id }: Player) => {
      const sql = "select run_id from private.boss_members where user_id = $1 order by seen_at";
      return (await backend.sql<{ run_id: string }>(sql, [id])).map(({ run_id }) => run_id);
    };
    const [host, mate] = [await backend.player(), await backend.player()];
    const made: string[] = [];
    for (let n = 0; n < 5; n++) {
      made.push((await create(host)).id);
      if (n === 0) await enter(mate, made[0]);
    }
    // An account keeps three unfinished runs. The fourth and fifth push out the first two, but
    // only for the host: the mate is still a member of `made[0]`.
    expect(await runsOf(host)).toEqual(made.slice(2));
    expect((await look(mate, made[0])).members).toMatchObject([{ userId: mate.id }]);
    expect(await enter(host, made[0])).toMatchObject({ players: 2 });
    // Coming back makes `made[0]` the latest, and `made[2]`, now the oldest of four, is dropped
    // for it.
    expect(await runsOf(host)).toEqual([made[3], made[4], made[0]]);

    // Only the latest ones that are over can still be claimed, and no other trace is left.
    for (let n = 0; n < 25; n++) {
      const { id } = await create(host);
      await backend.sql("update private.boss_runs set ended_at = now() where id = $1", [id]);
    }
    // The last run of the loop is marked as over only after it was made. One more run gives the
    // server the occasion to sort out the old ones again.
    await call(host, "boss_rush_leave_run", (await create(host)).id);
    const kept = await runsOf(host);
    // At most three unfinished runs and twenty that are over.
    expect(kept.length).toBeLessThanOrEqual(3 + 20);
    // A run without members must not stay behind. `select from` without columns is valid in
    // Postgres and still returns one empty row per match.
    const empty = await backend.sql(
      "select from private.boss_runs where id not in (select run_id from private.boss_members)",
    );
    expect(empty).toEqual([]);
  });

  it("pays six whole runs a day, also to a player who is carried and claims only their ends", async () => {
    const [carrier, carried] = [await backend.player(), await backend.player()];
    const runs: string[] = [];
    const grants: unknown[] = [];
    for (let n = 0; n < 7; n++) {
      runs.push((await create(carrier)).id);
      await enter(carried, runs[n]);
      // Stage 11 means that all ten are cleared, so the carried player can claim the end without
      // having claimed anything before it.
      await backend.sql("update private.boss_runs set stage = 11, ended_at = now() where id = $1", [runs[n]]);
      grants.push((await complete(carried, runs[n], 10)).granted);
    }
    const end = { coins: 0, xp: 500, diamonds: 5 };
    // The seventh run of the day pays nothing. Claiming only the end counts as a whole run, or the
    // costly last stage could be collected without limit.
    expect(grants).toEqual([end, end, end, end, end, end, null]);
    // The stages before the end have been counted, and are paid when their claims come late.
    expect(await complete(carried, runs[0], 9)).toMatchObject({ granted: { coins: 500 } });
    expect(await complete(carried, runs[0], 9)).toMatchObject({ granted: null });
    // The limit holds for the seventh run as a whole, so its first stage is unpaid too, and `paid`
    // is null because nothing ever was.
    expect(await complete(carried, runs[6], 1)).toMatchObject({ granted: null, paid: null });
  });

  it("gets fallen players up for a price, and fails only with nobody left", async () => {
    const { id } = await create(ana);
    await enter(ben, id);
    await backend.sql("update public.profiles set coins = 1300 where id = $1", [ana.id]);
    const down = () => call(ben, "boss_rush_report_downed", id);
    // Refusals that can happen in normal play come back as a reason, while a target who makes no
    // sense, such as oneself, is an error.
    expect(await revive(ana, id, ben)).toEqual({ ok: false, reason: "not_downed" });
    await expect(revive(ana, id, ana)).rejects.toThrow("not in your run");
    // The balance expected after the first and the second revive. The price rises with the revives
    // already made, so the second amount takes off both prices.
    for (const left of [1300 - reviveCost(0), 1300 - reviveCost(0) - reviveCost(1)]) {
      await down();
      expect(await revive(ana, id, ben)).toEqual({ ok: true, reason: null });
      const { data } = await ana.client.from("profiles").select("coins").single();
      expect(data?.coins).toBe(left);
    }
    await down();
    // Offers the price of the second revive when the third is due. The price is compared before
    // the coins, so this answers "price_changed" although Ana could not pay the new price either.
    const late = { p_run_id: id, p_target_user_id: ben.id, p_price: reviveCost(1) };
    expect(await ana.call("boss_rush_revive", late)).toEqual({ ok: false, reason: "price_changed" });
    expect(await revive(ana, id, ben)).toEqual({ ok: false, reason: "insufficient_coins" });
    expect((await look(ana, id)).members).toEqual([
      { userId: ana.id, username: "Ana", revives: 0, downed: false, present: true },
      { userId: ben.id, username: "Ben", revives: 2, downed: true, present: true },
    ]);

    const fail = (player: Player) => call(player, "boss_rush_fail_run", id);
    await expect(fail(await backend.player())).rejects.toThrow("not in this run");
    // Ben is down but Ana is up, so his report does not end the run, and she can still clear the
    // stage. That also gets Ben up again.
    await fail(ben);
    await wait(id, 10);
    await complete(ana, id, 1);
    expect((await look(ben, id)).members.some((member) => member.downed)).toBe(false);
    await call(ana, "boss_rush_report_downed", id);
    await down();
    await fail(ben);
    // Without this the refusal could also come from a stage that has only just begun.
    await wait(id, 10);
    await expect(complete(ana, id, 2)).rejects.toThrow(new Error(RUN_IS_OVER));
    // What was cleared before the run failed can still be claimed afterwards.
    expect(await complete(ben, id, 1)).toMatchObject({ run: { state: "ENDED" }, granted: { coins: 100 } });
  });

  it("takes no fall into the next stage, and no run from somebody who is up again", async () => {
    const { id } = await create(ana);
    await enter(ben, id);
    await wait(id, 10);
    await complete(ana, id, 1);
    const fall = (p_stage: number) => ben.call("boss_rush_report_downed", { p_run_id: id, p_stage });
    // Members come in the order they joined, so Ben is the last one, also when Ana has left. If
    // the run is over, `look` throws, so a plain answer shows that it still goes on.
    const isDown = async () => (await look(ben, id)).members.at(-1)?.downed;

    // The run is at stage 2 by now, so this late report of a fall in stage 1 is dropped without an
    // error.
    await fall(1);
    expect(await isDown()).toBe(false);
    await call(ana, "boss_rush_leave_run", id);
    // Ben is alone but on his feet, so the run must survive this; after the fall in stage 2 the
    // same call ends it.
    await call(ben, "boss_rush_fail_run", id);
    expect(await isDown()).toBe(false);

    await fall(2);
    expect(await isDown()).toBe(true);
    await call(ben, "boss_rush_fail_run", id);
    await expect(isDown()).rejects.toThrow(new Error(RUN_IS_OVER));
  });
});

describe("with calls at the same time, on a full server", () => {
  let pg: FullPostgres;
  let a: Connection;
  let b: Connection;
  beforeAll(async () => {
    pg = await startPostgres();
    [a, b] = [pg.connect(), pg.connect()];
  });
  afterAll(() => pg.close());

  it("joins players who look for a run together, clears a stage once and charges one revive", async () => {
    const players = [await pg.player(), await pg.player(), await pg.player()];
    const [ana, ben, cleo] = players;
    const quick = (by: Connection, player: string) =>
      by.call<BossRushRunSummary>(player, "boss_rush_quick_join");
    // Two players search at the same moment. If neither saw the other's run, two would be made,
    // and the three ids would differ.
    const runs = [...(await Promise.all([quick(a, ana), quick(b, ben)])), await quick(a, cleo)];
    const p_run_id = runs[0].id;
    expect(runs.map(({ id }) => id)).toEqual([p_run_id, p_run_id, p_run_id]);

    // Touches every run, which works because this test comes first and has made only one.
    await pg.sql("update private.boss_runs set stage_started_at = now() - interval '10 s'");
    const complete = (by: Connection, player: string) =>
      by.call(player, "boss_rush_complete_stage", { p_run_id, p_stage: 1 });
    // Both clear stage 1 at once. The run may move on by one stage only, yet each of them is paid,
    // and so is Cleo, who claims later.
    const cleared = [...(await Promise.all([complete(a, ana), complete(b, ben)])), await complete(a, cleo)];
    for (const answer of cleared)
      expect(answer).toMatchObject({ run: { stage: 2 }, granted: { coins: 100 } });

    await a.call(cleo, "boss_rush_report_downed", { p_run_id });
    const revive = (by: Connection, player: string) =>
      by.call(player, "boss_rush_revive", { p_run_id, p_target_user_id: cleo });
    const answers = await Promise.all([revive(a, ana), revive(b, ben)]);
    // Either player can be first, so the reasons are sorted before comparing: one revive succeeds
    // with null and the other finds Cleo already up.
    expect(answers.map(({ reason }) => reason).sort()).toEqual(["not_downed", null].sort());
    // Three players with 250 coins each and 100 for the stage make 1050; one revive at 250 leaves
    // 800. A second charge would show here.
    expect(await pg.sql("select sum(coins) from public.profiles")).toBe(3 * (250 + 100) - 250);
  });

  it("pays a missed stage once, whether the list or the run's page asks first", async () => {
    const player = await pg.player();
    for (let n = 1; n <= 4; n++) {
      const { id } = await a.call<BossRushRunSummary>(player, "boss_rush_create_run");
      // An ended run at stage 2 has stage 1 cleared but not yet paid. Both calls below would pay
      // it, and only one may.
      await pg.sql(`update private.boss_runs set stage = 2, ended_at = now() where id = '${id}'`);
      const claim = { p_run_id: id, p_stage: 1 };
      await Promise.all([
        a.call(player, "boss_rush_list_runs"),
        b.call(player, "boss_rush_complete_stage", claim),
      ]);
      const coins = await pg.sql(`select coins from public.profiles where id = '${player}'`);
      // Grows by 100 per round, up to 650 after four. Four runs also stay below the six that are
      // paid in a day.
      expect(coins).toBe(250 + 100 * n);
    }
  });

  it("counts the runs that an account enters at the same time", async () => {
    const player = await pg.player();
    const create = (by: Connection) => by.call(player, "boss_rush_create_run");
    for (let n = 0; n < 5; n++) {
      await Promise.all([create(a), create(b)]);
      const kept = await pg.sql<number>(
        `select count(*) from private.boss_members where user_id = '${player}'`,
      );
      // Two runs are added per round and three may stay: 2 after the first round, then 3. Calls
      // that did not see each other's run could leave four.
      expect(kept).toBe(Math.min(2 * n + 2, 3));
    }
  });
});
