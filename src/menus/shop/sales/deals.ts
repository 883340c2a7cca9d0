import type { Currency } from "../../../data/catalogue/items";
import type { CharacterLook, PlayerSave } from "../../../data/types";
import { findShopItem, type ShopItem } from "../shopItem";
import { isWearable, tryOnLook } from "../wardrobe";
import { type ShopSale, type ShopSalesView, type ShopSet, setItems } from "./salesStore";

/** A running sale with what it offers: the pieces of a set, or one item. */
export interface Deal {
  sale: ShopSale;
  set: ShopSet | null;
  pieces: ShopItem[];
}

export interface SaleTotal {
  currency: Currency;
  base: number;
  price: number;
}

export function setPieces(save: PlayerSave, set: ShopSet, sales: ShopSalesView): ShopItem[] {
  return setItems(set).flatMap(({ category, id }) => findShopItem(save, category, id, sales) ?? []);
}

/** Null when the sale's set or item is unknown here. */
export function dealOf(save: PlayerSave, sale: ShopSale, sales: ShopSalesView): Deal | null {
  const set = sales.setById(sale.set_id);
  if (set) return { sale, set, pieces: setPieces(save, set, sales) };
  const item = isWearable(sale.category) && findShopItem(save, sale.category, sale.item_id, sales);
  return item ? { sale, set: null, pieces: [item] } : null;
}

/** What the pieces that are not owned cost, in each currency that is due; empty when all are owned. */
export function saleTotals(pieces: ShopItem[]): SaleTotal[] {
  const coins: SaleTotal = { currency: "coins", base: 0, price: 0 };
  const diamonds: SaleTotal = { currency: "diamonds", base: 0, price: 0 };
  for (const { owned, currency, base, price } of pieces) {
    if (owned) continue;
    const total = currency === "coins" ? coins : diamonds;
    total.base += base;
    total.price += price;
  }
  return [coins, diamonds].filter(({ base }) => base > 0);
}

/** The player wearing the pieces. */
export function saleLook(save: PlayerSave, pieces: ShopItem[]): CharacterLook {
  return tryOnLook(save, Object.fromEntries(pieces.map(({ category, id }) => [category, id])));
}
