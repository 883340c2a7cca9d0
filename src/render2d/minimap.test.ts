/*
 * Runs `drawMinimap` against a fake context and checks the pixels and circles it produces.
 * `matchOnGrid` sets up a world with one red player, and `draw` returns what one call painted. The
 * grid size is global, so it is set before each world is made and put back after each test.
 */
import { afterEach, expect, test } from "vitest";
import { GRID, setGridSize } from "../core/tuning";
import type { Ctx } from "../scenery/types";
import { createEntity } from "../sim/entity";
import { emptyMatch } from "../sim/state";
import { setOwner } from "../sim/territory";
import type { MatchState } from "../sim/types";
import { generateWorld } from "../sim/world/generate";
import { drawMinimap } from "./minimap";

afterEach(() => setGridSize(120));

/** A match whose only player is red. */
function matchOnGrid(cells: number): MatchState {
  setGridSize(cells);
  const state = emptyMatch(generateWorld(7, 1));
  const look = { name: "", base: "#ff0000", light: "#ff8888", hat: "", species: "kid" };
  state.entities.push(createEntity({ id: 0, home: { x: 90, y: 90 }, look, isPlayer: true }));
  return state;
}

/** Draws the map, of so many pixels on a side, and returns them with all circles that lie over them. */
function draw(state: MatchState, size: number): { data: Uint8ClampedArray; circles: number[][] } {
  const circles: number[][] = [];
  let data = new Uint8ClampedArray();
  let scale = 1;
  const ctx = {
    createImageData: (w: number, h: number) => ({ width: w, data: new Uint8ClampedArray(4 * w * h) }),
    putImageData: (image: ImageData) => {
      // The minimap keeps one buffer and repaints it on later calls, so each result needs its own
      // copy.
      data = image.data.slice();
    },
    save() {},
    restore() {},
    scale: (factor: number) => {
      scale *= factor;
    },
    beginPath() {},
    // Centre and radius become fractions of the map's side: a radius of 3 gives 3 * 2 / 192 = 3 /
    // 96, exactly equal at both sizes.
    arc: (...circle: number[]) => circles.push(circle.slice(0, 3).map((length) => (length * scale) / size)),
    fill() {},
  };
  drawMinimap(ctx as unknown as Ctx, state, size);
  return { data, circles };
}

test.each([120, 180])("land and a takeover fill all pixels of their cells on a grid of %i", (cells) => {
  const state = matchOnGrid(cells);
  const size = 192;
  const greens = (xs: number[], y: number): number[] => {
    const { data } = draw(state, size);
    // Every fourth value from 1 is a green one, so the second filter's index counts pixels.
    return [...data.filter((_, at) => at % 4 === 1)].filter((_, pixel) => {
      // With 120 cells on 192 pixels, columns 8 and 9 both show cell 5, while other cells get a
      // single column.
      const x = Math.floor(((pixel % size) * cells) / size);
      return Math.floor((Math.floor(pixel / size) * cells) / size) === y && xs.includes(x);
    });
  };

  const home = state.world.spawns[0];
  const row = [-2, -1, 0, 1, 2].map((step) => home.x + step);
  // Taken before any cell is owned, as the reference for the tint.
  const bare = greens(row, home.y);
  for (let y = home.y - 2; y <= home.y + 2; y++) {
    for (const x of row) setOwner(state, y * GRID.w + x, 0);
  }
  const owned = greens(row, home.y);
  // Red has no green, so only the ground's 15% share remains.
  expect(owned).toEqual(bare.map((green) => Math.round(0.15 * green)));
  expect(greens([home.x + 8], home.y)[0]).toBeGreaterThan(2 * owned[0]);

  const taken = row.map((x) => home.y * GRID.w + x);
  state.aonSweeps.push({ from: 0, to: 0, cells: taken, at: 0, dur: 1, done: 0, keep: 0 });
  // Comparing the weakest flashing pixel with the strongest owned one catches any pixel left
  // unlit.
  expect(Math.min(...greens(row, home.y))).toBeGreaterThan(Math.max(...owned) + 50);
  // Cells before `done` no longer flash; their pixels, marked STALE by the flash, must get the
  // owner's tint again.
  state.aonSweeps[0].done = row.length;
  expect(greens(row, home.y)).toEqual(owned);
});

test("players and the revive post are as large on a sharper map", () => {
  const state = matchOnGrid(170);
  state.shop = { x: 40, y: 60 };
  const { circles } = draw(state, 96);
  // A player's plain dot takes two circles, and the revive post the other two.
  expect(circles).toHaveLength(4);
  expect(draw(state, 192).circles).toEqual(circles);
});
