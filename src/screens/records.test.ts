// @vitest-environment jsdom
import { expect, test } from "vitest";
import { loadBestRecords, recordBest } from "./records";

test("only a better run than an earlier one is a new best", () => {
  // Stored, 5.24 becomes 5.2: 5.22 stays within the margin, 5.31 is above 5.25.
  const runs = [0, 5.24, 5.22, 5.31, 4];
  expect(runs.map((percent) => recordBest("play:summer", percent))).toEqual([
    false,
    false,
    false,
    true,
    false,
  ]);
  // A name that plain objects inherit must not pass for an earlier record.
  expect(recordBest("constructor", 3)).toBe(false);
  expect(loadBestRecords()).toEqual({ "play:summer": 5.3, constructor: 3 });
});
