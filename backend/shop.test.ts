/*
 * Checks the shop's database procedures by what they answer and what they leave in the player's
 * row and the diamond ledger. Each test makes its own players, gives them money or progress
 * directly by SQL, and then calls the procedures as the player. The first half makes one call
 * after the other on a single backend. The second half needs a full Postgres with two connections,
 * because there two calls must compete for the same row.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, describe, expect, it } from "vitest";
import { UPGRADABLE_POWERUPS } from "../src/data/player/powerups";
import { type Connection, type FullPostgres, startPostgres } from "./lab/fullPostgres";
import { type Player, startBackend, type TestBackend } from "./testing";

describe("with one call after the other", () => {
  let backend: TestBackend;
  beforeAll(async () => {
    backend = await startBackend();
  });
  afterAll(() => backend.close());

  /** A new player with the given money or progress. */
  const playerWith = async (columns: Record<string, unknown>) => {
    const player = await backend.player();
    await set(player, columns);
    return player;
  };
  // A statement parameter can hold a value but no column name, so the name goes into the SQL text
  // itself; pass only names written in this file. Money set here leaves no row in the ledger.
  const set = async (player: Player, columns: Record<string, unknown>) => {
    for (const [column, value] of Object.entries(columns))
      await backend.sql(`update public.profiles set ${column} = $2 where id = $1`, [player.id, value]);
  };
  const buy = (player: Player, p_category: string, p_item_id: string) =>
    player.call("buy_shop_item", { p_category, p_item_id });
  const ledger = (player: Player) =>
    backend.sql(
      "select entry_type, amount::int, balance_after::int from private.diamond_ledger where user_id = $1 order by id",
      [player.id],
    );

  it("sells items in their own currency, once", async () => {
    // The shirt costs 75 diamonds: 100 - 75 = 25, and the coins stay as they are.
    const player = await playerWith({ coins: 6000, diamonds: 100 });
    expect(await buy(player, "shirts", "pirate")).toEqual({
      ok: true,
      reason: null,
      already_owned: false,
      new_balance: 25,
      coins: 6000,
      owned_characters: [],
      owned_hats: ["none", "straw"],
      owned_shirts: ["none", "pirate"],
      owned_glasses: ["none"],
    });
    // Buying again succeeds but charges nothing, so the balance is still 25.
    expect(await buy(player, "shirts", "pirate")).toMatchObject({
      ok: true,
      already_owned: true,
      new_balance: 25,
    });
    expect(await buy(player, "characters", "latch")).toMatchObject({
      ok: false,
      reason: "Not enough Diamonds.",
    });
    // `p_price` is the price the player agreed to. One coin off refuses the purchase and leaves
    // all 6000 coins; the right one leaves 6000 - 4400 = 1600.
    const surfer = { p_category: "characters", p_item_id: "surfer" };
    expect(await player.call("buy_shop_item", { ...surfer, p_price: 4399 })).toMatchObject({
      ok: false,
      reason: "The price has changed.",
      coins: 6000,
    });
    expect(await player.call("buy_shop_item", { ...surfer, p_price: 4400 })).toMatchObject({
      coins: 1600,
      owned_characters: ["surfer"],
    });
    expect(await buy(player, "characters", "diver")).toMatchObject({
      ok: false,
      reason: "Not enough coins.",
    });
    // Every new player owns "none", so it counts as bought already.
    expect(await buy(player, "hats", "none")).toMatchObject({ ok: true, already_owned: true });
    // None of these pairs may be sold, not even "constructor", a name that plain objects inherit.
    for (const [category, item] of [
      ["colors", "tropical"],
      ["hats", "constructor"],
      ["worlds", "summer"],
    ])
      expect(await buy(player, category, item), item).toMatchObject({ ok: false, already_owned: false });
    // Just the one purchase in diamonds is written down: neither the repeated call, the refused
    // ones nor the one paid in coins adds a row.
    expect(await ledger(player)).toEqual([{ entry_type: "purchase", amount: -75, balance_after: 25 }]);
  });

  it("sells the missing pieces of a set at their best prices, while its sale runs", async () => {
    const buySet = (player: Player, p_set_id = "set-pirate", shown = {}) =>
      player.call("buy_shop_set", { p_set_id, ...shown });
    // The shirt of the set is owned already, so only the hat and the glasses are to be paid: 4060
    // coins and 38 diamonds. The player is one coin short.
    const player = await playerWith({ coins: 4059, diamonds: 38, owned_shirts: ["none", "pirate-sailor"] });
    expect(await buySet(player)).toMatchObject({ ok: false, reason: "This sale is over." });
    // Two sales run now, one for the set and a better one for its glasses alone. One starts in an
    // hour, and one is long over.
    await backend.sql(`insert into private.shop_sales (set_id, category, item_id, pct, featured, starts_at, ends_at)
      values ('set-pirate', null, null, 30, true, now(), now() + interval '1 hour'),
        (null, 'glasses', 'pirate-spyglass', 50, false, now(), now() + interval '1 hour'),
        ('set-ice', null, null, 30, false, now() + interval '1 hour', now() + interval '2 hours'),
        ('set-candy', null, null, 30, false, now() - interval '32 days', now() - interval '31 days')`);
    // The diamonds would suffice, but nothing is taken unless both currencies do.
    expect(await buySet(player)).toMatchObject({ ok: false, reason: "Not enough coins.", diamonds: 38 });
    await set(player, { coins: 4061 });
    // Each pair is one too low in one currency, so both amounts must be compared.
    for (const [p_coins, p_diamonds] of [
      [4059, 38],
      [4060, 37],
    ])
      expect(await buySet(player, "set-pirate", { p_coins, p_diamonds })).toMatchObject({
        ok: false,
        reason: "The price has changed.",
      });
    const bought = {
      ok: true,
      reason: null,
      diamonds: 0,
      coins: 1,
      owned_hats: ["none", "straw", "pirate-tricorn"],
      owned_glasses: ["none", "pirate-spyglass"],
      owned_shirts: ["none", "pirate-sailor"],
    };
    // 4061 - 4060 leaves 1 coin, and 38 - 38 leaves no diamonds.
    expect(await buySet(player, "set-pirate", { p_coins: 4060, p_diamonds: 38 })).toEqual(bought);
    // With the set complete, the same call gives the same answer and costs nothing.
    expect(await buySet(player)).toEqual(bought);
    // Its sale has not started yet.
    expect(await buySet(player, "set-ice")).toMatchObject({ ok: false });

    const { data } = await backend.guest().rpc("get_shop_sales");
    expect(data.sales).toHaveLength(3); // not the one that ended a month ago
    // Sorted on both sides, since only the set of names counts: a column too many fails as well as
    // a missing one.
    expect(Object.keys(data.sales[0]).sort()).toEqual(
      ["id", "set_id", "category", "item_id", "pct", "starts_at", "ends_at", "featured"].sort(),
    );
    expect(data.sets).toContainEqual({
      ...{ id: "set-pirate", collection: "pirate", builtin: true },
      ...{ hat: "pirate-tricorn", glasses: "pirate-spyglass", shirt: "pirate-sailor" },
    });
  });

  it("upgrades power-ups from 150 stars on, level by level", async () => {
    // One star short of the 150.
    const player = await playerWith({ coins: 5500, diamonds: 30, campaign_stars: { admin_bonus: 149 } });
    const upgrade = (p_kind: string, p_level?: number) =>
      player.call("upgrade_my_powerup", { p_kind, p_level });
    const dash = (p_level: number) => player.call("upgrade_my_dash", { p_level });
    expect(await upgrade("SPEED")).toMatchObject({ ok: false, reason: "You need 150 campaign stars." });
    expect(await dash(1)).toMatchObject({ ok: false, code: "locked", charged: 0 });
    // Stars are added up over all entries: 147 + 3 = 150.
    await set(player, { campaign_stars: { admin_bonus: 147, s1: 3 } });

    // The first level costs 2500: 5500 - 2500 = 3000. The second takes the other 3000.
    expect(await upgrade("SPEED")).toEqual({
      ok: true,
      reason: null,
      level: 1,
      coins: 3000,
      levels: { SPEED: 1 },
    });
    // `p_level` names the level wanted. From level 1, level 3 is a step too far, while level 1
    // again is granted without a charge.
    expect(await upgrade("SPEED", 3)).toMatchObject({ ok: false, level: 1, coins: 3000 });
    expect(await upgrade("SPEED", 1)).toMatchObject({ ok: true, level: 1, coins: 3000 });
    expect(await upgrade("SPEED")).toMatchObject({ level: 2, coins: 0 });
    expect(await upgrade("SPEED")).toMatchObject({ ok: false, reason: "Not enough coins.", level: 2 });

    // Still at level 0, so the second level cannot come first.
    expect(await dash(2)).toMatchObject({ ok: false, code: "failed" });
    // 30 - 20 = 10 diamonds. The repeated call differs only in `charged`, and the 10 left do not
    // pay for level 2.
    expect(await dash(1)).toEqual({ ok: true, code: "upgraded", level: 1, diamonds: 10, charged: 20 });
    expect(await dash(1)).toEqual({ ok: true, code: "upgraded", level: 1, diamonds: 10, charged: 0 });
    expect(await dash(2)).toMatchObject({ ok: false, code: "insufficient_diamonds", level: 1, charged: 0 });

    // Level 5 is the last. There is money in plenty, so the refusals must come from the level.
    await set(player, { powerup_levels: { SPEED: 5, DASH: 5 }, coins: 99_999, diamonds: 999 });
    expect(await upgrade("SPEED")).toMatchObject({ ok: false, level: 5, coins: 99_999 });
    expect(await dash(6)).toMatchObject({ ok: false, code: "failed", diamonds: 999 });

    await set(player, { powerup_levels: {} });
    // Every kind the game can upgrade must be known to the database too. DASH is refused here
    // because it has its own procedure, paid in diamonds.
    for (const kind of UPGRADABLE_POWERUPS) {
      expect(await upgrade(kind), kind).toMatchObject({ ok: kind !== "DASH" });
    }
  });

  it("exchanges diamonds once for each request, and forgets a refused one", async () => {
    const player = await playerWith({ diamonds: 60 });
    const exchange = (p_request_id: string | null, p_bundles = 1) =>
      player.call("exchange_my_diamonds", { p_bundles, p_request_id });
    const id = randomUUID();
    // A bundle costs 100 diamonds, so 60 are too few. The same id works later, which shows that a
    // refusal is not kept as the answer to it.
    expect(await exchange(id)).toMatchObject({ ok: false, diamonds: 60, spent: 0, granted: 0 });
    await set(player, { diamonds: 160 });
    // 160 - 100 = 60 diamonds, and the 250 coins of a new player grow by 5000.
    const done = { ok: true, reason: null, diamonds: 60, coins: 5250, spent: 100, granted: 5000 };
    expect(await exchange(id)).toEqual(done);
    // The id is known now, so the first answer comes back and nothing is spent.
    expect(await exchange(id)).toEqual(done);
    await set(player, { diamonds: 400 });
    // Without an id nothing marks a repeat, so two equal calls both count: 400, then 200, then 0.
    expect(await exchange(null, 2)).toMatchObject({ diamonds: 200, spent: 200, granted: 10_000 });
    expect(await exchange(null, 2)).toMatchObject({ diamonds: 0 });
  });
});

