/*
 * Plays as a child, with and without an account, and checks what stays out of reach: strangers'
 * names, locked modes, links out of the game and invites. Each test collects what must not happen,
 * such as a name shown, a call sent or an address opened, while it walks through the screens. An
 * empty collection counts only because the walk also waits for signs that the screens and answers
 * really arrived.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Visitor } from "../src/core/sheet";
import { hashedDisplayName } from "../src/data/names/names";
import { openPanel, passGate } from "../src/menus/testPanels";
import { fall, openRoom, press, startRound } from "../src/screens/play/round/testSteps";
import { startGame } from "./harness";
import {
  BOSS_LOBBY,
  backendCalls,
  find,
  IN_MATCH,
  JOINING,
  KID_SIGN_IN,
  LOCK,
  MENU,
  NO_ID,
  openCalmly,
  ROUND,
  visit,
} from "./visiting";

const game = await startGame();

const CHILD: Visitor = { child: true };
const KID: Visitor = { child: true, account: "HappyPanda1234" };

/** Collects the addresses at which a text stands in the page, in an attribute or on a canvas, however briefly. */
async function watchFor(page: Page, text: string): Promise<Set<string>> {
  const seen = new Set<string>();
  // The watcher runs in the page and can't reach this set, so it reports through the console. It
  // must use info, as the harness fails a test on console errors.
  page.on("console", (message) => message.text() === `seen ${text}` && seen.add(page.url()));
  // Playwright sends this function to the page as source text. It can use nothing from the scope
  // around it, so the text comes in again as an argument.
  function watch(text: string): void {
    const check = (shown: string) =>
      shown.toLowerCase().includes(text.toLowerCase()) && console.info(`seen ${text}`);
    const all = { subtree: true, childList: true, characterData: true, attributes: true };
    // Observes the document itself, because an init script can run before there is a root element.
    new MutationObserver(() => check(document.documentElement.outerHTML)).observe(document, all);
    // Text drawn on a canvas never enters the markup, so the drawing call itself is wrapped. The
    // original still runs, and the picture stays the same.
    for (const { prototype } of [CanvasRenderingContext2D, OffscreenCanvasRenderingContext2D]) {
      const { fillText } = prototype;
      prototype.fillText = function (...args) {
        check(String(args[0]));
        fillText.apply(this, args);
      };
    }
  }
  // The init script covers pages loaded from now on, the call after it the page that is already
  // open.
  await page.addInitScript(watch, text);
  await page.evaluate(watch, text);
  return seen;
}

/** Puts the player on both boards, among the winners of a world and into the record of DAZIDA DE. */
async function makeFamous(id: string, name: string): Promise<void> {
  // The update that follows changes nothing without a row, so one is made first unless the player
  // has it already.
  await game.sql("insert into private.player_state (user_id) values ($1) on conflict do nothing", [id]);
  await game.sql("update private.player_state set best_map = 3, best_at = now() where user_id = $1", [id]);
  await game.sql("insert into classic_io_winners values ('summer', $1)", [id]);
  await game.sql("insert into aon_campaign_winners values ('summer', $1)", [id]);
  await game.sql("update heroes_best set percent = 70, achieved_at = now(), participants = $1::text::jsonb", [
    JSON.stringify([{ id, name }]),
  ]);
}

test("a stranger's name reaches a child on no board, in no lobby and in no match", async () => {
  const name = "zorblax";
  const [stranger, kid] = await Promise.all([openCalmly(game, { account: name }), openCalmly(game, KID)]);
  await visit(stranger, "/online", name);
  const [{ id }] = await game.sql<{ id: string }>("select id from profiles where username = $1", [name]);
  await makeFamous(id, name);
  const leaks = await watchFor(kid, name);

  /** A screen proves nothing until it shows the stranger, by one name or the other. */
  const meet = (key = `u:${id}`, within?: string) =>
    find(kid, new RegExp(`${hashedDisplayName(key)}|${name}`.replaceAll(" ", "\\s")), within);

  for (const panel of ["top", "onechance"] as const) {
    await kid.goto("/");
    await openPanel(kid, panel);
    await meet();
  }
  // The campaign and classic pages are expected to derive the replacement name from a key of the
  // world, the lobby from the player's id. Searching for the wrong key would wait in vain.
  const winners = {
    "/heroes-lobby": `u:${id}`,
    "/io/classic": "cio:summer",
    "/aon-campaign": "aoncamp:summer",
  };
  for (const [address, key] of Object.entries(winners)) {
    await kid.goto(address);
    await meet(key);
  }

  for (const world of ["/io/summer", "/heroes"]) {
    await Promise.all([stranger.goto(world), kid.goto(world)]);
    await meet();
  }
  // Ending the round brings up a dialog, which is searched on its own because the name could also
  // stand in the page behind it.
  await game.sql("update private.heroes_rounds set ends_at = now()");
  await meet(`u:${id}`, "[role=dialog]");

  await Promise.all([kid.goto("/boss-rush"), stranger.goto("/boss-rush")]);
  await press(stranger, BOSS_LOBBY);
  // The stranger has to be in a run before the child presses QUICK, or there would be nobody to
  // meet.
  await stranger.waitForURL("/boss-rush/*");
  await press(kid, "QUICK");
  await meet();

  await Promise.all([kid.goto("/online"), stranger.goto("/online")]);
  // The address is worked out before the child leaves, so the room exists by the time it is
  // opened.
  await kid.goto(`/room/QM-${await openRoom(stranger, 0)}`);
  await meet();
  await startRound([stranger, kid]);
  await find(kid, IN_MATCH);
  await meet();
  await fall(stranger);
  await meet(`u:${id}`, "[role=dialog]");

  expect([...leaks]).toEqual([]);
});

