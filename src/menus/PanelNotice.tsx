import type { ReactNode } from "react";
import { Icon, type IconName } from "../shell/icons/Icon";
import styles from "./PanelNotice.module.css";

interface PanelNoticeProps {
  icon: IconName;
  /** The content is on its way, or could not be had. */
  state?: "loading" | "failed";
  title?: string;
  children?: ReactNode;
  /** What leads on from here, such as a button. */
  below?: ReactNode;
}

/** Stands where a panel has nothing to show, and says why. */
export function PanelNotice({ icon, state, title, children, below }: PanelNoticeProps): ReactNode {
  return (
    <div className={styles.notice} data-state={state} role={state === "failed" ? "alert" : "status"}>
      <Icon name={icon} className={styles.icon} />
      {title && <h3>{title}</h3>}
      {children && <p>{children}</p>}
      {below}
    </div>
  );
}
