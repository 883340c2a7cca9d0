/*
 * Checks how the game starts and how it copes when a page cannot be fetched: the size of the first
 * download, what loads before the age question, settings by keyboard, lost connections and the
 * phone's back button. The tests share one server and its list of errors, so those that cause
 * errors on purpose take them out again with `splice(0)`. Scripts that must run before the game
 * are added on an address that does not start it, followed by the real visit.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { gzipSync } from "node:zlib";
import { expect, inject, test } from "vitest";
import { startGame, tabTo } from "./harness";

const game = await startGame();

test("the start page opens for a player who is signed in", async () => {
  const page = await game.open("/", "desktop", { account: "anna" });
  await page.getByText("anna").waitFor();
  expect(await page.title()).toMatch(/^Quillmoor/);
});

test("the first download stays small", () => {
  const read = (file: string) => readFileSync(join(inject("dist"), file));
  // Counts the scripts that the start page names itself; what they import later is not part of
  // this sum.
  const scripts = String(read("index.html")).match(/assets\/[^"]+\.js/g)!;
  const bytes = scripts.reduce((sum, file) => sum + gzipSync(read(file)).length, 0);
  // The lower bound guards the check itself: a pattern that finds too few files would otherwise
  // pass as a small download.
  expect(bytes).toBeGreaterThan(100_000);
  expect(bytes).toBeLessThanOrEqual(222_000);
});

/** Runs in the page before the game: remembers when the age question came. */
function noteQuestion(): void {
  // Watches the whole document, as the form is not there yet when this runs. It stops at the first
  // sight of the question, so there is one mark.
  new MutationObserver((_, observer) => {
    if (!document.querySelector("form h2")) return;
    performance.mark("question");
    observer.disconnect();
  }).observe(document, { subtree: true, childList: true });
}

/** Runs in the page: the scripts that set out before the question; null until the menu has come too. */
function scriptsBeforeQuestion(): string[] | null {
  const scripts = performance.getEntriesByType("resource").filter(({ name }) => name.endsWith(".js"));
  const [question] = performance.getEntriesByName("question");
  // `waitForFunction` asks again as long as it gets null, while a list ends the wait even when it
  // is empty. Waiting for the menu shows that it was fetched at all.
  if (!scripts.some(({ name }) => name.includes("/MainMenu-"))) return null;
  // Marks and downloads are timed on the same clock of the page, so their start times can be
  // compared directly.
  return scripts.flatMap(({ name, startTime }) => (startTime < question.startTime ? [name] : []));
}

test("a new device fetches the menu behind the age question, not before it", async () => {
  const page = await game.open("/favicon.ico", "phone", { firstVisit: true });
  await page.addInitScript(noteQuestion);
  await page.goto("/");
  const scripts = await page.waitForFunction(scriptsBeforeQuestion);
  expect(await scripts.jsonValue()).toEqual([expect.stringContaining("/index-")]);
});

test("settings by keyboard alone", async () => {
  const page = await game.open("/", "desktop");
  await tabTo(page, "Settings");
  await page.keyboard.press("Enter");
  await tabTo(page, "CONTROLLER");
  // Arrow keys act within the focused control: to the right from one tab to the next, to the left
  // to turn the music down to 95%.
  await page.keyboard.press("ArrowRight");
  await tabTo(page, "MUSIC");
  await page.keyboard.press("ArrowLeft");
  await page.getByText("95%").waitFor();
  // The focus goes round inside the dialog.
  await tabTo(page, "Close");
  await tabTo(page, "AUDIO");
  await page.keyboard.press("Escape");
  await page.getByRole("dialog").waitFor({ state: "detached" });
  // Closing must hand the focus back to the button that opened the dialog, or a keyboard player
  // would have to start over.
  await page.getByRole("button", { name: "Settings", exact: true }).and(page.locator(":focus")).waitFor();
});

test("a page that could not be fetched comes by itself when the connection returns", async () => {
  const page = await game.open("/");
  const again = page.getByRole("button", { name: "Try again" });
  await page.getByRole("button", { name: "CAMPAIGN" }).waitFor();
  await page.context().setOffline(true);
  await page.getByRole("button", { name: "CAMPAIGN" }).click();
  // The wait is set up before the click, as the failure could otherwise be missed. Once this HEAD
  // request has failed, the connection returns and nobody presses again: the level list must come
  // by itself.
  const asked = page.waitForEvent(
    "requestfailed",
    (request) => request.method() === "HEAD" && request.url() === page.url(),
  );
  await again.click();
  await asked;
  await page.context().setOffline(false);
  await page.getByRole("button", { name: "Level 1 ·" }).waitFor();
  expect(game.errors.splice(0).join()).toContain("The page could not be fetched");
});

test("a first visit goes on by itself when the line drops during the age question and returns", async () => {
  const page = await game.open("/favicon.ico", "phone", { firstVisit: true });
  // Blocks the next screen's script while the line is still up, so that it cannot be fetched ahead
  // and make the lost connection harmless.
  await page.route("**/assets/StarterPick-*", (route) => route.abort());
  await page.goto("/");
  await page.getByRole("button", { name: "Jan" }).click();
  await page.getByLabel("Year").selectOption("1990");
  await page.context().setOffline(true);
  await page.getByRole("button", { name: "Continue" }).click();
  await page.getByRole("button", { name: "Try again" }).click();
  // The block has to go before the line returns, or the automatic retry would run into it.
  await page.unrouteAll();
  await page.context().setOffline(false);
  await page.getByText("Choose your character!").waitFor();
  expect(game.errors.splice(0).join()).toContain("could not be fetched");
});

test("the phone's back button leads home and asks before it leaves the app", async () => {
  const page = await game.open("/io/classic", "phone", { app: true });
  // Passed as text, because `pressBack` exists in the page and not in this test.
  const pressBack = () => page.evaluate("pressBack()");
  const question = page.getByText("Do you want to exit the game?");
  await page.getByRole("button", { name: "Menu" }).waitFor();
  // One press for each step up: from /io/classic to /io, and from there to the menu.
  for (const path of ["/io", "/"]) {
    await pressBack();
    await page.waitForURL(path);
  }
  await pressBack();
  await question.waitFor();
  // A second press answers the question with no: it closes, and the app stays open. The third
  // press asks again, and then the Exit button leaves.
  await pressBack();
  await question.waitFor({ state: "detached" });
  await pressBack();
  await page.getByRole("button", { name: "Exit" }).click();
  await page.waitForURL("about:blank");
});
