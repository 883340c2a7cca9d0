import { expect, test } from "vitest";
import { startGame } from "./harness";

const game = await startGame();

test("the start page opens for a player who is signed in", async () => {
  const page = await game.open("/", "desktop", { account: "anna" });
  await page.waitForLoadState("networkidle");
  expect(await page.title()).toMatch(/^Quillmoor/);
  expect(await page.locator("#root").innerText()).not.toBe("");
});
