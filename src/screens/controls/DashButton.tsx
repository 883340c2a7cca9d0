import { type ReactNode, useState } from "react";
import { clamp01 } from "../../core/numbers";
import { useI18n } from "../../i18n/I18nProvider";
import { useControllerSettings } from "../../shell/settings/controller";
import styles from "./DashButton.module.css";

/** Where the sparks stand around the middle while the dash charges, in degrees. */
const DASH_SPARK_ANGLES = [45, 135, 225, 315];
/** A smaller part of the cooldown counts as none. */
const READY = 0.001;

interface DashButtonProps {
  /** Part of the cooldown still to wait: 0 when ready, 1 when just used. */
  cooldownRatio: number;
  disabled?: boolean;
  onDash(): void;
}

/** The large button at the thumb that doesn't steer. */
export function DashButton({ cooldownRatio, disabled = false, onDash }: DashButtonProps): ReactNode {
  const { t } = useI18n();
  const { dashSide, dashSize } = useControllerSettings();
  const wait = clamp01(cooldownRatio);
  const charging = wait > READY;
  // The flash greets a dash that has come back, not the first one.
  const [used, setUsed] = useState(false);
  if (charging && !used) setUsed(true);

  return (
    <button
      type="button"
      data-quick
      className={`${styles.dash} ${charging || disabled ? "" : styles.ready}`}
      data-side={dashSide}
      data-size={dashSize}
      aria-label={t("hud.dashAria")}
      disabled={disabled}
      onPointerDown={(event) => {
        event.preventDefault();
        // A disabled button hears of pointers all the same.
        if (!disabled) onDash();
      }}
      // Those who don't point: the Enter key and screen readers.
      onClick={(event) => event.detail === 0 && onDash()}
    >
      <svg viewBox="0 0 96 96" className={styles.face} aria-hidden>
        <path className={styles.streak} d="M13 33h17M9 45h15M15 57h13" />
        <path className={styles.bolt} d="M56 12 31 47h15l-7 25 27-36H50z" />
      </svg>
      <bdi className={styles.label}>{t("hud.dash")}</bdi>
      {charging && (
        <>
          <span className={styles.dim} style={{ opacity: 0.25 + 0.55 * wait }} />
          <span className={styles.sparks}>
            {DASH_SPARK_ANGLES.map((angle) => (
              <i
                key={angle}
                style={{
                  transform: `rotate(${angle}deg) translateX(${6 + 34 * wait}px)`,
                  opacity: Math.min(1, 2 * (1 - wait) + 0.15),
                }}
              />
            ))}
          </span>
        </>
      )}
      {used && !charging && <span className={styles.flash} />}
    </button>
  );
}
