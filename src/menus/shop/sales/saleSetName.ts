import type { Translator } from "../../../i18n/translate";
import type { ShopSet } from "./salesStore";

/** Collections that have a label of their own; every other one is named after its world. */
const NAMED_SALE_COLLECTIONS = ["heroes", "bossrush", "island", "cool", "live", "halloween", "hiphop", "neo"];
const SALE_COLLECTION_ALIASES = new Map([["forest", "magic"]]);

export function saleSetName({ collection }: ShopSet, t: Translator): string {
  const label = NAMED_SALE_COLLECTIONS.includes(collection)
    ? `sales.col.${collection}`
    : `world.${SALE_COLLECTION_ALIASES.get(collection) ?? collection}.name`;
  return t("sales.setOf", { name: t(label) });
}
