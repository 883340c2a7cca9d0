// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";
import { isServerId } from "../../core/ids";
import { type BackendStandIn, useBackendStandIn } from "./backendStandIn";
import {
  addGuestProgress,
  creditProgressFor,
  flushPendingCredits,
  queuePendingCredit,
  spendGuestCoins,
} from "./credits";

/**
 * Both keys repeat the private ones of credits.ts, because the tests read and plant the stored
 * text directly. A key that changes there has to change here too.
 */
const PENDING_KEY = "quillmoor.pendingCredit.v1";
const GUEST_KEY = "quillmoor.guestProgress.v1";
const DAY_MS = 24 * 60 * 60 * 1000;

let backend: BackendStandIn;

const pending = () => JSON.parse(localStorage.getItem(PENDING_KEY) ?? "[]");
const asked = () => backend.paramsOf("credit_my_progress").map(({ p_xp, p_coins }) => [p_xp, p_coins]);
const sentIds = () => backend.paramsOf("credit_my_progress").map(({ p_request_id }) => p_request_id);

/** Grants up to these amounts a call. */
function grant(maxXp = Infinity, maxCoins = Infinity): void {
  backend.procedures.credit_my_progress = ({ p_xp, p_coins }) => ({
    level: 3,
    xp: 40,
    coins: 700,
    grantedXp: Math.min(maxXp, Number(p_xp)),
    grantedCoins: Math.min(maxCoins, Number(p_coins)),
  });
}

function refuse(): void {
  backend.procedures.credit_my_progress = () => {
    throw new Error("try later");
  };
}

beforeEach(() => {
  localStorage.clear();
  backend = useBackendStandIn();
  backend.signIn("ana");
  grant();
});

// Rounding comes first, so 0.2 XP becomes 0 and ends with null before anything is queued or sent.
// The credit for "ben" fails at the check of the signed-in account, ahead of the call. That leaves
// the charge of -50.4, rounded to -50, as the one request.
test("a credit sends whole numbers, charges too, and only for the signed-in account", async () => {
  expect(await creditProgressFor("ana", 0.2, 0)).toBeNull();
  expect(await creditProgressFor("ana", 0, -50.4)).toMatchObject({ coins: 700, grantedCoins: -50 });
  await expect(creditProgressFor("ben", 5, 5)).rejects.toThrow("Sign in");
  expect(asked()).toEqual([[0, -50]]);
});

test("a credit waits on the device until its answer, and a flush leaves it alone meanwhile", async () => {
  let answer = (_reply: object) => {};
  backend.procedures.credit_my_progress = () => new Promise((resolve) => (answer = resolve));
  const credited = creditProgressFor("ana", 30, 5);
  expect(pending()).toMatchObject([{ uid: "ana", xp: 30, coins: 5 }]);
  await vi.waitFor(() => expect(sentIds()).toEqual([pending()[0].id]));
  // The id is among those that this tab is sending, so the flush passes over the entry. Otherwise
  // it would go out a second time.
  expect(await flushPendingCredits("ana", true)).toBeNull();
  answer({ level: 1, xp: 30, coins: 5 });
  await credited;
  expect([asked(), pending()]).toEqual([[[30, 5]], []]);
});

// The second case has no id in storage, so one is derived from the XP, the coins and the time of
// queueing. Counting the attempt writes the entry back with that id, and the next flush finds it
// there.
test.each([
  ["a match", () => creditProgressFor("ana", 30, 5).catch(() => {})],
  [
    "an entry stored without one",
    () => {
      localStorage.setItem(
        PENDING_KEY,
        JSON.stringify([{ uid: "ana", xp: 30, coins: 5, at: Date.now(), tries: 0 }]),
      );
      return flushPendingCredits("ana", false);
    },
  ],
])("after a lost answer the same id is sent again for %s", async (_what, send) => {
  refuse();
  await send();
  grant();
  expect(await flushPendingCredits("ana", false)).toEqual({ xp: 30, coins: 5 });
  const [first, again] = sentIds();
  expect([isServerId(first), again, pending()]).toEqual([true, first, []]);
});

