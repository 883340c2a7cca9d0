/*
 * Describes the pictures to take of the shop and the collection, in their ordinary, loading,
 * failed, locked, empty and guest states. Each shot has a prepare step, which sets up the answers
 * to the page's requests, and then steps that open a panel, choose a tab and press on to the state
 * wanted. Small functions build and combine these steps. Playwright asks the route added last
 * first, so a later step can override an answer that an earlier one set up.
 */
import type { Page, Route } from "playwright-core";
import { type ScreenName, type SheetShot, shots } from "../../core/sheet";
import { hatById } from "../../data/catalogue/hats";
import { CATALOGUE } from "../../data/catalogue/items";
import { pressText, textOf } from "../../i18n/testTexts";
import type { TextKey } from "../../i18n/translate";
import { everywhere } from "../testPanels";
import { testSales } from "./sales/testSales";

type Steps = (page: Page) => Promise<unknown>;

/**
 * The order must match the tabs on the screen, because a tab is picked by its position here.
 */
const TABS = ["characters", "colors", "hats", "shirts", "glasses", "powerups", "sales"] as const;

type Tab = (typeof TABS)[number];

const ids = (category: keyof typeof CATALOGUE, count: number): string[] =>
  CATALOGUE[category].slice(0, count).map(({ id }) => id);

/**
 * The bonus of 162 stays above the 150 of POWERUPS_UNLOCK_STARS; the locked shot replaces it with
 * 42.
 */
const REGULAR = {
  coins: 12_480,
  diamonds: 135,
  character_id: "marina",
  color_id: "ocean",
  owned_characters: ids("characters", 9),
  owned_colors: ["ocean"],
  owned_hats: ids("hats", 3),
  owned_shirts: ["none", "pirate-sailor"],
  campaign_stars: { admin_bonus: 162 },
  powerup_levels: { SPEED: 5, SHIELD: 2, DASH: 1, MAGNET: 4 },
};

/** Answers in the backend's place: a player with some savings, in a week of sales. Only hats get through. */
function asPlayer(columns: object = {}): Steps {
  return async (page) => {
    await page.emulateMedia({ reducedMotion: "reduce" });
    // The socket is caught and never connected to a server, so no live message can change the
    // picture.
    await page.routeWebSocket(/realtime/, () => {});
    await page.route("**/rpc/get_my_daily_login", (route) => route.abort());
    await page.route("**/rpc/get_shop_sales", (route) => route.fulfill({ json: testSales() }));
    // One row serves all the routes below: what a purchase or a save changes here is what the next
    // profile read shows.
    const row = { ...REGULAR, ...columns };
    await page.route("**/rpc/buy_shop_item", (route) => {
      const { p_category, p_item_id } = route.request().postDataJSON();
      // The aborted request is what brings the failed purchase of the glasses into view.
      if (p_category !== "hats") return route.abort();
      row.coins -= hatById(p_item_id).price;
      return route.fulfill({ json: { ok: true, coins: row.coins } });
    });
    // The request still goes to the backend, and the row's columns are laid over its answer, which
    // may be a list or a single object. A PATCH is copied into the row first, or the overlay would
    // undo what the page has just saved.
    await page.route("**/rest/v1/profiles*", async (route) => {
      const response = await route.fetch();
      const answer = await response.json();
      if (route.request().method() === "PATCH") Object.assign(row, route.request().postDataJSON());
      const dress = (stored: object) => ({ ...stored, ...row });
      await route.fulfill({ response, json: Array.isArray(answer) ? answer.map(dress) : dress(answer) });
    });
  };
}

/**
 * When several buttons match, the last one in the document is pressed.
 */
const press =
  (name: string | RegExp): Steps =>
  (page) =>
    page.getByRole("button", { name }).last().click();

const saleButton = (page: Page) => page.getByRole("button", { name: /^Sale/ }).waitFor();

/**
 * The list has to be in storage before the page's own scripts run, hence an init script.
 */
const recent: Steps = (page) =>
  page.addInitScript(
    (worn) => localStorage.setItem("quillmoor.recentCharacters", JSON.stringify(worn)),
    ids("characters", 7),
  );

/** Runs in the page: no still portrait in sight is empty. */
const portraitsStand = (): boolean =>
  [...document.querySelectorAll("[role=dialog] span[aria-hidden][style*=width]")].every(
    (box) => box.querySelector("img") || box.getBoundingClientRect().top > innerHeight,
  );

const tab =
  (id: Tab): Steps =>
  (page) =>
    page.getByRole("tab").nth(TABS.indexOf(id)).click();

const dock = (page: Page) => page.getByRole("navigation").last().getByRole("button");

/**
 * Builds a shot for the signed-in shopper. The name is more than a label: one that begins with
 * "collection" opens the second button of the dock, any other the first. The further steps run
 * after the first tab is chosen and before the wait for the portraits.
 */
