import type { ButtonHTMLAttributes, MouseEvent, ReactNode } from "react";
import { Icon, type IconName } from "../icons/Icon";
import styles from "./Button.module.css";

/** "go" leads on, "gold" rewards, "plain" steps back, "danger" takes something away, "link" is text alone. */
export type ButtonKind = "go" | "gold" | "sky" | "pink" | "purple" | "danger" | "plain" | "link";

interface ButtonProps extends ButtonHTMLAttributes<HTMLButtonElement> {
  kind?: ButtonKind;
  size?: "small" | "medium" | "large";
  icon?: IconName;
  iconAfter?: IconName;
  /** As wide as its container. */
  wide?: boolean;
  /** Takes no press while something is under way, and keeps the focus, which a disabled button would lose. */
  busy?: boolean;
}

const refuse = (event: MouseEvent): void => event.preventDefault();

/** The game's one push button. Inside a form, `type="submit"` makes it the form's. */
export function Button({
  kind = "sky",
  size = "medium",
  icon,
  iconAfter,
  wide = false,
  busy = false,
  className = "",
  onClick,
  children,
  ...rest
}: ButtonProps): ReactNode {
  return (
    <button
      type="button"
      className={`${styles.button} ${styles[kind]} ${styles[size]} ${wide ? styles.wide : ""} ${className}`}
      aria-disabled={busy}
      onClick={busy ? refuse : onClick}
      {...rest}
    >
      {icon && <Icon name={icon} className={styles.icon} />}
      {children && <span className={styles.label}>{children}</span>}
      {iconAfter && <Icon name={iconAfter} className={styles.icon} />}
    </button>
  );
}

interface IconButtonProps extends ButtonHTMLAttributes<HTMLButtonElement> {
  icon: IconName;
  /** Read aloud and shown as a tooltip. */
  label: string;
  kind?: Exclude<ButtonKind, "link">;
  size?: "small" | "medium";
}

/** A round button that shows a picture alone. */
export function IconButton({
  icon,
  label,
  kind = "plain",
  size = "medium",
  className = "",
  ...rest
}: IconButtonProps): ReactNode {
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      className={`${styles.button} ${styles.round} ${styles[kind]} ${styles[size]} ${className}`}
      {...rest}
    >
      <Icon name={icon} className={styles.icon} />
    </button>
  );
}
