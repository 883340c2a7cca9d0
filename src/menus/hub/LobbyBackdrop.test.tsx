// @vitest-environment jsdom
import { act } from "react";
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { pageHidden } from "../../shell/pageHidden";
import { LobbyBackdrop } from "./LobbyBackdrop";

/**
 * Checks when the lobby backdrop draws, shines and lays out its scene, with mocks in place of the
 * scenery. One `scene` object stands for both the plain scene and the one with sun rays, so its
 * call counts cover whichever the component uses. The tests move a fake clock, and `afterEach`
 * checks after each of them that everything was cleaned up.
 */
const scene = vi.hoisted(() => ({ layout: vi.fn(), frame: vi.fn(), dispose: vi.fn() }));
// Vitest lifts these mocks above the imports, so `scene` has to come from `vi.hoisted` to exist in
// time.
vi.mock("../../scenery/lobby/island", () => ({ createLobbyScene: () => scene }));
vi.mock("./sunRays", () => ({ withSunRays: () => scene }));

const focusRef = { current: null };
let root: Root;

function show(paused: boolean): void {
  act(() => root.render(<LobbyBackdrop focusRef={focusRef} paused={paused} />));
  vi.advanceTimersByTime(50);
}

/** What happens during the next eight seconds, which hold a shine. */
function watch(): { frames: boolean; shine: boolean } {
  scene.frame.mockClear();
  let shine = false;
  // The shine comes and goes, so the class is looked for after each second and remembered once
  // seen.
  for (let second = 0; second < 8; second++) {
    vi.advanceTimersByTime(1000);
    shine ||= document.body.classList.contains("lobby-shine");
  }
  return { frames: scene.frame.mock.calls.length > 0, shine };
}

const ALIVE = { frames: true, shine: true };
const STILL = { frames: false, shine: false };

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  vi.stubGlobal("matchMedia", () => ({ matches: false }));
  // An iterator can be run through once, so each layout gets a new one.
  scene.layout.mockImplementation(() => ["palm", "palm"].values());
  root = createRoot(document.createElement("div"));
});

afterEach(() => {
  act(() => root.unmount());
  // One disposal, no timer left and no class on the body. This must come before the real timers
  // return, as only fake ones can be counted.
  expect([scene.dispose.mock.calls.length, vi.getTimerCount(), document.body.className]).toEqual([1, 0, ""]);
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test("the island rests while it is covered or hidden, and goes on without a new layout", () => {
  show(true);
  expect(scene.frame).toHaveBeenCalledTimes(1);
  expect(watch()).toEqual(STILL);
  show(false);
  pageHidden.set(true);
  expect(watch()).toEqual(STILL);
  // `pageHidden` is shared by the tests of this file, so it has to end as false.
  pageHidden.set(false);
  expect(watch()).toEqual(ALIVE);
  expect(scene.layout).toHaveBeenCalledTimes(1);
});

test("with reduced motion there is one picture", () => {
  vi.stubGlobal("matchMedia", () => ({ matches: true }));
  show(false);
  expect(scene.frame).toHaveBeenCalledTimes(1);
  expect(watch()).toEqual(STILL);
});

test("a dragged window is laid out once, when it rests", () => {
  show(false);
  // These are 51 resizes, 50 ms apart. The two layouts are the one at the start and one for the
  // last width; without an element in `focusRef` the focus is the middle, 900 / 2 = 450.
  for (let width = 800; width <= 900; width += 2) {
    vi.stubGlobal("innerWidth", width);
    window.dispatchEvent(new Event("resize"));
    vi.advanceTimersByTime(50);
  }
  vi.advanceTimersByTime(1000);
  expect(scene.layout).toHaveBeenCalledTimes(2);
  expect(scene.layout).toHaveBeenLastCalledWith(
    expect.objectContaining({ w: 900, focusX: 450, stageW: 120 }),
  );
});
