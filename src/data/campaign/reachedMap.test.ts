// @vitest-environment jsdom
import { expect, test, vi } from "vitest";
import { useBackendStandIn } from "../player/backendStandIn";
import { testNewPage } from "../player/owed";
import { tellReachedMap, tellReachedMaps } from "./reachedMap";

// Three maps are told while every call fails, and then a page that starts afresh has to deliver
// what is left of them.
test("the farthest map of a run without a line reaches the board, also when the server never heard of its start", async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockReturnValue();
  const server = useBackendStandIn();
  server.signIn("ana");
  server.procedures.one_chance_start = server.procedures.one_chance_reach = () => {
    throw new Error("Failed to fetch");
  };
  for (const map of [1, 2, 3]) void tellReachedMap("ana", map).catch(() => {});
  await vi.advanceTimersByTimeAsync(240_000);
  testNewPage();

  // As the server counts: ten seconds a map, from the run's start.
  let [startedAt, best] = [Infinity, 0];
  server.procedures.one_chance_start = () => {
    startedAt = Date.now();
    best = Math.max(best, 1);
  };
  server.procedures.one_chance_reach = ({ p_map }) => {
    // Until a start arrives, startedAt is Infinity and the right side is -Infinity, so map 3 is
    // refused with best at 0, and tell then reports the start and throws. After that 3 <= 1 + t /
    // 10 holds from 20 seconds on, well within the minute that is waited.
    const newBest = Number(p_map) <= 1 + (Date.now() - startedAt) / 10_000;
    if (newBest) best = Number(p_map);
    return { newBest, best };
  };
  server.calls.length = 0;
  void tellReachedMaps("ana");
  await vi.advanceTimersByTimeAsync(60_000);
  expect(best).toBe(3);
  expect(new Set(server.paramsOf("one_chance_reach").map(({ p_map }) => p_map))).toEqual(new Set([3]));
  // With map 3 recorded nothing is owed, so a second round may not add a call.
  const asked = server.calls.length;
  await tellReachedMaps("ana");
  expect(server.calls).toHaveLength(asked);
  vi.useRealTimers();
});
