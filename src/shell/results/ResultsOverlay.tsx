import {
  type CSSProperties,
  createContext,
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useId,
  useRef,
} from "react";
import styles from "./ResultsOverlay.module.css";
import { usePressGuard } from "./usePressGuard";

/** "lose" also drains the colour from the match behind. */
export type ResultsTone = "win" | "lose" | "cool";

interface ResultsOverlayProps {
  tone: ResultsTone;
  /** Falls on a win where absent. */
  confetti?: boolean;
  /** Stacking order; that of result cards where absent. */
  z?: number;
  children: ReactNode;
}

/** The id that the card's title takes, so that the card is announced by it. */
export const CardTitleId = createContext<string | undefined>(undefined);

/** The Tab key goes round the card's buttons: those of the match lie hidden under it. */
function keepTabInside(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== "Tab") return;
  const card = event.currentTarget;
  const stops = [...card.querySelectorAll<HTMLElement>("button:enabled, [tabindex='0']")];
  if (event.shiftKey) stops.reverse();
  const atEnd = event.target === card ? event.shiftKey || stops.length === 0 : event.target === stops.at(-1);
  if (!atEnd) return;
  event.preventDefault();
  stops[0]?.focus();
}

/** The card at the end of a match, over the whole page. No key and no press beside it closes it. */
export function ResultsOverlay({
  tone,
  confetti = tone === "win",
  z,
  children,
}: ResultsOverlayProps): ReactNode {
  const card = useRef<HTMLDivElement>(null);
  const titleId = useId();
  const { awake, handlers } = usePressGuard();
  // The focus waits on the card itself: a key still held from the match must not press a button.
  useEffect(() => card.current?.focus({ preventScroll: true }), []);
  return (
    <div
      ref={card}
      role="dialog"
      aria-modal
      aria-labelledby={titleId}
      tabIndex={-1}
      className={`${styles.overlay} ${styles[tone]}`}
      style={{ zIndex: z }}
      onKeyDown={keepTabInside}
      {...handlers}
    >
      <div className={styles.backdrop} />
      <div className={styles.vignette} />
      {tone === "win" && <div className={styles.rays} />}
      {confetti && <ConfettiRain />}
      <div className={styles.scroller}>
        <div className={`${styles.column} ${awake ? "" : styles.arriving}`}>
          <CardTitleId value={titleId}>{children}</CardTitleId>
        </div>
      </div>
    </div>
  );
}

interface PartProps {
  children: ReactNode;
}

/** Title and character; beside the body where the screen is wide and low. */
export function ResultsHead({ children }: PartProps): ReactNode {
  return <div className={styles.head}>{children}</div>;
}

/** Figures, rewards and buttons. */
export function ResultsBody({ children }: PartProps): ReactNode {
  return <div className={styles.body}>{children}</div>;
}

/** Pushes what follows to the foot of the card. */
export function ResultsSpacer(): ReactNode {
  return <div className={styles.spacer} />;
}

/** The buttons, one below the other. */
export function ResultsActions({ children }: PartProps): ReactNode {
  return <div className={styles.actions}>{children}</div>;
}

/** Buttons side by side. */
export function ResultsRow({ children }: PartProps): ReactNode {
  return <div className={styles.row}>{children}</div>;
}

const CONFETTI_COLORS = ["#ff5ea8", "#ffd93d", "#39ff9e", "#7be3ff", "#c07bff"];

const CONFETTI = Array.from(
  { length: 26 },
  (_, i): CSSProperties => ({
    left: `${(37 * i) % 100}%`,
    background: CONFETTI_COLORS[i % 5],
    animationDuration: `${2.6 + 0.45 * (i % 5)}s`,
    animationDelay: `${0.22 * (i % 7)}s`,
    // Where it hangs when nothing may move.
    transform: `translateY(${(53 * i) % 96}cqh) rotate(${47 * i}deg)`,
  }),
);

function ConfettiRain(): ReactNode {
  return (
    <div className={styles.confetti} aria-hidden>
      {CONFETTI.map((style) => (
        <i key={style.left} style={style} />
      ))}
    </div>
  );
}
