// @vitest-environment jsdom
import { act } from "react";
import { createRoot } from "react-dom/client";
import { expect, onTestFinished, test, vi } from "vitest";
import { ResultsButton } from "./ResultsButton";
import { ResultsOverlay } from "./ResultsOverlay";

type Step = "wait" | "down" | "tap" | "key" | "held key";

// The last column says whether the button gets pressed. A tap counts only if its pointerdown also
// came on the finished card: "down, wait, tap" ends on a finished card and still does nothing.
test.each<[string, Step[], boolean]>([
  ["a tap before the buttons are seen", ["down", "tap"], false],
  ["a key before the buttons are seen", ["key"], false],
  ["a finger that was down in the match", ["wait", "tap"], false],
  ["a finger that came down too early", ["down", "wait", "tap"], false],
  ["a key that is held since the match", ["wait", "held key"], false],
  ["a tap on the finished card", ["wait", "down", "tap"], true],
  ["a key on the finished card", ["wait", "key"], true],
])("%s", (_name, steps, presses) => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  vi.useFakeTimers();
  const page = document.createElement("div");
  const root = createRoot(page);
  // Unmounts first, while the fake timers and the act flag that the card was built with still
  // stand.
  onTestFinished(() => {
    act(() => root.unmount());
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });
  const leave = vi.fn();
  act(() =>
    root.render(
      <ResultsOverlay tone="cool">
        <ResultsButton kind="sky" onClick={leave}>
          MAIN MENU
        </ResultsButton>
      </ResultsOverlay>,
    ),
  );

  const button = page.querySelector("button")!;
  const init = { bubbles: true, cancelable: true };
  // jsdom makes no click out of a key press, so this does it by hand, and only if no handler
  // cancelled the keydown: `dispatchEvent` returns false then.
  const key = (repeat: boolean) =>
    button.dispatchEvent(new KeyboardEvent("keydown", { ...init, key: " ", repeat })) && button.click();
  const DO: Record<Step, () => unknown> = {
    wait: () => vi.advanceTimersByTime(1000),
    down: () => button.dispatchEvent(new MouseEvent("pointerdown", init)),
    // `detail` is 1 for a pointer's single click; one from the keyboard has 0.
    tap: () => button.dispatchEvent(new MouseEvent("click", { ...init, detail: 1 })),
    key: () => key(false),
    "held key": () => key(true),
  };
  for (const step of steps) act(() => void DO[step]());
  expect(leave).toHaveBeenCalledTimes(presses ? 1 : 0);
});
