/** The game's purchase functions, with the menu's save and the account store, against the real server. */
import { createClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, describe, expect, it, vi } from "vitest";
import WebSocket from "ws";
import { setBackendClient } from "../src/core/backend";
import type { Currency, ShopCategory } from "../src/data/catalogue/items";
import { generateKidUsername } from "../src/data/names/kidNames";
import { accountStore, refreshProfile, startAccount } from "../src/data/player/account";
import { addGuestProgress, flushPendingCredits } from "../src/data/player/credits";
import { sanitizeUpgradeLevels, upgradePrice } from "../src/data/player/powerups";
import { grantProgress, levelUpCoinsBetween } from "../src/data/player/progress";
import { defaultSave, loadSave, storeSave } from "../src/data/player/save";
import type { Amounts, PlayerSave, ProfileRow } from "../src/data/types";
import { PASS_POINTS } from "../src/menus/daily/rewards";
import { createMenuSave } from "../src/menus/hub/menuSave";
import { INVITE_COINS } from "../src/menus/player/inviteCalls";
import {
  COINS_PER_EXCHANGE_BUNDLE,
  EXCHANGE_BUNDLE_DIAMONDS,
  exchangeDiamonds,
} from "../src/menus/shop/money/exchange";
import { buyItem, buyShopSet, type Shopper } from "../src/menus/shop/money/purchases";
import { POWERUPS_UNLOCK_STARS, upgradePowerUp } from "../src/menus/shop/money/upgrades";
import { type Outcome, readWallet, walletOf } from "../src/menus/shop/money/wallet";
import { saleTotals, setPieces } from "../src/menus/shop/sales/deals";
import { refreshShopSales, salesStore } from "../src/menus/shop/sales/salesStore";
import { findShopItem } from "../src/menus/shop/shopItem";
import { kidSignUp } from "../src/shell/accounts/kidAccounts";
import { chooseStarter } from "../src/shell/family/starter";
import { startBackend } from "./testing";

/**
 * The Map plays the browser's storage. A missing key reads as null through the stub but as
 * undefined from the Map itself, which is what the tests compare with.
 */
const device = new Map<string, string>();
vi.stubGlobal("localStorage", {
  getItem: (key: string) => device.get(key) ?? null,
  setItem: (key: string, text: string) => device.set(key, text),
  removeItem: (key: string) => device.delete(key),
});

const backend = await startBackend();
afterAll(() => backend.close());

/** What the line does to calls that move money. "dead" loses the reply, and every reading after it. */
let line: "good" | "call lost" | "reply lost" | "dead" | (() => Promise<unknown>) = "good";
/**
 * Matches `rpc/exchange_my_diamonds`, for example, but not `rpc/get_daily_missions`, so sign-ups
 * and readings pass a faulty line untouched unless `readingsFail` is set.
 */
const MOVES_MONEY = /rpc\/(buy|upgrade|exchange|credit)_/;
let readingsFail = false;
/**
 * Counts PATCH requests, which are direct writes to a table; procedure calls go out as POST and
 * don't count.
 */
let lookWrites = 0;

/**
 * Applies the current fault to one request. Only a money call can meet a line fault; a GET can
 * fail by `readingsFail` alone, and everything else goes straight through.
 */
const overTheLine: typeof fetch = async (address, options) => {
  if (options?.method === "PATCH") lookWrites++;
  if (readingsFail && options?.method === "GET") return Response.json({ message: "Away" }, { status: 500 });
  if (line === "good" || !MOVES_MONEY.test(String(address))) return fetch(address, options);
  // With "call lost" the server never hears of the purchase. With the other faults it has done its
  // work before the caller sees a failure, so the row may have changed although the call throws.
  const reply = line === "call lost" ? null : await fetch(address, options);
  // A function as the line runs while the caller still waits, and the real reply is handed over
  // after it. It must set the line back before it makes a money call of its own, or it would be
  // called again without end.
  if (reply && typeof line === "function") return line().then(() => reply);
  // Set only once the money call has reached the server, so readings made before the purchase
  // still work. The two lesser faults leave readings possible, which is how a buyer can find out
  // what became of a lost reply.
  readingsFail = line === "dead";
  // The same kind of error that fetch gives when the network fails, as opposed to an answer with
  // an error status.
  throw new TypeError("Failed to fetch");
};

