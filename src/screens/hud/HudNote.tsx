import type { ReactNode } from "react";
import styles from "./HudNote.module.css";

/** A card low over the match, for a player who is down or cut off. It says what comes next. */
export function HudNote({ children }: { children: ReactNode }): ReactNode {
  return (
    <div role="status" className={styles.note}>
      {children}
    </div>
  );
}
