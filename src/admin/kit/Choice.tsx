/*
 * Renders a labelled native select over a list of options and reports the pick by its id.
 */
import { type ReactNode, useId } from "react";
import styles from "./Choice.module.css";

/**
 * `Id` is inferred from the caller's values, so `onPick` gets their literal type. That is why the
 * pick is looked up in `options` by index: the DOM's own value is a plain string.
 */
interface ChoiceProps<Id extends string> {
  label: string;
  value: Id;
  options: readonly { id: Id; name: string }[];
  onPick(id: Id): void;
}

/** One of a list, in the device's own picker. */
export function Choice<Id extends string>({ label, value, options, onPick }: ChoiceProps<Id>): ReactNode {
  // Ties the label to its select, with an id unique to each instance.
  const fieldId = useId();
  return (
    <div className={styles.choice}>
      <label htmlFor={fieldId}>{label}</label>
      <select id={fieldId} value={value} onChange={({ target }) => onPick(options[target.selectedIndex].id)}>
        {options.map(({ id, name }) => (
          <option key={id} value={id}>
            {name}
          </option>
        ))}
      </select>
    </div>
  );
}
