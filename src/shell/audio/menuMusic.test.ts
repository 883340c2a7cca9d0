// @vitest-environment jsdom
import { expect, test, vi } from "vitest";
import { applyAudioSettings } from "../settings/audio";
import { createFadeIn, fadeGain, fetchTrack } from "./context";
import { menuMusicForRoute, setMenuMusicDuck } from "./menuMusic";
import { MENU_MUSIC_LEVEL } from "./menuTrack";

/**
 * One fake serves every start, so its counters cover the whole test.
 */
const source = vi.hoisted(() => ({ connect() {}, start: vi.fn(), stop: vi.fn() }));

// Only the source is faked; the real level and track name stay in use.
vi.mock("./menuTrack", async (original) => ({ ...(await original()), createMenuSource: () => source }));
vi.mock("./context", () => ({
  // A running context lets the menu music start without a gesture.
  getAudioContext: () => ({ state: "running" }),
  resumeAudio() {},
  isBuiltIn: () => true,
  fetchTrack: vi.fn(),
  createFadeIn: vi.fn(() => ({ disconnect() {} })),
  fadeGain: vi.fn(),
}));

/** Where the last fade leads, as a share of the full level. */
const level = (): number => vi.mocked(fadeGain).mock.lastCall![1] / MENU_MUSIC_LEVEL;

test("the tune plays once in the menus, softer under a panel and away from home, and never in a match", async () => {
  vi.useFakeTimers();
  // Just long enough for the timer that stops the source 1100 ms after a fade-out begins; pending
  // promises settle too.
  const settle = () => vi.advanceTimersByTimeAsync(1100);
  let arrive = (_track: AudioBuffer): void => {};
  // Left open, so that the route can change while the track loads.
  vi.mocked(fetchTrack).mockReturnValue(new Promise((resolve) => (arrive = resolve)));

  menuMusicForRoute("/");
  // Withdraws the wish before the track arrives, so the waiting start gives up.
  menuMusicForRoute("/play");
  arrive({} as AudioBuffer);
  await settle();
  expect(source.start).not.toHaveBeenCalled();

  applyAudioSettings({ music: 0 });
  menuMusicForRoute("/");
  await settle();
  expect(source.start).not.toHaveBeenCalled();

  applyAudioSettings({ music: 1 });
  // The settings listener may be starting the tune as well; the check of `playing` after the wait
  // lets only one through.
  menuMusicForRoute("/", true);
  await settle();
  expect(source.start).toHaveBeenCalledOnce();
  expect(fetchTrack).toHaveBeenCalledOnce();
  expect(createFadeIn).toHaveBeenCalledWith(expect.anything(), MENU_MUSIC_LEVEL, 2);

  setMenuMusicDuck(true);
  expect(level()).toBeCloseTo(0.71);
  menuMusicForRoute("/campaign");
  // Both factors multiply, to about 0.504.
  expect(level()).toBeCloseTo(0.71 * 0.71);

  menuMusicForRoute("/play");
  await settle();
  expect(level()).toBe(0);
  expect(source.stop).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
