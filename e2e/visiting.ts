/** Goes from address to address, and knows each page by a text. */
import type { Page } from "playwright-core";
import type { Visitor } from "../src/core/sheet";
import { TEXTS } from "../src/i18n/texts/en/all";
import { skipGiftOpening } from "../src/menus/testPanels";
import type { Game } from "./harness";

export const LOCK = "Online needs a player account";
export const KID_SIGN_IN = "Your player name";
export const MENU = "ONE CHANCE";
export const BOSS_LOBBY = "CREATE ROOM";
export const JOINING = TEXTS["play.joining"];
export const IN_MATCH = "Dash";

export const NO_ID = "00000000-0000-4000-8000-000000000000";
export const ROUND = `/play?room=QM-1000&roomId=${NO_ID}&matchId=${NO_ID}`;

/** A device on which little moves. */
export async function openCalmly(game: Game, visitor: Visitor): Promise<Page> {
  const page = await game.open("/favicon.ico", "small", visitor);
  page.setDefaultTimeout(45_000);
  await page.setViewportSize({ width: 320, height: 400 });
  await page.emulateMedia({ reducedMotion: "reduce" });
  await skipGiftOpening(page);
  return page;
}

export const find = (page: Page, text: string | RegExp, within = "body") =>
  page
    .locator(within)
    .getByText(text)
    .filter({ visible: true })
    .first()
    .waitFor()
    .catch(async (error) => {
      throw new Error(`No "${text}" at ${page.url()}: ${await page.locator("body").innerText()}`, {
        cause: error,
      });
    });

export async function visit(page: Page, address: string, text: string): Promise<void> {
  await page.goto(address);
  await find(page, text);
}

/** All that the page asks of the backend from now on, but for signing out and for the shop's prices. */
export function backendCalls(page: Page): string[] {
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
