/*
 * Checks that a hat counts as owned when it costs nothing or when its id is in the save's list of
 * hats.
 */
import { expect, test } from "vitest";
import type { ShopCategory } from "../../data/catalogue/items";
import { defaultSave } from "../../data/player/save";
import { addItem, ownsItem } from "./wardrobe";

// A price of -1 is not 0, so such a hat needs its id in the list.
test.each<[string, price: number, listedIn: ShopCategory | null, owned: boolean]>([
  ["that is free", 0, null, true],
  ["that was not bought", 500, null, false],
  ["that was bought", 500, "hats", true],
  ["whose id was bought as a shirt", 500, "shirts", false],
  ["that is not for sale", -1, null, false],
  ["that is not for sale, and was a gift", -1, "hats", true],
])("who owns a hat %s", (_name, price, listedIn, owned) => {
  const save = listedIn ? addItem(defaultSave(), listedIn, "star") : defaultSave();
  expect(ownsItem(save, "hats", { id: "star", name: "Star", rarity: "RARE", price })).toBe(owned);
});
