/*
 * Walks through the tutorial in a browser: forward by button, then by the page dots, and out to
 * the main menu. Each turn waits for a text of the new page before anything on it is counted.
 */
import { expect, test } from "vitest";
import { startGame } from "./harness";

const game = await startGame();

test("the book plays its scenes, turns by buttons and dots, and ends in a menu that has its music", async () => {
  const page = await game.open("/tutorial", "small");
  // Exact, as a name would otherwise also match any longer label that contains it.
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  await page.locator("canvas[data-painted]").waitFor();
  expect(await button("Back").isDisabled()).toBe(true);

  await button("Next").click();
  await page.getByRole("heading", { name: "Close a loop to capture" }).waitFor();
  // A count is taken at once and does not retry, so the heading above has to be waited for first.
  expect(await page.getByRole("listitem").count()).toBe(2);
  await button("Go to page 6").click();
  await page.getByText("Rush Box opened — power-up!").waitFor();
  expect(await page.getByRole("listitem").count()).toBe(3);

  await button("Go to page 10").click();
  await button("GOT IT!").click();
  await page.waitForURL("/");
  // A file that is missing would stand among the page's errors.
  await page.waitForFunction(() => performance.getEntriesByName(`${origin}/music/menu.mp3`).length > 0);
});
