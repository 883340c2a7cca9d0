import { readTextOrThrow, writeText } from "../../core/storage";
import { createStore, useStore } from "../../core/store";

/** Holds the character that the player began with. */
const KEY = "quillmoor.starter.v1";
/** Of this build and of an older one, whose players have chosen already. */
const SAVE_KEYS = ["quillmoor.save.v1", "verdanmoss.save.v1"];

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

export function endFirstRun(starterId: string): void {
  writeText(KEY, starterId);
  firstRun.set(false);
}
