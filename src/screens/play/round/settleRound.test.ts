// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Refusal } from "../../../core/rpc";
import { type BackendStandIn, useBackendStandIn } from "../../../data/player/backendStandIn";
import { roundOutcome } from "./outcome";
import { settleRound } from "./settleRound";
import { testRound } from "./testRound";

vi.mock("../../../shell/audio/effects");

const ADDRESS = { roomId: "room", matchId: "match", round: 1, world: "summer", seed: 1, host: false };

let server: BackendStandIn;
beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockImplementation(() => {});
  server = useBackendStandIn();
});
afterEach(() => void vi.useRealTimers());

const hiccup = () => new Error("canceling statement due to statement timeout");

test.each([
  ["pays after a hiccup", [hiccup(), hiccup()], { xp: 200, coins: 100 }],
  ["refuses the player for good", [new Refusal("You did not play this round.")], { xp: 0, coins: 0 }],
  ["never answers", Array.from({ length: 999 }, hiccup), { xp: 0, coins: 0, failed: true }],
])("the card shows what a round has brought when the server %s", async (_what, errors, granted) => {
  server.procedures.online_settle_round = () => {
    const error = errors.shift();
    if (error) throw error;
    return { xp: 200, coins: 100 };
  };
  const match = testRound([{ uid: "u:ana", cells: 20 }]);
  const show = vi.fn();
  void settleRound(match, ADDRESS, roundOutcome(match, "deathmatch", null), show);
  await vi.advanceTimersByTimeAsync(600_000);
  expect(show.mock.calls).toEqual([[null], [granted]]);
});
