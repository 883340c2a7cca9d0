import { accountStore, refreshProfile } from "../data/player/account";
import { loadSave, storeSave } from "../data/player/save";
import type { PlayerSave } from "../data/types";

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
