/*
 * Lists the screens around age, accounts, parental gate, leaving and loading for the screenshot
 * sheet, with the steps that lead a Playwright page to each. The steps are functions of the page,
 * so they can be nested: `asChild` stores an age, opens an address and then runs the steps it was
 * given. At the end each screen is joined by its Hebrew twin, so steps have to work in both
 * languages.
 */
import type { Page } from "playwright-core";
import { type SheetShot, shots } from "../../core/sheet";
import { pressText, textOf } from "../../i18n/testTexts";
import type { TextKey } from "../../i18n/translate";

type Steps = (page: Page) => Promise<void>;

/** What a child of eight meets at this address. */
function asChild(path: string, then?: Steps): Steps {
  return async (page) => {
    // Storage belongs to an origin, so the shot's own `path` must have been opened before. The
    // year is handed in as an argument because the function runs in the browser and can't see
    // variables from here.
    await page.evaluate((year) => {
      localStorage.setItem("quillmoor.ageGate.v1", JSON.stringify({ year, month: 1 }));
    }, new Date().getFullYear() - 8);
    // Loads the app anew, so that it reads the age just stored.
    await page.goto(path, { waitUntil: "networkidle" });
    await then?.(page);
  };
}

/**
 * Takes the key of a text and not its words, so the same steps serve the Hebrew shots. It returns
 * steps, to be listed as they are or called at once with a page.
 */
const press =
  (key: TextKey): Steps =>
  (page) =>
    pressText(page, key);

const changeAge: Steps = async (page) => {
  await press("menu.aboutShort")(page);
  await press("legal.changeAge")(page);
};

const fillPasswords: Steps = async (page) => {
  // The forms may differ in their number of password fields; this fills as many as there are.
  for (const field of await page.locator("input[type=password]").all()) await field.fill("short");
};

const SCREENS: SheetShot[] = [
  {
    name: "age",
    path: "/",
    firstVisit: true,
    // The button is found by its English or its Hebrew name, as the shot is taken in both.
    steps: (page) => page.getByRole("button", { name: /^Mar|מרץ/ }).click(),
  },
  { name: "languages", path: "/", firstVisit: true, steps: press("common.language") },
  {
    name: "starter",
    path: "/",
    firstVisit: true,
    steps: asChild("/", (page) => page.getByText("PIP").click()),
  },
  { name: "lock", path: "/", steps: asChild("/online") },
  { name: "lock-modal", path: "/", steps: asChild("/", press("menu.topplayers")) },
  {
    name: "kid-create",
    path: "/",
    steps: asChild("/auth", async (page) => {
      await fillPasswords(page);
      await page.getByRole("checkbox").check();
      await press("kacc.create")(page);
    }),
  },
  {
    name: "kid-login",
    path: "/",
    steps: asChild("/auth?tab=login", async (page) => {
      await fillPasswords(page);
      await page.getByLabel(await textOf(page, "kacc.username")).fill("a pirate");
      await press("kacc.login")(page);
    }),
  },
  { name: "sign-in", path: "/auth?ref=ABCD12" },
  { name: "sign-up", path: "/auth", steps: (page) => page.getByRole("tab").last().click() },
  { name: "gate", path: "/", steps: asChild("/", changeAge) },
  {
    name: "gate-wrong",
    path: "/",
    steps: asChild("/", async (page) => {
      await press("share.menu")(page);
      // The smallest product is 12 × 3 = 36, so 1 is wrong for any question. `exact` keeps the
      // name from matching other buttons that merely contain a 1.
      await page.getByRole("button", { name: "1", exact: true }).click();
      await press("gate.continue")(page);
    }),
  },
  {
    name: "gate-locked",
    path: "/",
    steps: asChild("/", async (page) => {
      // The dialog reads the lock when it mounts, so this comes before it opens. A minute is also
      // the longest lock that `gateLockedUntil` takes as it is.
      await page.evaluate(() => {
        localStorage.setItem("quillmoor.parentalGate.lockedUntil", String(Date.now() + 60_000));
      });
      await changeAge(page);
    }),
  },
  { name: "leave", path: "/play", steps: press("hud.exitGame") },
  {
    name: "leave-settings",
    path: "/play",
    steps: async (page) => {
      await press("hud.exitGame")(page);
      await press("settings.title")(page);
      // The picture waits until the settings have their tabs.
      await page.getByRole("tab").first().waitFor();
    },
  },
  {
    name: "exit",
    path: "/",
    app: true,
    // Passed as text, since `pressBack` is a global of the page and unknown here.
    steps: (page) => page.evaluate("pressBack()"),
  },
  {
    name: "loading",
    path: "/",
    steps: async (page) => {
      // A match comes out from under its cover only while time passes.
      await page.clock.install();
      // The clock can only be paused at a time still ahead of it, hence the extra second.
      await page.clock.pauseAt(Date.now() + 1000);
      await page.goto("/play", { waitUntil: "networkidle" });
    },
  },
  {
    name: "load-error",
    path: "/",
    steps: async (page) => {
      // Set after the menu has loaded, so only the files fetched from here on fail.
      await page.route("**/assets/**", (route) => route.abort());
      // The page would load anew by itself, but not twice within a minute.
      await page.evaluate(() => sessionStorage.setItem("quillmoor.reloaded", String(Date.now())));
      await press("menu.campaign")(page);
      await page.getByText(await textOf(page, "error.tryAgain")).waitFor();
    },
  },
  { name: "not-found", path: "/nowhere" },
];

/**
 * The suffix keeps the names of the two shots apart.
 */
const inHebrew = (shot: SheetShot): SheetShot => ({ ...shot, name: `${shot.name}-rtl`, language: "he" });

export default shots(SCREENS.flatMap((screen) => [screen, inHebrew(screen)]));
