/** `npm run labels` measures how much room name labels must leave, to be run again whenever characters have changed. */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { launchBrowser } from "./browser";
import { openSheet } from "./sheet/open";
import { ROOT } from "./vite";

const SHEET = "src/art/characters/gallery/labels.sheet.ts";
const TABLE = "src/art/characters/effects/measuredClearance.ts";

const HEAD = `/** Written by \`npm run labels\`: see \`LABEL_CLEARANCE\`. */
export const MEASURED_CLEARANCE: readonly (readonly [species: string, row: readonly [number, number]])[] = [
`;

/** Runs in the page. */
async function measureAll(sheet: string): Promise<string[]> {
  // The page gets this function as text, so the constants and imports above are out of its reach:
  // the sheet's path comes in as an argument, and the modules load inside the page.
  const { measureClearance } = await import(sheet);
  const { SPECIES } = await import("/src/data/catalogue/species.ts" as string);
  // Each row is a finished line of TypeScript source, ready to stand between `HEAD` and the
  // closing bracket.
  return [...SPECIES.keys()].map((id) => `  ["${id}", [${measureClearance(id).join(", ")}]],\n`);
}

const browser = await launchBrowser();
try {
  const { page, close } = await openSheet(browser, SHEET);
  const rows = await page.evaluate(measureAll, `/${SHEET}`);
  await close();
  // Reached only once all species are measured, so a failure before this leaves the old table as
  // it was.
  writeFileSync(join(ROOT, TABLE), `${HEAD}${rows.join("")}];\n`);
  console.log(`${rows.length} species`);
} finally {
  await browser.close();
}
