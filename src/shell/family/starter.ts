import { readTextOrThrow, writeText } from "../../core/storage";
import { createStore, useStore } from "../../core/store";
import { equipCharacter } from "../../data/characters";
import { loadSave, storeSave } from "../../data/save";

const KEY = "quillmoor.starter.v1";
const SAVE_KEYS = ["quillmoor.save.v1", "verdanmoss.save.v1"];

/** The two characters that a new player chooses from. */
export const STARTERS = [
  { id: "sunny", name: "SUNNY", species: "kid" },
  { id: "pip", name: "PIP", species: "pip" },
] as const;

export type StarterId = (typeof STARTERS)[number]["id"];

const firstRun = createStore<boolean>(() => {
  if (typeof window === "undefined") return false;
  try {
    return [KEY, ...SAVE_KEYS].every((key) => !readTextOrThrow(key));
  } catch {
    return false;
  }
});

/** True until the player of a new device has chosen a character. */
export const isFirstRun = (): boolean => firstRun.get();
isFirstRun(); // before anything writes a save
export const useFirstRun = (): boolean => useStore(firstRun);

/** Gives the player this character and no other. On a device that keeps nothing the game goes on all the same. */
export function chooseStarter(id: StarterId): void {
  try {
    const save = loadSave();
    storeSave(equipCharacter({ ...save, owned: { ...save.owned, characters: [id] } }, id));
  } catch (error) {
    console.warn("[starter] the device keeps no save", error);
  }
  writeText(KEY, id);
  firstRun.set(false);
}
