import { type CatalogueItem, findItem } from "../../data/catalogue/items";
import type { ColorPassState, DailyLoginState, PassClaim, RewardEntry } from "../../data/player/colorPass";
import type { PlayerSave } from "../../data/types";
import type { Translator } from "../../i18n/translate";
import { addItem, ownsItem } from "../shop/wardrobe";

/** Coins that an item pays whose owner has it already, where the server doesn't say. */
export const DUPLICATE_COINS = 100;

/** What the server gives points of the pass for. A won match brings those of a match too. */
export const PASS_POINTS = { match: 10, mission: 25, win: 5 };

/** An item without a category counts as a pair of glasses. */
function catalogueItem({ category, item_id }: RewardEntry): CatalogueItem | undefined {
  return findItem(category ?? "glasses", item_id ?? null);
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

export function giftOfToday({ day, rewards }: DailyLoginState): RewardEntry {
  return rewards.find((reward) => reward.day === day) ?? rewards[0];
}

/** What was collected between two states of the pass, by a player with this save; null when it was nothing. */
export function passGains(before: ColorPassState, after: ColorPassState, save: PlayerSave): PassClaim | null {
  const isNew = (lane: "claimed_free" | "claimed_gold", tier: number): boolean =>
    after[lane].includes(tier) && !before[lane].includes(tier);
  const given = after.rewards.flatMap(({ tier, free, gold }) => [
    ...(isNew("claimed_free", tier) ? [free] : []),
    ...(isNew("claimed_gold", tier) ? [gold] : []),
  ]);
  if (given.length === 0) return null;
  const gains = { state: after, items: [] as RewardEntry[], coins_given: 0, diamonds_given: 0 };
  for (const reward of given) {
    if (reward.kind === "coins") gains.coins_given += reward.amount ?? 0;
    else if (reward.kind === "diamonds") gains.diamonds_given += reward.amount ?? 0;
    else if (ownsReward(save, reward)) gains.coins_given += after.duplicate_coins ?? DUPLICATE_COINS;
    else gains.items.push(reward);
  }
  return gains;
}

/** The save with these items among what it owns. */
export function addRewardItems(save: PlayerSave, items: readonly RewardEntry[]): PlayerSave {
  return items.reduce(
    (grown, { category, item_id }) => (category && item_id ? addItem(grown, category, item_id) : grown),
    save,
  );
}
