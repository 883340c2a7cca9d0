import type { Page } from "playwright-core";
import { type ScreenName, type SheetShot, shots } from "../../core/sheet";
import { hatById } from "../../data/catalogue/hats";
import { CATALOGUE } from "../../data/catalogue/items";
import { testSales } from "./sales/testSales";

type Steps = (page: Page) => Promise<unknown>;

const SIZES: ScreenName[] = ["small", "phone", "landscape", "desktop"];
const TABS = ["characters", "colors", "hats", "shirts", "glasses", "powerups", "sales"] as const;

const ids = (category: keyof typeof CATALOGUE, count: number): string[] =>
  CATALOGUE[category].slice(0, count).map(({ id }) => id);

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
    await page.routeWebSocket(/realtime/, () => {});
    await page.route("**/rpc/get_my_daily_login", (route) => route.abort());
    await page.route("**/rpc/get_shop_sales", (route) => route.fulfill({ json: testSales() }));
    const row = { ...REGULAR, ...columns };
    await page.route("**/rpc/buy_shop_item", (route) => {
      const { p_category, p_item_id } = route.request().postDataJSON();
      if (p_category !== "hats") return route.abort();
      row.coins -= hatById(p_item_id).price;
      return route.fulfill({ json: { ok: true, coins: row.coins } });
    });
    await page.route("**/rest/v1/profiles*", async (route) => {
      const response = await route.fetch();
      const answer = await response.json();
      if (route.request().method() === "PATCH") Object.assign(row, route.request().postDataJSON());
      const dress = (stored: object) => ({ ...stored, ...row });
      await route.fulfill({ response, json: Array.isArray(answer) ? answer.map(dress) : dress(answer) });
    });
  };
}

const press =
  (name: string | RegExp): Steps =>
  (page) =>
    page.getByRole("button", { name }).last().click();

const saleButton = (page: Page) => page.getByRole("button", { name: /^Sale/ }).waitFor();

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

function view(name: string, tab: (typeof TABS)[number], ...then: Steps[]): SheetShot {
  return {
    name,
    path: "/",
    size: SIZES,
    account: "shopper",
    prepare: asPlayer(),
    async steps(page) {
      const dock = page.getByRole("navigation").last().getByRole("button");
      await dock.nth(name.startsWith("collection") ? 1 : 0).click();
      await page.getByRole("tab").nth(TABS.indexOf(tab)).click();
      for (const step of then) await step(page);
      await page.waitForFunction(portraitsStand);
      // The figures that move, and the colours' scene, start a moment later.
      await page.waitForTimeout(600);
    },
  };
}

const on = (shot: SheetShot, ...size: ScreenName[]): SheetShot => ({ ...shot, size });
const asGuest = (shot: SheetShot): SheetShot => ({ ...shot, account: undefined, prepare: undefined });
const mirrored = (shot: SheetShot): SheetShot => ({
  ...on(shot, "phone"),
  name: `${shot.name}-he`,
  language: "he",
});

const confirm = press(/^CONFIRM/);
const VIEWS = [
  ...TABS.map((tab) => view(tab, tab)),
  { ...view("collection", "characters"), prepare: (page: Page) => recent(page).then(() => asPlayer()(page)) },
];

export default shots([
  ...VIEWS,
  ...VIEWS.map(mirrored),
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
  on(
    view("failed", "glasses", press(/Diamonds: 75$/), confirm, (page) =>
      page.getByText("could not").waitFor(),
    ),
    "small",
    "landscape",
  ),
  on(asGuest(view("guest", "shirts", press(/Diamonds: 100$/))), "phone", "landscape"),
  on({ ...view("locked", "powerups"), prepare: asPlayer({ campaign_stars: { admin_bonus: 42 } }) }, "phone"),
  on({ ...view("all-owned", "glasses"), prepare: asPlayer({ owned_glasses: ids("glasses", 999) }) }, "phone"),
]);
