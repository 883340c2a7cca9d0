/*
 * Shows one volume as a slider with its percentage, and reports each move as a number without
 * keeping it: the thumb follows only if the owner passes the new value back.
 */
import type { CSSProperties, ReactNode } from "react";
import { LtrText } from "../kit/LtrText";
import styles from "./VolumeSlider.module.css";

interface VolumeSliderProps {
  icon: string;
  label: string;
  /** 0 to 1. */
  value: number;
  onChange(value: number): void;
}

export function VolumeSlider({ icon, label, value, onChange }: VolumeSliderProps): ReactNode {
  // Rounded because fractions multiply inexactly: 0.55 * 100 gives slightly more than 55.
  const percent = `${Math.round(value * 100)}%`;
  return (
    <div>
      <div className={styles.head}>
        <span>
          <span aria-hidden>{icon}</span> {label}
        </span>
        <LtrText>{percent}</LtrText>
      </div>
      <input
        type="range"
        dir="ltr"
        min={0}
        max={1}
        step={0.05}
        value={value}
        aria-label={label}
        aria-valuetext={percent}
        className={styles.slider}
        style={{ "--filled": value } as CSSProperties}
        onChange={(event) => onChange(event.target.valueAsNumber)}
      />
    </div>
  );
}
