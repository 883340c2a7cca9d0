import type { Locator, Page, Route } from "playwright-core";
import { expect, test } from "vitest";
import { startGame } from "./harness";
import { openMatch, press, run, runUntil, steer, WINNING_LOOP } from "./playing";

declare global {
  /** Every GPU context that the page has been given, and how many it was refused. */
  var contexts: WebGL2RenderingContext[];
  var refusals: number;
  /** What the device does not give, or compile. */
  var refuses: "" | "contexts" | "shaders";
}

const game = await startGame();

const LEVEL = "/play?level=s1";
const RENDERER_CODE = /\/Renderer3D-[^/]*\.js$/;
const GPU_CANVAS = "main > div > canvas:first-child";
const FLAT_CANVAS = "main > canvas:not([hidden])";

/**
 * Runs in the page before the game, and spares it the work that proves nothing. The window has no height until a test
 * looks: the match runs and takes its context, but has nothing to draw. And time passes within a frame, as the test's
 * clock stands still there and would let the first frame bake every sprite of the match in advance.
 */
function spareWork(): void {
  Object.assign(window, { innerHeight: 0 });
  const frameTime = performance.now.bind(performance);
  let frame = 0;
  let spent = 0;
  performance.now = () => {
    spent = frameTime() === frame ? spent + 1 : 0;
    frame = frameTime();
    return frame + spent;
  };
}

/** Runs in the page before the game: chooses 3D and watches its contexts, whose pictures stay readable. */
function choose3d(): void {
  localStorage["qm.graphics"] = "3d";
  // Few pixels, as software draws them.
  localStorage["r3d.aa"] = "0";
  localStorage["r3d.ratio"] = "0.2";
  globalThis.contexts = [];
  globalThis.refusals = 0;
  globalThis.refuses = "";
  const gpus = WebGL2RenderingContext.prototype;
  const { shaderSource } = gpus;
  gpus.shaderSource = function (shader, source) {
    shaderSource.call(this, shader, refuses === "shaders" ? `${source} refused` : source);
  };
  const canvases = HTMLCanvasElement.prototype as { getContext(kind: string, options?: object): unknown };
  const { getContext } = canvases;
  canvases.getContext = function (kind, options) {
    if (kind !== "webgl2") return getContext.call(this, kind, options);
    if (refuses === "contexts") {
      refusals++;
      return null;
    }
    const context = getContext.call(this, kind, { ...options, preserveDrawingBuffer: true });
    contexts.push(context as WebGL2RenderingContext);
    return context;
  };
}

const openIn3d = (prepare?: (page: Page) => Promise<unknown>): Promise<Page> =>
  openMatch(game, LEVEL, async (page) => {
    await page.addInitScript(spareWork);
    await page.addInitScript(choose3d);
    await prepare?.(page);
  });

async function setHeight(page: Page, height: number): Promise<void> {
  await page.evaluate((innerHeight) => {
    Object.assign(window, { innerHeight }).dispatchEvent(new Event("resize"));
  }, height);
}

/** Lets frames pass until the page says yes. */
async function runTill(page: Page, isSo: () => boolean): Promise<void> {
  while (!(await page.evaluate(isSo))) await run(page, 0.05);
}

/** Within the running game. */
const goTo = (page: Page, path: string): Promise<void> =>
  page.evaluate((to) => history.pushState({}, "", to), path);

async function leaveMatch(page: Page): Promise<void> {
  await goTo(page, "/auth");
  await runTill(page, () => !document.querySelector("main > canvas"));
}

/** A few pixels of a canvas after the next frame. */
async function lookOnce(page: Page, canvas: Locator): Promise<number[]> {
  await run(page, 0.05);
  await canvas.waitFor();
  return canvas.evaluate((shown: HTMLCanvasElement) => {
    const ctx = new OffscreenCanvas(32, 32).getContext("2d")!;
    ctx.drawImage(shown, 0, 0, 32, 32);
    return [...new Uint32Array(ctx.getImageData(0, 0, 32, 32).data.buffer)];
  });
}

/** The same of one that is on show. */
async function look(page: Page, selector: string): Promise<number[]> {
  const canvas = page.locator(selector).first();
  await canvas.waitFor({ state: "attached" });
  await setHeight(page, 180);
  const pixels = await lookOnce(page, canvas);
  await setHeight(page, 0);
  return pixels;
}

function expectGrass(pixels: number[]): void {
  const green = pixels.filter((pixel) => ((pixel >> 8) & 255) > (pixel & 255) + 40);
  expect(new Set(green).size).toBeGreaterThan(50);
}

/** There is grass in the picture, and the picture moves on. */
async function expectLivePicture(page: Page, selector: string): Promise<void> {
  const pixels = await look(page, selector);
  expectGrass(pixels);
  expect(await look(page, selector)).not.toEqual(pixels);
}

