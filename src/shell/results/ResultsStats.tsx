/*
 * Draws the parts of a result card that hold figures, rewards, the way to the next level and a
 * world's picture. Coins and XP come in as props and run up through `useCountUp`, while a gained
 * level is found by `useLevelUpNotice` from the stored save, so `ResultsRewards` needs no level
 * passed in. `ResultsLevelBar` instead works from the save it is given.
 */
import { type CSSProperties, type ReactNode, useState } from "react";
import { xpForLevel } from "../../core/tuning";
import type { PlayerSave } from "../../data/types";
import { useI18n } from "../../i18n/I18nProvider";
import { previewFile } from "../../render2d/previews/previews";
import { Icon, type IconName } from "../icons/Icon";
import { Bar } from "../kit/Card";
import { LtrText } from "../kit/LtrText";
import { useCountUp } from "./countUp";
import { useLevelUpNotice } from "./levelUp";
import styles from "./ResultsStats.module.css";

/**
 * `label` is also the React key, so no two items of a list may share one.
 */
export interface StatItem {
  icon: IconName;
  value: string | number;
  label: string;
}

/** What the player has done, side by side. */
export function ResultsStats({ items }: { items: readonly StatItem[] }): ReactNode {
  return (
    <ul className={styles.stats}>
      {items.map(({ icon, value, label }, i) => (
        <li key={label} style={{ "--i": i } as CSSProperties}>
          <Icon name={icon} className={styles.statIcon} />
          <strong>
            <LtrText>{value}</LtrText>
          </strong>
          <span>{label}</span>
        </li>
      ))}
    </ul>
  );
}

/** What the match has brought, and the level that it led to. */
export function ResultsRewards({ coins, xp }: { coins: number; xp: number }): ReactNode {
  // The coins set off 100 ms before the XP; with the default run of 900 ms they stop at 1450 and
  // 1550 ms.
  const shownCoins = useCountUp(coins, 550);
  const shownXp = useCountUp(xp, 650);
  return (
    <>
      <div className={styles.rewards}>
        <span className={styles.coins}>
          <LtrText>+{shownCoins}</LtrText>
          <Icon name="coin" className={styles.rewardIcon} />
        </span>
        <span className={styles.xp}>
          <LtrText>+{shownXp}</LtrText>
          <Icon name="xp" className={styles.rewardIcon} />
        </span>
      </div>
      <LevelUpLine />
    </>
  );
}

/** Tells of a new level and its coins. Every card that tells of a reward holds it, or the next card tells of them. */
export function LevelUpLine(): ReactNode {
  const { t } = useI18n();
  const levelUp = useLevelUpNotice();
  // The notice is null until the hook's effect has compared the levels, and the line can also
  // appear later, when the save changes under an open card.
  if (!levelUp) return null;
  return (
    <div role="status" className={styles.levelUp}>
      <span className={styles.badge}>{levelUp.level}</span>
      <strong>{t("rs.levelUp", { n: levelUp.level })}</strong>
      <span className={styles.bonus}>
        <LtrText>+{levelUp.bonus}</LtrText>
        <Icon name="coin" className={styles.rewardIcon} />
      </span>
    </div>
  );
}

/** How far the next level is. */
export function ResultsLevelBar({ save: { level, xp } }: { save: PlayerSave }): ReactNode {
  const { t } = useI18n();
  // `xp` is measured against this level's need alone. If the level needs 200 and the player has
  // 150, the text says 50 and the bar gets 0.75. The text stops at 0 should `xp` exceed the need.
  const need = xpForLevel(level);
  return (
    <div className={styles.level}>
      <p>
        <span>{t("menu.level", { n: level })}</span>
        <span>{t("rs.xpToGo", { n: Math.max(0, need - xp) })}</span>
      </p>
      <Bar value={xp / need} color="var(--purple)" className={styles.bar} />
    </div>
  );
}

interface ResultsMapCardProps {
  worldId: string;
  name: string;
  /** The small line above the name. */
  label: string;
  locked?: boolean;
}

/** A world with its picture, while there is one. */
export function ResultsMapCard({ worldId, name, label, locked = false }: ResultsMapCardProps): ReactNode {
  // Keeps the id whose picture failed, not a plain flag: when `worldId` changes, the new picture
  // gets its own try. The lock icon goes with a failed picture; the `locked` class stays.
  const [missing, setMissing] = useState<string | null>(null);
  return (
    <div className={`${styles.map} ${locked ? styles.locked : ""}`}>
      {missing !== worldId && (
        <div className={styles.preview}>
          <img src={previewFile(worldId)} alt="" onError={() => setMissing(worldId)} />
          {locked && <Icon name="lock" className={styles.lock} />}
        </div>
      )}
      <p>
        <span>{label}</span>
        <strong>{name}</strong>
      </p>
    </div>
  );
}
