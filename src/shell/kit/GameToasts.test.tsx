// @vitest-environment jsdom
import { act } from "react";
import { createRoot } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { pushToast } from "../../data/toasts";
import { GameToasts } from "./GameToasts";

beforeEach(() => {
  // React's `act` expects this flag, and the fake clock must stand before the render, because the
  // component starts its interval on mounting.
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  vi.useFakeTimers();
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test("notices come at once and go by themselves", () => {
  const box = document.createElement("div");
  const root = createRoot(box);
  act(() => root.render(<GameToasts />));
  act(() => pushToast({ text: "K.O.!", color: "#ff5ea8" }));
  expect(box.textContent).toBe("K.O.!");
  // Clearing runs every 200 ms, so its last run in this span falls at 1600 ms.
  act(() => vi.advanceTimersByTime(1700));
  expect(box.textContent).toBe("");
  act(() => root.unmount());
});