test("a level is played to its card in 3D; the next one loses its context and goes on in 2D, the third in 3D", async () => {
  const page = await openIn3d();
  await runTill(page, () => contexts.length > 0);
  await runUntil(page, "GO!", 10);
  for (const way of WINNING_LOOP) {
    await steer(page, [way]);
    expect(new Set(await look(page, GPU_CANVAS)).size).toBeGreaterThan(50);
  }
  await runUntil(page, "LEVEL COMPLETE!", 1);
  expect(await page.locator(FLAT_CANVAS).count()).toBe(0);

  await press(page, "NEXT LEVEL");
  await runUntil(page, "GO!", 10);
  await expectLivePicture(page, GPU_CANVAS);
  // It comes back, empty, before the next frame: as on a phone that has shown another app meanwhile.
  await page.evaluate(() => {
    const context = contexts.at(-1)!;
    const device = context.getExtension("WEBGL_lose_context")!;
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => device.restoreContext();
    context.canvas.addEventListener("webglcontextlost", () => port2.postMessage(0), { once: true });
    device.loseContext();
    return new Promise((resolve) => context.canvas.addEventListener("webglcontextrestored", resolve));
  });
  // The window has had another size when 2D drew last.
  await setHeight(page, 180);
  expectGrass(await lookOnce(page, page.locator(FLAT_CANVAS)));
  await expectLivePicture(page, FLAT_CANVAS);

  // The same level from another place: a match of its own.
  await goTo(page, `${LEVEL}&slot=1`);
  await runTill(page, () => !contexts.at(-1)!.isContextLost());
  await runUntil(page, "GO!", 10);
  await expectLivePicture(page, GPU_CANVAS);
});

test("a match that is refused a context, or its shaders, is played in 2D; twenty others leave no context behind", async () => {
  const page = await openIn3d();
  for (const what of ["contexts", "shaders"]) {
    await page.evaluate((refuses) => Object.assign(globalThis, { refuses }), what);
    await goTo(page, LEVEL);
    await runUntil(page, "GO!", 10);
    // Shaders are compiled for the first picture.
    await setHeight(page, 180);
    await run(page, 0.05);
    await expectLivePicture(page, FLAT_CANVAS);
    await leaveMatch(page);
  }
  expect(await page.evaluate(() => [refusals, contexts.splice(0).length])).toEqual([1, 1]);

  await page.evaluate(() => Object.assign(globalThis, { refuses: "" }));
  for (let visit = 1; visit <= 20; visit++) {
    await goTo(page, LEVEL);
    await runTill(page, () => contexts.some((context) => !context.isContextLost()));
    await leaveMatch(page);
    await runTill(page, () => contexts.every((context) => context.isContextLost()));
    expect(await page.evaluate(() => contexts.length)).toBe(visit);
  }
});

test("who chooses 2D during a match has it from the next one on, and 3D again after that", async () => {
  const page = await openIn3d();
  await runTill(page, () => contexts.length > 0);
  const choose = (mode: string) => page.evaluate((to) => localStorage.setItem("qm.graphics", to), mode);
  await choose("2d");
  await runUntil(page, "GO!", 10);
  await expectLivePicture(page, GPU_CANVAS);

  await goTo(page, `${LEVEL}&slot=1`);
  await runUntil(page, "GO!", 10);
  await expectLivePicture(page, FLAT_CANVAS);
  expect(await page.evaluate(() => contexts.map((context) => context.isContextLost()))).toEqual([true]);

  await choose("3d");
  await goTo(page, LEVEL);
  await runTill(page, () => contexts.length > 1);
});

test("3D code that arrives after GO waits for the next match", async () => {
  const held: Route[] = [];
  const page = await openIn3d((opened) => opened.route(RENDERER_CODE, (route) => void held.push(route)));
  await runUntil(page, "GO!", 10);
  await held[0].continue();
  await page.addScriptTag({ type: "module", url: held[0].request().url() });
  await expectLivePicture(page, FLAT_CANVAS);

  await goTo(page, `${LEVEL}&slot=1`);
  await runTill(page, () => contexts.length > 0);
});

test("a player in 2D downloads nothing of the 3D library; one who cannot get it plays in 2D", async () => {
  const files: string[] = [];
  const page = await openMatch(game, LEVEL, async (opened) => {
    opened.on("request", (request) => files.push(request.url()));
    await opened.addInitScript(spareWork);
  });
  await runUntil(page, "GO!", 10);
  await look(page, FLAT_CANVAS);
  const scripts = files.filter((url) => url.endsWith(".js"));
  expect(scripts.length).toBeGreaterThan(0);
  for (const url of scripts)
    expect((await (await fetch(url)).text()).includes("WebGLRenderer"), url).toBe(false);

  await leaveMatch(page);
  await page.route(RENDERER_CODE, (route) => route.abort());
  await page.evaluate(choose3d);
  await goTo(page, LEVEL);
  await runUntil(page, "GO!", 10);
  await expectLivePicture(page, FLAT_CANVAS);
  expect(files.some((url) => RENDERER_CODE.test(url))).toBe(true);
  expect(game.errors.splice(0).filter((error) => !error.includes("/Renderer3D-"))).toEqual([]);
});
