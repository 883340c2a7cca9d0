/** The staff's side of the shop's sales. Each call fails with the server's message. */
import { callRpc } from "../../core/rpc";
import type { ShopSalesState, ShopSet } from "../../menus/shop/sales/salesStore";
import type { WearableCategory } from "../../menus/shop/wardrobe";
import { sendChange } from "../sendChange";

/** Of a set, or else of one item. */
export interface NewSale {
  /**
   * Decides the kind of sale: with a set id, `category` and `itemId` are ignored.
   */
  setId?: string;
  category?: WearableCategory;
  itemId?: string;
  pct: number;
  /** ISO times. */
  startsAt: string;
  endsAt: string;
  featured: boolean;
}

/**
 * Reads without changing anything, so it calls `callRpc` directly; the calls below go through
 * `sendChange`.
 */
export const adminListSales = (): Promise<ShopSalesState> => callRpc("admin_list_sales");

export function adminCreateSale(sale: NewSale): Promise<unknown> {
  // With `setId` "a" and `itemId` "b" the item is dropped and `p_item_id` is null. What doesn't
  // apply is sent as null, because JSON would leave out an undefined field.
  const item = sale.setId ? null : sale;
  return sendChange("admin_create_sale", {
    p_set_id: sale.setId ?? null,
    p_category: item?.category ?? null,
    p_item_id: item?.itemId ?? null,
    p_pct: sale.pct,
    p_starts: sale.startsAt,
    p_ends: sale.endsAt,
    p_featured: sale.featured,
  });
}

/**
 * Serves for a running sale and for one that hasn't started.
 */
export const adminEndSale = (saleId: string): Promise<unknown> =>
  sendChange("admin_end_sale", { p_sale_id: saleId });

/**
 * Takes a set without `id` and `builtin`, as neither is the caller's to choose.
 */
export function adminSaveSet({
  collection,
  hat,
  glasses,
  shirt,
}: Omit<ShopSet, "id" | "builtin">): Promise<unknown> {
  return sendChange("admin_save_set", {
    p_collection: collection,
    p_hat: hat,
    p_glasses: glasses,
    p_shirt: shirt,
  });
}

/**
 * `SetEditor` offers this only for sets that aren't built in.
 */
export const adminDeleteSet = (setId: string): Promise<unknown> =>
  sendChange("admin_delete_set", { p_set_id: setId });
