import type { KeyboardEvent, ReactNode } from "react";
import styles from "./Tabs.module.css";

export interface TabOption<Id extends string> {
  id: Id;
  label: ReactNode;
  /** An emoji or an icon above or before the label. */
  icon?: ReactNode;
}

interface TabsProps<Id extends string> {
  value: Id;
  options: readonly TabOption<Id>[];
  onPick(id: Id): void;
  /** What is chosen here, read aloud. */
  label: string;
  /** Id of the element that shows the chosen tab's content. */
  panelId?: string;
  className?: string;
}

/** A row of tabs, one of them open; the arrow keys walk along it. */
export function Tabs<Id extends string>({
  value,
  options,
  onPick,
  label,
  panelId,
  className = "",
}: TabsProps<Id>): ReactNode {
  // The keyboard must find its way in, also when the open tab has left the row.
  const entry = options.find(({ id }) => id === value) ?? options[0];

  function walk(event: KeyboardEvent<HTMLDivElement>): void {
    const forward = getComputedStyle(event.currentTarget).direction === "rtl" ? "ArrowLeft" : "ArrowRight";
    const backward = forward === "ArrowRight" ? "ArrowLeft" : "ArrowRight";
    const step = event.key === forward ? 1 : event.key === backward ? -1 : 0;
    if (step === 0) return;
    const next =
      (options.findIndex((option) => option.id === value) + step + options.length) % options.length;
    onPick(options[next].id);
    event.currentTarget.querySelectorAll("button")[next].focus();
    event.preventDefault();
  }

  return (
    <div role="tablist" aria-label={label} className={`${styles.tabs} ${className}`} onKeyDown={walk}>
      {options.map(({ id, label: text, icon }) => (
        <button
          key={id}
          type="button"
          role="tab"
          aria-selected={id === value}
          aria-controls={panelId}
          tabIndex={id === entry.id ? 0 : -1}
          className={styles.tab}
          onClick={() => onPick(id)}
        >
          {icon && (
            <span aria-hidden className={styles.icon}>
              {icon}
            </span>
          )}
          <span className={styles.label}>{text}</span>
        </button>
      ))}
    </div>
  );
}
