import { useCallback, useEffect, useRef } from "react";
import { loadSettingsPanel } from "./BackConfirmDialog";
import { BACK_PRIORITY, useBackHandler } from "./backButton";
import { dismissBackPrompt, openBackPrompt } from "./backPrompt";

export interface LeaveGuardOptions {
  /** The player confirmed. */
  onLeave(): void;
  /** Pauses the match for the question; false when it could not. Without it the match runs on. */
  pause?(): boolean;
  resume?(): void;
  enabled?: boolean;
}

/**
 * Asks before the player leaves a match by the phone's back button. The returned function asks the same; the
 * page's own exit button calls it.
 */
export function useLeaveGuard(options: LeaveGuardOptions): () => void {
  const latest = useRef(options);
  const promptId = useRef<number | null>(null);
  useEffect(() => {
    latest.current = options;
  });

  const ask = useCallback(() => {
    const paused = latest.current.pause?.() ?? false;
    const resume = (): void => {
      if (paused) latest.current.resume?.();
    };
    const id = openBackPrompt({
      kind: "leave",
      paused,
      live: !latest.current.pause,
      onLeave: () => latest.current.onLeave(),
      onStay: resume,
    });
    if (id === null) resume();
    else promptId.current = id;
  }, []);

  useEffect(() => {
    loadSettingsPanel().catch(() => {}); // tried again, and told to the player, when they open the settings
  }, []);
  useEffect(() => () => dismissBackPrompt(promptId.current ?? 0), []);
  useBackHandler(ask, options.enabled ?? true, BACK_PRIORITY.screen);
  return ask;
}
