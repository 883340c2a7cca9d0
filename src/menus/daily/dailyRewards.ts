import {
  claimMyDailyLogin,
  claimMyPassRewards,
  getMyColorPass,
  getMyDailyLogin,
  type PassClaim,
  type RewardEntry,
} from "../../data/player/colorPass";
import { createDailyStore, recheckDaily, updateDaily, useDaily } from "./dailyStore";

const store = createDailyStore(async () => {
  const [gift, pass] = await Promise.all([getMyDailyLogin(), getMyColorPass()]);
  return { gift, pass };
});

/** The daily gift and the season pass, which are always fetched together. */
export const useDailyRewards = (uid: string | null) => useDaily(store, uid);

export function useGiftWaiting(uid: string | null): boolean {
  return useDailyRewards(uid).data?.gift.claimed === false;
}

/** Collects today's gift and answers what kind it was. */
export async function collectGift(uid: string): Promise<RewardEntry["kind"]> {
  const { state, kind } = await claimMyDailyLogin();
  updateDaily(store, uid, (rewards) => ({ ...rewards, gift: state }));
  return kind;
}

/** Collects every reached reward of both lanes. */
export async function collectPassRewards(uid: string): Promise<PassClaim> {
  const claim = await claimMyPassRewards();
  updateDaily(store, uid, (rewards) => ({ ...rewards, pass: claim.state }));
  return claim;
}

/** For what earns points of the pass while the menu is shown. */
export const recheckDailyRewards = (uid: string) => recheckDaily(store, uid);
