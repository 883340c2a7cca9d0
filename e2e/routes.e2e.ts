import type { RegisteredRouter } from "@tanstack/react-router";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Visitor } from "../src/core/sheet";
import { TEXTS } from "../src/i18n/texts/en/all";
import { skipGiftOpening } from "../src/menus/testPanels";
import { press } from "../src/screens/play/round/testSteps";
import { startGame } from "./harness";

const game = await startGame();

const LOCK = "Online needs a player account";
const SIGN_IN = "New account";
const KID_SIGN_IN = "Your player name";
const MENU = "ONE CHANCE";
const HUB = "Open a room";
const BOSS_LOBBY = "CREATE ROOM";
const JOINING = TEXTS["play.joining"];
const IN_MATCH = "Dash";

const NO_ID = "00000000-0000-4000-8000-000000000000";
const ROUND = `/play?room=QM-1000&roomId=${NO_ID}&matchId=${NO_ID}`;

/** A text that each visitor finds at an address. */
type Finds = Record<"guest" | "child" | "kid" | "adult", string>;

const forAll = (text: string): Finds => ({ guest: text, child: text, kid: text, adult: text });
const online = (text: string, guest = SIGN_IN, child = LOCK): Finds => ({ ...forAll(text), guest, child });

/** The compiler asks for a line for every route. Each has its addresses. */
const ROUTES: Record<keyof RegisteredRouter["routesByPath"], Record<string, Finds>> = {
  "/": { "/": forAll(MENU), "/nowhere": forAll("Page not found") },
  "/admin": { "/admin": { guest: SIGN_IN, child: LOCK, kid: LOCK, adult: "Staff only" } },
  "/aon-campaign": { "/aon-campaign": online("Conquered 0 of", SIGN_IN, KID_SIGN_IN) },
  "/auth": { "/auth": online(MENU, SIGN_IN, KID_SIGN_IN) },
  "/boss-rush": { "/boss-rush": online(BOSS_LOBBY, SIGN_IN, KID_SIGN_IN) },
  "/boss-rush/$runId": { "/boss-rush/gone": online(BOSS_LOBBY, SIGN_IN, KID_SIGN_IN) },
  "/box-hunt": { "/box-hunt": online(HUB) },
  "/box-hunt/": { "/box-hunt/": online(HUB) },
  "/box-hunt/play": { "/box-hunt/play": online(HUB) },
  "/campaign": { "/campaign": forAll("Summer Paradise") },
  "/heroes": { "/heroes": online("TIME REMAINING") },
  "/heroes-lobby": { "/heroes-lobby": online("ENTER ARENA", "DAZIDA DE") },
  "/io": { "/io": online("Vad ez Adevudi", "Vad ez Adevudi") },
  "/io/$world": { "/io/summer": online("1 ONLINE") },
  "/io/classic": { "/io/classic": online("PLAY NOW", "PLAY NOW") },
  "/online": { "/online": online(HUB) },
  "/play": { "/play": forAll(IN_MATCH), [ROUND]: online("Leave match", JOINING, JOINING) },
  "/room/$code": { "/room/QM-1000": online("This room is closed") },
  "/tutorial": { "/tutorial": forAll("Move through the island") },
};

const VISITORS: Record<keyof Finds, Visitor> = {
  guest: {},
  child: { child: true },
  kid: { child: true, account: "HappyPanda1234" },
  adult: { account: "ana" },
};

const FAMILIES = new Set(Object.keys(TEXTS).map((key) => key.split(".")[0]));
const RAW_KEY = new RegExp(`(?<![\\w./@])(${[...FAMILIES].join("|")})\\.[a-zA-Z]\\w+|\\{\\w+\\}`);

/** A device on which little moves. */
async function open(visitor: Visitor): Promise<Page> {
  const page = await game.open("/favicon.ico", "small", visitor);
  page.setDefaultTimeout(45_000);
  await page.setViewportSize({ width: 320, height: 400 });
  await page.emulateMedia({ reducedMotion: "reduce" });
  await skipGiftOpening(page);
  return page;
}

