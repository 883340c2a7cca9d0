import type { Personality } from "../types";

/** Names, species and personalities of offline bots; bot k takes entry k - 1 of each, wrapping around. */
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

export const BOT_PERSONALITIES: readonly Personality[] = [
  "EXPLORER",
  "AGGRESSIVE",
  "DEFENSIVE",
  "COLLECTOR",
  "RISKY",
];
