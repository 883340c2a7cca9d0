/*
 * Takes two flows, a room with two players and the claims and a purchase in the menu, through
 * playWithLosses, which plays a flow undisturbed first and compares later runs with that. Results
 * are compared as JSON text, so `play` returns only figures that don't depend on account names or
 * chance. It sets `run.step` before a new part, because the step belongs to the name under which a
 * call is lost. One more test cuts a single page off from its rpc calls by hand. They share one
 * server and its list of errors, which must be empty again before the next test looks at it.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { pressText } from "../src/i18n/testTexts";
import { TEXTS } from "../src/i18n/texts/en/all";
import { openPanel } from "../src/menus/testPanels";
import { fall, handedDown, openRoom, startRound } from "../src/screens/play/round/testSteps";
import type { Play } from "../src/screens/play/state";
import { startGame } from "./harness";
import { closeForMenu, type Flow, playWithLosses } from "./losing";
import { find, openCalmly } from "./visiting";

const game = await startGame();

/** A room from its opening to its second round. */
const room: Flow = {
  dear: /start|results|settle/,
  last: /guest, round:.*settle/,
  // Polled after the guest's tab was closed. The guest counts as paid once its profile id is a key
  // in `paid` of some round.
  async isPaid(run) {
    const [{ paid }] = await game.sql(
      `select exists (select from private.room_rounds where paid ? p.id::text) as paid
        from public.profiles p where username = $1`,
      [run.nameOf("guest")],
    );
    return paid === true;
  },
  async play(run) {
    run.step = "hub";
    // Promise.all keeps the order of the names, so the host comes first whichever page opens
    // sooner.
    const [host, guest] = await Promise.all(["host", "guest"].map((player) => run.open(player, "/online")));
    const players = [host, guest];
    const each = <T>(work: (page: Page) => Promise<T>) => Promise.all(players.map(work));
    await each((page) => find(page, "Open a room"));

    run.step = "lobby";
    const code = await openRoom(host, 0);
    await guest.getByRole("textbox").fill(code);
    await guest.keyboard.press("Enter");
    await startRound(players);

    run.step = "round";
    const play = await handedDown<Play>(host, "play");
    // The host may wait alone for a while, and the guest's circles may lead through its land. Outside it isn't safe.
    await play.evaluate(({ match: { entities } }) => {
      // Without speed the host stays where it is, and its protection doesn't run out while the
      // guest plays.
      Object.assign(entities[0], { protect: Infinity, speed: 0 });
    });
    await handedDown(guest, "play");
    await fall(guest);
    await each((page) => find(page, "VOTE FOR THE NEXT MAP"));
    /** The round after which each of them votes. */
    const votes = players.map((page) => new URL(page.url()).searchParams.get("round"));

    run.step = "card";
    await each((page) => page.waitForURL(/round=2/, { timeout: 90_000 }));
    await each((page) => page.getByText("JOINING THE MATCH").waitFor({ state: "hidden" }));
    // Sorted by username, the guest's row comes before the host's in each run. `coins` is null for
    // a player without a payment in round 1, and then `won` is null too, which differs from the
    // true of a paid one.
    const ends = await game.sql(
      `select (select count(*)::int from public.rooms where host_id = p.id) as rooms,
          (select paid -> p.id::text -> 'coins' from private.room_rounds where p.id = any (players) and round = 1) as coins
        from public.profiles p where username = any ($1) order by username`,
      [["host", "guest"].map(run.nameOf)],
    );
    // Whoever knocks somebody out gets a little more.
    return { votes, ends: ends.map(({ rooms, coins }) => ({ rooms, won: coins && Number(coins) >= 100 })) };
  },
};

/** Presses what must bring a text. Where the page says that it failed, players press again. */
async function insist(
  page: Page,
  press: () => Promise<void>,
  text: string,
  failure: keyof typeof TEXTS,
): Promise<void> {
  // Waits for whichever text comes first, the failure or the success, because isVisible looks only
  // once and doesn't wait. There is one repeat at most: if the second press brings nothing either,
  // the last wait runs out and the run fails.
  await press();
  const trouble = page.getByText(TEXTS[failure]);
  const brought = page.getByText(text).first();
  await trouble.or(brought).first().waitFor();
  if (await trouble.isVisible()) await press();
  await brought.waitFor();
}

