// @vitest-environment jsdom
import { expect, test, vi } from "vitest";
import { isGameplayRoute } from "./menuMusic";
import { loadTrack } from "./musicState";

test("three decoded tracks are held, and a missing one is asked for once", async () => {
  const asked: string[] = [];
  vi.stubGlobal("fetch", async (file: string) => {
    asked.push(file);
    // The name stands in for the bytes, and a failed response becomes null in `fetchTrack`.
    return { ok: file !== "missing", arrayBuffer: async () => file };
  });
  const context = { decodeAudioData: async (file: string) => ({ file }) } as unknown as BaseAudioContext;
  const requests = async (...files: string[]): Promise<string[]> => {
    // Clears only the log. The cache of `loadTrack` lives on, so later requests depend on earlier
    // ones.
    asked.length = 0;
    for (const file of files) await loadTrack(context, file);
    return [...asked];
  };
  // Repeats are answered from the cache, which ends in the order missing, b, c, a.
  expect(await requests("a", "b", "c", "a", "missing", "missing", "b", "c", "a")).toEqual([
    "a",
    "b",
    "c",
    "missing",
  ]);
  // The fourth track takes the place of the one unused longest.
  expect(await requests("d", "a", "c", "missing")).toEqual(["d"]);
  // Loading "d" pushed out "b": "missing" stood before it but holds no sound, so it was passed
  // over.
  expect(await requests("b")).toEqual(["b"]);
  expect(await loadTrack(context, "missing")).toBeNull();
  vi.unstubAllGlobals();
});

// The near misses matter: `/io/classic` keeps the menu music with or without a slash, while
// `/io/classics/` stops it.
test.each([
  [true, ["/play", "/play/", "/heroes", "/box-hunt/play", "/boss-rush/run1", "/io/summer", "/io/classics/"]],
  [
    false,
    [
      "/",
      "/io/classic",
      "/io/classic/",
      "/io/",
      "/io",
      "/boss-rush/",
      "/heroes-lobby",
      "/room/QM1",
      "/io/a/b",
    ],
  ],
])("the menu music stops: %s", (expected, paths) => {
  for (const path of paths) expect(isGameplayRoute(path), path).toBe(expected);
});
