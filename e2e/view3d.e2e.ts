import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { startGame } from "./harness";
import { openMatch, run, runUntil, steer, WINNING_LOOP } from "./playing";

declare global {
  /** Every GPU context that the page has been given, and how many it was refused. */
  var contexts: WebGL2RenderingContext[];
  var refusals: number;
}

const game = await startGame();

const LEVEL = "/play?level=s1";
const RENDERER_CODE = /\/Renderer3D-[^/]*\.js$/;
const GPU_CANVAS = "main > div > canvas:first-child";
const FLAT_CANVAS = "main > canvas";

/** Runs in the page before the game: chooses 3D and watches its contexts, whose pictures stay readable. */
function choose3d(refuse: boolean): void {
  localStorage["qm.graphics"] = "3d";
  // Few pixels, as software draws them.
  localStorage["r3d.aa"] = "0";
  localStorage["r3d.ratio"] = "0.2";
  globalThis.contexts = [];
  globalThis.refusals = 0;
  const canvases = HTMLCanvasElement.prototype as { getContext(kind: string, options?: object): unknown };
  const { getContext } = canvases;
  canvases.getContext = function (kind, options) {
    if (kind !== "webgl2") return getContext.call(this, kind, options);
    if (refuse) {
      refusals++;
      return null;
    }
    const context = getContext.call(this, kind, { ...options, preserveDrawingBuffer: true });
    contexts.push(context as WebGL2RenderingContext);
    return context;
  };
}

const openIn3d = (refuse = false): Promise<Page> =>
  openMatch(game, LEVEL, (page) => page.addInitScript(choose3d, refuse));

/** Lets frames pass until the page says yes. */
async function runTill(page: Page, isSo: () => boolean): Promise<void> {
  while (!(await page.evaluate(isSo))) await run(page, 0.05);
}

/** A few pixels of a canvas that is on show, after two more frames. */
async function look(page: Page, selector: string): Promise<number[]> {
  const canvas = page.locator(selector).first();
  await canvas.waitFor();
  await run(page, 0.1);
  return canvas.evaluate((shown: HTMLCanvasElement) => {
    const ctx = new OffscreenCanvas(32, 32).getContext("2d")!;
    ctx.drawImage(shown, 0, 0, 32, 32);
    return [...new Uint32Array(ctx.getImageData(0, 0, 32, 32).data.buffer)];
  });
}

/** There is grass in the picture, and the picture moves on. */
async function expectLivePicture(page: Page, selector: string): Promise<void> {
  const pixels = await look(page, selector);
  const green = pixels.filter((pixel) => ((pixel >> 8) & 255) > (pixel & 255) + 40);
  expect(new Set(green).size).toBeGreaterThan(50);
  expect(await look(page, selector)).not.toEqual(pixels);
}

test("a level is played to its card in 3D", async () => {
  const page = await openIn3d();
  await runTill(page, () => contexts.length > 0);
  await runUntil(page, "GO!", 10);
  await steer(page, WINNING_LOOP);
  await runUntil(page, "LEVEL COMPLETE!", 1);
  expect(new Set(await look(page, GPU_CANVAS)).size).toBeGreaterThan(50);
  expect(await page.locator(FLAT_CANVAS).isVisible()).toBe(false);
}, 300_000);

test("a match whose context is lost goes on in 2D", async () => {
  const page = await openIn3d();
  await runTill(page, () => contexts.length > 0);
  await runUntil(page, "GO!", 10);
  await run(page, 0.5);
  await expectLivePicture(page, GPU_CANVAS);
  await page.evaluate(() => contexts[0].getExtension("WEBGL_lose_context")!.loseContext());
  await run(page, 0.1);
  await expectLivePicture(page, FLAT_CANVAS);
}, 300_000);

test("without a context, or without the renderer's code, a match is played in 2D", async () => {
  const page = await openIn3d(true);
  await runTill(page, () => refusals > 0);
  await runUntil(page, "GO!", 10);
  await expectLivePicture(page, FLAT_CANVAS);
  expect(await page.evaluate(() => refusals)).toBe(1);

  await page.route(RENDERER_CODE, (route) => route.abort());
  await page.reload();
  await runUntil(page, "GO!", 10);
  await expectLivePicture(page, FLAT_CANVAS);
  expect(game.errors.splice(0).filter((error) => !error.includes("/Renderer3D-"))).toEqual([]);
}, 300_000);

test("twenty visits of the match page leave no context behind", async () => {
  const page = await openIn3d();
  for (let visit = 1; visit <= 20; visit++) {
    await runTill(page, () => contexts.some((context) => !context.isContextLost()));
    await page.evaluate(() => history.pushState({}, "", "/auth"));
    await runTill(page, () => contexts.every((context) => context.isContextLost()));
    expect(await page.evaluate(() => contexts.length)).toBe(visit);
    await page.evaluate((path) => {
      // A window without height takes a context like any other, and spares the seconds of building its world.
      Object.assign(window, { innerHeight: 0 });
      history.pushState({}, "", path);
    }, LEVEL);
  }
}, 600_000);

test("a player who stays in 2D downloads nothing of the 3D library", async () => {
  const files: string[] = [];
  const page = await openMatch(game, LEVEL, async (opened) =>
    opened.on("request", (request) => files.push(request.url())),
  );
  await runUntil(page, "GO!", 10);
  const scripts = files.filter((url) => url.endsWith(".js"));
  expect(scripts.length).toBeGreaterThan(0);
  for (const url of scripts)
    expect((await (await fetch(url)).text()).includes("WebGLRenderer"), url).toBe(false);
}, 300_000);