const client = createClient(backend.url, "local", {
  auth: { persistSession: false, autoRefreshToken: false },
  realtime: { transport: WebSocket as never },
  global: { fetch: overTheLine },
});
vi.stubGlobal("window", new EventTarget());
const menu = createMenuSave();
// The client is set before the account starts. The result of `follow` is returned because Vitest
// runs a function returned from this hook as its cleanup.
beforeAll(() => {
  setBackendClient(client);
  startAccount();
  return menu.follow();
});

type Money = Record<Currency, number>;
const RICH: Money = { coins: 20_000, diamonds: 900 };
/**
 * Numbers the logins, so that no two sign-ups share an address.
 */
let players = 0;

const shopperOf = (uid: string | null): Shopper => ({ uid, setSave: menu.actionsOf(uid).setSave });

/**
 * Brings everything back to a signed-out device with these coins. The line is mended first, as the
 * test before may have left it dead. The device is cleared after the sign-out, so whatever that
 * stored goes too, and the sales are read again so the store forgets the deleted ones.
 */
async function guest(coins: number): Promise<Shopper> {
  [line, readingsFail] = ["good", false];
  await client.auth.signOut();
  await backend.sql("delete from private.shop_sales");
  await backend.sql("delete from private.rate_limits"); // all players sign up from one address
  await refreshShopSales();
  device.clear();
  storeSave({ ...defaultSave(), coins });
  return shopperOf(null);
}

/**
 * Sets the row past the client, then reads the profile again, since the screens would otherwise go
 * on with the old money. The 150 stars open the power-ups, which the upgrade wares need. A null
 * account matches no row.
 */
async function fund(uid: string | null, { coins, diamonds }: Money): Promise<void> {
  await backend.sql(
    `update public.profiles set coins = $2, diamonds = $3, campaign_stars = '{"admin_bonus": 150}' where id = $1`,
    [uid, coins, diamonds],
  );
  await refreshProfile();
}

const newLogin = () => ({ email: `buyer${++players}@test.example`, password: "let me in" });

/**
 * Makes a fresh account on a reset device. The money is set only when the wallet shows a
 * character, so the profile has arrived before its figures are replaced.
 */
async function player(money: Money): Promise<Shopper> {
  await guest(0);
  const { data } = await client.auth.signUp(newLogin());
  const uid = data.user!.id;
  await vi.waitUntil(() => walletOf(uid)?.character_id, { timeout: 20_000, interval: 5 });
  await fund(uid, money);
  return shopperOf(uid);
}

/**
 * The column name is put into the text because SQL takes no parameter for a name; its type allows
 * two fixed words only. The sale began a minute ago, so it already runs when the store reads it.
 */
async function startSale(column: "set_id" | "item_id", id: string, category?: string): Promise<void> {
  await backend.sql(
    `insert into private.shop_sales (${column}, category, pct, featured, starts_at, ends_at)
      values ($1, $2, 34, false, now() - interval '1 minute', now() + interval '1 hour')`,
    [id, category ?? null],
  );
  await refreshShopSales();
}

/**
 * One thing to buy, with the ways to ask whether it has arrived: in the server's row and on the
 * device. The same cases can thus run over items, sets and upgrades.
 */
interface Ware {
  /** Puts it on sale; absent where there are no sales. */
  discount?(): Promise<void>;
  /** It is sold during a sale only. */
  saleOnly?: boolean;
  /** What the screen asks for it. */
  price(): Money;
  buy(shopper: Shopper): Promise<Outcome>;
  inRow(row: ProfileRow): boolean;
  onDevice(save: PlayerSave): boolean;
}

const FREE: Money = { coins: 0, diamonds: 0 };
const levelIn = (row: ProfileRow, kind: "SPEED" | "DASH") =>
  sanitizeUpgradeLevels(row.powerup_levels)[kind] ?? 0;

/**
 * The offer is looked up anew at each use, so price and purchase follow a sale begun after the
 * ware was defined. Kept once, it would hold the state from when the module was loaded.
 */
function item(category: ShopCategory, id: string): Ware {
  const offer = () => findShopItem(loadSave(), category, id, salesStore.get())!;
  // Characters and colours get no discount, and its absence drops the "on sale" case for them.
  return {
    discount: /characters|colors/.test(category) ? undefined : () => startSale("item_id", id, category),
    // The other currency is filled in with 0: an offer of 300 coins gives 300 coins and 0
    // diamonds.
    price: () => ({ ...FREE, [offer().currency]: offer().price }),
    buy: (shopper) => buyItem(shopper, offer()),
    inRow: (row) => row[`owned_${category}`].includes(id),
    onDevice: (save) => save.owned[category].includes(id),
  };
}

