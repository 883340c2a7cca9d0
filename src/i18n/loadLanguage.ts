import { importAgain } from "../core/importAgain";
import type { LanguageId } from "./languages";
import { addLanguage, hasLanguage } from "./translate";

type Texts = { TEXTS: Readonly<Record<string, string>> };

/** English comes with the first download; each of the others is one of its own. */
const DOWNLOADS: Record<Exclude<LanguageId, "en">, () => Promise<Texts>> = {
  he: () => import("./texts/he/all"),
  es: () => import("./texts/es/all"),
  ar: () => import("./texts/ar/all"),
  ru: () => import("./texts/ru/all"),
  uk: () => import("./texts/uk/all"),
};

/** Fetches a language once. Fails when it can't be fetched; the next call tries again. */
export async function loadLanguage(language: LanguageId): Promise<void> {
  if (language === "en" || hasLanguage(language)) return;
  addLanguage(language, (await importAgain(DOWNLOADS[language])).TEXTS);
}
