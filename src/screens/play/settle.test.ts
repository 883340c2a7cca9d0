// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";
import { findLevel } from "../../data/campaign/campaign";
import { accountStore, startAccount } from "../../data/player/account";
import { useBackendStandIn } from "../../data/player/backendStandIn";
import { defaultSave, loadSave, storeSave } from "../../data/player/save";
import type { MatchState } from "../../sim/types";
import { campaignLevel } from "./level";
import { mapRun } from "./mapRun";
import { quickGame } from "./quick";
import { settleMatch, settlePlayMatch } from "./settle";
import type { ResultCard, SoloRules } from "./state";

beforeEach(() => {
  // The tests share one storage, and a save left by one would be the starting point of the next.
  localStorage.clear();
  vi.spyOn(console, "info").mockImplementation(() => {});
});

const first = campaignLevel(findLevel("s1")!);

/** A match that has brought 7 XP and 5 coins; the player has all the land, or has fallen. */
function endedMatch(kind: SoloRules, lives: boolean): MatchState {
  const match = kind.build(defaultSave());
  const [player] = match.entities;
  // Entity 0 is the player, so winnerId 0 is a win and 1 is a rival's.
  Object.assign(match, { xp: 7, coins: 5, over: true, winnerId: lives ? 0 : 1, boxesOpened: 2 });
  player.cells = lives ? match.landCells : 40;
  player.alive = lives;
  match.elimination = { ...match.elimination, eliminated: !lives, by: null };
  return match;
}

/**
 * The columns xp and coins are the credit, which can be more than the card shows: a won level
 * credits 60 coins of reward and the 5 from the match, 65 together, but its card names 60. The 7
 * XP of the match don't count in a level, which gives 80 when won and 0 when lost. The card is
 * matched in part, so a row lists just the fields that matter to it.
 */
const CASES: [name: string, kind: SoloRules, lives: boolean, xp: number, coins: number, card: object][] = [
  [
    "a level",
    first,
    true,
    80,
    65,
    { kind: "level", granted: { xp: 80, coins: 60 }, stars: 3, unlocked: true },
  ],
  ["a lost level", first, false, 0, 5, { kind: "run", granted: { xp: 0, coins: 5 } }],
  ["a map", mapRun(1), true, 137, 70, { kind: "map", granted: { xp: 137, coins: 70 }, next: 2 }],
  ["the last map", mapRun(23), true, 592, 306, { kind: "map", next: null }],
  ["a lost map", mapRun(5), false, 32, 15, { kind: "map", next: null }],
  ["a quick game", quickGame(), true, 127, 65, { kind: "run", place: null }],
  ["a lost quick game", quickGame(), false, 37, 20, { kind: "run" }],
];

test.each(CASES)("%s is settled", (_name, kind, lives, xp, coins, card) => {
  // So far up that no match reaches the next level.
  const before = { ...defaultSave(), level: 40 };
  // A deep copy, because a shallow one would share stats and campaign with the original and change
  // along with it.
  const untouched = structuredClone(before);
  const match = endedMatch(kind, lives);

  const guest = settleMatch(match, before, kind, false);
  expect(guest.credit).toEqual({ xp, coins });
  expect(guest.card).toMatchObject(card);
  // A fallen player's rank depends on how much land the others hold, so any number will do.
  expect(guest.card.result).toMatchObject({ won: lives, rank: lives ? 1 : expect.any(Number) });
  expect(guest.save).toMatchObject({
    xp,
    coins: before.coins + coins,
    stats: { matches: 1, wins: lives ? 1 : 0, eliminations: lives ? 0 : 1, boxes: 2 },
  });

  // The same match, now for an account: XP and coins stay as they were until the server grants
  // them, while statistics and campaign move on as for a guest.
  const player = settleMatch(match, before, kind, true);
  expect(player.save).toMatchObject({ xp: 0, coins: before.coins, stats: guest.save.stats });
  expect(player.save.campaign).toEqual(guest.save.campaign);
  expect(before).toEqual(untouched);
});

