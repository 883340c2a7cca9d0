import type { Page } from "playwright-core";
import type { BenchRow } from "../../src/core/bench";
import type { Visitor } from "../../src/core/sheet";
import { withBuiltGame } from "./builtGame";

const SLOWDOWN = 4;
const BYTES_PER_SECOND = 1_600_000 / 8;
const VISITS = 3;

/**
 * Milliseconds from opening the built game until `ready` ends, the median of some visits. A visitor who is not new
 * has been here before, and the device holds the game's files.
 */
async function openGame(visitor: Visitor, ready: (page: Page) => Promise<unknown>): Promise<number> {
  const times: number[] = [];
  await withBuiltGame(async (newPage) => {
    for (let visit = 0; visit < VISITS; visit++) {
      const page = await newPage("phone", visitor);
      if (!visitor.firstVisit) {
        await page.goto("/");
        await ready(page);
        // What the game measures about its characters is stored after a moment.
        await page.waitForTimeout(2000);
        await page.goto("about:blank");
      }
      const devTools = await page.context().newCDPSession(page);
      await devTools.send("Emulation.setCPUThrottlingRate", { rate: SLOWDOWN });
      await devTools.send("Network.emulateNetworkConditions", {
        offline: false,
        latency: 0,
        downloadThroughput: BYTES_PER_SECOND,
        uploadThroughput: BYTES_PER_SECOND,
      });
      const start = performance.now();
      await page.goto("/", { waitUntil: "commit" });
      await ready(page);
      times.push(performance.now() - start);
      await page.context().close();
    }
  });
  return times.sort((a, b) => a - b)[VISITS >> 1];
}

/** Runs in the page: the button has come far enough into view to be pressed. */
function playShows(): boolean {
  const play = [...document.querySelectorAll("main > button")].find((each) =>
    each.textContent.includes("PLAY"),
  );
  return play !== undefined && Number(getComputedStyle(play).opacity) > 0.5;
}

export default [
  {
    name: "address to age question, CPU slowed 4x, 1.6 Mbit/s",
    // The line takes most of it: multiples of the calibration loop would say nothing.
    unit: "ms",
    limit: 2400,
    run: () => openGame({ firstVisit: true }, (page) => page.locator("form h2").waitFor()),
  },
  {
    name: "address to PLAY, returning player, CPU slowed 4x",
    unit: "ms",
    limit: 2000,
    run: () => openGame({}, (page) => page.waitForFunction(playShows)),
  },
] satisfies BenchRow[];
