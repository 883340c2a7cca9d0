/*
 * Counts the requests that a page makes in one minute without input, for a signed-in player in
 * three situations. All pages are opened and timed side by side in one run, whose result is a list
 * in the order of the situations; each row picks its number from it by index.
 */
import type { Page } from "playwright-core";
import type { BenchRow } from "../../src/core/bench";
import { openPanel, skipGiftOpening } from "../../src/menus/testPanels";
import { withBuiltGame } from "./builtGame";

const MINUTE_MS = 60_000;
/** For the requests of the start to end. */
const SETTLE_MS = 5000;

/**
 * The document's own property shadows the inherited getter; the event makes listeners read it
 * again.
 */
const hide = (page: Page) =>
  page.evaluate(`Object.defineProperty(document, "hidden", { value: true });
    document.dispatchEvent(new Event("visibilitychange"))`);

/** What the signed-in player has done before leaving the menu alone. */
const SITUATIONS = [
  { name: "menu", limit: 20, begin: async () => {} },
  { name: "top players open", limit: 20, begin: (page: Page) => openPanel(page, "top") },
  {
    name: "the same, hidden",
    limit: 0,
    begin: (page: Page) => openPanel(page, "top").then(() => hide(page)),
  },
];

/** The requests of each situation, all in the same minute. */
function countRequests(): Promise<number[]> {
  return withBuiltGame((visit) =>
    Promise.all(
      SITUATIONS.map(async ({ begin }, index) => {
        const page = await visit("small", { account: `idler${index}` });
        await skipGiftOpening(page);
        await page.goto("/");
        await begin(page);
        await page.waitForTimeout(SETTLE_MS);
        let requests = 0;
        page.on("request", () => requests++);
        await page.waitForTimeout(MINUTE_MS);
        return requests;
      }),
    ),
  );
}

let counts: Promise<number[]> | undefined;

export default SITUATIONS.map(
  ({ name, limit }, index): BenchRow => ({
    name: `an idle minute: ${name}`,
    unit: "requests",
    limit,
    // The first row to run starts the count; the others await the same promise.
    run: async () => (await (counts ??= countRequests()))[index],
  }),
);
