import type { CSSProperties, ReactNode } from "react";
import { POWER_UPS, type PowerUpKind } from "../../core/tuning";
import { useI18n } from "../../i18n/I18nProvider";
import { LtrText } from "../../shell/kit/LtrText";
import styles from "./BoostChip.module.css";

/** A boost with so few seconds left is about to end. */
const PILL_WARN_SECONDS = 3;
const PILL_WARN_COLOR = "#ff4d6d";

interface BoostChipProps {
  kind: PowerUpKind;
  /** Seconds. */
  left: number;
}

/** An active power-up, with the time or the uses it has left. */
export function BoostChip({ kind, left }: BoostChipProps): ReactNode {
  const { t } = useI18n();
  const { icon, uses, duration, color } = POWER_UPS[kind];
  const ending = !uses && left <= PILL_WARN_SECONDS;
  const fill = uses ? 1 : Math.min(1, left / Math.max(duration, 1));
  return (
    <div className={styles.pill} style={{ "--boost": ending ? PILL_WARN_COLOR : color } as CSSProperties}>
      <span className={styles.fill} style={{ width: `${100 * fill}%` }} />
      <span aria-hidden>{icon}</span>
      <span className={styles.label}>{t(`powerup.${kind}.label`)}</span>
      <span className={styles.left}>
        <LtrText>{uses ? `×${uses}` : `${Math.ceil(left)}s`}</LtrText>
      </span>
    </div>
  );
}
