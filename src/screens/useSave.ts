/*
 * Keeps a component's copy of the stored save current by reading it again at every save event.
 */
import { useEffect, useState } from "react";
import { loadSave, SAVE_EVENT } from "../data/player/save";
import type { PlayerSave } from "../data/types";

/** The stored save, also after others have changed it. */
export function useSave(): PlayerSave {
  // Passed uncalled, so the save is loaded for the first render only.
  const [save, setSave] = useState(loadSave);
  useEffect(() => {
    const read = (): void => setSave(loadSave());
    window.addEventListener(SAVE_EVENT, read);
    return () => window.removeEventListener(SAVE_EVENT, read);
  }, []);
  return save;
}
