/*
 * Exercises the guarded access to the device's stores, first with working stores in memory, then
 * with stores that are absent or throw at every call.
 */
import { afterEach, expect, test, vi } from "vitest";
import {
  readJson,
  readTabText,
  readText,
  removeText,
  writeJson,
  writeTabText,
  writeText,
  writeTextOrThrow,
} from "./storage";

/**
 * A missing key must give null, as in a real store: the reads hand that answer on unchanged.
 */
function memoryStore() {
  const texts = new Map<string, string>();
  return {
    getItem: (key: string) => texts.get(key) ?? null,
    setItem: (key: string, text: string) => void texts.set(key, text),
    removeItem: (key: string) => void texts.delete(key),
  };
}

afterEach(() => vi.unstubAllGlobals());

test("keeps texts and values apart by store", () => {
  vi.stubGlobal("localStorage", memoryStore());
  vi.stubGlobal("sessionStorage", memoryStore());
  expect(writeJson("a", { wins: 2 })).toBe(true);
  expect(readJson("a")).toEqual({ wins: 2 });
  // The same key was written to the other store just before, so null shows that the two don't mix.
  expect(readTabText("a")).toBeNull();
  expect(removeText("a")).toBe(true);
  expect(readJson("a")).toBeUndefined();
  // Text that is no JSON reads like a missing value, because the parse error is caught.
  writeText("a", "{damaged");
  expect(readJson("a")).toBeUndefined();
});

test("a device without stores, or one that refuses, never throws but at the save", () => {
  // Run once for each kind of broken store. Only `writeTextOrThrow` has no guard, so there the
  // error reaches the caller.
  const check = () => {
    expect(readText("a")).toBeNull();
    expect(readJson("a")).toBeUndefined();
    expect(writeText("a", "1")).toBe(false);
    expect(writeTabText("a", "1")).toBe(false);
    expect(removeText("a")).toBe(false);
    expect(() => writeTextOrThrow("a", "1")).toThrow();
  };
  vi.stubGlobal("localStorage", undefined);
  vi.stubGlobal("sessionStorage", undefined);
  check();
  const refuse = () => {
    throw new Error("refused");
  };
  const refusing = { getItem: refuse, setItem: refuse, removeItem: refuse };
  vi.stubGlobal("localStorage", refusing);
  vi.stubGlobal("sessionStorage", refusing);
  check();
});
