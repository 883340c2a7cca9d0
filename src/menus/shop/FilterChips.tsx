import type { ReactNode } from "react";
import styles from "./FilterChips.module.css";

interface FilterChipsProps<Id extends string> {
  value: Id;
  options: readonly Id[];
  label(id: NoInfer<Id>): ReactNode;
  onPick(id: NoInfer<Id>): void;
  /** One row that is swiped along, where the screen is small. */
  swipe?: boolean;
}

/** Narrows a list down to one family. */
export function FilterChips<Id extends string>({
  value,
  options,
  label,
  onPick,
  swipe = false,
}: FilterChipsProps<Id>): ReactNode {
  return (
    <div className={`${styles.chips} ${swipe ? styles.swipe : ""}`}>
      {options.map((id) => (
        <button key={id} type="button" aria-pressed={id === value} onClick={() => onPick(id)}>
          {label(id)}
        </button>
      ))}
    </div>
  );
}
