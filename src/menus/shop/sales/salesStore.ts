/** The one copy of the server's sales, for every screen that shows a price. */
import { useEffect } from "react";
import { callRpc } from "../../../core/rpc";
import { createStore, useStore } from "../../../core/store";
import type { ShopCategory } from "../../../data/catalogue/items";
import { useVisibleInterval } from "../../../shell/kit/useVisibleInterval";
import { salePrice } from "./salePrice";

export interface ShopSet {
  id: string;
  /** A world's id, or the name of a collection. */
  collection: string;
  hat: string;
  glasses: string;
  shirt: string;
  /** False for a set that the staff made. */
  builtin: boolean;
}

export const setItems = ({ hat, glasses, shirt }: ShopSet) =>
  [
    { category: "hats", id: hat },
    { category: "glasses", id: glasses },
    { category: "shirts", id: shirt },
  ] as const;

/** Of a set, or of one item. */
export interface ShopSale {
  id: string;
  set_id: string | null;
  category: ShopCategory | null;
  item_id: string | null;
  /** Whole percent off. */
  pct: number;
  /** ISO times. */
  starts_at: string;
  ends_at: string;
  featured: boolean;
}

export interface ShopSalesState {
  /** The server's time when it answered. */
  now: string;
  sets: ShopSet[];
  /** Past, running and future. */
  sales: ShopSale[];
}

export interface ShopSalesView {
  active: ShopSale[];
  /** The deal of the day. */
  featured: ShopSale | null;
  /** What an item of this catalogue price costs now. */
  price(category: ShopCategory, id: string, base: number): number;
  setById(id: string | null): ShopSet | null;
  /** Epoch milliseconds. */
  serverNow(): number;
}

/** The server honours a sale two minutes past its end, so a price that is this old is still good. */
const REFRESH_MS = 60_000;

/** The last reply; `skew` is how far the server's clock runs ahead of the device's. */
let held = { sets: [] as ShopSet[], sales: [] as ShopSale[], at: Number.NEGATIVE_INFINITY, skew: 0 };
let request: Promise<void> | null = null;

function currentView(): ShopSalesView {
  const { sets, sales, skew } = held;
  const serverNow = (): number => Date.now() + skew;
  const setById = (id: string | null): ShopSet | null => sets.find((set) => set.id === id) ?? null;
  const now = serverNow();
  const active = sales.filter((sale) => Date.parse(sale.starts_at) <= now && now < Date.parse(sale.ends_at));

  const discounts = new Map<string, number>();
  for (const { set_id, category, item_id, pct } of active) {
    const set = setById(set_id);
    const covered = set ? setItems(set) : [{ category, id: item_id }];
    for (const item of covered) {
      const key = `${item.category}/${item.id}`;
      discounts.set(key, Math.max(pct, discounts.get(key) ?? 0));
    }
  }

  return {
    active,
    featured: active.find((sale) => sale.featured) ?? active.find((sale) => sale.set_id) ?? active[0] ?? null,
    price: (category, id, base) => salePrice(base, discounts.get(`${category}/${id}`)),
    setById,
    serverNow,
  };
}

export const salesStore = createStore(currentView);

async function askForSales(): Promise<void> {
  try {
    const { now, sets, sales } = await callRpc<ShopSalesState>("get_shop_sales");
    const at = Date.now();
    const skew = Date.parse(now) - at;
    if (Array.isArray(sets) && Array.isArray(sales) && Number.isFinite(skew))
      held = { sets, sales, at, skew };
  } catch {
    // The last reply stays, but its sales end on time: the server would charge more than the card says.
  }
  request = null;
  salesStore.set(currentView());
}

/**
 * Asks the server, or joins the request that is under way. Never fails. A page that has slept may wait long for the
 * answer, so what is over by now ends at once.
 */
export function refreshShopSales(): Promise<void> {
  salesStore.set(currentView());
  request ??= askForSales();
  return request;
}

export function useShopSales(): ShopSalesView {
  useEffect(() => {
    if (Date.now() - held.at >= REFRESH_MS / 2) void refreshShopSales();
  }, []);
  useVisibleInterval(refreshShopSales, REFRESH_MS);
  return useStore(salesStore);
}
