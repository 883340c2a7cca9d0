/*
 * Lays out the result cards in many states and screen sizes, each over a drawn match, to be looked
 * at side by side. The constants build on one another by spreading, so a change to a base result
 * or card reaches the examples made from it. `cells` turns examples into nodes of a given size,
 * and `OverMatch` prepares the stored data, paints the field and puts the card on top. All cells
 * share one simulated match.
 */
import "../../../shell/tokens.css";
import type { ReactNode } from "react";
import { sheet } from "../../../core/sheet";
import { writeText } from "../../../core/storage";
import { setGridSize } from "../../../core/tuning";
import { findLevel, nextLevel } from "../../../data/campaign/campaign";
import { defaultSave, storeSave } from "../../../data/player/save";
import { drawMatch2D } from "../../../render2d/frame";
import { createMatch, stepMatch } from "../../../sim/match";
import type { MatchState } from "../../../sim/types";
import type { MatchResult, ResultCard } from "../state";
import { PlayCard } from "./PlayCard";

// The clocks of a sheet stand still: everything is to show where it arrives.
window.matchMedia = () => ({ matches: true }) as MediaQueryList;
/**
 * Stops CSS animations, which a script's answer to `matchMedia` alone doesn't do.
 */
const STILL = "* { animation: none !important }";

/**
 * Level 4 goes together with the `seen` values below: an example with 3 has a level-up to show,
 * one with 9 doesn't.
 */
const SAVE = { ...defaultSave(), level: 4, xp: 130 };
const ACTIONS = { again() {}, play() {}, leave() {} };
const WON: MatchResult = {
  percent: 38.42,
  rank: 1,
  totalPlayers: 6,
  time: 75.9,
  eliminated: false,
  by: null,
  lastStanding: false,
  won: true,
  newBest: true,
};
const FALLEN: MatchResult = {
  ...WON,
  percent: 7.8,
  rank: 4,
  eliminated: true,
  won: false,
  newBest: false,
  by: { name: "SunnyOtter4821", color: "#ff7a2e" },
};
const GRANTED = { xp: 120, coins: 60 };
const FIRST = findLevel("s1")!;
const CARD = { save: SAVE, granted: GRANTED };

/**
 * Filled by the first canvas that is painted and then reused, because simulating the match for
 * every cell would be slow.
 */
let played: MatchState | undefined;

/** A match that has run for a while. */
function playedMatch(): MatchState {
  // Set before the match is created, so that the match is made with this grid size.
  setGridSize(120);
  const color = { base: "#ff5ea8", light: "#ffa6d1" };
  const match = createMatch({ color, worldId: "summer", spawnSeed: 7, bots: 7, difficulty: "NORMAL" });
  // About 750 steps of a thirtieth of a second. The fixed spawn seed goes in at creation.
  for (let time = 0; time < 25; time += 1 / 30) stepMatch(match, 1 / 30);
  return match;
}

interface OverMatchProps {
  card: ResultCard;
  w: number;
  h: number;
  /** The last level that a card has seen. */
  seen: number;
  dir?: "rtl";
}

/**
 * The save and the seen level are written during rendering, before React renders the card below,
 * so the card can find them in storage. The key is shared by all cells, which is why each one
 * writes its own value first.
 */
function OverMatch({ card, w, h, seen, dir }: OverMatchProps): ReactNode {
  storeSave(SAVE);
  writeText("qm.seenLevel", String(seen));
  // React calls this with the canvas once it is in place and with null when it is removed. The
  // null case ends at the missing context.
  function paint(canvas: HTMLCanvasElement | null): void {
    const ctx = canvas?.getContext("2d", { willReadFrequently: true });
    if (!ctx) return;
    played ??= playedMatch();
    // The first frames bake what the last one shows.
    for (let frame = 0; frame < 30; frame++) drawMatch2D(ctx, played, { w, h, dpr: 1 });
  }
  return (
    <div dir={dir}>
      <style>{STILL}</style>
      <canvas ref={paint} width={w} height={h} />
      <PlayCard card={card} actions={ACTIONS} />
    </div>
  );
}

