/*
 * Lists the screenshots of the play screen and the steps that bring the page to each one. Some
 * shots play with real key presses, and the lost ones go on from there to a fall. The others that
 * end in a card change the running match inside the page and leave it to the game loop to notice
 * the end. Both of these ways finish by waiting until the card can be used.
 */
import type { Page } from "playwright-core";
import { type SheetShot, shots } from "../../core/sheet";
import { textOf } from "../../i18n/testTexts";
import type { MatchState } from "../../sim/types";
import { fall, handedDown } from "./round/testSteps";

/** Waits for the end of the count-in, then steers into the open land for a while. */
async function play(page: Page): Promise<void> {
  // The text is looked up for the page at hand, so the same steps also serve the Hebrew shot.
  await page
    .getByText(await textOf(page, "round.go"))
    .first()
    .waitFor({ timeout: 60_000 });
  // The key stays down when these steps end, so the player is still steering in the picture. Steps
  // that go on from here have to release it, as `lose` does.
  await page.keyboard.down("ArrowDown");
  await page.waitForTimeout(2500);
  await page.keyboard.press("Space");
  await page.waitForTimeout(300);
}

/**
 * A trial click waits until the button is visible, still and uncovered but doesn't press it, so
 * the card stays for the picture.
 */
const cardStands = (page: Page) =>
  page.getByRole("dialog").getByRole("button").first().click({ trial: true });

async function lose(page: Page): Promise<void> {
  await play(page);
  await page.keyboard.up("ArrowDown");
  await fall(page);
  await cardStands(page);
}

/** The card of a match that `end` decides, in the page. */
function decided(name: string, path: string, end: (match: MatchState) => void): SheetShot {
  async function steps(page: Page): Promise<void> {
    // Playwright sends the source of `end` to the page, so such a function can use its argument
    // but no other name from this module.
    await (await handedDown<MatchState>(page, "match")).evaluate(end);
    await cardStands(page);
  }
  return { name, path, size: "small", steps };
}

/**
 * Sets the count alone and leaves `over` as it is: the level's own goal has to end the match.
 */
function openBoxes(match: MatchState): void {
  match.boxesOpened = 2;
}

function win(match: MatchState): void {
  // Enough for a new level: the card is as long as it gets.
  Object.assign(match, { over: true, winnerId: match.entities[0].id, xp: 400 });
}

/**
 * The winner is another entity than the player at index 0, who is still not eliminated.
 */
function runOutOfTime(match: MatchState): void {
  Object.assign(match, { over: true, winnerId: match.entities[1].id });
}

function outlast(match: MatchState): void {
  Object.assign(match, { over: true, winnerId: match.entities[0].id, aliveCount: 1 });
}

export default shots([
  { name: "level", path: "/play?level=s2", steps: play },
  { name: "map", path: "/play?stage=4", steps: play },
  { name: "hebrew", path: "/play?level=s1", size: "phone", language: "he", steps: play },
  ...Object.entries({ "level-lost": "/play?level=s2", "map-lost": "/play?stage=4" }).map(
    ([name, path]): SheetShot => ({ name, path, size: "small", steps: lose }),
  ),
  decided("level-won", "/play?level=s2", openBoxes),
  decided("map-won", "/play?stage=4", win),
  decided("all-maps-won", "/play?stage=23", win),
  decided("quick-last-standing", "/play?seed=1", outlast),
  decided("quick-time-up", "/play?seed=1", runOutOfTime),
  {
    name: "large-controls",
    path: "/play?level=s2",
    size: ["small", "landscape"],
    // An init script runs before the page's own scripts, so the setting is already stored when
    // they start.
    prepare: (page) =>
      page.addInitScript(() => {
        localStorage["quillmoor.controller.v1"] = JSON.stringify({ minimapSize: "large", dashSize: "large" });
      }),
    steps: play,
  },
  {
    name: "count-in",
    path: "/play",
    size: ["small", "landscape", "desktop"],
    steps: async (page) => {
      await page.getByText("2", { exact: true }).first().waitFor({ timeout: 60_000 });
    },
  },
]);
