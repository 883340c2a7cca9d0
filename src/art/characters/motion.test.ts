/*
 * Checks how the yaws, view, gait weight and scale of a draw state react as an entity moves
 * through time. Draws at 60 a second are simulated by hand: `standing` makes the first one at
 * position 0 and second 1, and `walk` goes on from exactly there, so it needs an entity that was
 * drawn before. Both look the state up by its entity, which is how the motion carries over from
 * one helper to the other.
 */
import { expect, test } from "vitest";
import { drawStateFor } from "./drawState";
import { facing, sheetEntity } from "./gallery/sheetKit";
import { advanceMotion } from "./motion";
import type { CharacterDrawState, DrawableEntity } from "./types";

const FRAME = 1 / 60;

/** Walks for some frames at `speed` cells a second, and returns the state after each. */
function walk(entity: DrawableEntity, dx: number, dy: number, frames: number, speed = 6) {
  const seen: Pick<CharacterDrawState, "yaw" | "bodyYaw" | "facing" | "view">[] = [];
  const state = drawStateFor(entity, 1);
  for (let frame = 1; frame <= frames; frame++) {
    const way = frame * FRAME * speed;
    advanceMotion(state, entity, dx * way, dy * way, 1 + frame * FRAME);
    // The state is changed in place, so its values have to be copied after each frame.
    seen.push({ yaw: state.yaw, bodyYaw: state.bodyYaw, facing: state.facing, view: state.view });
  }
  return seen;
}

function standing(species: string, worn: Partial<DrawableEntity> = {}): DrawableEntity {
  const entity = sheetEntity(species, worn);
  advanceMotion(drawStateFor(entity, 1), entity, 0, 0, 1);
  return entity;
}

test("a character that sets off to the right turns its head first, then its body", () => {
  const seen = walk(standing("kid"), 1, 0, 12);
  // Closing 19% of the 90 degree gap would give 17.5, but the cap allows only 820 / 60 = 13.7 in
  // one frame.
  expect(seen[0].yaw).toBeCloseTo(13.7, 1);
  expect(seen[0].facing).toBe(1);
  expect(seen.findIndex(({ view }) => view === "side")).toBe(6);
  expect(seen[5].bodyYaw).toBeCloseTo(29, 0);
  expect(seen[11].yaw).toBeCloseTo(83, 0);
});

test("turning back passes the front one way and the back the other", () => {
  const toLeft = walk(standing("kid", facing(90)), -1, 0, 8).map(({ yaw }) => Math.abs(yaw));
  // Both half turns run toward smaller angles: from 90 down through 0, and from -90 down past
  // -180.
  expect(Math.max(...toLeft)).toBeLessThan(90);
  const toRight = walk(standing("kid", facing(-90)), 1, 0, 8).map(({ yaw }) => Math.abs(yaw));
  expect(Math.min(...toRight)).toBeGreaterThan(90);
});

test("what has no other side never turns away", () => {
  for (const species of ["octopus", "ghost", "car", "donut"]) {
    const up = walk(standing(species), 0, -1, 60);
    expect(up.every(({ view, yaw }) => view === "front" && Math.abs(yaw) < 0.001)).toBe(true);
    expect(walk(standing(species), 1, 0, 60).at(-1)!.yaw).toBeCloseTo(40, 1);
  }
});

test("pauses and teleports are no motion", () => {
  const entity = standing("kid");
  const state = drawStateFor(entity, 1);
  // A pause of 0.4 seconds makes the time step 0; the next call has a normal step but covers 29.5
  // cells.
  advanceMotion(state, entity, 0.5, 0, 1.4);
  expect(state.move).toBe(0);
  advanceMotion(state, entity, 30, 0, 1.4 + FRAME);
  expect(state.move).toBe(0);
  expect(state.yaw).toBe(0);
});

test("a new hat or another zoom leaves the motion alone", () => {
  const entity = standing("kid");
  walk(entity, 1, 0, 30);
  const before = drawStateFor(entity, 1);
  entity.hat = "live-party";
  const after = drawStateFor(entity, 4);
  expect(after.g).not.toBe(before.g);
  expect(after).toMatchObject({ s: 4, yaw: before.yaw, phase: before.phase, facing: 1, view: "side" });
});

test("a breathing camera does not change the scale of baked parts", () => {
  const entity = sheetEntity("kid");
  const scales = [1.9, 2.1, 1.9, 2.17, 2.3, 1.9].map((zoom) => drawStateFor(entity, zoom).s);
  // Scales come in steps: 2.17 still gives 2, while 2.3 gives 2.83.
  expect(scales.map((s) => Number(s.toFixed(2)))).toEqual([2, 2, 2, 2, 2.83, 2]);
});

test("unknown species and broken colours still give a body", () => {
  // Plain objects inherit a `constructor` property, so this name also checks that the species
  // lookup ignores inherited keys.
  const state = drawStateFor(sheetEntity("constructor", { base: "red", light: "url(x)" }), 1);
  expect(state.rig.id).toBe("kid");
  expect(state.pal.base).toMatch(/^#[0-9a-f]{6}$/);
  expect(state.pal.light).toMatch(/^#[0-9a-f]{6}$/);
});
