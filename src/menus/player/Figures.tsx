/*
 * Renders label, icon and value entries as a description list. Callers pass values already
 * formatted as text, and this code only translates the labels. The label also serves as the React
 * key, so it must be unique within one list.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import type { TextKey } from "../../i18n/translate";
import { Icon, type IconName } from "../../shell/icons/Icon";
import { LtrText } from "../../shell/kit/LtrText";
import styles from "./Figures.module.css";

export interface Figure {
  label: TextKey;
  icon: IconName;
  value: string;
}

/** Counts in tiles, two in a row. */
export function Figures({ figures, className = "" }: { figures: Figure[]; className?: string }): ReactNode {
  const { t } = useI18n();
  return (
    <dl className={`${styles.figures} ${className}`}>
      {figures.map(({ label, icon, value }) => (
        <div key={label}>
          <dt>{t(label)}</dt>
          <dd>
            <Icon name={icon} className={styles.icon} />
            <LtrText>{value}</LtrText>
          </dd>
        </div>
      ))}
    </dl>
  );
}
