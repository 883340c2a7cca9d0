import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { startGame } from "./harness";

const game = await startGame();

/** Milliseconds of a frame; a longer one would count no more in the match. */
const FRAME = 50;

/**
 * Opens a match whose time only the test moves and whose chance always answers the same: every run plays alike, on
 * any machine. The page is small, so that its frames are quick.
 */
async function openMatch(path: string): Promise<Page> {
  const page = await game.open("/auth");
  await page.setViewportSize({ width: 320, height: 360 });
  await page.clock.install();
  await page.clock.pauseAt(Date.now() + 1000);
  await page.addInitScript(() => {
    Math.random = () => 0.5;
  });
  // The pictures of the maps are made apart from the game.
  await page.route("**/map-previews/*", (route) => route.fulfill({ status: 204 }));
  await page.goto(path);
  return page;
}

async function run(page: Page, seconds: number): Promise<void> {
  for (let time = 0; time < seconds * 1000; time += FRAME) await page.clock.fastForward(FRAME);
}

/** Lets time run until the text stands on the page. */
async function runUntil(page: Page, text: string, seconds: number): Promise<void> {
  const found = page.getByText(text).first();
  for (let time = 0; time < seconds && !(await found.isVisible()); time += 0.5) await run(page, 0.5);
  await found.waitFor();
}

/** Runs along the ways, each so many seconds long. */
async function steer(page: Page, ways: [key: string, seconds: number][]): Promise<void> {
  let held = "";
  for (const [key, seconds] of ways) {
    await page.keyboard.down(key);
    if (held) await page.keyboard.up(held);
    held = key;
    await run(page, seconds);
  }
  await page.keyboard.up(held);
}

test("one good loop clears the first level, and its reward stays", async () => {
  const page = await openMatch("/play?level=s1");
  await runUntil(page, "GO!", 10);
  await steer(page, [
    ["ArrowLeft", 4],
    ["ArrowUp", 2.7],
    ["ArrowRight", 4.2],
    ["ArrowDown", 3],
  ]);
  await runUntil(page, "LEVEL COMPLETE!", 1);
  await page.getByRole("button", { name: "NEXT LEVEL" }).click();
  await runUntil(page, "Collect 2 Rush Boxes", 5);
  await page.reload();
  await runUntil(page, "LEVEL 2", 5);
  const { coins, campaign } = await page.evaluate(() => JSON.parse(localStorage["quillmoor.save.v1"]));
  expect(coins).toBeGreaterThan(250);
  expect(campaign.stars).toEqual({ s1: 3 });
}, 300_000);

test("a run of ONE CHANCE goes from map to map, and a fall ends it", async () => {
  const page = await openMatch("/play");
  // Nobody steers on the first two maps: the debug switch keeps the player alive.
  await page.evaluate(() => {
    localStorage["qm.probe"] = String(Date.now());
    localStorage["qm.immortal"] = "1";
  });
  await page.reload();
  for (const map of [1, 2]) {
    await runUntil(page, "MAP CLEARED!", 140);
    await page.getByText(`Map ${map} of 24`).waitFor();
    await page.getByRole("button", { name: "NEXT MAP" }).click();
  }
  await page.evaluate(() => localStorage.removeItem("qm.immortal"));
  await page.reload();
  for (const map of [3, 1]) {
    await runUntil(page, "GO!", 10);
    await steer(page, [
      ["ArrowDown", 1.5],
      ["ArrowLeft", 0.4],
      ["ArrowUp", 0.7],
      ["ArrowRight", 1],
    ]);
    await runUntil(page, "ELIMINATED!", 1);
    await page.getByText(`Map ${map} of 24`).waitFor();
    await page.getByRole("button", { name: "START FROM MAP 1" }).click();
  }
}, 600_000);
