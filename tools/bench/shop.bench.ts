import type { Page } from "playwright-core";
import type { BenchRow } from "../../src/core/bench";
import { withBuiltGame } from "./builtGame";

const SLOWDOWN = 4;
/** Pixels a frame: a brisk swipe. */
const SCROLL_STEP = 30;

/** Runs in the page: milliseconds from the press on the shop until a row of portraits shows, and the longest task. */
async function openShop(button: HTMLElement) {
  let longest = 0;
  new PerformanceObserver((tasks) => {
    for (const { duration } of tasks.getEntries()) longest = Math.max(longest, duration);
  }).observe({ type: "longtask" });
  const start = performance.now();
  button.click();
  while (document.querySelectorAll("[role=tabpanel] img").length < 3)
    await new Promise(requestAnimationFrame);
  const cards = performance.now() - start;
  await new Promise((resolve) => setTimeout(resolve, 2000));
  return { cards, longest };
}

/** Runs in the page: how long each frame took on the way to the last card. */
async function scrollThrough(list: HTMLElement, step: number): Promise<number[]> {
  let body = list;
  while (getComputedStyle(body).overflowY !== "auto") body = body.parentElement!;
  const frames: number[] = [];
  let last = await new Promise<number>(requestAnimationFrame);
  while (body.scrollTop + body.clientHeight < body.scrollHeight - 1) {
    body.scrollTop += step;
    const now = await new Promise<number>(requestAnimationFrame);
    frames.push(now - last);
    last = now;
  }
  body.scrollTop = 0;
  return frames;
}

/** Runs in the page: milliseconds from a press on the card until the figure has been drawn anew. */
async function putOn(card: HTMLElement): Promise<number> {
  const figure = card.closest("[role=dialog]")!.querySelector("canvas")!;
  const before = figure.toDataURL();
  const start = performance.now();
  card.click();
  for (;;) {
    await new Promise(requestAnimationFrame);
    const passed = performance.now() - start;
    if (figure.toDataURL() !== before) return passed;
  }
}

const slowFrame = (frames: number[]): number =>
  frames.sort((a, b) => a - b)[Math.floor(frames.length * 0.95)];

async function walk(page: Page) {
  // Portraits stand still, so that any change of the figure is the new look.
  await page.emulateMedia({ reducedMotion: "reduce" });
  await page.goto("/", { waitUntil: "networkidle" });
  // The runner of the benchmark wraps named functions in this helper, also those that run in the page.
  await page.evaluate("globalThis.__name = (named) => named");
  await page.waitForTimeout(2000);
  const opening = await page.getByRole("button", { name: "Shop", exact: true }).evaluate(openShop);

  // Every portrait is drawn once, when it first comes near.
  const drawing = await page.getByRole("tabpanel").evaluate(scrollThrough, SCROLL_STEP);
  await page.waitForFunction(() => !document.querySelector("[role=tabpanel] span[style*=width]:empty"));

  const devTools = await page.context().newCDPSession(page);
  await devTools.send("Emulation.setCPUThrottlingRate", { rate: SLOWDOWN });
  const frames = await page.getByRole("tabpanel").evaluate(scrollThrough, SCROLL_STEP);
  await page.getByRole("tab", { name: "hats" }).click();
  await page.waitForTimeout(1000);
  frames.push(...(await page.getByRole("tabpanel").evaluate(scrollThrough, SCROLL_STEP)));
  await devTools.send("Emulation.setCPUThrottlingRate", { rate: 1 });

  await page.waitForTimeout(500);
  const dressing = await page.getByRole("button", { name: "No Hat" }).evaluate(putOn);
  return { ...opening, dressing, drawing: slowFrame(drawing), scrolling: slowFrame(frames) };
}

/** A guest's first visit of the shop on a new phone; all rows read the same one. */
let figures: ReturnType<typeof walk> | undefined;
const visitShop = () => (figures ??= withBuiltGame(async (visit) => walk(await visit("phone", {}))));

const row = (name: string, figure: keyof Awaited<ReturnType<typeof walk>>, limit?: number): BenchRow => ({
  name: `shop: ${name}`,
  unit: "ms",
  limit,
  run: async () => (await visitShop())[figure],
});

export default [
  row("first opening to the first portraits", "cards", 400),
  row("first opening, longest task (0 below 50)", "longest", 50),
  row("first scrolling, portraits being drawn, 95th percentile", "drawing"),
  row("scrolling through characters and hats, CPU slowed 4x, 95th percentile", "scrolling", 34),
  row("press on an owned hat to the changed figure", "dressing", 34),
];
