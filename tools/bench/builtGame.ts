import type { Page } from "playwright-core";
import { startServer } from "../../backend/server/main";
import type { ScreenName, Visitor } from "../../src/core/sheet";
import { launchBrowser, newVisitor } from "../browser";
import { buildForRun } from "../build";

type Visit = (screen: ScreenName, visitor: Visitor, pixelRatio?: number) => Promise<Page>;

/** Builds and serves the game for one measurement; `visit` gives a blank page on a device of its own. */
export async function withBuiltGame<T>(measure: (visit: Visit) => Promise<T>): Promise<T> {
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
