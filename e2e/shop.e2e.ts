/*
 * Buys, equips, upgrades and exchanges in the shop, and checks that the page and the database
 * agree on what was paid. Every buying test has its own account, since all share one server;
 * `give` sets that account's balance, the buttons spend it, and the labels in the dialog or a
 * query tell the rest. `loseOnce` and `delayOnce` spoil a single call and must be in place before
 * the button that sends it is pressed. The last test leaves the purchases and follows the moving
 * portraits.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { startGame } from "./harness";

const game = await startGame();

/**
 * `last` takes the final match in the page's order, as Playwright refuses to click when several
 * fit. A plain string also matches part of a name, which is why some callers pass a pattern with ^
 * and $.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).last();
const tab = (page: Page, name: RegExp) => page.getByRole("tab", { name });
const amount = (page: Page, name: string) => page.getByRole("dialog").getByRole("img", { name }).first();

/** A small, still menu: its frames cost little. */
async function openMenu(account: string): Promise<Page> {
  // The first address is not the menu, so the wish for less motion is known before the menu loads.
  const page = await game.open("/nowhere", "small", { account });
  await page.emulateMedia({ reducedMotion: "reduce" });
  await page.goto("/");
  return page;
}

/**
 * `columns` becomes part of the statement itself and may hold expressions, such as `coins = coins
 * + 4000`; the name goes in as a parameter.
 */
const give = (name: string, columns: string) =>
  game.sql(`update public.profiles set ${columns} where username = $1`, [name]);

/** The next call of the procedure is answered by something that is not the server. */
const loseOnce = (page: Page, procedure: string) =>
  page.route(`**/rpc/${procedure}`, (route) => route.fulfill({ json: "A hotel's welcome page" }), {
    times: 1,
  });

/** The same, but the call is only late: the returned function brings it to the server. */
async function delayOnce(page: Page, procedure: string): Promise<() => Promise<unknown>> {
  // The wait begins before anything is pressed and is not awaited here, which would block the test
  // before its click. Later the caught request is sent again from outside the page, with its own
  // method, headers and body.
  const call = page.waitForRequest(`**/rpc/${procedure}`);
  await loseOnce(page, procedure);
  return async () => page.request.fetch(await call);
}

/** Runs in the page: the beanie's blue shows in the middle of the match, where the player stands. */
function wearsBeanie(): boolean {
  // The tallest canvas is taken for the match, so that smaller ones on the page do not count.
  const match = [...document.querySelectorAll("canvas")].sort((a, b) => b.height - a.height)[0];
  // Drawing a canvas of no width would throw; false lets the caller ask again.
  if (!match?.width) return false;
  const middle = new OffscreenCanvas(60, 120).getContext("2d")!;
  // Puts the middle of the match at (30, 90) of the small copy, which therefore shows 90 pixels
  // above it and 30 below. A canvas of 320 by 360 is drawn at (-130, -90).
  middle.drawImage(match, 30 - match.width / 2, 90 - match.height / 2);
  const { data } = middle.getImageData(0, 0, 60, 120);
  let blue = 0;
  for (let i = 0; i < data.length; i += 4) {
    // Four bytes make a pixel. Shades within 30 of the blue count as well, as smoothed edges and
    // shading vary it, and more than 30 of the 7,200 pixels must match.
    if (Math.hypot(data[i] - 0x4f, data[i + 1] - 0x7c, data[i + 2] - 0xff) < 30) blue++;
  }
  return blue > 30;
}

