/*
 * Draws labelled values as a definition list: `StatTiles` is the `dl`, and each `StatTile` a `dt`
 * and `dd` that belong inside it.
 */
import type { ReactNode } from "react";
import { formatCount } from "../../core/numbers";
import styles from "./StatTile.module.css";

export function StatTiles({ children }: { children: ReactNode }): ReactNode {
  return <dl className={styles.tiles}>{children}</dl>;
}

interface StatTileProps {
  label: string;
  /**
   * Numbers are formatted as counts; a text is shown unchanged.
   */
  value: number | string;
  tone?: "plain" | "gold" | "sky";
}

export function StatTile({ label, value, tone = "plain" }: StatTileProps): ReactNode {
  return (
    <div className={`${styles.tile} ${styles[tone]}`}>
      <dt>{label}</dt>
      <dd>{typeof value === "number" ? formatCount(value) : value}</dd>
    </div>
  );
}
