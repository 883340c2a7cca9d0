/*
 * Wraps the shared `Field` for passwords and adds a button that switches between dots and plain
 * text. It holds no state: the parent owns both the text and `shown`, so several fields can be
 * switched together.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Field } from "../kit/Field";
import styles from "./PasswordField.module.css";

interface PasswordFieldProps {
  label: string;
  value: string;
  /**
   * Gets the text itself, not the event.
   */
  onChange(value: string): void;
  /** As plain text. */
  shown: boolean;
  onToggle(): void;
  autoComplete: "new-password" | "current-password";
  hint?: string;
}

/** A password that its owner can look at while typing. */
export function PasswordField({ onChange, shown, onToggle, ...rest }: PasswordFieldProps): ReactNode {
  const { t } = useI18n();
  // `rest` is spread last and would win over the settings before it. `onChange` is taken out of it
  // above, or it would replace the handler that unpacks the event.
  return (
    <Field
      type={shown ? "text" : "password"}
      maxLength={64}
      autoCapitalize="none"
      autoCorrect="off"
      spellCheck={false}
      onChange={(event) => onChange(event.target.value)}
      after={
        <button
          type="button"
          aria-pressed={shown}
          aria-label={t(shown ? "kacc.hide" : "kacc.show")}
          className={styles.toggle}
          onClick={onToggle}
        >
          <PasswordEyeIcon open={shown} />
        </button>
      }
      {...rest}
    />
  );
}

/**
 * The stroke across the eye means that the password is hidden.
 */
function PasswordEyeIcon({ open }: { open: boolean }): ReactNode {
  return (
    <svg viewBox="0 0 24 24" aria-hidden focusable="false" className={styles.eye}>
      <path d="M2.5 12C5 7.6 8.2 5.5 12 5.5s7 2.1 9.5 6.5c-2.5 4.4-5.7 6.5-9.5 6.5S5 16.4 2.5 12Z" />
      <circle cx="12" cy="12" r="3" />
      {!open && <path d="M4 20 20 4" />}
    </svg>
  );
}
