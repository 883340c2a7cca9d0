// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { BackendStandIn } from "./backendStandIn";

/**
 * Lacks id and username, which each account adds. The 250 coins and level 1 also serve as proof
 * later that nothing was credited to the wrong account.
 */
const FULL_ROW = {
  character_id: "",
  level: 1,
  xp: 0,
  coins: 250,
  campaign_stars: {},
  powerup_levels: {},
};

/**
 * Only the types are imported statically. The modules hold state, so each test gets new instances
 * from beforeEach; a static import would keep the old ones.
 */
let backend: BackendStandIn;
let account: typeof import("./account");
let saves: typeof import("./save");
let credits: typeof import("./credits");
let powerups: typeof import("./powerups");
let client: typeof import("../../core/backend");
const settings = { columns: () => ({ dash_side: "left" }), pull: vi.fn(), reset: vi.fn() };

/** Lets everything end that waits for no other answer. */
const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

/**
 * Looks the store up at each call, because every test has another one.
 */
const profile = () => account.accountStore.get().profile;
const accountsOf = (name: string) => backend.calls.filter((call) => call.name === name).map((c) => c.account);

/**
 * Waits on a real timer. Tests with fake timers must call backend.signIn themselves, or this would
 * hang.
 */
async function signIn(id: string, user?: Parameters<BackendStandIn["signIn"]>[1]): Promise<void> {
  backend.signIn(id, user);
  await settle();
}

/** Wins a level on the device, as a match page does. */
function win(level: string): void {
  // Only stores the save; the push to the backend is expected to follow from that by itself.
  const save = saves.loadSave();
  saves.storeSave({ ...save, campaign: { ...save.campaign, stars: { ...save.campaign.stars, [level]: 3 } } });
}

/** Makes a procedure answer only when it is let go. */
function hold(name: string, reply: unknown = null): () => void {
  // The promise runs its callback at once, so letGo is already the real resolve when it is
  // returned. The gate stays open afterwards: later calls are answered without waiting.
  let letGo = () => {};
  const gate = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  backend.procedures[name] = () => gate.then(() => reply);
  return letGo;
}

beforeEach(async () => {
  localStorage.clear();
  settings.pull.mockClear();
  settings.reset.mockClear();
  // The app starts anew on the same device.
  vi.resetModules();
  backend = (await import("./backendStandIn")).useBackendStandIn();
  client = await import("../../core/backend");
  account = await import("./account");
  saves = await import("./save");
  credits = await import("./credits");
  powerups = await import("./powerups");
  backend.rows.set("ana", { id: "ana", username: "Ana", ...FULL_ROW });
  backend.rows.set("ben", { id: "ben", username: "Ben", ...FULL_ROW });
  backend.procedures.credit_my_progress = () => ({ level: 2, xp: 30, coins: 400 });
  account.setAccountListener(settings);
  account.startAccount();
});

// A window keeps the listeners of every start; without a session they do nothing.
afterEach(async () => {
  // Comes first because settle needs real timers, and a test may end with fake ones still in
  // place.
  vi.useRealTimers();
  backend.signOut();
  await settle();
});

// The name chosen at sign-up wins, then the part of the address before the @. "admin" is a
// reserved name, so that account gets the default, as does one without any address.
test.each([
  [{ email: "sam.k@mail.example" }, "sam.k"],
  [{ email: "sam.k@mail.example", user_metadata: { username: "Sunny Otter" } }, "Sunny Otter"],
  [{ email: "admin@mail.example" }, "Islander"],
  [{}, "Islander"],
])("a new account %o is named %s and takes the device's settings", async (user, name) => {
  await signIn("new", user);
  expect(profile()).toMatchObject({ id: "new", username: name });
  expect(backend.rows.get("new")).toMatchObject({ dash_side: "left" });
});

test.each([
  [
    "another tab made it behind this one's reading",
    "Nova",
    () => {
      backend.rows.set("new", { id: "new", username: "Nova", ...FULL_ROW });
      return true;
    },
  ],
  [
    "the request to make it was lost",
    "sam",
    () => {
      throw new Error("Failed to fetch");
    },
  ],
])("a new account gets its profile although %s", async (_why, username, hasRow) => {
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockReturnValue();
  // Replaces only the first lookup of a row. In the first case the row appears during that very
  // lookup, and "Nova" shows that it is kept and not overwritten; in the second the lookup fails,
  // and "sam" shows that the profile is made later.
  vi.spyOn(backend.rows, "has").mockImplementationOnce(hasRow);
  backend.signIn("new", { email: "sam@mail.example" });
  // Runs through the waiting time of the retries without spending it.
  await vi.advanceTimersByTimeAsync(3000);
  expect(profile()).toMatchObject({ id: "new", username });
});

