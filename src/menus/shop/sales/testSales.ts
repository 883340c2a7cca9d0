/** What the server says in a week of sales, for tests and pictures. */
import type { ShopSale, ShopSalesState } from "./salesStore";

const HOUR_MS = 3_600_000;

/** `now` is the server's time. */
export function testSales(now = Date.now()): ShopSalesState {
  // Times are relative to `now`, so the same sales are running whenever the sample is made.
  const inHours = (hours: number): string => new Date(now + hours * HOUR_MS).toISOString();
  // `of` is spread last and can replace any default, as the coming sale does with its start.
  const sale = (id: string, pct: number, hours: number, of: Partial<ShopSale>): ShopSale => ({
    ...{ id, pct, set_id: null, category: null, item_id: null, featured: false },
    ...{ starts_at: inHours(-1), ends_at: inHours(hours), ...of },
  });
  // At `now` four sales run. The set and the spyglass sale overlap on one item, to show that the
  // larger discount counts; the visor has one sale that is over and one still to come, so it keeps
  // its full price.
  return {
    now: inHours(0),
    sets: [
      {
        ...{ id: "set-pirate", collection: "pirate", builtin: true },
        ...{ hat: "pirate-tricorn", glasses: "pirate-spyglass", shirt: "pirate-sailor" },
      },
    ],
    sales: [
      sale("beanie", 25, 0.5, { category: "hats", item_id: "beanie" }),
      sale("pirates", 30, 7.4, { set_id: "set-pirate" }),
      sale("spyglass", 50, 60, { category: "glasses", item_id: "pirate-spyglass" }),
      sale("cap", 40, 3, { category: "hats", item_id: "cap" }),
      sale("over", 90, -0.5, { category: "hats", item_id: "visor", featured: true }),
      sale("coming", 90, 5, { category: "hats", item_id: "visor", starts_at: inHours(1) }),
    ],
  };
}
