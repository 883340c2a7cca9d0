/*
 * Draws props onto a recording context through the shared fallback painter, then checks which
 * colours were used and what state was left behind. Importing classicProps for its side effect
 * registers that painter, so the import must stay although nothing is taken from it.
 */
import { expect, test } from "vitest";
import { fallbackPropPainter } from "../propSprites";
import { recorder } from "../testRecorder";
import type { PropPass } from "../types";
import "./classicProps";
import { CLASSIC_GROUPS } from "./classicThemed";

function paint(type: string, worldId: string, pass: PropPass | null = null, hue = 0.5) {
  const { ctx, colors, left } = recorder();
  fallbackPropPainter!(ctx, { type, x: 3, y: 4, s: 1, p: 0, hue }, 2, worldId, pass);
  return { colors, left };
}

test("every themed prop paints and leaves the frame as it found it", () => {
  // No group lists "pirate", so that world reaches the group without `worlds`.
  for (const { worlds = ["pirate"], props } of CLASSIC_GROUPS) {
    // "anything" is no listed prop, which makes the group's `other` drawing run too.
    for (const type of [...Object.keys(props), "anything"]) {
      const { colors, left } = paint(type, worlds[0]);
      expect({ type, ...left }).toEqual({ type, frames: 0, blur: 0 });
      expect(colors.has(undefined)).toBe(false);
    }
  }
});

test("a prop casts a shadow of its own in the match and none in a sprite", () => {
  const shadow = "rgba(20, 70, 60, 0.18)";
  for (const type of ["palm", "igloo"]) {
    expect(paint(type, "ice").colors.has(shadow)).toBe(true);
    expect(paint(type, "ice", "body").colors.has(shadow)).toBe(false);
  }
});

// "constructor" is a name that plain objects inherit; its row fails if the lookup takes inherited
// keys.
test.each([
  ["igloo", "park", 0.5, "#fff3bd"],
  ["lighthouse", "pirate", 0.5, "#64faff"],
  ["constructor", "volcano", 0.5, "#2f2b34"],
  ["coral", "underwater", 0.8, "#8f7dff"],
  ["flower", "summer", 0.99, "#7be3ff"],
  ["boat", "summer", 0.5, "#ffe2a8"],
])("%s in the world %s with hue %d shows %s", (type, worldId, hue, color) => {
  expect(paint(type, worldId, null, hue).colors.has(color)).toBe(true);
});
