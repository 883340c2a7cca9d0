/*
 * Checks the colour helpers, the frame clock, the choice of bake scale and the bake cache. The
 * cache keeps its groups and pixel total at module level, so they carry over from test to test,
 * and the exact totals below count on nothing having been baked before.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { mixColor, parseColor } from "./artKit";
import {
  BAKE_BUDGET_PX,
  type BakedImage,
  type BakeGroup,
  bakedPixels,
  bakeGroup,
  bakePart,
  bakeScale,
  nextBakeFrame,
} from "./bakeCache";
import { accessoryFrame, shadeColor, shadeHex } from "./wearKit";

test.each([
  ["#ABC", [170, 187, 204]],
  [" 102030 ", [16, 32, 48]],
  ["rgba(10, 20,30,0.5)", [10, 20, 30]],
  ["red", [128, 128, 128]],
])("the colour %s", (text, rgb) => {
  expect(parseColor(text)).toEqual(rgb);
});

test("tones stay colours beyond their ends", () => {
  expect(mixColor("#000000", "#ffffff", 0.5)).toBe("#808080");
  expect(mixColor("#000000", "#ffffff", 1.5)).toBe("#ffffff");
  expect(shadeColor("#808080", 0.5)).toBe("rgb(192, 192, 192)");
  expect(shadeColor("abc", 0.5)).toBe("abc");
  expect(shadeColor("", 0.5)).toBe("#808080");
  expect(shadeHex("#808080", 0.5)).toBe("#c0c0c0");
});

test("accessories move ten frames a second, also before the clock's zero", () => {
  // -0.05 s floors to frame -1, which wraps to 11; 1.2 s is frame 12, which wraps to 0.
  expect([0.05, 0.1, 1.15, 1.2, -0.05].map(accessoryFrame)).toEqual([0, 1, 11, 0, 11]);
});

test.each([
  [0.2, 0.5],
  [1, 1],
  [1.2, Math.SQRT2],
  // The product of a chain of transforms.
  [2.0000000000000004, 2],
  [3, 4],
  [20, 8],
])("a zoom of %s bakes at %s", (zoom, scale) => {
  // With a = 0 the context is turned a quarter, so the zoom must come from the length of the whole
  // column.
  expect(bakeScale({ getTransform: () => ({ a: 0, b: zoom }) })).toBeCloseTo(scale);
});

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["performance"] });
});
afterEach(() => {
  vi.useRealTimers();
});

const image = (px: number): BakedImage => ({ canvas: null!, x: 0, y: 0, w: 1, h: 1, px });

/** Draws a look whose only part has this many pixels. */
function drawLook(key: string, px: number): BakeGroup {
  // Must come first: bakeGroup stamps the group with the counter and time set here.
  nextBakeFrame();
  const group = bakeGroup(key);
  bakePart(group, "part", () => image(px));
  return group;
}

test("looks drawn longest ago leave when the budget is spent, and none that is on screen", () => {
  const third = BAKE_BUDGET_PX / 3;
  const [first, second] = [drawLook("a", third), drawLook("b", third)];
  vi.advanceTimersByTime(5000);
  // The part is already stored, so this adds no pixels and only renews the look's last use.
  drawLook("a", third);
  // One pixel over the budget starts eviction; dropping "b" leaves 8,000,001, below the 8,400,000
  // at which it stops.
  const last = drawLook("c", third + 1);
  expect([first.dead, second.dead, last.dead]).toEqual([false, true, false]);

  vi.advanceTimersByTime(5000);
  nextBakeFrame();
  // A bake inside another one may evict the group that is being filled.
  bakePart(first, "outer", () => {
    drawLook("d", BAKE_BUDGET_PX);
    return image(1000);
  });
  expect(first.dead).toBe(true);
  expect(bakedPixels()).toBe(BAKE_BUDGET_PX);
});

test("a part with nothing to show is tried once", () => {
  const make = vi.fn(() => null);
  const group = bakeGroup("empty");
  bakePart(group, "part", make);
  bakePart(group, "part", make);
  expect(make).toHaveBeenCalledOnce();
});
