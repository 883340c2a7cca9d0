/*
 * Pins exact outputs of the seeded generator and the text hash, so a changed constant fails here.
 */
import { expect, test } from "vitest";
import { fnv1a } from "./hash";
import { seededRandom } from "./random";

test("a seed gives every client the same numbers", () => {
  const random = seededRandom(1);
  expect([random(), random()].map((value) => value * 2 ** 32)).toEqual([1015568748, 1586005467]);
  // The seed -1.5 loses its fraction and wraps from -1 to 2 ** 32 - 1.
  expect(seededRandom(-1.5)()).toBe(seededRandom(2 ** 32 - 1)());
});

test("hashes texts to unsigned 32-bit numbers", () => {
  expect(fnv1a("")).toBe(2166136261);
  expect(fnv1a("kid")).toBe(2096616551);
});
