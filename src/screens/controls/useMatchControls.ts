import { useCallback, useEffect } from "react";
import { playDash, playDashBlocked } from "../../shell/audio/effects";
import { tryDash } from "../../sim/steering";
import type { MatchEntity, MatchState, Point } from "../../sim/types";
import { applyPadSteering, createKeySteering } from "./steering";

interface MatchControls {
  /** For the touch pad: the drag in pixels, null when it has ended. */
  steer(drag: Point | null): void;
  dash(): void;
}

/** The local player, while it can be steered. */
function steerable(match: MatchState | null): MatchEntity | null {
  if (!match || match.over || match.paused) return null;
  const player = match.entities[0];
  return player.alive ? player : null;
}

/** Keys of a dialog, or of a browser's shortcut, are not the match's. */
function isForMatch({ target, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
  const dialog = target instanceof Element && target.closest("[role=dialog], [role=alertdialog]");
  return !dialog && !ctrlKey && !metaKey && !altKey;
}

/** The letter that a Latin keyboard has in the key's place: other scripts send letters of their own. */
const latinLetter = ({ code }: KeyboardEvent): string => (code.startsWith("Key") ? code.slice(3) : "");

/** Binds keys, touch pad and dash to the local player of a match. */
export function useMatchControls(match: MatchState | null): MatchControls {
  const steer = useCallback(
    (drag: Point | null) => {
      const player = steerable(match);
      if (player) applyPadSteering(player, drag);
    },
    [match],
  );

  const dash = useCallback(() => {
    const player = steerable(match);
    if (!player) return;
    if (tryDash(player)) playDash();
    else playDashBlocked();
  }, [match]);

  useEffect(() => {
    const keys = createKeySteering();
    const press = (event: KeyboardEvent): void => {
      const player = steerable(match);
      if (!player || !isForMatch(event)) return;
      if (event.code === "Space") {
        event.preventDefault();
        if (!event.repeat) dash();
      } else if (keys.down(event.key, player) || keys.down(latinLetter(event), player)) {
        event.preventDefault();
      }
    };
    const release = (event: KeyboardEvent): void => {
      const player = steerable(match);
      if (!keys.up(event.key, player)) keys.up(latinLetter(event), player);
    };
    window.addEventListener("keydown", press);
    window.addEventListener("keyup", release);
    window.addEventListener("blur", keys.clear);
    return () => {
      window.removeEventListener("keydown", press);
      window.removeEventListener("keyup", release);
      window.removeEventListener("blur", keys.clear);
    };
  }, [match, dash]);

  return { steer, dash };
}
