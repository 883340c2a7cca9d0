/*
 * Drives real matches in a browser and checks what a player gets from them: a level's reward,
 * steering by touch, the run from map to map and a clear view of the character. The tests share
 * one game server, and each opens its own page through `openMatch`, where match time stands still
 * until a helper moves it. So the order is to wait for a text with `runUntil`, to steer or press,
 * and then to read the page, its storage or the live match state that `handedDown` gives.
 */
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { handedDown } from "../src/screens/play/round/testSteps";
import type { MatchState } from "../src/sim/types";
import { startGame } from "./harness";
import { openMatch, press, run, runUntil, steer, WINNING_LOOP } from "./playing";

const game = await startGame();

/** Runs a small loop across the own trail. */
async function fall(page: Page): Promise<void> {
  // Steering has to wait for this text: the ways below are measured in seconds of the running
  // match, and seconds spent before it would shorten the loop.
  await runUntil(page, "GO!", 10);
  // At an even speed, 1.5 s down and 0.7 s up leave the player 0.8 s below the start and 0.4 s to
  // the left of the way down. The last second to the right therefore meets that trail after about
  // 0.4 s.
  await steer(page, [
    ["ArrowDown", 1.5],
    ["ArrowLeft", 0.4],
    ["ArrowUp", 0.7],
    ["ArrowRight", 1],
  ]);
  await runUntil(page, "ELIMINATED!", 1);
}

test("one good loop clears the first level, and its reward stays", async () => {
  const page = await openMatch(game, "/play?level=s1");
  await runUntil(page, "GO!", 10);
  await steer(page, WINNING_LOOP);
  await runUntil(page, "LEVEL COMPLETE!", 1);
  await press(page, "NEXT LEVEL");
  await runUntil(page, "Collect 2 Rush Boxes", 5);
  // The reload throws away what the page held in memory, so the next level and the reward below
  // must come from the saved game.
  await page.reload();
  await runUntil(page, "LEVEL 2", 5);
  const { coins, campaign } = await page.evaluate(() => JSON.parse(localStorage["quillmoor.save.v1"]));
  expect(coins).toBeGreaterThan(250);
  // `toEqual` takes the whole record: stars for a second level, or fewer than three for the first,
  // would fail.
  expect(campaign.stars).toEqual({ s1: 3 });
});

test("a finger that lies on the screen since the cover was up steers", async () => {
  const page = await openMatch(game, "/play?level=s1");
  const screen = await page.context().newCDPSession(page);
  // Offsets count from the middle of the page of 320 by 360 pixels that `openMatch` sets: (0, 60)
  // is sent as (160, 240). The raw protocol is used because the finger has to stay down and move,
  // not tap.
  const touch = (type: "touchStart" | "touchMove", x: number, y: number) =>
    screen.send("Input.dispatchTouchEvent", { type, touchPoints: [{ x: 160 + x, y: 180 + y }] });
  await page.getByText("LEVEL 1").waitFor();
  await touch("touchStart", 0, 0);
  await runUntil(page, "GO!", 10);
  // No second `touchStart` is sent after the cover has gone, so the match has to take up the
  // finger from its moves alone.
  await touch("touchMove", 1, 0);
  const match = await handedDown<MatchState>(page, "match");
  // Down, left and up, as y grows downwards on a screen. Every step is a quarter turn from the one
  // before, never a reversal.
  for (const [x, y] of [
    [0, 60],
    [-60, 0],
    [0, -60],
  ]) {
    await touch("touchMove", x, y);
    await run(page, 0.4);
    const heading = await match.evaluate(({ entities }) => entities[0].heading);
    // The cosine makes angles a full turn apart equal: to the left `atan2` gives π, and a heading
    // of -π still yields 1. `toBeCloseTo` allows 0.005, which is about 0.1 radians or 6 degrees.
    expect(Math.cos(heading - Math.atan2(y, x))).toBeCloseTo(1);
  }
});

