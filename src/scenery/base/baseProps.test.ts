/*
 * Runs the painters of the base props against a recording context and checks what they leave
 * behind, which colours they use and how they ask for a halo. Each test goes through `paint`,
 * which returns the recorder's findings together with the painter's own answer as `done`. A new
 * recorder for each call keeps the colours of one painting out of the next.
 */
import { expect, test } from "vitest";
import { recorder } from "../testRecorder";
import type { Ctx, PropPass } from "../types";
import { BASE_PROP_PAINTERS, paintBaseProp } from "./baseProps";

function paint(id: string, hue: number, worldId = "summer", pass: PropPass = "body") {
  const { ctx, ...seen } = recorder();
  return { ...seen, done: BASE_PROP_PAINTERS.get(id)!(ctx, hue, worldId, pass) };
}

test("every base prop paints in all its variants and leaves frame and blur as it found them", () => {
  expect(BASE_PROP_PAINTERS.size).toBe(53);
  for (const id of BASE_PROP_PAINTERS.keys()) {
    for (const hue of [0, 0.3, 0.5, 0.7, 0.999]) {
      const { done, left, colors } = paint(id, hue);
      expect({ id, done, ...left }).toEqual({ id, done: true, frames: 0, blur: 0 });
      expect(colors.has(undefined)).toBe(false);
    }
  }
  // The lookup in the map finds nothing for this name, which plain objects inherit, so no painter
  // runs and an empty object will do as the context.
  expect(paintBaseProp({} as Ctx, "constructor", 0.5)).toBe(false);
});

// Colours tell which variant was chosen: rock in the jungle shows #5fae4a at hue 0.1 but #98a6b1
// at 0.5.
test.each([
  ["tree", 0.5, "cloud", "#6bbf7c", "#3f9a41"],
  ["tree", 0.5, "constructor", "#e8423a", "#ffe4f0"],
  ["tree", 0.9, "island", "#ffe4f0", "#e8423a"],
  ["rock", 0.1, "jungle", "#5fae4a", "#e0a787"],
  ["rock", 0.5, "jungle", "#98a6b1", "#5fae4a"],
  ["rock", 0.9, "sunset", "#e0a787", "#5fae4a"],
  ["cliffrock", 0.5, "island", "#e0a787", "#d6dde2"],
  ["daisy", 0.5, "magic", "#ffe2ef", "#fff0a8"],
  ["daisy", 0.7, "magic", "#fff0a8", "#ffe2ef"],
  ["flower", 0.99, "island", "#5fd3f5", "#ff5fa5"],
  ["ancientstone", 0.5, "cosmic", "#ff8ae4", "#79fff2"],
  ["beachhut", 0.9, "summer", "#9fe3f0", "#ef5d75"],
  ["flag", 0.7, "pirate", "#7e2a2a", "#f2ead6"],
])("%s of hue %d in %s shows %s and not %s", (id, hue, worldId, shown, missing) => {
  const { colors } = paint(id, hue, worldId);
  expect([colors.has(shown), colors.has(missing)]).toEqual([true, false]);
});

test.each(["chest", "coin"])("the gold of a %s asks for a halo, but is blurred in it only", (id) => {
  expect(paint(id, 0.5).halo).toEqual({ asked: true, shapes: 0 });
  expect(paint(id, 0.5, "pirate", "glow").halo.shapes).toBeGreaterThan(0);
});
