/*
 * Lists the screenshots of the tutorial: ten pages on a phone, then pages 4, 9 and 10 again at
 * other sizes or in Hebrew.
 */
import type { Page } from "playwright-core";
import { type SheetShot, shots } from "../../core/sheet";

/** Turns to a page and waits for the second caption of its scene. */
const readPage = (n: number) => async (page: Page) => {
  await page
    .locator("nav button")
    .nth(n - 1)
    .click();
  const caption = page.locator("canvas[data-painted] + p:not(:empty)");
  // The current text is read after the click, and the wait ends at a caption that doesn't contain
  // it.
  await caption.filter({ hasNotText: (await caption.textContent())! }).waitFor();
};

const path = "/tutorial";

export default shots([
  ...Array.from(
    { length: 10 },
    (_, i): SheetShot => ({ name: `page-${i + 1}`, path, size: "phone", steps: readPage(i + 1) }),
  ),
  { name: "fullest", path, size: ["small", "landscape", "tablet", "desktop"], steps: readPage(4) },
  { name: "widest-lap", path, size: ["small", "landscape"], steps: readPage(9) },
  { name: "mirrored", path, size: ["phone", "landscape"], language: "he", steps: readPage(10) },
]);
