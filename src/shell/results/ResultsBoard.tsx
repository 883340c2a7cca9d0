import type { CSSProperties, ReactNode } from "react";
import { Icon } from "../icons/Icon";
import { LtrText } from "../kit/LtrText";
import styles from "./ResultsBoard.module.css";

export interface ResultsBoardRow {
  id: string | number;
  name: string;
  /** Decides the length of the bar; shown as a percentage unless `display` stands. */
  value: number;
  /** The player's colour, #rrggbb. */
  color: string;
  /** The local player. */
  me: boolean;
  /** Eliminated. */
  out: boolean;
  /** Shown in place of the value. */
  display?: string;
  /** A short text after the value. */
  tag?: string;
}

/** The standings, in the order given. */
export function ResultsBoard({ rows }: { rows: readonly ResultsBoardRow[] }): ReactNode {
  const full = Math.max(1, ...rows.map(({ value }) => value));
  return (
    <ol className={styles.board}>
      {rows.map(({ id, name, value, color, me, out, display, tag }, i) => (
        <li
          key={id}
          className={`${me ? styles.me : ""} ${out ? styles.out : ""}`}
          style={{ "--color": color, "--i": Math.min(i, 4) } as CSSProperties}
        >
          <span className={styles.fill} style={{ width: `${(100 * value) / full}%` }} />
          <span className={styles.rank}>
            {i === 0 && !out ? (
              <Icon name="crown" title="#1" className={styles.crown} />
            ) : (
              <LtrText>#{i + 1}</LtrText>
            )}
          </span>
          <i className={styles.dot} />
          <span className={styles.name}>
            <LtrText>{name}</LtrText>
          </span>
          <strong>
            <LtrText>{display ?? `${value.toFixed(1)}%`}</LtrText>
          </strong>
          {tag && <span className={styles.tag}>{tag}</span>}
        </li>
      ))}
    </ol>
  );
}
