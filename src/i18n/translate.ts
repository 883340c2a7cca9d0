import { DICTIONARIES } from "./dictionaries";
import { LANGUAGES, type LanguageId } from "./languages";

/** Values for the `{name}` placeholders of a text. */
export type TextValues = Readonly<Record<string, string | number | boolean | null | undefined>>;
export type Translator = (key: string, values?: TextValues) => string;

/** All texts of each language, English where a translation is missing: one look-up, as the HUD asks every frame. */
const texts = new Map(LANGUAGES.map(({ id }) => [id, joinTexts(id)]));

let currentLanguage: LanguageId = "en";

function joinTexts(language: LanguageId): Map<string, string> {
  const english = DICTIONARIES.flatMap((dictionary) => Object.entries(dictionary.en));
  const translated = DICTIONARIES.flatMap((dictionary) => Object.entries(dictionary[language]));
  return new Map([...english, ...translated]);
}

/** The text of a key, or the key itself when no dictionary holds it. Placeholders without a value stay as written. */
export function translateIn(language: LanguageId, key: string, values?: TextValues): string {
  const text = texts.get(language)?.get(key) ?? key;
  return values ? text.replace(/\{(\w+)\}/g, (written, name) => String(values[name] ?? written)) : text;
}

/** Translates for code outside the screens; screens use `t` of `useI18n`. */
export function translate(key: string, values?: TextValues): string {
  return translateIn(currentLanguage, key, values);
}

export function setLanguage(language: LanguageId): void {
  currentLanguage = language;
}

/** Keeps signed amounts, codes and PINs in their order inside a right-to-left sentence. */
export function isolateLtr(text: string): string {
  return `\u2066${text}\u2069`;
}
