/*
 * Sets a count, 0 included, into translated words beside a dot, for the mode banners and the
 * campaign's quick button.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { Chip } from "../../../shell/kit/Card";
import styles from "./LiveChip.module.css";

/** How many play right now. */
export function LiveChip({ count }: { count: number }): ReactNode {
  const { t } = useI18n();
  return (
    <Chip tone="glass" className={styles.chip}>
      <i className={styles.dot} />
      {t("modes.live", { n: count })}
    </Chip>
  );
}
