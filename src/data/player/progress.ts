import { numberAt } from "../../core/numbers";
import { xpForLevel } from "../../core/tuning";
import { CAMPAIGN_LEVELS, type LevelReward, MAX_STARS } from "../campaign/campaignTable";
import { LEVEL_REWARD_COLORS } from "../catalogue/colorCatalogue";
import type { PlayerSave } from "../types";
import { BONUS_STARS_KEY } from "./save";

/** Coins for reaching a level, as `private.pay` of the server grants them. */
export function levelUpCoins(level: number): number {
  return level >= 20 ? 100 : 5 * (level - 1);
}

/** Coins for every level after `from`, up to and including `to`. */
export function levelUpCoinsBetween(from: number, to: number): number {
  let coins = 0;
  for (let level = from + 1; level <= to; level++) coins += levelUpCoins(level);
  return coins;
}

/** Adds the colours that the save's level has earned. */
export function addLevelColors(save: PlayerSave): PlayerSave {
  const owned = save.owned.colors;
  const earned = Object.keys(LEVEL_REWARD_COLORS).filter(
    (id) => save.level >= LEVEL_REWARD_COLORS[id] && !owned.includes(id),
  );
  return { ...save, owned: { ...save.owned, colors: [...owned, ...earned] } };
}

/** Adds XP and coins, with every level-up they reach. */
export function grantProgress(save: PlayerSave, xp: number, coins: number): PlayerSave {
  const next = structuredClone(save);
  next.xp += xp;
  next.coins += coins;
  while (next.xp >= xpForLevel(next.level)) {
    next.xp -= xpForLevel(next.level);
    next.level++;
    next.coins += levelUpCoins(next.level);
    if (next.level % 5 === 0) next.credits++;
  }
  return addLevelColors(next);
}

/** The stars that count for opening worlds. */
export function totalStars(save: PlayerSave): number {
  return countStars(save.campaign.stars);
}

/** The same for the map of a save or of a profile row. */
export function countStars(stars: Readonly<Record<string, number>>): number {
  let total = Math.max(0, numberAt(stars, BONUS_STARS_KEY));
  for (const { id } of CAMPAIGN_LEVELS) total += Math.min(3, Math.max(0, numberAt(stars, id)));
  return Math.min(total, MAX_STARS);
}

/** Records a campaign result; the first win grants the level's reward. */
export function recordLevelResult(
  save: PlayerSave,
  levelId: string,
  stars: number,
  percent: number,
  reward: LevelReward,
): { save: PlayerSave; granted: LevelReward | null } {
  const { campaign } = save;
  const rounded = Math.round(percent * 10) / 10;
  const played = {
    ...save,
    campaign: {
      ...campaign,
      stars: { ...campaign.stars, [levelId]: Math.max(numberAt(campaign.stars, levelId), stars) },
      best: { ...campaign.best, [levelId]: Math.max(numberAt(campaign.best, levelId), rounded) },
    },
  };
  if (stars <= 0 || rewardClaimed(save, levelId)) return { save: played, granted: null };
  const rewarded = grantProgress(played, reward.xp, reward.coins);
  rewarded.campaign.claimed[levelId] = true;
  return { save: rewarded, granted: { coins: reward.coins, xp: reward.xp } };
}

export function rewardClaimed(save: PlayerSave, levelId: string): boolean {
  return save.campaign.claimed[levelId] === true;
}
