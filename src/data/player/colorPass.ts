import { callRpc } from "../../core/rpc";
import type { ShopCategory } from "../catalogue/items";

/** One gift of the calendar, or one reward of a pass tier. */
export interface RewardEntry {
  kind: "item" | "coins" | "diamonds";
  /** Of coins and diamonds. */
  amount?: number | null;
  /** Of an item, as `item_id`. */
  category?: ShopCategory | null;
  item_id?: string | null;
  /** 1 to 7, in the calendar only. */
  day?: number;
}

export interface DailyLoginState {
  /** Today's place in the calendar, 1 to 7. */
  day: number;
  /** Whether today's gift was collected. */
  claimed: boolean;
  rewards: RewardEntry[];
}

export interface PassTier {
  /** From 1. */
  tier: number;
  free: RewardEntry;
  gold: RewardEntry;
}

export interface ColorPassState {
  /** YYYY-MM. */
  season: string;
  /** The highest tier reached; 0 before the first. */
  tier: number;
  /** Tiers of the season. */
  tiers: number;
  /** Points a tier. */
  per_tier: number;
  /** Points of this season. */
  points: number;
  /** ISO time. */
  ends_at: string;
  /** Tiers whose reward was collected. */
  claimed_free: number[];
  claimed_gold: number[];
  rewards: PassTier[];
  /** Coins in place of an item already owned; 100 when missing. */
  duplicate_coins?: number;
}

export interface PassClaim {
  state: ColorPassState;
  items?: RewardEntry[];
  coins_given: number;
  diamonds_given: number;
}

export const getMyDailyLogin = () => callRpc<DailyLoginState>("get_my_daily_login");

export const claimMyDailyLogin = () =>
  callRpc<{ state: DailyLoginState; kind: RewardEntry["kind"] }>("claim_my_daily_login");

export const getMyColorPass = () => callRpc<ColorPassState>("get_my_color_pass");

/** Reports a finished match. */
export const addMyPassMatch = (won: boolean) => callRpc<unknown>("add_my_pass_match", { p_won: won });

export const claimMyPassRewards = () => callRpc<PassClaim>("claim_my_pass_rewards");

/** Season 1 was October 2026; earlier months count as it. */
export function passSeasonNumber(season: string): number {
  const [year, month] = season.split("-").map(Number);
  return Math.max(1, (year - 2026) * 12 + month - 9);
}

/** Rewards of reached tiers that wait to be collected. */
export function unclaimedPassRewards(state: ColorPassState | null | undefined): number {
  if (!state) return 0;
  let waiting = 0;
  for (let tier = 1; tier <= state.tier; tier++) {
    if (!state.claimed_free.includes(tier)) waiting++;
    if (!state.claimed_gold.includes(tier)) waiting++;
  }
  return waiting;
}
