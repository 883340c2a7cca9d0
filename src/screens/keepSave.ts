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

/** After the server has paid: the account's level, XP and coins go into the save. */
export async function keepAccountFigures(): Promise<void> {
  await refreshProfile();
  const { profile } = accountStore.get();
  if (profile) keepSave({ ...loadSave(), level: profile.level, xp: profile.xp, coins: profile.coins });
}

/** They stand on the device from here on. A failed credit waits there and is tried again. */
export function creditCoins(coins: number): void {
  creditProgress(0, coins).then(keepAccountFigures, () => {});
}

/** Credits the coins picked up so far, as the tab may be closing. They leave the match: nothing counts them again. */
export function keepCoins(match: MatchState): void {
  const { coins } = match;
  if (coins === 0) return;
  match.coins = 0;
  keepSave(grantProgress(loadSave(), 0, coins));
  creditCoins(coins);
}
