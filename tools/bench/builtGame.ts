import type { Page } from "playwright-core";
import type { ScreenName, Visitor } from "../../src/core/sheet";

type Visit = (screen: ScreenName, visitor: Visitor, pixelRatio?: number) => Promise<Page>;

/** Builds and serves the game for one measurement; `visit` gives a blank page on a device of its own. */
export async function withBuiltGame<T>(measure: (visit: Visit) => Promise<T>): Promise<T> {
  // Only now: the browser's driver patches built-ins, and every array loop of the rows before would slow down.
  const [{ startServer }, { launchBrowser, newVisitor }, { buildForRun }] = await Promise.all([
    import("../../backend/server/main"),
    import("../browser"),
    import("../build"),
  ]);
  const { dist, remove } = buildForRun();
  const server = await startServer({ dist });
  const browser = await launchBrowser();
  try {
    return await measure((...device) => newVisitor(browser, server.url, ...device));
  } finally {
    await browser.close();
    await server.close();
    remove();
  }
}
