import type { ReactNode } from "react";
import { isPin, PIN_LENGTH, pinDigits } from "../../online/rooms/roomPin";
import styles from "./CodeField.module.css";

interface CodeFieldProps {
  value: string;
  onChange(digits: string): void;
  /** Called only with all four digits. */
  onEnter(): void;
  /** For screen readers. */
  label: string;
  prefix?: string;
  autoFocus?: boolean;
  big?: boolean;
}

const PLACES = Array.from({ length: PIN_LENGTH }, (_, place) => place);

/** Four boxes for a code or a PIN, under an input that can't be seen. */
export function CodeField({
  value,
  onChange,
  onEnter,
  label,
  prefix,
  autoFocus = false,
  big = false,
}: CodeFieldProps): ReactNode {
  return (
    <div dir="ltr" className={`${styles.field} ${big ? styles.big : ""}`}>
      {prefix && <span aria-hidden>{prefix}</span>}
      {PLACES.map((place) => (
        <span
          key={place}
          aria-hidden
          className={styles.box}
          data-filled={place < value.length}
          data-next={place === value.length}
        >
          {value[place]}
        </span>
      ))}
      <input
        aria-label={label}
        inputMode="numeric"
        enterKeyHint="go"
        autoComplete="off"
        maxLength={PIN_LENGTH}
        // biome-ignore lint/a11y/noAutofocus: only in a sheet that opens to ask for these digits
        autoFocus={autoFocus}
        value={value}
        onChange={(event) => onChange(pinDigits(event.target.value))}
        onPaste={(event) => {
          // The browser would cut a whole code, "QM-1234", to its first four characters.
          const pasted = pinDigits(event.clipboardData.getData("text"));
          if (!isPin(pasted)) return;
          event.preventDefault();
          onChange(pasted);
        }}
        onKeyDown={(event) => {
          if (event.key !== "Enter") return;
          // Otherwise the same key press also reaches the button that gets the focus when a sheet closes.
          event.preventDefault();
          if (isPin(value)) onEnter();
        }}
      />
    </div>
  );
}
