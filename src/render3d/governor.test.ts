/*
 * Feeds made-up frame times to a `QualityGovernor` and checks which frames it draws, which rates
 * it asks for and how sharp it stays. No real time passes: the governor's clock moves only through
 * `tick`, so the seconds given to `run` decide whether it counts as settled. `onScreen` plays the
 * screen and answers each request at once, while `asked` keeps the requests in order.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { QualityGovernor } from "./governor";

beforeEach(() => {
  vi.spyOn(console, "info").mockImplementation(() => {});
});

/** Runs page frames of one rate for so many seconds; gives the number of drawn ones. */
function run(governor: QualityGovernor, hz: number, seconds: number): number {
  let drawn = 0;
  for (let i = 0; i < hz * seconds; i++) if (governor.tick(1 / hz)) drawn++;
  return drawn;
}

/**
 * Four long frames are just as many as the governor puts up with, so one call is enough to trigger
 * it, once it has settled.
 */
function stutter(governor: QualityGovernor): void {
  for (let i = 0; i < 4; i++) governor.tick(0.05);
}

// biome-ignore lint/correctness/useHookAtTopLevel: a method, no hook
const grant = (governor: QualityGovernor, hz: number): void => governor.useRate(hz);

/** A governor whose screen grants every rate, and tells its own unless that is 0. */
function onScreen(hz: number): { governor: QualityGovernor; asked: number[] } {
  const governor = new QualityGovernor(144, 2, 2.5);
  const asked: number[] = [];
  // The answer comes while the governor is still inside its own call. After a lowering it changes
  // nothing, since the new rate is set before the request goes out.
  governor.onRate = (rate) => {
    asked.push(rate);
    grant(governor, rate);
  };
  // A rate of 0 is ignored by `useRate`, so the governor goes on measuring the screen.
  grant(governor, hz);
  return { governor, asked };
}

test("a slower view draws evenly on a fast screen, and an urgent frame at once", () => {
  const { governor } = onScreen(60);
  // Of 600 page frames every second one is drawn, which makes 300.
  expect(run(governor, 120, 5)).toBe(300);
  expect(governor.tick(0, true)).toBe(true);
  governor.tick(3);
  expect(governor.step).toBe(0.1);
});

test("an unknown screen is measured in the first second", () => {
  const { governor, asked } = onScreen(0);
  run(governor, 60, 1);
  // A measured rate is adopted without a request, so `asked` stays empty.
  expect([governor.hz, asked]).toEqual([60, []]);
});

test.each([
  [165, 120],
  [120, 80],
  [90, 60],
  [72, 60],
])(
  "hitches on a screen of %i Hz lower the rate to %i, but not at first or after a stall",
  (screen, lower) => {
    const { governor, asked } = onScreen(screen);
    // The first stutter falls at 5 s, before the 10 s from which hitches count. The second comes
    // after 11 s but right behind an expected stall. Two seconds later the grace of 1.5 s is over,
    // and the third one counts.
    run(governor, governor.hz, 5);
    stutter(governor);
    run(governor, governor.hz, 6);
    governor.expectStall();
    stutter(governor);
    run(governor, governor.hz, 2);
    expect(asked).toEqual([]);
    stutter(governor);
    expect(asked).toEqual([lower]);
  },
);

test("only the third slow window in a row lowers the rate", () => {
  const { governor, asked } = onScreen(144);
  // The 6 s at 100 fps fill two slow windows, and the 3 s at full rate set the count back to none.
  // The next 8 s again fill only two, and the last 1.5 s complete the third.
  run(governor, 144, 12.1);
  run(governor, 100, 6);
  run(governor, 144, 3);
  run(governor, 100, 8);
  expect(asked).toEqual([]);
  run(governor, 100, 1.5);
  expect(asked).toEqual([120]);
});

test("a lowered rate climbs back on a screen that nobody named, each time twice as late", () => {
  const { governor } = onScreen(0);
  for (const wait of [8, 16, 32]) {
    run(governor, 144, 11);
    stutter(governor);
    // Checks both sides of the climb: still lowered a second before the wait ends, back a second
    // after.
    run(governor, 120, wait - 1);
    expect(governor.hz).toBe(120);
    run(governor, 120, 2);
    expect(governor.hz).toBe(144);
  }
});

test("late frames cost sharpness only at the lowest rate", () => {
  // After 4 s it is too early to lower the rate of 120, and sharpness is not touched above the
  // lowest rate. At 60 the same stutter brings the least ratio, 2.
  for (const [hz, ratio] of [
    [120, 2.5],
    [60, 2],
  ]) {
    const { governor } = onScreen(hz);
    run(governor, hz, 4);
    stutter(governor);
    expect(governor.pixelRatio).toBe(ratio);
  }
});

test("heat cuts rate and sharpness until the device has been cool for a while without a break", () => {
  const { governor, asked } = onScreen(144);
  const after = (level: number, seconds = 0): number[] => {
    run(governor, 60, seconds);
    governor.setHeat(level);
    return [governor.hz, governor.pixelRatio];
  };
  expect(after(2)).toEqual([144, 2.5]);
  expect(after(3)).toEqual([60, 1.6]);
  expect(after(4)).toEqual([60, 1.25]);
  // Cooling starts here, but the warm level 2 breaks it off 30 s later. It starts anew at level 1;
  // after 44 s it is still too short. A level of -1 neither breaks it nor ends it, and the 0 after
  // 46 s does.
  after(0);
  after(2, 30);
  after(1);
  expect(after(0, 44)).toEqual([60, 1.25]);
  expect(after(-1, 2)).toEqual([60, 1.25]);
  expect(after(0)).toEqual([144, 2.5]);
  expect(asked).toEqual([60, 144]);
});
