// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { type BackendStandIn, useBackendStandIn } from "../../../data/player/backendStandIn";
import { loadSave } from "../../../data/player/save";
import type { ProfileRow } from "../../../data/types";
import type { MatchPhase } from "../../../online/worlds/heroesPhase";
import { eliminateEntity } from "../../../sim/eliminate";
import { setOwner } from "../../../sim/territory";
import { HeroesVisit } from "./visit";

// Only `creditProgress` is replaced. The factory is lifted above the declaration of `credited`,
// which works because the array is touched only when a credit is made.
vi.mock("../../../data/player/account", async (original) => ({
  ...(await original<object>()),
  creditProgress: async (_xp: number, coins: number) => void credited.push(coins),
}));

/**
 * The coins of each credit, in order. It is emptied through its length and never replaced, as the
 * mock holds on to this one array.
 */
const credited: number[] = [];

/**
 * A raw answer of the server. The verdict that the page shows takes its `coins` and `xp` from
 * `roundCoins` and `roundXp`.
 */
const VERDICT = {
  winner: "red",
  bluePercent: 20,
  redPercent: 50,
  roundCoins: 0,
  roundXp: 100,
  gold: false,
  best: null,
};
const VICTORY = { ...VERDICT, winner: "blue", roundCoins: 500, roundXp: 300 };

let server: BackendStandIn;
/**
 * Visits read this through a closure. Once a test puts the next round here, an older visit finds a
 * foreign `roundKey`, and neither plays on nor notes an end.
 */
let round: MatchPhase;

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockImplementation(() => {});
  credited.length = 0;
  server = useBackendStandIn();
  server.signIn("ana");
  server.procedures.heroes_settle_round = () => VERDICT;
  // An `elapsed` below 20 makes a new visit count as there from the start, so it needs only
  // `ARRIVAL_MS` to vouch for its land. A `remaining` above 30 lets a round that seemed over
  // resume when its phase returns to playing.
  const times = { remaining: 100, elapsed: 0, humans: 1 };
  round = {
    ...times,
    roundKey: "h7",
    phase: "playing",
    lateJoinNewRound: false,
    paidRound: null,
    loaded: true,
    silent: false,
  };
});
afterEach(() => void vi.useRealTimers());

/** The page is opened, and has joined the world. */
function open(): HeroesVisit {
  // The key is fixed for the visit's whole life, while the phase is read anew at each call.
  const visit = new HeroesVisit({ id: "ana", username: "Ana" } as ProfileRow, round.roundKey!, () => round);
  visit.session.attendance.begin(true);
  visit.session.status = "playing";
  return visit;
}

/** Frames of a page that somebody sees. */
async function watch(visit: HeroesVisit, seconds: number): Promise<void> {
  // Two frames a second, so 10 seconds make 20 checks. Time moves first, which also lets answers
  // under way arrive before the next check.
  for (let i = 0; i < seconds * 2; i++) {
    await vi.advanceTimersByTimeAsync(500);
    // Attendance is fed only during play. `net(0)` keeps the lookout and the session going without
    // letting match time pass, and `check` then notes the end and asks for the verdict.
    if (round.phase === "playing") visit.session.attendance.watch();
    visit.net(0);
    visit.check();
  }
}

function giveLand({ session: { game } }: HeroesVisit, percent: number): void {
  // Only cells marked 1 count as land. The first `percent` of them go to entity 0, the player, and
  // so to blue. The cut falls on a whole cell, hence the tests compare with `closeTo(30, 0)`,
  // which allows less than 0.5 either way.
  const land = [...game.world.land.keys()].filter((cell) => game.world.land[cell] === 1);
  for (const cell of land.slice(0, (land.length * percent) / 100)) setOwner(game, cell, 0);
}

/**
 * Calls that the server answered with an error are in here too.
 */
const reported = () => server.paramsOf("heroes_settle_round").map((params) => Number(params.p_blue_percent));

