import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type BackendStandIn, useBackendStandIn } from "../../../data/player/backendStandIn";
import { defaultSave } from "../../../data/player/save";
import { translate } from "../../../i18n/translate";
import { addItem } from "../wardrobe";
import { saleTotals, setPieces } from "./deals";
import { salePrice } from "./salePrice";
import { saleSetName } from "./saleSetName";
import { refreshShopSales, salesStore } from "./salesStore";
import { testSales } from "./testSales";

const HOUR_MS = 3_600_000;
let backend: BackendStandIn;
beforeEach(() => {
  backend = useBackendStandIn();
});
// Some tests set the system time, which would otherwise carry over into the next one.
afterEach(() => vi.useRealTimers());

async function salesOf(reply: () => unknown) {
  backend.procedures.get_shop_sales = reply;
  await refreshShopSales();
  return salesStore.get();
}

// Half of 3 is 1.5 and rounds up to 2; 95 percent off 5 leaves 0.25, which is lifted to 1.
test.each([
  [100, 25, 75],
  [3, 50, 2],
  [5, 95, 1],
  [0, 50, 0],
  [100, -5, 100],
  [100, undefined, 100],
])("%d less %s percent is %d", (base, pct, price) => {
  expect(salePrice(base, pct)).toBe(price);
});

test("sales run on the server's clock, and the best one makes the price", async () => {
  // The server's clock stands 500 hours ahead, so by the device's clock none of these sales would
  // have begun.
  const sales = await salesOf(() => testSales(Date.now() + 500 * HOUR_MS));
  expect(sales.active.map(({ id }) => id)).toEqual(["beanie", "pirates", "spyglass", "cap"]);
  // The sale marked as featured has ended, so the first running sale of a set takes its place.
  expect(sales.featured?.id).toBe("pirates");
  const save = addItem(defaultSave(), "shirts", "pirate-sailor");
  // The shirt is owned and costs nothing. The hat takes the set's 30 percent, 5800 to 4060; the
  // glasses take their own 50 percent instead, 75 to 37.5, rounded up to 38.
  expect(saleTotals(setPieces(save, sales.setById("set-pirate")!, sales))).toEqual([
    { currency: "coins", base: 5800, price: 4060 },
    { currency: "diamonds", base: 75, price: 38 },
  ]);
});

test("without an answer the last sales stay, each until its end", async () => {
  await salesOf(() => testSales());
  // After 45 minutes the beanie's half hour is over, while the cap's three hours still run.
  vi.setSystemTime(Date.now() + 0.75 * HOUR_MS);
  const sales = await salesOf(() => Promise.reject(new Error("away")));
  expect([sales.price("hats", "beanie", 100), sales.price("hats", "cap", 100)]).toEqual([100, 60]);
});

test("while an answer is on its way, a sale that is over makes no price", async () => {
  const shown = await salesOf(() => testSales());
  // This request never settles, so the second refresh joins it and only the view rebuilt at the
  // start of a refresh can change the prices.
  backend.procedures.get_shop_sales = () => new Promise(() => {});
  const prices = [shown.price("hats", "cap", 100)];
  // The steps add up: the prices are read after 1 hour and after 4, when the cap's sale is over
  // too.
  for (const hours of [1, 3]) {
    vi.setSystemTime(Date.now() + hours * HOUR_MS);
    void refreshShopSales();
    const { price } = salesStore.get();
    prices.push(price("hats", "beanie", 100), price("hats", "cap", 100));
  }
  expect(prices).toEqual([60, 100, 60, 100, 100]);
});

test.each(["forest", "neo", "hiphop", "pirate"])("a set of the collection %s has a name", (collection) => {
  // The pattern allows no dot, so a bare text key in place of a name would fail.
  expect(saleSetName({ ...testSales().sets[0], collection }, translate)).toMatch(/^[^.]+ Set$/);
});
