// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { DAY_MS } from "../../core/clock";
import { Refusal } from "../../core/rpc";
import { type BackendStandIn, useBackendStandIn } from "./backendStandIn";
import {
  isAnythingOwed,
  keepOwed,
  OWED_KEYS,
  type Owed,
  type OwedList,
  openEntries,
  readOwed,
  sendOwed,
  testNewPage,
} from "./owed";

const LIST: OwedList<Owed> = { key: OWED_KEYS.lives, read: readOwed };

let server: BackendStandIn;
const call = vi.fn(async () => "paid");

beforeEach(() => {
  localStorage.clear();
  // Time moves only where a test moves it, which makes waits between tries and the age of entries
  // exact.
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockReturnValue();
  call.mockReset().mockResolvedValue("paid");
  server = useBackendStandIn();
  server.signIn("ana");
});
afterEach(() => void vi.useRealTimers());

const entry = (id: string, userId = "ana"): Owed => ({ id, userId, at: Date.now() });
const idsOf = (userId: string): string[] => openEntries(LIST, userId).map(({ id }) => id);
const send = (id: string): Promise<string> => sendOwed(LIST, entry(id), call);

// `answer` is not awaited until the end, as the waiting inside depends on the fake clock. A
// sign-in as "ben" does not release an entry of "ana"; within three seconds of her own return the
// same promise settles.
test("a device that wakes without its sign-in sends nothing unsigned, and forgets nothing", async () => {
  server.signOut();
  const answer = send("life");
  await vi.advanceTimersByTimeAsync(27_000);
  expect(call).not.toHaveBeenCalled();
  testNewPage();
  expect(idsOf("ana")).toEqual(["life"]);
  server.signIn("ben");
  await vi.advanceTimersByTimeAsync(6000);
  expect(call).not.toHaveBeenCalled();
  server.signIn("ana");
  await vi.advanceTimersByTimeAsync(3000);
  expect(await answer).toBe("paid");
  expect(isAnythingOwed("ana")).toBe(false);
});

test("an entry stands on the device before its first call, and what is on its way is left out", async () => {
  call.mockReturnValue(new Promise(() => {}));
  void send("life");
  // Owed and open are not the same: an entry on its way still counts as owed, but `openEntries`
  // leaves it out until a new page begins.
  expect([isAnythingOwed("ana"), isAnythingOwed("ben"), idsOf("ana")]).toEqual([true, false, []]);
  testNewPage();
  expect(idsOf("ana")).toEqual(["life"]);
});

// What is on its way is told apart by list and id together. By id alone, sending the life would
// hide the land.
test("a won land and its life, which share an id, don't wait for each other", () => {
  const lands = { ...LIST, key: OWED_KEYS.lands };
  call.mockReturnValue(new Promise(() => {}));
  keepOwed(lands, entry("life"));
  void send("life");
  expect([idsOf("ana"), openEntries(lands, "ana").length]).toEqual([[], 1]);
});

// After a refusal the entry is hidden from this page and not deleted, so a new page lists it
// again.
test("a refusal ends the tries of its page only", async () => {
  call.mockRejectedValue(new Refusal("You did not play this round."));
  await expect(send("life")).rejects.toThrow(Refusal);
  expect([idsOf("ana"), call.mock.calls.length]).toEqual([[], 1]);
  testNewPage();
  expect(idsOf("ana")).toEqual(["life"]);
});

// The limit of 100 holds for each account: of the 150 entries of "ben" those from 50 to 149
// remain, and the older one of "ana" is untouched. It is still listed at 6.9 days and no longer at
// 7.1.
test("no account's entries push out another's, and each stays for a week", async () => {
  keepOwed(LIST, entry("anas"));
  for (let n = 0; n < 150; n++) keepOwed(LIST, entry(`bens ${n}`, "ben"));
  expect(idsOf("ana")).toEqual(["anas"]);
  expect([idsOf("ben").length, idsOf("ben").at(-1)]).toEqual([100, "bens 149"]);
  vi.setSystemTime(Date.now() + 6.9 * DAY_MS);
  expect(idsOf("ana")).toEqual(["anas"]);
  vi.setSystemTime(Date.now() + 0.2 * DAY_MS);
  expect(idsOf("ana")).toEqual([]);
});

// Storing comes before the call, but a failure to store must not stop it: the player would lose
// what a single call could have brought.
test("where the device refuses storage the call goes out all the same", async () => {
  const refusal = vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new Error("QuotaExceededError");
  });
  expect(await send("life")).toBe("paid");
  refusal.mockRestore();
});
