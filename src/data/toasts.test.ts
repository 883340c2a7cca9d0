/*
 * Checks the shared list of notices under fake timers, so that ages can be set to the millisecond.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { clearToasts, getToasts, pruneToasts, pushToast, subscribeToasts } from "./toasts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // The list outlives a test, so it is emptied here.
  clearToasts();
  vi.useRealTimers();
});

const shown = () => getToasts().map(({ text }) => text);

test("three notices at most, and one of a kind", () => {
  for (const text of ["a", "b", "c", "d"]) pushToast({ text });
  expect(shown()).toEqual(["b", "c", "d"]);
  pushToast({ text: "cap", key: "xpcap" });
  pushToast({ text: "e" });
  // The same key replaces the earlier notice, and the new one goes to the end.
  pushToast({ text: "cap again", key: "xpcap" });
  expect(shown()).toEqual(["d", "e", "cap again"]);
});

test("notices go when their time is up; listeners hear of real changes alone", () => {
  pushToast({ text: "short" });
  pushToast({ text: "long", priority: "medium" });
  const listener = vi.fn();
  const stop = subscribeToasts(listener);
  const before = getToasts();
  vi.advanceTimersByTime(1499);
  pruneToasts();
  // The very same array: a prune that removes nothing must not look like a change.
  expect(getToasts()).toBe(before);
  vi.advanceTimersByTime(1);
  pruneToasts();
  expect(shown()).toEqual(["long"]);
  vi.advanceTimersByTime(700);
  pruneToasts();
  clearToasts();
  expect(shown()).toEqual([]);
  // One call for each notice that went; the removal that found nothing left stayed silent.
  expect(listener).toHaveBeenCalledTimes(2);
  stop();
  pushToast({ text: "unheard" });
  expect(listener).toHaveBeenCalledTimes(2);
});