// A chunk holds at most 4000 XP and 3000 coins, so 9000 XP and 4000 coins become 4000/3000,
// 4000/1000 and 1000/0. When the first is granted all its coins but no XP, the last has nothing
// more to bring and is dropped, while the second still goes out for its 1000 coins. Of the damaged
// amounts, text counts as 0 and 2.6 is rounded to 3.
test.each([
  [
    "in chunks",
    [9000, 1000],
    [],
    [
      [4000, 1000],
      [4000, 0],
      [1000, 0],
    ],
  ],
  ["until the daily limit", [9000, 1000], [1500], [[4000, 1000]]],
  ["until no more coins are granted", [0, 9000], [0, 0], [[0, 3000]]],
  [
    "in coins while only the XP of the day are reached",
    [9000, 4000],
    [0],
    [
      [4000, 3000],
      [4000, 1000],
    ],
  ],
  ["with damaged amounts", ["1e9", 2.6], [], [[0, 3]]],
])("guest progress is credited %s", async (_case, [xp, coins], limits, calls) => {
  localStorage.setItem(GUEST_KEY, JSON.stringify({ xp, coins }));
  grant(...limits);
  await flushPendingCredits("ana", true);
  expect(asked()).toEqual(calls);
  expect(localStorage.getItem(GUEST_KEY)).toBeNull();
  expect(pending()).toEqual([]);
});

test("guest progress moves to the pending list in one step, and what fails waits there", async () => {
  addGuestProgress(9000, 3500);
  let stored: unknown;
  backend.procedures.credit_my_progress = () => {
    // `??=` keeps what the first call saw: by then the guest's record is gone and all three parts
    // are in the list.
    stored ??= [localStorage.getItem(GUEST_KEY), pending()];
    throw new Error("try later");
  };
  expect(await flushPendingCredits("ana", true)).toBeNull();
  const ids = sentIds();
  const credits = [
    { id: ids[0], uid: "ana", xp: 4000, coins: 3000 },
    { id: ids[1], uid: "ana", xp: 4000, coins: 500 },
    { id: ids[2], uid: "ana", xp: 1000, coins: 0 },
  ];
  expect([ids.every(isServerId), new Set(ids).size]).toEqual([true, 3]);
  expect(stored).toMatchObject([null, credits]);
  expect(pending()).toMatchObject(credits.map((credit) => ({ ...credit, tries: 1 })));
});

// 5000 coins less 4120 leave 880, and spending 1000 more brings the record to -120. A record below
// 0 is not divided: all 9000 XP go with the debt, and `p_in_full: false` lets the server take what
// there is in place of refusing. Put back at 880, the same record is divided as usual.
test("a guest's spending lowers the coins, and beyond the earnings it comes with all XP in one piece", async () => {
  addGuestProgress(9000, 5000);
  spendGuestCoins(4120);
  const thrifty = localStorage.getItem(GUEST_KEY);
  spendGuestCoins(1000);
  await flushPendingCredits("ana", true);
  localStorage.setItem(GUEST_KEY, thrifty!);
  await flushPendingCredits("ana", true);
  expect(backend.paramsOf("credit_my_progress")).toMatchObject([
    { p_xp: 9000, p_coins: -120, p_in_full: false },
    { p_xp: 4000, p_coins: 880 },
    { p_xp: 4000, p_coins: 0 },
    { p_xp: 1000, p_coins: 0 },
  ]);
});

