/*
 * Checks the filled prop registry against the world themes and the base painters; ./all is
 * imported only for the registrations that loading it makes. The first three tests compare ids.
 * The other two run painters and live parts on a recorder instead of a canvas and look at the
 * colours and the state that it noted.
 */
import { expect, test } from "vitest";
import { WORLD_THEMES } from "../../sim/world/themes";
import { BASE_PROP_PAINTERS } from "../base/baseProps";
import { propRegistry } from "../kit";
import { hueBuckets } from "../propTables";
import { recorder } from "../testRecorder";
import "./all";

test("every module has registered its props, and no id has two painters", () => {
  // The count is exact, so adding or removing a registered prop means changing it here as well.
  expect(propRegistry.art.size).toBe(136);
  expect([...propRegistry.art.keys()].filter((id) => BASE_PROP_PAINTERS.has(id))).toEqual([]);
});

test("every prop that a world places has a painter", () => {
  const placed = Object.values(WORLD_THEMES).flatMap(({ objects }) => objects.map(({ type }) => type));
  const bare = placed.filter((id) => !BASE_PROP_PAINTERS.has(id) && !propRegistry.art.has(id));
  expect(bare).toEqual([]);
});

test("live parts, shadows, variants and occlusion belong to registered props", () => {
  const { art, live, shadow, buckets, tall } = propRegistry;
  const strays = [...live.keys(), ...shadow.keys(), ...buckets.keys(), ...tall].filter((id) => !art.has(id));
  expect(strays).toEqual([]);
});

test("every prop paints and moves in all its variants and leaves frame and blur as it found them", () => {
  for (const [type, painter] of propRegistry.art) {
    for (let bucket = 0; bucket < hueBuckets(type); bucket++) {
      const { ctx, colors, left } = recorder();
      // The middle of the bucket, as propSpriteFor bakes it: three variants give 0.167, 0.5 and
      // 0.833.
      const hue = (bucket + 0.5) / hueBuckets(type);
      expect(painter(ctx, hue, "summer", "glow")).toBe(true);
      for (const clock of [0, 1.7, 9]) {
        propRegistry.live.get(type)?.(ctx, { type, x: 0, y: 0, s: 1, p: 1, hue }, clock);
      }
      expect({ type, ...left }).toEqual({ type, frames: 0, blur: 0 });
      expect(colors.has(undefined)).toBe(false);
    }
  }
});

test("the flag of a big top has the colour of its stripes", () => {
  // One hue on either side of the change at 0.5, so stripes and flag must switch at the same
  // value.
  for (const hue of [0.49, 0.5]) {
    const tent = recorder();
    propRegistry.art.get("circustent")!(tent.ctx, hue, "park", "body");
    const flag = recorder();
    propRegistry.live.get("circustent")!(flag.ctx, { type: "", x: 0, y: 0, s: 1, p: 0, hue }, 1);
    const color = hue < 0.5 ? "#ef3b4a" : "#9a5cff";
    expect([tent.colors.has(color), flag.colors.has(color)]).toEqual([true, true]);
  }
});
