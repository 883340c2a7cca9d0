/*
 * Runs the shared worlds against a real backend, with the pages' own socket frames as witness of
 * which channels they hold. One test brings two players together, lets one go and follows the
 * other's life to its payment in the database. The other walks through the menus and expects their
 * channels to be gone at the end.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { fall, press } from "../src/screens/play/round/testSteps";
import { startGame } from "./harness";

const game = await startGame();

/** Also gives the worlds' channels that the page holds, as they come and go. */
async function open(path: string, account?: string): Promise<{ page: Page; channels: Set<string> }> {
  // A first stop, so that the socket listener is in place before the page under test loads and
  // sends its first join.
  const page = await game.open("/auth", "small", { account });
  page.setDefaultTimeout(60_000);
  const channels = new Set<string>();
  page.on("websocket", (socket) =>
    socket.on("framesent", ({ payload }) => {
      // A frame with "realtime:quillmoor-io-summer-2","phx_join" gives that name and "join". Any
      // other frame gives an empty list, so both stay undefined and the set is left alone.
      const [, name, event] =
        /"realtime:([\w-]*(?:quillmoor|winners)[\w-]*)","phx_(\w+)"/.exec(String(payload)) ?? [];
      if (event === "join") channels.add(name);
      if (event === "leave") channels.delete(name);
    }),
  );
  await page.goto(path);
  return { page, channels };
}

const board = (page: Page) => page.getByRole("main").getByRole("list").first();

test("two players meet in a classic world, which goes on without the first; a life is paid once", async () => {
  const [{ page: ana }, { page: ben, channels }] = await Promise.all([
    open("/io/classic", "ana"),
    open("/io/classic", "ben"),
  ]);
  const paid: { xp: number }[] = [];
  ben.on("response", async (response) => {
    if (response.url().includes("io_settle_session")) paid.push(await response.json());
  });
  // Has to be seen before Ana enters, or the change from nobody to one would prove nothing.
  await ben.getByText("Nobody playing now").waitFor();
  await press(ana, "PLAY NOW");
  await ben.getByText("1 playing now").waitFor();
  await press(ben, "ENTER");

  await board(ben).getByText("ana", { exact: true }).waitFor();
  await board(ana).getByText("ben", { exact: true }).waitFor();
  await ana.getByText("2 ONLINE").waitFor();
  // Once in the world, Ben's page holds this one channel and no longer those it may have counted
  // players with.
  expect([...channels]).toEqual(["quillmoor-io-summer-2"]);

  await ana.close();
  await ben.getByText("1 ONLINE").waitFor();
  await board(ben).getByText("ana", { exact: true }).waitFor({ state: "detached" });
  await fall(ben);
  const newLife = ben.getByRole("button", { name: "NEW LIFE" });
  // A trial click waits until the button could be clicked but does not press it, so Ben stays down
  // for the next check.
  await newLife.click({ trial: true });
  // Ben is down: whatever moves on the board, its page drives.
  const before = await board(ben).innerText();
  await expect.poll(() => board(ben).innerText()).not.toBe(before);

  await ben.getByText("Exit IO").click();
  await ben.getByText("Nobody playing now").waitFor();
  expect(paid).toHaveLength(1);
  expect(paid[0].xp).toBeGreaterThan(0);
  const [state] = await game.sql(
    "select s.xp::int from private.player_state s join profiles p on p.id = s.user_id where username = 'ben'",
  );
  // The total equals the one payment, which holds as long as Ben started with no XP; a second
  // payment would raise it above paid[0].
  expect(state).toEqual({ xp: paid[0].xp });
});

test("the menus leave no channel behind, and a locked world is never joined", async () => {
  const { page, channels } = await open("/io/pirate?mode=aoncamp", "cleo");
  await page.getByText("Conquered 0 of 24").waitFor();
  // The query selects no columns, yet each life would still come back as an empty row, so an empty
  // list means there is none.
  expect(
    await game.sql("select from private.lives join profiles p on p.id = user_id where username = 'cleo'"),
  ).toEqual([]);
  // The campaign's 24 worlds, that of VAD EZ ADEVUDI, and the news of winners.
  await expect.poll(() => channels.size).toBe(26);

  await page.getByRole("button", { name: "IO", exact: true }).click();
  await press(page, "CLASSIC IO");
  await page.getByText("Goal 85%").waitFor();
  await page.getByRole("button", { name: "IO", exact: true }).click();
  await press(page, "VAD EZ ADEVUDI");
  await press(page, "Back to menu");
  await page.waitForURL((url) => url.pathname === "/");
  // The main menu counts players too.
  await page.evaluate(() => {
    // Moves on within the running app. A full page load would drop the socket without leave
    // frames, and the set would never empty.
    history.pushState(null, "", "/tutorial");
  });
  await expect.poll(() => [...channels]).toEqual([]);
});
