/*
 * Renders the banner over a match in one of two layouts. With a mission it shows the level, the
 * goal's text and, for a counted goal, its progress, with the clock beside the level. Without one
 * the clock itself is the headline, above the label.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Icon } from "../../shell/icons/Icon";
import { LtrText } from "../../shell/kit/LtrText";
import { formatClock } from "../../shell/results/formatClock";
import styles from "./Banner.module.css";

/** Seconds from which the clock hurries the player. */
const URGENT_SECONDS = 10;

export interface MissionView {
  text: string;
  /** From 1, through the whole campaign. */
  levelNumber: number;
  /**
   * May exceed `target`; the banner caps it.
   */
  value: number;
  /** 0 for a goal that isn't counted. */
  target: number;
  /** "%" or empty. */
  unit: string;
  /**
   * Taken as given, not worked out from `value` and `target`.
   */
  done: boolean;
}

interface BannerProps {
  mission?: MissionView;
  /** Infinite without a limit. */
  timeLeft: number;
  /**
   * Shown only without a mission.
   */
  label: string;
}

/** What the match is about: its goal, or its time. */
export function Banner({ mission, timeLeft, label }: BannerProps): ReactNode {
  const { t } = useI18n();
  // False without a limit, so a mission shows no clock, and the other layout falls back to its
  // text. At exactly 10 seconds the clock is already urgent.
  const clock = Number.isFinite(timeLeft) && (
    <span className={`${styles.clock} ${timeLeft <= URGENT_SECONDS ? styles.urgent : ""}`}>
      <Icon name="clock" className={styles.icon} />
      <LtrText>{formatClock(timeLeft)}</LtrText>
    </span>
  );
  if (!mission) {
    return (
      <div className={styles.banner}>
        {clock || <strong>{t("hud.lastStanding")}</strong>}
        <small>{label}</small>
      </div>
    );
  }
  // A value of 12 with a target of 10 fills the bar to 100% and reads 10/10. A target of 0 drops
  // the row, so nothing is divided by it.
  const { text, levelNumber, value, target, unit, done } = mission;
  return (
    <div className={`${styles.banner} ${done ? styles.done : ""}`}>
      <span className={styles.tags}>
        <small>★ {t("hud.levelNo", { n: levelNumber })}</small>
        {clock}
      </span>
      <strong>{text}</strong>
      {target > 0 && (
        <span className={styles.progress}>
          <span className={styles.fill} style={{ width: `${Math.min(100, (value / target) * 100)}%` }} />
          <LtrText>{`${Math.min(value, target)}${unit}/${target}${unit}`}</LtrText>
        </span>
      )}
    </div>
  );
}
