/*
 * Shows the player's character in one `div`, with an optional medal or podium before it in the
 * markup and an optional stamp after it. The look comes from the save through `saveLook`; the mood
 * is passed on and also picks the pose. The two stages are fixed drawings without state, hidden
 * from screen readers.
 */
import type { ReactNode } from "react";
import { saveLook } from "../../data/catalogue/look";
import type { PlayerSave } from "../../data/types";
import { CharacterPreview } from "../portraits/CharacterPreview";
import styles from "./ResultsHero.module.css";

interface ResultsHeroProps {
  save: PlayerSave;
  mood: "CELEBRATE" | "HAPPY" | "DEFEATED";
  /** What the character stands on or before. */
  stage?: "medal" | "podium";
  /** Lies across the picture. */
  stamp?: string;
}

/** The player's own character on the card. */
export function ResultsHero({ save, mood, stage, stamp }: ResultsHeroProps): ReactNode {
  // Only "CELEBRATE" gets the victory pose; "HAPPY" and "DEFEATED" both stand idle and differ by
  // mood alone.
  return (
    <div className={styles.hero}>
      {stage === "medal" && <Medal />}
      {stage === "podium" && <Podium />}
      <CharacterPreview
        {...saveLook(save)}
        size={150}
        scale={1.25}
        pose={mood === "CELEBRATE" ? "victory" : "idle"}
        mood={mood}
      />
      {stamp && <p className={styles.stamp}>{stamp}</p>}
    </div>
  );
}

/**
 * SVG paints in order: the ribbon comes first so that the discs cover its upper ends. The shine
 * stands outside the group, which keeps the dark outline off it.
 */
function Medal(): ReactNode {
  return (
    <svg viewBox="0 0 150 150" className={styles.stage} aria-hidden>
      <g stroke="#241a4f" strokeWidth="3.5" strokeLinejoin="round">
        <path d="m46 104-22 40 17-3 10 8 22-38ZM104 104l22 40-17-3-10 8-22-38Z" fill="#6a6fa8" />
        <circle cx="75" cy="78" r="54" fill="#8f97c9" />
        <circle cx="75" cy="78" r="43" fill="#c3cbee" strokeWidth="2.5" />
      </g>
      <path
        d="M42 62a37 37 0 0 1 27-20"
        fill="none"
        stroke="#fff"
        strokeOpacity=".8"
        strokeWidth="5"
        strokeLinecap="round"
      />
    </svg>
  );
}

/**
 * Built from the bottom up, each side wall before its top, so that the upper step covers the
 * middle of the lower one.
 */
function Podium(): ReactNode {
  return (
    <svg viewBox="0 0 150 150" className={styles.stage} aria-hidden>
      <g stroke="#241a4f" strokeWidth="3.5" strokeLinejoin="round">
        <path d="M6 130v10c0 5 31 8 69 8s69-3 69-8v-10Z" fill="#e2900f" />
        <ellipse cx="75" cy="130" rx="69" ry="9" fill="#ffc62e" />
        <path d="M23 115v13c0 5 23 8 52 8s52-3 52-8v-13Z" fill="#f3a41c" />
        <ellipse cx="75" cy="115" rx="52" ry="9" fill="#ffe98a" />
      </g>
      <ellipse cx="75" cy="116" rx="24" ry="4.5" fill="#b96f06" fillOpacity=".4" />
    </svg>
  );
}
