/*
 * Drives the campaign map in a browser: a newcomer's way from the menu into the first level, a
 * return with saved progress, and the look of the map on a desktop whose preview pictures come
 * back empty. The tests share one server and browser from startGame, but its hook closes the
 * contexts after each test, so a save or a dismissed hint doesn't reach the next one.
 */
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { startGame } from "./harness";

const game = await startGame();

/**
 * A string name matches as a substring, so the closing dot is what keeps "Level 1 ·" from also
 * finding "Level 10 ·".
 */
const level = (page: Page, n: number) => page.getByRole("button", { name: `Level ${n} ·` });

/** Pulls the map sideways by so many pixels. */
async function swipe(page: Page, dx: number): Promise<void> {
  // The box's y is its top edge, so y - 20 presses outside the button and drags the map instead of
  // choosing level 3.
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
  // The arrow dismisses the hint here, as the swipe does in the first test.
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

/** The least contrast between a colour, by default that of the element's text, and any shade of the ground under it. */
const contrast = (element: Locator, color?: string): Promise<number> =>
  element.evaluate((own, front) => {
    // Translucent colours are written rgba(...) and don't match, so a see-through background
    // yields no shades and the loop below climbs to the parent. A gradient yields several.
    const colorsIn = (text: string): string[] => text.match(/rgb\(.*?\)/g) ?? [];
    const light = (rgb: string): number => {
      const shares = rgb.match(/\d+/g)!.map((value) => Number(value) / 255);
      const [r, g, b] = shares.map((v) => (v <= 0.04045 ? v / 12.92 : ((v + 0.055) / 1.055) ** 2.4));
      // The 0.05 of the contrast formula is already added here, so the ratio below needs no more:
      // white gives 1.05, black 0.05, together 21.
      return 0.2126 * r + 0.7152 * g + 0.0722 * b + 0.05;
    };
    let shades: string[] = [];
    for (let under = own; shades.length === 0; under = under.parentElement!)
      shades = colorsIn(getComputedStyle(under).background);
    const ink = light(front ?? getComputedStyle(own).color);
    return Math.min(...shades.map(light).map((shade) => Math.max(ink, shade) / Math.min(ink, shade)));
  }, color);

test("on a desktop the map is sharp and readable, also when its pictures can't be fetched", async () => {
  // The icon's address comes first, so that size, motion and route are set before the map loads.
  const page = await game.open("/favicon.ico", "desktop");
  await page.setViewportSize({ width: 1000, height: 620 });
  await page.emulateMedia({ reducedMotion: "reduce" });
  // An empty answer breaks a picture as no answer does, and logs no error.
  await page.route("**/map-previews/*", (route) => route.fulfill({ status: 204 }));
  await page.goto("/campaign");
  await level(page, 1).waitFor();

  const brokenSigns = () =>
    page
      .locator("img:visible")
      .evaluateAll(
        (all: HTMLImageElement[]) => all.filter((img) => img.complete && !img.naturalWidth).length,
      );
  // Counting broken pictures before this one has finished loading would find none and prove
  // nothing.
  await page.waitForFunction(() => document.querySelector<HTMLImageElement>("img[src*='summer']")?.complete);
  await expect.poll(brokenSigns).toBe(0);

  for (const text of ["You are here", "★★★"])
    expect.soft(await contrast(page.getByText(text).last()), text).toBeGreaterThanOrEqual(4.5);
  const reward = page.getByRole("listitem").filter({ hasText: "+60" });
  expect.soft(await contrast(reward, "rgb(255, 198, 46)"), "the coin's gold").toBeGreaterThan(1.3);

  // The device draws the picture itself, with a pixel for each of the screen's.
  const sharp = () =>
    page
      .locator("img[src*='summer'] + canvas")
      .evaluateAll((all: HTMLCanvasElement[]) =>
        all.some(
          (map) => map.width >= map.clientWidth && map.getContext("2d")!.getImageData(0, 0, 1, 1).data[3] > 0,
        ),
      );
  // An undrawn canvas reads as alpha 0, so the size alone would not show that a picture is on it.
  await expect.poll(sharp, { interval: 500, message: "a sharp picture" }).toBe(true);
});
