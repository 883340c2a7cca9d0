import type { CSSProperties, ReactNode } from "react";
import { LtrText } from "../kit/LtrText";
import styles from "./TakeoverCard.module.css";

interface TakeoverCardProps {
  /** With its signs, such as "+12%". */
  figure: string;
  line: string;
  /** Of the player who takes the land, #rrggbb. */
  color: string;
  /** Fades out. */
  leaving?: boolean;
}

/** Over a match, while all the land of a fallen player changes hands. A new key plays its entrance again. */
export function TakeoverCard({ figure, line, color, leaving = false }: TakeoverCardProps): ReactNode {
  return (
    <div
      role="status"
      className={`${styles.layer} ${leaving ? styles.leaving : ""}`}
      style={{ "--color": color } as CSSProperties}
    >
      <div className={styles.glow} />
      <div className={styles.card}>
        <strong>
          <LtrText>{figure}</LtrText>
        </strong>
        <p>{line}</p>
      </div>
    </div>
  );
}
