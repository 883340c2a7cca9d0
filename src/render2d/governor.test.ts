/*
 * Drives the frame governor with made-up ticks and checks the rates it settles on or asks for. Its
 * time is the sum of the tick lengths, so a minute passes at once. Rates asked for through onRate
 * are answered through useRate, like a screen that switches on request.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { FrameGovernor } from "./governor";

beforeEach(() => {
  vi.spyOn(console, "info").mockImplementation(() => {});
});

/** Runs a governor on a screen for so many seconds; gives the number of drawn frames. */
function run(governor: FrameGovernor, screenHz: number, seconds: number): number {
  let drawn = 0;
  for (let i = 0; i < screenHz * seconds; i++) if (governor.tick(1 / screenHz)) drawn++;
  return drawn;
}

const grant = (governor: FrameGovernor, hz: number): void => governor.useRate(hz);

/** A governor whose screen grants every rate. */
function onScreen(hz: number): { governor: FrameGovernor; asked: number[] } {
  const governor = new FrameGovernor();
  const asked: number[] = [];
  governor.onRate = (rate) => {
    asked.push(rate);
    // When a heat cut ends, setHeat asks for a rate but leaves hz alone; this answer is what
    // raises it.
    grant(governor, rate);
  };
  grant(governor, hz);
  return { governor, asked };
}

test("an unknown screen is measured, and its rate kept", () => {
  const governor = new FrameGovernor();
  governor.onRate = vi.fn();
  run(governor, 60, 2);
  expect(governor.hz).toBe(60);
  expect(governor.onRate).not.toHaveBeenCalled();
});

test("slow frames in which sprites are baked don't pass for those of a slow screen", () => {
  const governor = new FrameGovernor();
  // Both runs last 4 s together, and slowDown holds back for the first 10 s, so it can't be what
  // sets the rate here.
  governor.isWarm = false;
  run(governor, 60, 2);
  governor.isWarm = true;
  run(governor, 120, 2);
  expect(governor.hz).toBe(120);
});

test("a slower view draws evenly on a fast screen", () => {
  const governor = new FrameGovernor(60);
  grant(governor, 60);
  // Of 600 ticks of 8.3 ms the first draws at once; after that two ticks make up one budget, so
  // every second one draws.
  expect(run(governor, 120, 5)).toBe(300);
});

test("hitches and missed frames lower the rate step by step, clean stretches raise it ever later", () => {
  const { governor, asked } = onScreen(120);
  run(governor, 120, 11);
  expect(governor.hz).toBe(120);
  for (let i = 0; i < 4; i++) governor.tick(0.05);
  expect(asked).toEqual([80]);
  run(governor, 80, 19);
  expect(asked).toEqual([80]);
  run(governor, 80, 4);
  expect(asked).toEqual([80, 120]);
  // 80 frames a second are too few for 120.
  run(governor, 80, 10);
  expect(asked).toEqual([80, 120, 80]);
  // The first climb came within 23 s; now 30 s more aren't enough.
  run(governor, 80, 30);
  expect(asked).toHaveLength(3);
  run(governor, 80, 5);
  expect(asked).toEqual([80, 120, 80, 120]);
});

test("heat holds the view at 60 Hz until the device has been cool for a while", () => {
  const { governor, asked } = onScreen(144);
  governor.setHeat(3);
  governor.setHeat(3);
  expect(asked).toEqual([60]);
  run(governor, 60, 40);
  governor.setHeat(0);
  run(governor, 60, 40);
  // Warm again: the wait starts anew.
  governor.setHeat(2);
  governor.setHeat(1);
  run(governor, 60, 40);
  governor.setHeat(0);
  expect(governor.hz).toBe(60);
  run(governor, 60, 6);
  // The cooling time is compared inside setHeat, so it takes another report once the wait is over.
  governor.setHeat(0);
  expect(asked).toEqual([60, 144]);
});
