/*
 * Pins compactNumber at the borders between its formats, and capsToTitleCase for plain capitals,
 * accents and mixed case.
 */
import { expect, test } from "vitest";
import { capsToTitleCase, compactNumber } from "./labels";

// 99,999 still takes a decimal: 999.99 tenths round to 1000, hence 100.0K.
test.each([
  [9999, "9,999"],
  [10_000, "10.0K"],
  [12_345, "12.3K"],
  [99_999, "100.0K"],
  [999_999, "1000K"],
  [1_000_000, "1.0M"],
  [1_150_000, "1.2M"],
  [15_500_000, "16M"],
])("%i coins read %s", (n, text) => {
  expect(compactNumber(n)).toBe(text);
});

test.each([
  ["TOP PLAYERS", "Top Players"],
  ["COLECCIÓN", "COLECCIÓN"],
  ["My LOOKS", "My LOOKS"],
])("the dock shows %s as %s", (label, shown) => {
  expect(capsToTitleCase(label)).toBe(shown);
});