test("whoever sees a profile finds that account's save", async () => {
  backend.change("ana", { campaign_stars: { s1: 3 }, powerup_levels: { SHIELD: 4 } });
  const seen: unknown[] = [];
  // Subscribed before the sign-in, to catch the very first state with a profile. By then the save
  // on the device must already be ana's, since listeners read it right away. The single entry in
  // the list also shows that the profile is announced once.
  account.accountStore.subscribe(({ profile }) => {
    if (profile) seen.push([profile.id, saves.deviceOwner(), saves.loadSave().campaign.stars]);
  });
  await signIn("ana");
  expect(seen).toEqual([["ana", "ana", { s1: 3 }]]);
  expect(powerups.currentUpgradeBonus("SHIELD")).toBe(2);
  expect(settings.pull).toHaveBeenCalledWith("ana");

  backend.signOut();
  // Checked without waiting: signing out has to clear the account at once.
  expect(account.accountStore.get()).toMatchObject({ user: null, profile: null, loading: false });
  expect(powerups.currentUpgradeBonus("SHIELD")).toBe(0);
  expect(settings.reset).toHaveBeenCalled();
});

test("a fresh token is no new sign-in, and one event costs one store", async () => {
  await signIn("ana");
  for (let i = 0; i < 3; i++) account.startAccount();
  await settle();
  // One reading belongs to the sign-in, and the three starts together add only one more.
  expect(backend.paramsOf("select")).toHaveLength(2);
  const stored = vi.fn();
  window.addEventListener(saves.SAVE_EVENT, stored);
  await signIn("ana");
  expect(backend.paramsOf("select")).toHaveLength(2);
  expect([...backend.channels]).toEqual(["profile:ana"]);
  expect(stored).not.toHaveBeenCalled();

  backend.change("ana", { campaign_stars: { s1: 3 } });
  await settle();
  expect(stored).toHaveBeenCalledTimes(1);
  expect(backend.paramsOf("sync_my_game_progress")).toHaveLength(2);
  window.removeEventListener(saves.SAVE_EVENT, stored);
});

test("an event without the large columns changes neither stars nor upgrades", async () => {
  const large = {
    campaign_stars: { s1: 3, admin_bonus: 6 },
    powerup_levels: { DASH: 5 },
    hat_color: "#112233",
  };
  backend.change("ana", large);
  await signIn("ana");
  // Only the coins change, so the event leaves the large columns out. A missing column means
  // unchanged, whereas the null for hat_color further down is a value and has to be taken over.
  backend.change("ana", { coins: 900 });
  expect(profile()).toMatchObject({ ...large, coins: 900 });
  expect(saves.loadSave().campaign.stars).toEqual(large.campaign_stars);
  expect(powerups.currentDashBonus()).toBe(1);
  backend.change("ana", { hat_color: null });
  expect(profile()?.hat_color).toBeNull();
});

test("a reading that was overtaken by an event is read again", async () => {
  await signIn("ana");
  // Not awaited, so the event arrives while the reading is under way. Its answer may be older than
  // the event, hence three readings in all: the sign-in's, the overtaken one and its repetition.
  const refreshed = account.refreshProfile();
  backend.change("ana", { coins: 900 });
  await refreshed;
  expect(profile()?.coins).toBe(900);
  expect(backend.paramsOf("select")).toHaveLength(3);
});

