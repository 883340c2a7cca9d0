import type { ReactNode } from "react";
import styles from "./TopButton.module.css";

interface TopButtonProps {
  /** One of the drawings of `art/topArt`. */
  icon: ReactNode;
  /** Read aloud and shown as a tooltip. */
  label: string;
  /** A count or a sign at the corner: something waits here, and the button glows and wiggles. */
  badge?: ReactNode;
  /** A few figures across the lower edge, such as a countdown. */
  caption?: ReactNode;
  onClick(): void;
}

/** A round button of the menu's top bar. */
export function TopButton({ icon, label, badge, caption, onClick }: TopButtonProps): ReactNode {
  return (
    <button
      type="button"
      title={label}
      className={`${styles.button} ${badge ? styles.calling : ""}`}
      onClick={onClick}
    >
      <span className="visually-hidden">{label}</span>
      <span className={styles.icon}>{icon}</span>
      {badge ? (
        <span dir="ltr" className={styles.badge}>
          {badge}
        </span>
      ) : null}
      {caption ? (
        <span aria-hidden className={styles.caption}>
          {caption}
        </span>
      ) : null}
    </button>
  );
}
