/*
 * Follows accounts through the panels of the menu: an invitation and a deletion seen from two
 * devices, the gift's timing, a backend that is out of reach, and what a kid account gets to see.
 * Pages come from openMenu, which first waits for the gift that a new account is shown and closes
 * it, so the other helpers find no dialog in their way. `sees` and closePanel work on whatever
 * dialog is open, which is why one panel is closed before another is opened. The tests share a
 * server, and accounts stay on it from one test to the next, so each test uses names of its own.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Visitor } from "../src/core/sheet";
import { pressText } from "../src/i18n/testTexts";
import { openPanel } from "../src/menus/testPanels";
import { startGame } from "./harness";

const game = await startGame();

const sees = (page: Page, text: string | RegExp) =>
  page.getByRole("dialog").getByText(text).first().waitFor();

/**
 * Waits until the dialog has left the document. Otherwise the next look for a dialog could still
 * find this one.
 */
async function closePanel(page: Page): Promise<void> {
  await page.getByRole("dialog").getByRole("button", { name: "Close" }).click();
  await page.getByRole("dialog").waitFor({ state: "detached" });
}

/** The gift shows itself to a new account. */
async function closeGift(page: Page): Promise<void> {
  await sees(page, "Collect 50 coins!");
  await closePanel(page);
}

async function openMenu(visitor: Visitor): Promise<Page> {
  const page = await game.open("/", "small", visitor);
  await page.emulateMedia({ reducedMotion: "reduce" });
  // A visitor without an account isn't shown the gift, and waiting for it would run out.
  if (visitor.account) await closeGift(page);
  return page;
}

test("a friend signs up through the invite link, the inviter is paid; deleted, the friend is gone from the board", async () => {
  const inviter = await openMenu({ account: "ana" });
  await openPanel(inviter, "invite");
  const link = await inviter.getByText(/\?ref=/).innerText();
  // Takes the code after the "=" of the link and types it in small letters: it must still be
  // recognised as the inviter's own and refused.
  await inviter.getByPlaceholder("INVITE CODE").fill(link.split("=")[1].toLowerCase());
  await inviter.keyboard.press("Enter");
  await sees(inviter, "That is your own code.");
  await closePanel(inviter);

  const friend = await game.open(link, "small");
  await friend.emulateMedia({ reducedMotion: "reduce" });
  await friend.getByRole("tab", { name: "New account" }).click();
  await friend.getByLabel("Email").fill("benno@example.org");
  await friend.getByLabel("Password", { exact: true }).fill("a secret word");
  await friend.getByRole("button", { name: "SIGN UP" }).click();
  await closeGift(friend);
  // The inviter's page isn't reloaded, so the new sum has to reach it by itself.
  await inviter.getByLabel("Coins: 750").waitFor();

  await openPanel(inviter, "top");
  await sees(inviter, "benno");
  await openPanel(friend, "profile");
  await pressText(friend, "profile.edit");
  await friend.getByLabel("Display name").fill("Captain Ben");
  await friend.keyboard.press("Enter");
  // The board is still open on the inviter's device and must take over the new name there.
  await sees(inviter, "Captain Ben");
  await closePanel(inviter);

  await pressText(friend, "account.delete");
  await pressText(friend, "account.deleteConfirm");
  await friend.getByText("Your account has been deleted.").waitFor();
  // Collects what the page asks of the database once the account is gone. Only the shop's sales,
  // which need no account, may appear in it.
  const asked: string[] = [];
  friend.on("request", (request) => request.url().includes("/rest/") && asked.push(request.url()));
  await friend.keyboard.press("Escape");
  // Coming back to the window could make the page refresh its data, so it is tried while the
  // deleted account's page is still up.
  await friend.evaluate(() => window.dispatchEvent(new Event("focus")));
  await friend.waitForFunction(() => localStorage.getItem("quillmoor.auth") === null);
  // The wait for the load begins before the press, so a quick reload isn't missed.
  await Promise.all([friend.waitForEvent("load"), pressText(friend, "kid.ok")]);
  await friend.getByRole("button", { name: /^Islander/ }).waitFor();
  const left = await friend.evaluate(() =>
    Object.keys(localStorage).filter((key) => /auth|owner|referral/.test(key)),
  );
  // Both lists are compared at once, so a failure shows the leftover keys together with the calls.
  expect([left, asked.filter((url) => !url.endsWith("get_shop_sales"))]).toEqual([[], []]);

  await openPanel(inviter, "top");
  // The inviter's own row proves that the board has loaded. Only then does the absence of the
  // friend's name mean anything.
  await sees(inviter, /^ana$/);
  await inviter.getByText("Captain Ben").waitFor({ state: "detached" });
});

