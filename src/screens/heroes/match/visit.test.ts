// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type BackendStandIn, useBackendStandIn } from "../../../data/player/backendStandIn";
import type { ProfileRow } from "../../../data/types";
import type { MatchPhase } from "../../../online/worlds/heroesPhase";
import { setOwner } from "../../../sim/territory";
import { HeroesVisit } from "./visit";

const VERDICT = {
  winner: "red",
  bluePercent: 20,
  redPercent: 50,
  coins: 0,
  xp: 100,
  gold: false,
  best: null,
};

let server: BackendStandIn;
let round: MatchPhase;

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  vi.useFakeTimers();
  server = useBackendStandIn();
  server.procedures.heroes_settle_round = () => VERDICT;
  const times = { remaining: 100, elapsed: 0, humans: 1 };
  round = {
    ...times,
    roundKey: "h7",
    phase: "playing",
    lateJoinNewRound: false,
    loaded: true,
    silent: false,
  };
});
afterEach(() => void vi.useRealTimers());

/** The page is opened, and has joined the world. */
function open(): HeroesVisit {
  const visit = new HeroesVisit({ id: "ana", username: "Ana" } as ProfileRow, round.roundKey!, () => round);
  visit.session.attendance.begin(true);
  visit.session.status = "playing";
  return visit;
}

/** Frames of a page that somebody sees. */
async function watch(visit: HeroesVisit, seconds: number): Promise<void> {
  for (let i = 0; i < seconds * 2; i++) {
    await vi.advanceTimersByTimeAsync(500);
    if (round.phase === "playing") visit.session.attendance.watch();
    visit.net(0);
    visit.check();
  }
}

function giveLand({ session: { game } }: HeroesVisit, percent: number): void {
  const land = [...game.world.land.keys()].filter((cell) => game.world.land[cell] === 1);
  for (const cell of land.slice(0, (land.length * percent) / 100)) setOwner(game, cell, 0);
}

const reported = () => server.paramsOf("heroes_settle_round").map((params) => Number(params.p_blue_percent));

test("who has watched the end reports it once", async () => {
  const visit = open();
  giveLand(visit, 30);
  await watch(visit, 10);
  round.phase = "results";
  await watch(visit, 5);
  expect(reported()).toEqual([expect.closeTo(30, 0)]);
  expect(visit.view.get().verdict).toMatchObject({ winner: "red", xp: 100 });
});

test("a hidden page fixes no verdict, also when it is seen again, and is paid as soon as there is one", async () => {
  const visit = open();
  await watch(visit, 10);
  await vi.advanceTimersByTimeAsync(5000);
  round.phase = "results";
  visit.unseen();
  await watch(visit, 3);
  expect(visit.view.get()).toMatchObject({ over: true, verdict: null });
  server.procedures.heroes_collect_round = () => VERDICT;
  await vi.advanceTimersByTimeAsync(2000);
  visit.unseen();
  await watch(visit, 5);
  expect(visit.view.get().verdict).toMatchObject({ winner: "red", xp: 100 });
  expect(reported()).toEqual([]);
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
  round.elapsed = 890;
  const visit = open();
  await watch(visit, 2);
  round.phase = "results";
  await watch(visit, 3);
  expect(reported()).toEqual(expected);
});

test("the round that ended while the page was closed is collected in the next one", async () => {
  open();
  const collect = vi.fn(() => VERDICT);
  server.procedures.heroes_collect_round = collect;
  open();
  await vi.advanceTimersByTimeAsync(10);
  expect(collect).not.toHaveBeenCalled();
  round.roundKey = "h8";
  open();
  await vi.advanceTimersByTimeAsync(10);
  expect(server.paramsOf("heroes_collect_round")).toEqual([{ p_round_key: "h7" }]);
});
