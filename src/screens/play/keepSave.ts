import { storeSave } from "../../data/save";
import type { PlayerSave } from "../../data/types";

/** Stores the save. A device that refuses the write must not stop the game. */
export function keepSave(save: PlayerSave): void {
  try {
    storeSave(save);
  } catch (error) {
    console.warn("[play] the save could not be stored", error);
  }
}
