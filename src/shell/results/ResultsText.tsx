import { type CSSProperties, type ReactNode, useContext } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { isolateLtr } from "../../i18n/translate";
import { Icon } from "../icons/Icon";
import { CardTitleId } from "./ResultsOverlay";
import styles from "./ResultsText.module.css";

/** Letters that come from the second font, which is wider. */
const OTHER_SCRIPT = /[\u0370-\u1fff]/;
/** A title of more letters takes a second line: on one it would be smaller than the words below it. */
const LINE_LETTERS = 18;

/** Its width, counted in Latin letters. */
const lettersOf = (text: string): number => text.length * (OTHER_SCRIPT.test(text) ? 1.2 : 1);

interface ResultsTitleProps {
  children: string;
  /** In pixels; by the length of the text where absent. */
  size?: number;
}

/** The large, tilted words of a card; those that would not fit shrink. */
export function ResultsTitle({ children: text, size = titleSize(text) }: ResultsTitleProps): ReactNode {
  const id = useContext(CardTitleId);
  const letters = Math.max(4, Math.min(lettersOf(text), LINE_LETTERS), ...text.split(" ").map(lettersOf));
  const style = { "--size": `${size}px`, "--letters": letters } as CSSProperties;
  return (
    <h2 id={id} dir="auto" className={`${styles.title} ${id ? styles.slam : ""}`} style={style}>
      <span aria-hidden className={styles.back}>
        {text}
      </span>
      <span className={styles.front}>{text}</span>
      <span aria-hidden className={styles.shine}>
        {text}
      </span>
    </h2>
  );
}

function titleSize({ length }: string): number {
  if (length > 11) return 50;
  return length > 8 ? 58 : 66;
}

/** The small pill above a title. */
export function ResultsKicker({ children }: { children: ReactNode }): ReactNode {
  return <p className={styles.kicker}>{children}</p>;
}

/** An outlined line below a title. */
export function ResultsSub({ children }: { children: ReactNode }): ReactNode {
  return <p className={styles.sub}>{children}</p>;
}

interface ResultsByChipProps {
  name: string;
  /** The player's colour, #rrggbb. */
  color: string;
}

/** Who knocked the player out. */
export function ResultsByChip({ name, color }: ResultsByChipProps): ReactNode {
  const { t } = useI18n();
  return (
    <p className={styles.by}>
      <i style={{ background: color }} />
      <span>{t("rs.by", { name: isolateLtr(name) })}</span>
      <Icon name="skull" className={styles.skull} />
    </p>
  );
}
