/*
 * Checks the rule for asking at a fixed time, by rows that vary the wins, the earlier requests or
 * the device.
 */
import { expect, test } from "vitest";
import { shouldAskForReview } from "./review";

const DAY = 86_400_000;
/**
 * Far from 0, which stands for no request yet, so that even 90 days earlier is a real time.
 */
const now = 1000 * DAY;
const ready = { wins: 3, requests: 0, lastRequestAt: 0 };
const grownUp = { native: true, adult: true };

test.each([
  ["the third win", ready, grownUp, true],
  ["the second win", { ...ready, wins: 2 }, grownUp, false],
  ["29 days later", { ...ready, requests: 1, lastRequestAt: now - 29 * DAY }, grownUp, false],
  ["30 days later", { ...ready, requests: 1, lastRequestAt: now - 30 * DAY }, grownUp, true],
  ["a fourth request", { ...ready, requests: 3, lastRequestAt: now - 90 * DAY }, grownUp, false],
  ["a child", ready, { native: true, adult: false }, false],
  ["a browser", ready, { native: false, adult: true }, false],
])("%s", (_name, state, device, asks) => {
  expect(shouldAskForReview(state, now, device)).toBe(asks);
});
