/*
 * Runs `Referee` together with the real rules on matches made by hand, and checks when a round
 * ends and who wins it. `judging` builds one client: a session that says what it has seen, a list
 * of reports that the server already holds, and a clock in seconds. `until` moves that clock and
 * the faked timers forward together, because answers and request pauses depend on the timers while
 * the rules go by the seconds. Where a page draws nothing, the tests call `judgeUnseen` or let the
 * timers run without a frame.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { RoundResult } from "../../../online/rooms/results";
import type { GameMode } from "../../../online/rooms/teams";
import { Referee } from "./referee";
import type { RoundFacts } from "./rules";
import { type TestPlayer, testRound, testRules } from "./testRound";

beforeEach(() => void vi.useFakeTimers());

const player = (uid: string, more: Partial<TestPlayer> = {}): TestPlayer => ({ uid, cells: 9, ...more });
/**
 * With this field the client's own result names "a". A test that ends with "b" therefore shows
 * that another client's report was taken instead.
 */
const SURVIVOR = [player("a"), player("b", { alive: false })];
const blue = { team: "blue" };

/** By default a client that has seen everything. */
function witness(more: object = {}) {
  // These defaults keep the referee silent while the round is open. Now minus a `backFor` of
  // Infinity is -Infinity, and so is `overHeardAt`; neither is greater than the initial
  // `answeredAt` of -Infinity, so no request goes out before the rules call the round decided.
  return {
    attendance: { isAway: false, backFor: Infinity },
    missing: new Map<string, number>(),
    ...{ hasWatched: true, hasSeenAll: true, inDoubt: false, everybodySeen: true, overHeardAt: -Infinity },
    tellOver: vi.fn(),
    ...more,
  };
}

/**
 * `told` holds the reports of other clients in the order of their arrival, each a list of ids with
 * the winner first. `more` reaches both the rules and the referee.
 */
function judging(
  players: TestPlayer[],
  session: object = {},
  told: string[][] = [],
  mode: GameMode = "deathmatch",
  more: Partial<RoundFacts> = {},
) {
  const match = testRound(players);
  const clock = { seconds: 0 };
  const places = testRules(match, mode).ownResult()!;
  // Ids must belong to `players`: for another one `find` gives undefined, which the `!` hides.
  const results = told.map((ids) => ids.map((id) => places.find((place) => place.id === id)!));
  // The own result is put behind the prepared ones, as if this client had reported last. With null
  // there is nothing to add.
  const tell = vi.fn(async (seen: RoundResult | null) => (seen ? [...results, seen] : results));
  const facts = { session: witness(session) as never, clock: () => clock.seconds, ...more };
  const rules = testRules(match, mode, facts);
  const referee = new Referee({ ...facts, match, rules, remember() {}, tell });
  /** Judges ten frames a second until this second. Returns the winner once the round is over. */
  async function until(seconds: number): Promise<string | null | undefined> {
    // It goes on from where the clock stands, so a test can call it again or set `clock.seconds`
    // in between to leave time out.
    for (; clock.seconds < seconds; clock.seconds += 0.1) {
      // Time passes before the judging, so that an answer to the request of an earlier frame has
      // arrived. Without the await the promise inside `ask` could not resolve.
      await vi.advanceTimersByTimeAsync(100);
      rules.tick();
      // Null stands for a round that is over without a result, undefined below for one that is
      // still open. The tests tell the two apart.
      if (referee.judge(clock.seconds)) return referee.result?.[0].id ?? null;
    }
    return undefined;
  }
  return { match, tell, until, referee, clock };
}

