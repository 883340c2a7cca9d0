// @vitest-environment jsdom
import { act, createRef } from "react";
import { createRoot } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { MatchRenderer } from "../../shell/matchRenderer";
import { PlayMatch } from "./PlayMatch";
import { quickGame } from "./quick";
import { soloKind } from "./solo";

/** Each render of the page renders its touch pad. */
const TouchPad = vi.hoisted(() => vi.fn(() => null));
// The mock returns null and only counts its calls, so a call after the count-in means that the
// page itself has rendered.
vi.mock("../controls/TouchPad", () => ({ TouchPad }));
const drawMinimap = vi.hoisted(() => vi.fn());
vi.mock("../../render2d/minimap", () => ({ drawMinimap }));

beforeEach(() => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  vi.useFakeTimers();
  // jsdom draws on no canvas by itself, so an empty object serves as the context.
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue({} as never);
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test("the figures of a running match render without their page", async () => {
  const quick = quickGame();
  const kind = soloKind({
    ...quick,
    build(save) {
      const match = quick.build(save);
      // On its own land, where nobody can hurt it.
      match.entities[0].speed = 0;
      return match;
    },
    // Doesn't let the match end, since a card would take the place of the HUD that is measured.
    judge: () => false,
  });
  const renderer: MatchRenderer = { use3d: false, gl3dRef: createRef(), drawFrame() {} };
  const canvas = { current: document.createElement("canvas") };
  const actions = { again() {}, play() {}, leave() {} };
  const root = createRoot(document.createElement("div"));
  const pass = (seconds: number): void => {
    // Each tenth of a second has its own act, so React renders after every step. One long advance
    // would batch many ticks into a single render.
    for (let tenth = 0; tenth < seconds * 10; tenth++) act(() => vi.advanceTimersByTime(100));
  };
  // The async act also lets the promises of beginMatch settle, so the play is there before the
  // clock moves.
  await act(async () =>
    root.render(<PlayMatch {...{ kind, canvas, renderer, actions }} restarted onFall={() => {}} />),
  );
  pass(5); // the count-in is over

  TouchPad.mockClear();
  drawMinimap.mockClear();
  pass(10);
  // Ten ticks a second make about 100 drawings in 10 seconds; 80 leaves some slack.
  expect(drawMinimap.mock.calls.length).toBeGreaterThan(80);
  expect(TouchPad).not.toHaveBeenCalled();
  // Runs the cleanups while the fake timers are still in place.
  act(() => root.unmount());
});
