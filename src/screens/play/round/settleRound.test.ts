// @vitest-environment jsdom
import type { User } from "@supabase/supabase-js";
import type { ReactElement } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Refusal } from "../../../core/rpc";
import { accountStore } from "../../../data/player/account";
import { type BackendStandIn, useBackendStandIn } from "../../../data/player/backendStandIn";
import { testNewPage } from "../../../data/player/owed";
import { loadSave } from "../../../data/player/save";
import type { RoundPlace } from "../../../online/rooms/results";
import type { OnlineMatchSession } from "../../../online/rooms/session";
import type { CardActions, Play } from "../state";
import { endAlone, findRound, holdRound, type KeptRound, keepRound, newRound, openRounds } from "./memory";
import { settleOpenRounds } from "./openRounds";
import { roundPlay } from "./roundPlay";
import { settleRound } from "./settleRound";
import { testRound, testRules } from "./testRound";

// Vitest lifts this above the imports, so the modules under test get the mock and play no sound.
vi.mock("../../../shell/audio/effects");

const MINUTE = 60_000;
const MATCH = "00000000-0000-4000-8000-00000000000a";

let server: BackendStandIn;
beforeEach(() => {
  localStorage.clear();
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockImplementation(() => {});
  server = useBackendStandIn();
  server.signIn("ana");
  accountStore.set({ ...accountStore.get(), user: { id: "ana" } as User });
  // The usual pay of 200 xp and 100 coins, which tests replace where the server is to fail or stay
  // silent.
  server.procedures.online_settle_round = () => ({ xp: 200, coins: 100 });
});
afterEach(() => void vi.useRealTimers());

/**
 * `more` is applied twice: `newRound` gets its ids, side and `alone`, and the second spread sets
 * what the finished round holds beyond that, such as `lives`, `coins` or `shown`.
 */
const played = (more: Partial<KeptRound> = {}): KeptRound => ({
  ...newRound({
    ...{ matchId: MATCH, roomId: "room", round: 1, userId: "ana", side: "u:ana", alone: false },
    ...more,
  }),
  ...more,
});
/**
 * Each payment that was asked for, as round and place: `[1, 2]` is second place in round 1.
 */
const reports = () =>
  server.paramsOf("online_settle_round").map(({ p_round, p_position }) => [p_round, p_position]);

/** The match page has loaded the round and shows its end. */
function showCard(): ReactElement {
  // The label and the card need no more of a session than its match.
  const session = { game: testRound([{ uid: "u:ana", cells: 20 }]) } as OnlineMatchSession;
  const address = { roomId: "room", matchId: MATCH, round: 1, world: "summer", seed: 1, host: false };
  const show = vi.fn<Parameters<Play["settle"]>[0]>();
  // The round is read from the storage, as after a load, so a test has to keep one first. `settle`
  // calls `show` before it waits for the server, which is why the first call is there already.
  roundPlay(session, address, findRound(MATCH, "ana")!, "deathmatch", 0).settle(show);
  return show.mock.calls[0][0]({} as CardActions) as ReactElement;
}

// ---------------------------------------------------------------- the card

const hiccup = () => new Error("canceling statement due to statement timeout");

test.each([
  ["pays after a hiccup", [hiccup(), hiccup()], { xp: 200, coins: 100 }, 0],
  ["refuses the player for good", [new Refusal("You did not play this round.")], { xp: 0, coins: 0 }, 0],
  ["never answers", Array.from({ length: 999 }, hiccup), { xp: 0, coins: 0, failed: true }, 1],
])("the card shows what a round has brought when the server %s", async (_what, errors, granted, open) => {
  server.procedures.online_settle_round = () => {
    // Each request takes the next error, and once none is left the server pays. The 999 do not run
    // out in ten minutes.
    const error = errors.shift();
    if (error) throw error;
    return { xp: 200, coins: 100 };
  };
  const match = testRound([{ uid: "u:ana", cells: 20 }]);
  const show = vi.fn();
  const kept = played();
  keepRound(kept);
  void settleRound(match, kept, testRules(match, "deathmatch").outcome(null), true, show);
  await vi.advanceTimersByTimeAsync(10 * MINUTE);
  // The card comes at once with null and a single time more with the final amount. A refusal
  // closes the round with nothing, while a silent server leaves it open to be paid later.
  expect(show.mock.calls).toEqual([[null], [granted]]);
  expect(openRounds("ana")).toHaveLength(open);
});