test.each<[string, TestPlayer[], object, number, boolean]>([
  ["two are alive", [player("a"), player("b")], {}, 60, false],
  ["one is left", SURVIVOR, {}, 3.1, true],
  ["nobody is left", [player("a", { alive: false })], {}, 60, true],
  ["one is left in the first three seconds", SURVIVOR, {}, 3, false],
  ["one is left, and somebody's line has broken", SURVIVOR, { inDoubt: true }, 60, false],
  ["one is alone while the others load", [player("a")], { everybodySeen: false }, 11.9, false],
  ["one is alone and the others never came", [player("a")], { everybodySeen: false }, 12, true],
  ["one team is left", [player("a", blue), player("b", blue), player("c", { alive: false })], {}, 60, true],
  ["two teams are left", [player("a", blue), player("b", blue), player("c", { team: "red" })], {}, 60, false],
])("a battle in which %s", (_name, players, session, seconds, decided) => {
  const { match, referee } = judging(players, session);
  // One call is enough: `judge` sets `match.over` from the rules at once, while the result has to
  // wait for the late news and the server. The rows mark the limits: 3 seconds are too early and
  // 3.1 are not, and 12 seconds are enough to wait for players who have not come, but 11.9 are
  // not.
  referee.judge(seconds);
  expect(match.over).toBe(decided);
});

test("a battle that looked decided before a reload goes on while two are alive", async () => {
  const fighting = [player("a"), player("b")];
  const known = testRules(testRound(fighting), "deathmatch").ownResult()!;
  // An infinite `overHeardAt` stays ahead of any answer, so the referee asks again and again. With
  // no report, the result kept from before the reload must not end the round.
  const { until, clock } = judging(fighting, { overHeardAt: Infinity }, [], "deathmatch", { known });
  clock.seconds = 311;
  expect(await until(320)).toBeUndefined();
});

test("who has seen everything keeps the winner, whatever another told before; who has not takes the first word", async () => {
  // Nine seconds leave room even for an unsure client: decided just after 3, it waits 3 more and
  // then needs a frame for the answer.
  const thief = [["b", "a"]];
  expect(await judging(SURVIVOR, {}, thief).until(9)).toBe("a");
  const three = [player("a"), player("b", { alive: false }), player("c", { alive: false, departed: true })];
  const unsure = { hasSeenAll: false };
  expect(await judging(SURVIVOR, unsure, thief).until(9)).toBe("a");
  expect(await judging(SURVIVOR, { ...unsure, hasWatched: false }, thief).until(9)).toBe("b");
  expect(await judging(three, unsure, [["c", "a", "b"]]).until(9)).toBe("c");
});

test("where nobody has survived, the first word counts, and others may speak first", async () => {
  const players = [player("a", { alive: false }), player("b", { alive: false })];
  const missing = new Map([["c", 1]]);
  const { until, tell } = judging(players, { hasSeenAll: false, missing }, [["b", "a"]]);
  // The round is decided just after 3 seconds. A wait of `LAST_NEWS` would have led to a request
  // soon after 4; that there is none by 6 shows the longer `LATE_NEWS`.
  await until(6);
  expect(tell).not.toHaveBeenCalled();
  expect(await until(9)).toBe("b");
});

test("a round that went on alone is over for whoever comes back, and no other word ends one that is seen", async () => {
  const fighting = [player("a"), player("b")];
  // `backFor` stays at 500 ms here, so half a second after each answer the return looks newer than
  // it, and the referee asks again, held back by `ASK_PAUSE_MS`.
  const back = { hasSeenAll: false, hasWatched: false, attendance: { isAway: false, backFor: 500 } };
  expect(await judging(fighting, back, [["b", "a"]]).until(2)).toBe("b");
  expect(await judging(fighting, back).until(9)).toBeUndefined();
  expect(await judging(fighting, { overHeardAt: Infinity }, [["b", "a"]]).until(9)).toBeUndefined();
});

test("a page that draws nothing is told of the end by the others, and finds none itself", async () => {
  const { referee, tell } = judging(SURVIVOR, { hasSeenAll: false });
  for (let i = 0; i < 60; i++) {
    expect(referee.judgeUnseen()).toBe(false);
    await vi.advanceTimersByTimeAsync(1000);
  }
  // A set of just null shows two things: requests did go out, and none of them carried a result,
  // although the field has a single survivor.
  expect(new Set(tell.mock.calls.flat())).toEqual(new Set([null]));
  const told = judging(SURVIVOR, { hasSeenAll: false, overHeardAt: 1 }, [["a", "b"]]);
  told.referee.judgeUnseen();
  // Advancing by nothing still lets the pending promises resolve. The first call only sends the
  // request; the second one sees its answer.
  await vi.advanceTimersByTimeAsync(0);
  expect([told.referee.judgeUnseen(), told.referee.result?.[0].id]).toEqual([true, "a"]);
});

