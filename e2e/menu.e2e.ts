/*
 * Drives the menu on a small phone through its panels, modes, sign-in and failures, and measures
 * how much the page works while nobody sees it. The tests open their pages through openMenu, whose
 * `prepare` puts media settings, routes and counters in place before the menu loads. For the
 * measurements countWork wraps browser functions inside the page, and workAfter moves a fake clock
 * on, reads the counters and sets them back to zero. A look therefore covers only the time since
 * the one before it, and the order of the looks matters.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Visitor } from "../src/core/sheet";
import { loadLanguage } from "../src/i18n/loadLanguage";
import { translateIn } from "../src/i18n/translate";
import { pretendProfile, skipGiftOpening } from "../src/menus/testPanels";
import { startGame } from "./harness";
import { BOSS_LOBBY, find } from "./visiting";

const game = await startGame();

/**
 * A text matches any part of the name in either case, so patterns with ^ and $ stand where that
 * would catch too much. The last match is taken, since Playwright refuses to click when several
 * elements fit.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).last();
const play = (page: Page) => button(page, /^PLAY CAMPAIGN/);

/** Opens the menu on a small phone, after `prepare`, and without the daily gift in front of it. */
async function openMenu(visitor: Visitor, prepare?: (page: Page) => Promise<unknown>): Promise<Page> {
  // The icon has the game's origin but doesn't run the game. What is set up on the page now is in
  // force when the menu loads for the first time.
  const page = await game.open("/favicon.ico", "small", visitor);
  await skipGiftOpening(page);
  await prepare?.(page);
  await page.goto("/");
  await play(page).waitFor();
  return page;
}

const calm = (page: Page) => page.emulateMedia({ reducedMotion: "reduce" });

test("every panel opens, and closes by its button and by back", async () => {
  const page = await openMenu({ account: "walker", app: true }, calm);
  const dialog = page.getByRole("dialog");
  const OPENERS: [opener: string | RegExp, title: RegExp][] = [
    [/^Shop$/, /shop/i],
    ["Collection", /collection/i],
    ["Top Players", /top players/i],
    [/^Profile$/, /profile/i],
    ["Invite", /invite/i],
    ["Settings", /settings/i],
    ["About", /about/i],
    ["MY LOOKS", /my looks/i],
    ["missions", /missions/i],
    ["gift", /gift/i],
    ["pass", /pass/i],
    ["ONE CHANCE", /one chance/i],
  ];
  for (const [opener, title] of OPENERS) {
    // Twelve openers with two ways to leave make 24 openings. `pressBack` is a global of the page,
    // so it is called as text.
    for (const leave of [() => button(page, /^Close$/).click(), () => page.evaluate("pressBack()")]) {
      await button(page, opener).click();
      await page.getByRole("dialog", { name: title }).waitFor();
      // The count below doesn't wait, so it would find no failure in a panel that is still
      // loading.
      await dialog.getByText("Loading…").first().waitFor({ state: "detached" });
      expect(await dialog.getByText("didn't load").count()).toBe(0);
      await leave();
      await dialog.waitFor({ state: "detached" });
    }
  }
});

test("every mode is reached, and the language changes at once", async () => {
  const page = await openMenu({ account: "wanda" }, calm);
  // Each page is known by a text that the menu doesn't show.
  const MODES: [opener: RegExp, text: string][] = [
    [/^IO/, "CLASSIC IO"],
    [/^ONLINE/, "Open a room"],
    [/^HEROES/, "ENTER ARENA"],
    [/^ZEVORA RIZU/, BOSS_LOBBY],
    [/^Tutorial/, "Move through the island"],
    [/^PLAY CAMPAIGN/, "Summer Paradise"],
  ];
  for (const [opener, text] of MODES) {
    await button(page, opener).click();
    await find(page, text);
    await page.goBack();
  }

  await button(page, "Language").click();
  await button(page, "עברית").click();
  await page.locator("html[dir=rtl]").waitFor();
  // Loads the Hebrew texts into the test's own process, where translateIn needs them. The page
  // fetches its own.
  await loadLanguage("he");
  await button(page, translateIn("he", "menu.aboutShort")).waitFor();
});

