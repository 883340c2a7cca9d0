/*
 * Runs the capture wave and the particles step by step on small boards, checking their cells,
 * counts and end.
 */
import { expect, test } from "vitest";
import { ageEffects, MAX_PARTICLES, spawnParticles, startPaintWave } from "./effects";
import { standAt, testBoard } from "./lab/testBoard";

test("the capture wave knows its runs, and its edge sparks once", () => {
  const state = testBoard(["......", ".0000.", "000000"]);
  const player = state.entities[0];
  standAt(player, 1, 1);
  const captured = [7, 8, 9, 10, 12, 13, 14, 15, 16, 17];
  startPaintWave(state, player, captured);
  const wave = state.paintWave!;
  expect(wave.runs).toEqual([7, 10, 12, 17]);
  expect([wave.x0, wave.y0, wave.x1, wave.y1]).toEqual([0, 1, 5, 2]);
  // The captured cell farthest from the player at 1, 1 is 5, 2, so the reach is √17 + 0.8, about
  // 4.92.
  expect(wave.reach).toBeCloseTo(Math.hypot(4, 1) + 0.8);

  const edge = wave.sparks.length;
  expect(edge).toBe(6);
  let sparks = 0;
  while (state.paintWave) {
    state.fxTime += 0.05;
    // Emptied before each step, so the length afterwards counts just the sparks of that step.
    state.particles.length = 0;
    ageEffects(state, 0.05);
    sparks += state.particles.length;
  }
  expect(sparks).toBe(edge);
});

test("particles keep their bound and leave at the end of their life", () => {
  const state = testBoard(["."]);
  // A count of 3.2 makes four particles, and an empty colour list is accepted.
  spawnParticles(state, 0, 0, [], 3.2);
  expect(state.particles).toHaveLength(4);
  spawnParticles(state, 0, 0, ["#ff0000"], 1000);
  expect(state.particles).toHaveLength(MAX_PARTICLES);
  ageEffects(state, 1.2);
  expect(state.particles).toEqual([]);
});
