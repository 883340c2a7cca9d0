// @vitest-environment jsdom
import { beforeEach, expect, test } from "vitest";
import type { PlayerSave, ProfileRow } from "../types";
import { type BackendStandIn, useBackendStandIn } from "./backendStandIn";
import { localCacheFor, maybePushSave, mergeProfileIntoSave, setCloudSyncEnabled } from "./cloudSync";
import { defaultSave, deviceOwner, storeSave } from "./save";

let backend: BackendStandIn;

beforeEach(() => {
  localStorage.clear();
  backend = useBackendStandIn();
});

/**
 * The cast lets a test row hold only the columns it is about. The merge treats a column left out
 * like null, so that part of the save stays as it was.
 */
const merged = (save: PlayerSave, row: Partial<ProfileRow>) => mergeProfileIntoSave(save, row as ProfileRow);

test("the merge loses nothing that was earned on any device", () => {
  const save = defaultSave();
  save.owned.characters = ["sunny", "pip"];
  save.owned.hats = ["none", "crown"];
  // The device holds 9 bonus stars and the row 4. Ordinary stars take the higher count of the two
  // sides, but the bonus comes from the row alone, so the lower 4 must win.
  save.campaign = { stars: { s1: 0, s2: 3, admin_bonus: 9 }, best: { s1: 40 }, claimed: { s2: true } };
  save.play = { stage: 7, cleared: { a: true } };
  const row = {
    owned_characters: ["robo", "sunny", "bubble"],
    owned_hats: ["straw", "none"],
    campaign_stars: { s1: 3, admin_bonus: 4 },
    campaign_best: { s1: 12.5, s3: 80 },
    campaign_claimed: { s1: true, s2: false },
    play_stage: 4,
    play_cleared: { b: true },
  };
  const result = merged(save, row);
  // The row's `bubble` is mapped to `sunny`, which is owned already, so duplicates must go after
  // the mapping and not only before it.
  expect(result.owned.characters).toEqual(["sunny", "pip", "robo"]);
  expect(result.owned.hats).toEqual(["none", "crown", "straw"]);
  expect(result.owned.colors).toEqual(save.owned.colors);
  expect(result.campaign).toEqual({
    stars: { s1: 3, s2: 3, admin_bonus: 4 },
    best: { s1: 40, s3: 80 },
    claimed: { s1: true, s2: true },
  });
  expect(result.play).toEqual({ stage: 7, cleared: { a: true, b: true } });
  // A row without bonus stars removes the key altogether, while an empty map takes no ordinary
  // star away.
  expect(merged(result, { campaign_stars: {} }).campaign.stars).toEqual({ s1: 3, s2: 3 });
});

// A color that is neither a custom hex nor in the catalogue leaves the save's `cyan`;
// `constructor` checks that a name every object inherits does not pass for a catalogue id. A row
// without a character leaves the whole look alone, even where its color is valid.
test.each([
  ["fox", "custom:#12ab34", { character: "fox", color: "custom", customColor: "#12ab34" }],
  ["fox", "sky-neon", { character: "fox", color: "sky-neon", customColor: "#ffd93d" }],
  ["bubble", "ocean", { character: "sunny", color: "ocean", customColor: "#ffd93d" }],
  ["fox", "constructor", { character: "fox", color: "cyan", customColor: "#ffd93d" }],
  ["fox", "custom:", { character: "fox", color: "cyan", customColor: "" }],
  ["", "custom:#12ab34", { character: "pip", color: "cyan", customColor: "#ffd93d" }],
])("a row with the look %s, %s", (character_id, color_id, look) => {
  const save = defaultSave();
  save.equipped = { ...save.equipped, character: "pip", color: "cyan" };
  const { equipped, customColor } = merged(save, { character_id, color_id });
  expect({ character: equipped.character, color: equipped.color, customColor }).toEqual(look);
});

test("only changed progress is pushed, in the order of the stores", async () => {
  backend.signIn("ana");
  const save = localCacheFor("ana", defaultSave());
  setCloudSyncEnabled(true);
  save.campaign.stars = { s2: 3, s1: 3, admin_bonus: 9 };
  save.play.stage = 812.7;
  storeSave(save);
  // Only the coins, the key order and the bonus differ here. None of them shows in the sorted
  // progress text, so this store must not cause a push.
  storeSave({ ...save, coins: 9, campaign: { ...save.campaign, stars: { s1: 3, s2: 3 } } });
  // Stages are floored and held between 0 and 500: 812.7 went out as 500, and -3 goes out as 0.
  // That is a change, hence the second push.
  storeSave({ ...save, play: { stage: -3, cleared: {} } });
  await expect.poll(() => backend.paramsOf("sync_my_game_progress")).toHaveLength(2);
  const [first, second] = backend.paramsOf("sync_my_game_progress");
  expect(first).toMatchObject({ p_campaign_stars: { s1: 3, s2: 3 }, p_play_stage: 500 });
  expect(first.p_campaign_stars).not.toHaveProperty("admin_bonus");
  expect(second).toMatchObject({ p_play_stage: 0 });

  setCloudSyncEnabled(false);
  maybePushSave({ ...save, play: { stage: 3, cleared: {} } });
  // Pushes run in promise callbacks, so one turn of the timer queue gives a wrongly started push
  // time to show up in the calls.
  await new Promise((resolve) => setTimeout(resolve));
  expect(backend.paramsOf("sync_my_game_progress")).toHaveLength(2);

  setCloudSyncEnabled(true);
  // This progress equals the last push, yet it is sent again, because switching sync off forgot
  // what had been pushed.
  storeSave({ ...save, play: { stage: -3, cleared: {} } });
  await expect.poll(() => backend.paramsOf("sync_my_game_progress")).toHaveLength(3);
});

test("the device save of another account is not handed on", () => {
  const save = { ...defaultSave(), coins: 999 };
  // `toBe` checks that the very same object comes back, both when the save is first bound and when
  // its owner returns.
  expect(localCacheFor("ana", save)).toBe(save);
  expect(localCacheFor("ana", save)).toBe(save);
  expect(localCacheFor("ben", save)).toEqual(defaultSave());
  expect(deviceOwner()).toBe("ben");
});
