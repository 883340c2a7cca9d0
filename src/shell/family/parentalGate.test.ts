// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";
import { answerAgeGate, clearAgeGate } from "./ageGate";
import { gateLockedUntil, makeGateQuestion, requestParentalGate, resolveParentalGate } from "./parentalGate";

// An unknown age counts as a child's, so requests wait unless a test answers first.
beforeEach(clearAgeGate);

test("grown-ups pass at once, unless the caller insists", async () => {
  answerAgeGate(1990, 1);
  await expect(requestParentalGate("link")).resolves.toBe(true);
  // Not awaited yet: the promise stays open until the next line settles it. The request is in the
  // store as soon as the call returns.
  const insisted = requestParentalGate("link", { always: true });
  resolveParentalGate(false);
  await expect(insisted).resolves.toBe(false);
});

test("a newer question refuses the one that waits", async () => {
  const first = requestParentalGate("link");
  const second = requestParentalGate("settings");
  await expect(first).resolves.toBe(false);
  resolveParentalGate(true);
  await expect(second).resolves.toBe(true);
});

test("the question stays in its range", () => {
  // The ends of both ranges: 12 × 3 = 36 and 28 × 9 = 252.
  expect(makeGateQuestion(() => 0)).toEqual({ a: 12, b: 3, answer: 36 });
  expect(makeGateQuestion(() => 0.999999)).toEqual({ a: 28, b: 9, answer: 252 });
});

test("a lock from a clock that ran ahead ends within a minute", () => {
  // A year ahead is more than a minute, so the first call stores a new end, one minute from now.
  localStorage.setItem("quillmoor.parentalGate.lockedUntil", String(Date.now() + 365 * 86_400_000));
  expect(gateLockedUntil() - Date.now()).toBeLessThanOrEqual(60_000);
  const later = Date.now() + 60_001;
  vi.spyOn(Date, "now").mockReturnValue(later);
  // Shows that the shortened end was stored. Had the far one remained, this call would start
  // another minute and return a time after `later`.
  expect(gateLockedUntil()).toBeLessThan(later);
});
