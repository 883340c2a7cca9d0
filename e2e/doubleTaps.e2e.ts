/*
 * Touches buttons twice in quick succession and checks that the second touch doesn't confirm what
 * the first one opened, while a stepper counts both. The touches go straight to the browser's
 * debugging protocol with timestamps of their own, so the gap the page reads from them doesn't
 * grow on a slow machine.
 */
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { openPanel, skipGiftOpening } from "../src/menus/testPanels";
import { startGame } from "./harness";

const game = await startGame();

const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).last();

/** Touches a button twice, 250 ms apart by the events' clock, and looks for what stands there after each touch. */
async function tapTwice(page: Page, target: Locator, first: Locator, second = first): Promise<void> {
  await target.scrollIntoViewIfNeeded();
  // Measured once: the second touch lands on the same spot, whatever control has appeared there
  // since.
  const { x, y, width, height } = (await target.boundingBox())!;
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
  const screen = await page.context().newCDPSession(page);
  const start = Date.now() / 1000;
  // Timestamps are in seconds. Without a second outcome, the first must still stand after both
  // touches, which shows that the second did nothing.
  for (const [timestamp, outcome] of [
    [start, first],
    [start + 0.25, second],
  ] as const) {
    await screen.send("Input.dispatchTouchEvent", { type: "touchStart", touchPoints, timestamp });
    await screen.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [], timestamp });
    await outcome.waitFor();
  }
}

test("two quick taps delete, buy and upgrade no more than one", async () => {
  // Opening the page creates the account that the insert below selects from. The game itself
  // starts only with the later goto, when the profile is there.
  const page = await game.open("/favicon.ico", "phone", { account: "tess" });
  await page.emulateMedia({ reducedMotion: "reduce" });
  await skipGiftOpening(page);
  await game.sql(`insert into public.profiles (id, username, coins, diamonds, campaign_stars)
    select id, 'tess', 90000, 900, '{"admin_bonus": 150}' from auth.users where email = 'tess@example.org'`);
  const calls: string[] = [];
  // The pattern has no capturing group, so a matching request adds exactly one entry and any other
  // adds none.
  page.on("request", (request) =>
    calls.push(...(/rpc\/(?:delete|buy|upgrade)\w+/.exec(request.url()) ?? [])),
  );

  await page.setViewportSize({ width: 800, height: 360 });
  await page.goto("/");
  await openPanel(page, "profile");
  // A second touch that went through would press "Delete forever" and take the dialog away.
  await tapTwice(page, button(page, "Delete account"), button(page, "Delete forever"));
  await button(page, "Cancel").click();
  await button(page, "Close").click();

  await page.setViewportSize({ width: 390, height: 844 });
  await button(page, /^Shop$/).click();
  await page.getByRole("tab", { name: "hats" }).click();
  await tapTwice(page, button(page, /^Beanie/), button(page, "CONFIRM PURCHASE"));
  await button(page, "CANCEL").click();
  await page.getByRole("tab", { name: "power ups" }).click();
  await tapTwice(page, button(page, "UPGRADE Dash"), page.getByText("LEVEL 1 / 5"));
  // One more call, so that a second upgrade would have been sent before it.
  await button(page, "UPGRADE Magnet").click();
  await page.getByText("LEVEL 1 / 5").nth(1).waitFor();
  // One entry for each upgrade and none for delete or buy. A repeated call would make the list
  // longer.
  expect(calls).toEqual(["rpc/upgrade_my_dash", "rpc/upgrade_my_powerup"]);
});

test("two quick taps on a stepper are two steps", async () => {
  const page = await game.open("/online", "small", { account: "hugo" });
  await page.getByText("Open a room").click();
  // An exact match, so that 3 isn't found inside a longer number.
  const count = (n: number) => page.getByRole("status").getByText(String(n), { exact: true });
  await count(4).waitFor();
  await tapTwice(page, button(page, "-"), count(3), count(2));
});