test("the gift never opens over a dialog", async () => {
  const page = await openMenu({ account: "SunnyOtter1234", child: true });
  for (const [opener, title] of [
    ["menu.aboutShort", "About the Game"],
    ["share.menu", "Ask a grown-up"],
  ] as const) {
    let answer = (): void => {};
    // The promise hands out its `resolve` at once, so `answer` is set before the route can be
    // asked. The reply about the gift is held back until the test calls it.
    const held = new Promise<void>((resolve) => (answer = resolve));
    await page.route("**/rpc/get_my_daily_login", (route) => held.then(() => route.continue()));
    await page.evaluate(() => {
      // openMenu has already let the gift show itself. Without this mark the page takes it as not
      // shown yet.
      for (const key of Object.keys(localStorage)) if (/giftShown/.test(key)) localStorage.removeItem(key);
    });
    await page.reload();
    await pressText(page, opener);
    await sees(page, title);
    answer();
    // The mark's return tells that the page has dealt with the late answer. Looking at the dialog
    // earlier would prove nothing.
    await page.waitForFunction(() => Object.keys(localStorage).some((key) => /giftShown/.test(key)));
    // innerText also fails when there are two dialogs, so the gift can't lie beside the open one
    // either.
    expect(await page.getByRole("dialog").innerText()).toContain(title);
    await page.keyboard.press("Escape");
    await page.getByRole("dialog").waitFor({ state: "detached" });
  }
});

test("with the backend out of reach every panel says so and works when it is back; signing out needs none", async () => {
  const page = await openMenu({ account: "cleo" });
  let reachable = false;
  // The handler reads `reachable` at each request, so one route serves the outage and the
  // recovery.
  await page.route("**/rest/v1/**", (route) => (reachable ? route.continue() : route.abort()));
  // Drops what the page had loaded while the backend was still there.
  await page.reload();
  const panels = [
    ["missions", "could not be loaded", "New missions in"],
    ["gift", "could not be loaded", "Day 7"],
    ["pass", "could not be loaded", "Season"],
    ["top", "could not be loaded", "cleo"],
    ["onechance", "could not be loaded", "No records yet"],
    ["look", "No internet connection", "EMPTY"],
    ["invite", "Could not load", "Your invite link"],
  ] as const;
  for (const [panel, trouble] of panels) {
    await openPanel(page, panel);
    await sees(page, trouble);
    await closePanel(page);
  }
  reachable = true;
  // The page isn't reloaded in between: a panel that failed before must load at its next opening.
  for (const [panel, , content] of panels) {
    await openPanel(page, panel);
    await sees(page, content);
    await closePanel(page);
  }
  await openPanel(page, "profile");
  await sees(page, "Signed in as cleo");
  await page.route("**", (route) => route.abort());
  // Signing out asks for the game's own address, which fails here like any other request. The
  // panel must show the signed-out state all the same.
  await Promise.all([
    page.waitForEvent("requestfailed", (request) => request.url() === `${game.url}/`),
    pressText(page, "account.signOut"),
  ]);
  await sees(page, "Sign in to play online");
  expect(game.errors.splice(0).filter((error) => !/ERR_FAILED|Failed to fetch/.test(error))).toEqual([]);
});

test("a kid account collects and keeps a look, sees no typed name, and shares without a code", async () => {
  // Puts an account with a typed name on the server, so that the board has one to withhold from
  // the kid.
  await openMenu({ account: "dora" }).then((page) => page.close());
  const page = await openMenu({ account: "HappyPanda1234", child: true });
  await openPanel(page, "gift");
  await pressText(page, "gift.claim");
  await closePanel(page);
  await page.getByLabel("Coins: 300").waitFor();

  await openPanel(page, "look");
  await page.getByRole("button", { name: "Save the current look in slot 2" }).click();
  await sees(page, /^Look saved/);
  await page.getByRole("button", { name: "Wear the look saved in slot 2" }).click();
  await sees(page, "is on.");
  await closePanel(page);

  await openPanel(page, "top");
  await sees(page, "HappyPanda1234");
  // The board has loaded by now, as the kid's own name is in it.
  expect(await page.getByRole("dialog").innerText()).not.toContain("dora");
  await closePanel(page);

  await openPanel(page, "share");
  // The pattern spans the whole text, so an address with a `?ref=` code behind it would not match.
  await sees(page, new RegExp(`^${game.url}$`));
});
