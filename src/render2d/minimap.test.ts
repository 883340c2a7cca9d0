import { afterEach, expect, test } from "vitest";
import { GRID, setGridSize } from "../core/tuning";
import type { Ctx } from "../scenery/types";
import { createEntity } from "../sim/entity";
import { emptyMatch } from "../sim/state";
import { setOwner } from "../sim/territory";
import { generateWorld } from "../sim/world/generate";
import { drawMinimap } from "./minimap";

afterEach(() => setGridSize(120));

test("a player's land and a takeover show at their place on any grid", () => {
  setGridSize(180);
  const size = 96;
  const state = emptyMatch(generateWorld(7, 1));
  const look = { name: "", base: "#ff0000", light: "#ff8888", hat: "", species: "kid" };
  const player = createEntity({ id: 0, home: { x: 90, y: 90 }, look });
  player.alive = false;
  state.entities.push(player);
  const pixelAt = (x: number, y: number): number[] => {
    let pixel: number[] = [];
    const ctx = {
      createImageData: (w: number, h: number) => ({ width: w, data: new Uint8ClampedArray(4 * w * h) }),
      putImageData({ data }: ImageData) {
        const at = 4 * (Math.floor((y / GRID.h) * size) * size + Math.floor((x / GRID.w) * size));
        pixel = [...data.slice(at, at + 4)];
      },
    };
    drawMinimap(ctx as unknown as Ctx, state, size);
    return pixel;
  };

  const land = state.world.spawns[0];
  const bare = pixelAt(land.x, land.y);
  for (let y = land.y - 2; y <= land.y + 2; y++) {
    for (let x = land.x - 2; x <= land.x + 2; x++) setOwner(state, y * GRID.w + x, 0);
  }
  const owned = pixelAt(land.x, land.y);
  expect(owned[0]).toBeGreaterThan(210);
  expect(owned[1]).toBeCloseTo(0.15 * bare[1], -0.5);
  expect(pixelAt(land.x + 8, land.y)[1]).toBeGreaterThan(2 * owned[1]);

  const cells = [land.y * GRID.w + land.x];
  state.aonSweeps.push({ from: 0, to: 0, cells, at: 0, dur: 1, done: 0, keep: 0 });
  expect(pixelAt(land.x, land.y)[1]).toBeGreaterThan(owned[1] + 50);
  state.aonSweeps[0].done = 1;
  expect(pixelAt(land.x, land.y)).toEqual(owned);
});
