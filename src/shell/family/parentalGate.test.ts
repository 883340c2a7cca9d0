// @vitest-environment jsdom
import { beforeEach, expect, test } from "vitest";
import { answerAgeGate, clearAgeGate } from "./ageGate";
import { makeGateQuestion, requestParentalGate, resolveParentalGate } from "./parentalGate";

beforeEach(clearAgeGate);

test("grown-ups pass at once, unless the caller insists", async () => {
  answerAgeGate(1990, 1);
  await expect(requestParentalGate("link")).resolves.toBe(true);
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
  expect(makeGateQuestion(() => 0)).toEqual({ a: 12, b: 3, answer: 36 });
  expect(makeGateQuestion(() => 0.999999)).toEqual({ a: 28, b: 9, answer: 252 });
});
