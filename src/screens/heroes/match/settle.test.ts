// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";
import { accountStore } from "../../../data/player/account";
import { useBackendStandIn } from "../../../data/player/backendStandIn";
import { defaultSave, loadSave, storeSave } from "../../../data/player/save";
import {
  type HeroesRoundResult,
  NO_HEROES_BEST,
  settleHeroesRound,
} from "../../../online/worlds/heroesCalls";
import { settleHeroes } from "./settle";

// Vitest lifts both mocks above the imports, so `settle.ts` gets the mocked modules as well.
vi.mock("../../../data/player/account");
vi.mock("../../../online/worlds/heroesCalls");

const LAND = { bluePercent: 60, redPercent: 30 };
const END = { ...LAND, id: "h1", userId: "ana", at: 0, away: false };
const PAID: HeroesRoundResult = {
  ...LAND,
  winner: "blue",
  coins: 500,
  xp: 300,
  gold: false,
  best: NO_HEROES_BEST,
};
/** So far up that no round reaches the next level. */
const BEFORE = { level: 40, xp: 0, coins: 10 };

beforeEach(() => {
  // Has to come before the save below, which the throwing `setItem` spy of an earlier test would
  // still refuse.
  vi.restoreAllMocks();
  vi.spyOn(console, "warn").mockImplementation(() => {});
  vi.mocked(accountStore.get).mockReturnValue({ session: null, user: null, profile: null, loading: false });
  storeSave({ ...defaultSave(), ...BEFORE });
  useBackendStandIn().signIn("ana");
});

test("the reward counts once, although the profile brings it first", async () => {
  vi.mocked(settleHeroesRound).mockImplementation(async () => {
    // The profile's figures are stored before the answer returns: 10 + 500 = 510 coins. If
    // `settleHeroes` added the reward itself, the save would end at 1010.
    storeSave({ ...loadSave(), xp: 300, coins: 510 });
    return PAID;
  });
  expect(await settleHeroes("h1", END)).toEqual(PAID);
  expect(loadSave()).toMatchObject({ xp: 300, coins: 510 });
});

test("a device that refuses the save still shows what the server has paid", async () => {
  vi.mocked(settleHeroesRound).mockResolvedValue(PAID);
  // The spy sits on the prototype, because the storage objects inherit `setItem` from there.
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new DOMException("full", "QuotaExceededError");
  });
  expect(await settleHeroes("h1", END)).toEqual(PAID);
});

// The lead decides: 31 - 30 = 1 is blue, 0 is a draw, 29 - 30 = -1 is red. `END` isn't away;
// otherwise its land wouldn't count and the winner would be null.
test.each([
  [31, "blue"],
  [30, "draw"],
  [29, "red"],
])("without the server %d against 30 is %s, and brings nothing", async (bluePercent, winner) => {
  vi.mocked(settleHeroesRound).mockRejectedValue(new Error("Failed to fetch"));
  expect(await settleHeroes("h1", { ...END, bluePercent })).toMatchObject({
    winner,
    coins: 0,
    xp: 0,
    failed: true,
  });
  // The failed path returns before `keepAccountFigures`, so the save keeps its old figures.
  expect(loadSave()).toMatchObject(BEFORE);
});
