/*
 * Checks what players earn and win: pay for single lives, wins in worlds and campaign lands, and
 * the shared HEROES rounds. Time is not waited for; the tests move timestamps in the tables back,
 * so a life or round is as old as a case needs. The first group makes its calls one after the
 * other on a backend in memory and shares Ana and Ben, whose earlier lives and wins carry over
 * into later tests. The second sends calls at the same time over two connections to a full
 * Postgres.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, beforeEach, describe, expect, it } from "vitest";
import { HEROES } from "../src/online/worlds/heroes";
import { type Connection, type FullPostgres, startPostgres } from "./lab/fullPostgres";
import { type Player, startBackend, type TestBackend } from "./testing";

/**
 * The answer to a player who asks for a round. roundKey is null for someone who only looks while
 * no round is there. lateJoinNewRound is true just in the answer that puts a late player into a
 * new round, and false again when the same player asks next.
 */
interface HeroesState {
  roundKey: string | null;
  startedAt: string;
  endsAt: string;
  humans: number;
  lateJoinNewRound: boolean;
}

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

  /** Begins a life that is already so many seconds old. */
  const live = async (player: Player, seconds: number) => {
    // Changes the row itself, since an age sent as p_age is not simply believed, as the test with
    // Cleo shows.
    const { sessionId } = await player.call("io_start_session");
    await backend.sql("update private.lives set began_at = now() - make_interval(secs => $2) where id = $1", [
      sessionId,
      seconds,
    ]);
    return sessionId;
  };
  const settle = (player: Player, p_session_id: unknown, change: object = {}) =>
    player.call("io_settle_session", {
      ...{ p_session_id, p_active_seconds: 60.4, p_territory_peak: 12.5, p_kos: 2, p_boxes: 3 },
      ...{ p_eliminated: true, ...change },
    });
  const boast = { p_active_seconds: 9000, p_territory_peak: 0, p_kos: 500, p_boxes: 500 };

  it("pays a life once, for what its time allows", async () => {
    // The life is 100 seconds old, so the claimed 60.4 fit into it. The second call claims far
    // more but gets the first answer back, and the stored XP stays at 111: a life is settled by
    // the first report of it.
    const life = await live(ana, 100);
    expect(await settle(ana, life)).toEqual({ xp: 111, coins: 22 });
    expect(await settle(ana, life, boast)).toEqual({ xp: 111, coins: 22 });
    expect(await backend.sql("select xp from private.player_state where user_id = $1", [ana.id])).toEqual([
      { xp: 111 },
    ]);
    expect(await settle(ben, life)).toEqual({ xp: 0, coins: 0 });
    expect(await settle(ana, null)).toEqual({ xp: 0, coins: 0 });
    expect(await settle(ana, await live(ana, 0), boast)).toEqual({ xp: 0, coins: 0 });
    // The claim is cut to what ten seconds allow. Coins are a fifth of the XP, rounded down: 29
    // gives 5, as 111 gave 22.
    expect(await settle(ana, await live(ana, 10), boast)).toEqual({ xp: 29, coins: 5 });
    const { xp } = await settle(ana, await live(ana, 3), { p_territory_peak: 100, p_kos: 0, p_boxes: 0 });
    expect(xp).toBeLessThan(100);

    // The limit for a win lies between these two peaks, so only the second counts. With the 100
    // percent of the life before, that makes the two wins expected below.
    await settle(ana, await live(ana, 40), { p_territory_peak: 84.8 });
    await settle(ana, await live(ana, 40), { p_territory_peak: 85.2 });
    const [state] = await backend.sql("select io_wins from private.player_state where user_id = $1", [
      ana.id,
    ]);
    // The land of the life of three seconds too: a single cut may bring all of it.
    expect(state.io_wins).toBe(2);
  });

  it("pays the last ten lives whenever news of them comes, and none for another's time", async () => {
    const cleo = await backend.player("Cleo");
    const start = (p_age: number, p_session_id: string = randomUUID()) =>
      cleo.call("io_start_session", { p_session_id, p_age });
    const first = await live(cleo, 100);
    // The next one has begun a minute ago, but the call got lost until now; so did the end of the first.
    const next = randomUUID();
    expect(await start(60, next)).toEqual({ sessionId: next });
    // The start call comes again with age 0 and must not make the life younger: it is still paid
    // for its 60 seconds.
    await start(0, next);
    expect(await settle(cleo, next, boast)).toEqual({ xp: 176, coins: 35 });
    // At 176 XP for 60 seconds, 117 is the pay for 40. The first life began 100 seconds ago and is
    // taken to have ended when the next one began, 60 seconds ago, so no second is paid twice.
    expect(await settle(cleo, first, boast)).toEqual({ xp: 117, coins: 23 });
    // Their time is used up.
    const { sessionId: greedy } = await start(500);
    expect((await settle(cleo, greedy, boast)).xp).toBeLessThan(100);

    // With first, next and the greedy one these make eleven lives, and ten are kept. The oldest is
    // forgotten and pays nothing, while next, now the oldest, still repeats its answer.
    for (let lives = 0; lives < 8; lives++) await start(0);
    expect(await settle(cleo, first)).toEqual({ xp: 0, coins: 0 });
    expect(await settle(cleo, next)).toEqual({ xp: 176, coins: 35 });
    expect(await backend.sql("select from private.lives where user_id = $1", [cleo.id])).toHaveLength(10);
  });

  it("shows who won a world last", async () => {
    const win = (player: Player, p_world = "ice") => player.call("record_classic_io_win", { p_world });
    await expect(win(ben)).rejects.toThrow("no life");
    await live(ben, 20);
    await expect(win(ben)).rejects.toThrow("too soon");
    await live(ben, 40);
    await expect(win(ben, "heroes")).rejects.toThrow("no such world");
    await win(ben);
    await live(ana, 40);
    await win(ana);
    expect(await ben.call("get_classic_io_winners")).toEqual({
      winners: { ice: { name: "Ana", me: false, look: expect.objectContaining({ equipped_hat: "straw" }) } },
    });
    const wonAt = async () =>
      (await backend.sql<{ won_at: Date }>("select won_at from public.classic_io_winners"))[0].won_at;
    // Ana already holds this world, so her name cannot show the second win; the time of the row
    // has to change.
    const before = await wonAt();
    await live(ana, 40);
    await win(ana);
    expect(await wonAt()).not.toEqual(before); // the feed tells of every win
  });

  it("opens the campaign's lands one by one, one with each life", async () => {
    const win = (p_world: string, p_session_id?: unknown) =>
      ben.call("record_aon_campaign_win", { p_world, p_session_id });
    const { worlds, max_cleared } = await ben.call<{ worlds: string[]; max_cleared: number }>(
      "get_aon_campaign",
    );
    expect([worlds.length, worlds[0], max_cleared]).toEqual([24, "summer", 0]);
    const life = await live(ben, 0); // one cut can take all
    await expect(win(worlds[1])).rejects.toThrow("still locked");
    await settle(ben, life);
    // A newer life is begun before the win is reported, to show that a named life still gets its
    // win after it has been settled and followed by another.
    await live(ben, 0);
    expect(await win(worlds[0], life)).toMatchObject({
      max_cleared: 1,
      winners: { summer: { name: "Ben", me: true } },
    });
    await expect(win(worlds[1], life)).rejects.toThrow("has had its win");
    // Without an id the win goes to the newest life, which has not had one yet; the life named
    // before is used up.
    expect(await win(worlds[1])).toMatchObject({ max_cleared: 2 }); // from an older client

    await live(ana, 0);
    await ana.call("record_aon_campaign_win", { p_world: worlds[0] });
    // The same life and world as before count as a repeat: no error, no further land, and Ana, who
    // has won since, stays the winner.
    expect(await win(worlds[0], life)).toMatchObject({
      max_cleared: 2,
      winners: { summer: { name: "Ana" } },
    });
    await expect(win(worlds[0], randomUUID())).rejects.toThrow("no life");
  });

  it("takes twenty wins in ten minutes, whatever lives are begun for them", async () => {
    const dan = await backend.player("Dan");
    const { worlds } = await dan.call<{ worlds: string[] }>("get_aon_campaign");
    // A life is good for one win, so each attempt begins a new one; what stops the 21st is then
    // the count of wins and not a used life.
    const win = async (p_world: string) => {
      await live(dan, 0);
      return dan.call("record_aon_campaign_win", { p_world });
    };
    for (const world of worlds.slice(0, 20)) await win(world);
    await expect(win(worlds[20])).rejects.toThrow("Too many wins");
    await backend.sql("update private.rate_limits set window_at = now() - interval '10 minutes'");
    expect(await win(worlds[20])).toMatchObject({ max_cleared: 21 });
  });

  describe("HEROES", () => {
    // By default the player takes part. With p_present false the call only looks, and p_release
    // gives up the place in the round.
    const ask = (player: Player, p_present = true, p_release = false) =>
      player.call<HeroesState>("heroes_my_match_state", { p_present, p_release });
    /** Lets time pass for all rounds; who is named has kept asking. */
    const wait = async (seconds: number, ...here: Player[]) => {
      await backend.sql(
        `update private.heroes_rounds set started_at = started_at - make_interval(secs => $1),
          ends_at = ends_at - make_interval(secs => $1)`,
        [seconds],
      );
      // Players who are not named fall silent for that time, which the server can tell from
      // seen_at. With nobody named the array is empty, "<> all" holds for each row, and everybody
      // falls silent.
      await backend.sql(
        `update private.heroes_players set seen_at = seen_at - make_interval(secs => $1)
          where user_id <> all ($2)`,
        [seconds, here.map((player) => player.id)],
      );
    };
    const finish = (player: Player, p_round_key: string | null, p_blue_percent = 40, p_red_percent = 30) =>
      player.call("heroes_settle_round", { p_round_key, p_blue_percent, p_red_percent });
    const collect = (player: Player, p_round_key: string | null) =>
      player.call("heroes_collect_round", { p_round_key });
    beforeEach(() => backend.sql("delete from private.heroes_rounds"));

    it("gives a player a round at once, and a late one a new round", async () => {
      expect(await ask(ana, false)).toMatchObject({ roundKey: null, startedAt: null, humans: 0 });
      const first = await ask(ana);
      expect(Date.parse(first.endsAt) - Date.parse(first.startedAt)).toBe(1000 * HEROES.roundSeconds);
      expect(first).toMatchObject({ roundKey: expect.stringMatching(/^h\d+$/), humans: 1 });
      expect(await ask(ana, false)).toMatchObject({ roundKey: first.roundKey, humans: 1 });
      // After 500 seconds a round still takes Ben in; after 700, below, it does not and he gets a
      // new one. He leaves in between, because a player who stays is simply given the same round
      // again.
      await wait(500, ana);
      expect(await ask(ben)).toMatchObject({ roundKey: first.roundKey, humans: 2, lateJoinNewRound: false });
      await ask(ben, false, true);

      await wait(200, ana);
      const second = await ask(ben);
      expect(second).toMatchObject({ humans: 1, lateJoinNewRound: true });
      expect(second.roundKey).not.toBe(first.roundKey);
      expect(await ask(ben)).toMatchObject({ roundKey: second.roundKey, lateJoinNewRound: false });
      expect(await ask(ana)).toMatchObject({ roundKey: first.roundKey, humans: 1 });
      const guest = await backend.player();
      expect(await ask(guest, false)).toMatchObject({ roundKey: second.roundKey, humans: 2 });

      // The first round is now 905 seconds old and over, the second only 205. Ten seconds later
      // Ana is no longer held at the result and moves to the second, which is still young enough
      // to enter.
      await wait(205, ana, ben);
      expect(await ask(ana)).toMatchObject({ roundKey: first.roundKey }); // shows its result
      expect(await finish(ana, first.roundKey)).toMatchObject({ winner: "blue" });
      await expect(finish(ben, second.roundKey)).rejects.toThrow("still running");
      await wait(10, ana, ben);
      expect(await ask(ana)).toMatchObject({ roundKey: second.roundKey });
      await wait(495, ana, ben);
      // This brings the second round to 205 + 10 + 495 + 190 = 900 seconds, its end. Ben has not
      // asked for the last 190, so he may not settle it, while Ana may.
      await wait(190, ana);
      expect(await finish(ana, second.roundKey)).toMatchObject({ winner: "blue" });
      await expect(finish(ben, second.roundKey)).rejects.toThrow("to its end");
    });

    it("does not call it late when the player's own round has just ended", async () => {
      await ask(ana);
      await wait(650, ana);
      await ask(ben);
      await wait(261, ana, ben);
      // Ben's round, 261 seconds old, would still have taken Ana in. With four minutes left it is
      // too late for that, so she gets a round of her own; the flag must stay false, as she did
      // not come late but from a finished round.
      await backend.sql(
        "update private.heroes_rounds set ends_at = now() + interval '4 min' where ends_at > now()",
      );
      expect(await ask(ana)).toMatchObject({ humans: 1, lateJoinNewRound: false });
    });

    it("pays those who have missed the end once somebody has fixed the verdict, also after they have gone", async () => {
      const { roundKey } = await ask(ana);
      await ask(ben);
      await wait(901, ana, ben);
      await ask(ben, false, true);
      // Ben was there at the end but has left, and there is nothing to collect until Ana's report
      // fixes the verdict. After that he is paid once; a second call repeats the verdict with 0
      // XP.
      expect(await collect(ben, roundKey)).toBeNull();
      await finish(ana, roundKey, 20, 50);
      const verdict = { winner: "red", bluePercent: 20, redPercent: 50 };
      expect(await collect(ben, roundKey)).toMatchObject({ ...verdict, xp: 100 });
      expect(await collect(ben, roundKey)).toMatchObject({ ...verdict, xp: 0 });
      expect(await collect(await backend.player(), roundKey)).toBeNull();
      expect(await collect(ben, "hello")).toBeNull();
    });

    it("tells of a round whose end nobody has seen, and pays once what every round brings", async () => {
      const { roundKey } = await ask(ana);
      await ask(ben);
      await wait(700, ana); // Ben's phone falls asleep
      await wait(205, ana);
      // Five seconds after the end somebody could still report the land, so the answer is null.
      // After fifteen the round is closed without a winner and brings Ana the basic 100 XP. Ben,
      // silent since long before the end, gets the same answer but no pay.
      expect(await collect(ana, roundKey)).toBeNull();
      await wait(10);
      const unseen = { winner: null, coins: 0 };
      expect(await collect(ana, roundKey)).toMatchObject({ ...unseen, xp: 100 });
      expect(await collect(ana, roundKey)).toMatchObject({ ...unseen, xp: 0 });
      expect(await collect(ben, roundKey)).toMatchObject({ ...unseen, xp: 0 });
      expect(await collect(await backend.player(), roundKey)).toBeNull();
    });

    it("pays each once and keeps the record", async () => {
      const { roundKey } = await ask(ana);
      await ask(ben);
      await wait(901, ana, ben);
      const best = {
        percent: 70,
        participants: [
          { id: ana.id, name: "Ana" },
          { id: ben.id, name: "Ben" },
        ],
      };
      const verdict = { winner: "blue", bluePercent: 70, redPercent: 30, gold: true, best };
      const paid = { roundCoins: 500, roundXp: 300 };
      // The two shares cannot exceed 100 together: with blue at 70, the claimed 99 for red becomes
      // 30.
      expect(await finish(ana, roundKey, 70, 99)).toEqual({ ...verdict, ...paid, coins: 500, xp: 300 });
      expect(await finish(ben, roundKey, 70, 30)).toEqual({ ...verdict, ...paid, coins: 500, xp: 300 });
      // A later, different report changes nothing. coins and xp tell what this call has paid, now
      // 0, while roundCoins and roundXp still tell what the round brought.
      expect(await finish(ben, roundKey, 0, 80)).toEqual({ ...verdict, ...paid, coins: 0, xp: 0 });
      await expect(finish(await backend.player(), roundKey)).rejects.toThrow("to its end");
      await expect(finish(ana, "hello")).rejects.toThrow("to its end");

      await wait(20);
      const next = await ask(ana);
      await wait(900, ana);
      // A draw pays the basic XP and no coins, and with 20 percent the record of 70 stays as it
      // was.
      expect(await finish(ana, next.roundKey, 20, 20)).toEqual({
        ...{ winner: "draw", bluePercent: 20, redPercent: 20, gold: false, best },
        ...{ coins: 0, xp: 100, roundCoins: 0, roundXp: 100 },
      });
    });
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

  it("opens a life once and pays it once, though each call comes twice", async () => {
    const ana = await pg.player();
    // Sends the same call over both connections at once, as when a device repeats a call whose
    // answer is still on its way.
    const twice = (name: string, params: Record<string, unknown>) =>
      Promise.all([a, b].map((by) => by.call(ana, name, params)));
    const p_session_id = randomUUID();
    await twice("io_start_session", { p_session_id, p_age: 30 });
    const notes = { p_active_seconds: 30, p_territory_peak: 0, p_kos: 0, p_boxes: 0, p_eliminated: true };
    const paid = { xp: 10, coins: 2 };
    expect(await twice("io_settle_session", { p_session_id, ...notes })).toEqual([paid, paid]);
    // Thirty seconds are enough for a win here, where twenty were too soon. Both calls name the
    // same life, so the counter for the limit of wins must stand at 1 afterwards.
    await twice("record_classic_io_win", { p_session_id, p_world: "ice" });
    expect(await pg.sql(`select xp from private.player_state where user_id = '${ana}'`)).toBe(10);
    expect(await pg.sql(`select n from private.rate_limits where key = 'win:${ana}'`)).toBe(1);
  });

  it("keeps the round of a player who leaves it on one device and plays it on another", async () => {
    const ana = await pg.player();
    const ask = (by: Connection, p_present: boolean) =>
      by.call<HeroesState>(ana, "heroes_my_match_state", { p_present, p_release: !p_present });
    const { roundKey } = await ask(a, true);
    // With the player's row locked, the leaving from one device and the asking from the other meet
    // over the same row. The device that still plays must be given the round it had.
    await pg.whileHeld(
      `select from private.heroes_players where user_id = '${ana}' for update`,
      () => ask(a, false),
      async () => expect(await ask(b, true)).toMatchObject({ roundKey }),
    );
  });

  it("deletes an account while it begins a life on another device", async () => {
    const ana = await pg.player();
    await a.call(ana, "io_start_session");
    // The lock on the player's row makes the new life and the deletion of the account run into
    // each other instead of one after the other.
    await pg.whileHeld(
      `select from private.player_state where user_id = '${ana}' for update`,
      () => a.call(ana, "io_start_session"),
      () => b.call(ana, "delete_my_account", { p_confirm: "DELETE" }),
    );
  });

  it("brings players who come together into one round, and pays each once", async () => {
    const [ana, ben] = [await pg.player(), await pg.player()];
    const ask = (by: Connection, player: string) =>
      by.call<HeroesState>(player, "heroes_my_match_state", { p_present: true });
    const [first, second] = await Promise.all([ask(a, ana), ask(b, ben)]);
    expect(first.roundKey).toBe(second.roundKey);

    await pg.sql("update private.heroes_rounds set ends_at = now()");
    // Ana reports two different results at once. Whichever comes first fixes the verdict for both,
    // and just one of the calls pays the 500 coins.
    const settle = (by: Connection, p_blue_percent: number) =>
      by.call(ana, "heroes_settle_round", { p_round_key: first.roundKey, p_blue_percent, p_red_percent: 0 });
    const [one, other] = await Promise.all([settle(a, 10), settle(b, 20)]);
    expect(one.bluePercent).toBe(other.bluePercent);
    expect([one.coins, other.coins].sort()).toEqual([0, 500]);
    const coins = (player: string) =>
      pg.sql(`select coins from private.player_state where user_id = '${player}'`);
    expect(await coins(ana)).toBe(500);

    await pg.sql("update private.heroes_rounds set ends_at = now() - interval '31 seconds'");
    // Ben never settled the round. Asking again after its end pays him what he missed, and two
    // requests at once must not pay it twice.
    await Promise.all([ask(a, ben), ask(b, ben)]);
    expect(await coins(ben)).toBe(500);
  });
});
