// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";
import { isServerId } from "../../core/ids";
import { type BackendStandIn, useBackendStandIn } from "./backendStandIn";
import { addGuestProgress, creditProgressFor, flushPendingCredits, queuePendingCredit } from "./credits";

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
  expect(await flushPendingCredits("ana", true)).toBeNull();
  answer({ level: 1, xp: 30, coins: 5 });
  await credited;
  expect([asked(), pending()]).toEqual([[[30, 5]], []]);
});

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
  ["with damaged amounts", ["1e9", 2.6], [], [[0, 3]]],
])("guest progress is credited %s", async (_case, [xp, coins], limits, calls) => {
  localStorage.setItem(GUEST_KEY, JSON.stringify({ xp, coins }));
  grant(...limits);
  await flushPendingCredits("ana", true);
  expect(asked()).toEqual(calls);
  expect(localStorage.getItem(GUEST_KEY)).toBeNull();
  expect(pending()).toEqual([]);
});

test("guest progress moves to the pending list chunk by chunk, and what fails waits there", async () => {
  addGuestProgress(9000, 3500);
  let stored: unknown;
  backend.procedures.credit_my_progress = () => {
    stored ??= [JSON.parse(localStorage.getItem(GUEST_KEY)!), pending()];
    throw new Error("try later");
  };
  expect(await flushPendingCredits("ana", true)).toBeNull();
  const [first, again] = sentIds();
  expect(stored).toMatchObject([{ xp: 5000, coins: 500 }, [{ id: first, xp: 4000, coins: 3000 }]]);
  expect([again, new Set(sentIds()).size]).toEqual([first, 3]);
  expect(localStorage.getItem(GUEST_KEY)).toBeNull();
  // The flush itself went on to try each of them once.
  expect(pending()).toMatchObject([
    { uid: "ana", xp: 4000, coins: 3000, tries: 1 },
    { uid: "ana", xp: 4000, coins: 500, tries: 1 },
    { uid: "ana", xp: 1000, coins: 0, tries: 1 },
  ]);
});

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
  vi.setSystemTime(Date.now() + 7 * DAY_MS + 1);
  expect(await flushPendingCredits("ben", false)).toBeNull();
  expect(pending()).toEqual([]);
  vi.useRealTimers();
});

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
  expect(JSON.parse(localStorage.getItem(GUEST_KEY)!)).toEqual({ xp: 5, coins: 0 });
});

test("what another tab credits meanwhile is not credited again", async () => {
  queuePendingCredit("ana", 10, 5);
  addGuestProgress(100, 0);
  const request = vi.fn((_name: string, work: () => Promise<unknown>) => {
    localStorage.clear(); // by the tab that had the lock
    return work();
  });
  Object.defineProperty(navigator, "locks", { configurable: true, value: { request } });
  expect(await flushPendingCredits("ana", true)).toBeNull();
  expect([request.mock.calls.length, asked()]).toEqual([1, []]);
  Reflect.deleteProperty(navigator, "locks");
});

test.each([null, {}, "<html>", { level: 2, xp: null, coins: 5 }])(
  "an answer that is no credit fails: %j",
  async (reply) => {
    backend.procedures.credit_my_progress = () => reply;
    await expect(creditProgressFor("ana", 5, 5)).rejects.toThrow("no credit");
  },
);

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

test("the list keeps the newest fifty", () => {
  for (let xp = 1; xp <= 51; xp++) queuePendingCredit("ana", xp, 0);
  expect(pending()).toHaveLength(50);
  expect(pending()[0].xp).toBe(2);
});
