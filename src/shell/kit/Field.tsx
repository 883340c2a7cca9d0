import { type InputHTMLAttributes, type ReactNode, useId } from "react";
import styles from "./Field.module.css";

interface FieldProps extends InputHTMLAttributes<HTMLInputElement> {
  label: string;
  /** Shown as the placeholder instead of above the field. */
  labelInside?: boolean;
  /** Before the text: an emoji or an icon. */
  before?: ReactNode;
  /** After the text: a small button. */
  after?: ReactNode;
  /** One line under the field. */
  hint?: ReactNode;
}

/** One line of text to type, with its label. */
export function Field({
  label,
  labelInside = false,
  before,
  after,
  hint,
  id,
  className = "",
  ...rest
}: FieldProps): ReactNode {
  const ownId = useId();
  const inputId = id ?? ownId;
  const hintId = `${inputId}-hint`;
  return (
    <div className={`${styles.field} ${className}`}>
      <label htmlFor={inputId} className={labelInside ? "visually-hidden" : styles.label}>
        {label}
      </label>
      <div className={styles.box}>
        {before && (
          <span aria-hidden className={styles.before}>
            {before}
          </span>
        )}
        <input
          id={inputId}
          placeholder={labelInside ? label : undefined}
          aria-describedby={hint ? hintId : undefined}
          {...rest}
        />
        {after}
      </div>
      {hint && (
        <p id={hintId} className={styles.hint}>
          {hint}
        </p>
      )}
    </div>
  );
}
