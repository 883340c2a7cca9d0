import type { Page } from "playwright-core";
import { afterAll, afterEach, expect, inject } from "vitest";
import type { Query } from "../backend/server/db";
import { startServer } from "../backend/server/main";
import type { ScreenName, Visitor } from "../src/core/sheet";
import { launchBrowser, newVisitor } from "../tools/browser";

export interface Game {
  url: string;
  /** SQL as the server itself, past all rights. */
  sql: Query;
  /** What pages wrote to the console as errors. Each test must leave this empty. */
  errors: string[];
  /** Opens an address of the game on a device of its own, by default a phone. */
  open(path: string, screen?: ScreenName, visitor?: Visitor): Promise<Page>;
}

/** Serves the built game with an empty backend of its own to the calling test file, and cleans up after it. */
export async function startGame(): Promise<Game> {
  const server = await startServer({ dist: inject("dist") });
  const browser = await launchBrowser();
  const errors: string[] = [];

  afterEach(async () => {
    await Promise.all(browser.contexts().map((context) => context.close()));
    expect(errors.splice(0)).toEqual([]);
  });
  afterAll(async () => {
    await browser.close();
    await server.close();
  });

  return {
    url: server.url,
    sql: server.db.query,
    errors,
    async open(path, screen = "phone", visitor = {}) {
      const page = await newVisitor(browser, server.url, screen, visitor);
      page.on("pageerror", (error) => errors.push(error.message));
      page.on("console", (message) => {
        if (message.type() === "error") errors.push(`${message.text()} (${message.location().url})`);
      });
      await page.goto(path);
      return page;
    },
  };
}

/** Runs in the page. A scrolling area takes the focus too, but its text is only that of its controls. */
function focusedName(): string {
  const focused = document.activeElement as HTMLInputElement | null;
  if (!focused || focused.querySelector("button, input")) return "";
  return focused.ariaLabel ?? focused.labels?.[0]?.textContent ?? focused.textContent;
}

/** Walks with the Tab key to the element of this name, as soon as there is one. */
export async function tabTo(page: Page, name: string): Promise<void> {
  await page.getByText(name).or(page.getByLabel(name)).first().waitFor({ state: "attached" });
  for (let i = 0; i < 40; i++) {
    await page.keyboard.press("Tab");
    if ((await page.evaluate(focusedName)).includes(name)) return;
  }
  throw new Error(`The keyboard can't reach ${name}`);
}
