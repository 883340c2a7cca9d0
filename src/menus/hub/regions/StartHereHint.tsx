import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from "react";
import { BONUS_STARS_KEY } from "../../../data/player/save";
import type { PlayerSave } from "../../../data/types";
import { useI18n } from "../../../i18n/I18nProvider";
import styles from "./StartHereHint.module.css";

const HINT_DELAY_MS = 2500;
/** Whoever has stars on so many levels knows the way. */
const LEVELS_TO_KNOW = 10;

function litLevelCount({ campaign }: PlayerSave): number {
  return Object.entries(campaign.stars).filter(([id, stars]) => id !== BONUS_STARS_KEY && stars > 0).length;
}

/** `/?hint=1` shows the hint to everybody, for a look at it. */
const hintForcedByUrl = (): boolean => new URLSearchParams(window.location.search).get("hint") === "1";

/** Points a new player who hesitates at the button that it stands in. */
export function StartHereHint({ save }: { save: PlayerSave }): ReactNode {
  const wanted = hintForcedByUrl() || litLevelCount(save) < LEVELS_TO_KNOW;
  const [due, setDue] = useState(false);
  useEffect(() => {
    if (!wanted) return;
    let timer = setTimeout(setDue, HINT_DELAY_MS, true);
    function pressed(): void {
      clearTimeout(timer);
      setDue(false);
      timer = setTimeout(setDue, 2 * HINT_DELAY_MS, true);
    }
    window.addEventListener("pointerdown", pressed, true);
    return () => {
      clearTimeout(timer);
      window.removeEventListener("pointerdown", pressed, true);
    };
  }, [wanted]);
  return wanted && due && <Hint />;
}

function Hint(): ReactNode {
  const { t } = useI18n();
  const box = useRef<HTMLSpanElement>(null);
  // The hand stands on the side of the window's middle, whichever way the page reads.
  const [side, setSide] = useState<"left" | "right">("right");
  useLayoutEffect(() => {
    const { left, width } = box.current!.getBoundingClientRect();
    // A centred button may miss the middle by a fraction of a pixel.
    setSide(Math.round(left + width / 2 - window.innerWidth / 2) > 0 ? "left" : "right");
  }, []);
  return (
    <span ref={box} aria-hidden className={styles.hint}>
      <span className={styles.glow} />
      <span className={styles.bubble}>{t("menu.startHere")}</span>
      <span className={`${styles.pointer} ${styles[side]}`}>
        <span className={styles.ring} />
        <svg viewBox="0 0 48 56" aria-hidden className={styles.hand}>
          <path
            fill="#fff"
            d="M14 7a4.5 4.5 0 0 1 9 0v13c2-3 7-2 7.5 1.5 2.5-2.5 6.5-1 7 2.5 3-1.5 6.5 0 6.5 4v7c0 5-2 8-4 11H18C13 42 8 36 4.5 31c-2-4 3-7.5 6.5-4l3 3.5Z"
          />
          <path fill="none" strokeWidth="2" d="M23 20v7m7.5-5.5V28m7-4v5" />
          <rect x="15" y="45" width="28" height="9" rx="3.5" fill="#54c7ff" />
        </svg>
      </span>
    </span>
  );
}
