/*
 * A button shows the current language, and a press mounts a list of all languages in the
 * document's body. The button component holds only whether the list is open; the list measures the
 * button, places itself by CSS variables and asks to be closed through a callback. Outside
 * presses, Escape, Tab, the back handler and a choice all end in that callback. Since the list
 * stands far from the button in the document, the focus is handed back by code on Escape, Tab and
 * a choice.
 */
import {
  type CSSProperties,
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useCallback,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { createPortal } from "react-dom";
import { useI18n } from "../../i18n/I18nProvider";
import { LANGUAGES } from "../../i18n/languages";
import { useBackHandler } from "../back/backButton";
import { Icon } from "../icons/Icon";
import styles from "./LanguagePicker.module.css";

interface LanguagePickerProps {
  /** A round button with the globe alone, as large as `--top-button`. */
  globeOnly?: boolean;
}

/** A button that shows the language and opens the list of all. */
export function LanguagePicker({ globeOnly = false }: LanguagePickerProps): ReactNode {
  const { lang, t } = useI18n();
  const [open, setOpen] = useState(false);
  // The list's window listeners depend on this function, so a stable one spares them being removed
  // and added again on each render.
  const close = useCallback(() => setOpen(false), []);
  const button = useRef<HTMLButtonElement>(null);
  // An unknown language id falls back to the first entry, so the button has a label and a flag to
  // show.
  const current = LANGUAGES.find(({ id }) => id === lang) ?? LANGUAGES[0];
  return (
    <>
      <button
        ref={button}
        type="button"
        aria-label={t("common.language")}
        aria-expanded={open}
        className={`${styles.button} ${globeOnly ? styles.globeOnly : ""}`}
        onClick={() => setOpen(!open)}
      >
        <Icon name="globe" className={styles.globe} />
        <span className={styles.label}>{current.label}</span>
        <span className={styles.flag}>{current.flag}</span>
      </button>
      {open && <LanguageList button={button} onClose={close} />}
    </>
  );
}

interface LanguageListProps {
  button: RefObject<HTMLButtonElement | null>;
  onClose(): void;
}

/** Stands in the body, above the page, and follows the button's place. */
function LanguageList({ button, onClose }: LanguageListProps): ReactNode {
  const { lang, dir, setLang } = useI18n();
  const [place, setPlace] = useState<CSSProperties | null>(null);
  const list = useRef<HTMLDivElement>(null);
  useBackHandler(onClose);

  // The first render has no place and shows nothing. A layout effect measures before the browser
  // paints, so the list never flashes in a wrong spot.
  useLayoutEffect(() => {
    function measure(): void {
      const { bottom, left, right } = button.current!.getBoundingClientRect();
      // Aligns the list with the button's left edge in right-to-left text, else with its right
      // edge: a right edge at 380px and a width of 200px give 180px.
      const x = dir === "rtl" ? `${left}px` : `calc(${right}px - var(--lang-w))`;
      setPlace({ "--lang-top": `${bottom}px`, "--lang-x": x } as CSSProperties);
    }
    measure();
    const { visualViewport } = window;
    window.addEventListener("resize", measure);
    visualViewport?.addEventListener("resize", measure);
    return () => {
      window.removeEventListener("resize", measure);
      visualViewport?.removeEventListener("resize", measure);
    };
  }, [button, dir]);

  useEffect(() => {
    function pressed(event: MouseEvent): void {
      // The button counts as inside. Otherwise the mousedown would close the list and the click
      // that follows would open it again.
      const inside = [button.current, list.current].some((part) => part?.contains(event.target as Node));
      if (!inside) onClose();
    }
    function typed(event: globalThis.KeyboardEvent): void {
      // A dialog above the page has taken the key already.
      if (event.key !== "Escape" || event.defaultPrevented) return;
      event.preventDefault();
      button.current?.focus();
      onClose();
    }
    window.addEventListener("mousedown", pressed);
    window.addEventListener("keydown", typed);
    return () => {
      window.removeEventListener("mousedown", pressed);
      window.removeEventListener("keydown", typed);
    };
  }, [button, onClose]);

  /** The list stands at the page's end, but for the keyboard it belongs to the button. */
  function walk(event: KeyboardEvent): void {
    if (event.key === "Tab") {
      // The key's default is left alone: with the focus back on the button, the browser moves on
      // from there instead of from the page's end.
      button.current?.focus();
      onClose();
      return;
    }
    const step = event.key === "ArrowDown" ? 1 : event.key === "ArrowUp" ? -1 : 0;
    if (step === 0) return;
    event.preventDefault();
    const entries = [...list.current!.querySelectorAll("button")];
    const next = entries.indexOf(document.activeElement as HTMLButtonElement) + step;
    // Adding the length keeps the index from going negative. With five entries, up from the first
    // gives (-1 + 5) % 5 = 4, and down from the last gives 10 % 5 = 0.
    entries[(next + entries.length) % entries.length].focus();
  }

  return (
    place &&
    createPortal(
      // biome-ignore lint/a11y/noStaticElementInteractions: it only moves the focus among its buttons
      <div ref={list} className={`lang-menu-pop ${styles.list}`} style={place} onKeyDown={walk}>
        {LANGUAGES.map(({ id, label, flag, dir: direction }) => (
          <button
            key={id}
            type="button"
            lang={id}
            dir={direction}
            aria-current={id === lang}
            // biome-ignore lint/a11y/noAutofocus: the player has just opened the list
            autoFocus={id === lang}
            onClick={() => {
              setLang(id);
              // Closing removes the entry that has the focus, so the focus moves to the button
              // first.
              button.current?.focus();
              onClose();
            }}
          >
            <span aria-hidden>{flag}</span>
            {label}
          </button>
        ))}
      </div>,
      document.body,
    )
  );
}
