/**
 * `npm run overflow [-- shop menu/guest]` visits the pages of every `*.shots.ts` on the smallest phone, reads each in
 * all languages, and lists the texts that don't fit. `--pictures` also draws them to the folder `sheets`.
 */
import { join } from "node:path";
import { parseArgs, stripVTControlCharacters } from "node:util";
import type { Page } from "playwright-core";
import { startServer } from "../../backend/server/main";
import type { SheetShot } from "../../src/core/sheet";
import { LANGUAGES } from "../../src/i18n/languages";
import { launchBrowser, newVisitor } from "../browser";
import { buildForRun } from "../build";
import { findFiles } from "../files";
import { loadShots, playShot } from "../sheet/shots";
import { ROOT } from "../vite";
import { chooseLanguage, findFaults } from "./inPage";
import { RAW_KEY } from "./rawKeys";

const { values, positionals: wanted } = parseArgs({
  options: { pictures: { type: "boolean" } },
  allowPositionals: true,
});

/** Each fault is told once, on the first page that has it. */
const told = new Set<string>();

function tell(line: string): void {
  if (!told.has(line)) console.log(`  ${line}`);
  told.add(line);
  process.exitCode = 1;
}

async function arrive(page: Page, shot: SheetShot): Promise<void> {
  await page.emulateMedia({ reducedMotion: "reduce" });
  // The runner of this script wraps named functions in a helper, which must be there where they travel.
  await page.addInitScript("window.__name = (named) => named");
  await playShot(page, shot);
  // All languages see the same moment of a match, and no time goes into drawing it.
  await page.evaluate("window.requestAnimationFrame = () => 0");
  await page.addStyleTag({ content: "* { transition-property: none !important }" });
  // A page that plays offline needs the languages all the same.
  await page.route("**/assets/**", (route) => route.continue());
  // The account must not learn of the languages: its next page finds its buttons in English.
  await page.route("**/rest/v1/profiles*", (route) =>
    route.request().method() === "PATCH" ? route.fulfill({ status: 204 }) : route.fallback(),
  );
}

async function readInAllLanguages(page: Page, picture?: string): Promise<void> {
  const languagesOf = new Map<string, string[]>();
  for (const { id } of LANGUAGES) {
    await page.evaluate(chooseLanguage, id);
    await page.locator(`html[lang=${id}]`).waitFor({ state: "attached" });
    // Only a layout asks for the letters of the new script.
    await page.evaluate(() => document.body.getBoundingClientRect() && document.fonts.ready);
    for (const { fault, text, place } of await page.evaluate(findFaults, RAW_KEY.source)) {
      const line = `${fault}: "${text}" in ${place}`;
      languagesOf.set(line, [...new Set(languagesOf.get(line)).add(id)]);
    }
    if (picture) await page.screenshot({ path: join(ROOT, `${picture}-${id}.png`), animations: "disabled" });
  }
  for (const [line, languages] of languagesOf) {
    // A long name may end in dots. Names stand in an isolate, or read the same in every language.
    const isName = line.includes('" in bdi') || languages.length === LANGUAGES.length;
    if (!(isName && line.startsWith("ellipsis"))) tell(`${languages.join(" ")} ${line}`);
  }
}

/** The pages that were asked for. One in a language of its own is the twin of an English one. */
async function choosePages(): Promise<Map<string, SheetShot>> {
  const pages = new Map<string, SheetShot>();
  for (const { name, file } of findFiles(".shots", "src")) {
    for (const shot of await loadShots(file)) {
      const title = `${name}/${shot.name}`;
      const chosen = wanted.length === 0 || wanted.includes(name) || wanted.includes(title);
      if (chosen && !shot.language) pages.set(title, shot);
    }
  }
  if (pages.size === 0) throw new Error(`There is no page "${wanted.join(" ")}".`);
  return pages;
}

const pages = await choosePages();
const { dist, remove } = buildForRun();
const backend = await startServer({ dist });
const browser = await launchBrowser();
try {
  for (const [title, shot] of pages) {
    console.log(title);
    const page = await newVisitor(browser, backend.url, "small", shot);
    try {
      await arrive(page, shot);
      const picture = `sheets/overflow-${title.replace("/", "-")}`;
      await readInAllLanguages(page, values.pictures ? picture : undefined);
    } catch (error) {
      // The third line says what was waited for.
      const reason = stripVTControlCharacters(String(error)).split("\n", 3).join(" ");
      tell(`${title} was not read: ${reason}`);
    }
    await page.unrouteAll({ behavior: "ignoreErrors" });
    await page.context().close();
  }
  console.log(`${pages.size} pages in ${LANGUAGES.length} languages, ${told.size} findings`);
} finally {
  await browser.close();
  await backend.close();
  remove();
}
