/*
 * Checks the frame-pacing arithmetic against tables of worked rates, and feeds made-up time stamps
 * to a fresh settle detector to find the frame at which it first reports true.
 */
import { expect, test } from "vitest";
import { chooseViewRate, createSettleDetector, frameBudget } from "./pacing";

// With 144 Hz and no grant, 60 would need every third frame, 48 Hz; that is below 55, so the asked
// 60 stands.
test.each([
  [60, 120, 120, 60],
  [80, 120, 120, 60],
  [120, 144, 0, 72],
  [60, 144, 60, 60],
  [60, 144, 0, 60],
  [60, 90, 90, 90],
])("asked for %d Hz after %d with %d granted, the view runs at %d", (asked, previous, granted, rate) => {
  expect(chooseViewRate(asked, previous, granted)).toBe(rate);
});

test.each([
  [60, 16.12],
  [144, 6.72],
])("draws frames at %d Hz that come after %d ms", (hz, ms) => {
  expect(frameBudget(hz) * 1000).toBeCloseTo(ms, 2);
});

test("a view has settled after a run of quick frames, or when time is up", () => {
  const settleFrame = (times: number[]) => times.findIndex(createSettleDetector()) + 1;
  const quick = Array.from({ length: 40 }, (_, i) => 1000 + i * 16);
  expect(settleFrame(quick)).toBe(16);
  // The eleventh frame comes 20 ms after the tenth, which is no longer quick: the run restarts at
  // 0 and needs fifteen more frames, up to the 26th.
  expect(settleFrame(quick.map((time, i) => (i < 10 ? time : time + 4)))).toBe(26);
  expect(settleFrame([0, 1000, 2500, 2501])).toBe(4);
});
