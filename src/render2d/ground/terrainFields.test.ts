/*
 * Checks the terrain fields on small hand-made worlds: distances to land, the blurred coast and
 * the lists of props by piece of ground. Each world is built from a list of land cells and run
 * through `terrainFields`, whose results are then read at chosen cells or samples. The grid size
 * is shared state, so it is set before the tests and changed again after them.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { setGridSize } from "../../core/tuning";
import type { DecoItem, WorldMap } from "../../sim/types";
import { themeFor } from "../../sim/world/themes";
import { chunkKey } from "./groundGrid";
import { sampleLand2x, terrainFields } from "./terrainFields";

const SIDE = 80;

beforeAll(() => setGridSize(SIDE));
afterAll(() => setGridSize(120));

/**
 * Makes a new land array on every call. `terrainFields` compares that array by identity, so each
 * world here gets fields of its own instead of the previous one's.
 */
function worldOf(landCells: number[], deco: DecoItem[] = []): WorldMap {
  const land = new Uint8Array(SIDE * SIDE);
  for (const cell of landCells) land[cell] = 1;
  const empty = new Uint8Array(SIDE * SIDE);
  return {
    id: "island",
    theme: themeFor("island"),
    land,
    sand: empty,
    region: empty,
    deco,
  } as unknown as WorldMap;
}

test("the distance to the land grows with the way around, up to 64", () => {
  const { dist } = terrainFields(worldOf([5 * SIDE + 5]));
  const at = (x: number, y: number) => dist[y * SIDE + x];
  expect([at(5, 5), at(6, 5), at(5, 4), at(4, 4), at(6, 6)]).toEqual([
    0,
    1,
    1,
    expect.closeTo(Math.SQRT2, 4),
    expect.closeTo(Math.SQRT2, 4),
  ]);
  // Four cells across and two down: two diagonal steps and two straight ones, about 4.83.
  expect(at(9, 7)).toBeCloseTo(2 + 2 * Math.SQRT2, 3);
  expect(at(79, 5)).toBe(64);
  expect(terrainFields(worldOf([])).dist.every((value) => value === 64)).toBe(true);
});

test("the coast lies on the border of the land cells", () => {
  const half = Array.from({ length: SIDE * SIDE }, (_, cell) => cell).filter((cell) => cell % SIDE < 40);
  const fields = terrainFields(worldOf(half));
  // Sample 79 is the last on land and 80 the first on water; halfway between them the symmetric
  // blur gives 0.5.
  expect(sampleLand2x(fields, 2 * 40 - 0.5, 80)).toBeCloseTo(0.5, 5);
  // Three blur passes reach six samples, or three cells, so four cells from the coast the field is
  // flat again.
  expect(sampleLand2x(fields, 2 * 36 - 0.5, 80)).toBeCloseTo(1, 2);
  expect(sampleLand2x(fields, 2 * 44 - 0.5, 80)).toBeCloseTo(0, 2);
  expect(sampleLand2x(fields, -9, 80)).toBe(0);
});

test("props are listed with every piece of ground that their shadow may touch", () => {
  const prop = (x: number, y: number): DecoItem => ({ x, y, type: "palm", s: 1, p: 0, hue: 0 });
  const { decoByChunk } = terrainFields(worldOf([], [prop(15, 15), prop(24, 8), prop(2, 8)]));
  expect(decoByChunk.get(chunkKey(0, 0))).toEqual([0, 2]);
  expect(decoByChunk.get(chunkKey(1, 0))).toEqual([0, 1]);
  expect(decoByChunk.get(chunkKey(1, 1))).toEqual([0]);
});
