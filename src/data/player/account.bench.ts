/*
 * Measures what one incoming profile row costs a player who owns everything: reading the local
 * save, merging the row into it, storing the result and starting the push. It builds the save from
 * the whole catalogue and derives the row from it, so both sides of the merge carry long lists.
 * The storage must be installed before the first store and is removed after the last slice.
 */
import { type BenchRow, meanTime } from "../../core/bench";
import { CAMPAIGN_LEVELS } from "../campaign/campaignTable";
import { CHARACTERS } from "../catalogue/characters";
import { COLORS } from "../catalogue/colorCatalogue";
import { GLASSES } from "../catalogue/glasses";
import { HATS } from "../catalogue/hats";
import { SHIRTS } from "../catalogue/shirts";
import type { PlayerSave, ProfileRow } from "../types";
import { localCacheFor, mergeProfileIntoSave, pushSaveToCloud } from "./cloudSync";
import { defaultSave, loadSave, storeSave } from "./save";

const ids = (items: readonly { id: string }[]): string[] => items.map(({ id }) => id);
const byLevel = <T>(value: T): Record<string, T> =>
  Object.fromEntries(CAMPAIGN_LEVELS.map(({ id }) => [id, value]));

/** A save that owns everything. */
function fullSave(): PlayerSave {
  const save = defaultSave();
  Object.assign(save.owned, { characters: ids(CHARACTERS), colors: ids(COLORS), hats: ids(HATS) });
  Object.assign(save.owned, { shirts: ids(SHIRTS), glasses: ids(GLASSES) });
  save.campaign = { stars: byLevel(3), best: byLevel(61.4), claimed: byLevel(true) };
  return save;
}

/**
 * Passes the lists and maps of the save on by reference, so row and save agree in them from the
 * start. Only these columns are filled, which is why the caller has to cast the result.
 */
function rowOf({ owned, campaign }: PlayerSave): Partial<ProfileRow> {
  return {
    id: "ana",
    character_id: "fox",
    color_id: "custom:#12ab34",
    owned_characters: owned.characters,
    owned_colors: owned.colors,
    owned_hats: owned.hats,
    campaign_stars: campaign.stars,
    campaign_best: campaign.best,
    campaign_claimed: campaign.claimed,
  };
}

/** The parts of a browser that a store needs, where there is none. */
function installStorage(): () => void {
  const texts = new Map<string, string>();
  const localStorage = {
    // Storage answers null for a missing key, where a Map answers undefined.
    getItem: (key: string) => texts.get(key) ?? null,
    setItem: (key: string, text: string) => void texts.set(key, text),
    removeItem: (key: string) => void texts.delete(key),
  };
  const browser = { localStorage, window: { dispatchEvent: () => true } };
  Object.assign(globalThis, browser);
  // Takes the globals away again, so that whatever runs later in this process doesn't mistake it
  // for a browser.
  return () => {
    for (const name of Object.keys(browser)) Reflect.deleteProperty(globalThis, name);
  };
}

const SLICES = 20;

export default [
  {
    name: "one new profile row, with a save that owns everything",
    limit: 5,
    async run() {
      const uninstall = installStorage();
      const save = fullSave();
      const row = rowOf(save) as ProfileRow;
      storeSave(save);
      let total = 0;
      for (let i = 0; i < SLICES; i++) {
        total += meanTime(() => {
          const merged = mergeProfileIntoSave(localCacheFor(row.id, loadSave()), row);
          storeSave(merged);
          // Not awaited: the time covers starting the push, not its answer.
          void pushSaveToCloud(merged);
        }, 10);
        // What follows each store runs between the slices, or the saves would pile up.
        await Promise.resolve();
      }
      uninstall();
      // Each slice adds its own mean, so the sum is divided by the number of slices.
      return total / SLICES;
    },
  },
] satisfies BenchRow[];