test("the last one standing is who stands alone, not who leads when the time is up", () => {
  const quick = quickGame();
  // The winner is the same in both results and only the number of the living differs, so
  // lastStanding can't come from the win alone.
  const resultWith = (aliveCount: number) =>
    settleMatch({ ...endedMatch(quick, true), aliveCount }, defaultSave(), quick, false).card.result;
  expect(resultWith(8)).toMatchObject({ won: true, lastStanding: false });
  expect(resultWith(1)).toMatchObject({ won: true, lastStanding: true });
});

test("the ladder goes on after a win and starts over after a fall", () => {
  const stageAfter = (index: number, lives: boolean): number => {
    const kind = mapRun(index);
    return settleMatch(endedMatch(kind, lives), defaultSave(), kind, false).save.play.stage;
  };
  // Stage 4 leads to 5, the last stage 23 stays at 23, and a fall on stage 4 leads back to 0.
  expect([stageAfter(4, true), stageAfter(23, true), stageAfter(4, false)]).toEqual([5, 23, 0]);
});

test("a run that is given up loses its stage alone, whatever the save has become meanwhile", () => {
  const merged = { ...defaultSave(), coins: 999, play: { stage: 4, cleared: { summer: true } } };
  storeSave(merged);
  // giveUp is handed no save and has to work on the stored one. A copy from the start of the run
  // would undo the 999 coins.
  mapRun(4).giveUp!();
  expect(loadSave()).toEqual({ ...merged, play: { stage: 0, cleared: { summer: true } } });
});

test("a level's reward comes once", () => {
  const once = settleMatch(endedMatch(first, true), defaultSave(), first, false).save;
  // The save of the first win is the starting point of the second, so the level counts as won
  // already. Only the 5 coins of the match are left to credit.
  const twice = settleMatch(endedMatch(first, true), once, first, false);
  expect(twice.credit).toEqual({ xp: 0, coins: 5 });
  expect(twice.card).toMatchObject({ granted: null, unlocked: false, next: { level: { id: "s2" } } });
});

/** Settles a won level; gives all cards shown. */
async function settleLevelOne(): Promise<ResultCard[]> {
  const cards: ResultCard[] = [];
  settlePlayMatch(endedMatch(first, true), first, (card) => cards.push(card));
  // Checked before anything is awaited: the first card must not wait for the server. A second one
  // comes only with an account.
  expect(cards).toHaveLength(1);
  await vi.waitFor(() => expect(cards).toHaveLength(accountStore.get().user ? 2 : 1));
  return cards;
}

test("a device that refuses the save still shows the card", async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  // localStorage inherits setItem from Storage.prototype, so the spy has to sit there.
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new DOMException("full", "QuotaExceededError");
  });
  const [card] = await settleLevelOne();
  expect(card.save.campaign.stars.s1).toBe(3);
  expect(card.notes).toEqual(["rs.unsaved"]);
});

test("no card shows more than the server has granted, and it says why", async () => {
  const backend = useBackendStandIn();
  backend.rows.set("ana", { id: "ana", username: "Ana", level: 2, xp: 10, coins: 300, campaign_stars: {} });
  // The server grants 10 of the 80 XP and 30 of the 65 coins asked for, which takes the account
  // from 10 to 20 XP and from 300 to 330 coins.
  backend.procedures.credit_my_progress = () => ({
    level: 2,
    xp: 20,
    coins: 330,
    grantedXp: 10,
    grantedCoins: 30,
  });
  backend.procedures.add_my_pass_match = () => null;
  startAccount();
  backend.signIn("ana");
  // Signing in takes a while, and a match settled before it is done would be treated as a guest's.
  await vi.waitFor(() => expect(accountStore.get().profile).not.toBeNull());
  const [promised, credited] = await settleLevelOne();
  expect(promised.granted).toEqual({ xp: 80, coins: 60 });
  expect(credited.granted).toEqual({ xp: 10, coins: 30 });
  expect(credited.notes).toEqual(["xp.dayCap", "coins.dayCap"]);
  expect(credited.save).toMatchObject({ level: 2, xp: 20, coins: 330 });
  expect(backend.paramsOf("credit_my_progress")).toMatchObject([{ p_xp: 80, p_coins: 65 }]);
  expect(backend.paramsOf("add_my_pass_match")).toMatchObject([{ p_won: true }]);
  // The account's row has no stars, yet the level's three survive, since the reply replaces only
  // level, XP and coins in the save.
  expect(loadSave().campaign.stars.s1).toBe(3);
});