function view(name: string, first: Tab, ...then: Steps[]): SheetShot {
  return {
    name,
    path: "/",
    account: "shopper",
    prepare: asPlayer(),
    async steps(page) {
      await dock(page)
        .nth(name.startsWith("collection") ? 1 : 0)
        .click();
      await inTurn(tab(first), ...then)(page);
      await page.waitForFunction(portraitsStand);
      if (first === "colors") await page.getByRole("tabpanel").locator("canvas").first().waitFor();
      // The figures that move, and the colours' scene, start a moment later.
      await page.waitForTimeout(600);
    },
  };
}

const on = (shot: SheetShot, ...size: ScreenName[]): SheetShot => ({ ...shot, size });

/**
 * The steps run strictly one after another, which matters where a later route must override an
 * earlier one.
 */
const inTurn =
  (...steps: Steps[]): Steps =>
  async (page) => {
    for (const step of steps) await step(page);
  };

/**
 * Replaces the whole prepare step, so a shot that still needs the player must pass asPlayer again,
 * ahead of what overrides it.
 */
const prepared = (shot: SheetShot, ...steps: Steps[]): SheetShot => ({ ...shot, prepare: inTurn(...steps) });
const asGuest = (shot: SheetShot): SheetShot => ({ ...shot, account: undefined });

const sees =
  (key: TextKey): Steps =>
  async (page) =>
    page
      .getByText(await textOf(page, key))
      .first()
      .waitFor();

const confirm: Steps = (page) => pressText(page, "shop.buy.confirm");
const firstForDiamonds: Steps = (page) => page.locator("button[data-state=diamonds]").first().click();
const noWallet: Steps = (page) =>
  page.route("**/rest/v1/profiles*", (route) => route.fulfill({ status: 500 }));
/**
 * The handler neither answers nor aborts, so the request stays open and the loading state holds.
 */
const walletOnItsWay: Steps = (page) => page.route("**/rest/v1/profiles*", () => {});

/** The next poll finds no sale. */
const endSales: Steps = async (page) => {
  // The request now passes to the network instead of the sample week. The clock then jumps one
  // minute, the store's refresh interval; this needs the clock that the shot's prepare step
  // installs.
  await page.route("**/rpc/get_shop_sales", (route) => route.continue());
  await page.clock.fastForward("01:00");
};

/** The frame alone, with this answer to the request for the shop's code. */
function withoutCode(name: string, answer: (route: Route) => unknown, text: TextKey): SheetShot {
  return {
    ...asGuest(view(name, "characters")),
    // These steps replace those of view: without the panel's code there is no tab to press and no
    // portrait to wait for, only the text of the frame.
    async steps(page) {
      await page.route("**/assets/ShopPanel-*", answer);
      await dock(page).first().click();
      await sees(text)(page);
    },
  };
}

/**
 * For the loading power-ups the profile first fails with status 500, so no row is held when the
 * later request hangs. Asking for 999 glasses simply takes the whole catalogue, as slice stops at
 * its end.
 */
const STATES = [
  ...TABS.map((id) => view(id, id)),
  prepared(view("collection", "characters"), recent, asPlayer()),
  withoutCode("loading", () => {}, "common.loading"),
  withoutCode("unfetched", (route) => route.abort(), "error.loadTitle"),
  prepared(view("powerups-loading", "hats", walletOnItsWay, tab("powerups")), asPlayer(), noWallet),
  prepared(view("powerups-failed", "powerups"), asPlayer(), noWallet),
  prepared(view("powerups-locked", "powerups"), asPlayer({ campaign_stars: { admin_bonus: 42 } })),
  prepared(view("sales-empty", "sales", endSales, sees("sales.none")), asPlayer(), (page) =>
    page.clock.install(),
  ),
  prepared(view("all-owned", "glasses"), asPlayer({ owned_glasses: ids("glasses", 999) })),
  view("failed", "glasses", firstForDiamonds, confirm, sees("shop.purchaseFailed")),
  asGuest(view("guest", "shirts", firstForDiamonds)),
  asGuest(view("powerups-guest", "powerups")),
  asGuest(view("sales-guest", "sales", (page) => pressText(page, "sales.buySet"))),
  asGuest(view("collection-guest", "characters")),
];

/**
 * Each state goes through everywhere, while the shots after it name their own few screen sizes.
 */
export default shots([
  ...STATES.flatMap(everywhere),
  on(
    { name: "button", path: "/", account: "shopper", prepare: asPlayer(), steps: saleButton },
    "small",
    "phone",
    "landscape",
  ),
  on(view("special", "colors", press("Special"), press(/^Ocean/)), "small", "desktop"),
  on(view("tint", "shirts", press(/FABRIC/)), "small", "desktop"),
  on(view("collection-hats", "hats"), "phone"),
  on(view("collection-colors", "colors"), "phone"),
  on(view("ask", "hats", press(/^Pirate Hat/)), "small", "phone", "landscape"),
  on(view("ask-set", "sales", press("BUY THE SET")), "small", "landscape"),
  on(view("exchange", "hats", press(/^EXCHANGE/)), "small", "landscape"),
  on(view("bought", "hats", press(/^Pirate Hat/), confirm), "phone"),
]);
