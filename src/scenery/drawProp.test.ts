/*
 * Checks how props are baked into sprites and drawn, by tracking covered pixels in place of a real
 * canvas. The first tests bake a painter directly and compare the sprite's bounds and passes. The
 * later ones register painters and send them through `drawProp` frame by frame, recording the
 * alpha of each sprite drawn. The prop registry, the occluders and the frame clock live at module
 * level, so they carry over from test to test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { DecoItem } from "../sim/types";
import { drawProp, setPropOccluders } from "./drawProp";
import { registerProps } from "./kit";
import { bakePropSprite, withoutBakeBudget } from "./propSprites";
import type { Ctx, PropPass } from "./types";

/** A canvas that knows which pixels are covered: by rectangles under a moved and scaled transform, and copies. */
class CoverCanvas {
  covered = new Set<string>();
  shadowBlur = 0;
  globalCompositeOperation = "source-over";
  globalAlpha = 1;
  height = 0;
  /**
   * Canvas and context are one object here, so `getContext` returns it and `canvas` points back to
   * it.
   */
  canvas = this;
  private across = 0;
  private frame = { scale: 1, x: 0, y: 0 };

  get width() {
    return this.across;
  }
  set width(width: number) {
    // As on a real canvas, assigning the width wipes the pixels, even when the value stays the
    // same.
    this.across = width;
    this.covered.clear();
  }
  getContext() {
    return this;
  }
  save() {}
  /**
   * Goes back to the identity, not to a saved state, so a transform set before `save` is lost.
   */
  restore() {
    this.frame = { scale: 1, x: 0, y: 0 };
  }
  setTransform(scale: number, _b: number, _c: number, _d: number, x: number, y: number) {
    this.frame = { scale, x, y };
  }
  createLinearGradient() {
    return { addColorStop() {} };
  }
  fillRect(left: number, top: number, w: number, h: number) {
    if (this.globalCompositeOperation !== "source-over") return;
    const { scale, x, y } = this.frame;
    // Rounding both edges rather than the size lets adjoining rectangles meet without gap or
    // overlap.
    for (let py = Math.round(top * scale + y); py < Math.round((top + h) * scale + y); py++) {
      for (let px = Math.round(left * scale + x); px < Math.round((left + w) * scale + x); px++) {
        this.cover(px, py);
      }
    }
  }
  drawImage(source: CoverCanvas, ...at: number[]) {
    // The long form copies unscaled: the target width and height are dropped, and the transform is
    // ignored in both forms.
    const [sx, sy, sw, sh, dx, dy] =
      at.length === 2 ? [0, 0, source.width, source.height, Math.round(at[0]), Math.round(at[1])] : at;
    for (const pixel of source.covered) {
      const [x, y] = pixel.split(" ").map(Number);
      if (x >= sx && y >= sy && x < sx + sw && y < sy + sh) this.cover(x - sx + dx, y - sy + dy);
    }
  }
  getImageData(_x: number, _y: number, w: number, h: number) {
    const data = new Uint8ClampedArray(4 * w * h);
    for (const pixel of this.covered) {
      const [x, y] = pixel.split(" ").map(Number);
      // Sets alpha alone. The index holds only if `w` is the canvas's full width and the read
      // starts at 0, 0.
      data[4 * (y * w + x) + 3] = 255;
    }
    return { data };
  }
  private cover(x: number, y: number) {
    if (x >= 0 && y >= 0 && x < this.width && y < this.height) this.covered.add(`${x} ${y}`);
  }
}

beforeEach(() => {
  // Without a global `document`, `drawProp` would skip the sprites and call the fallback painter.
  vi.stubGlobal("document", { createElement: () => new CoverCanvas() });
});
afterEach(() => {
  vi.unstubAllGlobals();
});

test.each([1, 1.5, 2, 2.5])("a sprite covers the art and its outline at resolution %d", (res) => {
  const { ox, oy, w, h, sw, sh } = bakePropSprite((ctx) => ctx.fillRect(-10, -40, 20, 40), res, "#000")!;
  // At 1.5 this is round(2.175) = 2, so the sprite starts at -15 - 2 = -17 and is 30 + 4 = 34
  // pixels wide.
  const outline = Math.round(1.45 * res);
  const inPixels = [ox, oy, w, h].map((units) => Math.round(units * res));
  expect(inPixels).toEqual([-10 * res - outline, -40 * res - outline, sw, sh]);
  expect([sw, sh]).toEqual([20 * res + 2 * outline, 40 * res + 2 * outline]);
});