test("nothing of one account reaches the next on the device", async () => {
  credits.queuePendingCredit("ana", 10, 0);
  credits.queuePendingCredit("ana", 20, 0);
  // Both answers are held back, so ben signs in while calls made for ana are still open. When they
  // arrive, their level 9 and 9 coins must not show up in ben's profile.
  const answerCredit = hold("credit_my_progress", { level: 9, xp: 9, coins: 9 });
  const answerPush = hold("sync_my_game_progress");
  await signIn("ana");
  win("s1"); // waits behind the push of the sign-in
  const match = account.creditProgress(50, 5);
  await settle();

  await signIn("ben");
  answerCredit();
  answerPush();
  await settle();
  // The match was ana's, so its caller gets null instead of a result that would be taken for
  // ben's.
  expect(await match).toBeNull();
  expect(profile()).toMatchObject({ id: "ben", level: 1, coins: 250 });
  expect(saves.loadSave().campaign.stars).toEqual({});
  win("s2");
  await settle();
  for (const { account, params } of backend.calls.filter(({ name }) => name === "sync_my_game_progress")) {
    // The win of s1 was waiting behind ana's first push when the account changed. It is sent
    // neither as hers nor as ben's.
    expect(params.p_campaign_stars).toEqual(account === "ana" ? {} : expect.not.objectContaining({ s1: 3 }));
  }
  expect(accountsOf("credit_my_progress")).toEqual(["ana", "ana"]);

  await signIn("ana");
  expect(accountsOf("credit_my_progress")).toEqual(["ana", "ana", "ana"]);
  // The queued credit of 20 had not gone out before ben came. It waited for ana and is sent when
  // she returns.
  expect(backend.paramsOf("credit_my_progress").at(-1)).toMatchObject({ p_xp: 20 });
  expect(saves.loadSave().campaign.stars).toEqual({});
});

// The 9000 points go out in parts of 4000, 4000 and 1000. Ben signs in while the first is open;
// the other two stay ana's and wait for her return, and ben is credited with none of them.
test("guest progress belongs to the first who signs in, also when the next one interrupts", async () => {
  credits.addGuestProgress(9000, 0);
  const answer = hold("credit_my_progress", { level: 1, xp: 0, coins: 0 });
  await signIn("ana");
  await signIn("ben");
  answer();
  await settle();
  expect(accountsOf("credit_my_progress")).toEqual(["ana"]);
  await signIn("ana");
  expect(backend.paramsOf("credit_my_progress").map(({ p_xp }) => p_xp)).toEqual([4000, 4000, 1000]);
  expect(accountsOf("credit_my_progress")).toEqual(["ana", "ana", "ana"]);
});

test.each([
  ["the save", "quillmoor.save.v1"],
  ["everything", ""],
])(
  "with a device that refuses %s, the account works and the old save stays its owner's",
  async (_what, key) => {
    await signIn("ana");
    win("s1");
    await settle();
    vi.spyOn(console, "warn").mockReturnValue();
    // Kept before the spy replaces it, so that keys which are not refused are still written. The
    // replacement is a plain function because it needs the storage as its this.
    const setItem = Storage.prototype.setItem;
    const full = vi.spyOn(Storage.prototype, "setItem").mockImplementation(function (
      this: Storage,
      name,
      text,
    ) {
      if (name.startsWith(key)) throw new Error("full");
      setItem.call(this, name, text);
    });
    await signIn("ben");
    expect(profile()?.id).toBe("ben");
    // Ben's save could not be stored, so the one on the device remains ana's. It must not be
    // pushed under ben's account, or he would receive her stars.
    expect(saves.deviceOwner()).toBe("ana");
    expect(saves.loadSave().campaign.stars).toEqual({ s1: 3 });
    expect(accountsOf("sync_my_game_progress")).not.toContain("ben");

    full.mockRestore();
    // With room again, the next reading of the profile makes up for it: the device passes to ben,
    // with his own empty stars.
    await account.refreshProfile();
    expect(saves.deviceOwner()).toBe("ben");
    expect(saves.loadSave().campaign.stars).toEqual({});
  },
);

test("a match is credited, with a notice at the daily limit", async () => {
  const { getToasts } = await import("../toasts");
  await signIn("ana");
  const credited = { level: 2, xp: 30, coins: 400, grantedXp: 200, grantedCoins: 100 };
  // Changes the row as well as answering, so that a later reading agrees with the reply. Of the
  // 500 points asked for, 200 are granted, and that difference brings the notice.
  backend.procedures.credit_my_progress = () => {
    backend.rows.set("ana", { ...backend.rows.get("ana"), level: 2, xp: 30, coins: 400 });
    return credited;
  };
  expect(await account.creditProgress(500, 100)).toEqual(credited);
  expect(profile()).toMatchObject({ level: 2, xp: 30, coins: 400 });
  expect(getToasts().map(({ key }) => key)).toEqual(["xpcap"]);
});

