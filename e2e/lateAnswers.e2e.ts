/*
 * Holds back the server's answer to a join until the player is in the menu, then checks that it
 * neither pulls them back nor leaves their place taken. The same steps run for each way into a
 * room or a boss run.
 */
import { afterEach, expect, test } from "vitest";
import { press } from "../src/screens/play/round/testSteps";
import { startGame } from "./harness";
import { find, MENU, openCalmly } from "./visiting";

const game = await startGame();

// The count covers the whole table, so the room in which one case ends would spoil the next.
afterEach(() => game.sql("delete from public.rooms"));

test.each([
  { hub: "/online", way: "Quick match", call: "rpc/quick_match", places: "public.rooms", place: "/room/" },
  { hub: "/online", way: "Open a room", call: "rooms", places: "public.rooms", place: "/room/" },
  {
    hub: "/boss-rush",
    way: "QUICK JOIN",
    call: "rpc/boss_rush_quick_join",
    places: "private.boss_runs",
    place: "/boss-rush/",
  },
])("whoever leaves $hub after $way stays away, and may come back", async (row) => {
  const page = await openCalmly(game, { account: "ana" });
  const count = async () => (await game.sql(`select from ${row.places}`)).length;
  /** Presses, and goes to the menu before the answer comes. */
  async function pressAndLeave(): Promise<() => void> {
    let answer = (): void => {};
    const due = new Promise<void>((resolve) => {
      answer = resolve;
    });
    await page.route(
      (url) => url.pathname === `/rest/v1/${row.call}`,
      async (route) => {
        // The server acts at once and the place exists. Just the news of it waits.
        const response = await route.fetch();
        await due;
        await route.fulfill({ response }).catch(() => {}); // the page may have asked again
      },
      { times: 1 },
    );
    await press(page, row.way);
    await expect.poll(count).toBe(1);
    await press(page, "Menu");
    await find(page, MENU);
    return answer;
  }

  await page.goto(row.hub);
  const answer = await pressAndLeave();
  answer();
  await expect.poll(count).toBe(0);
  expect(new URL(page.url()).pathname).toBe("/");

  await page.goBack();
  // While that answer is still on its way, a second press leads on.
  await pressAndLeave();
  await page.goBack();
  // The second answer is never released. The route held a single call, so this press gets its
  // answer directly.
  await press(page, row.way);
  await page.waitForURL(`**${row.place}*`);
});