/**
 * Always asks for level 1, which a new player lacks, as a missing entry counts as 0. A second
 * press asks for the same level again, not for level 2.
 */
function upgrade(kind: "SPEED" | "DASH", currency: Currency): Ware {
  return {
    price: () => ({ ...FREE, [currency]: upgradePrice(kind, 1) }),
    buy: ({ uid }) => upgradePowerUp(uid!, kind, 1),
    inRow: (row) => levelIn(row, kind) === 1,
    // Levels are read from the profile in the account store; the save passed in is not used.
    onDevice: () => levelIn(accountStore.get().profile!, kind) === 1,
  };
}

/**
 * Functions, so that the set and its totals are read when a test asks, after its sale has begun.
 */
const pirateSet = () => salesStore.get().setById("set-pirate")!;
const pirateTotals = () => saleTotals(setPieces(loadSave(), pirateSet(), salesStore.get()));

/**
 * The order matters: the signed-out test takes the first seven, up to the glasses, and leaves out
 * the set and the upgrades. `satisfies` keeps the exact names, which the visits further down use
 * as a type.
 */
const WARES = {
  "a coin character": item("characters", "surfer"),
  "a superhero": item("characters", "latch"),
  "a colour": item("colors", "ocean"),
  "a coin hat": item("hats", "cap"),
  "a diamond hat": item("hats", "hiphop-bucket"),
  "a shirt": item("shirts", "pirate"),
  glasses: item("glasses", "pirate-spyglass"),
  "a set": {
    discount: () => startSale("set_id", "set-pirate"),
    saleOnly: true,
    price() {
      const [coins, diamonds] = pirateTotals();
      return { coins: coins.price, diamonds: diamonds.price };
    },
    // The totals go along with the purchase, so the set is bought at the price the screen works
    // out at that moment.
    buy: (shopper) => buyShopSet(shopper, pirateSet(), pirateTotals()),
    inRow: (row) => row.owned_shirts.includes("pirate-sailor"),
    // Asks for the shirt to be worn and the hat to be owned, so a set that arrived in part doesn't
    // pass.
    onDevice: (save) => save.equipped.shirt === "pirate-sailor" && save.owned.hats.includes("pirate-tricorn"),
  },
  "a coin upgrade": upgrade("SPEED", "coins"),
  "the dash upgrade": upgrade("DASH", "diamonds"),
} satisfies Record<string, Ware>;

/**
 * Read straight from the database, not through the client with the faulty line, so it shows the
 * true state even while readings fail.
 */
async function rowOf(uid: string | null): Promise<ProfileRow> {
  const [{ row }] = await backend.sql("select to_jsonb(p) as row from public.profiles p where id = $1", [
    uid,
  ]);
  return row as ProfileRow;
}

/** The feed of the row runs behind the replies, and may tell an older state once more. */
const eventually = (check: () => unknown) => vi.waitFor(check, { timeout: 10_000, interval: 10 });

/** The row, the screen and the device all have this much. */
async function expectMoney({ uid }: Shopper, money: Money): Promise<void> {
  // The row is compared at once, without retries: when a purchase has given its outcome, the
  // server must be settled. Only the screen and the device get time to follow.
  expect(await rowOf(uid)).toMatchObject(money);
  await eventually(() => {
    expect(walletOf(uid)).toMatchObject(money);
    expect([menu.store.get().coins, loadSave().coins]).toEqual([money.coins, money.coins]);
  });
}

interface Case {
  /** Of each currency that the ware costs, the player has so much more than its price. */
  spare?: number;
  onSale?: boolean;
  /**
   * Given the purchase to make, it decides how often and over what line; the outcome it returns is
   * the one that is judged.
   */
  run(buy: () => Promise<Outcome>): Promise<Outcome>;
  /**
   * Tells both what the outcome must say and whether the ware has been paid for, once, at the end.
   */
  bought: boolean;
}

/**
 * The fault begins with the purchase itself, so the account, the sale and the funds are prepared
 * over a good line.
 */
const over =
  (fault: typeof line): Case["run"] =>
  (buy) => {
    line = fault;
    return buy();
  };

/**
 * Default funds would pay for several purchases, so "owned already" and "pressed twice" show a
 * double charge by the money left. "reply lost" still counts as bought: the outcome must come from
 * reading what the server did.
 */