test("a failed credit reaches the caller and is made good with the next row", async () => {
  await signIn("ana");
  backend.procedures.credit_my_progress = () => {
    throw new Error("try later");
  };
  await expect(account.creditProgress(300, 20)).rejects.toThrow("try later");
  backend.procedures.credit_my_progress = () => ({ level: 2, xp: 30, coins: 400 });
  // The caller has seen the error, but the amount was kept. This start reads the row again, which
  // sends the same 300 and 20 once more, and exactly once.
  account.startAccount();
  await settle();
  expect(backend.paramsOf("credit_my_progress")).toMatchObject(Array(2).fill({ p_xp: 300, p_coins: 20 }));
});

// The last case is the counterpart: storing a level whose stars are already in the save changes
// nothing and so sends nothing.
test.each([
  ["the line is back", () => backend.reconnect(), true],
  ["the player signs out", () => account.deliverAll(), true],
  ["the level is stored once more", () => win("s1"), false],
])("stars that did not arrive are sent again when %s", async (_when, happen, again) => {
  await signIn("ana");
  let reached = false;
  backend.procedures.sync_my_game_progress = () => {
    throw new Error("no connection");
  };
  win("s1");
  await settle();
  backend.procedures.sync_my_game_progress = ({ p_campaign_stars }) => {
    reached = JSON.stringify(p_campaign_stars) === '{"s1":3}';
  };
  // Waits for deliverAll's promise; the other cases return nothing to wait for.
  await happen();
  await settle();
  expect(reached).toBe(again);
});

test.each([
  ["the next page", () => account.startAccount()],
  ["the line is back", () => backend.reconnect()],
])("a profile that could not be read is there after %s", async (_when, happen) => {
  backend.failure = new Error("no connection");
  await signIn("ana");
  // A failed reading must still end the loading state, or the page would wait forever.
  expect(account.accountStore.get()).toMatchObject({ profile: null, loading: false });
  backend.failure = null;
  happen();
  await settle();
  expect(profile()?.username).toBe("Ana");
});

// With the row gone, the backend's answer about the user decides. Only "user_not_found" ends the
// session; a rate limit says nothing about the account, so session and profile remain, whether or
// not it was open before.
test.each([
  { fault: "user_not_found", isOpen: true, left: null },
  { fault: "user_not_found", isOpen: false, left: null },
  { fault: "over_request_rate_limit", isOpen: true, left: "ana" },
  { fault: "over_request_rate_limit", isOpen: false, left: "ana" },
])("only a deleted account is signed out when its row is missing: %o", async ({ fault, isOpen, left }) => {
  if (isOpen) await signIn("ana");
  backend.rows.delete("ana");
  backend.userFault = fault;
  backend.signIn("ana");
  window.dispatchEvent(new Event("focus"));
  await settle();
  const { data } = await client.backend().auth.getSession();
  expect([data.session?.user.id ?? null, profile()?.id ?? null]).toEqual([left, left]);
});

test("a slow answer to a write brings nothing back but what was written", async () => {
  await signIn("ana");
  let arrive = () => {};
  backend.beforeAnswer = () => new Promise<void>((resolve) => (arrive = resolve));
  const written = account.updateProfile({ equipped_hat: "crown" });
  // The arrow function sets arrive only when the answer is due. Without this wait, arrive could
  // still be the empty function and the write would hang.
  await settle();
  // Happens between the write and its answer, so the answer must not put back the older coins or
  // upgrades.
  backend.change("ana", { coins: 900, powerup_levels: { SHIELD: 4 } });
  arrive();
  await written;
  expect(profile()).toMatchObject({ equipped_hat: "crown", coins: 900 });
  expect(powerups.currentUpgradeBonus("SHIELD")).toBe(2);
});

test("the player's own columns are written, also when the line is lost for a moment, and a refusal is told", async () => {
  await signIn("ana");
  // Only now, as the signIn helper needs real time. The line is down for the first second, and the
  // retries have the next five to get through.
  vi.useFakeTimers();
  backend.failure = new Error("no connection");
  const written = account.updateProfile({ username: "Nova" });
  await vi.advanceTimersByTimeAsync(1000);
  backend.failure = null;
  await vi.advanceTimersByTimeAsync(5000);
  await written;
  vi.useRealTimers();
  expect(profile()?.username).toBe("Nova");
  // Imported after the reset, so it is the same class the account code knows. A plain Error counts
  // as a lost line and is tried again; a Refusal goes to the caller, and the name stays as it was.
  const { Refusal } = await import("../../core/rpc");
  backend.failure = new Refusal("Name taken");
  await expect(account.updateProfile({ username: "Ben" })).rejects.toThrow("Name taken");
  expect(profile()?.username).toBe("Nova");
});
