/** Plays a flow again and again, each time with others of its calls to the server lost. */
import type { Page, Route } from "playwright-core";
import { expect } from "vitest";
import type { Game } from "./harness";
import { openCalmly } from "./visiting";

/** The request never arrives; the server does its work and the reply is cut off, or never comes. */
const LOSSES = ["request", "reply", "silence"] as const;

/** With "tab" the request never arrives either, and the player closes the tab and opens the menu. */
type Loss = (typeof LOSSES)[number] | "tab";

/** One performance of a flow. */
interface Run {
  /** Names the part that is played now: the same call counts once in each. */
  step: string;
  /** Opens an address on a device of this player's own. The name is short: each run makes it an account's. */
  open(player: string, path: string): Promise<Page>;
  /** The account's name of a player. */
  nameOf(player: string): string;
}

export interface Flow {
  /** Plays it to its end and gives what the players have and see then. Without a loss, each run gives the same. */
  play(run: Run): Promise<unknown>;
  /** The calls on which money or a result hangs. */
  dear: RegExp;
  /** The call with which a tab is closed. */
  last?: RegExp;
  /** Set with `last`: whether the player of that tab has got everything since. */
  isPaid?(run: Run): Promise<boolean>;
}

interface Lost {
  /** Each is lost once. */
  calls: readonly string[];
  loss: Loss;
}

/** All flows share one server: each run has accounts of its own. */
let runs = 0;

/** Runs in the page. Twenty frames a second move a match at its full pace, and leave the machine to the other pages. */
function drawSlowly(): void {
  window.requestAnimationFrame = (draw) => setTimeout(() => draw(performance.now()), 45) as unknown as number;
  window.cancelAnimationFrame = clearTimeout;
}

async function lose(route: Route, loss: Loss): Promise<void> {
  if (loss === "reply" || loss === "silence") await route.fetch();
  if (loss !== "silence") await route.abort("connectionreset");
}

/** Closes the tab at once, before it can repeat a call, and opens the menu in a new one. */
export async function closeForMenu(page: Page): Promise<void> {
  const device = page.context();
  await page.close();
  await (await device.newPage()).goto("/");
}

async function playOnce(game: Game, flow: Flow, lost?: Lost): Promise<{ end: unknown; calls: Set<string> }> {
  const calls = new Set<string>();
  const pages: Page[] = [];
  const serial = ++runs;
  const due = new Set(lost?.calls);
  let closed: Promise<void> | undefined;
  const nameOf = (player: string): string => `${player}${serial}`;
  const run: Run = {
    step: "",
    nameOf,
    async open(player, path) {
      const page = await openCalmly(game, { account: nameOf(player) });
      pages.push(page);
      await page.addInitScript(drawSlowly);
      await page.route(/\/(rest|functions)\/v1\//, async (route) => {
        const { pathname } = new URL(route.request().url());
        const call = `${player}, ${run.step}: ${route.request().method()} ${pathname.split("/v1/")[1]}`;
        calls.add(call);
        if (!due.delete(call)) return route.continue();
        await lose(route, lost!.loss);
        if (lost!.loss === "tab") closed = closeForMenu(page);
      });
      await page.goto(path);
      return page;
    },
  };
  try {
    const end = await flow.play(run).catch((error) => {
      if (!closed) throw error;
    });
    if (lost?.loss === "tab") {
      expect(closed).toBeDefined();
      await closed;
      await expect.poll(() => flow.isPaid!(run), { timeout: 30_000 }).toBe(true);
    }
    return { end, calls };
  } catch (error) {
    const open = pages.flatMap((page) => page.context().pages());
    const seen = await Promise.all(open.map((page) => page.locator("body").innerText()));
    throw new Error(`${(error as Error).message.split("\n")[0]} The players see: ${JSON.stringify(seen)}`);
  } finally {
    await Promise.all(pages.map((page) => page.context().close()));
  }
}

/**
 * Says what went otherwise than without losses. Each kind of loss has a run in which all dear calls are lost, and in one
 * more the tab is closed with its last call. `LOST_CALLS=all` loses every call of the flow in runs of its own, and
 * another text does so with the calls that it is a part of.
 */
export async function playWithLosses(game: Game, flow: Flow, atOnce = 3): Promise<string[]> {
  const setting = process.env.LOST_CALLS;
  const peace = await playOnce(game, flow);
  const expected = JSON.stringify(peace.end);
  const all = [...peace.calls];
  const sets = setting
    ? all.filter((call) => setting === "all" || call.includes(setting)).map((call) => [call])
    : [all.filter((call) => flow.dear.test(call))];
  const waiting: Lost[] = sets.flatMap((calls) => LOSSES.map((loss) => ({ calls, loss })));
  const last = all.find((call) => flow.last?.test(call));
  if (last && !setting) waiting.push({ calls: [last], loss: "tab" });
  const differences: string[] = [];
  async function work(): Promise<void> {
    for (let lost = waiting.shift(); lost; lost = waiting.shift()) {
      const end = await playOnce(game, flow, lost).then(
        (played) => (lost.loss === "tab" ? expected : JSON.stringify(played.end)),
        (error: Error) => error.message,
      );
      const name = `${lost.loss} lost of ${lost.calls.join("; ")}`;
      if (setting) console.log(`${end === expected ? "same" : "OTHERWISE"} · ${name}`);
      if (end !== expected) differences.push(`${name}: ${end} instead of ${expected}`);
    }
  }
  await Promise.all(Array.from({ length: atOnce }, work));
  // The browser reports each request that was lost on purpose, and each repeat that the server refuses.
  const errors = game.errors.splice(0).filter((error) => !/ERR_|Failed to fetch|status of 4/.test(error));
  return [...differences, ...errors];
}
