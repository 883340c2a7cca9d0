/*
 * Brings real pages into the states of a round that are worth a picture: the player down in each
 * kind of round, the card with the vote, and a match that doesn't exist. `fallen` and `result`
 * each return a shot whose steps open a room, start the round and then force the state, instead of
 * waiting for play to lead there.
 */
import type { Page } from "playwright-core";
import { type SheetShot, shots } from "../../../core/sheet";
import { textOf } from "../../../i18n/testTexts";
import type { MatchState } from "../../../sim/types";
import { fall, handedDown, openRoom, startRound } from "./testSteps";

/** The host of a real room falls among computer players. */
function fallen(
  name: string,
  modeButtons: string[],
  more: Partial<SheetShot> = {},
  language = "en",
): SheetShot {
  async function steps(page: Page): Promise<void> {
    await openRoom(page, 6, ...modeButtons);
    await startRound([page]);
    // The language changes only after the room is open, since `modeButtons` are English labels.
    // The page reads it on the reload, which also leads back into the running round.
    await page.evaluate((id) => localStorage.setItem("quillmoor.lang", id), language);
    await page.reload();
    await page.locator("button[data-side]").waitFor();
    await fall(page);
    await page.waitForTimeout(1000);
  }
  return { name, path: "/online", account: "mia", size: ["small", "landscape", "desktop"], steps, ...more };
}

/** The host outlives the computer players, and votes. */
function result(name: string, modeButtons: string[], nextRound: "waits" | "counts"): SheetShot {
  async function steps(page: Page): Promise<void> {
    // A handler that neither answers nor continues leaves the request pending, so the next round
    // is not called and the card keeps waiting. It has to be in place before the round ends.
    if (nextRound === "waits") await page.route(/start_next_round/, () => {});
    await openRoom(page, 6, ...modeButtons);
    await startRound([page]);
    const match = await handedDown<MatchState>(page, "match");
    // The handle points to the live match in the page, so these changes act on the game itself.
    // With all rivals down, the player is the last one left.
    await match.evaluate(({ entities: [player, ...rivals] }) => {
      player.protect = 100;
      for (const rival of rivals) rival.alive = false;
    });
    // The next round is called, but its start lies far ahead, so that the card stays.
    await page.route(/\/rooms\?/, async (route) => {
      const response = await route.fetch();
      // The lookbehind keeps the key and the quote, and `\d+` stops at the first character that is
      // no digit, so just the year is replaced.
      const body = (await response.text()).replace(/(?<="match_started_at":")\d+/, "2100");
      await route.fulfill({ response, body });
    });
    await page.getByRole("button", { name: "votes" }).nth(1).click();
    await page.getByText(await textOf(page, "round.saving")).waitFor({ state: "hidden" });
    if (nextRound === "counts") await page.getByText("NEXT ROUND").waitFor();
  }
  return { name, path: "/online", account: "mia", size: "small", steps };
}

export default shots([
  fallen("spectator", []),
  fallen("spectator-teams-mirrored", ["3 teams"], { size: ["small", "landscape"] }, "he"),
  fallen("respawn", ["BOX RUSH"]),
  fallen("respawn-teams", ["BOX RUSH", "2 teams"], { size: "phone" }),
  result("vote", [], "waits"),
  result("vote-teams-closed", ["3 teams"], "counts"),
  {
    name: "gone",
    path: `/play?room=QM-1000&roomId=${crypto.randomUUID()}&matchId=${crypto.randomUUID()}`,
    account: "mia",
    size: "small",
    // The random ids in the path belong to no match, so the page ends up offering the way back.
    steps: (page) => page.getByText("Back to online").waitFor(),
  },
]);
