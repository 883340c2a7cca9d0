/*
 * Follows what happens to a player who drops out of a shared game and returns, with two browsers
 * on one server. In the first test the live connection is cut, then the whole page goes away, and
 * the wins in the database show who was paid. In the second, land is written straight into a
 * running match and read back from both screens, before and after its hero's page reloads.
 */
import type { Page, WebSocketRoute } from "playwright-core";
import { expect, test } from "vitest";
import type { HeroesVisit } from "../src/screens/heroes/match/visit";
import { handedDown, openRoom, startRound } from "../src/screens/play/round/testSteps";
import { startGame } from "./harness";
import { find, openCalmly } from "./visiting";

const game = await startGame();

/** A device whose line to the other players can be cut. It asks the server as before. */
async function openWithLine(account: string): Promise<{ page: Page; cut(): void; mend(): void }> {
  const page = await openCalmly(game, { account });
  const lines: WebSocketRoute[] = [];
  let isCut = false;
  // Catches sockets opened from now on, so a page has to load again afterwards to have its line in
  // the list.
  await page.routeWebSocket(/realtime/, (line) => {
    // While the line is cut, attempts to reconnect are closed at once.
    if (isCut) return void line.close();
    line.connectToServer();
    lines.push(line);
  });
  return {
    page,
    cut() {
      // Set before the closing, so that a quick reconnect can't slip through.
      isCut = true;
      for (const line of lines.splice(0)) void line.close();
    },
    mend() {
      // Opens nothing itself; the page's next attempt gets through.
      isCut = false;
    },
  };
}

/**
 * Players without a win are left out, so a list with ana alone also proves that ben got none.
 */
const winners = () =>
  game.sql(
    "select username, online_wins::int as wins from private.player_state join profiles on id = user_id where online_wins > 0",
  );

test("whoever was away when a round was decided doesn't win it too, and plays on with the others", async () => {
  const [{ page: ana }, { page: ben, cut, mend }] = await Promise.all(["ana", "ben"].map(openWithLine));
  const players = [ana, ben];
  await Promise.all(players.map((page) => page.goto("/online")));
  const code = await openRoom(ana, 0);
  await ben.getByRole("textbox").fill(code);
  await ben.keyboard.press("Enter");
  const reachRound = (round: number) =>
    Promise.all(players.map((page) => page.waitForURL(new RegExp(`round=${round}`), { timeout: 90_000 })));

  await startRound(players);
  // Both must be inside the round before the cut, or ben would miss its start and not its end.
  await Promise.all(players.map((page) => handedDown(page, "play")));
  cut();
  await find(ana, "VOTE FOR THE NEXT MAP");
  mend();
  await reachRound(2);
  expect(await winners()).toEqual([{ username: "ana", wins: 1 }]);

  // Now the page is gone until then.
  const address = ben.url();
  // An address on the same site that runs no game, so nothing of ben's page is left to follow the
  // round.
  await ben.goto("/favicon.ico");
  await find(ana, "VOTE FOR THE NEXT MAP");
  await ben.goto(address);
  await reachRound(3);
  expect(await winners()).toEqual([{ username: "ana", wins: 2 }]);
});

/** Gives the hero a fifth of the land, as long walks would. */
function takeLand({ session: { game } }: HeroesVisit): void {
  const { owner, landCells, world } = game;
  const [hero] = game.entities;
  // Counts the cells the hero already has: with 1,000 land cells it stops at 200. Water and cells
  // with an owner are passed over, and hero.cells rises with each cell written, so the two stay in
  // step.
  for (let cell = 0; hero.cells < landCells / 5; cell++) {
    if (world.land[cell] === 0 || owner[cell] >= 0) continue;
    owner[cell] = hero.id;
    hero.cells++;
  }
  game.landVersion++;
}

/**
 * "BLUE 20.3%" gives 20.3. Without a match the result is NaN, which is not above 15, so a poll
 * goes on.
 */
const blueLand = async (page: Page): Promise<number> =>
  Number(/BLUE\s*([\d.]+)%/.exec(await page.locator("body").innerText())?.[1]);

test("the land of a hero who has left counts on every screen, that of their own next visit included", async () => {
  const [ana, ben] = await Promise.all(["ana", "ben"].map((account) => openCalmly(game, { account })));
  await Promise.all([ana, ben].map((page) => page.goto("/heroes")));
  const visit = await handedDown<HeroesVisit>(ana, "visit");
  await visit.evaluate(takeLand);
  // The limit lies below the fifth that was taken, which leaves room for some loss.
  await expect.poll(() => blueLand(ben)).toBeGreaterThan(15);

  await ana.reload();
  await expect.poll(() => blueLand(ana)).toBeGreaterThan(15);
  expect(await blueLand(ben)).toBeGreaterThan(15);
});
