/** Plays a match in the browser, frame by frame. */
import type { Page } from "playwright-core";
import type { Visitor } from "../src/core/sheet";
import type { Game } from "./harness";

type Way = [key: string, seconds: number];

/** Clears the first level. */
export const WINNING_LOOP: Way[] = [
  ["ArrowLeft", 4],
  ["ArrowUp", 2.7],
  ["ArrowRight", 4.2],
  ["ArrowDown", 3],
];

/** Milliseconds of a frame; a longer one would count no more in the match. */
const FRAME = 50;

/**
 * Opens a match whose time only the test moves and whose random numbers are all the same: every run plays alike, on
 * any machine. The page is small, so that its frames are quick.
 */
export async function openMatch(
  game: Game,
  path: string,
  prepare?: (page: Page) => Promise<unknown>,
  visitor?: Visitor,
): Promise<Page> {
  // Any address will do for setting the clock, and this one does not start the game.
  const page = await game.open("/favicon.ico", "phone", visitor);
  await page.setViewportSize({ width: 320, height: 360 });
  await page.clock.install();
  // Far enough ahead to lie in the future on a busy machine too.
  await page.clock.pauseAt(Date.now() + 60_000);
  await page.addInitScript(() => {
    Math.random = () => 0.5;
  });
  // The pictures of the maps are made apart from the game.
  await page.route("**/map-previews/*", (route) => route.fulfill({ status: 204 }));
  await prepare?.(page);
  await page.goto(path);
  return page;
}

export async function run(page: Page, seconds: number): Promise<void> {
  for (let time = 0; time < seconds * 1000; time += FRAME) await page.clock.fastForward(FRAME);
}

/** Lets time run until the text stands on the page. */
export async function runUntil(page: Page, text: string, seconds: number): Promise<void> {
  const found = page.getByText(text).first();
  for (let time = 0; time < seconds && !(await found.isVisible()); time += 0.5) await run(page, 0.5);
  await found.waitFor();
}

/** Presses a button of a card, once that takes presses. */
export async function press(page: Page, name: string): Promise<void> {
  await run(page, 1);
  await page.getByRole("button", { name }).click();
}

/** Runs along the ways, each so many seconds long. */
export async function steer(page: Page, ways: Way[]): Promise<void> {
  let held = "";
  for (const [key, seconds] of ways) {
    await page.keyboard.down(key);
    if (held) await page.keyboard.up(held);
    held = key;
    await run(page, seconds);
  }
  await page.keyboard.up(held);
}
