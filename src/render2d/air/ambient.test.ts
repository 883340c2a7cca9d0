/*
 * Checks that a view drawn in bands of five rows gets the same pictures at the same places as one
 * flat pass. Fake contexts turn each drawImage call into a line of text, and the two lists are
 * compared.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { GRID } from "../../core/tuning";
import type { Ctx } from "../../scenery/types";
import { generateWorld } from "../../sim/world/generate";
import { drawAmbientParticles } from "./ambient";

/** Notes where pictures go, and does nothing else. */
function notingContext(notes: string[]): Ctx {
  const matrix = { a: 1, b: 0, c: 0, d: 1, e: 0, f: 0 };
  const gradient = { addColorStop() {} };
  let moved = "";
  const known: Record<string | symbol, unknown> = {
    canvas: { width: 1, height: 1 },
    getTransform: () => matrix,
    createLinearGradient: () => gradient,
    createRadialGradient: () => gradient,
    translate: (x: number, y: number) => {
      // Turned sprites are drawn at a local origin, so the note needs the last translation to tell
      // them apart.
      moved = `${x} ${y}`;
    },
    restore: () => {
      moved = "";
    },
    setTransform: () => {
      moved = "";
    },
    drawImage: (_image: unknown, ...place: number[]) => notes.push(`${moved} ${place.join(" ")}`),
  };
  // Whatever is not listed above reads as a function that does nothing.
  return new Proxy(known, { get: (target, key) => target[key] ?? (() => {}) }) as unknown as Ctx;
}

beforeEach(() => {
  vi.stubGlobal("document", { createElement: () => ({ getContext: () => notingContext([]) }) });
});
afterEach(() => {
  vi.unstubAllGlobals();
});

test.each(["pirate", "ice", "darkcastle", "summer"])("bands of %s show every particle once", (worldId) => {
  // Bats that circle a prop may show in two bands.
  const world = { ...generateWorld(7, 1, 7, worldId), deco: [] };
  for (const clock of [3, 47]) {
    const whole: string[] = [];
    const inBands: string[] = [];
    drawAmbientParticles(notingContext(whole), world, -30, GRID.w + 30, -30, GRID.h + 30, clock);
    for (let row = -30; row < GRID.h + 30; row += 5) {
      // Meteors skip bands marked 1, so marking just the first band 2 draws them once.
      const band = row > -30 ? 1 : 2;
      drawAmbientParticles(notingContext(inBands), world, -30, GRID.w + 30, row, row + 5, clock, band);
    }
    // Two empty lists would be equal too.
    expect(whole.length).toBeGreaterThan(30);
    expect(inBands.sort()).toEqual(whole.sort());
  }
});
