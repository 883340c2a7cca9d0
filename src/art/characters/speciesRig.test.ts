/*
 * Pins the built rigs to fixed numbers and rules. Each case goes through speciesRig, so the branch
 * for the species, the defaults and the layout are checked together. A changed length in any of
 * them shows up here as a shifted height or width.
 */
import { expect, test } from "vitest";
import { SPECIES } from "../../data/catalogue/species";
import { headTopY, speciesFloats, speciesRig } from "./speciesRig";

test.each([
  ["kid", -4.5, -17.5, -29.4, -42.9],
  ["atlas", -6.5, -21.5, -32.9, -45.9],
  ["titanbloom", -6.5, -23.5, -34.9, -47.9],
  ["milo", -4, -16, -27.6, -40.8],
  ["fox", -3, -16, -28.4, -42.4],
  ["penguin", -2.5, -15.5, -27.9, -41.9],
  ["flamingo", -13.5, -25.5, -42.5, -53],
  ["crab", -3.5, -12.5, -18.5, -29.5],
  ["bot", -4.5, -18, -30.2, -43.2],
  ["spacebot", -2, -15.5, -27.7, -40.7],
  ["greenalien", -5, -16.5, -30.4, -45.9],
  ["slime", 5, -9, -12, -29],
  ["car", 1, -13, -12, -25],
  ["donut", -1.5, -15.5, -16.5, -31.5],
  ["cloudy", -2, -14, -21.5, -35],
  ["ghost", -4, -18, -22, -36],
  ["octopus", -4, -18, -15.5, -29],
])("%s stands on the ground line with its head on its shoulders", (species, hip, shoulder, head, top) => {
  const rig = speciesRig(species);
  const layout = [rig.hipY, rig.shoulderY, rig.headCY, headTopY(rig)];
  // Rounding to tenths drops floating point noise, so sums such as -17.5 - 13.5 + 1.6 compare
  // equal to -29.4.
  expect(layout.map((y) => Math.round(y * 10) / 10)).toEqual([hip, shoulder, head, top]);
});

test("a species that nobody knows is drawn as the kid", () => {
  // "constructor" is a name that a lookup in a plain object would find on its prototype.
  for (const unknown of ["", "nobody", "constructor"]) {
    expect(speciesRig(unknown)).toEqual({ ...speciesRig("kid") });
  }
});

test("every species has a gait that fits how it stands", () => {
  for (const [id, { family }] of SPECIES) {
    const { hover, loco } = speciesRig(id);
    expect(loco === "float", id).toBe(hover);
    if (family === "ANIMALS") expect(hover, id).toBe(false);
  }
  expect(speciesRig("slime")).toMatchObject({ hover: false, loco: "squish" });
  expect(speciesFloats("slime")).toBe(true);
});

test("shoulders of vehicles and snacks follow their arms", () => {
  // By default the arms sit at rx - 1.5: (18 - 1.5 - 0.2) * 2 = 32.6.
  expect(speciesRig("car").shoulderW).toBeCloseTo(32.6);
  expect(speciesRig("burger").shoulderW).toBeCloseTo(30.6);
});
