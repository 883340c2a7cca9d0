import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { backend } from "../core/backend";
import { requireUserId } from "../core/rpc";
import { writeText } from "../core/storage";
import {
  deviceLanguage,
  initialLanguage,
  isSupportedLanguage,
  LANGUAGE_KEY,
  type LanguageId,
  storedLanguage,
  type TextDirection,
  textDirection,
} from "./languages";
import { setLanguage, type Translator, translateIn } from "./translate";

export interface I18n {
  lang: LanguageId;
  dir: TextDirection;
  /** Changes the language for good: here, on the device and on the account. */
  setLang: (language: LanguageId) => void;
  /** Translates into `lang`. */
  t: Translator;
}

/** Outside a provider, screens read English. */
export const I18nContext = createContext<I18n>({
  lang: "en",
  dir: "ltr",
  setLang: () => {},
  t: (key, values) => translateIn("en", key, values),
});

export function useI18n(): I18n {
  return useContext(I18nContext);
}

export function I18nProvider({ children }: { children: ReactNode }) {
  const [lang, setCurrent] = useState<LanguageId>("en");
  const chosen = useRef(false);

  useEffect(() => {
    let mounted = true;
    setCurrent(initialLanguage());
    readAccountLanguage()
      .then((language) => {
        // A choice made in the meantime wins, also where the device refused to store it.
        if (!mounted || chosen.current || !isAdoptable(language)) return;
        setCurrent(language);
        writeText(LANGUAGE_KEY, language);
      })
      .catch(() => {}); // signed out or offline: the device's language stays
    return () => {
      mounted = false;
    };
  }, []);

  useEffect(() => {
    document.documentElement.lang = lang;
    document.documentElement.dir = textDirection(lang);
    setLanguage(lang);
  }, [lang]);

  const setLang = useCallback((language: LanguageId) => {
    chosen.current = true;
    setCurrent(language);
    setLanguage(language);
    writeText(LANGUAGE_KEY, language);
    writeAccountLanguage(language).catch(() => {}); // the device keeps the choice either way
  }, []);

  const i18n = useMemo<I18n>(
    () => ({ lang, dir: textDirection(lang), setLang, t: (key, values) => translateIn(lang, key, values) }),
    [lang, setLang],
  );
  return <I18nContext value={i18n}>{children}</I18nContext>;
}

/** Accounts start out in English, so "en" says something about the player only on an English device. */
function isAdoptable(language: unknown): language is LanguageId {
  if (!isSupportedLanguage(language) || storedLanguage()) return false;
  return language !== "en" || deviceLanguage() === "en";
}

async function readAccountLanguage(): Promise<unknown> {
  const userId = await requireUserId();
  const { data } = await backend().from("profiles").select("language").eq("id", userId).maybeSingle();
  return data?.language;
}

async function writeAccountLanguage(language: LanguageId): Promise<void> {
  const userId = await requireUserId();
  await backend().from("profiles").update({ language }).eq("id", userId);
}
