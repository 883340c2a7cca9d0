/*
 * Turns changes in the match into toasts, by comparing it after every render with what was last
 * told.
 */
import { useEffect, useRef } from "react";
import { POWER_UPS } from "../core/tuning";
import { pushToast } from "../data/toasts";
import { useI18n } from "../i18n/I18nProvider";
import type { MatchState } from "../sim/types";

/** Announces new power-ups and coins. Its component renders at every HUD tick. */
export function useMatchNotices(match: MatchState): void {
  const { t } = useI18n();
  // Starts with the current values, so mounting in the middle of a match announces nothing old.
  const told = useRef({ reveal: match.reveal, coins: match.coins });
  useEffect(() => {
    const { reveal, coins } = match;
    if (reveal && reveal !== told.current.reveal) {
      const { kind } = reveal;
      const { icon, color } = POWER_UPS[kind];
      pushToast({ text: t(`powerup.${kind}.label`), icon, color, priority: "medium", key: "powerup" });
    }
    const gained = coins - told.current.coins;
    if (gained > 0) pushToast({ text: t("io.coinsGained", { n: gained }), icon: "🪙", key: "coins" });
    // Also follows a drop: after 10, 4 and 6 coins, the last step announces 2.
    told.current = { reveal, coins };
  });
}
