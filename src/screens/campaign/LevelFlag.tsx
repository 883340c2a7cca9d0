/*
 * Draws one level as a button with a flag, purely from its props. Its place goes to the stylesheet
 * as --x and --y, and its rounded y is also the z-index, so a flag at y 90 lies over one at y 73.
 * A locked flag shows a lock in place of its number but can still be pressed.
 */
import type { CSSProperties, ReactNode } from "react";
import { levelName } from "../../data/campaign/campaign";
import type { CampaignLevel } from "../../data/campaign/campaignTable";
import { useI18n } from "../../i18n/I18nProvider";
import type { Point } from "../../sim/types";
import styles from "./LevelFlag.module.css";
import { OBJECTIVE_ICONS } from "./objectives";
import type { LevelState } from "./opening";

interface LevelFlagProps {
  /** Number of the level in its world, from 1. */
  n: number;
  level: CampaignLevel;
  /**
   * Also picks the CSS class, so each state name needs a class of the same name to be styled.
   */
  state: LevelState;
  selected: boolean;
  /** The foot of its pole, in percent of the map. */
  at: Point;
  onSelect(): void;
}

/**
 * Drawn twice when selected: first as the ring, then as the fabric on top, so both share one
 * outline.
 */
const CLOTH = "M3 5C13 0 22 9 45 4L38 18 45 31C22 36 13 27 3 32Z";

/** One level on the map. */
export function LevelFlag({ n, level, state, selected, at, onSelect }: LevelFlagProps): ReactNode {
  const { t } = useI18n();
  return (
    <button
      type="button"
      aria-label={`${t("cmap.level", { n })} · ${levelName(level, t)}`}
      aria-pressed={selected}
      className={`${styles.flag} ${styles[state]} ${level.boss ? styles.boss : ""}`}
      style={{ "--x": at.x, "--y": at.y, zIndex: Math.round(at.y) } as CSSProperties}
      onClick={onSelect}
    >
      <span className={styles.pole} />
      <span className={styles.cloth}>
        <svg viewBox="0 0 48 36" aria-hidden>
          {selected && <path d={CLOTH} className={styles.ring} />}
          <path d={CLOTH} className={styles.fabric} />
          <path d="M7 9C15 6 23 13 39 9" className={styles.gloss} />
        </svg>
        <span className={styles.number}>{state === "locked" ? "🔒" : n}</span>
        <span className={styles.badge}>{OBJECTIVE_ICONS[level.objective.kind]}</span>
      </span>
      {state === "done" && <span className={styles.stars}>★★★</span>}
    </button>
  );
}