test("asking for blur in the body makes a glow pass, whose halo belongs to the sprite", () => {
  const passes: string[] = [];
  const paint = (ctx: Ctx, pass: PropPass) => {
    // In a body pass this write must read back as 0, which keeps the halo below out of the body.
    ctx.shadowBlur = 12;
    passes.push(`${pass} ${ctx.shadowBlur}`);
    ctx.fillRect(-2, -4, 4, 4);
    // What the blur would add on a real canvas.
    if (ctx.shadowBlur > 0) ctx.fillRect(-30, -60, 60, 90);
  };
  expect(bakePropSprite(paint, 1, "#000")).toMatchObject({ ox: -30, oy: -60, w: 60, h: 90 });
  expect(passes).toEqual(["body 0", "body 0", "glow 12"]);
});

const base = { a: 1, b: 0, c: 0, d: 1, e: 0, f: 0 } as DOMMatrixReadOnly;
/**
 * Rises with each frame and is never reset, so no two frames share a time.
 */
let clock = 0;

/** Draws the props as one frame and returns the alpha of each that appeared. */
function drawFrame(types: readonly string[], place: Partial<DecoItem> = {}, pixelScale = 1): number[] {
  const screen = new CoverCanvas();
  const alphas: number[] = [];
  screen.drawImage = () => {
    // Must be read during the call, as `drawProp` sets a faded alpha back to 1 afterwards.
    alphas.push(screen.globalAlpha);
  };
  clock++;
  for (const type of types) {
    // A new object each time, so sprites remembered per item never match and reuse has to come
    // from the shared store.
    const item = { x: 10, y: 10, type, s: 1, p: 0, hue: 0, ...place };
    drawProp(screen as unknown as Ctx, item, clock, "summer", base, "#000", pixelScale);
  }
  return alphas;
}

test("sprites are baked within a frame's budget, kept, and dropped for another resolution", () => {
  let now = 0;
  let bakeMs = 0;
  vi.spyOn(performance, "now").mockImplementation(() => {
    // Time moves only when it is asked for, so `bakeMs` sets how costly a bake seems.
    now += bakeMs;
    return now;
  });
  const types = Array.from({ length: 8 }, (_, i) => `box${i}`);
  const paint = vi.fn((ctx: Ctx) => {
    ctx.fillRect(-1, -2, 2, 2);
    return true;
  });
  registerProps({ art: Object.fromEntries(types.map((type) => [type, paint])) });

  // With time standing still a count limits the frame: six bakes, then the other two beside the
  // six kept.
  expect([drawFrame(types).length, drawFrame(types).length]).toEqual([6, 8]);
  const { length } = paint.mock.calls;
  drawFrame(types);
  expect(paint).toHaveBeenCalledTimes(length);

  bakeMs = 3;
  // Scale 2 makes the kept sprites useless, and slow bakes now allow one new sprite per frame.
  expect([drawFrame(types, {}, 2).length, drawFrame(types, {}, 2).length]).toEqual([1, 2]);
  expect(withoutBakeBudget(() => drawFrame(types, {}, 2)).length).toBe(8);
});

test("a failing painter is tried again in the next frame", () => {
  let fails = true;
  registerProps({
    art: {
      fragile(ctx) {
        if (fails) throw new Error("no paint");
        ctx.fillRect(-1, -2, 2, 2);
        return true;
      },
    },
  });
  // The error has to reach the caller without leaving an empty sprite behind for this type.
  expect(() => drawFrame(["fragile"])).toThrow("no paint");
  fails = false;
  expect(drawFrame(["fragile"]).length).toBe(1);
});

test.each([
  ["a character level with its foot", "low", 0, 0.05, 1],
  ["a character right behind it", "low", 0, 0.06, 0.5],
  ["a character beside it", "low", 1.1, 1, 1],
  ["a character far behind it", "low", 0, 1.8, 1],
  ["a character far behind a tall one", "high", 1.6, 3.5, 0.5],
])("%s: a prop's alpha", (_, type, right, behind, alpha) => {
  const art = (ctx: Ctx) => {
    ctx.fillRect(-1, -2, 2, 2);
    return true;
  };
  registerProps({ art: { low: art, high: art }, tall: ["high"] });
  // Smaller y is further back. The limits are exclusive: at size 1 a low prop fades for depths
  // between 0.05 and 1.8 and less than 1.1 sideways, a tall one up to 3.6 and 1.7.
  setPropOccluders([{ x: right, y: -behind }]);
  expect(drawFrame([type], { x: 0, y: 0 })).toEqual([alpha]);
});
