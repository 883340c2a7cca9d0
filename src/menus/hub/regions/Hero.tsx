import { type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef, useState } from "react";
import { importAgain } from "../../../core/importAgain";
import { currentLook } from "../../../data/catalogue/look";
import type { PlayerSave } from "../../../data/types";
import { useI18n } from "../../../i18n/I18nProvider";
import { Icon, stripLeadingEmoji } from "../../../shell/icons/Icon";
import { useFetched } from "../../../shell/kit/useFetched";
import type { PanelProps } from "../panelTypes";
import styles from "./Hero.module.css";

/** A window that has not changed for so long has come to rest. */
const REST_MS = 200;
const CHOOSING_MS = 800;

/** The characters' art weighs twice as much as the rest of the menu, and PLAY does not wait for it. */
const loadFigure = async () => (await importAgain(() => import("./HeroFigure"))).HeroFigure;

/**
 * The side of the character's square picture. It may be wider than the area, as the figure fills only its middle.
 * 150 stands in for an area without a layout.
 */
function heroSize({ clientWidth, clientHeight }: HTMLElement): number {
  if (clientHeight <= 0) return 150;
  return Math.round(Math.max(96, Math.min(400, clientHeight * 0.74, clientWidth * 1.6)));
}

/**
 * The size that the area has room for, and the size to draw at. A character is measured anew for each size it is
 * drawn at, so that one follows only when the window rests. Null until the area is measured.
 */
function useHeroSize(area: RefObject<HTMLElement | null>): { shown: number; drawn: number } | null {
  const [size, setSize] = useState<{ shown: number; drawn: number } | null>(null);
  useLayoutEffect(() => {
    const element = area.current!;
    let timer: ReturnType<typeof setTimeout> | undefined;
    function measure(): void {
      const shown = heroSize(element);
      setSize((old) => ({ shown, drawn: old?.drawn ?? shown }));
      clearTimeout(timer);
      timer = setTimeout(() => setSize({ shown, drawn: shown }), REST_MS);
    }
    measure();
    const observer = typeof ResizeObserver === "undefined" ? null : new ResizeObserver(measure);
    observer?.observe(element);
    return () => {
      observer?.disconnect();
      clearTimeout(timer);
    };
  }, [area]);
  return size;
}

/** So large a figure is slow to measure in a new look: under a panel it waits until the player has stopped choosing. */
function useRestedSave(save: PlayerSave, covered: boolean): PlayerSave {
  const [rested, setRested] = useState(save);
  useEffect(() => {
    const timer = setTimeout(setRested, covered ? CHOOSING_MS : 0, save);
    return () => clearTimeout(timer);
  }, [save, covered]);
  return covered ? rested : save;
}

interface HeroProps extends Pick<PanelProps, "save" | "open"> {
  animate: boolean;
  /** Is given the element that the character stands on. */
  pedestal: RefObject<HTMLSpanElement | null>;
  className: string;
}

/** The player's character on its pedestal, with its name plate. */
export function Hero({ save, open, animate, pedestal, className }: HeroProps): ReactNode {
  const { t } = useI18n();
  const area = useRef<HTMLDivElement>(null);
  const size = useHeroSize(area);
  const Figure = useFetched(loadFigure);
  const dressed = useRestedSave(save, !animate);
  const { name } = currentLook(save).character;
  return (
    <div ref={area} className={`${styles.area} ${className}`}>
      <button
        type="button"
        aria-label={`${name} — ${stripLeadingEmoji(t("menu.shop"))}`}
        className={styles.stage}
        style={{ height: size ? size.shown * 0.8 : undefined }}
        onClick={() => open("shop")}
      >
        <span className={styles.halo} />
        <span ref={pedestal} className={styles.pedestal}>
          <svg viewBox="0 0 100 26" aria-hidden className={styles.ring}>
            <ellipse cx="50" cy="13" rx="49" ry="12" pathLength="120" />
          </svg>
          <span className={styles.disc} />
        </span>
        {size && Figure && Figure !== "failed" && (
          <span data-entrance className={styles.figure} style={{ scale: size.shown / size.drawn }}>
            <Figure save={dressed} size={size.drawn} animate={animate} />
          </span>
        )}
      </button>
      <button
        type="button"
        aria-label={`${name} — ${stripLeadingEmoji(t("presets.title"))}`}
        className={styles.plate}
        onClick={() => open("look")}
      >
        <span className={styles.name}>{name}</span>
        <Icon name="palette" className={styles.palette} />
      </button>
    </div>
  );
}