test.each([
  ["as far as they are granted", () => ({ level: 1, xp: 0, coins: 300, grantedCoins: 20 }), 135],
  ["all when the answer never comes", () => new Promise(() => {}), 150],
])(
  "the card shows the coins that were picked up, those from before a pause too, %s",
  async (_how, credit, coins) => {
    // The pay of 100 and the 15 coins from before the pause are fixed; of the 35 in this match the
    // first server grants 20. That makes 100 + 15 + 20 = 135, and 100 + 15 + 35 = 150 where no
    // answer comes.
    server.procedures.credit_my_progress = credit;
    const match = testRound([{ uid: "u:ana", cells: 20 }]);
    match.coins = 35;
    const show = vi.fn();
    void settleRound(match, played({ coins: 15 }), testRules(match, "deathmatch").outcome(null), true, show);
    await vi.advanceTimersByTimeAsync(MINUTE);
    expect(show).toHaveBeenLastCalledWith({ xp: 200, coins });
    // Only the 35 coins of this match are sent, not the 15 from before.
    expect(server.paramsOf("credit_my_progress")).toMatchObject([{ p_coins: 35 }]);
  },
);

test("a round whose card comes again after a reload counts once in the statistics and the season pass", async () => {
  server.procedures.online_settle_round = () => new Promise(() => {});
  keepRound(played());
  // The first card stores `shown` as null, because the referee has no result. Null is not
  // undefined, so on the second load `isFirst` is false, and nothing is counted again.
  for (let loads = 0; loads < 2; loads++) {
    showCard();
    await vi.advanceTimersByTimeAsync(MINUTE);
  }
  expect(loadSave().stats.matches).toBe(1);
  expect(server.paramsOf("add_my_pass_match")).toHaveLength(1);
});

// ---------------------------------------------------------------- rounds without a card

const place = (id: string): RoundPlace => ({
  ...{ id, name: "Ana", color: "#ff0000", percent: 10, kos: 0, eliminated: false },
});
/**
 * Without ids the server has no report at all; otherwise it has one, with the ids in order of
 * place.
 */
const tell = (...ids: string[]) => {
  server.procedures.online_round_results = () => (ids.length > 0 ? [ids.map(place)] : []);
};

test("rounds that were left before their end are paid once somebody has seen it, each account's own", async () => {
  const lives = { "u:ana": { alive: false, kos: 2, boxes: 0 } };
  keepRound(played({ lives }));
  // The side is what gets looked up in the report: a team's id here, the player's own id above.
  keepRound(played({ matchId: "other", round: 2, side: "red" }));
  keepRound(played({ matchId: "bens", userId: "ben" }));
  tell();
  await settleOpenRounds("ana");
  expect([reports(), openRounds("ana").length]).toEqual([[], 2]);

  tell("u:00000000-0000-4000-8000-000000000001", "u:ana", "red");
  await settleOpenRounds("ana");
  // The second run must find nothing to pay, or the list below would have more than two entries.
  await settleOpenRounds("ana");
  expect(reports()).toEqual([
    [1, 2],
    [2, 3],
  ]);
  // The 2 kos come from the `lives` that the device kept, since the reported places all say 0.
  expect(server.paramsOf("online_settle_round")[0]).toMatchObject({ p_kos: 2, p_total_players: 3 });
  expect([openRounds("ana").length, openRounds("ben").length]).toEqual([0, 1]);
});

test("a round that the menu collects counts for the season pass, and once where its page then shows the card", async () => {
  keepRound(played());
  tell("u:ana", "u:ben");
  await settleOpenRounds("ana");
  await vi.advanceTimersByTimeAsync(MINUTE);
  showCard();
  await vi.advanceTimersByTimeAsync(MINUTE);
  const counted = server.paramsOf("add_my_pass_match");
  expect(counted[0]).toMatchObject({ p_won: true, p_request_id: MATCH });
  // The request may go out from the menu and again from the card. Both carry the match id as
  // `p_request_id`, by which they can be known as the same match.
  expect(new Set(counted.map(({ p_request_id }) => p_request_id)).size).toBe(1);
});

/** Another tab looks at an open round every so many minutes. Gives the minutes until it is paid. */
async function minutesUntilPaid(): Promise<number> {
  // It looks first and waits afterwards, so 0 means paid at the first look, and 0.5 at the second.
  // There is no upper limit: it suits rounds that do get paid.
  for (let minutes = 0; ; minutes += 0.5) {
    await settleOpenRounds("ana");
    if (reports().length > 0) return minutes;
    await vi.advanceTimersByTimeAsync(MINUTE / 2);
  }
}

