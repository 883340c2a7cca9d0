import type { HTMLAttributes, ReactNode } from "react";
import { Icon, type IconName } from "../icons/Icon";
import styles from "./Card.module.css";

interface CardProps extends HTMLAttributes<HTMLElement> {
  as?: "div" | "section" | "article" | "li";
  /** Colour of the ground; "glass" is for cards over a match or a picture. */
  tone?: "paper" | "mist" | "gold" | "green" | "pink" | "purple" | "glass";
}

/** An outlined, rounded sheet: the ground that everything stands on. */
export function Card({ as: Element = "div", tone = "paper", className = "", ...rest }: CardProps): ReactNode {
  return <Element className={`${styles.card} ${styles[tone]} ${className}`} {...rest} />;
}

interface SectionProps {
  title?: ReactNode;
  icon?: IconName;
  /** Stands at the far end of the heading's line. */
  end?: ReactNode;
  className?: string;
  children: ReactNode;
}

/** A part of a card with a heading of its own, on a slightly darker ground. */
export function Section({ title, icon, end, className = "", children }: SectionProps): ReactNode {
  return (
    <section className={`${styles.section} ${className}`}>
      {(title || end) && (
        <div className={styles.heading}>
          {icon && <Icon name={icon} className={styles.headingIcon} />}
          <h3>{title}</h3>
          {end}
        </div>
      )}
      {children}
    </section>
  );
}

/** The dashed line between a card's head and its body. */
export function Divider(): ReactNode {
  return <hr className={styles.divider} />;
}

interface ChipProps extends HTMLAttributes<HTMLElement> {
  as?: "span" | "div" | "li";
  icon?: IconName;
  tone?: "paper" | "gold" | "green" | "pink" | "purple" | "glass";
}

/** A small pill: a balance, a state, a count. */
export function Chip({
  as: Element = "span",
  icon,
  tone = "paper",
  className = "",
  children,
  ...rest
}: ChipProps): ReactNode {
  return (
    <Element className={`${styles.chip} ${styles[tone]} ${className}`} {...rest}>
      {icon && <Icon name={icon} className={styles.chipIcon} />}
      {children}
    </Element>
  );
}

interface BarProps {
  /** 0 to 1. */
  value: number;
  /** CSS colour of the filled part. */
  color?: string;
  label?: string;
  className?: string;
}

/** How far something has come. With a label it is read aloud. */
export function Bar({ value, color, label, className = "" }: BarProps): ReactNode {
  const percent = Math.round(Math.min(1, Math.max(0, value)) * 100);
  const spoken = label
    ? {
        role: "progressbar",
        "aria-label": label,
        "aria-valuenow": percent,
        "aria-valuemin": 0,
        "aria-valuemax": 100,
      }
    : { "aria-hidden": true };
  return (
    <div className={`${styles.bar} ${className}`} {...spoken}>
      <div style={{ width: `${percent}%`, backgroundColor: color }} />
    </div>
  );
}

interface MessageProps {
  tone?: "bad" | "good" | "info";
  /** It answers a press, and comes into view where it would stand beyond the edge. */
  isAnswer?: boolean;
  /** Nothing is shown without a text, but the place where it will be announced stands. */
  children?: ReactNode;
}

/** One line that tells the player what went wrong or right, announced when it appears. */
export function Message({ tone = "bad", isAnswer, children }: MessageProps): ReactNode {
  return (
    <div role={tone === "bad" ? "alert" : "status"}>
      {children && (
        <p ref={isAnswer ? reveal : undefined} className={`${styles.message} ${styles[tone]}`}>
          {children}
        </p>
      )}
    </div>
  );
}

function reveal(line: HTMLElement | null): void {
  line?.scrollIntoView({ block: "nearest" });
}
