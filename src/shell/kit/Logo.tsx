import type { CSSProperties, ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import styles from "./Logo.module.css";

/** The logo's first word, letter by letter; `shine` is the lighter upper part of the glossy look. */
const LOGO_LETTERS: readonly { letter: string; color: string; shine: string }[] = [
  { letter: "Q", color: "#ff4f9a", shine: "#ffb3d6" },
  { letter: "U", color: "#ff9a3d", shine: "#ffd2a8" },
  { letter: "I", color: "#ffd23d", shine: "#fff0b0" },
  { letter: "L", color: "#42d27c", shine: "#bdf2d2" },
  { letter: "L", color: "#35c9f2", shine: "#b8ecfb" },
];

interface LogoProps {
  as?: "h1" | "div";
  /** Letters with a lighter upper part, as on the family screens. */
  glossy?: boolean;
  /** The letters bob, one after the other. */
  animated?: boolean;
  /** The whole logo floats before a soft glow, as on the main menu. */
  floating?: boolean;
  /** Sets the size through its font size. */
  className?: string;
}

export function Logo({
  as: Element = "h1",
  glossy = false,
  animated = false,
  floating = false,
  className = "",
}: LogoProps): ReactNode {
  const { t } = useI18n();
  const motion = floating ? styles.floating : animated ? styles.animated : "";
  return (
    <Element className={`${styles.logo} ${motion} ${className}`}>
      <span className="visually-hidden">{t("common.logoAria")}</span>
      <span aria-hidden dir="ltr" className={styles.words}>
        <span className={styles.first}>
          {LOGO_LETTERS.map(({ letter, color, shine }, i) => (
            <span
              // biome-ignore lint/suspicious/noArrayIndexKey: the letters never change
              key={i}
              className={styles.letter}
              data-text={letter}
              style={{ "--color": color, "--shine": glossy ? shine : color, "--i": i } as CSSProperties}
            >
              {letter}
            </span>
          ))}
        </span>
        <span className={`${styles.letter} ${styles.second}`} data-text="MOOR">
          MOOR
        </span>
      </span>
    </Element>
  );
}