test("who has watched the end reports it once", async () => {
  const visit = open();
  giveLand(visit, 30);
  await watch(visit, 10);
  round.phase = "results";
  await watch(visit, 5);
  // Five seconds bring ten checks but one report: after a final verdict `settle` leaves `settling`
  // set, which stops further calls.
  expect(reported()).toEqual([expect.closeTo(30, 0)]);
  expect(visit.view.get().verdict).toMatchObject({ winner: "red", xp: 100 });
});

test("a round that only seemed to be over, as the device's clock was ahead, goes on to its end", async () => {
  const settle = server.procedures.heroes_settle_round;
  // The refusal gives a verdict marked `failed`, so the visit keeps trying until the phase changes
  // back.
  server.procedures.heroes_settle_round = () => {
    throw new Error("This round is still running.");
  };
  const visit = open();
  await watch(visit, 10);
  round.phase = "results";
  await watch(visit, 4);
  round.phase = "playing";
  // The device's clock falls back by an hour. Neither the resumed round nor the later report may
  // be held up by that.
  vi.setSystemTime(Date.now() - 3_600_000);
  await watch(visit, 10);
  expect(visit.view.get()).toMatchObject({ over: false, verdict: null });
  server.procedures.heroes_settle_round = settle;
  giveLand(visit, 30);
  round.phase = "results";
  await watch(visit, 5);
  // Only the last report counts here. The earlier tries were made before the player was given
  // land.
  expect(reported().at(-1)).toBeCloseTo(30, 0);
  expect(visit.view.get().verdict).toMatchObject({ winner: "red", xp: 100 });
});

test("a hidden page fixes no verdict, also when it is seen again, and is paid as soon as there is one", async () => {
  const visit = open();
  await watch(visit, 10);
  // Five seconds without a frame: the lookout no longer counts as looking, so `unseen` notes the
  // end with nothing to report.
  await vi.advanceTimersByTimeAsync(5000);
  round.phase = "results";
  visit.unseen();
  await watch(visit, 3);
  expect(visit.view.get()).toMatchObject({ over: true, verdict: null });
  server.procedures.heroes_collect_round = () => VERDICT;
  await vi.advanceTimersByTimeAsync(2000);
  // `over` is already set, so this second call doesn't judge anew whether the end was seen.
  visit.unseen();
  await watch(visit, 5);
  expect(visit.view.get().verdict).toMatchObject({ winner: "red", xp: 100 });
  expect(reported()).toEqual([]);
  // Questions lie at least `ASK_PAUSE_MS` apart. Without that pause the first three seconds alone
  // would bring six.
  expect(server.paramsOf("heroes_collect_round").length).toBeLessThan(5);
});

test.each([
  ["the land that the tab has measured", () => {}, [expect.closeTo(30, 0)]],
  ["nothing without any", () => sessionStorage.clear(), []],
])("a page that was loaded anew as the clock ran out reports %s", async (_what, lose, expected) => {
  const before = open();
  giveLand(before, 30);
  await watch(before, 10);
  before.keepLand();
  lose();
  // Far beyond the opening 20 seconds, so a page without stored land would have to look on for
  // `STRANGER_MS`. It gets two seconds and reports nothing. With stored land no such wait is
  // needed.
  round.elapsed = 890;
  const visit = open();
  await watch(visit, 2);
  round.phase = "results";
  await watch(visit, 3);
  expect(reported()).toEqual(expected);
});

test.each([
  [2, "reports the land that the tab has measured", [expect.closeTo(30, 0)]],
  [20, "was hidden at the end, and reports nothing", []],
])(
  "a page that is loaded only after the end, and was last seen %d s ago, %s",
  async (seconds, _what, expected) => {
    const before = open();
    giveLand(before, 30);
    await watch(before, 10);
    before.keepLand();
    // The phase is already over when the new page opens, so its lookout never watches. The age of
    // the stored land decides instead: about 2 s is within `RELOAD_MS`, 20 s is not.
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    round.phase = "results";
    await watch(open(), 3);
    expect(reported()).toEqual(expected);
  },
);

