/*
 * Signs in accounts of four ranks on a backend in memory, drives the staff procedures through them
 * and checks answers, refusals and the rows left behind. The tests of the first group share those
 * accounts and the log, so they need their order: role changes made to Ben in one test are counted
 * again in his list of actions in the next. The second group uses a full Postgres with several
 * connections, where two calls can really overlap.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, beforeEach, describe, expect, it } from "vitest";
import { type FullPostgres, startPostgres } from "./lab/fullPostgres";
import { type Player, startBackend, type TestBackend } from "./testing";

let backend: TestBackend;
let owner: Player;
let chief: Player;
let admin: Player;
let ben: Player;
// The roles go straight into the table, because admin_set_role needs a caller who already has one.
// Ben gets no row and so counts as a plain player.
beforeAll(async () => {
  backend = await startBackend();
  [owner, chief] = [await backend.player("Olga"), await backend.player("Chief Sam")];
  [admin, ben] = [await backend.player("Ada"), await backend.player("Ben")];
  await backend.sql(
    "insert into private.staff_roles values ($1, 'owner'), ($2, 'super_admin'), ($3, 'admin')",
    [owner.id, chief.id, admin.id],
  );
});
afterAll(() => backend.close());
// Staff changes are counted per account in this table. Emptying it keeps one test from using up
// the allowance of the next; inside a test the changes still add up.
beforeEach(() => backend.sql("delete from private.rate_limits"));

interface Grant {
  p_kind: string;
  p_amount?: number;
  p_mode?: string;
  p_item_id?: string;
  p_action?: string;
  p_action_id?: string;
}
/**
 * The change is spread last, so it wins over the defaults. A call gets a new p_action_id unless
 * the change brings one; passing the same id twice is how a test repeats a call.
 */
const grant = (by: Player, target: Player, change: Grant) =>
  by.call("admin_grant", {
    ...{ p_action_id: randomUUID(), p_target_user_id: target.id, p_amount: null, p_mode: "add" },
    ...{ p_item_id: null, p_action: "unlock", p_reason: null, ...change },
  });
const profile = async (player: Player) => (await player.client.from("profiles").select("*").single()).data;
const logged = async () =>
  (await backend.sql<{ n: number }>("select count(*)::int as n from private.staff_log"))[0].n;

interface Sales {
  sets: { id: string; builtin: boolean }[];
  sales: { id: string; set_id: string }[];
}
const listSales = () => chief.call<Sales>("admin_list_sales");
const changeShop = (name: string, params: object) =>
  chief.call(name, { p_action_id: randomUUID(), ...params });
const hours = (n: number) => new Date(Date.now() + n * 3_600_000).toISOString();
/**
 * By default the sale is already running, from an hour ago to an hour ahead, but has no target. A
 * test must add a set, or a category with an item, to get it accepted.
 */
const sell = (params: object) =>
  changeShop("admin_create_sale", {
    ...{ p_set_id: null, p_category: null, p_item_id: null, p_pct: 30, p_featured: true },
    ...{ p_starts: hours(-1), p_ends: hours(1), ...params },
  });

