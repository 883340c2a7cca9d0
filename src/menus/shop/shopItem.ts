import {
  type CatalogueItem,
  type Currency,
  findItem,
  itemCurrency,
  type ShopCategory,
} from "../../data/catalogue/items";
import type { ItemRarity, PlayerSave } from "../../data/types";
import type { ShopSalesView } from "./sales/salesStore";
import { isWearable, ownsItem } from "./wardrobe";

/** An item as it is offered to this player now. */
export interface ShopItem {
  category: ShopCategory;
  id: string;
  name: string;
  rarity: ItemRarity;
  currency: Currency;
  /** The catalogue's price; below 0 for what is not for sale. */
  base: number;
  /** With the best sale that covers it. */
  price: number;
  owned: boolean;
}

export function shopItem(
  save: PlayerSave,
  category: ShopCategory,
  item: CatalogueItem,
  sales?: ShopSalesView,
): ShopItem {
  const { id, name, rarity, price: base } = item;
  return {
    category,
    id,
    name,
    rarity,
    currency: itemCurrency(category, id),
    base,
    price: sales && isWearable(category) ? sales.price(category, id, base) : base,
    owned: ownsItem(save, category, item),
  };
}

/** Null for an id that this build's catalogue lacks. */
export function findShopItem(
  save: PlayerSave,
  category: ShopCategory,
  id: string | null,
  sales: ShopSalesView,
): ShopItem | null {
  const item = findItem(category, id);
  return item ? shopItem(save, category, item, sales) : null;
}