/** What the menu gives: a mission's reward, the daily gift, the tiers of the pass, and a hat for coins. */
const menu: Flow = {
  dear: /claim|buy/,
  async play(run) {
    run.step = "menu";
    const page = await run.open("nora", "/");
    const account = run.nameOf("nora");
    await find(page, account);
    await game.sql("update public.profiles set coins = 5000 where username = $1", [account]);
    await game.sql(
      `update private.player_state set levels_won = 5, points = 250
        where user_id = (select id from public.profiles where username = $1)`,
      [account],
    );
    // The page was opened before the figures were written to the tables, so it has to start again
    // with them.
    await page.reload();

    run.step = "missions";
    await openPanel(page, "missions");
    await insist(page, () => pressText(page, "dm.claim"), "+100 coins!", "dm.claimFailed");
    await page.keyboard.press("Escape");
    run.step = "gift";
    await openPanel(page, "gift");
    await insist(page, () => pressText(page, "gift.claim"), "Collected!", "gift.claimFailed");
    await page.keyboard.press("Escape");
    run.step = "pass";
    await openPanel(page, "pass");
    await insist(page, () => pressText(page, "pass.claimAll"), "+320 coins", "pass.claimFailed");
    await page.keyboard.press("Escape");
    run.step = "shop";
    await page.getByRole("button", { name: "Shop", exact: true }).click();
    await page.getByRole("tab", { name: "hats" }).click();
    // Holds both presses, so that a repeat after a failure goes through the hat and the
    // confirmation again.
    const buyHat = async (): Promise<void> => {
      await page.getByRole("button", { name: /^Beanie/ }).click();
      await pressText(page, "shop.buy.confirm");
    };
    await insist(page, buyHat, "Hat unlocked for good.", "shop.purchaseFailed");

    // The coins left and the hats owned are the flow's result: a reward paid twice or a hat
    // charged twice gives another sum than the undisturbed run.
    const [row] = await game.sql("select coins::int, owned_hats from public.profiles where username = $1", [
      account,
    ]);
    // The page has to show the sum that the server holds, written with separators: 4321 is looked
    // for as "Coins: 4,321".
    await page
      .getByRole("dialog")
      .getByLabel(`Coins: ${Number(row.coins).toLocaleString("en")}`)
      .first()
      .waitFor();
    return row;
  },
};

test("a match without a line counts for the season pass and the board, though its tab was closed", async () => {
  const page = await openCalmly(game, { account: "olga" });
  // The route belongs to this page alone. The tab that closeForMenu opens on the same device
  // reaches the server, so it can deliver the match.
  await page.route(/\/rest\/v1\/rpc/, (route) => route.abort("connectionreset"));
  await page.goto("/play?stage=0");
  await handedDown<Play>(page, "play");
  await fall(page);
  await find(page, "ELIMINATED");
  await closeForMenu(page);
  const counted = () =>
    game.sql(
      `select pass_matches as matches, best_map as map from private.player_state
        where user_id = (select id from public.profiles where username = 'olga')`,
    );
  await expect.poll(counted, { timeout: 30_000 }).toEqual([{ matches: 1, map: 1 }]);
  // The browser reports each lost call.
  game.errors.length = 0;
});

// Unless LOST_CALLS is set, this makes five runs: one undisturbed, three that lose the dear calls
// as request, reply or silence, and one that closes the guest's tab with its settle call.
test("a room whose calls get lost plays on, pays and shows what it would have", async () => {
  expect(await playWithLosses(game, room)).toEqual([]);
});

// The menu flow has no `last`, so no run closes the tab: one undisturbed and three with losses
// remain.
test("whoever collects and buys while calls get lost gets all of it, once, and is told", async () => {
  expect(await playWithLosses(game, menu)).toEqual([]);
});
