/*
 * Checks when pieces of ground are painted, kept and dropped, without a browser: stubs stand in
 * for the canvas and image data, so only the bookkeeping counts. The cache, the current world and
 * the frame counter live in the tested module and carry over from one test to the next.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { setGridSize } from "../../core/tuning";
import type { WorldMap } from "../../sim/types";
import { themeFor } from "../../sim/world/themes";
import { bakeGroundChunks, beginGroundFrame, groundChunksReady, withGroundChunks } from "./groundChunks";
import { terrainFields } from "./terrainFields";

/** 10 x 10 pieces of ground. */
const SIDE = 160;

/** A canvas that takes every call and does nothing. */
function deadCanvas() {
  const canvas = { width: 0, height: 0, getContext: () => ctx };
  const known: Record<string | symbol, unknown> = {
    canvas,
    // The painters call addColorStop on the result, which the do-nothing default below would leave
    // undefined.
    createRadialGradient: () => ({ addColorStop() {} }),
  };
  // Properties that are set land in `known` and can be read back; any other name yields a function
  // that does nothing.
  const ctx = new Proxy(known, { get: (target, key) => target[key] ?? (() => {}) });
  return canvas;
}

class DeadImage {
  readonly data: Uint8ClampedArray;
  constructor(
    readonly width: number,
    readonly height: number,
  ) {
    this.data = new Uint8ClampedArray(4 * width * height);
  }
}

beforeAll(() => {
  setGridSize(SIDE);
  vi.stubGlobal("document", { createElement: deadCanvas });
  vi.stubGlobal("ImageData", DeadImage);
});

afterAll(() => {
  setGridSize(120);
  vi.unstubAllGlobals();
});

/** Nothing but open sea. */
function emptyWorld(): WorldMap {
  const mask = new Uint8Array(SIDE * SIDE);
  return { theme: themeFor("island"), land: mask, sand: mask, region: mask, deco: [] } as unknown as WorldMap;
}

test("ground is painted ahead within the budget, for the world drawn last alone", () => {
  const world = emptyWorld();
  const other = emptyWorld();
  // No frame has begun yet, so there is no current world: nothing is painted, and the ground
  // counts as ready. This holds only while no earlier test has begun a frame.
  bakeGroundChunks(world, 0, 15, 0, 15, Infinity);
  expect(groundChunksReady(world, 0, 15, 0, 15)).toBe(true);

  beginGroundFrame(world, 0.5);
  // With a budget of 0 the painting loop isn't entered even once.
  bakeGroundChunks(world, 0, 15, 0, 15, 0);
  bakeGroundChunks(other, 0, 15, 0, 15, Infinity);
  expect(groundChunksReady(world, 0, 15, 0, 15)).toBe(false);

  // An endless budget stops when no piece is missing in the range and its ring. Cells 0 to 15 are
  // piece 0, so the ring adds piece 1, up to cell 31.
  bakeGroundChunks(world, 0, 15, 0, 15, Infinity);
  expect(groundChunksReady(world, 0, 31, 0, 31)).toBe(true);
  expect(groundChunksReady(world, 0, 32, 0, 31)).toBe(false);
  // Beyond the world the range is empty, so nothing is missing.
  expect(groundChunksReady(world, 400, 500, 0, 31)).toBe(true);

  beginGroundFrame(world, 0.75);
  expect(groundChunksReady(world, 0, 15, 0, 15)).toBe(false);
});

test("the cache grows while everything is in sight, then drops what was out of sight for longest", () => {
  const world = emptyWorld();
  const fields = terrainFields(world);
  const draw = (y0: number, y1: number) => {
    let drawn: readonly { canvas: HTMLCanvasElement }[] = [];
    beginGroundFrame(world, 0.5);
    withGroundChunks(fields, { x0: 0, x1: SIDE - 1, y0, y1 }, 0, (chunks) => {
      drawn = chunks;
    });
    return drawn.map(({ canvas }) => canvas);
  };
  const first = draw(0, 127);
  // 8 rows of 10 pieces exceed the cache's 72, but all were used in this frame, so none may go.
  expect(first).toHaveLength(80);
  expect(first.every((canvas) => canvas.width > 0)).toBe(true);

  // A piece can be dropped once its last use lies more than two frames back; these frames age the
  // top row.
  for (let frame = 0; frame < 3; frame++) draw(16, 127);
  draw(16, 143);
  // Ten new pieces took the place of the ten in the top row.
  expect(first.map((canvas) => canvas.width > 0)).toEqual(first.map((_, i) => i >= 10));
  expect(groundChunksReady(world, 0, SIDE - 1, 16, 143)).toBe(true);
});
