/*
 * Opens two gallery sheets in one shared browser and expects page 1 of each to draw with an empty
 * list as its result.
 */
import { afterAll, expect, test } from "vitest";
import { launchBrowser } from "../tools/browser";
import { openSheet } from "../tools/sheet/open";

const browser = await launchBrowser();
afterAll(() => browser.close());

test.each([
  ["src/art/characters/gallery/species.sheet.ts", "1"],
  ["src/art/characters/gallery/effects.sheet.ts", "1"],
])("%s draws page %s whole", async (file, name) => {
  const { page, close } = await openSheet(browser, file);
  try {
    expect(await page.evaluate((drawn) => window.drawSheetPage(drawn), name)).toEqual([]);
  } finally {
    // A failed check must still close its sheet, because the next case uses the same browser.
    await close();
  }
});
