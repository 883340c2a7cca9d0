/*
 * Shows the player's running mission with its progress and time left, then the outcome of the last
 * one. It reads `match.ioMissions` on each render and keeps no state of its own, so the figures
 * move when the parent renders again. Its one effect plays a sound for a win.
 */
import { type ReactNode, useEffect } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { playCaptureChime } from "../../shell/audio/effects";
import { Icon } from "../../shell/icons/Icon";
import { LtrText } from "../../shell/kit/LtrText";
import { formatClock } from "../../shell/results/formatClock";
import { IO_MISSION, missionProgress } from "../../sim/missions";
import type { MatchState } from "../../sim/types";
import styles from "./MissionPill.module.css";

/** The player's running mission, or how the last one ended. */
export function MissionPill({ match }: { match: MatchState }): ReactNode {
  const { t } = useI18n();
  const { active, result, serial } = match.ioMissions ?? {};
  // 0 stands for "nothing won" and keeps the effect silent. Further renders with the same serial
  // don't repeat the chime; a win under a new serial does.
  const wonSerial = result?.won ? serial : 0;
  useEffect(() => {
    if (wonSerial) playCaptureChime(160);
  }, [wonSerial]);

  if (active) {
    const { kind, goal, left } = active;
    // Progress beyond the goal shows as the goal, so 7 of 5 reads 5/5. The clock rounds up: 0.4
    // seconds left still counts as 1.
    return (
      <div className={styles.pill}>
        <b className={styles.mark}>!</b>
        <span>{kind === "ELIMINATE" ? t("mission.eliminate") : t("mission.coins", { n: goal })}</span>
        <span className={styles.figures}>
          <LtrText>{`${Math.min(goal, missionProgress(match, active))}/${goal}`}</LtrText>
          <span className={styles.bar}>
            <i style={{ width: `${(Math.max(0, left) / IO_MISSION.SECONDS) * 100}%` }} />
          </span>
          <LtrText>{formatClock(Math.ceil(Math.max(0, left)))}</LtrText>
        </span>
      </div>
    );
  }
  if (!result) return null;
  return (
    <div key={serial} role="status" className={`${styles.pill} ${result.won ? styles.won : styles.lost}`}>
      <b className={styles.mark}>{result.won ? "✓" : "✕"}</b>
      <span>{t(result.won ? "mission.done" : "mission.failed")}</span>
      {result.won && (
        <span className={styles.figures}>
          <LtrText>+{IO_MISSION.REWARD}</LtrText>
          <Icon name="coin" className={styles.coin} />
        </span>
      )}
    </div>
  );
}
