import type { ReactNode } from "react";
import { LtrText } from "../kit/LtrText";
import styles from "./SettingsPanel.module.css";

interface SegmentedControlProps<Id extends string> {
  value: Id;
  options: readonly { id: Id; label: string; note?: string }[];
  onPick(id: Id): void;
  /** What is chosen here, read aloud. */
  label: string;
}

/** A row of equally wide buttons, one of them pressed. */
export function SegmentedControl<Id extends string>({
  value,
  options,
  onPick,
  label,
}: SegmentedControlProps<Id>): ReactNode {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would need a legend, which the heading above is
    <div role="group" aria-label={label} className={styles.segments}>
      {options.map((option) => (
        <button
          key={option.id}
          type="button"
          aria-pressed={option.id === value}
          className={`${styles.choice} ${styles.segment}`}
          onClick={() => onPick(option.id)}
        >
          {option.label}
          {option.note && (
            <small>
              <LtrText>{option.note}</LtrText>
            </small>
          )}
        </button>
      ))}
    </div>
  );
}
