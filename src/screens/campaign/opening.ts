import { campaignWorldOpen } from "../../data/campaign/campaign";
import {
  CAMPAIGN_WORLDS,
  type CampaignWorld,
  FIRST_CAMPAIGN_WORLDS,
} from "../../data/campaign/campaignTable";
import type { TextKey } from "../../i18n/translate";

/** What decides which worlds and levels are open. */
export interface Progress {
  /** Stars that count for opening worlds. */
  total: number;
  /** By level id. */
  stars: Readonly<Record<string, number>>;
  /** Ids of the levels that the staff opened for this player. */
  granted: readonly string[];
}

/** "current" is the level to play next. */
export type LevelState = "done" | "current" | "open" | "locked";

export const starsOf = ({ levels }: CampaignWorld, index: number, { stars }: Progress): number =>
  stars[levels[index].id] ?? 0;

/** A later world stays open once a level of it has a star. */
function hasStarsToOpen(world: CampaignWorld, { total, stars }: Progress): boolean {
  return FIRST_CAMPAIGN_WORLDS.includes(world)
    ? total >= world.starsToUnlock
    : campaignWorldOpen(world, total, stars);
}

export function isWorldOpen(world: CampaignWorld, progress: Progress): boolean {
  return hasStarsToOpen(world, progress) || world.levels.some((level) => progress.granted.includes(level.id));
}

function isLevelOpen(world: CampaignWorld, index: number, progress: Progress): boolean {
  if (progress.granted.includes(world.levels[index].id)) return true;
  return hasStarsToOpen(world, progress) && (index === 0 || starsOf(world, index - 1, progress) > 0);
}

/** Index of the world's level to play next, or -1. */
export function currentLevel(world: CampaignWorld, progress: Progress): number {
  return world.levels.findIndex(
    (_, index) => isLevelOpen(world, index, progress) && starsOf(world, index, progress) === 0,
  );
}

/** The world in which the player's road goes on; the last open one when all of them are done. */
export function currentWorld(progress: Progress): CampaignWorld {
  const open = CAMPAIGN_WORLDS.filter((world) => isWorldOpen(world, progress));
  return open.find((world) => currentLevel(world, progress) >= 0) ?? open.at(-1)!;
}

export function levelState(world: CampaignWorld, index: number, progress: Progress): LevelState {
  if (starsOf(world, index, progress) > 0) return "done";
  if (!isLevelOpen(world, index, progress)) return "locked";
  return index === currentLevel(world, progress) ? "current" : "open";
}

/** Why a level can't be played, as a text key with its number; null when it can. */
export function lockReason(
  world: CampaignWorld,
  index: number,
  progress: Progress,
): { key: TextKey; n: number } | null {
  if (!isWorldOpen(world, progress)) {
    return { key: "cmap.lockedStars", n: Math.max(0, world.starsToUnlock - progress.total) };
  }
  return isLevelOpen(world, index, progress) ? null : { key: "cmap.lockedPrev", n: 0 };
}
