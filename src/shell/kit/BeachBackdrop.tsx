import type { ReactNode } from "react";
import styles from "./BeachBackdrop.module.css";

/** A sunny island beach behind a whole page. */
export function BeachBackdrop(): ReactNode {
  return <div aria-hidden className={styles.beach} />;
}