interface Example {
  label: string;
  card: ResultCard;
  seen?: number;
  dir?: "rtl";
}

/**
 * `seen` is taken out to give it a default of 9, above the save's level. What remains, the card
 * and perhaps `dir`, goes to `OverMatch` as it is.
 */
const cells = (w: number, h: number, examples: Example[]) =>
  examples.map(({ label, seen = 9, ...rest }) => ({
    label,
    w,
    h,
    node: <OverMatch {...{ w, h, seen }} {...rest} />,
  }));

const LEVEL: ResultCard = {
  ...CARD,
  kind: "level",
  result: WON,
  place: FIRST,
  stars: 3,
  next: nextLevel(FIRST.level.id),
  unlocked: true,
};
/**
 * Null for `granted`, not zeros: this is what brings up the note about a collected reward.
 */
const LEVEL_AGAIN: ResultCard = { ...LEVEL, granted: null, unlocked: false };
const LEVEL_LOST: ResultCard = { ...CARD, kind: "run", result: FALLEN, place: FIRST };
const QUICK_LAST: ResultCard = {
  ...CARD,
  kind: "run",
  result: { ...WON, lastStanding: true, newBest: false },
  place: null,
};
/**
 * Not won, but not eliminated either, which gives the plain card without a celebration.
 */
const QUICK_END: ResultCard = { ...CARD, kind: "run", result: { ...WON, won: false, rank: 2 }, place: null };
const MAP_WON: ResultCard = { ...CARD, kind: "map", result: WON, index: 2, next: 3 };
/**
 * Index 23 with no next map is the end of the ladder of 24.
 */
const MAP_LAST: ResultCard = { ...MAP_WON, index: 23, next: null };
/**
 * Built on the last map for its `next: null`, as a fallen player has no next map, and then set
 * back to index 2. Without a `by` the fall counts as the player's own doing.
 */
const MAP_LOST: ResultCard = { ...MAP_LAST, result: { ...FALLEN, by: null }, index: 2 };

export default sheet({
  title: "Cards at the end of a match",
  pages: () => [
    {
      name: "level",
      cells: () =>
        cells(390, 844, [
          { label: "cleared, with a level-up", card: LEVEL, seen: 3 },
          { label: "cleared again", card: LEVEL_AGAIN },
          { label: "lost", card: LEVEL_LOST },
        ]),
    },
    {
      name: "map",
      cells: () =>
        cells(390, 844, [
          { label: "cleared, with a level-up", card: MAP_WON, seen: 3 },
          { label: "the last map", card: MAP_LAST },
          { label: "fallen over the own trail", card: MAP_LOST },
        ]),
    },
    {
      name: "quick",
      cells: () =>
        cells(390, 844, [
          { label: "last one standing", card: QUICK_LAST },
          { label: "time up", card: QUICK_END },
          { label: "right to left", card: MAP_WON, dir: "rtl" },
        ]),
    },
    {
      name: "small",
      // The same cards in low and narrow spaces, including a phone on its side at 740 by 360,
      // where a long card has the least height.
      cells: () => [
        ...cells(390, 745, [{ label: "in a phone's browser", card: MAP_WON, seen: 3 }]),
        ...cells(375, 553, [{ label: "in a small phone's", card: MAP_WON, seen: 3 }]),
        ...cells(360, 640, [
          { label: "level", card: LEVEL, seen: 3 },
          { label: "lost level", card: LEVEL_LOST },
          { label: "map", card: MAP_WON, seen: 3 },
        ]),
        ...cells(740, 360, [
          { label: "level", card: LEVEL, seen: 3 },
          { label: "lost level", card: LEVEL_LOST },
        ]),
      ],
    },
    {
      name: "desktop",
      cells: () => [
        ...cells(1366, 700, [{ label: "level", card: LEVEL, seen: 3 }]),
        ...cells(1440, 900, [{ label: "map", card: MAP_WON, seen: 3 }]),
      ],
    },
  ],
});
