/*
 * Checks that world generation gives a fixed result and keeps the rules that play depends on. The
 * worlds are built once while the module loads and shared between tests, so a test must not change
 * them. Later tests build their own with other seeds, counts or grid sizes.
 */
import { afterEach, expect, test } from "vitest";
import { fnv1a } from "../../core/hash";
import { setGridSize } from "../../core/tuning";
import { modeSize, modeWorld } from "../lab/modeWorlds";
import type { Point } from "../types";
import { generateWorld, pickSpawnPoints } from "./generate";
import { WORLD_THEMES } from "./themes";

const WORLDS = Object.keys(WORLD_THEMES).map((id) => modeWorld(id));

const distance = (a: Point, b: Point): number => Math.sqrt((a.x - b.x) ** 2 + (a.y - b.y) ** 2);

// pickSpawnPoints reads the shared grid size on each call, so a size of 40 left behind would leak
// into later tests.
afterEach(() => setGridSize(120));

/**
 * Clients build their worlds themselves: one that draws differently plays on another map. A change that is meant
 * to move a world renews the file with `vitest -u`.
 */
test("every world stays as it is", async () => {
  const hash = (...parts: unknown[]): string => fnv1a(JSON.stringify(parts)).toString(16).padStart(8, "0");
  const rows = WORLDS.map(({ id, land, sand, shore, region, spawns, deco }) => {
    const masks = [land, sand, shore, region].map((mask) => mask.join(""));
    // Separate hashes show whether land, spawn points or props moved.
    return `${id.padEnd(10)} land ${hash(masks)}  spawns ${hash(spawns)}  props ${hash(deco)}`;
  });
  await expect(`${rows.join("\n")}\n`).toMatchFileSnapshot("worldHashes.txt");
});

test.each(WORLDS.map((world) => [world.id, world] as const))("%s is fit to play on", (id, world) => {
  const { land, spawns, deco, connectivity, spawnReport, theme } = world;
  expect(connectivity).toMatchObject({ patches: 1, mainRatio: 1 });
  expect(spawns).toHaveLength(8);
  // Can fail when spreadSet chose the points, since it spreads them without enforcing the spacing.
  expect(spawnReport.achieved).toBeGreaterThanOrEqual(spawnReport.minDistance);

  const size = modeSize(id);
  for (const { x, y, type } of deco) {
    expect(Math.min(...spawns.map((spawn) => distance(spawn, { x, y })))).toBeGreaterThanOrEqual(8);
    const { zone } = theme.objects.find((entry) => entry.type === type)!;
    // Props stand at fractions of a cell: with size 120, x 12.7 and y 3.2 give cell 3 * 120 + 12 =
    // 372.
    expect(land[Math.floor(y) * size + Math.floor(x)]).toBe(zone === "shore" ? 0 : 1);
  }
  expect(deco.map(({ y }) => y)).toEqual(deco.map(({ y }) => y).sort((a, b) => a - b));
});

test("places as many props as the theme and the grid ask for", () => {
  const count = (id: string): number => WORLDS.find((world) => world.id === id)!.deco.length;
  expect([count("island"), count("park")]).toEqual([280, 80]);
  const park = WORLDS.find(({ id }) => id === "park")!;
  for (const type of Object.keys(park.theme.landmarks!)) {
    expect(park.deco.filter((item) => item.type === type)).toHaveLength(4);
  }
});

test("the spawn seed moves spawn points and props, not the land", () => {
  const world = modeWorld("candy");
  const other = modeWorld("candy", 7, 8);
  expect(other.land).toEqual(world.land);
  expect(other.spawns).not.toEqual(world.spawns);
  // Props draw from the world's seed, yet they move too: other spawn points reject other
  // positions, which shifts the later draws.
  expect(other.deco).not.toEqual(world.deco);
});

test("takes 1 to 16 spawn points and knows no other worlds", () => {
  expect(generateWorld(7, 0).spawns).toHaveLength(1);
  expect(generateWorld(7, 20).spawns).toHaveLength(16);
  // Plain objects inherit "constructor", so a lookup that accepts inherited keys would not fall
  // back to the island.
  expect(generateWorld(7, 8, 7, "constructor").id).toBe("island");
});

test.each([
  ["a strip too thin to stand clear: its first cell", 3, { x: 4, y: 20 }],
  ["the sea: the grid's centre", 0, { x: 20, y: 20 }],
])("finds a spawn point on %s", (_, rows, spawn) => {
  setGridSize(40);
  const land = new Uint8Array(1600);
  for (let y = 20; y < 20 + rows; y++) land.fill(1, y * 40 + 4, y * 40 + 36);
  // Passing land as sand too rules out every regular candidate and forces the last fallback.
  expect(pickSpawnPoints(land, land, 4, 7).spawns).toEqual([spawn]);
});