const CASES: Record<string, Case> = {
  "just enough": { spare: 0, run: (buy) => buy(), bought: true },
  "too little": { spare: -1, run: (buy) => buy(), bought: false },
  "on sale": { spare: 0, onSale: true, run: (buy) => buy(), bought: true },
  "owned already": { run: (buy) => buy().then(buy), bought: true },
  "pressed twice": { run: async (buy) => (await Promise.all([buy(), buy()]))[0], bought: true },
  "call lost": { run: over("call lost"), bought: false },
  "reply lost": { run: over("reply lost"), bought: true },
  "line dead, then tried again": {
    // The first try is done on the server, but neither its reply nor a reading gets through. The
    // second try must report success and still leave only one price taken.
    async run(buy) {
      await over("dead")(buy);
      [line, readingsFail] = ["good", false];
      return buy();
    },
    bought: true,
  },
};

describe.each(Object.entries<Ware>(WARES))("%s", (_name, ware) => {
  const cases = Object.entries(CASES).filter(([, { onSale }]) => !onSale || ware.discount);
  it.each(cases)("%s", async (_case, { spare = 9000, onSale, run, bought }) => {
    // The player starts with nothing because the price is known only once the sale has begun; the
    // funds follow from it.
    const shopper = await player(FREE);
    if (onSale || ware.saleOnly) await ware.discount!();
    const price = ware.price();
    // A price of 0 stays 0, so a currency the ware doesn't cost gets no spare. For 300 coins and 0
    // diamonds with a spare of -1, the player has 299 and 0, not a negative amount.
    const funds = {
      coins: price.coins && price.coins + spare,
      diamonds: price.diamonds && price.diamonds + spare,
    };
    await fund(shopper.uid, funds);

    const { ok, text } = await run(() => ware.buy(shopper));
    expect(ok, text).toBe(bought);
    // A purchase that fails must tell the player something.
    if (!bought) expect(text).not.toBe("");
    const paid = bought ? price : FREE;
    await expectMoney(shopper, { coins: funds.coins - paid.coins, diamonds: funds.diamonds - paid.diamonds });
    expect(ware.inRow(await rowOf(shopper.uid))).toBe(bought);
    await eventually(() => expect(ware.onDevice(loadSave())).toBe(bought));
  });
});

// Wares priced in diamonds have a coin price of 0 here and must be refused even to a rich guest,
// so their coins stay whole. For the others, two presses at the same time take the price once.
it.each(Object.entries<Ware>(WARES).slice(0, 7))("signed out, only coins buy: %s", async (_name, ware) => {
  const { coins } = await guest(0).then(ware.price);
  expect(await ware.buy(await guest(coins - 1))).toMatchObject({ ok: false });
  const shopper = await guest(RICH.coins);
  await Promise.all([ware.buy(shopper), ware.buy(shopper)]);
  expect([loadSave().coins, ware.onDevice(loadSave())]).toEqual([RICH.coins - coins, coins > 0]);
});

