/** Names, species and personalities of offline bots; bot k takes entry k - 1 of each, wrapping around. */
import { lighten } from "../../core/color";
import type { EntityLook, Personality } from "../types";

/**
 * Entry 12 starts over with "Coco".
 */
export const BOT_NAMES: readonly string[] = [
  "Coco",
  "Mango",
  "Pebble",
  "Splash",
  "Zorp",
  "Nimbus",
  "Sushi",
  "Pixel",
  "Momo",
  "Bloop",
  "Yuzu",
  "Ziggy",
];

export const BOT_SPECIES: readonly string[] = [
  "fox",
  "beachbot",
  "greenalien",
  "flamingo",
  "axolotl",
  "jellybot",
  "redpanda",
  "starling",
  "pixelbot",
  "cosmicblob",
  "capybara",
  "magicalbunny",
];

/**
 * Five kinds against twelve names and species, so a name changes its personality on each round:
 * "Coco" is an EXPLORER as entry 0 and DEFENSIVE as entry 12. The same combination returns after
 * 60 entries.
 */
export const BOT_PERSONALITIES: readonly Personality[] = [
  "EXPLORER",
  "AGGRESSIVE",
  "DEFENSIVE",
  "COLLECTOR",
  "RISKY",
];

export function botLook(entry: number, base: string): EntityLook {
  return {
    name: BOT_NAMES[entry % BOT_NAMES.length],
    base,
    light: lighten(base),
    hat: "",
    species: BOT_SPECIES[entry % BOT_SPECIES.length],
  };
}

/**
 * Entries must be whole and not negative, since -1 % 5 is -1 and finds nothing.
 */
export function botPersonality(entry: number): Personality {
  return BOT_PERSONALITIES[entry % BOT_PERSONALITIES.length];
}
