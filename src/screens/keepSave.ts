import { storeSave } from "../data/save";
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
