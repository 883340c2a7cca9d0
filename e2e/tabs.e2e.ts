/*
 * Plays a match in one tab and opens its address in a second tab of the same browser context,
 * first for an online room and then for a summer world. The second tab must be told that play goes
 * on elsewhere, and then leaves by the given button. After each exit the first tab's match state
 * and the database row are read, so an exit that ended the match would show.
 */
import { expect, test } from "vitest";
import { TEXTS } from "../src/i18n/texts/en/all";
import { handedDown, openRoom, press, startRound } from "../src/screens/play/round/testSteps";
import type { MatchState } from "../src/sim/types";
import { startGame } from "./harness";
import { find, openCalmly } from "./visiting";

const game = await startGame();

test("a match plays on in its tab while a second one opens the same address, and leaves it again", async () => {
  const page = await openCalmly(game, { account: "ana" });
  const second = await page.context().newPage();
  // The address is read at each call, so the same steps serve the room and later the world.
  const tryToJoin = async (exit: string): Promise<void> => {
    await second.goto(page.url());
    await find(second, TEXTS["play.elsewhere"]);
    await press(second, exit);
  };
  /** On their own land nobody can hurt them. */
  const stand = async () => {
    const match = await handedDown<MatchState>(page, "match");
    await match.evaluate(({ entities }) => {
      entities[0].speed = 0;
    });
    return match;
  };
  // Runs inside the page through evaluate, so it can use nothing but its argument.
  const lives = ({ entities: [{ alive, cells }], over }: MatchState) => alive && cells > 0 && !over;

  await page.goto("/online");
  await openRoom(page, 4);
  await startRound([page]);
  const round = await stand();
  await tryToJoin("Back to online");
  await find(second, "Open a room");
  expect(await round.evaluate(lives)).toBe(true);
  expect(await game.sql("select status from public.rooms")).toEqual([{ status: "playing" }]);

  await page.goto("/io/summer");
  const world = await stand();
  await tryToJoin("Back to menu");
  await find(second, "ONE CHANCE");
  expect(await world.evaluate(lives)).toBe(true);
  // Exactly one life, still without an end: a second row would fail this as surely as an ended
  // one.
  expect(await game.sql("select ended_at from private.lives")).toEqual([{ ended_at: null }]);
});
