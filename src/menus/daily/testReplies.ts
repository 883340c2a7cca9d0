/** What the server says to a player in the middle of a good week, for tests and pictures. */

import { CATALOGUE } from "../../data/catalogue/items";
import type { ColorPassState, DailyLoginState, RewardEntry } from "../../data/player/colorPass";
import type { DailyMissionsState } from "./missions";

const coins = (amount: number): RewardEntry => ({ kind: "coins", amount, category: null, item_id: null });
const diamonds = (amount: number): RewardEntry => ({ kind: "diamonds", amount });
const upTo = (last: number): number[] => Array.from({ length: last }, (_, i) => i + 1);

/** One mission done, one collected, one under way. */
export function testMissions(claimed = false): DailyMissionsState {
  return {
    reward: 100,
    resetsIn: 3725,
    missions: [
      { id: "io_win", progress: 1, goal: 1, claimed },
      { id: "online_win", progress: 1, goal: 1, claimed: true },
      { id: "campaign_5", progress: 2, goal: 5, claimed: false },
    ],
  };
}

/** The third day. */
export function testGift(claimed = false): DailyLoginState {
  const rewards = [...[50, 75, 100, 150, 200, 300].map(coins), diamonds(10)];
  return { day: 3, claimed, rewards: rewards.map((reward, i) => ({ ...reward, day: i + 1 })) };
}

/** Tier 9, collected up to the given one. */
export function testPass(collected = 7): ColorPassState {
  const item = (tier: number): RewardEntry => {
    const category = (["hats", "shirts", "glasses"] as const)[tier / 10 - 1];
    return { kind: "item", category, item_id: CATALOGUE[category].at(-1)!.id };
  };
  return {
    season: "2027-01",
    tier: 9,
    tiers: 30,
    per_tier: 100,
    points: 965,
    ends_at: new Date(Date.now() + 12 * 86_400_000).toISOString(),
    claimed_free: upTo(collected),
    claimed_gold: upTo(collected),
    rewards: upTo(30).map((tier) => ({
      tier,
      free: tier % 5 ? coins(60) : diamonds(5),
      gold: tier % 5 ? coins(100) : tier % 10 ? diamonds(10) : item(tier),
    })),
  };
}
