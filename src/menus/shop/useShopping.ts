import { useState } from "react";
import { translate } from "../../i18n/translate";
import type { PanelProps } from "../hub/panelTypes";
import { buyItem, buyShopSet, equip, obstacleTo } from "./money/purchases";
import type { Outcome } from "./money/wallet";
import type { SaleTotal } from "./sales/deals";
import type { ShopSet } from "./sales/salesStore";
import type { ShopItem } from "./shopItem";
import { isWearable, type TryOn } from "./wardrobe";

interface Shopping {
  tryOn: TryOn;
  /** How the last action ended. */
  outcome: Outcome | null;
  /** What the open dialog asks about. */
  pendingItem: ShopItem | null;
  pendingSet: ShopSet | null;
  setOutcome(outcome: Outcome): void;
  /** Another view of the shop opens. */
  startView(): void;
  /** Puts an owned item on, and asks before it buys another one. */
  onShopItemPress(item: ShopItem): void;
  askForSet(set: ShopSet): void;
  confirmItem(item: ShopItem): Promise<void>;
  confirmSet(set: ShopSet, totals: SaleTotal[]): Promise<void>;
  /** Leaves the dialog. */
  cancel(): void;
}

/** What the player tries on and buys during one opening of the shop. */
export function useShopping({ uid, save, setSave }: Pick<PanelProps, "uid" | "save" | "setSave">): Shopping {
  const [tryOn, setTryOn] = useState<TryOn>({});
  const [outcome, setOutcome] = useState<Outcome | null>(null);
  const [pendingItem, setPendingItem] = useState<ShopItem | null>(null);
  const [pendingSet, setPendingSet] = useState<ShopSet | null>(null);
  const shopper = { uid, setSave };

  return {
    tryOn,
    outcome,
    pendingItem,
    pendingSet,
    setOutcome,
    startView() {
      // The hat stays on, so that shirts and glasses can be tried on with it.
      setTryOn({ hats: tryOn.hats });
      setOutcome(null);
    },
    onShopItemPress(item) {
      const { category, id, owned } = item;
      // A guest can't buy shirts and glasses, and so doesn't try them on.
      if (category === "hats" || (isWearable(category) && (owned || uid))) {
        setTryOn({ hats: tryOn.hats, [category]: id });
      }
      const obstacle = owned ? null : obstacleTo(item, save, uid);
      setOutcome(obstacle);
      if (owned) void equip(shopper, category, id).then((result) => result.ok || setOutcome(result));
      else if (!obstacle) setPendingItem(item);
    },
    askForSet(set) {
      setOutcome(uid ? null : { ok: false, text: translate("sales.signIn") });
      if (uid) setPendingSet(set);
    },
    async confirmItem(item) {
      setOutcome(null);
      const result = await buyItem(shopper, item);
      setOutcome(result);
      // Why a hat was not sold for coins stands above the cards, every other refusal in the dialog.
      if (result.ok || (item.category === "hats" && item.currency === "coins")) setPendingItem(null);
    },
    async confirmSet(set, totals) {
      setOutcome(null);
      const result = await buyShopSet(shopper, set, totals);
      setOutcome(result);
      if (!result.ok) return;
      setPendingSet(null);
      setTryOn({});
    },
    cancel() {
      setPendingItem(null);
      setPendingSet(null);
    },
  };
}
