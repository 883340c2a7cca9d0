/*
 * Plays through first visits, sign-up, sign-in, sign-out and the parental gate in a browser. One
 * running game serves the four tests, and its list of browser errors is shared, so the error of a
 * refused sign-in is taken out where it is provoked. openAsChild answers the first questions as a
 * child would, and signOut goes through openProfile. Before a count or a visibility is read, the
 * steps wait for something on the page, because such reads report the moment and don't wait.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { skipGiftOpening } from "../src/menus/testPanels";
import { openRoom } from "../src/screens/play/round/testSteps";
import { startGame, tabTo } from "./harness";
import { LOCK } from "./visiting";

const game = await startGame();

/**
 * Counted back from today so that the child stays about eight: in 2030 this gives "2022", while a
 * fixed year would grow up with time.
 */
const CHILD_YEAR = String(new Date().getFullYear() - 8);

async function openAsChild(path: string): Promise<Page> {
  const page = await game.open(path, "phone", { firstVisit: true });
  await page.getByRole("button", { name: "Jan" }).click();
  await page.getByLabel("Year").selectOption(CHILD_YEAR);
  await page.getByRole("button", { name: "Continue" }).click();
  await page.getByText("SUNNY").click();
  await page.getByRole("button", { name: "Let's play!" }).click();
  return page;
}

async function openProfile(page: Page): Promise<void> {
  await skipGiftOpening(page);
  await page.goto("/");
  await page.getByRole("button", { name: "Profile", exact: true }).click();
}

async function signOut(page: Page, { kid = false } = {}): Promise<void> {
  await openProfile(page);
  // The wait has to exist before the click: a load that came early would be missed, and the await
  // below would time out.
  const freshStart = page.waitForEvent("load");
  await page.getByRole("button", { name: "Sign out" }).click();
  if (kid) await page.getByRole("alertdialog").getByRole("button", { name: "Sign out" }).click();
  await freshStart;
  await page.getByText("You are not signed in").waitFor();
}

test("a grown-up's first visit by keyboard: age, character, menu", async () => {
  const page = await game.open("/", "desktop", { firstVisit: true });
  await page.getByText("When were you born?").waitFor();
  await tabTo(page, "Jan");
  await page.keyboard.press("Space");
  await tabTo(page, "Year");
  // Year is a select, so the typed digits pick the option that starts with them.
  await page.keyboard.type("1990");
  await page.keyboard.press("Enter");
  await tabTo(page, "Continue");
  await page.keyboard.press("Enter");
  await page.getByText("Choose your character!").waitFor();
  await tabTo(page, "SUNNY");
  await page.keyboard.press("ArrowRight");
  await tabTo(page, "Let's play!");
  await page.keyboard.press("Enter");
  await page.getByRole("button", { name: "Settings" }).waitFor();
  await page.reload();
  await page.getByRole("button", { name: "Settings" }).waitFor();
});

test("a child plays offline, and enters a friend's room with an account of their own", async () => {
  const host = await game.open("/online", "phone", { account: "hanna" });
  const link = `/room/QM-${await openRoom(host, 4)}`;
  const page = await openAsChild("/campaign");
  await page.getByRole("button", { name: "Menu" }).waitFor();
  // The zero means something because the Menu button is already there; on an empty page it would
  // hold too.
  expect(await page.getByText(LOCK).count()).toBe(0);
  // The link comes last, so the account is created at the room's own address and leads straight to
  // a seat.
  for (const path of ["/admin", "/online", link]) {
    await page.goto(path);
    await page.getByText(LOCK).waitFor();
  }

  await page.getByRole("button", { name: "Create a player account" }).click();
  const name = await page.getByRole("status", { name: "Your player name" }).innerText();
  await page.getByLabel("Password", { exact: true }).fill("a secret word");
  await page.getByLabel("Password again").fill("a secret word");
  await page.getByLabel("I wrote down").check();
  await page.getByRole("button", { name: "Create my account" }).click();
  const seat = page.getByRole("listitem").filter({ hasText: name });
  await seat.waitFor();
  await host.getByText("of 2 ready").waitFor();

  await signOut(page, { kid: true });
  await page.goto(link);
  await page.getByRole("button", { name: "I have an account" }).click();
  // Sign-in must accept a loosely written name: "Fox12" is typed as " FOX_12 ", with spaces around
  // it, capitals and an underscore before the first digits.
  await page.getByLabel("Player name").fill(` ${name.toUpperCase().replace(/(\d+)/, "_$1")} `);
  await page.getByLabel("Password", { exact: true }).fill("a secret word");
  await page.keyboard.press("Enter");
  await seat.waitFor();
});