test("what was picked up is credited once, whether the round ends, or the page is hidden or goes", async () => {
  const visit = open();
  const { game } = visit.session;
  const { coins } = loadSave();
  game.coins = 30;
  visit.keepCoins();
  // The second call finds nothing left to credit, since the first has taken the 30 coins out of
  // the match.
  visit.keepCoins();
  expect([credited, loadSave().coins]).toEqual([[30], coins + 30]);
  game.coins = 5;
  await watch(visit, 10);
  round.phase = "results";
  // The final verdict makes `settle` credit the remaining 5, so the call after it adds nothing: 30
  // + 5 = 35.
  await watch(visit, 3);
  visit.keepCoins();
  expect([credited, loadSave().coins]).toEqual([[30, 5], coins + 35]);
});

test("an end that was seen reaches a server that had failed, at the latest from the next round", async () => {
  const answer = server.procedures.heroes_settle_round;
  server.procedures.heroes_settle_round = () => {
    throw new Error("deadlock detected");
  };
  const visit = open();
  giveLand(visit, 30);
  await watch(visit, 10);
  round.phase = "results";
  await watch(visit, 3);
  // This is the device's own count, 30 against 0, which brings no reward.
  expect(visit.view.get().verdict).toMatchObject({ winner: "blue", xp: 0, failed: true });
  expect(reported()).toHaveLength(2);

  round = { ...round, roundKey: "h8", phase: "playing" };
  // Opened for its constructor, which sends the ends that are still kept on the device.
  open();
  await vi.advanceTimersByTimeAsync(1000);
  server.procedures.heroes_settle_round = answer;
  await vi.advanceTimersByTimeAsync(60_000);
  // Two reports came from the old visit and two from the new one, the last of them after the
  // server had recovered. The new visit's own land is never among them.
  expect(reported()).toEqual(Array(4).fill(expect.closeTo(30, 0)));
  expect(server.paramsOf("heroes_settle_round")[3].p_round_key).toBe("h7");
  expect(server.paramsOf("heroes_collect_round")).toEqual([]);
});

test("a hidden page leaves the news to the next round, also that nobody has seen the end", async () => {
  const visit = open();
  await watch(visit, 10);
  await vi.advanceTimersByTimeAsync(5000);
  round.phase = "results";
  visit.unseen();
  // Enough for a call to go out if there were one. `unseen` only notes the end; asking is left to
  // `check`.
  await vi.advanceTimersByTimeAsync(10);
  expect(server.paramsOf("heroes_collect_round")).toEqual([]);
  server.procedures.heroes_collect_round = () => ({ ...VERDICT, winner: null });
  round = { ...round, roundKey: "h8", phase: "playing" };
  const next = open();
  await next.hearOfPay("h7");
  expect(next.view.get().former).toMatchObject({ winner: null });
});

test("whoever is paid without a card, or more by later reports, reads it in this round's verdict or in the next round", async () => {
  const visit = open();
  await watch(visit, 10);
  round.phase = "results";
  await watch(visit, 3);
  server.procedures.heroes_collect_round = () => VICTORY;
  // The key is the visit's own, so the news replaces the verdict, even a final one. For any other
  // key it becomes `former`.
  await visit.hearOfPay("h7");
  expect(visit.view.get().verdict).toMatchObject({ winner: "blue", coins: 500, xp: 300 });

  round = { ...round, roundKey: "h8", phase: "playing" };
  const next = open();
  for (let answers = 0; answers < 2; answers++) {
    await next.hearOfPay("h7");
    expect(next.view.get()).toMatchObject({ verdict: null, former: { winner: "blue", coins: 500 } });
  }
});

