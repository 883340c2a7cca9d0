import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useLayoutEffect,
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
import { loadLanguage } from "./loadLanguage";
import { hasLanguage, setLanguage, type Translator, translateIn } from "./translate";

export interface I18n {
  lang: LanguageId;
  dir: TextDirection;
  /** Changes the language for good: here, on the device and on the account. */
  setLang: (language: LanguageId) => void;
  /** Translates into `lang`. */
  t: Translator;
  /** Languages that could not be fetched since the last one that could. */
  failures: number;
}

/** Outside a provider, screens read English. */
const I18nContext = createContext<I18n>({
  lang: "en",
  dir: "ltr",
  setLang: () => {},
  t: (key, values) => translateIn("en", key, values),
  failures: 0,
});

export function useI18n(): I18n {
  return useContext(I18nContext);
}

export function I18nProvider({ children }: { children: ReactNode }) {
  const [lang, setCurrent] = useState(() => (hasLanguage(initialLanguage()) ? initialLanguage() : "en"));
  const [failures, setFailures] = useState(0);
  /** The language asked for last: of several on their way, only this one counts. */
  const wanted = useRef(lang);
  const chosen = useRef(false);

  /** Texts and direction change together, once the texts are there. True when they did. */
  const show = useCallback(async (language: LanguageId): Promise<boolean> => {
    wanted.current = language;
    await loadLanguage(language).catch(() => {});
    if (wanted.current !== language) return false;
    const arrived = hasLanguage(language);
    setFailures((count) => (arrived ? 0 : count + 1));
    if (!arrived) return false;
    setLanguage(language);
    setCurrent(language);
    return true;
  }, []);

  useEffect(() => {
    let mounted = true;
    void show(initialLanguage());
    readAccountLanguage()
      .then(async (language) => {
        // A choice made in the meantime wins, also where the device refused to store it.
        if (!mounted || chosen.current || !isAdoptable(language)) return;
        if (await show(language)) writeText(LANGUAGE_KEY, language);
      })
      .catch(() => {}); // signed out or offline: the device's language stays
    return () => {
      mounted = false;
    };
  }, [show]);

  useLayoutEffect(() => {
    document.documentElement.lang = lang;
    document.documentElement.dir = textDirection(lang);
    setLanguage(lang);
  }, [lang]);

  const setLang = useCallback(
    async (language: LanguageId) => {
      chosen.current = true;
      if (!(await show(language))) return;
      writeText(LANGUAGE_KEY, language);
      writeAccountLanguage(language).catch(() => {}); // the device keeps the choice either way
    },
    [show],
  );

  const i18n = useMemo<I18n>(() => {
    const t: Translator = (key, values) => translateIn(lang, key, values);
    return { lang, dir: textDirection(lang), setLang, t, failures };
  }, [lang, setLang, failures]);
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