describe("with calls at the same time, on a full server", () => {
  let pg: FullPostgres;
  let a: Connection;
  let b: Connection;
  beforeAll(async () => {
    pg = await startPostgres();
    // One connection would run the calls in turn; two let them overlap.
    [a, b] = [pg.connect(), pg.connect()];
  });
  afterAll(() => pg.close());

  it("spends the same diamonds once", async () => {
    // Each costs all the diamonds the player will have, so only one of two can be paid.
    const shirts = await pg.sql<string[]>(
      "select json_agg(id) from private.catalog where kind = 'shirts' and currency = 'diamonds' and price = 100",
    );
    // Whether the calls really overlap is chance, hence ten rounds, each with a new player.
    for (let round = 0; round < 10; round++) {
      const player = await pg.player();
      await pg.sql(`update public.profiles set diamonds = 100 where id = '${player}'`);
      const buy = (by: Connection, p_item_id: string) =>
        by.call(player, "buy_shop_item", { p_category: "shirts", p_item_id });
      const answers = await Promise.all([buy(a, shirts[0]), buy(b, shirts[1])]);
      // Either may win, so only the number of successes is checked.
      expect(answers.filter((answer) => answer.ok)).toHaveLength(1);
      // The two shirts are "none" and the one bought; a second ledger row would mean a second
      // charge.
      expect(
        await pg.sql(`select json_build_object('diamonds', diamonds, 'shirts', cardinality(owned_shirts), 'rows',
          (select count(*) from private.diamond_ledger where user_id = p.id))
          from public.profiles p where id = '${player}'`),
      ).toEqual({ diamonds: 0, shirts: 2, rows: 1 });
    }
  });

  it("runs a request that was sent twice once", async () => {
    // Both calls carry the same id, as when a client repeats a request before its answer came.
    const [player, p_request_id] = [await pg.player(), randomUUID()];
    await pg.sql(`update public.profiles set diamonds = 300 where id = '${player}'`);
    const exchange = (by: Connection) =>
      by.call(player, "exchange_my_diamonds", { p_bundles: 1, p_request_id });
    const answers = await Promise.all([exchange(a), exchange(b)]);
    // Both get the answer of the single exchange, 300 - 100 = 200. Had it run twice, one of them
    // would show 100.
    expect(answers).toMatchObject([
      { diamonds: 200, spent: 100 },
      { diamonds: 200, spent: 100 },
    ]);
  });
});