test("a child's doors to the online modes explain themselves and lead nowhere", async () => {
  const page = await openMenu({ child: true }, calm);
  for (const door of [/^IO/, /^ONLINE/, /^HEROES/, /^ZEVORA RIZU/, /^Top Players/]) {
    await button(page, door).click();
    await button(page, "Got it").click();
  }
  await button(page, "Share").click();
  await page.getByRole("textbox", { name: "Answer" }).waitFor();
  // The address is still the menu's, so none of the doors led away.
  expect(new URL(page.url()).pathname).toBe("/");
});

test("signing in from the banner brings the account into menu and match; signed out, the banner warns", async () => {
  // This visit leaves the account behind. The page below starts signed out and signs in to it by
  // hand.
  await (await openMenu({ account: "marina" }, calm)).close();
  const earned = { level: 7, coins: 12_345, diamonds: 42, character_id: "pip", equipped_hat: "wizard" };
  const page = await openMenu({}, (page) => Promise.all([calm(page), pretendProfile(page, earned)]));
  await page.getByRole("note").getByRole("button", { name: "Sign in" }).click();
  await page.getByLabel("Email").fill("marina@example.org");
  await page.getByLabel("Password", { exact: true }).fill("secret of marina");
  await page.keyboard.press("Enter");
  await page.getByRole("dialog", { name: /gift/i }).getByRole("button", { name: "Close" }).click();
  await button(page, "marina · Level 7").waitFor();
  // The label carries the full number while the visible text is shortened: 12345 appears as 12.3K.
  await page.getByRole("img", { name: "Coins: 12345" }).getByText("12.3K").waitFor();
  await page.getByRole("img", { name: "Diamonds: 42" }).waitFor();
  await button(page, /^Pip — Shop/i).waitFor();

  await page.goto("/play");
  // The name only has to be in the document, it needn't be visible.
  await page.getByText("marina").first().waitFor({ state: "attached" });
  await page.goto("/");
  await button(page, /^Profile$/).click();
  await button(page, "Sign out").click();
  await page.getByRole("alert").getByText("You are not signed in").waitFor();
  // Handlers that are still answering a request when the page goes away would otherwise throw
  // after the test.
  await page.unrouteAll({ behavior: "ignoreErrors" });
});

test("a panel whose code cannot be fetched fails inside its frame, and comes at the next opening", async () => {
  const page = await openMenu({}, calm);
  // The menu's own scripts are loaded by now, so this hits only what is fetched later, such as the
  // panel's code.
  await page.route("**/assets/*.js", (route) => route.abort());
  await button(page, "Collection").click();
  await page.getByRole("dialog").getByText("This page didn't load").waitFor();
  await button(page, "Close").click();
  await page.unrouteAll();
  await button(page, "Collection").click();
  await page.getByRole("dialog").getByRole("tab").first().waitFor();
  // Shows that a fetch did fail, and empties the shared list so that these errors don't turn up in
  // a later test.
  expect(game.errors.splice(0).join()).toContain("ERR_FAILED");
});

// ---------------------------------------------------------------- nothing runs unseen

interface Work {
  /** Pictures of the island and of the hero. */
  island: number;
  hero: number;
  /**
   * How often the width of the first canvas under #root was set, even to the same value.
   */
  layouts: number;
  /**
   * Changes of the body's attributes after which it had the class lobby-shine.
   */
  shines: number;
  calls: number;
}

/**
 * Serves as the starting counters and as the expected result. The page gets a copy, so counting
 * there doesn't change it.
 */
const NO_WORK: Work = { island: 0, hero: 0, layouts: 0, shines: 0, calls: 0 };

/** Runs in the page before the game. */
function countWork(work: Work): void {
  // The wrappers below keep hold of this very object. Whoever resets the counters must write into
  // it, because a new object on `window` would stay at zero.
  Object.assign(window, { work });
  const { clearRect } = CanvasRenderingContext2D.prototype;
  CanvasRenderingContext2D.prototype.clearRect = function (...box) {
    // Clearing a canvas stands for drawing one picture. The hero is asked for first, since a
    // canvas in `main` may lie under #root as well and would then count as the island.
    if (this.canvas.matches("main canvas")) work.hero++;
    else if (this.canvas.matches("#root canvas")) work.island++;
    clearRect.apply(this, box);
  };
  const { fetch } = window;
  window.fetch = (...request) => {
    if (String(request[0]).includes("/rest/")) work.calls++;
    return fetch(...request);
  };
  new MutationObserver((changes) => {
    for (const { target, attributeName } of changes) {
      if (attributeName === "width" && target === document.querySelector("#root canvas")) work.layouts++;
      if (target === document.body && document.body.classList.contains("lobby-shine")) work.shines++;
    }
  }).observe(document, { subtree: true, attributeFilter: ["width", "class"] });
}

