/** `npm run sheet -- <name> [page]` draws contact sheets and full pages of the game to the folder `sheets`. */
import { mkdirSync } from "node:fs";
import { join } from "node:path";
import type { Browser } from "playwright-core";
import { launchBrowser } from "../browser";
import { findFiles } from "../files";
import { ROOT } from "../vite";
import { openSheet } from "./open";
import { takeShots } from "./shots";

/**
 * A missing page name means all pages; a missing sheet name leads to the listing below.
 */
const [name, wantedPage] = process.argv.slice(2);
const sheets = findFiles(".sheet", "src");
const shots = findFiles(".shots", "src");

const sheetFile = sheets.find((found) => found.name === name)?.file;
const shotsFile = shots.find((found) => found.name === name)?.file;
// One name may belong to both a sheet and a set of game pages, and then both are drawn. Without a
// name the list is the answer and the exit code is 0; an unknown name gives 1.
if (!sheetFile && !shotsFile) {
  if (name) console.error(`There is no sheet "${name}".`);
  const names = (files: typeof sheets): string => files.map((found) => found.name).join(", ");
  console.log(`Sheets: ${names(sheets)}\nPages of the game: ${names(shots)}`);
  process.exit(name ? 1 : 0);
}

/** Where the picture of a page goes. */
function pictureFile(page: string): string {
  const file = `sheets/${name}-${page}.png`;
  console.log(file);
  return join(ROOT, file);
}

async function drawSheet(browser: Browser, file: string): Promise<void> {
  const { page, pages, close } = await openSheet(browser, file);
  try {
    // Checked before the first drawing. The error still passes through `finally`, so the sheet is
    // closed before its message is printed.
    if (wantedPage && !pages.includes(wantedPage)) throw new Error(`Pages of "${name}": ${pages.join(", ")}`);
    for (const one of wantedPage ? [wantedPage] : pages) {
      const warnings = await page.evaluate((drawn) => window.drawSheetPage(drawn), one);
      await page.locator("body").screenshot({ path: pictureFile(one), animations: "disabled" });
      for (const warning of warnings) console.warn(`  ${warning}`);
      // A cell that threw arrives as "label: failed: message". It sets the exit code without
      // stopping, so the remaining pages are still drawn; "empty" and edge warnings leave the code
      // alone.
      if (warnings.some((warning) => warning.includes(": failed: "))) process.exitCode = 1;
    }
  } finally {
    await close();
  }
}

mkdirSync(join(ROOT, "sheets"), { recursive: true });
const browser = await launchBrowser();
try {
  if (sheetFile) await drawSheet(browser, sheetFile);
  if (shotsFile) await takeShots(browser, shotsFile, wantedPage, pictureFile);
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  // Sets the code instead of exiting at once, because `process.exit` here would skip closing the
  // browser below.
  process.exitCode = 1;
} finally {
  await browser.close();
}
