import { waitAtMost } from "../core/patience";
import { accountStore, creditProgress, refreshProfile } from "../data/player/account";
import { grantProgress } from "../data/player/progress";
import { loadSave, storeSave } from "../data/player/save";
import type { PlayerSave } from "../data/types";
import type { MatchState } from "../sim/types";

/** Stores the save. False where the device refuses the write, which must not stop the game. */
export function keepSave(save: PlayerSave): boolean {
  try {
    storeSave(save);
    return true;
  } catch (error) {
    console.warn("[save] the save could not be stored", error);
    return false;
  }
}

/** Call it after the server has paid. It puts the account's level, XP and coins into the save. */
export async function keepAccountFigures(): Promise<void> {
  await refreshProfile();
  const { profile } = accountStore.get();
  if (profile) keepSave({ ...loadSave(), level: profile.level, xp: profile.xp, coins: profile.coins });
}

/** Milliseconds for which a card waits for a credit. */
const PATIENCE_MS = 3000;

/**
 * Credits coins to the account. A failed credit is kept on the device and retried later. Returns how many of the coins
 * count within the daily limit: all, as long as there is no answer. Never fails.
 */
export async function creditCoins(coins: number): Promise<number> {
  let granted = coins;
  const credit = creditProgress(0, coins).then((reply) => {
    granted = reply?.grantedCoins ?? coins;
    void keepAccountFigures();
  });
  await waitAtMost(PATIENCE_MS, credit).catch(() => {});
  return granted;
}

/**
 * Credits the coins collected so far, because the tab may be closing, and takes them out of the match, so
 * that they count once. Returns how many of them count within the daily limit.
 */
export async function keepCoins(match: MatchState): Promise<number> {
  const { coins } = match;
  if (coins === 0) return 0;
  match.coins = 0;
  keepSave(grantProgress(loadSave(), 0, coins));
  return creditCoins(coins);
}
