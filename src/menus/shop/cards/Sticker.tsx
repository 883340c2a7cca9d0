import type { ReactNode } from "react";
import styles from "./Sticker.module.css";

/** Percent off, stuck on a corner of its parent. */
export function Sticker({ pct, large = false }: { pct: number; large?: boolean }): ReactNode {
  return (
    <span className={`${styles.sticker} ${large ? styles.large : ""}`}>
      <bdi dir="ltr">-{pct}%</bdi>
    </span>
  );
}
