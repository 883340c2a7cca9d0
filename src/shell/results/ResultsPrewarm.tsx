import { type ReactNode, useEffect, useState } from "react";
import { loadSave } from "../../data/player/save";
import { ToastPill } from "../kit/GameToasts";
import { ResultsButton } from "./ResultsButton";
import { ResultsHero } from "./ResultsHero";
import {
  ResultsActions,
  ResultsBody,
  ResultsHead,
  ResultsOverlay,
  ResultsRow,
  type ResultsTone,
} from "./ResultsOverlay";
import { ResultsRewards, ResultsStats } from "./ResultsStats";
import { ResultsByChip, ResultsTitle } from "./ResultsText";
import { TakeoverCard } from "./TakeoverCard";

const COLOR = "#ff5ea8";
const TONES: ResultsTone[] = ["lose", "win"];
/** Long enough for everything to be drawn once; its blurs and confetti would hold up the match that gets ready. */
const STAY_MS = 300;

/**
 * Lays out one card of each sort, unseen, so that the first real one comes without a hitch. For the time while a
 * loading cover is up; it notes the player's level like every card.
 */
export function ResultsPrewarm(): ReactNode {
  const [save] = useState(loadSave);
  const [done, setDone] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setDone, STAY_MS, true);
    return () => clearTimeout(timer);
  }, []);
  if (done) return null;
  return (
    <div
      aria-hidden
      inert
      style={{
        position: "fixed",
        inset: 0,
        zIndex: "var(--z-prewarm)",
        opacity: 0.01,
        pointerEvents: "none",
        contain: "strict",
      }}
    >
      {TONES.map((tone) => (
        <ResultsOverlay key={tone} tone={tone} z={1}>
          <ResultsHead>
            <ResultsTitle>!!!</ResultsTitle>
            <ResultsByChip name="Quillmoor" color={COLOR} />
            <ResultsHero
              save={save}
              mood={tone === "win" ? "HAPPY" : "DEFEATED"}
              stage={tone === "win" ? "podium" : "medal"}
            />
          </ResultsHead>
          <ResultsBody>
            <ResultsStats
              items={[
                { icon: "map", value: "1%", label: "a" },
                { icon: "skull", value: 1, label: "b" },
                { icon: "box", value: 1, label: "c" },
              ]}
            />
            <ResultsRewards coins={1} xp={1} />
            <ResultsActions>
              <ResultsButton kind="go" icon="play">
                -
              </ResultsButton>
              <ResultsRow>
                <ResultsButton kind="sky">-</ResultsButton>
                <ResultsButton kind="gold">-</ResultsButton>
              </ResultsRow>
            </ResultsActions>
          </ResultsBody>
        </ResultsOverlay>
      ))}
      <TakeoverCard figure="+12%" line="-" color={COLOR} />
      <ToastPill text="-" priority="low" />
    </div>
  );
}
