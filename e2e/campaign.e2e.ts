import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { startGame } from "./harness";

const game = await startGame();

const level = (page: Page, n: number) => page.getByRole("button", { name: `Level ${n} ·` });

/** Pulls the map sideways by so many pixels. */
async function swipe(page: Page, dx: number): Promise<void> {
  const { x, y } = (await level(page, 3).boundingBox())!;
  await page.mouse.move(x, y - 20);
  await page.mouse.down();
  await page.mouse.move(x + dx, y - 10, { steps: 4 });
  await page.mouse.up();
}

test("a new player finds the way from the menu into the first level, and sees what the others need", async () => {
  const page = await game.open("/");
  await page.getByText("campaign").first().click();
  await level(page, 2).click();
  await page.getByText("Win the level before to open this one").waitFor();

  const hint = page.getByText("Swipe or tap the arrows to change world");
  await hint.waitFor();
  await swipe(page, -80);
  await page.getByText("8 more stars open this world").first().waitFor();
  await swipe(page, 80);
  expect(await hint.count()).toBe(0);

  await page.getByRole("button", { name: "PLAY" }).click();
  await page.waitForURL("**/play?level=s1");
});

test("a player who comes back stands at the next level, with the hint gone for good", async () => {
  const page = await game.open("/campaign");
  await page.getByLabel("Next world").click();
  await page.evaluate(() => {
    localStorage["quillmoor.save.v1"] = JSON.stringify({
      campaign: { stars: { s1: 3 }, claimed: { s1: true } },
    });
  });
  await page.reload();
  await page.getByText("Collect 2 Rush Boxes").waitFor();
  expect(await page.getByText("Swipe or tap").count()).toBe(0);
  await level(page, 1).click();
  await page.getByText("Reward collected").waitFor();
  await page.getByRole("button", { name: "REPLAY" }).waitFor();
});
