/*
 * Pins down the colour arithmetic, the generated palette, colour codes and the choice of
 * opponents' colours, mostly by exact values. Clients must agree on these digits, so a changed
 * rounding, palette order or number of random draws shows up here. The random source is passed in,
 * which lets the picks be tested both in list order and from a seed.
 */
import { expect, test } from "vitest";
import {
  colorCode,
  colorDistance,
  darken,
  GENERATED_COLORS,
  hexToRgb,
  hsvToHex,
  lighten,
  OPPONENT_COLORS,
  pickDistinctColors,
  resolveColorCode,
  rgbToHex,
} from "./color";
import { seededRandom } from "./random";

test.each([
  ["#abc", [170, 187, 204]],
  ["5B7bff", [91, 123, 255]],
  ["#12345", [255, 94, 168]],
  ["#12345g", [255, 94, 168]],
  ["", [255, 94, 168]],
  ["red", [255, 94, 168]],
])("reads %j", (text, rgb) => {
  expect(hexToRgb(text)).toEqual(rgb);
});

// Hues wrap, so -60 equals 300. In the last row the chroma is 0.7252, which leaves 0.2548 for red:
// times 255 that is 65, or 41 in hex.
test.each([
  [0, 1, 1, "#ff0000"],
  [60, 1, 1, "#ffff00"],
  [300, 1, 1, "#ff00ff"],
  [-60, 1, 1, "#ff00ff"],
  [360, 1, 1, "#ff0000"],
  [222, 0.74, 0.98, "#4178fa"],
])("hue %d, saturation %d, value %d is %s", (hue, saturation, value, hex) => {
  expect(hsvToHex(hue, saturation, value)).toBe(hex);
});

test("writes channels rounded, clamped and in lower case", () => {
  expect(rgbToHex(171.5, -3, 300)).toBe("#ac00ff");
  expect(lighten("#000000", 0.5)).toBe("#808080");
  expect(darken("#FFFFFF", 0.5)).toBe("#808080");
});

test("tells colours apart", () => {
  expect(colorDistance("#5b7bff", "#5b7bff")).toBe(0);
  expect(colorDistance("#000000", "#ffffff")).toBeCloseTo(254.94, 2);
  // Red is equal; green differs by 17 and blue by 18. The root of 4·289 + 2·324 is 42.47, a third
  // of which is 14.16.
  expect(colorDistance("#ff9f1c", "#ffb02e")).toBeCloseTo(14.16, 2);
});

test("generates every shade once, without those that lose their hue", () => {
  // 27 hues in 4 tones make 108, less 5 skipped, plus 9 metals.
  expect(GENERATED_COLORS).toHaveLength(112);
  expect(new Set(GENERATED_COLORS.map(({ id }) => id)).size).toBe(112);
  const tonesOf = (hue: string) =>
    GENERATED_COLORS.filter(({ id }) => id.startsWith(`${hue}-`)).map(({ tone }) => tone);
  // The prefix also catches `gold-metal`, which stands among the metals.
  expect(tonesOf("gold")).toEqual(["Pastel", "Classic", "Dark", "Metal"]);
  expect(tonesOf("peach")).toEqual(["Pastel", "Classic"]);
  expect(GENERATED_COLORS[1]).toMatchObject({ id: "red-classic", name: "Red", family: "Reds" });
});

test.each([
  ["custom", "#ABCDEF", "custom:#ABCDEF"],
  ["custom", "#abc", "custom"],
  ["custom", undefined, "custom"],
  ["mint-neon", "#abcdef", "mint-neon"],
])("the code of %s with %s is %s", (id, hex, code) => {
  expect(colorCode(id, hex)).toBe(code);
});

test("resolves custom and generated codes only", () => {
  expect(resolveColorCode("custom:#12ab34")).toEqual({ base: "#12ab34", light: "#7dd18f", name: "Custom" });
  expect(resolveColorCode("ivory")).toMatchObject({ base: "#fff4d6", name: "Ivory" });
  for (const code of ["custom:12ab34", "custom", "blue", "constructor", "", null]) {
    expect(resolveColorCode(code)).toBeNull();
  }
});

test("picks opponents' colours that stand out, and goes on when they run out", () => {
  // Never below 0.5, so each colour is inserted at the end and the list keeps its order.
  const inOrder = () => 0.5;
  // The list's third colour, #9b5bff, is passed over: it lies about 39.8 from the first, just
  // short of the required 40.
  expect(pickDistinctColors([], 3, inOrder)).toEqual(["#5b7bff", "#ff8b3d", "#22c1a0"]);
  expect(pickDistinctColors(["#5b7bff"], 2, inOrder)).toEqual(["#ff8b3d", "#22c1a0"]);
  // With every colour in use all distances are 0, and the first candidate wins each tie.
  expect(pickDistinctColors(OPPONENT_COLORS, 2, inOrder)).toEqual(["#5b7bff", "#5b7bff"]);
  expect(pickDistinctColors([], -1, inOrder)).toEqual([]);
  const twenty = pickDistinctColors([], 20, inOrder);
  expect(new Set(twenty.slice(0, 16)).size).toBe(16);
  expect(twenty.slice(16)).toEqual(Array(4).fill("#5b7bff"));
});

test("a seed gives every client the same colours", () => {
  expect(pickDistinctColors(["#ff5ea8"], 7, seededRandom(84))).toEqual([
    "#a6e831",
    "#6c4dff",
    "#ff8b3d",
    "#2fd6a5",
    "#ffd93d",
    "#39d5ff",
    "#c07bff",
  ]);
});
