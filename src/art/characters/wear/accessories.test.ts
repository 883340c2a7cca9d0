/*
 * Runs the hat, glasses and print drawers over the catalogue on a canvas that records instead of
 * painting, to show that no shape is claimed twice and that designed gradients survive the colours
 * items are sold in. The canvas from `recorder` logs the calls and colours of one drawing, while
 * the wrapped gradient helpers push into the shared `tints`. Hats are judged by their logs;
 * glasses and prints by the drawers' return values and by `tints`, which has to be emptied before
 * each item.
 */
import { beforeAll, describe, expect, test, vi } from "vitest";
import { GLASSES } from "../../../data/catalogue/glasses";
import { HATS } from "../../../data/catalogue/hats";
import { SHIRTS } from "../../../data/catalogue/shirts";
import { drawClassicTee } from "../../cosmetics/classicTees";
import { drawCoolGlasses } from "../../cosmetics/coolGlasses";
import { drawCoolHat } from "../../cosmetics/coolHats";
import { drawLiveGlasses } from "../../cosmetics/liveGlasses";
import { drawLiveHat } from "../../cosmetics/liveHats";
import { drawLiveTee } from "../../cosmetics/liveTees";
import { drawNeoGlasses } from "../../cosmetics/neoGlasses";
import { drawNeoHat } from "../../cosmetics/neoHats";
import { drawNeoTee } from "../../cosmetics/neoTees";
import { drawPrintShirt } from "../../cosmetics/printShirts";
import { drawWorldGlasses } from "../../cosmetics/worldGlasses";
import { drawWorldHat } from "../../cosmetics/worldHats";
import type * as WearKit from "../../kit/wearKit";
import { drawBuiltInHat } from "./builtInHats";

/** The middle colour and the tint of every gradient that follows a tint. */
const tints = vi.hoisted((): [designed: string, tint: string | null][] => []);
// Vitest lifts this call above the imports, which is why `tints` comes from `vi.hoisted`: a plain
// constant would not be initialised yet when the drawers load the kit.
vi.mock("../../kit/wearKit", async (load) => {
  const kit = await load<typeof WearKit>();
  const tintedGradient: typeof kit.tintedGradient = (...args) => {
    tints.push([args[6], args[8]]);
    return kit.tintedGradient(...args);
  };
  const goldGradient: typeof kit.goldGradient = (...args) => {
    // This helper is given no middle colour, so its own is written here. A tint left out is noted
    // as null, which counts as the designed look.
    tints.push(["#ffb526", args[3] ?? null]);
    return kit.goldGradient(...args);
  };
  return { ...kit, tintedGradient, goldGradient };
});

/** Notes every call and every colour that a drawing gives to its canvas. */
function recorder(): { ctx: CanvasRenderingContext2D; log: string[] } {
  const log: string[] = [];
  const note = (name: string) =>
    vi.fn((...args: unknown[]) => {
      // JSON leaves out functions, so each gradient is logged as {} when it becomes a style; two
      // gradients differ in the log only by their "stop" entries.
      log.push(`${name} ${JSON.stringify(args)}`);
      return { addColorStop: note("stop") };
    });
  const ctx = new Proxy({} as Record<string, unknown>, {
    get: (_, name) => note(String(name)),
    // `push` returns the new length, at least 1, so the trap answers true; a false answer would
    // throw in strict code.
    set: (_, name, value) => log.push(`${String(name)} = ${JSON.stringify(value)}`) > 0,
  });
  return { ctx: ctx as unknown as CanvasRenderingContext2D, log };
}

beforeAll(() => {
  vi.stubGlobal(
    "Path2D",
    class Path2D {
      constructor(readonly data: string) {}
      addPath() {}
    },
  );
});

describe("hats", () => {
  const worn = HATS.flatMap(({ shape, color, accent }) => (shape ? [{ shape, color, accent }] : []));

  test("each is drawn by one drawer", () => {
    for (const { shape, color, accent } of worn) {
      const drawers: ((ctx: CanvasRenderingContext2D) => unknown)[] = [
        (ctx) => drawWorldHat(ctx, shape, color, accent),
        (ctx) => drawCoolHat(ctx, shape, color, accent),
        (ctx) => drawNeoHat(ctx, shape, color),
        (ctx) => drawLiveHat(ctx, shape, color, accent, 0),
        (ctx) => drawBuiltInHat(ctx, shape, color, accent, color, color),
      ];
      // `drawBuiltInHat` returns nothing, so the log decides. The space after "fill" keeps out
      // "fillStyle = " and "fillRect ".
      const painting = drawers.filter((draw) => {
        const { ctx, log } = recorder();
        draw(ctx);
        return log.some((call) => call.startsWith("fill "));
      });
      expect(painting, shape).toHaveLength(1);
    }
  });

  test("neo hats in their catalogue colour show the designed gradients", () => {
    for (const { shape, color } of worn) {
      // Where `drawNeoHat` does not know the shape, all three are null: the first check then holds
      // trivially and the second is skipped.
      const [designed, sold, tinted] = [null, color, "#123456"].map((tint) => {
        const { ctx, log } = recorder();
        return drawNeoHat(ctx, shape, tint) ? log : null;
      });
      expect(sold, shape).toEqual(designed);
      if (designed) expect(tinted, shape).not.toEqual(designed);
    }
  });
});

type Draws = (ctx: CanvasRenderingContext2D, shape: string, color: string, accent: string) => boolean;

describe.each<[string, typeof GLASSES, Draws[], fewest: number]>([
  [
    "glasses",
    GLASSES,
    [drawWorldGlasses, drawCoolGlasses, drawNeoGlasses, (...look) => drawLiveGlasses(...look, 0)],
    // The classic ones have no family.
    0,
  ],
  [
    "prints",
    SHIRTS,
    [
      (...look) => drawClassicTee(...look, 0),
      drawPrintShirt,
      drawNeoTee,
      (...look) => drawLiveTee(...look, 0),
    ],
    1,
  ],
])("%s", (_, items, families, fewest) => {
  test("no two families draw the same one, and each shows its designed gradients as it is sold", () => {
    for (const { shape, color, accent } of items) {
      if (!shape) continue;
      tints.length = 0;
      const drawn = families.filter((draw) => draw(recorder().ctx, shape, color, accent)).length;
      expect(drawn, shape).toBeGreaterThanOrEqual(fewest);
      expect(drawn, shape).toBeLessThanOrEqual(1);
      // With "#ffb526" as the designed colour, a null tint and the tint "#ffb526" pass; another
      // tint fails.
      for (const [designed, tint] of tints) expect(tint ?? designed, shape).toBe(designed);
    }
  });
});
