import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { TEXTS } from "../src/i18n/texts/en/all";
import { handedDown, openRoom, press, startRound } from "../src/screens/play/round/testSteps";
import type { MatchState } from "../src/sim/types";
import { startGame } from "./harness";
import { find, openCalmly } from "./visiting";

const game = await startGame();

const findNoSeat = (page: Page) => find(page, TEXTS["play.noSeat"]);

test("only who has a seat plays a round; who has left it is paid, with the coins picked up", async () => {
  const pages = await Promise.all(["ana", "ben", "cleo"].map((account) => openCalmly(game, { account })));
  const [ana, ben, cleo] = pages;
  await Promise.all([ana, ben].map((page) => page.goto("/online")));
  const code = await openRoom(ana, 0);
  await ben.getByRole("textbox").fill(code);
  await ben.keyboard.press("Enter");
  await startRound([ana, ben]);
  const matches = await Promise.all([ana, ben].map((page) => handedDown<MatchState>(page, "match")));
  for (const match of matches) {
    await match.evaluate((state) => {
      state.coins = 35;
      // On their own land nobody can hurt them: however slow the machine, the round lasts until one of them leaves.
      state.entities[0].speed = 0;
    });
  }

  const address = ben.url();
  await cleo.goto(address);
  await findNoSeat(cleo);
  await game.sql("update public.rooms set is_public = false");
  await cleo.reload();
  await findNoSeat(cleo);
  expect(await matches[0].evaluate(({ entities }) => entities.length)).toBe(2);

  // The first steps may have brought some more.
  const credit = ben.waitForRequest(/credit_my_progress/);
  await ben.goBack();
  expect((await credit).postDataJSON().p_coins).toBeGreaterThanOrEqual(35);
  await ben.goForward();
  await findNoSeat(ben);
  // The winner's hundred coins, and those picked up.
  await find(ana, /\+1[3-9]\d/);

  await press(ben, "Back to online");
  await find(ben, "Open a room");
  const paid = () =>
    game.sql(
      `select username, (paid -> p.id::text ->> 'coins')::int >= 100 as won
        from private.room_rounds join public.profiles p on paid ? p.id::text where round = 1 order by 1`,
    );
  await expect.poll(paid).toEqual([
    { username: "ana", won: true },
    { username: "ben", won: false },
  ]);

  // Whoever loads a round anew after the host has gone learns why there is no way back.
  await press(ana, "Leave match");
  await find(ana, "Open a room");
  await ben.goto(address);
  await find(ben, TEXTS["room.hostClosed"]);
});
