import type { ReactNode } from "react";
import { Card } from "../kit/Card";
import { BeachBackdrop } from "./BeachBackdrop";
import styles from "./BeachCover.module.css";

/** A card on a beach, over a match that can't be played yet. */
export function BeachCover({ children }: { children: ReactNode }): ReactNode {
  return (
    <div className={styles.cover}>
      <BeachBackdrop />
      <Card>{children}</Card>
    </div>
  );
}
