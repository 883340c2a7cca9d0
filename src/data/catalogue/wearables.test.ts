/*
 * Pins down the text codes for worn items and the looks made from them: writing a code, parsing it
 * with fallbacks, equipping a shirt, and building a look from outside data, a profile row or a
 * save. Some expectations repeat catalogue colours, such as pirate's #353044 and #ffb526, so
 * changing those items means changing these too.
 */
import { expect, test } from "vitest";
import { defaultSave } from "../player/save";
import { parseGlassesCode } from "./glasses";
import { hatCode, parseHatCode } from "./hats";
import { cleanLook, rowLook, saveLook } from "./look";
import { equippedShirtCode, equipShirt, parseShirtCode } from "./shirts";
import { wearableCode } from "./wearables";

test("codes are written in their one form", () => {
  expect([hatCode("cap", "#ff0000"), hatCode("cap", "red"), hatCode("cap", null)]).toEqual([
    "cap:#ff0000",
    "cap",
    "cap",
  ]);
  // A missing middle colour leaves its slot empty, hence the double colon, so the third colour
  // stays third; missing colours at the end are dropped.
  expect([
    wearableCode("tropical-wave", "#29a9ff", "#b9f4ff", null),
    wearableCode("explorer", "#57b66b", null, "#222244"),
    wearableCode("explorer", "#57b66b", "red"),
    wearableCode("classic-shades", null),
  ]).toEqual([
    "tropical-wave:#29a9ff:#b9f4ff",
    "explorer:#57b66b::#222244",
    "explorer:#57b66b",
    "classic-shades:",
  ]);
});

// "constructor" is a name plain objects inherit, so that row catches a lookup that takes it for an
// item.
test.each([
  ["cap", "cap", "#ff5252"],
  ["cap:#ff0000:extra", "cap", "#ff0000"],
  ["none:#ff0000", "none", "#ffffff"],
  ["constructor", "none", "#ffffff"],
  [undefined, "none", "#ffffff"],
])("hat code %s", (code, id, color) => {
  expect(parseHatCode(code)).toMatchObject({ hat: { id }, color, accent: "#ffffff" });
});

test("shirt and glasses codes fall back to the item's own colours", () => {
  expect(parseShirtCode("pirate:#000000:#B9F4FF")).toMatchObject({
    color: "#000000",
    accent: "#ffb526",
    bg: null,
  });
  // "#12345" has only five digits, so the accent falls back on its own while the valid third
  // colour is kept, capitals included.
  expect(parseShirtCode("pirate:nonsense:#12345:#ABCDEF")).toMatchObject({
    color: "#353044",
    accent: "#ffb526",
    bg: "#ABCDEF",
  });
  expect(parseGlassesCode("classic-shades:")).toMatchObject({ color: "#ffd23f" });
  expect(parseGlassesCode("heart-glasses:#00ff00")).toMatchObject({ color: "#00ff00", accent: "#ffd3e7" });
  for (const code of ["none:#ffffff", "", undefined, "constructor"]) {
    expect(parseShirtCode(code)).toBeNull();
    expect(parseGlassesCode(code)).toBeNull();
  }
});

test("a code is parsed once, and a flood of others does not pile up", () => {
  const first = parseHatCode("crown:#123456");
  expect(parseHatCode("crown:#123456")).toBe(first);
  // These 600 distinct codes push the first out of the cache, so it is parsed again into an equal
  // but different object.
  for (let i = 0; i < 600; i++) parseHatCode(`crown:${i}`);
  expect(parseHatCode("crown:#123456")).not.toBe(first);
  expect(parseHatCode("crown:#123456")).toEqual(first);
});

test("a new shirt comes in its own colours, the worn one keeps the player's", () => {
  // The expected code has no third colour, which shows that the old print background is not
  // carried over to the new shirt.
  const pirate = equipShirt({ ...defaultSave(), shirtPrintBg: "#222244" }, "pirate");
  expect(equippedShirtCode(pirate)).toBe("pirate:#353044:#ffb526");
  const painted = { ...pirate, shirtColor: "#112233" };
  expect(equipShirt(painted, "pirate")).toEqual(painted);
  expect(equipShirt(painted, "none")).toMatchObject({ shirtColor: "#112233", equipped: { shirt: "none" } });
});

test("looks from outside become drawable", () => {
  const good = {
    name: "Sunny Otter 7",
    species: "fox",
    base: "#ff8b3d",
    light: "#ffc59e",
    hat: "cap:#ff0000",
    shirt: "pirate:#000000:#ffb526:#222244",
    glasses: "classic-shades:#ffd23f",
  };
  expect(cleanLook({ ...good, team: 1 })).toEqual(good);
  // Each field is repaired by itself: the name is cut to 16 characters, and "cap:#f" loses its bad
  // colour but keeps the hat.
  expect(
    cleanLook({ name: "x".repeat(99), species: {}, base: "red", light: 7, hat: "cap:#f", shirt: null }),
  ).toEqual({
    name: "x".repeat(16),
    species: "",
    base: "#ff5ea8",
    light: "#ffa6cf",
    hat: "cap",
    shirt: "",
    glasses: "",
  });
  expect(cleanLook(null).hat).toBe("");
});

test("a profile's row and a save of the same player look alike, and damaged ones still look like somebody", () => {
  const save = { ...defaultSave(), customColor: "#12abcd", hatColor: "#ff0000" };
  const row = {
    ...{ character_id: "sunny", color_id: "custom:#12abcd", equipped_hat: "straw", hat_color: "#ff0000" },
    ...{ equipped_shirt: "none", shirt_color: save.shirtColor, shirt_accent_color: save.shirtAccentColor },
    ...{ shirt_print_bg: null, equipped_glasses: "none", glasses_color: save.glassesColor },
  };
  // The two store the body colour differently, the row as "custom:#12abcd" and the save as a bare
  // colour, yet must give one look.
  expect(rowLook(row)).toEqual(saveLook(save));
  expect(saveLook(save)).toMatchObject({ species: "kid", base: "#12abcd", hat: "straw:#ff0000" });
  expect(saveLook({ ...save, customColor: "blue", hatColor: "#f" })).toMatchObject({
    base: "#ff5ea8",
    hat: "straw",
  });
  expect(rowLook({ character_id: "constructor", color_id: "custom:red" })).toMatchObject({
    ...{ species: "kid", base: "#ff5ea8", hat: "" },
  });
});
