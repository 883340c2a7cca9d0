import type { BenchRow } from "../../src/core/bench";

const SLOWDOWN = 4;
const BYTES_PER_SECOND = 1_600_000 / 8;
const VISITS = 3;

/** Milliseconds from opening the built game on a new device to its first question, the median of some visits. */
async function openGame(): Promise<number> {
  // Only now: the browser's driver patches built-ins, and every array loop of the rows before would slow down.
  const [{ startServer }, { launchBrowser, newVisitor }, { buildForRun }] = await Promise.all([
    import("../../backend/server/main"),
    import("../browser"),
    import("../build"),
  ]);
  const { dist, remove } = buildForRun();
  const server = await startServer({ dist });
  const browser = await launchBrowser();
  const times: number[] = [];
  try {
    for (let visit = 0; visit < VISITS; visit++) {
      const page = await newVisitor(browser, server.url, "phone", { firstVisit: true });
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
      await page.locator("form h2").waitFor();
      times.push(performance.now() - start);
      await page.context().close();
    }
  } finally {
    await browser.close();
    await server.close();
    remove();
  }
  return times.sort((a, b) => a - b)[VISITS >> 1];
}

export default [
  {
    name: "address to age question, CPU slowed 4x, 1.6 Mbit/s",
    // The line takes most of it: multiples of the calibration loop would say nothing.
    unit: "ms",
    run: openGame,
  },
] satisfies BenchRow[];