/** Island and hero come a moment after the controls. */
const firstPictures = (page: Page) => page.waitForFunction("work.island > 0 && work.hero > 0");

async function watch(page: Page): Promise<void> {
  await page.addInitScript(countWork, NO_WORK);
  await page.clock.install();
}

/** What the page has done since the last look, once so many seconds have passed. */
async function workAfter(page: Page, seconds: number): Promise<Work> {
  // Goes in steps of one second because fastForward fires a due timer at most once: one leap of 10
  // seconds would run a timer of one second once instead of ten times.
  for (let i = 0; i < seconds; i++) await page.clock.fastForward(1000);
  return page.evaluate((none) => {
    const { work } = window as unknown as { work: Work };
    const done = { ...work };
    // Reading and resetting happen in one call into the page, so no work falls between them
    // uncounted.
    Object.assign(work, none);
    return done;
  }, NO_WORK);
}

/**
 * Counts only running animations that repeat without end. A transition that is about to finish
 * doesn't disturb the result.
 */
const movingParts = (page: Page) =>
  page.evaluate(
    () =>
      document
        .getElementById("root")!
        .getAnimations({ subtree: true })
        .filter((each) => each.playState === "running" && each.effect?.getTiming().iterations === Infinity)
        .length,
  );

const setHidden = (page: Page, hidden: boolean) =>
  page.evaluate((value) => {
    // Covers the browser's own value with one on the document itself. Without `configurable` the
    // second call, which shows the page again, would throw.
    Object.defineProperty(document, "hidden", { value, configurable: true });
    document.dispatchEvent(new Event("visibilitychange"));
  }, hidden);

test("nothing runs under a panel or on a hidden page, and the island is laid out once", async () => {
  const page = await openMenu({ account: "watcher" }, watch);
  await button(page, "watcher · Level 1").waitFor();
  await firstPictures(page);
  // The smallest of the four figures is above zero only if island, hero, shine and endless
  // animations are all alive. The first look reaches back to the loading of the page and so
  // expects one layout; later ones expect none, as the canvas must not be laid out again.
  async function expectLife(layouts: number): Promise<void> {
    const work = await workAfter(page, 10);
    expect(work.layouts).toBe(layouts);
    expect(Math.min(work.island, work.hero, work.shines, await movingParts(page))).toBeGreaterThan(0);
  }
  await expectLife(1);

  await button(page, "Settings").click();
  await page.getByRole("tab").first().waitFor();
  // Gives what was under way at the opening a second to end, and takes it out of the counters.
  await workAfter(page, 1);
  // The panel may call the server, so only the calls are left open.
  expect(await workAfter(page, 10)).toEqual({ ...NO_WORK, calls: expect.any(Number) });
  expect(await movingParts(page)).toBe(0);
  await page.keyboard.press("Escape");
  await expectLife(0);

  // Replies to earlier calls should be in before the page is hidden, because from then on not even
  // a call is allowed.
  await page.waitForLoadState("networkidle");
  await setHidden(page, true);
  await workAfter(page, 1);
  expect(await workAfter(page, 65)).toEqual(NO_WORK);
  expect(await movingParts(page)).toBe(0);
  await setHidden(page, false);
  // Moves no time on: the calls must come from the page's return alone.
  await expect.poll(async () => (await workAfter(page, 0)).calls).toBeGreaterThan(0);
  await expectLife(0);
});

test("with reduced motion the menu is one still picture", async () => {
  const page = await openMenu({}, (page) => Promise.all([calm(page), watch(page)]));
  await page.getByText("You are not signed in").waitFor();
  await firstPictures(page);
  expect(await workAfter(page, 3)).toMatchObject({ layouts: 1, shines: 0 });
  // The first three seconds may still draw. After them nothing may happen, calls to the server
  // included.
  expect(await workAfter(page, 10)).toEqual(NO_WORK);
  expect(await movingParts(page)).toBe(0);
});
