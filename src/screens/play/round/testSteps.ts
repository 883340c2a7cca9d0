/** What players do in a browser, for tests and pictures of a round. */
import type { JSHandle, Page } from "playwright-core";

export const press = (page: Page, name: string): Promise<void> =>
  page.getByRole("button", { name }).first().click();

/** Opens a room with so many computer players (0, or 2 to 6) from the hub. Returns its four digits. */
export async function openRoom(host: Page, npcs: number, ...modeButtons: string[]): Promise<string> {
  await press(host, "Open a room");
  for (const name of modeButtons) {
    await press(host, name);
    await host.getByRole("button", { name, pressed: true }).waitFor();
  }
  const shown = host.locator("output");
  for (let now = await shown.innerText(); Number(now) !== npcs; now = await shown.innerText()) {
    await host.getByLabel(Number(now) < npcs ? "+" : "-", { exact: true }).click();
    await shown.filter({ hasNotText: now }).waitFor();
  }
  return host.url().slice(-4);
}

/** Everybody in the lobby gets ready, and the first, who hosts, starts. */
export async function startRound(players: Page[]): Promise<void> {
  await players[0].getByText(`of ${players.length} ready`).waitFor();
  for (const page of players) await press(page, "Ready up");
  await press(players[0], "Start");
  await Promise.all(players.map((page) => page.waitForURL("**/play?*")));
}

const WAYS = ["ArrowDown", "ArrowLeft", "ArrowUp", "ArrowRight"];

/** Runs out and then in circles, until the player has met its own trail or the round is over. */
export async function fall(page: Page): Promise<void> {
  const down = page.locator("[role=dialog]:not([inert] *), button[data-side]:disabled");
  for (let turn = 0; (await down.count()) === 0; turn++) {
    // Each run goes out another way, and further: the circles before it may have brought land.
    await page.keyboard.press(WAYS[turn % 4], {
      delay: turn % 5 === 0 ? 1200 + 100 * turn : 200 + 50 * (turn % 5),
    });
  }
}

/**
 * Waits for a match, and returns the component prop with this name. The game has no interface for tests, so
 * the prop is looked up in React's records above the dash button.
 */
export async function handedDown<T>(page: Page, prop: string): Promise<JSHandle<T>> {
  const dash = page.locator("button[data-side]");
  await dash.click({ trial: true, timeout: 120_000 });
  const found: JSHandle = await dash.evaluateHandle((button, name) => {
    let fiber = Object.entries(button).find(([key]) => key.startsWith("__reactFiber"))![1];
    while (!fiber.memoizedProps?.[name]) fiber = fiber.return;
    return fiber.memoizedProps[name];
  }, prop);
  return found as JSHandle<T>;
}
