import type { ReactNode } from "react";
import { BOSS_RUSH_STAGE_REWARDS } from "../../shell/bossRushCalls";
import styles from "./StagePips.module.css";

/** A dot for each stage, lit up to the one reached. The last is the boss's. */
export function StagePips({ reached }: { reached: number }): ReactNode {
  return (
    <span className={styles.pips} aria-hidden>
      {BOSS_RUSH_STAGE_REWARDS.map(({ stage }) => (
        <i key={stage} className={stage <= reached ? styles.lit : ""} />
      ))}
    </span>
  );
}