test.each([
  ["with other people after an hour", false, () => {}, 60],
  ["without them as soon as the player has left", true, (round: KeptRound) => endAlone(round), 0],
  ["when their page has gone and doesn't come back", true, (round: KeptRound) => endAlone(round, true), 0.5],
  ["when it has died", true, () => {}, 3],
])("where nobody can have seen the end the last place is paid: %s", async (_when, alone, end, minutes) => {
  tell();
  const kept = played({ alone });
  keepRound(kept);
  // The page holds the round once and then falls silent, so the minutes in the table count from
  // here.
  holdRound(kept, true);
  end(kept);
  expect(await minutesUntilPaid()).toBe(minutes);
  // With no result to find the player in, the place is 16.
  expect(reports()).toEqual([[1, 16]]);
});

test("who sees the end alone, and closes the page before the server has heard of it, is paid for their place", async () => {
  const told: unknown[] = [];
  let isDown = true;
  server.procedures.online_round_results = ({ p_places }) => {
    if (isDown) throw new TypeError("Failed to fetch");
    // What a client reports is kept and returned to later requests, but nothing gets this far
    // while the server is down.
    if (p_places) told.push(p_places);
    return told;
  };
  keepRound(played({ alone: true }));
  const session = {
    ...{
      game: testRound([{ uid: "u:ana", cells: 20 }]),
      attendance: { backFor: Infinity },
      overHeardAt: -Infinity,
    },
    ...{ missing: new Map(), everybodySeen: true, hasSeenAll: true },
  };
  const kept = findRound(MATCH, "ana")!;
  const address = { roomId: "room", matchId: MATCH, round: 1, world: "summer", seed: 1, host: false };
  const play = roundPlay(session as unknown as OnlineMatchSession, address, kept, "deathmatch", 0);
  // The player is alone in the field, so the round is decided at 20. At 22 the wait of one second
  // is over, and `ask` has the result remembered before it calls the server. It returns false, as
  // no answer has come.
  for (const seconds of [20, 22]) expect(play.judge(seconds)).toBe(false);
  // Lets the request fail before the page goes.
  await vi.advanceTimersByTimeAsync(100);
  endAlone(kept, true);

  isDown = false;
  expect(await minutesUntilPaid()).toBe(0.5);
  // First place, from the result that the device kept, and not the 16 of a round whose end nobody
  // saw.
  expect(reports()).toEqual([[1, 1]]);
});

test("no other tab is paid while a fallen player still watches computer players, even on a hidden page", async () => {
  tell();
  const session = { game: testRound([{ uid: "u:ana", cells: 20 }]), overHeardAt: -Infinity };
  session.game.elimination.eliminated = true;
  keepRound(played({ alone: true }));
  const address = { roomId: "room", matchId: MATCH, round: 1, world: "summer", seed: 1, host: false };
  const kept = findRound(MATCH, "ana")!;
  const play = roundPlay(session as OnlineMatchSession, address, kept, "deathmatch", 0);
  for (let minutes = 0; minutes < 10; minutes++) {
    // Each call holds the round anew, also without a frame. The minute between two calls is
    // shorter than the 3 after which a page that has died loses its hold.
    play.judgeUnseen!();
    await vi.advanceTimersByTimeAsync(MINUTE);
    await settleOpenRounds("ana");
  }
  expect(reports()).toEqual([]);
});

test("the result that a card has shown is the one that is paid and that it shows again, whatever is reported since", async () => {
  // Here "u:ana" was shown in second place, and the report below puts her first. The other round
  // was shown without a result, which is paid as place 16.
  keepRound(played({ shown: ["u:ben", "u:ana"].map(place) }));
  keepRound(played({ matchId: "unseen", round: 2, shown: null }));
  tell("u:ana");
  await settleOpenRounds("ana");
  expect(reports()).toEqual([
    [1, 2],
    [2, 16],
  ]);

  // The round can still be found after it was paid, so a later load shows the same card.
  expect(showCard().props).toMatchObject({
    outcome: { position: 2, rows: [{ id: "u:ben" }, { id: "u:ana" }] },
  });
});

test("a round that the server refuses is asked for once by each page", async () => {
  server.procedures.online_round_results = () => {
    throw new Refusal("You did not play this round.");
  };
  keepRound(played());
  const asked = () => server.paramsOf("online_round_results").length;
  await settleOpenRounds("ana");
  await settleOpenRounds("ana");
  expect(asked()).toBe(1);
  // Clears what the page remembers, as a reload would, while the storage keeps the round; so the
  // refused request is tried once more.
  testNewPage();
  await settleOpenRounds("ana");
  expect(asked()).toBe(2);
});
