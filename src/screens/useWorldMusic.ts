import { useEffect } from "react";
import { unlockAudio } from "../shell/audio/effects";
import { stopWorldMusic } from "../shell/audio/musicState";
import { startWorldMusic } from "../shell/audio/worldMusic";

/** Plays a world's music while the page is open. */
export function useWorldMusic(worldId: string): void {
  useEffect(() => {
    const gestures = ["pointerdown", "keydown"];
    const forget = (): void => {
      for (const gesture of gestures) window.removeEventListener(gesture, start);
    };
    const start = (): void => {
      forget();
      startWorldMusic(worldId);
      unlockAudio();
    };
    try {
      start();
    } catch {
      // Some browsers give no audio before the player's first touch.
      for (const gesture of gestures) window.addEventListener(gesture, start);
    }
    return () => {
      forget();
      stopWorldMusic();
    };
  }, [worldId]);
}