describe("a guest who signs in has what was earned less what was spent", () => {
  const GUEST_KEY = "quillmoor.guestProgress.v1";
  const PENDING_KEY = "quillmoor.pendingCredit.v1";

  /** Leaves an account behind; gives the way back into it. */
  async function leaveAccount(): Promise<() => Promise<unknown>> {
    // The login is kept in the returned function, so the way back leads to the same account after
    // the sign-out.
    const login = newLogin();
    await client.auth.signUp(login);
    await eventually(() => expect(accountStore.get().profile?.character_id).toBeTruthy());
    await client.auth.signOut();
    return () => client.auth.signInWithPassword(login);
  }

  /** Prepares the device; gives what signs in there. */
  const GUESTS: Record<string, () => Promise<() => Promise<unknown>>> = {
    "a new player": async () => () => client.auth.signUp(newLogin()),
    "a new child": async () => () => kidSignUp(generateKidUsername(), "three secret words"),
    "the account of the device": leaveAccount,
    // Resetting the device after leaving wipes what it remembered of the account; that alone sets
    // this guest apart from the one before.
    async "an account of another device"() {
      const signIn = await leaveAccount();
      await guest(250);
      return signIn;
    },
  };

  /** More coins than a day brings, then some of the first 250, then nothing is spent. */
  const VISITS: [earned: Amounts, wares: (keyof typeof WARES)[]][] = [
    [{ xp: 9000, coins: 20_000 }, ["a coin character", "a colour", "a coin hat"]],
    [{ xp: 5000, coins: 3950 }, ["a coin hat"]],
    [{ xp: 700, coins: 4060 }, []],
  ];

  // Four kinds of guest with three faults each make twelve tests, and each test goes through all
  // the visits.
  const cases = Object.keys(GUESTS).flatMap((who) =>
    ["a good line", "lost replies", "a second tab"].map((fault) => [who, fault]),
  );

  it.each(cases)("%s, with %s", async (who, fault) => {
    for (const [earned, wares] of VISITS) {
      await guest(250);
      chooseStarter("pip");
      const signIn = await GUESTS[who]();
      // The earnings are entered twice on purpose: into the save, from which the wares are paid,
      // and into the guest's progress, which the sign-in has to credit.
      storeSave(grantProgress(loadSave(), earned.xp, earned.coins));
      addGuestProgress(earned.xp, earned.coins);
      let spent = 0;
      for (const name of wares) {
        const { coins } = WARES[name].price();
        const { ok, text } = await WARES[name].buy(shopperOf(null));
        // A device that remembers an account refuses the purchase, so `spent` stays 0 and the
        // whole earnings are due.
        expect(text).toBe(who === "the account of the device" ? "Sign in to buy cosmetics." : "");
        if (ok) spent += coins;
      }

      // Copied after the shopping and before the sign-in, to be put back later as what a second
      // tab might still hold.
      const record = device.get(GUEST_KEY)!;
      // Set only now, so the guest's purchases are untouched and the fault meets the crediting.
      if (fault === "lost replies") line = "reply lost";
      await signIn();
      const uid = accountStore.get().user!.id;
      // The limit applies to what is left after spending: 20,000 earned and nothing spent gives
      // 250 + 15,000 = 15,250. Spending beyond the earnings eats into the first 250: a hat at 4000
      // with 3950 earned would leave 200.
      const due = 250 + Math.min(15_000, earned.coins - spent);
      async function check(): Promise<void> {
        const row = await rowOf(uid);
        // Levels reached through the credited experience bring coins of their own, so they are
        // added for the level that the row really has.
        expect(row.coins).toBe(due + levelUpCoinsBetween(1, row.level));
        expect(row.owned_characters).toContain("pip");
        expect(wares.filter((name) => WARES[name].inRow(row))).toEqual(spent ? wares : []);
      }
      await eventually(check);

      line = "good";
      // Tabs hear late of what another has stored.
      if (fault === "a second tab") device.set(GUEST_KEY, record);
      // The flush is repeated until neither the progress nor a pending credit is left on the
      // device.
      await eventually(async () => {
        await flushPendingCredits(uid, true);
        expect([device.get(GUEST_KEY), device.get(PENDING_KEY)]).toEqual([undefined, undefined]);
      });
      // The same sums must hold after the flush. With the old record put back, this shows that the
      // same earnings are not credited twice.
      await check();
      await eventually(() => expect(menu.store.get().coins).toBe(walletOf(uid)?.coins));
    }
  });
});

describe("the exchange", () => {
  // Leaves out the cases about sales and owned wares, which mean nothing for an exchange; six
  // remain.
  it.each(Object.entries(CASES).filter(([name]) => !/sale|owned/.test(name)))(
    "%s",
    async (_case, { spare = 500, run, bought }) => {
      // One bundle costs 100 diamonds and brings 5000 coins, so with the spare of 500 the player
      // goes from 7 and 600 to 5007 and 500. Two presses at once could pay for two bundles, yet
      // must trade one.
      const shopper = await player({ coins: 7, diamonds: 100 + spare });
      expect(await run(() => exchangeDiamonds(shopper.uid!))).toMatchObject({ ok: bought });
      await expectMoney(
        shopper,
        bought ? { coins: 5007, diamonds: spare } : { coins: 7, diamonds: 100 + spare },
      );
    },
  );

  // The counterpart to pressing twice: here the first exchange has succeeded before the second
  // begins, so both count, and 200 diamonds become 10,000 coins.
  it("is a new one after each success", async () => {
    const shopper = await player({ coins: 0, diamonds: 200 });
    await exchangeDiamonds(shopper.uid!);
    await exchangeDiamonds(shopper.uid!);
    await expectMoney(shopper, { coins: 10_000, diamonds: 0 });
  });
});

it("a late reply wipes nothing that came meanwhile, and its look reaches the row", async () => {
  const shopper = await player(RICH);
  // While the reply for the hat is held back, the superhero is bought from start to end. Then the
  // older reply arrives, and it must add the hat without taking the character off again.
  line = async () => {
    line = "good";
    await WARES["a superhero"].buy(shopper);
  };
  await WARES["a coin hat"].buy(shopper);
  await eventually(() => expect(loadSave().equipped).toMatchObject({ character: "latch", hat: "cap" }));
  expect(await rowOf(shopper.uid)).toMatchObject({ character_id: "latch", equipped_hat: "cap" });
});

