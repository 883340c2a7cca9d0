/*
 * Checks that a hand-made world keeps its table style, and that unknown ids get a style derived
 * from the theme's palette, water and lighting.
 */
import { expect, test } from "vitest";
import type { WorldTheme } from "../../sim/types";
import { themeFor } from "../../sim/world/themes";
import { defaultGroundStyle, groundStyleFor } from "./groundStyles";

/**
 * The id must be new for each set of changes: groundStyleFor caches by id alone, so a second call
 * with "candy" would return the first style whatever the changes.
 */
function styleOf(id: string, changes: Partial<WorldTheme> = {}) {
  return groundStyleFor({ ...themeFor("island"), id, ...changes });
}

test("worlds without a look of their own take it from their palette, water and light", () => {
  expect(styleOf("summer")).toEqual(defaultGroundStyle());
  expect(styleOf("candy", { water: "syrup" })).toMatchObject({ ground: "candy", band: "caramel" });
  expect(styleOf("ice", { water: "frozen" })).toMatchObject({ ground: "snow", band: "ice" });
  expect(styleOf("hot", { water: "lava" })).toMatchObject({
    surface: "lava",
    band: "basalt",
    g1: [114, 217, 86],
  });
  expect(styleOf("far", { water: "space" })).toMatchObject({ surface: "space", b1: [255, 227, 163] });
  expect(styleOf("crypt", { lighting: "moonlit" })).toMatchObject({
    ground: "meadow",
    bandDetails: [["cobble", 4]],
    cloudShadows: false,
  });
});
