import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { ResultsKicker, ResultsSub, ResultsTitle } from "../results/ResultsText";
import styles from "./CountIn.module.css";

/** How long GO stands. */
export const COUNT_IN_GO_SECONDS = 0.7;

interface CountInProps {
  /** Seconds left, 0 for GO, null for nothing. */
  value: number | null;
  kicker?: string;
  subtitle?: string;
}

/** 3, 2, 1, GO over a match. */
export function CountIn({ value, kicker, subtitle }: CountInProps): ReactNode {
  const { t } = useI18n();
  if (value === null) return null;
  const counting = value > 0;
  return (
    <div className={styles.layer}>
      {/* A new block for each number plays its beat again. */}
      <div key={value} className={styles.block}>
        {kicker && <ResultsKicker>{kicker}</ResultsKicker>}
        <div className={counting ? styles.number : styles.go}>
          <ResultsTitle size={counting ? 128 : 104}>{counting ? String(value) : t("round.go")}</ResultsTitle>
        </div>
        {subtitle && counting && <ResultsSub>{subtitle}</ResultsSub>}
      </div>
    </div>
  );
}
