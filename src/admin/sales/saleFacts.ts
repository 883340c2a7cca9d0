/** How the staff's lists name sets, sales and times. */
import { CATALOGUE, type CatalogueItem, findItem, type ShopCategory } from "../../data/catalogue/items";
import { type ShopSale, type ShopSet, setItems } from "../../menus/shop/sales/salesStore";
import type { WearableCategory } from "../../menus/shop/wardrobe";

export const SET_CATEGORIES = ["hats", "glasses", "shirts"] as const;

export type SaleCollection = { id: string } & Record<WearableCategory, CatalogueItem[]>;

export const itemName = (category: ShopCategory, id: string): string => findItem(category, id)?.name ?? id;

export const pricedItems = (category: WearableCategory): CatalogueItem[] =>
  CATALOGUE[category].filter(({ price }) => price > 0);

/** The collections of which a set can be made. An item's id begins with its collection and a hyphen. */
export function saleCollections(): SaleCollection[] {
  const found = new Map<string, SaleCollection>();
  for (const category of SET_CATEGORIES) {
    for (const item of CATALOGUE[category].filter(({ id }) => id.includes("-"))) {
      const [id] = item.id.split("-");
      const collection = found.get(id) ?? { id, hats: [], glasses: [], shirts: [] };
      collection[category].push(item);
      found.set(id, collection);
    }
  }
  return [...found.values()].filter((collection) =>
    SET_CATEGORIES.every((slot) => collection[slot].length > 0),
  );
}

export function setLabel(set: ShopSet): string {
  const names = setItems(set).map(({ category, id }) => itemName(category, id));
  return `${set.collection.toUpperCase()}${set.builtin ? "" : " (custom)"} - ${names.join(" / ")}`;
}

export function saleLabel({ set_id, category, item_id }: ShopSale, sets: readonly ShopSet[]): string {
  const set = sets.find(({ id }) => id === set_id);
  if (set) return `SET ${set.collection.toUpperCase()}`;
  return category && item_id ? `${category.toUpperCase()}: ${itemName(category, item_id)}` : "?";
}

/** `now` is the server's time. */
export function saleStatus({ starts_at, ends_at }: ShopSale, now: string): "ENDED" | "COMING" | "RUNNING" {
  if (Date.parse(ends_at) <= Date.parse(now)) return "ENDED";
  return Date.parse(starts_at) > Date.parse(now) ? "COMING" : "RUNNING";
}

/** An instant as a date-and-time field holds it: on the viewer's clock, to the minute. */
export function localDateTimeInput(ms: number): string {
  return new Date(ms - new Date(ms).getTimezoneOffset() * 60_000).toISOString().slice(0, 16);
}
