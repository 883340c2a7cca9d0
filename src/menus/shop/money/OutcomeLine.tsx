import type { ReactNode } from "react";
import { Message } from "../../../shell/kit/Card";
import styles from "./OutcomeLine.module.css";
import type { Outcome } from "./wallet";

/** Says how the last action ended. It stays in sight, however far the list below it is scrolled. */
export function OutcomeLine({ outcome }: { outcome: Outcome | null }): ReactNode {
  return (
    <div className={styles.line}>
      <Message tone={outcome?.ok ? "good" : "bad"}>{outcome?.text}</Message>
    </div>
  );
}
