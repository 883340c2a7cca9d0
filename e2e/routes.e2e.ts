/*
 * Visits the addresses in one table as four kinds of visitor and checks that each finds the right
 * page or the right gate. `ROUTES` says which text is due to whom, `VISITORS` how that visitor is
 * set up, and the test runs once per kind, walking the whole table on one page. The keys of
 * `Finds` tie the two tables together, so a new kind needs an entry in both.
 */
import type { RegisteredRouter } from "@tanstack/react-router";
import { expect, test } from "vitest";
import type { Visitor } from "../src/core/sheet";
import { RAW_KEY } from "../tools/overflow/rawKeys";
import { startGame } from "./harness";
import {
  BOSS_LOBBY,
  backendCalls,
  IN_MATCH,
  JOINING,
  KID_SIGN_IN,
  LOCK,
  MENU,
  openCalmly,
  ROUND,
  visit,
} from "./visiting";

const game = await startGame();

const SIGN_IN = "New account";
const HUB = "Open a room";

/** A text that each visitor finds at an address. */
type Finds = Record<"guest" | "child" | "kid" | "adult", string>;

const forAll = (text: string): Finds => ({ guest: text, child: text, kid: text, adult: text });
/**
 * The text is for the two kinds with an account; guest and child meet a gate unless told
 * otherwise. `online(HUB)` gives the guest "New account", the child `LOCK`, and kid and adult
 * "Open a room".
 */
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
  "/play": { "/play": forAll(IN_MATCH), [ROUND]: online("Back to online", JOINING, JOINING) },
  "/room/$code": { "/room/QM-1000": online("This room is closed") },
  "/tutorial": { "/tutorial": forAll("Move through the island") },
};

/**
 * Child and kid differ by the account alone: the first plays without one, the second is signed in.
 */
const VISITORS: Record<keyof Finds, Visitor> = {
  guest: {},
  child: { child: true },
  kid: { child: true, account: "HappyPanda1234" },
  adult: { account: "ana" },
};

test.for(Object.keys(VISITORS) as (keyof Finds)[])(
  "every route shows its page or its gate: %s",
  async (who) => {
    const page = await openCalmly(game, VISITORS[who]);
    // Set up before the first visit, as the check at the end speaks for the whole walk.
    const calls = backendCalls(page);
    for (const [address, finds] of Object.values(ROUTES).flatMap((route) => Object.entries(route))) {
      await visit(page, address, finds[who]);
      // The snapshot holds the names that a screen reader is given, so a raw text key is found in
      // a label too. The check is soft: one bad address does not hide those after it.
      expect.soft(await page.locator("body").ariaSnapshot(), address).not.toMatch(RAW_KEY);
    }
    // A child without an account must get through every address without one call to the backend.
    if (who === "child") expect(calls).toEqual([]);
  },
);