test("a child gets past the lock neither by another spelling nor on the way out", async () => {
  const page = await openCalmly(game, CHILD);
  const calls = backendCalls(page);
  // Different case, a closing slash and an encoded letter: %69 is "i", so the third address is /io
  // again.
  for (const address of ["/IO/Classic", "/Heroes-Lobby/", "/%69o", "/ADMIN"])
    await visit(page, address, LOCK);

  // The locked page is still the router's while the next one is on its way.
  await visit(page, "/io/classic", LOCK);
  // Starts once the lock is up, so whatever it sees comes from the way back to the menu.
  const seen = await watchFor(page, "Goal 85%");
  await press(page, "Back to menu");
  await find(page, MENU);
  expect([...seen]).toEqual([]);
  expect(calls).toEqual([]);
});

test("a child plays no mode on a grown-up's account that is slow to sign out", async () => {
  const page = await openCalmly(game, { child: true, account: "ana" });
  const calls = backendCalls(page);
  // The handler neither answers nor passes the request on, so the sign-out stays pending for the
  // rest of the test.
  await page.route("**/auth/v1/logout*", () => {});
  for (const address of ["/boss-rush", `/boss-rush/${NO_ID}`, "/aon-campaign"]) {
    await visit(page, address, KID_SIGN_IN);
  }
  // The wait has to begin before the visit, or a quick answer would be missed.
  const profile = page.waitForResponse(/\/profiles/);
  await Promise.all([visit(page, ROUND, JOINING), profile]);
  // One more way to the server and back: a round that began with the profile has asked by then.
  await page.evaluate(() => fetch("/").then(({ ok }) => ok));
  // Other calls, such as the one for the profile, are allowed. Only those that belong to a mode
  // count.
  expect(calls.filter((call) => /boss|aon|room|quillmoor/.test(call))).toEqual([]);
});

/** What leads out of the game, and the button that has to be pressed before it. */
const WAYS_OUT = [
  ["About", "Home page"],
  ["About", "Privacy policy"],
];

test.for([
  { who: "a child without an account", visitor: CHILD, ways: WAYS_OUT, invited: KID_SIGN_IN },
  { who: "a kid account", visitor: KID, ways: [...WAYS_OUT, ["Profile", "on our website"]], invited: MENU },
])("links and invites wait for a grown-up: $who", async ({ visitor, ways, invited }) => {
  const page = await openCalmly(game, visitor);
  const calls = backendCalls(page);
  const opened: string[] = [];
  // Takes the place of window.open, also after later page loads, so a link leaves its address here
  // and opens no tab.
  await page.exposeFunction("open", (url: string) => opened.push(url));
  const gate = page.getByRole("dialog", { name: "Ask a grown-up" });

  await visit(page, "/auth?ref=K7PQ2MXA", invited);
  await visit(page, "/?ref=K7PQ2MXA", MENU);
  await press(page, "Share");
  await gate.getByRole("button", { name: "Cancel" }).click();
  await gate.waitFor({ state: "detached" });
  expect(await page.getByRole("dialog").count()).toBe(0);

  for (const [dialog, link] of ways) {
    await page.getByRole("button", { name: dialog }).last().click();
    await press(page, link);
    // Cancelling must open nothing and must not count as a pass: the second press has to bring the
    // gate up again.
    await gate.getByRole("button", { name: "Cancel" }).click();
    await press(page, link);
    await gate.waitFor();
    expect(opened).toEqual([]);
    await passGate(page);
    // Taking the entries out leaves the list empty for the next way out, so each is counted by
    // itself.
    await expect.poll(() => opened.splice(0)).toHaveLength(1);
    await press(page, "Close");
  }
  expect(calls.filter((call) => /invite|referral/.test(call))).toEqual([]);
});