describe("the staff console", () => {
  it("is closed to players, and in part to admins", async () => {
    expect(await Promise.all([owner, chief, admin, ben].map((p) => p.call("my_admin_level")))).toEqual([
      "owner",
      "super_admin",
      "admin",
      "player",
    ]);
    await expect(grant(ben, ben, { p_kind: "coins", p_amount: 5 })).rejects.toThrow("forbidden");
    await expect(ben.call("admin_get_player", { p_user_id: ben.id })).rejects.toThrow("forbidden");
    await expect(admin.call("admin_list_staff")).rejects.toThrow("forbidden");
    await expect(admin.call("admin_list_sales")).rejects.toThrow("forbidden");
    expect(await chief.call("admin_list_staff")).toEqual({
      staff: [
        { userId: owner.id, username: "Olga", role: "owner" },
        { userId: chief.id, username: "Chief Sam", role: "super_admin" },
        { userId: admin.id, username: "Ada", role: "admin" },
      ],
    });
  });

  it("gives roles only below one's own", async () => {
    const change = (
      by: Player,
      target: Player,
      p_role: string,
      p_action: string,
      p_action_id = randomUUID(),
    ) =>
      by.call("admin_set_role", {
        p_action_id,
        p_target_user_id: target.id,
        p_role,
        p_action,
        p_reason: "new",
      });
    // These callers may use the procedure, so the pattern takes any message without "forbidden":
    // the refusal has to come from the rule about ranks. The cases are oneself, someone higher,
    // and a role equal to the caller's own.
    for (const [by, target, role] of [
      [owner, owner, "admin"],
      [chief, owner, "admin"],
      [chief, chief, "admin"],
      [chief, ben, "super_admin"],
      [owner, ben, "owner"],
    ] as const)
      await expect(change(by, target, role, "assign")).rejects.toThrow(/^(?!.*forbidden)/);
    expect(await change(chief, ben, "admin", "assign")).toEqual({ level: "admin" });
    expect(await change(owner, ben, "super_admin", "assign")).toEqual({ level: "super_admin" });
    // The owner has just raised Ben to the chief's own level, which puts him out of the chief's
    // reach.
    await expect(change(chief, ben, "admin", "remove")).rejects.toThrow("can't change this account");
    const id = randomUUID();
    expect(await change(owner, ben, "super_admin", "remove", id)).toEqual({ level: "player" });
    await change(owner, ben, "admin", "assign");
    // The repeated id does not run the removal again: Ben keeps the admin role he got in between,
    // and the answer gives his present level instead of the "player" of the first time.
    expect(await change(owner, ben, "super_admin", "remove", id)).toEqual({ level: "admin" });
    expect(await change(owner, ben, "admin", "remove")).toEqual({ level: "player" });
    await backend.sql("update public.profiles set is_kid = true where id = $1", [ben.id]);
    await expect(change(owner, ben, "admin", "assign")).rejects.toThrow("kid account");
    await backend.sql("update public.profiles set is_kid = false where id = $1", [ben.id]);
  });

  it("makes a grant once, within the limits of the role, and writes it down", async () => {
    const before = await logged();
    await expect(grant(admin, ben, { p_kind: "diamonds", p_amount: 1001 })).rejects.toThrow("limit");
    await expect(grant(admin, chief, { p_kind: "coins", p_amount: 1 })).rejects.toThrow(
      "You can't change this account.",
    );
    // Plain JavaScript objects inherit a property named "constructor". A lookup that merely
    // indexed an object with the id would find something and take it for a hat.
    await expect(grant(chief, ben, { p_kind: "hat", p_item_id: "constructor" })).rejects.toThrow(
      "no such item",
    );
    await expect(grant(chief, ben, { p_kind: "level", p_amount: 9 })).rejects.toThrow("cannot be granted");
    expect(await logged()).toBe(before);

    const gift = { p_kind: "diamonds", p_amount: 1000, p_action_id: randomUUID() };
    expect(await grant(admin, ben, gift)).toEqual({ ok: true, previous: "0", next: "1000" });
    // The repeat carries the same p_action_id, so it adds nothing. Ben stays at 1000 diamonds, and
    // the chief's 5000 then make the 6000 checked below.
    expect(await grant(admin, ben, gift)).toEqual({ ok: true, duplicate: true });
    await grant(chief, ben, { p_kind: "diamonds", p_amount: 5000 });
    // The amount of 10 is far below an admin's 1000, but setting it would take 5990 of Ben's 6000
    // diamonds away, and that is over the limit.
    await expect(grant(admin, ben, { p_kind: "diamonds", p_amount: 10, p_mode: "set" })).rejects.toThrow(
      "limit",
    );
    expect(await logged()).toBe(before + 2);
    // Both lists come newest first. toMatchObject wants arrays of equal length, so the five empty
    // objects stand for Ben's five role changes in the test before. The chief signed up with a
    // capital C, and the address comes back in lower case.
    expect(await admin.call("admin_get_player", { p_user_id: ben.id })).toMatchObject({
      profile: { username: "Ben", diamonds: 6000 },
      email: expect.stringContaining("@"),
      ledger: [{ entry_type: "staff", amount: 5000, balance_after: 6000 }, { amount: 1000 }],
      actions: [
        { action_type: "grant diamonds", admin_email: expect.stringContaining("chief"), amount: 5000 },
        { target_username: "Ben", previous_value: "0", new_value: "1000", reason: null },
        ...Array(5).fill({}),
      ],
    });
  });

  // A row holds the change, the values before and after, and the profile columns to compare. A new
  // player has 250 coins, so taking 900 stops at 0. Of 300 XP, level 1 uses up 210 and 90 remain
  // in level 2, which also brings 5 coins. A change without effect, such as giving an owned hat,
  // still succeeds with both values equal.
  it.each([
    [{ p_kind: "coins", p_amount: -900 }, "250", "0", { coins: 0 }],
    [{ p_kind: "coins", p_amount: 70, p_mode: "set" }, "250", "70", { coins: 70 }],
    [{ p_kind: "xp", p_amount: 300 }, "L1 0 XP", "L2 90 XP", { level: 2, xp: 90, coins: 255 }],
    [{ p_kind: "xp", p_amount: -50 }, "L1 0 XP", "L1 0 XP", { level: 1, xp: 0 }],
    [{ p_kind: "stars", p_amount: 150 }, "0", "150", { campaign_stars: { admin_bonus: 150 } }],
    [{ p_kind: "shirt", p_item_id: "pirate" }, "not owned", "owned", { owned_shirts: ["none", "pirate"] }],
    [{ p_kind: "hat", p_item_id: "none" }, "owned", "owned", { owned_hats: ["none", "straw"] }],
    [{ p_kind: "world", p_item_id: "ice" }, "locked", "unlocked", { unlocked_worlds: ["ice"] }],
    [{ p_kind: "campaign", p_item_id: "s1", p_action: "lock" }, "locked", "locked", { campaign_unlocks: [] }],
  ])("grants %o", async (change, previous, next, columns) => {
    const player = await backend.player();
    expect(await grant(owner, player, change)).toEqual({ ok: true, previous, next });
    expect(await profile(player)).toMatchObject(columns);
  });

  it("holds a flood of changes back", async () => {
    // Stands for 60 changes already counted in a window that begins now, so the next counted one
    // is too many.
    await backend.sql("insert into private.rate_limits values ($1, now(), 60)", [`staff:${admin.id}`]);
    await expect(grant(admin, ben, { p_kind: "coins", p_amount: 1 })).rejects.toThrow("Too many changes");
    // The counter is still full, yet unlocking a world goes through: it does not hold back this
    // kind of grant.
    await grant(admin, ben, { p_kind: "world", p_item_id: "ice" });
  });

  it("finds players by name or e-mail and pages through the log", async () => {
    const find = (p_query: string, p_limit = 100, p_offset = 0) =>
      admin.call<{ players: { username: string }[]; total: number }>("admin_list_players", {
        ...{ p_query, p_limit, p_offset },
      });
    expect(await find("CHIEF")).toEqual({
      players: [
        {
          ...{ id: chief.id, username: "Chief Sam", role: "super_admin", is_kid: false, level: 1 },
          ...{ coins: 250, diamonds: 0 },
        },
      ],
      total: 1,
    });
    // The percent sign is searched for as a plain character. Used unescaped in a LIKE pattern, it
    // would match everybody.
    expect(await find("%")).toEqual({ players: [], total: 0 });
    // The accounts of the tests have addresses at test.example, so this finds them by e-mail.
    // Length and total agree only while there are at most 100 players, the default limit.
    const all = await find("test.example");
    expect(all.players).toHaveLength(all.total);
    expect((await find("test.example", 2, 1)).players).toEqual(all.players.slice(1, 3));

    // Asks for the entries after a given one, or the newest if there is none. The id goes along
    // with the time so that entries of the same moment still have a definite place.
    const page = (p_limit: number, last?: { created_at: string; id: number }) =>
      admin.call<{ created_at: string; id: number }[]>("admin_audit_entries", {
        ...{ p_limit, p_before_created_at: last?.created_at ?? null, p_before_id: last?.id ?? null },
        p_target_user_id: null,
      });
    const entries = await page(6);
    // Two pages of three must join into the page of six without a gap or a repeat; the second
    // begins after entries[2], the last of the first page.
    expect([...(await page(3)), ...(await page(3, entries[2]))]).toEqual(entries);
    expect(Object.keys(entries[0]).sort()).toEqual(
      [
        ...["id", "action_type", "target_username", "amount", "item_id", "previous_value", "new_value"],
        ...["admin_email", "created_at", "reason"],
      ].sort(),
    );
  });

  it("makes and ends sales", async () => {
    // In order: no target, an unknown set, two targets, two items that cannot be on sale, too high
    // a discount, an end half an hour ago, and a start in two hours with the default end in one.
    // The pattern demands the procedure's own wording, so a raw database error would not pass.
    for (const wrong of [
      {},
      { p_set_id: "set-nowhere" },
      { p_set_id: "set-pirate", p_item_id: "pirate" },
      { p_category: "hats", p_item_id: "none" },
      { p_category: "characters", p_item_id: "latch" },
      { p_set_id: "set-pirate", p_pct: 95 },
      { p_set_id: "set-pirate", p_ends: hours(-0.5) },
      { p_set_id: "set-pirate", p_starts: hours(2) },
    ])
      await expect(sell(wrong), JSON.stringify(wrong)).rejects.toThrow(/^(Choose|The discount|The sale)/);
    const id = randomUUID();
    await sell({ p_set_id: "set-pirate", p_action_id: id });
    expect(await sell({ p_set_id: "set-pirate", p_action_id: id })).toEqual({ ok: true });
    await sell({ p_category: "shirts", p_item_id: "pirate", p_starts: hours(0.5) });
    const { sales } = await listSales();
    expect(sales).toMatchObject([
      { set_id: null, category: "shirts", item_id: "pirate" },
      { set_id: "set-pirate", category: null, item_id: null, pct: 30, featured: true },
    ]);
    // Ending depends on the state of the sale: the planned one disappears from the list, while the
    // running one stays and gets an end no later than now.
    for (const sale of sales) await changeShop("admin_end_sale", { p_sale_id: sale.id });
    expect((await listSales()).sales).toMatchObject([{ set_id: "set-pirate" }]);
    const [{ ended }] = await backend.sql("select ends_at <= now() as ended from private.shop_sales");
    expect(ended).toBe(true);
  });

  it("makes sets of one collection, and removes none while shops may show a deal on it", async () => {
    // Takes the first piece by pos of each kind. The rows come sorted by kind, as glasses, hats,
    // shirts, and the destructuring below relies on that order.
    const pieces = await backend.sql<{ kind: string; id: string }>(
      `select distinct on (kind) kind, id from private.catalog
        where kind in ('hats', 'glasses', 'shirts') and id like 'cool-%' order by kind, pos`,
    );
    const [glasses, hat, shirt] = pieces.map((piece) => piece.id);
    const save = (p_collection: string, p_shirt: string) =>
      changeShop("admin_save_set", { p_collection, p_hat: hat, p_glasses: glasses, p_shirt });
    await expect(save("cool", "pirate-sailor")).rejects.toThrow("one collection");
    // Two saves with different action ids but the same pieces still leave a single set, as the
    // list below shows.
    await save("cool", shirt);
    await save("cool", shirt);
    const own = (await listSales()).sets.filter((set) => !set.builtin);
    expect(own).toEqual([{ id: own[0].id, collection: "cool", hat, glasses, shirt, builtin: false }]);
    const remove = (p_set_id: string) => changeShop("admin_delete_set", { p_set_id });
    await expect(remove("set-pirate")).rejects.toThrow("Only sets made here");
    // Reads the very pieces of a built-in set, so that saving them is refused for that reason and
    // not for mixing collections.
    const [{ hat: p_hat, glasses: p_glasses, shirt: p_shirt }] = await backend.sql(
      "select * from private.shop_sets where id = 'set-pirate'",
    );
    await expect(
      changeShop("admin_save_set", { p_collection: "pirate", p_hat, p_glasses, p_shirt }),
    ).rejects.toThrow("built in");

    // Its buyers' shops show the deal until the sale is over, and two minutes longer.
    await sell({ p_set_id: own[0].id, p_pct: 80, p_starts: hours(1), p_ends: hours(2) });
    await expect(remove(own[0].id)).rejects.toThrow("runs or is planned");
    await backend.sql("update private.shop_sales set starts_at = now() where set_id = $1", [own[0].id]);
    await expect(remove(own[0].id)).rejects.toThrow("runs or is planned");
    const { id: p_sale_id } = (await listSales()).sales.find((sale) => sale.set_id === own[0].id)!;
    await changeShop("admin_end_sale", { p_sale_id });
    await expect(remove(own[0].id)).rejects.toThrow("Wait two minutes");
    // One second more than the two minutes; moving the end replaces the wait.
    await backend.sql("update private.shop_sales set ends_at = now() - interval '121 seconds'");
    await remove(own[0].id);
    expect((await listSales()).sets.every((set) => set.builtin)).toBe(true);
  });
});

