// @vitest-environment jsdom
import { act } from "react";
import { createRoot, type Root } from "react-dom/client";
import { expect, onTestFinished, test, vi } from "vitest";
import { heroesMode, heroesTierAt } from "./heroes";
import { getHeroesMatchState, type HeroesServerState } from "./heroesCalls";
import { type MatchPhase, releaseHeroesPlace, useHeroesMatch } from "./heroesPhase";

// Vitest moves this call above the imports, so the code under test gets the mocked calls too. Each
// test supplies the server's answers itself.
vi.mock("./heroesCalls");

// The rows cover both ends and the steps between. At -5 the time counts as 0, which leaves the 4
// of the start. At 180 there are 4 + 6 = 10, and 0.62 × 0.85 gives 0.527. At 898 the 31st step is
// a second away, hence 34. At 2000 the count stops at the round's 900 seconds, and the tier at the
// last one.
test.each([
  [-5, 4, "medium", 0.3825],
  [29, 5, "medium", 0.3825],
  [180, 10, "hard", 0.527],
  [898, 34, "insane", 0.85],
  [2000, 35, "insane", 0.85],
])("after %d s the red army is %d strong and %s", (seconds, count, tier, iq) => {
  expect(heroesTierAt(seconds).id).toBe(tier);
  expect(heroesMode(() => seconds).npc.plan()).toMatchObject({ count, iq: expect.closeTo(iq) });
});

const NO_ROUND = {
  ...{ roundKey: null, startedAt: null, endsAt: null, paidRound: null },
  ...{ humans: 0, lateJoinNewRound: false },
};

/**
 * Set anew by each render, so the tests read here what the hook returned last.
 */
let shown: MatchPhase | undefined;
function Screen(): null {
  shown = useHeroesMatch(true, true);
  return null;
}

test("the phase follows the server's clock and its latest answer", async () => {
  vi.useFakeTimers();
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  onTestFinished(() => void vi.useRealTimers());
  const questions: ((state: HeroesServerState) => void)[] = [];
  vi.mocked(getHeroesMatchState).mockImplementation(() => new Promise((answer) => questions.push(answer)));

  // An hour ahead of the page's clock: a phase reckoned from the local time alone would be far
  // off.
  const serverTime = (): number => Date.now() + 3_600_000;
  const end = serverTime() + 8000;
  const iso = (time: number): string => new Date(time).toISOString();
  // Answers the question of that index, so a test can leave questions open or answer them out of
  // order.
  const answer = (question: number, more: Partial<HeroesServerState>) => {
    const times = { startedAt: iso(end - 900_000), endsAt: iso(end), serverNow: iso(serverTime()) };
    return act(async () =>
      questions[question]({ ...NO_ROUND, roundKey: "h1", humans: 2, ...times, ...more }),
    );
  };
  const wait = (seconds: number) => act(() => vi.advanceTimersByTimeAsync(seconds * 1000));

  const root = createRoot(document.createElement("div"));
  act(() => root.render(<Screen />));
  expect(shown).toMatchObject({ phase: "waiting", loaded: false });

  await answer(0, { lateJoinNewRound: true });
  await wait(5);
  await answer(1, {});
  // Five of the eight seconds are gone, so 3 remain and 897 have been played. The second answer
  // said false for `lateJoinNewRound`, but within the same round the earlier true stands.
  expect(shown).toMatchObject({ phase: "playing", remaining: 3, elapsed: 897, lateJoinNewRound: true });
  await wait(7);
  // Twelve seconds in, the round has been over for 4, which leaves 6 of the verdict's 10.
  // `elapsed` stops at 900.
  expect(shown).toMatchObject({ phase: "results", remaining: 6, elapsed: 900 });
  await wait(8);
  expect(shown).toMatchObject({ phase: "results", remaining: 0 });

  // The later question is answered first. The answer to question 3 still tells of "h1" and must
  // not bring the old round back.
  await answer(4, { roundKey: "h2", endsAt: iso(serverTime() + 900_000) });
  await answer(3, {});
  expect(shown).toMatchObject({ roundKey: "h2", phase: "playing", lateJoinNewRound: false });
  act(() => root.unmount());
  expect(vi.getTimerCount()).toBe(0);
});

/** Shows the screen on a clock that the test moves. */
function show(): Root {
  vi.useFakeTimers();
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  const root = createRoot(document.createElement("div"));
  onTestFinished(() => {
    // Must come before the return to real timers, so that the screen clears its timers on the same
    // fake clock that set them.
    act(() => root.unmount());
    vi.useRealTimers();
  });
  act(() => root.render(<Screen />));
  return root;
}

const call = vi.mocked(getHeroesMatchState);
const asked = () => call.mock.calls.map(([{ data }]) => (data.release ? "release" : "poll"));

test("the place is given up after the last poll, no poll follows, and the next stay begins after that", async () => {
  let fail = (_error: Error): void => {};
  // The reset also empties the list of calls, which `asked` reads from its beginning.
  call.mockReset().mockRejectedValue(new Error("offline"));
  call.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)));
  const root = show();

  const released = releaseHeroesPlace();
  let end = (): void => {};
  // This answer goes to the release, although `releaseHeroesPlace` has already been called: it
  // asks the server only once the open poll has ended.
  call.mockReturnValueOnce(new Promise((_, reject) => (end = reject)));
  act(() => root.render(null));
  await vi.advanceTimersByTimeAsync(20_000);
  expect(asked()).toEqual(["poll"]);

  act(() => root.render(<Screen />));
  // The failed poll lets the release go out. The screen is back by now, but its own polls wait
  // until the release has ended too.
  fail(new Error("offline"));
  await vi.advanceTimersByTimeAsync(4000);
  expect(asked()).toEqual(["poll", "release"]);
  end();
  // The release has failed by now, yet this promise must resolve and the polls go on.
  await released;
  expect(asked()).toEqual(["poll", "release", "poll"]);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(asked().slice(3)).toEqual(["poll", "poll"]);
});

test("a server that has never answered is out of reach after three polls, until it does", async () => {
  call.mockReset().mockRejectedValue(new Error("offline"));
  show();
  const wait = (seconds: number) => act(() => vi.advanceTimersByTimeAsync(seconds * 1000));
  // The checks at 9 and 11 seconds enclose the third failed poll.
  await wait(9);
  expect(shown?.silent).toBe(false);
  await wait(2);
  expect(shown?.silent).toBe(true);
  const iso = new Date().toISOString();
  call.mockResolvedValue({ ...NO_ROUND, serverNow: iso });
  await wait(5);
  expect(shown).toMatchObject({ silent: false, loaded: true });
  call.mockRejectedValue(new Error("offline"));
  // Once the server has answered, even a long row of failures doesn't make it count as silent.
  await wait(30);
  expect(shown?.silent).toBe(false);
});
