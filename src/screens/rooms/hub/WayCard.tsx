import type { ReactNode } from "react";
import { Icon } from "../../../shell/icons/Icon";
import styles from "./OnlineHubPage.module.css";

interface WayCardProps {
  /** Into any room at once, or into a new room of one's own. */
  way: "quick" | "host";
  title: string;
  line: string;
  busy: boolean;
  pictureClass?: string;
  onClick(): void;
  /** The picture. */
  children: ReactNode;
}

/** One of the two big buttons with which a mode's rooms are entered. */
export function WayCard({
  way,
  title,
  line,
  busy,
  pictureClass = "",
  onClick,
  children,
}: WayCardProps): ReactNode {
  const quick = way === "quick";
  return (
    <button
      type="button"
      className={`${styles.way} ${quick ? styles.quick : ""}`}
      aria-disabled={busy}
      onClick={onClick}
    >
      <span className={`${styles.picture} ${pictureClass}`}>{children}</span>
      {quick ? (
        <Icon name="bolt" className={styles.emblem} />
      ) : (
        <span aria-hidden className={styles.emblem}>
          🔑
        </span>
      )}
      <strong>{title}</strong>
      <small>{line}</small>
    </button>
  );
}