test("nobody is told that the end was unseen while their own report is still on the device", async () => {
  const report = server.procedures.heroes_settle_round;
  // Never answers, so the first report stays open and its end stays kept on the device.
  server.procedures.heroes_settle_round = () => new Promise(() => {});
  const visit = open();
  await watch(visit, 10);
  round.phase = "results";
  await watch(visit, 3);

  // Set only once a report arrives. `readPaidRound` therefore has to send the kept end before it
  // asks, or it would be told that there is no winner.
  let winner: string | null = null;
  server.procedures.heroes_settle_round = () => {
    winner = "red";
    return report({}, null);
  };
  server.procedures.heroes_collect_round = () => ({ ...VERDICT, winner });
  round = { ...round, roundKey: "h8", phase: "playing" };
  const next = open();
  await next.hearOfPay("h7");
  expect(next.view.get().former).toMatchObject({ winner: "red" });
});

test("a verdict whose first answer was lost is told whole", async () => {
  let paid = false;
  server.procedures.heroes_settle_round = () => {
    // A repeated call brings nothing more by itself, but still carries the whole reward in
    // `roundCoins` and `roundXp`, from which the verdict is told.
    if (paid) return { ...VICTORY, coins: 0, xp: 0 };
    paid = true;
    throw new TypeError("Failed to fetch");
  };
  const visit = open();
  await watch(visit, 10);
  round.phase = "results";
  await watch(visit, 4);
  expect(visit.view.get().verdict).toMatchObject({ winner: "blue", coins: 500, xp: 300 });
});

test("coins picked up in a life, and for a rival who falls after the player, outlast the fall", async () => {
  const visit = open();
  const { game, player } = visit.session;
  await watch(visit, 1);
  game.coins = 65;
  player.protect = 0;
  eliminateEntity(game, player, false, null);
  await watch(visit, 1);
  // Added while the player is down. The credit is made just before the new life begins, as the
  // match then forgets its coins: one credit of 65 + 15 = 80.
  game.coins += 15;
  await watch(visit, 4);
  expect([player.alive, credited]).toEqual([true, [80]]);
});

describe("a page that had no line for a moment in the last seconds", () => {
  /** As the server does while nobody has seen the end. */
  const waits = () => (round.phase === "results" ? null : VICTORY);

  /** The line is back two seconds before the end. */
  async function miss(visit: HeroesVisit): Promise<void> {
    // Three seconds in which the page is looked at but attendance isn't fed. The two seconds after
    // that are too short to count as fully back, so the land is reported as `away`.
    for (let i = 0; i < 6; i++) {
      await vi.advanceTimersByTimeAsync(500);
      visit.net(0);
    }
    await watch(visit, 2);
  }

  test("reports the land that it had, and goes on with it in the next round until that counts", async () => {
    server.procedures.heroes_settle_round = waits;
    const visit = open();
    giveLand(visit, 30);
    await watch(visit, 10);
    await miss(visit);
    round.phase = "results";
    await watch(visit, 9);
    expect(visit.view.get().verdict).toBeNull();
    expect(server.paramsOf("heroes_settle_round")[0]).toMatchObject({ p_away: true });

    round = { ...round, roundKey: "h8", phase: "playing" };
    // The number of retries so far doesn't matter; only what follows is compared.
    const before = reported().length;
    // Both `close` and the next visit's constructor call `reportEnds`, yet a single report may go
    // out, and its answer ends the matter.
    visit.close();
    open();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(reported().slice(before)).toEqual([expect.closeTo(30, 0)]);
  });

  test("reports nothing if it came too late to have received the land", async () => {
    // Joined late, so the visit needs `STRANGER_MS` of looking on. It has about 15 seconds, and
    // the end counts as unseen.
    round.elapsed = 800;
    const visit = open();
    giveLand(visit, 30);
    await watch(visit, 10);
    await miss(visit);
    round.phase = "results";
    await watch(visit, 5);
    expect(reported()).toEqual([]);
  });
});