/** A box rush whose client has missed something. */
function rush(attendance: object, told: string[][] = [], alone = false) {
  return judging(SURVIVOR, { hasWatched: false, hasSeenAll: false, attendance }, told, "box_rush", { alone });
}

test("a box rush lasts its time, and whoever saw its end tells the others", async () => {
  // Back for 20 seconds, this client was there at 300 and has a result of its own. The 4 seconds
  // after that cover the wait of at most 3.
  const seen = rush({ isAway: false, backFor: 20_000 });
  expect([await seen.until(300), seen.match.over]).toEqual([undefined, false]);
  expect(await seen.until(304)).toBe("a");
  expect(await rush({ isAway: false, backFor: 0 }, [["b", "a"]]).until(304)).toBe("b");
});

test("where nobody saw the end of a box rush, a page that was visible then tells what it had", async () => {
  const cutOff = rush({ isAway: true, backFor: 0 });
  cutOff.match.entities[0].boxes = 3;
  await cutOff.until(301);
  // As after six seconds without a line.
  cutOff.match.entities[1].departed = true;
  expect(await cutOff.until(309)).toBeUndefined();
  expect(cutOff.tell).toHaveBeenLastCalledWith(null);
  // The last view counts only after others have had time to report: the round is still open at 309
  // and over by 313.
  expect(await cutOff.until(313)).toBe("a");
  // In a box rush `percent` carries the number of boxes. Both players are still listed, though "b"
  // departed after the end.
  expect(cutOff.referee.result?.map(({ percent }) => percent)).toEqual([3, 0]);
});

test("an end that a wrong clock showed for a moment is forgotten", async () => {
  const { match, until, clock, referee } = rush({ isAway: true, backFor: 0 });
  await until(100);
  clock.seconds = 3700;
  // The jump lasts a few frames, less than the shortest wait, so nothing is settled. Back at 290
  // the rules call the round open again, and `judge` resets `decidedAt` and `seen`.
  await until(3700.2);
  clock.seconds = 290;
  // The boxes come after the jump, so a result of 3 can't stem from what the page held at 3700.
  match.entities[0].boxes = 3;
  expect(await until(313)).toBe("a");
  expect(referee.result?.[0].percent).toBe(3);
});

test.each([
  ["was hidden as the time ran out", 0, 290],
  ["came three seconds before", 297, 300],
])("no page tells of a box rush that %s", async (_name, from, to) => {
  const attendance = { isAway: false, backFor: 0 };
  const { until, clock, tell } = rush(attendance);
  clock.seconds = from;
  await until(to);
  // The timers run without a frame, as on a page that draws nothing: 15 seconds from 290, or 5
  // from 300.
  await vi.advanceTimersByTimeAsync(1000 * (305 - to));
  clock.seconds = 305;
  expect(await until(314)).toBeUndefined();
  // The session holds this same object, so the change reaches the referee. Back for 16 seconds at
  // 330 means a return at 314, well after the end.
  attendance.backFor = 16_000;
  clock.seconds = 330;
  expect(await until(332)).toBeNull();
  expect(new Set(tell.mock.calls.flat())).toEqual(new Set([null]));
});

test.each([
  ["was cut off as the time ran out has a result", 0, "a"],
  ["looked away for a moment has one, too", 9, "a"],
  ["was hidden for long learns that there is none", 25, null],
])("without other people whoever %s, and waits for nobody", async (_name, hiddenFor, winner) => {
  const { until, clock } = rush({ isAway: false, backFor: 0 }, [], true);
  await until(300 - hiddenFor);
  await vi.advanceTimersByTimeAsync(1000 * hiddenFor);
  clock.seconds = 300;
  // Nobody else can report here, so 5 seconds are enough, where the client among other people
  // above was still waiting at 309.
  expect(await until(305)).toBe(winner);
});
