/*
 * Takes three accounts through a private room in three pages at once: joining by code and PIN, a
 * round, the payment, the vote and a second round that the host leaves. Unlike a match with a
 * stopped clock, this runs in real time, so the test watches for events instead of counting
 * seconds. `timeOfStart` and `payments` must be listening before the round begins, and the host's
 * call for the next round is held back until both guests' votes are seen.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { fall, openRoom, press, startRound } from "../src/screens/play/round/testSteps";
import { startGame } from "./harness";

const game = await startGame();

const PIN = "4711";

/**
 * `clockAhead` is in milliseconds and shifts what `Date.now` tells the page, as on a device whose
 * clock is wrong.
 */
async function openHub(account: string, clockAhead = 0): Promise<Page> {
  const page = await game.open("/online", "small", { account });
  page.setDefaultTimeout(60_000);
  // Three matches run side by side: small pages have quick frames.
  await page.setViewportSize({ width: 320, height: 400 });
  // An init script takes effect with the next load, hence the reload. The original `now` is kept
  // aside; calling `Date.now` inside its own replacement would never end.
  await page.addInitScript((ahead) => {
    const { now } = Date;
    Date.now = () => now() + ahead;
  }, clockAhead);
  await page.reload();
  return page;
}

/**
 * The true times in milliseconds between which the page leaves the lobby for the round: a busy machine may hold it
 * up at any moment.
 */
function timeOfStart(page: Page): Promise<{ after: number; before: number }> {
  // The time comes from `performance`, because `openHub` may have shifted `Date.now` and the
  // pages' times are compared with one another.
  return page.evaluate(
    () =>
      new Promise<{ after: number; before: number }>((resolve) => {
        const now = () => performance.timeOrigin + performance.now();
        let after = now();
        const timer = setInterval(() => {
          // `after` is the last look that still found the lobby, `before` the first that found the
          // round; the change lies between them. A page that is held up widens the gap instead of
          // giving a wrong time.
          if (location.pathname !== "/play") {
            after = now();
          } else {
            clearInterval(timer);
            resolve({ after, before: now() });
          }
        }, 20);
      }),
  );
}

const savedCoins = (page: Page): Promise<number> =>
  page.evaluate(() => JSON.parse(localStorage["quillmoor.save.v1"]).coins);

/** What the server pays the page for rounds from now on. */
function payments(page: Page): { coins: number }[] {
  // The list is returned empty and fills as answers arrive, so its length tells how often the page
  // was paid.
  const paid: { coins: number }[] = [];
  page.on("response", async (response) => {
    if (response.url().includes("online_settle_round")) paid.push(await response.json());
  });
  return paid;
}

test("three friends meet in a private room, see one winner, are paid once, vote and play on", async () => {
  const players = await Promise.all([openHub("ana"), openHub("ben", 30_000), openHub("cleo")]);
  const [host, ...guests] = players;
  const each = <T>(step: (page: Page) => Promise<T>, pages: Page[] = players) => Promise.all(pages.map(step));

  const code = await openRoom(host, 0);
  await host.getByRole("switch", { name: "Private room" }).click();
  await host.getByLabel("PIN — 4 digits").fill(PIN);
  await host.keyboard.press("Enter");
  await host.getByText("Your PIN").waitFor();
  await each(async (guest) => {
    await guest.getByRole("textbox").fill(code);
    await guest.keyboard.press("Enter");
    await guest.getByLabel("PIN — 4 digits").fill(PIN);
    await guest.keyboard.press("Enter");
  }, guests);

  // However slow the machine, the vote stays open until everybody has voted.
  let closeVote = (): void => {};
  const voted = new Promise<void>((resolve) => (closeVote = resolve));
  // Without this gate a slow guest's vote could come after the host's page has asked for the next
  // round.
  await host.route("**/online_start_next_round", (route) => voted.then(() => route.continue()));
  const coinsBefore = await each(savedCoins);
  const paid = players.map(payments);

  // The array is evaluated from left to right: the pages are being watched before `startRound` is
  // called.
  const [starts] = await Promise.all([each(timeOfStart), startRound(players)]);
  // Compares the latest certain lobby time with the earliest certain round time. A page that left
  // between 1,460 and 1,900 against a first at 1,000 counts as 460 and passes, since its delay may
  // be the machine's.
  const first = Math.min(...starts.map(({ before }) => before));
  for (const { after } of starts) expect(after - first).toBeLessThan(500);

  // Both guests go down, which leaves the host as the one survivor.
  await each(fall, guests);
  await each((page) => page.getByText("VOTE FOR THE NEXT MAP").waitFor());
  const boards = await each((page) =>
    page
      .getByRole("dialog")
      .getByText(/^(ana|ben|cleo)$/)
      .allTextContents(),
  );
  expect(boards[0]).toHaveLength(3);
  // The order of the names counts too: every page must show the same ranking.
  expect(boards).toEqual([boards[0], boards[0], boards[0]]);

  const otherMap = (page: Page) => page.getByRole("button", { name: "votes" }).nth(2);
  // The label reads like "name — 2 votes"; the part before the dash is used to find the same map
  // again on the other pages.
  const [mapName] = (await otherMap(host).getAttribute("aria-label"))!.split(" — ");
  await each((guest) => otherMap(guest).click(), guests);
  // Both votes have to be seen on the host's page before the gate opens.
  await host.getByRole("button", { name: `${mapName} — 2 votes` }).waitFor();
  closeVote();

  await each((page) => page.waitForURL(/round=2/));
  await each((page) => page.getByText(`ONLINE MATCH · ${mapName}`).waitFor());
  expect(paid.map(({ length }) => length)).toEqual([1, 1, 1]);
  // A hundred coins or more mark the winner, and exactly one of the three may have them.
  expect(paid.filter(([{ coins }]) => coins >= 100)).toHaveLength(1);
  for (const [seat, coins] of (await each(savedCoins)).entries()) {
    // A new level brings coins of its own.
    expect(coins).toBeGreaterThanOrEqual(coinsBefore[seat] + paid[seat][0].coins);
  }

  // The host leaves once the second round is on its screen. One guest then falls, and both guests
  // must find themselves back at the hub.
  await host.getByText("JOINING THE MATCH").waitFor({ state: "hidden" });
  await press(host, "Exit game");
  await host.getByRole("button", { name: "Leave", exact: true }).click();
  await host.waitForURL("**/online");
  await fall(guests[0]);
  await each((guest) => guest.waitForURL("**/online"), guests);
  // A closed room has no vote, and the browser logs every refused request.
  expect(game.errors.splice(0).filter((error) => !error.includes("open_map_vote"))).toEqual([]);
});
