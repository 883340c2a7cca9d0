/*
 * Checks when a store computes its first value, whom it tells of a change, and that one listener's
 * error stays contained.
 */
import { expect, test, vi } from "vitest";
import { createStore } from "./store";

test("reads its first value when asked, and tells listeners of changes only", () => {
  const initial = vi.fn(() => 1);
  const store = createStore(initial);
  expect(initial).not.toHaveBeenCalled();
  const heard: number[] = [];
  const stop = store.subscribe((value) => heard.push(value));
  // Setting compares with the current value first, which computes the initial 1; both are equal,
  // so nobody is told.
  store.set(1);
  store.set(2);
  stop();
  store.set(3);
  expect(heard).toEqual([2]);
  expect(store.get()).toBe(3);
  expect(initial).toHaveBeenCalledTimes(1);
});

test("a failing listener keeps nobody else from hearing", () => {
  const report = vi.spyOn(console, "error").mockImplementation(() => {});
  const store = createStore("a");
  const heard = vi.fn();
  // Subscribed first and so called first: its error comes before `heard` has had its turn.
  store.subscribe(() => {
    throw new Error("broken");
  });
  store.subscribe(heard);
  store.set("b");
  expect(heard).toHaveBeenCalledWith("b");
  expect(report).toHaveBeenCalled();
});