// `queuePendingCredit` keeps no charge: the -100 becomes 0 beside its 300 XP, and the lone -50
// leaves no entry. Six flushes send, the seventh finds six tries and removes the entry, and the
// eighth has nothing to do.
test("a pending credit is tried six times within seven days", async () => {
  vi.useFakeTimers({ toFake: ["Date"] });
  queuePendingCredit("ana", 300, -100);
  queuePendingCredit("ana", 0, -50);
  queuePendingCredit("ben", 7, 7);
  refuse();
  for (let i = 0; i < 8; i++) await flushPendingCredits("ana", false);
  expect(asked()).toEqual(Array(6).fill([300, 0]));
  expect(pending()).toMatchObject([{ uid: "ben", tries: 0 }]);

  backend.signIn("ben");
  // One millisecond past the limit, as an entry of exactly seven days would still be sent.
  vi.setSystemTime(Date.now() + 7 * DAY_MS + 1);
  expect(await flushPendingCredits("ben", false)).toBeNull();
  expect(pending()).toEqual([]);
  vi.useRealTimers();
});

// The second call finds a flush of the same account running and gets its promise, so both report
// 10 + 20 + 100. The loop walks the list as it stood when the flush began, but each change reads
// the list anew before writing, which is why the 30 queued meanwhile survive.
test("what is queued and earned during a flush is kept", async () => {
  queuePendingCredit("ana", 10, 0);
  queuePendingCredit("ana", 20, 0);
  addGuestProgress(100, 0);
  backend.procedures.credit_my_progress = ({ p_xp }) => {
    if (p_xp === 100) addGuestProgress(5, 0);
    if (p_xp === 10) queuePendingCredit("ana", 30, 0);
    return { level: 1, xp: 0, coins: 0 };
  };
  const flushes = [flushPendingCredits("ana", true), flushPendingCredits("ana", true)];
  expect(await Promise.all(flushes)).toEqual([
    { xp: 130, coins: 0 },
    { xp: 130, coins: 0 },
  ]);
  expect(pending()).toMatchObject([{ xp: 30 }]);
  expect(JSON.parse(localStorage.getItem(GUEST_KEY)!)).toMatchObject({ xp: 5, coins: 0 });
});

test.each([
  ["this build", () => addGuestProgress(9000, 5)],
  ["an older one", () => localStorage.setItem(GUEST_KEY, JSON.stringify({ xp: 9000, coins: 5 }))],
])("two tabs send a guest's progress of %s under the same ids, and once it is new", async (_build, earn) => {
  earn();
  queuePendingCredit("ana", 10, 5);
  const seen = Object.entries(localStorage);
  await flushPendingCredits("ana", true);
  const first = sentIds();
  // What one tab stores, the others read only a moment later.
  for (const [key, text] of seen) localStorage.setItem(key, text);
  await flushPendingCredits("ana", true);
  expect(sentIds()).toEqual([...first, ...first]);
  // The same amounts as at first, yet three new ids: with no record stored, a fresh id is drawn in
  // place of one derived from the amounts.
  addGuestProgress(9000, 5);
  await flushPendingCredits("ana", true);
  expect(new Set(sentIds()).size).toBe(first.length + 3);
});

// Only the granted amounts have a default. Level, XP and coins must be finite numbers, and that
// check runs before the entry is removed, so the credit stays pending.
test.each([null, {}, "<html>", { level: 2, xp: null, coins: 5 }])(
  "an answer that is no credit fails: %j",
  async (reply) => {
    backend.procedures.credit_my_progress = () => reply;
    await expect(creditProgressFor("ana", 5, 5)).rejects.toThrow("no credit");
  },
);

// An attempt must be counted on the device before its call. Here that write fails, so nothing is
// sent; without this order three flushes would send the 10 XP three times.
test("a device that refuses to forget credits nothing twice", async () => {
  queuePendingCredit("ana", 10, 0);
  addGuestProgress(100, 0);
  const refused = () => {
    throw new Error("read only");
  };
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(refused);
  vi.spyOn(Storage.prototype, "removeItem").mockImplementation(refused);
  for (let i = 0; i < 3; i++) await flushPendingCredits("ana", true);
  expect(asked()).toEqual([]);
});

// The 51st entry pushes out the oldest, the one of 1 XP.
test("the list keeps the newest fifty", () => {
  for (let xp = 1; xp <= 51; xp++) queuePendingCredit("ana", xp, 0);
  expect(pending()).toHaveLength(50);
  expect(pending()[0].xp).toBe(2);
});
