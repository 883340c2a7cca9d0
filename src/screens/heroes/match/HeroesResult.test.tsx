// @vitest-environment jsdom
import { act } from "react";
import { createRoot } from "react-dom/client";
import { afterEach, expect, test, vi } from "vitest";
import { defaultSave, storeSave } from "../../../data/player/save";
import { HeroesResult } from "./HeroesResult";
import type { HeroesVerdict } from "./settle";

afterEach(() => vi.unstubAllGlobals());

test("a level that the round's XP led to is told with its coins, on this card and not on the next one", () => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  // The last level shown is 2 and the save below holds 3, so there is one level to tell.
  localStorage.setItem("qm.seenLevel", "2");
  storeSave({ ...defaultSave(), level: 3 });
  // The round itself brings no coins, so the +10 expected below belongs to the level.
  const verdict: HeroesVerdict = {
    winner: "red",
    bluePercent: 10,
    redPercent: 20,
    coins: 0,
    xp: 100,
    gold: false,
    best: { percent: 0, participants: [] },
  };
  const root = createRoot(document.body.appendChild(document.createElement("div")));
  act(() => root.render(<HeroesResult land={verdict} verdict={verdict} remaining={9} onExit={() => {}} />));
  expect(document.querySelector("[role=status]")?.textContent).toBe("3Level 3!+10");
  act(() => root.unmount());
  // The new level is now stored as seen, which keeps the next card from telling it again.
  expect(localStorage.getItem("qm.seenLevel")).toBe("3");
});
