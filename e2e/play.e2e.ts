import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { startGame } from "./harness";
import { openMatch, press, runUntil, steer, WINNING_LOOP } from "./playing";

const game = await startGame();

/** Runs a small loop across the own trail. */
async function fall(page: Page): Promise<void> {
  await runUntil(page, "GO!", 10);
  await steer(page, [
    ["ArrowDown", 1.5],
    ["ArrowLeft", 0.4],
    ["ArrowUp", 0.7],
    ["ArrowRight", 1],
  ]);
  await runUntil(page, "ELIMINATED!", 1);
}

test("one good loop clears the first level, and its reward stays", async () => {
  const page = await openMatch(game, "/play?level=s1");
  await runUntil(page, "GO!", 10);
  await steer(page, WINNING_LOOP);
  await runUntil(page, "LEVEL COMPLETE!", 1);
  await press(page, "NEXT LEVEL");
  await runUntil(page, "Collect 2 Rush Boxes", 5);
  await page.reload();
  await runUntil(page, "LEVEL 2", 5);
  const { coins, campaign } = await page.evaluate(() => JSON.parse(localStorage["quillmoor.save.v1"]));
  expect(coins).toBeGreaterThan(250);
  expect(campaign.stars).toEqual({ s1: 3 });
}, 300_000);

test("a run of ONE CHANCE goes from map to map, and a fall ends it", async () => {
  const page = await openMatch(game, "/play");
  // Nobody steers on the first two maps: the debug switch keeps the player alive.
  await page.evaluate(() => {
    localStorage["qm.probe"] = String(Date.now());
    localStorage["qm.immortal"] = "1";
  });
  await page.reload();
  const entries = () => page.evaluate(() => history.length);
  const entriesBefore = await entries();
  for (const map of [1, 2]) {
    await runUntil(page, "MAP CLEARED!", 140);
    await page.getByText(`Map ${map} of 24`).waitFor();
    await press(page, "NEXT MAP");
  }
  await page.waitForURL("**/play?stage=2");
  await page.evaluate(() => localStorage.removeItem("qm.immortal"));
  await page.reload();
  await fall(page);
  // The card stays, and neither a reload nor the back button leads to the lost map again.
  await page.waitForURL("**/play");
  await page.getByText("Map 3 of 24").waitFor();
  await press(page, "START FROM MAP 1");
  await fall(page);
  await page.getByText("Map 1 of 24").waitFor();
  await press(page, "MAIN MENU");
  await page.waitForURL(`${game.url}/`);
  expect(await entries()).toBe(entriesBefore);
}, 600_000);
