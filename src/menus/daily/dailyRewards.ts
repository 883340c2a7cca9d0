import {
  claimMyDailyLogin,
  claimMyPassRewards,
  getMyColorPass,
  getMyDailyLogin,
  type PassClaim,
  type RewardEntry,
} from "../../data/player/colorPass";
import type { PlayerSave } from "../../data/types";
import { claimDaily, createDailyStore, recheckDaily, useDaily } from "./dailyStore";
import { giftOfToday, passGains } from "./rewards";

const store = createDailyStore(async () => {
  const [gift, pass] = await Promise.all([getMyDailyLogin(), getMyColorPass()]);
  return { gift, pass };
});

/** The daily gift and the season pass, which are always fetched together. */
export const useDailyRewards = (uid: string | null) => useDaily(store, uid);

export function useGiftWaiting(uid: string | null): boolean {
  return useDailyRewards(uid).data?.gift.claimed === false;
}

/** Collects today's gift and returns what kind it was. Fails when the gift still waits. */
export async function collectGift(uid: string): Promise<RewardEntry["kind"]> {
  const reply = await claimDaily(store, uid, claimMyDailyLogin(), ({ state }) => ({ gift: state }));
  if (reply) return reply.kind;
  const gift = store.record.get().data?.gift;
  if (!gift?.claimed) throw new Error("The gift was not given");
  return giftOfToday(gift).kind;
}

/** Collects every reached reward of both lanes. `save`: as it stands before. Fails when they still wait. */
export async function collectPassRewards(uid: string, save: PlayerSave): Promise<PassClaim> {
  const before = store.record.get().data?.pass;
  const reply = await claimDaily(store, uid, claimMyPassRewards(), ({ state }) => ({ pass: state }));
  if (reply) return reply;
  const after = store.record.get().data?.pass;
  const gains = before && after && passGains(before, after, save);
  if (!gains) throw new Error("The rewards were not given");
  return gains;
}

/** For what earns points of the pass while the menu is shown. */
export const recheckDailyRewards = (uid: string) => void recheckDaily(store, uid);
