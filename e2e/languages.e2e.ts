/*
 * Checks which language a first visit gets, and that a failed download can be repeated. One test
 * looks into the scripts the page fetched, the other cuts the language files off and lets them
 * through again.
 */
import { expect, test } from "vitest";
import { startGame } from "./harness";

const game = await startGame();

test("a device that prefers Hebrew is asked its age in Hebrew, and fetches no other language", async () => {
  const page = await game.open("/", "phone", { firstVisit: true, language: "he" });
  await page.getByRole("heading", { name: "מתי נולדתם?" }).waitFor();
  expect(await page.locator("html").getAttribute("dir")).toBe("rtl");

  const scripts = await page.evaluate(() =>
    performance.getEntriesByType("resource").flatMap(({ name }) => (name.endsWith(".js") ? [name] : [])),
  );
  const texts = await Promise.all(scripts.map(async (script) => (await fetch(script)).text()));
  // The key marks a script that carries a language's texts. Two may have it, so one more language
  // would make three.
  expect(texts.filter((text) => text.includes('"age.kicker":'))).toHaveLength(2);
});

test("a language that can't be fetched says so, and comes at the next try", async () => {
  const page = await game.open("/", "phone", { firstVisit: true });
  const chooseSpanish = async () => {
    await page.getByRole("button", { name: "Language" }).click();
    await page.getByText("Español").click();
  };
  await page.getByRole("heading", { name: "When were you born?" }).waitFor();
  await page.route("**/assets/all-*", (route) => route.abort());
  await chooseSpanish();
  await page.getByRole("alert").getByText("The language could not be loaded").waitFor();
  // The aborted download is logged as an error, and the harness fails a test that leaves one
  // behind.
  game.errors.length = 0;

  await page.unrouteAll();
  await chooseSpanish();
  await page.getByRole("heading", { name: "¿Cuándo naciste?" }).waitFor();
});
