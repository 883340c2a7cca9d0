/*
 * Brings several players, each on a device of their own, into lobbies on one server and checks on
 * one screen what was done on another. A step usually waits for a seat to appear or go before the
 * next begins, since changes reach the other players with a delay.
 */
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { startGame } from "./harness";
import { find, IN_MATCH, JOINING } from "./visiting";

const game = await startGame();

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });
/**
 * Takes a page or a part of it, so the same search can be narrowed to one team.
 */
const seat = (within: Page | Locator, name: string) => within.getByRole("listitem").filter({ hasText: name });
const codeOf = (page: Page): Promise<string> => page.getByText(/^QM-\d{4}$/).innerText();

async function enterPin(page: Page, pin: string): Promise<void> {
  await page.getByLabel("PIN — 4 digits").fill(pin);
  await page.keyboard.press("Enter");
}

async function openRoom(account: string): Promise<Page> {
  const page = await game.open("/online", "small", { account });
  await page.getByText("Open a room").click();
  // Once the own seat shows, the room exists and others can be sent to it.
  await seat(page, account).waitFor();
  return page;
}

test("the host sees what a guest does, and only the own room's end ends a lobby", async () => {
  const host = await openRoom("hanna");
  const guest = await game.open("/online", "small", { account: "gustav" });
  // The backend starts empty, so the host's room is the only one a quick match can find.
  await guest.getByText("Quick match").click();
  await seat(host, "gustav").waitFor();
  expect(await button(guest, "2 teams").isDisabled()).toBe(true);

  await button(guest, "READY UP").click();
  await seat(host, "gustav").getByLabel("READY").waitFor();
  expect(await button(host, "START MATCH").isDisabled()).toBe(true);

  await button(host, "2 teams").click();
  await button(guest, "Move here").click();
  await seat(host.getByLabel("BLUE"), "gustav").waitFor();

  // A different room ends while the first lobby is open. If that closed the first one too, the
  // steps after it would fail.
  const other = await openRoom("otto");
  await button(other, "Leave").click();
  await other.waitForURL("**/online");

  await button(guest, "Leave").click();
  await host.getByText("0 of 1 ready").waitFor();
  await guest.getByRole("button", { name: /TEAM DEATHMATCH .?1.16/ }).click();
  await seat(guest, "gustav").waitFor();
  await seat(host, "gustav").waitFor();
  // Going back has to free the seat, and going forward has to take it again without a press.
  await guest.goBack();
  await host.getByText("0 of 1 ready").waitFor();
  await guest.goForward();
  await seat(host, "gustav").waitFor();
  await seat(guest, "gustav").waitFor();
  await button(host, "Leave").click();
  await guest.getByText("The host closed this room.").waitFor();
});

test("a private room takes its PIN, also from whoever knows its address", async () => {
  const host = await openRoom("paula");
  const code = await codeOf(host);
  await host.getByRole("switch", { name: "Private room" }).click();
  await enterPin(host, "2468");
  await host.getByText("Your PIN").waitFor();
  // A reload drops what the page held in memory, so the PIN shown afterwards was kept elsewhere.
  await host.reload();
  await host.getByText(/Your PIN: .2468/).waitFor();

  const guest = await game.open(`/room/${code}`, "small", { account: "sven" });
  await guest.getByText("This room is locked").waitFor();
  // A wrong PIN must leave the form usable, as the right one is typed into it next.
  await enterPin(guest, "1111");
  await guest.getByText("That PIN is not right.").waitFor();
  await enterPin(guest, "2468");
  await seat(guest, "paula").waitFor();
  await seat(host, "sven").waitFor();

  // As after a closed tab: the seat is still there, and needs no PIN.
  await guest.goto("/online");
  // The field takes the digits alone: QM-1234 becomes 1234.
  await guest.getByLabel("Join with a code").fill(code.slice(-4));
  await button(guest, "JOIN").click();
  await seat(guest, "paula").waitFor();
});

test("a line that is cut while the round begins keeps nobody out of it", async () => {
  const host = await openRoom("cora");
  await button(host, "READY UP").click();
  await button(host, "START MATCH").click();
  // The countdown has to be running before the line is cut, so that the round begins while the
  // host is offline.
  await host.getByText("3", { exact: true }).first().waitFor();
  await host.context().setOffline(true);
  // Without a line the page gets as far as joining. The match may appear only after the line is
  // back.
  await find(host, JOINING);
  await host.context().setOffline(false);
  await find(host, IN_MATCH);
  game.errors.splice(0); // the browser reports each request that failed
});
