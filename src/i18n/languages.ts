import { readText } from "../core/storage";

export type TextDirection = "ltr" | "rtl";

interface LanguageDef {
  /** Two-letter code, as stored on the device and on the account. */
  id: string;
  /** The language's name in that language. */
  label: string;
  /** Flag emoji: two regional-indicator letters. */
  flag: string;
  dir: TextDirection;
}

/** The interface languages, in the order of every language list on screen. */
export const LANGUAGES = [
  { id: "en", label: "English", flag: "🇬🇧", dir: "ltr" },
  { id: "he", label: "עברית", flag: "🇮🇱", dir: "rtl" },
  { id: "es", label: "Español", flag: "🇪🇸", dir: "ltr" },
  { id: "ar", label: "العربية", flag: "🇸🇦", dir: "rtl" },
  { id: "ru", label: "Русский", flag: "🇷🇺", dir: "ltr" },
  { id: "uk", label: "Українська", flag: "🇺🇦", dir: "ltr" },
] as const satisfies readonly LanguageDef[];

export type LanguageId = (typeof LANGUAGES)[number]["id"];

/** Storage key of the player's choice on this device. */
export const LANGUAGE_KEY = "quillmoor.lang";

export function textDirection(id: LanguageId): TextDirection {
  return LANGUAGES.find((language) => language.id === id)?.dir ?? "ltr";
}

export function isSupportedLanguage(value: unknown): value is LanguageId {
  return LANGUAGES.some((language) => language.id === value);
}

/** The first of the device's preferred languages that the game speaks, else English. */
export function deviceLanguage(): LanguageId {
  if (typeof navigator === "undefined") return "en";
  const preferred = navigator.languages ?? [navigator.language ?? ""];
  return preferred.map((tag) => tag.slice(0, 2).toLowerCase()).find(isSupportedLanguage) ?? "en";
}

export function storedLanguage(): LanguageId | null {
  const stored = readText(LANGUAGE_KEY);
  return isSupportedLanguage(stored) ? stored : null;
}

export function initialLanguage(): LanguageId {
  return storedLanguage() ?? deviceLanguage();
}
