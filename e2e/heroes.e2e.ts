/*
 * Plays the heroes arena against a real server and moves time along by writing a round's end into
 * the database. One test follows a single player through a fall, the verdict, the reward and the
 * way out. The other puts two players into one round and turns a second device away. Both finish
 * by reading private.heroes_players, where the places are kept.
 */
import { expect, test } from "vitest";
import { fall, press } from "../src/screens/play/round/testSteps";
import { startGame } from "./harness";

const game = await startGame();

test("a hero falls and returns, plays a round to its end, is paid once and goes on into the next", async () => {
  const page = await game.open("/heroes-lobby", "small", { account: "ana" });
  page.setDefaultTimeout(60_000);
  await page.setViewportSize({ width: 320, height: 400 });
  await page.getByText("No record yet").waitFor();
  await press(page, "ENTER ARENA");
  await page.getByText("GAME IN PROGRESS").waitFor();
  await page.getByText("JOINING DAZIDA DE").waitFor({ state: "hidden" });

  const waiting = page.getByText("Back in the fight");
  // The wait starts together with the fall, so a notice that shows only briefly isn't missed.
  await Promise.all([fall(page), waiting.waitFor()]);
  await waiting.waitFor({ state: "hidden" });

  // However slow the machine, the next round waits until the verdict has been read. It would begin ten seconds after
  // the end: from the eighth on, no call that leads into it gets through.
  let release = (): void => {};
  // A promise runs its function at once, so release already holds the real resolver when the route
  // first waits.
  const read = new Promise<void>((resolve) => (release = resolve));
  let reports = 0;
  await page.route("**/heroes_my_match_state", async (route) => {
    const [{ over }] = await game.sql<{ over: boolean }>(
      "select min(ends_at) < now() - interval '8 seconds' as over from private.heroes_rounds",
    );
    if (over) await read;
    await route.continue();
  });
  // Counts the reports of a finished round: true adds 1, false 0. More than one would mean that
  // the page asked for its reward again.
  page.on("request", (request) => (reports += Number(request.url().endsWith("heroes_settle_round"))));
  await game.sql("update private.heroes_rounds set ends_at = now()");

  const card = page.getByRole("dialog");
  await card.getByText("New collective best score").waitFor();
  // The outcome isn't fixed, so the expected texts come from the stored round. If blue won, the
  // card shows +300 XP and the victory reward; after red or a draw it shows +100 XP and no reward.
  const [{ winner, blue }] = await game.sql<{ winner: string; blue: number }>(
    "select * from private.heroes_rounds",
  );
  const won = winner === "blue";
  const text = await card.innerText();
  expect(text).toContain({ blue: "BLUE WINS!", red: "RED WINS", draw: "DRAW" }[winner]);
  expect(text).toContain(won ? "+300 XP" : "+100 XP");
  expect(text.includes("+500 victory reward")).toBe(won);
  expect(text).toMatch(new RegExp(`Best ever: ${blue.toFixed(1)}% by .?ana`));

  release();
  await page.getByText(/TIME REMAINING: .?14:/).waitFor();
  expect(reports).toBe(1);
  const saved = await page.evaluate(() => JSON.parse(localStorage["quillmoor.save.v1"]));
  // The sum passes 1 with any XP at level 1 and also after a rise to level 2 with 0 XP left.
  expect(saved.level + saved.xp).toBeGreaterThan(1);
  expect(saved).toMatchObject((await game.sql("select level, xp, coins from public.profiles"))[0]);

  // The server gives the place up, but its answer never comes.
  await page.route("**/heroes_my_match_state", (route) =>
    route.request().postDataJSON().p_release ? route.fetch() : route.fallback(),
  );
  // Playwright asks the newest route first. Calls that release nothing fall back to the earlier
  // one and go on as before.
  await press(page, "EXIT");
  await page.getByRole("button", { name: "Leave", exact: true }).click();
  await page.getByText(`best ${blue.toFixed(1)}%`).waitFor();
  // Just the paid place in round 1 may remain. A row for round 2 would mean that leaving didn't
  // free it.
  await expect
    .poll(() => game.sql("select no::int, paid from private.heroes_players"))
    .toEqual([{ no: 1, paid: true }]);
});

test("heroes meet, and one who is refused on a second device keeps the round on the first", async () => {
  const enter = async (account: string, app = false) => {
    const page = await game.open("/heroes", "small", { account, app });
    page.setDefaultTimeout(60_000);
    return page;
  };
  const [ben, cleo] = await Promise.all([enter("ben"), enter("cleo")]);
  // Each page has to count both players, which shows that they share a round.
  for (const page of [ben, cleo]) await page.getByText("2 ONLINE").waitFor();
  // Whoever gives up a place now comes into the next round.
  await game.sql("update private.heroes_rounds set ends_at = now() + interval '4 min' where ends_at > now()");
  const rounds = () => game.sql("select no::int, user_id from private.heroes_players order by 1, 2");
  const before = await rounds();

  const second = await enter("ben", true);
  await second.getByText("You're already playing here").waitFor();
  // The string is evaluated in the page, where pressBack is a global.
  await second.evaluate("pressBack()");
  await second.getByRole("button", { name: "Leave", exact: true }).click();
  await second.waitForURL((url) => url.pathname === "/");
  // Waits until the first device has heard from the server once more after the second one left, so
  // a lost place would show in the rows.
  await ben.waitForResponse("**/heroes_my_match_state");
  expect(await rounds()).toEqual(before);
  await cleo.getByText("2 ONLINE").waitFor();
});