test("a run of ONE CHANCE goes from map to map, and a fall or a reload ends it", async () => {
  const page = await openMatch(game, "/play", undefined, { account: "cora" });
  const board: (string | null)[] = [];
  // The listener belongs to the page object and outlives its reloads, so the list covers the run
  // up to the check below.
  page.on("request", (request) => /rpc\/one_chance/.test(request.url()) && board.push(request.postData()));
  // Nobody steers on the first two maps: the debug switch keeps the player alive.
  await page.evaluate(() => {
    localStorage["qm.probe"] = String(Date.now());
    localStorage["qm.immortal"] = "1";
  });
  await page.reload();
  const entries = () => page.evaluate(() => history.length);
  // Counted after the reload, which adds no entry itself. The same number at the end shows that
  // maps, cards and menu added nothing for the back button to return to.
  const entriesBefore = await entries();
  for (const map of [1, 2]) {
    await runUntil(page, "MAP CLEARED!", 140);
    await page.getByText(`Map ${map} of 24`).waitFor();
    await press(page, "NEXT MAP");
  }
  await page.waitForURL("**/play?stage=2");
  // The switch lies in the storage and would outlast the reload; `fall` needs a player who can be
  // eliminated.
  await page.evaluate(() => localStorage.removeItem("qm.immortal"));
  // The third map is still covered, and so not reported yet. Begun again by its address it is played, but the board
  // does not hear of it.
  await page.reload();
  await fall(page);
  // The exact list, read before a new run is begun: a call for the third map would be a third
  // entry.
  expect(board).toEqual(["{}", '{"p_map":2}']);
  // The card stays, and neither a reload nor the back button leads to the lost map again.
  await page.waitForURL("**/play");
  await page.getByText("Map 3 of 24").waitFor();
  await press(page, "START FROM MAP 1");
  await fall(page);
  await page.getByText("Map 1 of 24").waitFor();
  await press(page, "MAIN MENU");
  await page.waitForURL(`${game.url}/`);
  expect(await entries()).toBe(entriesBefore);
});

/** Whether one of the elements reaches the character in the middle of a phone's screen, or `side` pixels beside it. */
const coversPlayer = (elements: Locator, side = 28): Promise<boolean> =>
  elements.evaluateAll((all, reach) => {
    // `some` is false for an empty list, so a wrong locator would otherwise pass as "covers
    // nothing".
    if (all.length === 0) throw new Error("Nothing of the kind is shown");
    const [x, y] = [innerWidth / 2, innerHeight / 2];
    // The guarded box reaches `side` pixels to the left and right, 50 up and 20 down from the
    // middle. At 320 by 568 with 28 that is 132 to 188 across and 234 to 304 down; an element that
    // merely touches the edge does not count.
    return all
      .map((element) => element.getBoundingClientRect())
      .some(
        ({ left, right, top, bottom }) =>
          left < x + reach && right > x - reach && top < y + 20 && bottom > y - 50,
      );
  }, side);

test("on a small phone nothing covers the player, and nothing speaks of keys", async () => {
  // These settings are made before `openMatch` goes to the match, so they hold from its first
  // load.
  const page = await openMatch(game, "/play?level=s1", async (blank) => {
    await blank.emulateMedia({ reducedMotion: "reduce" });
    await blank.addInitScript(() => {
      localStorage["quillmoor.controller.v1"] = JSON.stringify({ minimapSize: "large" });
    });
  });
  await runUntil(page, "GO!", 10);
  const go = page.getByRole("heading", { name: "GO!" });
  const hint = page.getByText("WASD");

  // The clock stands while the size changes, so "GO!" is still up for both measurements.
  await page.setViewportSize({ width: 667, height: 320 });
  expect.soft(await coversPlayer(go), "GO, sideways").toBe(false);
  // A missing element also counts as not visible. Waiting until the hint is attached proves that
  // it is there and hidden.
  await hint.waitFor({ state: "attached" });
  expect.soft(await hint.isVisible(), "the hint about keys").toBe(false);

  await page.setViewportSize({ width: 320, height: 568 });
  expect.soft(await coversPlayer(go), "GO, upright").toBe(false);
  const match = await handedDown<MatchState>(page, "match");
  // Written straight into the live match, without a box to collect; the 0.2 s after it are four
  // frames in which the page can show the boosts.
  await match.evaluate(({ entities }) => Object.assign(entities[0].boosts, { TERRITORY: 8, SPEED: 8 }));
  await run(page, 0.2);
  const chips = page.getByText(/^(Speed|Territory Boost)$/).locator("..");
  await chips.first().waitFor();
  // They stand at the character's own height: the next three cells of its way stay in sight.
  expect.soft(await coversPlayer(chips, 48), "the boosts").toBe(false);
  expect.soft(await coversPlayer(page.locator("canvas[width='192']")), "the minimap").toBe(false);
});
