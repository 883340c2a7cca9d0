/*
 * Holds the theme table to what its users rely on: a fallback for unknown ids, music parts of
 * fixed lengths, and landmarks that also occur among the placed objects.
 */
import { expect, test } from "vitest";
import { themeFor, themeObject, WORLD_THEMES } from "./themes";

test("an unknown world looks like the island", () => {
  // "constructor" is a name that every plain object inherits, so a bare lookup would find
  // something that is no theme.
  for (const id of ["atlantis", "constructor", "", null, undefined]) expect(themeFor(id).id).toBe("island");
});

test.each(Object.entries(WORLD_THEMES))(
  "%s has whole loops of music and props for its landmarks",
  (id, theme) => {
    const { melody, bass, chords, drums } = theme.music;
    expect([theme.id, melody.length, bass.length, drums.length, chords.length]).toEqual([id, 32, 16, 16, 4]);
    for (const degree of [...melody, ...bass, ...chords.flat()]) expect(degree).toBeGreaterThanOrEqual(-1);
    const types = theme.objects.map(({ type }) => type);
    expect(types).toEqual(expect.arrayContaining(Object.keys(theme.landmarks ?? {})));
  },
);

test("a theme entry names a region only when it has one", () => {
  // Compares the keys because `toEqual` on the object would overlook a `region` set to undefined.
  expect(Object.keys(themeObject("palm", "sand", 6))).toEqual(["type", "zone", "weight"]);
  expect(themeObject("palm", "sand", 6, 1).region).toBe(1);
});
