// @vitest-environment jsdom
import { act } from "react";
import { createRoot } from "react-dom/client";
import { expect, onTestFinished, test, vi } from "vitest";
import { pageHidden } from "../../../shell/pageHidden";
import { HeroesLobbyScene } from "./HeroesLobbyScene";

/**
 * Hoisted together with the mock below, whose factory would otherwise run before this constant
 * exists.
 */
const scene = vi.hoisted(() => ({ layout: vi.fn(), frame: vi.fn(), dispose: vi.fn() }));
vi.mock("../../../scenery/lobby/heroes/scene", () => ({ createHeroesLobbyScene: () => scene }));

test("the scene draws no frames while it is hidden or asked to be still", () => {
  // Has to come before the first render, so that the scene's timing is already under the test's
  // control.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // Stands for the media query. One object answers each call, so the test can change `matches` and
  // then report it.
  const reducedMotion = Object.assign(new EventTarget(), { matches: false });
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  vi.stubGlobal("matchMedia", () => reducedMotion);
  const root = createRoot(document.createElement("div"));

  function movesAfter(change: () => unknown): boolean {
    act(() => void change());
    // Frames drawn by the change itself don't count, only those of the second after it.
    scene.frame.mockClear();
    vi.advanceTimersByTime(1000);
    return scene.frame.mock.calls.length > 0;
  }

  expect(movesAfter(() => root.render(<HeroesLobbyScene />))).toBe(true);
  expect(movesAfter(() => pageHidden.set(true))).toBe(false);
  expect(movesAfter(() => pageHidden.set(false))).toBe(true);
  reducedMotion.matches = true;
  expect(movesAfter(() => reducedMotion.dispatchEvent(new Event("change")))).toBe(false);
  act(() => root.unmount());
  // Pausing and resuming must not lay out the scene again, and leaving disposes of it once.
  expect([scene.layout.mock.calls.length, scene.dispose.mock.calls.length]).toEqual([1, 1]);
});
