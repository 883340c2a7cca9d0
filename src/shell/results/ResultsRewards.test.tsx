// @vitest-environment jsdom
import { act } from "react";
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { defaultSave, setDeviceOwner, storeSave } from "../../data/player/save";
import { ResultsRewards } from "./ResultsStats";

let root: Root;
let box: HTMLElement;

/** Opens a card for a player of this level. */
function open(level: number): void {
  // The save goes in before the render: the card reads the level it starts from once, when it
  // mounts.
  storeSave({ ...defaultSave(), level });
  root = createRoot((box = document.createElement("div")));
  act(() => root.render(<ResultsRewards coins={100} xp={0} />));
}

const levelLine = (): string | null => box.querySelector("[role=status]")?.textContent ?? null;

beforeEach(() => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  vi.useFakeTimers();
  localStorage.clear();
});

afterEach(() => {
  act(() => root.unmount());
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

// Nothing stored reads as 0, and with 0 seen the notice stays off; 7 is written all the same.
test("the first card on a device only takes note of the level", () => {
  open(7);
  expect(levelLine()).toBeNull();
  expect(localStorage.getItem("qm.seenLevel")).toBe("7");
});

// The account has no key yet, so it goes on from the guest's 4. The step to 6 pays for both levels
// at once, and the 6 stored under its own key keeps the second card silent.
test("levels that the server grants while a card is up are told once, with all their coins", () => {
  localStorage.setItem("qm.seenLevel", "4");
  setDeviceOwner("ana");
  open(4);
  expect(levelLine()).toBeNull();

  act(() => storeSave({ ...defaultSave(), level: 6 }));
  expect(levelLine()).toBe("6Level 6!+45");
  expect(localStorage.getItem("qm.seenLevel.ana")).toBe("6");

  act(() => root.unmount());
  open(6);
  expect(levelLine()).toBeNull();
});

// min(9, 1) makes 1 the level seen, for guest and account alike, so 2 is news.
test.each([null, "ben"])("the level of an earlier guest hides none of %s's", (owner) => {
  localStorage.setItem("qm.seenLevel", "9");
  setDeviceOwner(owner);
  open(1);
  act(() => root.unmount());
  open(2);
  expect(levelLine()).toContain("Level 2!");
});

test("coins count up, fast at first", () => {
  open(1);
  const after = (ms: number): string => {
    act(() => vi.advanceTimersByTime(ms));
    return box.querySelector("bdi")!.textContent!;
  };
  expect(after(540)).toBe("+0");
  // The coins wait 550 ms. At 1000 ms half of their 900 ms have run, which gives about 87; they
  // end at 1450 ms.
  expect(Number(after(460))).toBeGreaterThan(80);
  expect(after(500)).toBe("+100");
});
