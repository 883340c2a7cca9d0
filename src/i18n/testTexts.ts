/** How browser tests and pictures find a text, in the language that their device prefers. */
import type { Page } from "playwright-core";
import type { LanguageId } from "./languages";
import { loadLanguage } from "./loadLanguage";
import { type TextKey, translateIn } from "./translate";

/** Matches the text of a key, whatever fills its placeholders. */
export async function textOf(page: Page, key: TextKey): Promise<RegExp> {
  const language = (await page.evaluate(() => navigator.language.slice(0, 2))) as LanguageId;
  await loadLanguage(language);
  const words = translateIn(language, key).replace(/^[^\p{L}{]+/u, "");
  return new RegExp(words.replace(/\{\w+\}/g, ".+"), "i");
}

/** Presses the button that has the text of this key. */
export async function pressText(page: Page, key: TextKey): Promise<void> {
  const name = await textOf(page, key);
  await page.getByRole("button", { name }).last().click();
}