const find = (page: Page, text: string) =>
  page
    .getByText(text)
    .filter({ visible: true })
    .first()
    .waitFor()
    .catch(async (error) => {
      throw new Error(`No "${text}" at ${page.url()}: ${await page.locator("body").innerText()}`, {
        cause: error,
      });
    });

async function visit(page: Page, address: string, text: string): Promise<void> {
  await page.goto(address);
  await find(page, text);
}

/** All that the page asks of the backend from now on, but for signing out and for the shop's prices. */
function backendCalls(page: Page): string[] {
  const calls: string[] = [];
  page.on(
    "request",
    (request) =>
      /\/(rest|functions)\/v1\/(?!rpc\/get_shop_sales)/.test(request.url()) && calls.push(request.url()),
  );
  page.on("websocket", (socket) =>
    socket.on("framesent", ({ payload }) => String(payload).includes("phx_join") && calls.push(`${payload}`)),
  );
  return calls;
}

test.for(Object.keys(VISITORS) as (keyof Finds)[])(
  "every route shows its page or its gate: %s",
  { timeout: 300_000 },
  async (who) => {
    const page = await open(VISITORS[who]);
    const calls = backendCalls(page);
    for (const [address, finds] of Object.values(ROUTES).flatMap((route) => Object.entries(route))) {
      await visit(page, address, finds[who]);
      expect.soft(await page.locator("body").ariaSnapshot(), address).not.toMatch(RAW_KEY);
    }
    if (who === "child") expect(calls).toEqual([]);
  },
);

test("a child gets past the lock neither by another spelling nor on the way out", async () => {
  const page = await open(VISITORS.child);
  const calls = backendCalls(page);
  for (const address of ["/IO/Classic", "/Heroes-Lobby/", "/%69o", "/ADMIN"])
    await visit(page, address, LOCK);

  // The locked page is still the router's while the next one is on its way.
  await visit(page, "/io/classic", LOCK);
  const seen = await watchFor(page, "PLAY NOW");
  await press(page, "Back to menu");
  await find(page, MENU);
  expect(seen).toEqual([]);
  expect(calls).toEqual([]);
}, 120_000);

test("a child plays no mode on a grown-up's account that is slow to sign out", async () => {
  const page = await open({ child: true, account: "ana" });
  const calls = backendCalls(page);
  await page.route("**/auth/v1/logout*", () => {});
  for (const address of ["/boss-rush", `/boss-rush/${NO_ID}`, "/aon-campaign"]) {
    await visit(page, address, KID_SIGN_IN);
  }
  const profile = page.waitForResponse(/\/profiles/);
  await Promise.all([visit(page, ROUND, JOINING), profile]);
  await find(page, JOINING);
  expect(calls.filter((call) => /boss|aon|room|quillmoor/.test(call))).toEqual([]);
}, 120_000);

/** Collects the addresses at which a text stands in the page, in an attribute or on a canvas, however briefly. */
async function watchFor(page: Page, text: string): Promise<string[]> {
  const seen: string[] = [];
  page.on("console", (message) => message.text() === "seen" && seen.push(page.url()));
  function watch(text: string): void {
    const check = (shown: string) => shown.includes(text) && console.info("seen");
    const all = { subtree: true, childList: true, characterData: true, attributes: true };
    new MutationObserver(() => check(document.documentElement.outerHTML)).observe(document, all);
    for (const { prototype } of [CanvasRenderingContext2D, OffscreenCanvasRenderingContext2D]) {
      const { fillText } = prototype;
      prototype.fillText = function (...args) {
        check(String(args[0]));
        fillText.apply(this, args);
      };
    }
  }
  await page.addInitScript(watch, text);
  await page.evaluate(watch, text);
  return seen;
}
