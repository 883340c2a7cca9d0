/*
 * Holds the colours a player can equip and turns an equipped colour id into the two shades used
 * for drawing. Hand-written rows and generated ones are joined into COLORS, which the shop
 * catalogue in items.ts lists and from which the id map is built once at load. resolveColor reads
 * that map for both saves and profile rows in look.ts, and handles the custom colour itself
 * because its shade comes from the player.
 */
import {
  type ColorFamily,
  type ColorPair,
  type ColorTone,
  CUSTOM_COLOR_ID,
  colorPair,
  DEFAULT_CUSTOM_COLOR,
  GENERATED_COLORS,
  isHexColor,
} from "../../core/color";
import type { ItemRarity } from "../types";

export interface ColorDef extends ColorPair {
  id: string;
  name: string;
  /**
   * For a colour won by level, the level stands both in the unlock text and in
   * LEVEL_REWARD_COLORS, so change both together: galaxy says "Reach level 8" and maps to 8.
   */
  rarity: ItemRarity;
  /** English label of how the colour is had. */
  unlock: string;
  /** Coins; 0 is owned by everyone, -1 comes only with a player level. */
  price: number;
  /**
   * Goes with the base shade, not the light one: Rainbow has a pink base and a blue light, and
   * sits in Pinks.
   */
  family: ColorFamily;
  tone: ColorTone;
}

// biome-ignore format: one line a colour
const NAMED_COLORS: readonly ColorDef[] = [
  { id: "blue", name: "Blue", base: "#4aa8ff", light: "#a5d5ff", rarity: "COMMON", unlock: "Starter", price: 0, family: "Blues", tone: "Classic" },
  { id: "green", name: "Green", base: "#57d97b", light: "#aef0bf", rarity: "COMMON", unlock: "Starter", price: 0, family: "Greens", tone: "Classic" },
  { id: "yellow", name: "Yellow", base: "#ffc73d", light: "#ffe6a1", rarity: "COMMON", unlock: "Starter", price: 0, family: "Yellows", tone: "Classic" },
  { id: "pink", name: "Pink", base: "#ff5ea8", light: "#ffa6d1", rarity: "COMMON", unlock: "Starter", price: 0, family: "Pinks", tone: "Classic" },
  { id: "orange", name: "Orange", base: "#ff8b3d", light: "#ffd0a1", rarity: "COMMON", unlock: "Starter", price: 0, family: "Oranges", tone: "Classic" },
  { id: "cyan", name: "Cyan", base: "#2fd6e0", light: "#b0f4f8", rarity: "COMMON", unlock: "Starter", price: 0, family: "Cyans", tone: "Classic" },
  { id: "lime", name: "Lime", base: "#a6e831", light: "#dcf7a8", rarity: "COMMON", unlock: "Starter", price: 0, family: "Greens", tone: "Classic" },
  { id: "purple", name: "Purple", base: "#9b5bff", light: "#c9a6ff", rarity: "COMMON", unlock: "Starter", price: 0, family: "Purples", tone: "Classic" },
  { id: "ocean", name: "Ocean", base: "#12b5c9", light: "#8ff0f0", rarity: "RARE", unlock: "Shop", price: 4360, family: "Cyans", tone: "Classic" },
  { id: "sunset", name: "Sunset", base: "#ff6b5b", light: "#ffc59b", rarity: "RARE", unlock: "Shop", price: 4360, family: "Reds", tone: "Classic" },
  { id: "tropical", name: "Tropical", base: "#ff9f1c", light: "#ffe0a3", rarity: "RARE", unlock: "Reach level 4", price: -1, family: "Oranges", tone: "Classic" },
  { id: "neon", name: "Neon Glow", base: "#39ff9e", light: "#c3ffe4", rarity: "EPIC", unlock: "Shop", price: 5020, family: "Greens", tone: "Neon" },
  { id: "galaxy", name: "Galaxy", base: "#6c4dff", light: "#c1b0ff", rarity: "EPIC", unlock: "Reach level 8", price: -1, family: "Purples", tone: "Classic" },
  { id: "crystal", name: "Crystal", base: "#79e6ff", light: "#d9f8ff", rarity: "EPIC", unlock: "Shop", price: 5020, family: "Cyans", tone: "Pastel" },
  { id: "golden", name: "Golden", base: "#ffb02e", light: "#ffe1a0", rarity: "LEGENDARY", unlock: "Shop", price: 6200, family: "Yellows", tone: "Metal" },
  { id: "aurora", name: "Aurora", base: "#4be3c1", light: "#c9b6ff", rarity: "MYTHIC", unlock: "Reach level 12", price: -1, family: "Cyans", tone: "Classic" },
  { id: "rainbow", name: "Rainbow", base: "#ff5ea8", light: "#7be3ff", rarity: "MYTHIC", unlock: "Reach level 16", price: -1, family: "Pinks", tone: "Neon" },
];

export const COLORS: readonly ColorDef[] = [
  ...NAMED_COLORS,
  ...GENERATED_COLORS.map((color): ColorDef => ({ ...color, rarity: "COMMON", unlock: "Free", price: 0 })),
];

const COLORS_BY_ID = new Map(COLORS.map((color) => [color.id, color]));
/**
 * The "pink" row must stay in the list. The assertion hides a missing row from the type checker,
 * and resolveColor would then throw on the first unknown id.
 */
const FALLBACK_COLOR = COLORS_BY_ID.get("pink")!;

/** The player level that grants a colour. */
export const LEVEL_REWARD_COLORS: Readonly<Record<string, number>> = {
  tropical: 4,
  galaxy: 8,
  aurora: 12,
  rainbow: 16,
};

/**
 * Matches the exact id, so a colour code or an id in other letter case is not found.
 */
export function isColorId(id: string): boolean {
  return COLORS_BY_ID.has(id);
}

/**
 * The colours of an equipped colour. Colour codes ("custom:#rrggbb") are not ids: ask `resolveColorCode`
 * first, or every custom colour turns pink.
 */
export function resolveColor(
  id: string,
  customHex?: string | null,
): ColorPair & { id: string; name: string } {
  if (id === CUSTOM_COLOR_ID) {
    // A custom colour that is null, absent or not a hex colour gives the default one, so an
    // equipped custom colour still has shades to draw.
    const hex = customHex && isHexColor(customHex) ? customHex : DEFAULT_CUSTOM_COLOR;
    return { id, name: "Custom", ...colorPair(hex) };
  }
  // An unknown id comes back as pink in full: the returned id is "pink" with base #ff5ea8, not the
  // id that was asked for.
  const color = COLORS_BY_ID.get(id) ?? FALLBACK_COLOR;
  return { id: color.id, name: color.name, base: color.base, light: color.light };
}
