import type { ReactNode } from "react";
import { Icon, type IconName } from "../../shell/icons/Icon";
import { Card } from "../../shell/kit/Card";
import styles from "./Panel.module.css";

interface PanelProps {
  title: string;
  icon: IconName;
  /** In the heading's line, or below it where there is no room. */
  end?: ReactNode;
  className?: string;
  children: ReactNode;
}

/** One card of the console. */
export function Panel({ title, icon, end, className = "", children }: PanelProps): ReactNode {
  return (
    <Card as="section" aria-label={title} className={`${styles.panel} ${className}`}>
      <div className={styles.head}>
        <h2>
          <Icon name={icon} className={styles.icon} />
          {title}
        </h2>
        {end}
      </div>
      {children}
    </Card>
  );
}

/** Small print. */
export function Note({ children }: { children: ReactNode }): ReactNode {
  return <p className={styles.note}>{children}</p>;
}

/** Fields or buttons side by side, as many as have room. */
export function Controls({ children }: { children: ReactNode }): ReactNode {
  return <div className={styles.controls}>{children}</div>;
}

interface RowsProps {
  /** Said in place of a list without rows. */
  empty?: string;
  className?: string;
  children: ReactNode[];
}

/** A ruled list of `li` elements. */
export function Rows({ empty, className = "", children }: RowsProps): ReactNode {
  if (children.length > 0) return <ul className={`${styles.rows} ${className}`}>{children}</ul>;
  return empty && <p className={styles.empty}>{empty}</p>;
}

/** A line of `Rows`: what it is about, and at its end what can be said or done. */
export function Row({ end, children }: { end?: ReactNode; children: ReactNode }): ReactNode {
  return (
    <li className={styles.row}>
      <div className={styles.subject}>{children}</div>
      {end && <div className={styles.end}>{end}</div>}
    </li>
  );
}

interface TagProps {
  tone?: "plain" | "gold" | "green" | "purple" | "sky";
  children: ReactNode;
}

/** A role or a state, small enough for a line of a list. */
export function Tag({ tone = "plain", children }: TagProps): ReactNode {
  return <span className={`${styles.tag} ${styles[tone]}`}>{children}</span>;
}

export function Diamond(): ReactNode {
  return <Icon name="diamond" title="diamonds" className={styles.diamond} />;
}
