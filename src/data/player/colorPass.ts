import { isServerId, newRequestId } from "../../core/ids";
import { soon } from "../../core/patience";
import { callRpc, Refusal, withFields } from "../../core/rpc";
import type { ShopCategory } from "../catalogue/items";
import { accountStore } from "./account";
import { keepOwed, OWED_KEYS, type Owed, type OwedList, openEntries, readOwed, sendOwed } from "./owed";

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

export interface GiftClaim {
  state: DailyLoginState;
  kind: RewardEntry["kind"];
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

const ask = <T>(procedure: string) => callRpc<T | null>(procedure, {}, soon());

export async function getMyDailyLogin(): Promise<DailyLoginState> {
  return withFields(await ask<DailyLoginState>("get_my_daily_login"), "day", "rewards");
}

export async function claimMyDailyLogin(): Promise<GiftClaim> {
  return withFields(await ask<GiftClaim>("claim_my_daily_login"), "state");
}

export async function getMyColorPass(): Promise<ColorPassState> {
  const pass = await ask<ColorPassState>("get_my_color_pass");
  return withFields(pass, "season", "claimed_free", "claimed_gold", "rewards");
}

export async function claimMyPassRewards(): Promise<PassClaim> {
  return withFields(await ask<PassClaim>("claim_my_pass_rewards"), "state");
}

// ---------------------------------------------------------------- finished matches

interface PassMatch extends Owed {
  won: boolean;
}

const MATCHES: OwedList<PassMatch> = {
  key: OWED_KEYS.passMatches,
  read(stored) {
    const owed = readOwed(stored);
    return owed && isServerId(owed.id) ? { ...owed, won: stored.won === true } : null;
  },
};

/** Settles after the last report. They go in turn, as many may wait after days without a line. */
let reports: Promise<void> = Promise.resolve();

/**
 * Reports a match that has just ended. The season's points are no reason to bother the player, so it never fails. With an
 * id of its own, a match may be reported again.
 */
export function addMyPassMatch(won: boolean, id = newRequestId()): void {
  const userId = accountStore.get().user?.id;
  if (!userId) return;
  const match = { id, userId, at: Date.now(), won };
  const unstored = keepOwed(MATCHES, match) ? [] : [match];
  reports = reports.then(() => reportMatches(userId, unstored));
}

/** Reports what earlier pages of this account could not. */
export function reportPassMatches(userId: string, tries?: number): Promise<void> {
  reports = reports.then(() => reportMatches(userId, [], tries));
  return reports;
}

/** Reports what is stored, and then `unstored`. Without an answer to one match the later ones wait, too. */
async function reportMatches(userId: string, unstored: PassMatch[], tries?: number): Promise<void> {
  for (const match of [...openEntries(MATCHES, userId), ...unstored]) {
    const report = () => callRpc("add_my_pass_match", { p_won: match.won, p_request_id: match.id }, soon());
    try {
      await sendOwed(MATCHES, match, report, tries);
    } catch (error) {
      if (!(error instanceof Refusal)) return;
    }
  }
}

// ---------------------------------------------------------------- the season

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
