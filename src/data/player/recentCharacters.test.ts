// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";
import { recentCharacters, recordRecentCharacter } from "./recentCharacters";

const KEY = "quillmoor.recentCharacters";

beforeEach(() => localStorage.clear());

test("the newest character stands first, once, among twelve", () => {
  // A character worn again moves to the front instead of standing twice.
  localStorage.setItem(KEY, '["cat","fox","dog"]');
  recordRecentCharacter("fox");
  expect(recentCharacters()).toEqual(["fox", "cat", "dog"]);
  // Twelve new ids push out all three earlier ones, so the oldest left is `c0`.
  for (let i = 0; i < 12; i++) recordRecentCharacter(`c${i}`);
  expect(recentCharacters()).toHaveLength(12);
  expect(recentCharacters().at(-1)).toBe("c0");

  // The id that already stands first and an empty id both return before the write.
  const write = vi.spyOn(Storage.prototype, "setItem");
  recordRecentCharacter("c11");
  recordRecentCharacter("");
  expect(write).not.toHaveBeenCalled();
});

// Text that cannot be parsed or is no array gives an empty list; in an array, only the strings
// survive.
test.each([
  ["{", []],
  ['{"0":"fox"}', []],
  ['["a",3,null,"b"]', ["a", "b"]],
])("reads the damaged list %s", (text, ids) => {
  localStorage.setItem(KEY, text);
  expect(recentCharacters()).toEqual(ids);
});
