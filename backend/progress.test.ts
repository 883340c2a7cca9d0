/*
 * Tests what the server does with the XP, coins and progress that a device sends, and with the
 * deletion of an account. The first group makes one call after the other on a shared backend;
 * tests that count balances make their own players, the others also use Ana's profile. The second
 * group uses a full Postgres server with several connections, where calls overlap and compete for
 * the same rows.
 */
import { afterAll, beforeAll, describe, expect, it } from "vitest";
import { type FullPostgres, startPostgres } from "./lab/fullPostgres";
import { type Player, startBackend, type TestBackend } from "./testing";

describe("with one call after the other", () => {
  let backend: TestBackend;
  let ana: Player;

  beforeAll(async () => {
    backend = await startBackend();
    ana = await backend.player("Ana");
  });
  afterAll(() => backend.close());

  const profile = async (player: Player) => (await player.client.from("profiles").select("*").single()).data;
  const credit = (player: Player, p_xp: number, p_coins: number) =>
    player.call("credit_my_progress", { p_xp, p_coins });
  const sync = (player: Player, progress: object = {}) =>
    player.call("sync_my_game_progress", {
      ...{ p_owned_characters: [], p_owned_colors: [], p_owned_hats: [] },
      ...{ p_campaign_stars: {}, p_campaign_best: {}, p_campaign_claimed: {} },
      ...{ p_play_stage: 0, p_play_cleared: {} },
      ...progress,
    });

  it("grants a credit with an id once, and answers a repeat with the balances of now", async () => {
    const [cleo, dan] = [await backend.player("Cleo"), await backend.player("Dan")];
    // A new player has 250 coins. Of the 20,000 asked, 15,000 are granted, the most for one day:
    // 250 + 15,000 = 15,250.
    const asked = { p_xp: 100, p_coins: 20_000, p_request_id: crypto.randomUUID() };
    const first = await cleo.call("credit_my_progress", asked);
    expect(first).toMatchObject({ xp: 100, coins: 15_250, grantedXp: 100, grantedCoins: 15_000 });
    await credit(cleo, 5, -50);
    // The repeat reports the grants of the first call, but the balances after the credit in
    // between: 100 + 5 XP and 15,250 - 50 coins.
    expect(await cleo.call("credit_my_progress", asked)).toEqual({ ...first, xp: 105, coins: 15_200 });
    // The same id from another account is a request of its own.
    expect(await dan.call("credit_my_progress", asked)).toEqual(first);
  });

  it("credits play up to the day's limit, and charges a purchase whole or not at all", async () => {
    const ben = await backend.player("Ben");
    // 300 XP lift Ben to level 2 with 90 left over, so level 1 takes 210. The level-up adds 5
    // coins: 250 + 10 + 5 = 265.
    expect(await credit(ben, 300, 10)).toEqual({
      level: 2,
      xp: 90,
      coins: 265,
      grantedXp: 300,
      grantedCoins: 10,
    });
    expect(await credit(ben, -50, -225)).toMatchObject({ coins: 40, grantedXp: 0, grantedCoins: -225 });
    await expect(credit(ben, 0, -50)).rejects.toThrow("Not enough coins.");
    expect(await profile(ben)).toMatchObject({ coins: 40, xp: 90 });
    // The first credit used 10 of the day's 15,000, so 14,990 remain. Neither the 5 coins of the
    // level-up nor the 225 spent change that.
    expect(await credit(ben, 10, 20_000)).toMatchObject({ grantedXp: 10, grantedCoins: 14_990 });
    expect(await credit(ben, 10, 10)).toMatchObject({ grantedXp: 10, grantedCoins: 0 });
  });

  it("charges what a guest has spent after the level-ups, as far as the coins go, and once", async () => {
    const eve = await backend.player("Eve");
    // The request id is made when `spend` is called, so calling the returned function twice
    // repeats one request. `p_in_full: false` lets the charge stop at 0 coins instead of being
    // refused.
    const spend = (p_coins: number) => {
      const asked = { p_xp: 300, p_coins, p_request_id: crypto.randomUUID(), p_in_full: false };
      return () => eve.call("credit_my_progress", asked);
    };
    const [most, more] = [spend(-253), spend(-1000)];
    // The level-up is paid before the charge: 250 + 5 - 253 = 2. The 250 alone would not have
    // covered it.
    expect(await most()).toMatchObject({ level: 2, coins: 2, grantedXp: 300, grantedCoins: -253 });
    // Level 3 brings 10 coins, so 2 + 10 = 12 are there, and 12 of the 1,000 are taken.
    expect(await more()).toMatchObject({ level: 3, coins: 0, grantedXp: 300, grantedCoins: -12 });
    expect([await most(), await more()]).toMatchObject([{ coins: 0 }, { coins: 0, grantedCoins: -12 }]);
    expect(await profile(eve)).toMatchObject({ level: 3, coins: 0 });
  });

  it("joins the device's progress into the profile, whatever it sends", async () => {
    // A key that the profile has from elsewhere: its 5 must survive the 99 that the device sends.
    await backend.sql(`update public.profiles set campaign_stars = '{"admin_bonus": 5}' where id = $1`, [
      ana.id,
    ]);
    // Values out of range are cut: 9 stars to 3, a best of 200 to 100. A repeated id is stored
    // once, and "none" is among the hats though it was not sent.
    await sync(ana, {
      p_owned_characters: ["astra-vale", "fox", "fox", "constructor"],
      p_owned_colors: ["tropical", "blue"],
      p_owned_hats: ["hiphop-chain", "wizard", "straw"],
      p_campaign_stars: { s1: 9, s2: 0, s3: "3", s4: -1, s5: null, admin_bonus: 99, zzz: 3 },
      p_campaign_best: { s1: 47.25, s2: 200, s3: {} },
      p_campaign_claimed: { s1: true, s2: false, s3: "true", zzz: true },
      p_play_stage: 7,
      p_play_cleared: { "1": true, "2": 1, ["long".repeat(11)]: true },
    });
    const joined = {
      owned_characters: ["fox"],
      owned_colors: ["blue"],
      owned_hats: ["none", "straw", "wizard"],
      campaign_stars: { s1: 3, admin_bonus: 5 },
      campaign_best: { s1: 47.25, s2: 100 },
      campaign_claimed: { s1: true },
      play_stage: 7,
      play_cleared: { "1": true },
    };
    expect(await profile(ana)).toMatchObject(joined);

    // An older device, and one whose save is damaged, take nothing away.
    await sync(ana, {
      p_campaign_stars: { s1: 1 },
      p_campaign_claimed: { s1: false },
      p_play_stage: -3,
    });
    // Null or a value of the wrong shape counts as nothing sent, not as an empty state to store.
    await sync(ana, { p_owned_hats: null, p_campaign_best: [1], p_play_stage: null, p_play_cleared: "x" });
    expect(await profile(ana)).toMatchObject(joined);
  });

  it("counts each level won once for the day's missions", async () => {
    const cleo = await backend.player("Cleo");
    const won = async () =>
      (await backend.sql("select levels_won from private.player_state where user_id = $1", [cleo.id]))[0]
        ?.levels_won;
    await sync(cleo, { p_campaign_stars: { s1: 1, s2: 3 } });
    // More stars for s1 are no new win, and 0 stars for s3 are none either.
    await sync(cleo, { p_campaign_stars: { s1: 3, s2: 3, s3: 0 } });
    expect(await won()).toBe(2);
    await sync(cleo, { p_campaign_stars: { s3: 1 } });
    expect(await won()).toBe(3);
  });

  it("writes nothing when nothing is new", async () => {
    // `xmin` is the transaction that wrote the row's present version. Even an update to equal
    // values would change it, so an equal `xmin` shows that no write took place.
    const version = async () =>
      (await backend.sql("select xmin::text from public.profiles where id = $1", [ana.id]))[0].xmin;
    await sync(ana, { p_owned_hats: ["wizard"], p_campaign_best: { s2: 12.5 } });
    const before = await version();
    await sync(ana, { p_owned_hats: ["wizard"], p_campaign_best: { s2: 12.5 } });
    expect(await version()).toBe(before);
  });

  it("deletes an account only on the word, and with it the name in the records", async () => {
    const gone = await backend.player("Gone");
    await backend.sql("update public.heroes_best set participants = $1", [
      [
        { id: ana.id, name: "Ana" },
        { id: gone.id, name: "Gone" },
      ],
    ]);
    await backend.sql(
      `insert into private.staff_log (action_id, admin_id, target_id, target_username, action_type)
      values (gen_random_uuid(), $1, $2, 'Gone', 'coins')`,
      [ana.id, gone.id],
    );
    await expect(gone.call("delete_my_account", { p_confirm: "delete" })).rejects.toThrow("not deleted");
    expect(await gone.call("delete_my_account", { p_confirm: "DELETE" })).toEqual({ deleted: true });
    expect(await backend.sql("select id from auth.users where id = $1", [gone.id])).toEqual([]);
    // The whole entry goes from the list while Ana's stays; the log below keeps its row and loses
    // just the name.
    expect(await backend.sql("select participants from public.heroes_best")).toEqual([
      { participants: [{ id: ana.id, name: "Ana" }] },
    ]);
    expect(await backend.sql("select target_username from private.staff_log")).toEqual([
      { target_username: null },
    ]);
    await expect(credit(gone, 10, 10)).rejects.toThrow();
  });
});