describe("with several calls at the same time", () => {
  let pg: FullPostgres;
  let sam: string;
  beforeAll(async () => {
    pg = await startPostgres();
    sam = await pg.player();
    await pg.sql(`insert into private.staff_roles values ('${sam}', 'super_admin')`);
  });
  afterAll(() => pg.close());

  it("makes a grant once that arrives twice", async () => {
    const kim = await pg.player();
    const p_action_id = randomUUID();
    // The default opens a connection for each call, so that the two can overlap instead of
    // queueing on one. Both carry the p_action_id made above.
    const send = (by = pg.connect()) =>
      by.call(sam, "admin_grant", {
        ...{ p_action_id, p_target_user_id: kim, p_kind: "diamonds", p_amount: 100, p_mode: "add" },
        ...{ p_item_id: null, p_action: "unlock", p_reason: null },
      });
    const answers = await Promise.all([send(), send()]);
    expect(answers.filter((answer) => answer.duplicate)).toHaveLength(1);
    expect(await pg.sql(`select diamonds from public.profiles where id = '${kim}'`)).toBe(100);
  });

  it("keeps a set of which a sale is just being made", async () => {
    await pg.sql("insert into private.shop_sets values ('set+1', 'cool', 'cool-a', 'cool-b', 'cool-c')");
    const remove = () =>
      expect(
        pg.connect().call(sam, "admin_delete_set", { p_action_id: randomUUID(), p_set_id: "set+1" }),
      ).rejects.toThrow("runs or is planned");
    // The deletion is sent while the insert of the sale is held. It must be refused as if the sale
    // were already there; judged by the table before the insert, the set would go although a sale
    // on it is coming.
    await pg.whileHeld(
      `insert into private.shop_sales (set_id, pct, featured, starts_at, ends_at)
        values ('set+1', 50, false, now(), now() + interval '1 hour')`,
      remove,
    );
  });
});
