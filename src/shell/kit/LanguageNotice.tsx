import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import styles from "./LanguageNotice.module.css";

/** Says for some seconds that a language could not be fetched, in the language that stays. */
export function LanguageNotice(): ReactNode {
  const { t, failures } = useI18n();
  if (failures === 0) return null;
  return (
    <p key={failures} role="alert" className={styles.notice}>
      {t("error.language")}
    </p>
  );
}