describe("with calls at the same time, on a full server", () => {
  let pg: FullPostgres;
  beforeAll(async () => {
    pg = await startPostgres();
  });
  afterAll(() => pg.close());

  it("loses no credit and never pays past the limit", async () => {
    const player = await pg.player();
    // Eight connections ask for 16,000 together. A lost update would leave less than 15,250, and a
    // limit checked against an old total would leave more.
    const credits = Array.from({ length: 8 }, () =>
      pg.connect().call(player, "credit_my_progress", { p_xp: 0, p_coins: 2000 }),
    );
    await Promise.all(credits);
    expect(await pg.sql(`select coins from public.profiles where id = '${player}'`)).toBe(15_250);
  });

  it("deletes an account while its device is still storing progress", async () => {
    const [a, b] = [pg.connect(), pg.connect()];
    for (let round = 0; round < 10; round++) {
      const player = await pg.player();
      // The credit may fail, as the account can be gone before it; `allSettled` keeps that from
      // ending the test. Which call gets ahead can differ, hence ten rounds.
      const [deleted] = await Promise.allSettled([
        a.call(player, "delete_my_account", { p_confirm: "DELETE" }),
        b.call(player, "credit_my_progress", { p_xp: 5, p_coins: 5 }),
      ]);
      expect(deleted.status).toBe("fulfilled");
    }
  });

  it.each([
    ["is paid", "credit_my_progress", { p_xp: 5, p_coins: 5 }],
    ["sets out on ONE CHANCE", "one_chance_start", {}],
  ])("deletes an account while a friend whom it has invited %s", async (_what, name, params) => {
    const [owner, friend] = [await pg.player(), await pg.player()];
    const state = `private.player_state where user_id = '${friend}'`;
    // The day's first call writes the friend's state twice, and the second time asks for whoever invited them.
    await pg.sql(`insert into private.player_state (user_id, invited_by, day)
      values ('${friend}', '${owner}', current_date - 1)`);
    // Both calls need the friend's locked row, so they overlap there. The stored day is yesterday,
    // which makes the friend's call the first of today.
    await pg.whileHeld(
      `select from ${state} for update`,
      () => pg.connect().call(friend, name, params),
      () => pg.connect().call(owner, "delete_my_account", { p_confirm: "DELETE" }),
    );
    // Both must have been carried out: the deletion cleared the invitation, and the friend's call
    // moved the day on. Postgres writes true as `t`.
    expect(await pg.sql(`select invited_by is null and day = current_date from ${state}`)).toBe("t");
  });
});