it("a reply for the account before reaches no save", async () => {
  const shopper = await player(RICH);
  // The reply is held until another account has signed up in place of the buyer. `player` mends
  // the line itself through `guest`, before any other call.
  line = () => player(FREE);
  expect(await WARES["a coin hat"].buy(shopper)).toMatchObject({ ok: false });
  // The save belongs to the new account with no coins; neither the buyer's remaining coins nor the
  // hat may show up there.
  expect([loadSave().coins, WARES["a coin hat"].onDevice(loadSave())]).toEqual([0, false]);
});

it("reading the wallet takes what another device bought and wears, and writes nothing", async () => {
  const { uid } = await player(RICH);
  await backend.sql(
    `update public.profiles set owned_shirts = '{none,pirate}', equipped_shirt = 'pirate', color_id = 'blue'
      where id = $1`,
    [uid],
  );
  // Reset here because signing up may already have written a look; only writes caused by reading
  // the wallet are to be counted.
  lookWrites = 0;
  expect(await readWallet()).toBe(true);
  expect(loadSave()).toMatchObject({
    owned: { shirts: ["none", "pirate"] },
    equipped: { shirt: "pirate", color: "blue" },
  });
  // The line itself stays good and no money call resets the flag, so the readings keep failing
  // until the next `guest`.
  readingsFail = true;
  await eventually(async () => expect([await readWallet(), lookWrites]).toEqual([false, 0]));
});

describe("the server decides by the figure that the screens show:", () => {
  it("the rate of the exchange", async () => {
    const { id, call } = await backend.player();
    await backend.sql("update public.profiles set diamonds = 100000 where id = $1", [id]);
    const traded = await call("exchange_my_diamonds", { p_bundles: 1, p_request_id: crypto.randomUUID() });
    expect(traded).toMatchObject({ spent: EXCHANGE_BUNDLE_DIAMONDS, granted: COINS_PER_EXCHANGE_BUNDLE });
  });

  it.each([
    ["upgrade_my_powerup", { p_kind: "SPEED" }],
    ["upgrade_my_dash", { p_level: 1 }],
  ])("the stars that open the power-ups (%s)", async (name, params) => {
    const { id, call } = await backend.player();
    // There is plenty of both currencies, so the stars alone can decide. One star too few must be
    // refused and the exact number accepted, which pins the limit from both sides.
    const opensAt = async (stars: number) => {
      await backend.sql(
        "update public.profiles set coins = 1e6, diamonds = 1e6, campaign_stars = $2 where id = $1",
        [id, { admin_bonus: stars }],
      );
      return (await call(name, params)).ok;
    };
    expect(await opensAt(POWERUPS_UNLOCK_STARS - 1)).toBe(false);
    expect(await opensAt(POWERUPS_UNLOCK_STARS)).toBe(true);
  });

  it("the points of the pass", async () => {
    // A new player each time, so the points come from the one call under test. The update reaches
    // only a row that already exists, hence the call for the missions before it; 99 wins are there
    // to complete the mission.
    const pointsFor = async (name: string, params: object) => {
      const { id, call } = await backend.player();
      await call("get_daily_missions");
      await backend.sql("update private.player_state set levels_won = 99 where user_id = $1", [id]);
      await call(name, { ...params });
      return (await call("get_my_color_pass")).points;
    };
    const { match, win, mission } = PASS_POINTS;
    expect(await pointsFor("add_my_pass_match", { p_won: false })).toBe(match);
    // A win earns the points for the match as well as those for winning.
    expect(await pointsFor("add_my_pass_match", { p_won: true })).toBe(match + win);
    expect(await pointsFor("claim_daily_mission", { p_mission: "campaign_5" })).toBe(mission);
  });

  it("the coins for an invited friend", async () => {
    const [owner, friend] = [await backend.player(), await backend.player()];
    const coins = async () => (await rowOf(owner.id)).coins;
    // Measured as a difference, so the coins a new account starts with don't matter.
    const before = await coins();
    await friend.call("claim_invite", { p_code: (await owner.call("get_my_invite")).code });
    expect((await coins()) - before).toBe(INVITE_COINS);
    expect(await owner.call("get_my_invite")).toMatchObject({ coinsEarned: INVITE_COINS });
  });
});
