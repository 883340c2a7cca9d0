import { CUSTOM_COLOR_ID, isHexColor } from "../../core/color";
import { numberAt } from "../../core/numbers";
import { readText, removeText, writeTextOrThrow } from "../../core/storage";
import type { PlayerSave } from "../types";
import { recordRecentCharacter } from "./recentCharacters";

const KEY = "quillmoor.save.v1";
/** Of an older build; read, never written. */
const OLD_KEY = "verdanmoss.save.v1";
const OWNER_KEY = "quillmoor.save.owner";

/** The entry of `campaign.stars` with the stars that the staff granted. */
export const BONUS_STARS_KEY = "admin_bonus";

/** Sent on the window by every `storeSave`; listeners read the save again, and none of them may store. */
export const SAVE_EVENT = "quillmoor:save";

/** What follows a stored save, once the synchronous work has ended; the cloud sync fills it. */
export const saveHooks: { stored: ((save: PlayerSave) => void) | null } = { stored: null };

export function defaultSave(): PlayerSave {
  return {
    username: "Islander",
    coins: 250,
    credits: 3,
    xp: 0,
    level: 1,
    owned: {
      skins: ["pink"],
      hats: ["none", "straw"],
      shirts: ["none"],
      glasses: ["none"],
      trails: ["classic"],
      characters: ["sunny"],
      colors: ["blue", "green", "yellow", "pink", "orange", "cyan"],
    },
    equipped: {
      skin: "pink",
      hat: "straw",
      shirt: "none",
      glasses: "none",
      trail: "classic",
      character: "sunny",
      color: CUSTOM_COLOR_ID,
    },
    customColor: "#ffd93d", // the character's own
    hatColor: null,
    shirtColor: "#29a9ff",
    shirtAccentColor: "#b9f4ff",
    shirtPrintBg: null,
    glassesColor: "#ffd23f",
    stats: { matches: 0, wins: 0, territory: 0, powerUps: 0, eliminations: 0, boxes: 0 },
    campaign: { stars: {}, best: {}, claimed: {} },
    play: { stage: 0, cleared: {} },
  };
}

type Fields = Record<string, unknown>;

function isSameKind(a: unknown, b: unknown): boolean {
  // XP beyond this would keep `grantProgress` counting levels for ever: taking a little from them changes nothing.
  if (typeof a === "number" && Math.abs(a) > Number.MAX_SAFE_INTEGER) return false;
  return typeof a === typeof b && (a === null) === (b === null) && Array.isArray(a) === Array.isArray(b);
}

/** The stored fields over the defaults; a field whose kind is wrong keeps its default. */
function overlay<T extends object>(defaults: T, stored: unknown): T {
  const merged: Fields = { ...defaults, ...(stored as Fields | undefined) };
  for (const [key, value] of Object.entries(defaults)) {
    if (!isSameKind(merged[key], value)) merged[key] = value;
  }
  return merged as T;
}

/** Completes a stored record of any age; fails on one that is no save. */
function readSave(text: string): PlayerSave {
  const stored = JSON.parse(text) as Partial<PlayerSave>;
  const base = defaultSave();
  const owned = overlay(base.owned, stored.owned);
  const equipped = overlay(base.equipped, stored.equipped);
  const { stars, best, claimed } = overlay(base.campaign, stored.campaign);
  const { stage, cleared } = overlay(base.play, stored.play);
  const { hatColor, shirtPrintBg } = stored;
  const stats = { ...base.stats };
  for (const name of Object.keys(stats) as (keyof typeof stats)[]) {
    stats[name] = numberAt(Object(stored.stats), name);
  }
  return {
    ...overlay(base, stored),
    hatColor: typeof hatColor === "string" ? hatColor : null,
    shirtColor: textOr(stored.shirtColor, base.shirtColor),
    shirtAccentColor: textOr(stored.shirtAccentColor, base.shirtAccentColor),
    shirtPrintBg: typeof shirtPrintBg === "string" && isHexColor(shirtPrintBg) ? shirtPrintBg : null,
    glassesColor: textOr(stored.glassesColor, base.glassesColor),
    owned: { ...owned, characters: [...new Set(owned.characters.map(legacyCharacterId))] },
    equipped: { ...equipped, character: legacyCharacterId(equipped.character) },
    stats,
    campaign: { stars, best, claimed },
    play: { stage, cleared },
  };
}

const textOr = (value: unknown, fallback: string): string =>
  typeof value === "string" && value ? value : fallback;

/** The stored save, or a fresh one when there is none or it cannot be read. */
export function loadSave(): PlayerSave {
  const text = readText(KEY) ?? readText(OLD_KEY);
  if (text === null) return defaultSave();
  try {
    return readSave(text);
  } catch {
    return defaultSave();
  }
}

/** Throws when the device refuses the write. */
export function storeSave(save: PlayerSave): void {
  if (typeof window === "undefined") return;
  writeTextOrThrow(KEY, JSON.stringify(save));
  recordRecentCharacter(save.equipped.character);
  window.dispatchEvent(new Event(SAVE_EVENT));
  Promise.resolve(save)
    .then(saveHooks.stored)
    .catch(() => {});
}

/** The account that the stored save belongs to; null on a device that never signed in. */
export function deviceOwner(): string | null {
  return readText(OWNER_KEY);
}

/** Writes the owner, or forgets it. Throws when the device refuses the write. */
export function setDeviceOwner(accountId: string | null): void {
  if (typeof window === "undefined") return;
  if (accountId === null) removeText(OWNER_KEY);
  else writeTextOrThrow(OWNER_KEY, accountId);
}

/** Maps the character ids of older builds to today's. */
export function legacyCharacterId(id: string): string {
  if (id === "bubble") return "sunny";
  return id === "minibot" ? "robo" : id;
}
