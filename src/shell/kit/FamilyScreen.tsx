import type { ReactNode } from "react";
import { BeachBackdrop } from "../beach/BeachBackdrop";
import { Card } from "./Card";
import styles from "./FamilyScreen.module.css";
import { LanguagePicker } from "./LanguagePicker";
import { Logo } from "./Logo";

interface FamilyScreenProps {
  /** The language picker in the corner. */
  languages?: boolean;
  logo?: boolean;
  /** Below the card: a way back. */
  below?: ReactNode;
  children: ReactNode;
}

/** The beach, the logo and one card: the screens that every player meets before the game. */
export function FamilyScreen({
  languages = false,
  logo = true,
  below,
  children,
}: FamilyScreenProps): ReactNode {
  return (
    <div className={styles.screen}>
      <BeachBackdrop />
      {languages && (
        <div className={styles.top}>
          <LanguagePicker />
        </div>
      )}
      <main className={styles.column}>
        {logo && <Logo glossy animated className={styles.logo} />}
        <Card className={styles.card}>{children}</Card>
        {below}
      </main>
    </div>
  );
}
