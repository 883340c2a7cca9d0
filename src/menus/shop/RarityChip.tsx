/*
 * Turns a rarity into its colour, as a CSS variable other components can put on their elements,
 * and into a chip showing the untranslated rarity word.
 */
import type { CSSProperties, ReactNode } from "react";
import { RARITY_COLORS, type Rarity } from "../../core/tuning";
import styles from "./RarityChip.module.css";

/** Gives an element the rarity's colour as `--rarity`. */
export const rarityTint = (rarity: Rarity): CSSProperties =>
  ({ "--rarity": RARITY_COLORS[rarity] }) as CSSProperties;

export function RarityChip({ rarity }: { rarity: Rarity }): ReactNode {
  return (
    <span className={styles.chip} style={rarityTint(rarity)}>
      {rarity}
    </span>
  );
}
