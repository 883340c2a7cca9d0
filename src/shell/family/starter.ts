import { equipCharacter } from "../../data/catalogue/characters";
import { loadSave, storeSave } from "../../data/player/save";
import { endFirstRun } from "./firstRun";

/** The two characters that a new player chooses from. */
export const STARTERS = [
  { id: "sunny", name: "SUNNY", species: "kid" },
  { id: "pip", name: "PIP", species: "pip" },
] as const;

export type StarterId = (typeof STARTERS)[number]["id"];

/** Gives the player this character and no other. On a device that keeps nothing the game goes on all the same. */
export function chooseStarter(id: StarterId): void {
  try {
    const save = loadSave();
    storeSave(equipCharacter({ ...save, owned: { ...save.owned, characters: [id] } }, id));
  } catch (error) {
    console.warn("[starter] the device keeps no save", error);
  }
  endFirstRun(id);
}
