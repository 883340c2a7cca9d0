import { CATALOGUE, type CatalogueItem } from "../../data/catalogue/items";
import type { PassClaim, RewardEntry } from "../../data/player/colorPass";
import type { PlayerSave } from "../../data/types";
import type { Translator } from "../../i18n/translate";
import { addItem, ownsItem } from "../shop/wardrobe";

function catalogueItem({ category, item_id }: RewardEntry): CatalogueItem | undefined {
  return CATALOGUE[category ?? "glasses"].find(({ id }) => id === item_id);
}

const rewardItemName = (reward: RewardEntry): string => catalogueItem(reward)?.name ?? reward.item_id ?? "";

/** An item's name, or an amount in words. */
export function rewardLabel(reward: RewardEntry, t: Translator): string {
  return reward.kind === "item" ? rewardItemName(reward) : t(`reward.${reward.kind}`, { n: reward.amount });
}

/** All that a claim of the pass brought, in one line. */
export function claimLabel({ items, coins_given, diamonds_given }: PassClaim, t: Translator): string {
  const given = [...(items ?? [])];
  if (coins_given) given.push({ kind: "coins", amount: coins_given });
  if (diamonds_given) given.push({ kind: "diamonds", amount: diamonds_given });
  // The sign goes in with the number, which right-to-left texts set apart.
  const gained = (reward: RewardEntry): string =>
    reward.kind === "item"
      ? `+${rewardItemName(reward)}`
      : t(`reward.${reward.kind}`, { n: `+${reward.amount}` });
  return given.map(gained).join(" · ");
}

export function ownsReward(save: PlayerSave, reward: RewardEntry): boolean {
  const item = catalogueItem(reward);
  return Boolean(item && reward.category && ownsItem(save, reward.category, item));
}

/** The save with these items among what it owns. */
export function addRewardItems(save: PlayerSave, items: readonly RewardEntry[]): PlayerSave {
  return items.reduce(
    (grown, { category, item_id }) => (category && item_id ? addItem(grown, category, item_id) : grown),
    save,
  );
}