test("a new account takes the settings of its device to the next one, and signing out ends the session of one", async () => {
  const page = await game.open("/auth");
  await page.evaluate(() => {
    localStorage.setItem("quillmoor.controller.v1", '{"dashSide":"left"}');
    localStorage.setItem("quillmoor.audio.v1", '{"muted":true}');
    localStorage.setItem("quillmoor.audio.reset", "2026-10-24");
  });
  // Values a page writes itself raise no storage event there, so a new start makes the app read
  // them.
  await page.reload();
  await page.getByRole("tab", { name: "New account" }).click();
  await page.getByLabel("Email").fill("ann.lee@example.org");
  await page.getByLabel("Password", { exact: true }).fill("a secret word");
  await page.getByRole("button", { name: "SIGN UP" }).click();
  await page.waitForURL("/");

  const other = await game.open("/auth");
  await other.getByLabel("Email").fill("ann.lee@example.org");
  await other.getByLabel("Password", { exact: true }).fill("another word");
  await other.keyboard.press("Enter");
  await other.getByText("Wrong email or password.").waitFor();
  // The refused password is reported as a browser error; splice(0) hands it to the check and
  // empties the shared list.
  expect(game.errors.splice(0).join()).toMatch(/status of 400/);
  await other.getByLabel("Password", { exact: true }).fill("a secret word");
  await other.keyboard.press("Enter");
  await other.waitForURL("/");
  // The attribute shows that the side is in use, the stored text that the sound setting arrived.
  // Both follow some time after sign-in, hence the poll.
  const settings = () =>
    other.evaluate(() => [
      document.documentElement.dataset.dashSide,
      localStorage.getItem("quillmoor.audio.v1"),
    ]);
  await expect.poll(settings).toEqual(["left", expect.stringContaining('"muted":true')]);

  await signOut(page);
  // An expiry of 1 lies long in the past, so on its next load this page must renew its session.
  // That fails if signing out on the first page ended this session too.
  await other.evaluate(() => {
    const session = JSON.parse(localStorage.getItem("quillmoor.auth")!);
    localStorage.setItem("quillmoor.auth", JSON.stringify({ ...session, expires_at: 1 }));
  });
  await openProfile(other);
  await other.getByRole("button", { name: "Sign out" }).waitFor();
});

test("the parental gate holds children back", async () => {
  const page = await openAsChild("/");
  const changeAge = page.getByRole("button", { name: "Parents: change age" });
  async function ask(): Promise<void> {
    if (!(await changeAge.isVisible())) await page.getByRole("button", { name: "About" }).click();
    await changeAge.click();
  }
  const field = page.getByRole("textbox", { name: "Answer" });
  async function answer(wrongBy = 0): Promise<void> {
    // "What is 6 × 7" gives 42, or 43 with wrongBy 1. The question is read anew for each answer,
    // so it may change between tries.
    const [a, b] = (await page.getByText(/What is/).innerText()).match(/\d+/g)!.map(Number);
    await field.fill(String(a * b + wrongBy));
    await page.keyboard.press("Enter");
  }

  await ask();
  await page.keyboard.press("Escape");
  await field.waitFor({ state: "detached" });
  expect(await page.locator(":focus").innerText()).toBe("Parents: change age");

  await ask();
  for (let i = 0; i < 3; i++) await answer(1);
  await page.getByText("Too many tries.").waitFor();
  // The lock must outlive a reload, or reloading would give three new tries.
  await page.reload();
  await ask();
  await page.getByText("Too many tries.").waitFor();

  // Without the stored end of the lock the next load starts unlocked, and one right answer must
  // lead to the age question.
  await page.evaluate(() => localStorage.removeItem("quillmoor.parentalGate.lockedUntil"));
  await page.reload();
  await ask();
  await answer();
  await page.getByText("When were you born?").waitFor();
});
