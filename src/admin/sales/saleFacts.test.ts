/*
 * Checks three sales helpers against fixed instants and the shop's own catalogue: the text of a
 * time field, the status of a sale and the collections that sets are made from.
 */
import { afterEach, expect, test, vi } from "vitest";
import { testSales } from "../../menus/shop/sales/testSales";
import { localDateTimeInput, SET_CATEGORIES, saleCollections, saleStatus } from "./saleFacts";

afterEach(() => vi.unstubAllEnvs());

test("a time field follows the viewer's clock across the change to summer time", () => {
  vi.stubEnv("TZ", "America/New_York");
  // New York is at UTC-5 on this day and at UTC-4 on the next, hence 12:00 and then 13:00. The 59
  // seconds are cut off, not rounded up.
  expect(localDateTimeInput(Date.parse("2026-03-07T17:00:59Z"))).toBe("2026-03-07T12:00");
  expect(localDateTimeInput(Date.parse("2026-03-08T17:00:00Z"))).toBe("2026-03-08T13:00");
});

test("a sale runs by the server's time, from its first instant to before its last", () => {
  const [sale] = testSales(0).sales;
  const statuses = ["1969-01-01T00:00Z", sale.starts_at, sale.ends_at].map((now) => saleStatus(sale, now));
  expect(statuses).toEqual(["COMING", "RUNNING", "ENDED"]);
});

test("every collection on offer makes a set that the server takes", () => {
  const collections = saleCollections();
  expect(collections.map(({ id }) => id)).toEqual(expect.arrayContaining(["cool", "live", "halloween"]));
  const items = collections.flatMap((collection) => SET_CATEGORIES.flatMap((slot) => collection[slot]));
  expect(items.filter(({ price }) => price <= 0)).toEqual([]);
});
