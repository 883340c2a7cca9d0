import type { ItemRarity } from "../types";
import { CHARACTERS, isHero } from "./characters";
import { COLORS } from "./colorCatalogue";
import { GLASSES } from "./glasses";
import { HATS, isDiamondHat } from "./hats";
import { SHIRTS } from "./shirts";

/** What the shop sells, in the order of its tabs. */
export const SHOP_CATEGORIES = ["characters", "colors", "hats", "shirts", "glasses"] as const;

export type ShopCategory = (typeof SHOP_CATEGORIES)[number];

/** What every catalogue record has. */
export interface CatalogueItem {
  id: string;
  name: string;
  rarity: ItemRarity;
  /** 0 is owned by everyone, -1 is not for sale. */
  price: number;
}

/** The server sells by its own list, which `npm run catalog` writes from this one. */
export const CATALOGUE: Record<ShopCategory, readonly CatalogueItem[]> = {
  characters: CHARACTERS,
  colors: COLORS,
  hats: HATS,
  shirts: SHIRTS,
  glasses: GLASSES,
};

export function findItem(category: ShopCategory, id: string | null): CatalogueItem | undefined {
  return CATALOGUE[category].find((item) => item.id === id);
}

export type Currency = "coins" | "diamonds";

/** The currency an item is sold for. */
export function itemCurrency(category: ShopCategory, id: string): Currency {
  if (category === "shirts" || category === "glasses") return "diamonds";
  if (category === "hats") return isDiamondHat(id) ? "diamonds" : "coins";
  return category === "characters" && isHero(id) ? "diamonds" : "coins";
}
