import { type ReactNode, useState } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import styles from "./LoadingScreen.module.css";
import { Logo } from "./Logo";

const TIPS = [1, 2, 3, 4, 5, 6, 7] as const;

interface LoadingScreenProps {
  /** What is loading. */
  line?: string;
  /** How far it has come. */
  status?: string;
  /** Instead of bar, status and tip. */
  children?: ReactNode;
  className?: string;
}

/** Covers the page while something gets ready, with a hint for the game to come. */
export function LoadingScreen({ line, status, children, className = "" }: LoadingScreenProps): ReactNode {
  const { t } = useI18n();
  const [tip] = useState(() => TIPS[Math.floor(Math.random() * TIPS.length)]);
  return (
    <div role="status" className={`${styles.screen} ${children ? "" : styles.waiting} ${className}`}>
      <div className={styles.box}>
        <Logo />
        {line && <p className={styles.line}>{line}</p>}
        {children ?? (
          <>
            <div aria-hidden className={styles.bar} />
            {status && <p className={styles.status}>{status}</p>}
            <p className={styles.tip}>
              <b>{t("loading.tipLabel")}: </b>
              {t(`loading.tip${tip}`)}
            </p>
          </>
        )}
      </div>
    </div>
  );
}
