import type { Page } from "playwright-core";
import { type SheetShot, shots } from "../../core/sheet";

type Steps = (page: Page) => Promise<void>;

/** What a child of eight meets at this address. */
function asChild(path: string, then?: Steps): Steps {
  return async (page) => {
    await page.evaluate((year) => {
      localStorage.setItem("quillmoor.ageGate.v1", JSON.stringify({ year, month: 1 }));
    }, new Date().getFullYear() - 8);
    await page.goto(path, { waitUntil: "networkidle" });
    await then?.(page);
  };
}

const press =
  (name: string | RegExp): Steps =>
  (page) =>
    page.getByRole("button", { name }).click();

const changeAge: Steps = async (page) => {
  await press("About")(page);
  await press("Parents: change age")(page);
};

const fillPasswords: Steps = async (page) => {
  for (const field of await page.locator("input[type=password]").all()) await field.fill("short");
};

const SCREENS: SheetShot[] = [
  { name: "age", path: "/", firstVisit: true, steps: press(/^Mar|מרץ/) },
  { name: "languages", path: "/", firstVisit: true, steps: press("Language") },
  {
    name: "starter",
    path: "/",
    firstVisit: true,
    steps: asChild("/", (page) => page.getByText("PIP").click()),
  },
  { name: "lock", path: "/", steps: asChild("/online") },
  { name: "lock-modal", path: "/", steps: asChild("/", press(/top players/i)) },
  {
    name: "kid-create",
    path: "/",
    steps: asChild("/auth", async (page) => {
      await fillPasswords(page);
      await page.getByRole("checkbox").check();
      await press("Create my account")(page);
    }),
  },
  {
    name: "kid-login",
    path: "/",
    steps: asChild("/auth?tab=login", async (page) => {
      await fillPasswords(page);
      await page.getByLabel("Player name").fill("a pirate");
      await press("Sign in")(page);
    }),
  },
  { name: "sign-in", path: "/auth?ref=ABCD12" },
  { name: "sign-up", path: "/auth", steps: (page) => page.getByRole("tab").last().click() },
  { name: "gate", path: "/", steps: asChild("/", changeAge) },
  {
    name: "gate-locked",
    path: "/",
    steps: asChild("/", async (page) => {
      await page.evaluate(() => {
        localStorage.setItem("quillmoor.parentalGate.lockedUntil", String(Date.now() + 60_000));
      });
      await changeAge(page);
    }),
  },
  { name: "leave", path: "/play", steps: press("Exit game") },
  {
    name: "leave-settings",
    path: "/play",
    steps: async (page) => {
      await press("Exit game")(page);
      await press("Settings")(page);
      await page.getByRole("tab").first().waitFor();
    },
  },
  {
    name: "exit",
    path: "/",
    app: true,
    steps: (page) => page.evaluate("pressBack()"),
  },
  {
    name: "loading",
    path: "/",
    steps: async (page) => {
      // A match comes out from under its cover only while time passes.
      await page.clock.install();
      await page.clock.pauseAt(Date.now() + 1000);
      await page.goto("/play", { waitUntil: "networkidle" });
    },
  },
  {
    name: "load-error",
    path: "/",
    steps: async (page) => {
      await page.route("**/assets/**", (route) => route.abort());
      await press(/campaign/i)(page);
    },
  },
  { name: "not-found", path: "/nowhere" },
];

const inHebrew = ({ steps, ...shot }: SheetShot): SheetShot => ({
  ...shot,
  name: `${shot.name}-rtl`,
  steps: async (page) => {
    await page.evaluate(() => localStorage.setItem("quillmoor.lang", "he"));
    await page.reload({ waitUntil: "networkidle" });
    await steps?.(page);
  },
});

export default shots(SCREENS.flatMap((screen) => [screen, inHebrew(screen)]));
