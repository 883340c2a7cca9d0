import type { BenchRow } from "../../src/core/bench";
import { withBuiltGame } from "./builtGame";

/** What the island behind the main menu did: ms of script in each frame, ms between frames, and its layouts. */
interface IslandLog {
  script: number[];
  gaps: number[];
  layouts: number;
}

declare const window: Window & { island: IslandLog };

const WATCH_MS = 10_000;
const SLOWDOWN = 4;

/**
 * Runs in the page before the game. A frame of the island is one that clears a layer of the screen's size. Reading
 * `innerWidth` there would restyle the whole page, and count that as the island's script.
 */
const LOG_ISLAND = `{
  const log = (window.island = { script: [], gaps: [], layouts: 0 });
  const { clearRect } = CanvasRenderingContext2D.prototype;
  const request = requestAnimationFrame;
  const { width } = screen;
  let cleared = false;
  let last = 0;
  CanvasRenderingContext2D.prototype.clearRect = function (...box) {
    cleared ||= this.canvas.width >= width;
    clearRect.apply(this, box);
  };
  window.requestAnimationFrame = (draw) => request((time) => {
    const start = performance.now();
    cleared = false;
    draw(time);
    if (!cleared) return;
    log.script.push(performance.now() - start);
    if (last) log.gaps.push(time - last);
    last = time;
  });
  new MutationObserver((changes) => {
    log.layouts += changes.filter(({ target }) => target === document.querySelector("#root canvas")).length;
  }).observe(document, { subtree: true, attributeFilter: ["width"] });
}`;

/** Watches the menu of the built game on a tablet: from its start, and then with the CPU slowed. */
function watchMenu(): Promise<{ plain: IslandLog; slowed: IslandLog }> {
  return withBuiltGame(async (visit) => {
    const page = await visit("tabletWide", {}, 2);
    await page.addInitScript(LOG_ISLAND);
    await page.goto("/");
    await page.waitForFunction(() => window.island.layouts > 0);
    await page.waitForTimeout(WATCH_MS);
    const plain = await page.evaluate(() => window.island);
    const devTools = await page.context().newCDPSession(page);
    await devTools.send("Emulation.setCPUThrottlingRate", { rate: SLOWDOWN });
    await page.evaluate(() => window.island.script.splice(0));
    await page.waitForTimeout(WATCH_MS);
    return { plain, slowed: await page.evaluate(() => window.island) };
  });
}

let watched: ReturnType<typeof watchMenu> | undefined;

const median = (times: number[]): number => times.toSorted((a, b) => a - b)[times.length >> 1];

const row = (
  name: string,
  unit: string,
  limit: number,
  read: (logs: Awaited<ReturnType<typeof watchMenu>>) => number,
): BenchRow => ({
  name: `island in the menu, ${name}`,
  unit,
  limit,
  run: async () => read(await (watched ??= watchMenu())),
});

export default [
  row("script of a frame, median", "ms", 1, ({ plain }) => median(plain.script)),
  row("script of a frame, CPU slowed 4x", "ms", 4, ({ slowed }) => median(slowed.script)),
  row("time between frames, 1024 x 768 at ratio 2", "ms", 30, ({ plain }) => median(plain.gaps)),
  row("layouts in the first 10 s", "layouts", 1, ({ plain }) => plain.layouts),
] satisfies BenchRow[];