test("a new account claims the gift, buys a hat and wears it in a match and on a second device", async () => {
  const page = await openMenu("nora");
  await button(page, /^Collect .*!/).click();
  await page.getByText("Collected!").waitFor();
  await button(page, "Close").click();

  await button(page, /^Shop$/).click();
  await tab(page, /hats/).click();
  await button(page, /^Beanie/).click();
  // The sums fit together: 300 coins and 3,820 missing make a price of 4,120. With 4,000 more
  // there are 4,300, and one purchase leaves 180.
  await page.getByText("You need 3,820 more coins.").waitFor();
  await give("nora", "coins = coins + 4000");
  await amount(page, "Coins: 4,300").waitFor();
  await button(page, /^Beanie/).click();
  // The second click of the pair must not buy again; the balance of 180 below shows a single
  // charge.
  await button(page, "CONFIRM PURCHASE").dblclick();
  await page.getByText("Hat unlocked for good.").waitFor();
  await button(page, /^Beanie.*Added to your collection.*EQUIPPED/).waitFor();
  await amount(page, "Coins: 180").waitFor();

  await button(page, "My collection").click();
  await button(page, "MY LOOKS").click();
  await button(page, "Save the current look in slot 2").click();
  await page.getByText(/^Look saved/).waitFor();
  await page.goto("/play?level=s1");
  // Reading pixels back is slow, so the page is asked four times a second and not at every frame.
  await page.waitForFunction(wearsBeanie, null, { polling: 250 });
  await page.close();

  const other = await openMenu("nora");
  await button(other, /^Collection$/).click();
  await tab(other, /hats 3\//).click();
  await button(other, /^Beanie.*EQUIPPED/).waitFor();
  // The hat comes off first, so that it can only be back on through the saved look.
  await button(other, /^No Hat/).click();
  await button(other, "MY LOOKS").click();
  await button(other, "Wear the look saved in slot 2").click();
  await other.getByText("is on.").waitFor();
  await expect
    .poll(() => game.sql("select coins::int, equipped_hat from public.profiles where username = 'nora'"))
    .toEqual([{ coins: 180, equipped_hat: "beanie" }]);
});

test("from the sale button: a refusal is told, and the balances follow a set, an upgrade and a colour", async () => {
  // Two sales at once: 30% off a whole set, which is the featured one, and 50% off a single hat.
  await game.sql(`insert into private.shop_sales (set_id, category, item_id, pct, featured, starts_at, ends_at)
    values ('set-pirate', null, null, 30, true, now(), now() + interval '1 hour'),
      (null, 'hats', 'cap', 50, false, now(), now() + interval '1 hour')`);
  const page = await openMenu("otto");
  await page.getByRole("dialog", { name: /gift/i }).waitFor();
  await button(page, "Close").click();
  await button(page, "Sale: 30% off").click();
  await button(page, /Baseball Cap/).click();
  await page.getByText("You need 1,790 more coins.").waitFor();

  await give("otto", `coins = 5000, diamonds = 112, campaign_stars = '{"admin_bonus": 150}'`);
  await button(page, "BUY THE SET").click();
  // Placed after the dialog has opened and before the confirmation: the first press gets the false
  // answer, the second reaches the server.
  await loseOnce(page, "buy_shop_set");
  await button(page, "CONFIRM PURCHASE").click();
  await page.getByRole("alertdialog").getByText("Purchase could not be completed.").waitFor();
  await button(page, "CONFIRM PURCHASE").click();
  await page.getByText("The whole set is yours").waitFor();
  // From 112 diamonds to 24 is one payment of 88; the failed try has cost nothing.
  await amount(page, "Diamonds: 24").waitFor();

  await tab(page, /power ups/).click();
  await button(page, "UPGRADE Dash").click();
  await page.getByText("LEVEL 1 / 5").waitFor();
  // `exact` matters, because "Diamonds: 4" is also the beginning of "Diamonds: 40". The new
  // balance has to stand in both places of the dialog.
  await expect
    .poll(() => page.getByRole("dialog").getByLabel("Diamonds: 4", { exact: true }).count())
    .toBe(2);

  await give("otto", "coins = 5000");
  await tab(page, /colors/).click();
  await button(page, "Special").click();
  // The page must know the new balance before the purchase, or it would reckon with the old one.
  await amount(page, "Coins: 5,000").waitFor();
  await loseOnce(page, "buy_shop_item");
  await button(page, /^Ocean/).click();
  await page.getByText("Purchase could not be completed.").waitFor();
  await button(page, /^Ocean/).click();
  // 5,000 less 640 is 4,360, taken once although the colour was pressed twice.
  await amount(page, "Coins: 640").waitFor();
  await page.context().setOffline(true);
  await button(page, "SAVE COLOR").click();
  await page.getByText("No internet connection").waitFor();
  await page.context().setOffline(false);
  await button(page, "SAVE COLOR").click();
  await page.getByText("No internet connection").waitFor({ state: "detached" });
  await page.getByText("Currently equipped: Ocean").waitFor();
  // The browser logs the calls made while offline, and those errors are expected. `splice(0)` also
  // empties the list that the tests share.
  expect(game.errors.splice(0).filter((error) => !error.includes("DISCONNECTED"))).toEqual([]);
});

test("a price holds as it was shown, and calls that arrive late charge nothing", async () => {
  await game.sql(`insert into private.shop_sales (category, item_id, pct, featured, starts_at, ends_at)
    values ('hats', 'visor', 50, false, now(), now() + interval '1 hour')`);
  const page = await openMenu("pia");
  await page.getByRole("dialog", { name: /gift/i }).waitFor();
  await button(page, "Close").click();
  await give("pia", `coins = 20000, diamonds = 300, campaign_stars = '{"admin_bonus": 150}'`);
  await button(page, /^Shop$/).click();
  await amount(page, "Coins: 20,000").waitFor();

  await tab(page, /hats/).click();
  await button(page, /^Sun Visor.*-50%/).click();
  // The sale ends while the confirmation is open, so the page still offers a price that the server
  // no longer grants.
  await game.sql("update private.shop_sales set ends_at = now() - interval '3 minutes'");
  await button(page, "CONFIRM PURCHASE").click();
  await page.getByText("The price has changed.").waitFor();
  await button(page, /^Sun Visor.*-50%/).waitFor({ state: "detached" });

  await tab(page, /power ups/).click();
  const upgrade = await delayOnce(page, "upgrade_my_powerup");
  await button(page, "UPGRADE Magnet").click();
  await page.getByText("Upgrade failed.").waitFor();
  // The first call was answered falsely and is still held. This second one does the upgrade, and
  // the held one arrives after it.
  await button(page, "UPGRADE Magnet").click();
  await page.getByText("LEVEL 1 / 5").waitFor();
  await upgrade();

  const exchange = await delayOnce(page, "exchange_my_diamonds");
  await button(page, /^EXCHANGE/).click();
  await button(page, "CONFIRM EXCHANGE").click();
  await page.getByText("Purchase could not be completed.").waitFor();
  // The same with a reload in between: the repeated exchange comes from a page that has lost its
  // memory, and the held call still must not count as a second one.
  await page.reload();
  await button(page, /^Shop$/).click();
  await button(page, /^EXCHANGE/).click();
  await button(page, "CONFIRM EXCHANGE").click();
  await page.getByText("EXCHANGED!").waitFor();
  await exchange();

  // 22,500 is 20,000 and one exchange of 2,500, so neither the refused hat nor the late call has
  // changed the coins. The late upgrade has left Magnet at level 1.
  expect(
    await game.sql(`select coins::int, diamonds::int, powerup_levels from public.profiles
      where username = 'pia'`),
  ).toEqual([{ coins: 22_500, diamonds: 200, powerup_levels: { MAGNET: 1 } }]);
});

/** Runs in the page: the pixels of the first portrait that moves. */
const livePortrait = (): string | undefined =>
  document.querySelector<HTMLCanvasElement>("canvas.snap-live[data-drawn]")?.toDataURL();

test("portraits stand still with reduced motion; otherwise they fetch their renderer and move", async () => {
  const page = await game.open("/nowhere", "small");
  const fetched: string[] = [];
  // Listens before the menu loads, so a renderer fetched too early would be noticed.
  page.on("request", (request) => request.url().includes("/PortraitGpu-") && fetched.push(request.url()));
  await page.emulateMedia({ reducedMotion: "reduce" });
  await page.goto("/");
  await button(page, /^Shop$/).click();
  await tab(page, /characters/).click();
  await page.locator("canvas.snap-live + img").first().waitFor();
  // A timer of the page itself, so that it ends after the animator's.
  await page.evaluate(() => new Promise((done) => setTimeout(done, 600)));
  // Neither a request for the renderer nor a drawn canvas may have appeared in the meantime.
  expect([fetched, await page.evaluate(livePortrait)]).toEqual([[], undefined]);

  // Leaving the tab and coming back shows the portraits afresh, now with motion allowed.
  await tab(page, /hats/).click();
  await page.emulateMedia({ reducedMotion: "no-preference" });
  await tab(page, /characters/).click();
  const first = await (await page.waitForFunction(livePortrait)).jsonValue();
  // A picture that differs from the first proves movement; a canvas drawn just once would stay the
  // same.
  await expect.poll(() => page.evaluate(livePortrait)).not.toBe(first);
  expect(fetched).toHaveLength(1);
});
