import { worldName } from "../../../data/campaign/campaign";
import type { Translator } from "../../../i18n/translate";
import type { ShopSet } from "./salesStore";

/** Collections that have a label of their own; every other one is named after its world. */
const NAMED_SALE_COLLECTIONS = [
  "heroes",
  "bossrush",
  "island",
  "cool",
  "live",
  "halloween",
  "hiphop",
  "neo",
] as const;
/** The items of the world "magic" have ids that begin with "forest". */
const SALE_COLLECTION_ALIASES = new Map([["forest", "magic"]]);

export function saleSetName({ collection }: ShopSet, t: Translator): string {
  const named = NAMED_SALE_COLLECTIONS.find((one) => one === collection);
  const name = named
    ? t(`sales.col.${named}`)
    : worldName(SALE_COLLECTION_ALIASES.get(collection) ?? collection, t);
  return t("sales.setOf", { name });
}
