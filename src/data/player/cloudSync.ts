import { CUSTOM_COLOR_ID, customHexOf } from "../../core/color";
import { numberAt } from "../../core/numbers";
import { callRpc, requireUserId } from "../../core/rpc";
import { isColorId } from "../catalogue/colorCatalogue";
import type { PlayerSave, ProfileRow } from "../types";
import {
  BONUS_STARS_KEY,
  defaultSave,
  deviceOwner,
  legacyCharacterId,
  loadSave,
  saveHooks,
  setDeviceOwner,
} from "./save";

/** The server keeps none above it. */
const MAX_PLAY_STAGE = 500;

// ---------------------------------------------------------------- from the row to the save

/** Whether the account has a look of its own yet; without one the save's whole look stays. */
export function hasLook(row: Pick<ProfileRow, "character_id">): boolean {
  return Boolean(row.character_id);
}

/** What is owned, then what the server adds to it; each once. */
export function union(own: string[], more?: string[] | null): string[] {
  return [...new Set([...own, ...(more ?? [])])];
}

function highest(own: Record<string, number>, more: Record<string, unknown> | null): Record<string, number> {
  const merged = { ...own };
  for (const key of Object.keys(more ?? {})) merged[key] = Math.max(numberAt(own, key), numberAt(more!, key));
  return merged;
}

function either(own: Record<string, boolean>, more: Record<string, unknown> | null): Record<string, boolean> {
  const merged = { ...own };
  for (const [key, value] of Object.entries(more ?? {})) if (value) merged[key] = true;
  return merged;
}

function mergeLook(save: PlayerSave, row: ProfileRow): Pick<PlayerSave, "equipped" | "customColor"> {
  const { equipped, customColor } = save;
  if (!hasLook(row)) return { equipped, customColor };
  const code = row.color_id ?? "";
  const custom = customHexOf(code);
  const color = custom ? CUSTOM_COLOR_ID : isColorId(code) ? code : equipped.color;
  return {
    equipped: { ...equipped, character: legacyCharacterId(row.character_id), color },
    customColor: custom ?? customColor,
  };
}

/** Joins the row into the save, so that nothing earned on any device is lost. */
export function mergeProfileIntoSave(save: PlayerSave, row: ProfileRow): PlayerSave {
  const { owned, campaign, play } = save;
  const stars = highest(campaign.stars, row.campaign_stars);
  // The staff may also take bonus stars back, so the row alone decides.
  const bonus = numberAt(row.campaign_stars ?? {}, BONUS_STARS_KEY);
  if (bonus > 0) stars[BONUS_STARS_KEY] = bonus;
  else delete stars[BONUS_STARS_KEY];
  return {
    ...save,
    ...mergeLook(save, row),
    owned: {
      ...owned,
      characters: [...new Set(union(owned.characters, row.owned_characters).map(legacyCharacterId))],
      colors: union(owned.colors, row.owned_colors),
      hats: union(owned.hats, row.owned_hats),
    },
    campaign: {
      stars,
      best: highest(campaign.best, row.campaign_best),
      claimed: either(campaign.claimed, row.campaign_claimed),
    },
    play: {
      stage: Math.max(play.stage, row.play_stage ?? 0),
      cleared: either(play.cleared, row.play_cleared),
    },
  };
}

// ---------------------------------------------------------------- from the save to the row

let enabled = false;
/** The progress that was pushed last, as text. */
let pushed = "";
/** The same before it was sorted: most stores change none of it, and this tells so at less cost. */
let pushedUnsorted = "";
/** Whether the last push failed to arrive. */
let lost = false;
/** Ends with the last push; each waits for the one before. */
let pushes: Promise<void> = Promise.resolve();

/** Off also forgets what was pushed last. */
export function setCloudSyncEnabled(on: boolean): void {
  enabled = on;
  if (!on) pushed = "";
}

function sortedMap<T>(map: Record<string, T>): Record<string, T> {
  const sorted: Record<string, T> = {};
  for (const key of Object.keys(map).sort()) sorted[key] = map[key];
  return sorted;
}

/** The progress of a save, as the server takes it. Equal progress gives equal text. */
function progressOf({ owned, campaign, play }: PlayerSave) {
  const { [BONUS_STARS_KEY]: _bonus, ...stars } = campaign.stars;
  return {
    p_owned_characters: [...owned.characters].sort(),
    p_owned_colors: [...owned.colors].sort(),
    p_owned_hats: [...owned.hats].sort(),
    p_campaign_stars: sortedMap(stars),
    p_campaign_best: sortedMap(campaign.best),
    p_campaign_claimed: sortedMap(campaign.claimed),
    p_play_stage: Math.min(MAX_PLAY_STAGE, Math.max(0, Math.floor(play.stage) || 0)),
    p_play_cleared: sortedMap(play.cleared),
  };
}

/** Settles with the last push; never fails. */
export function pushSaveToCloud(save: PlayerSave): Promise<void> {
  const { characters, colors, hats } = save.owned;
  const unsorted = JSON.stringify([characters, colors, hats, save.campaign, save.play]);
  if (pushed && unsorted === pushedUnsorted) return pushes;
  pushedUnsorted = unsorted;
  const progress = progressOf(save);
  const text = JSON.stringify(progress);
  if (text === pushed) return pushes;
  pushed = text;
  lost = false;
  const accountId = deviceOwner();
  pushes = pushes
    .then(async () => {
      // Another account may have signed in while this push waited.
      if ((await requireUserId()) === accountId) await callRpc("sync_my_game_progress", progress);
    })
    .catch(() => {
      lost ||= pushed === text;
    });
  return pushes;
}

/** Tries the last push again where it did not arrive. Settles with it; never fails. */
export function repeatLostPush(): Promise<void> {
  if (!enabled || !lost) return pushes;
  pushed = "";
  return pushSaveToCloud(loadSave());
}

export function maybePushSave(save: PlayerSave): void {
  if (enabled) void pushSaveToCloud(save);
}

saveHooks.stored = maybePushSave;

/**
 * Binds the device save to the account: gives the save, or a fresh one when it was another account's. Throws
 * when the device refuses the write.
 */
export function localCacheFor(accountId: string, save: PlayerSave): PlayerSave {
  const owner = deviceOwner();
  setDeviceOwner(accountId);
  if (owner === null || owner === accountId) return save;
  pushed = "";
  return defaultSave();
}
