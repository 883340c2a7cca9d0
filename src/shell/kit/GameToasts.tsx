import { type CSSProperties, type ReactNode, useEffect, useSyncExternalStore } from "react";
import { getToasts, pruneToasts, subscribeToasts, type Toast } from "../../data/toasts";
import styles from "./GameToasts.module.css";

/** How often expired notices are cleared away, in milliseconds. */
const PRUNE_MS = 200;

/** Short notices over a match, the newest on top. Embedded ones stand where the page puts them. */
export function GameToasts({ embedded = false }: { embedded?: boolean }): ReactNode {
  const toasts = useSyncExternalStore(subscribeToasts, getToasts);
  useEffect(() => {
    const timer = setInterval(pruneToasts, PRUNE_MS);
    return () => clearInterval(timer);
  }, []);
  return (
    // It stays while empty: only a place that is there already announces what comes.
    <div role="status" className={`${styles.lane} ${embedded ? "" : styles.corner}`}>
      {toasts.map(({ id, text, icon, color, priority }) => (
        <ToastPill key={id} text={text} icon={icon} color={color} priority={priority} />
      ))}
    </div>
  );
}

type ToastPillProps = Pick<Toast, "text" | "icon" | "color" | "priority">;

export function ToastPill({ text, icon, color, priority }: ToastPillProps): ReactNode {
  return (
    <p
      className={`${styles.toast} ${priority === "medium" ? styles.medium : ""}`}
      style={color ? ({ "--color": color, "--glow": `${color}8c` } as CSSProperties) : undefined}
    >
      {icon && <span aria-hidden>{icon}</span>}
      <bdi className={styles.text}>{text}</bdi>
    </p>
  );
}
