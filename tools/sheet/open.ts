import type { Browser, Page } from "playwright-core";
import { serveSources } from "../vite";

/**
 * Runs in the page before everything else: clocks that stand still, random numbers that repeat, and all of the page
 * in view.
 */
function steadyPage(): void {
  Reflect.deleteProperty(window, "IntersectionObserver");
  window.sheetTime = 0;
  performance.now = () => window.sheetTime * 1000;
  Date.now = () => Date.UTC(2026, 0, 1, 12) + window.sheetTime * 1000;
  let state = 1;
  window.sheetSeed = () => {
    state = 1;
  };
  Math.random = () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / 2 ** 32;
  };
}

interface OpenSheet {
  page: Page;
  /** Names of the sheet's pages, for `drawSheetPage`. */
  pages: string[];
  close(): Promise<void>;
}

/** Opens the sheet of this file, a path from the project's root, with nothing drawn yet. */
export async function openSheet(browser: Browser, file: string): Promise<OpenSheet> {
  const vite = await serveSources([file, "tools/sheet/page.ts"]);
  try {
    const page = await browser.newPage({ viewport: { width: 1500, height: 800 } });
    page.on("pageerror", (error) => console.error(error.message));
    page.on("console", (message) => {
      if (message.type() === "error" || message.type() === "warning") console.error(message.text());
    });
    await page.addInitScript(steadyPage);
    await page.goto(`${vite.url}/tools/sheet/index.html`);
    const pages = await page.evaluate((url) => window.openSheet(url), `/${file}`);
    return { page, pages, close: () => vite.close() };
  } catch (error) {
    await vite.close();
    throw error;
  }
}
