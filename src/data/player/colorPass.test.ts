// @vitest-environment jsdom
import type { User } from "@supabase/supabase-js";
import { expect, test, vi } from "vitest";
import { accountStore, startAccount } from "./account";
import { useBackendStandIn } from "./backendStandIn";
import { addMyPassMatch, type ColorPassState, passSeasonNumber, unclaimedPassRewards } from "./colorPass";

test("seasons count from October 2026", () => {
  // October 2026 is season 1 and each month adds one, so January 2027, three months on, is 4.
  // Earlier months are held at 1.
  const months = ["2026-05", "2026-10", "2026-11", "2027-01", "2027-10"];
  expect(months.map(passSeasonNumber)).toEqual([1, 1, 2, 4, 13]);
});

test("rewards of reached tiers wait until they are collected", () => {
  const pass = (tier: number, free: number[], gold: number[]) =>
    ({ tier, claimed_free: free, claimed_gold: gold }) as ColorPassState;
  // Each tier has a free and a gold reward: tier 3 offers 6, and with two free and one gold
  // claimed 3 remain. No pass counts as 0.
  expect([pass(0, [], []), pass(3, [], []), pass(3, [1, 2], [3]), null].map(unclaimedPassRewards)).toEqual([
    0, 6, 3, 0,
  ]);
});

test("matches are reported in turn until the server has answered, for the account that played them", async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockReturnValue();
  const backend = useBackendStandIn();
  startAccount();
  backend.signIn("ana");
  const tries: unknown[][] = [];
  let offline = true;
  backend.procedures.add_my_pass_match = ({ p_won, p_request_id }, account) => {
    tries.push([account, p_won, p_request_id]);
    if (offline) throw new Error("Failed to fetch");
  };
  addMyPassMatch(true);
  await vi.advanceTimersByTimeAsync(20_000);
  addMyPassMatch(false);
  offline = false;
  await vi.advanceTimersByTimeAsync(3000);
  const [first] = tries;
  const [won, lost] = tries.slice(-2);
  expect(tries.length).toBeGreaterThan(5);
  // The win keeps its request id through all its tries, and the loss, sent after it, has an id of
  // its own.
  expect(won).toEqual(["ana", true, first[2]]);
  expect(lost).toEqual(["ana", false, expect.not.stringMatching(String(first[2]))]);

  offline = true;
  addMyPassMatch(true);
  await vi.advanceTimersByTimeAsync(1000);
  backend.signIn("ben");
  await vi.advanceTimersByTimeAsync(60_000);
  expect(tries.map(([account]) => account)).not.toContain("ben");
  vi.useRealTimers();
});

test("matches that ended without a line count once there is one, the oldest first, after their tab was closed too", async () => {
  vi.useFakeTimers();
  localStorage.clear();
  const backend = useBackendStandIn();
  backend.signIn("ana");
  accountStore.set({ ...accountStore.get(), user: { id: "ana" } as User });
  // A promise that never settles leaves each request without an answer, not even an error.
  backend.procedures.add_my_pass_match = () => new Promise(() => {});
  for (const won of [true, false]) {
    addMyPassMatch(won);
    await vi.advanceTimersByTimeAsync(3_600_000);
  }
  // Fresh modules forget everything held in memory while `localStorage` stays, as after closing
  // the tab.
  vi.resetModules();
  const next = await import("./colorPass");
  const counted: unknown[] = [];
  const server = (await import("./backendStandIn")).useBackendStandIn();
  server.signIn("ana");
  server.procedures.add_my_pass_match = ({ p_won }) => void counted.push(p_won);
  await next.reportPassMatches("ana");
  // Reporting twice must not count a match twice.
  await next.reportPassMatches("ana");
  expect(counted).toEqual([true, false]);
  vi.useRealTimers();
});
