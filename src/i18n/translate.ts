import type { LanguageId } from "./languages";
import { TEXTS as ENGLISH } from "./texts/en/all";

/** Values for the `{name}` placeholders of a text. */
export type TextValues = Readonly<Record<string, string | number | boolean | null | undefined>>;

/** The English texts of levels stand in the level table, and only translations hold these keys. */
type LevelTextKey = `lvl.${string}.${"name" | "tip" | "boss"}`;
export type TextKey = keyof typeof ENGLISH | LevelTextKey;

/** The ids that complete a key: those of `TextId<"world.", ".name">` are the worlds that have a name. */
export type TextId<
  Before extends string,
  After extends string = "",
  Key = TextKey,
> = Key extends `${Before}${infer Id}${After}` ? Id : never;

export type Translator = (key: TextKey, values?: TextValues) => string;

const english = new Map<string, string>(Object.entries(ENGLISH));

/** The texts of each language that has arrived, English in its gaps: one look-up, as the HUD asks all the time. */
const texts = new Map<LanguageId, ReadonlyMap<string, string>>([["en", english]]);

let currentLanguage: LanguageId = "en";

export function addLanguage(language: LanguageId, translated: Readonly<Record<string, string>>): void {
  texts.set(language, new Map([...english, ...Object.entries(translated)]));
}

/** Until a language has arrived, its texts read English. */
export function hasLanguage(language: LanguageId): boolean {
  return texts.has(language);
}

/** The text of a key, or the key itself when no dictionary holds it. Placeholders without a value stay as written. */
export function translateIn(language: LanguageId, key: TextKey, values?: TextValues): string {
  const text = (texts.get(language) ?? english).get(key) ?? key;
  return values ? text.replace(/\{(\w+)\}/g, (written, name) => String(values[name] ?? written)) : text;
}

/** Translates for code outside the screens; screens use `t` of `useI18n`. */
export function translate(key: TextKey, values?: TextValues): string {
  return translateIn(currentLanguage, key, values);
}

export function setLanguage(language: LanguageId): void {
  currentLanguage = language;
}

/** Keeps signed amounts, codes and PINs in their order inside a right-to-left sentence. */
export function isolateLtr(text: string): string {
  return `\u2066${text}\u2069`;
}
