import type { Page } from "playwright-core";
import { type SheetShot, shots } from "../../../core/sheet";
import { fall, openRoom, startRound } from "./testSteps";

/** The host of a real room falls among computer players. */
function fallen(
  name: string,
  modeButtons: string[],
  more: Partial<SheetShot> = {},
  language = "en",
): SheetShot {
  async function steps(page: Page): Promise<void> {
    await openRoom(page, 6, ...modeButtons);
    await startRound([page]);
    await page.evaluate((id) => localStorage.setItem("quillmoor.lang", id), language);
    await page.reload();
    await page.locator("button[data-side]").waitFor();
    await fall(page);
    await page.waitForTimeout(1000);
  }
  return { name, path: "/online", account: "mia", size: ["small", "landscape", "desktop"], steps, ...more };
}

export default shots([
  fallen("spectator", []),
  fallen("spectator-teams-mirrored", ["3 teams"], { size: ["small", "landscape"] }, "he"),
  fallen("respawn", ["BOX RUSH"]),
  fallen("respawn-teams", ["BOX RUSH", "2 teams"], { size: "phone" }),
  {
    name: "gone",
    path: `/play?room=QM-1000&roomId=${crypto.randomUUID()}&matchId=${crypto.randomUUID()}`,
    account: "mia",
    size: "small",
    steps: (page) => page.getByText("Lost connection").waitFor(),
  },
]);
