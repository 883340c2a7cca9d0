/*
 * Lays out result cards, round standings, count-ins, toasts and the takeover card with made-up
 * data, as pages of labelled cells of a given size. Every cell goes through `Match`, which paints
 * the backdrop, sets the reading direction and stops CSS animations. `Example` and `Standings`
 * write to storage and `Toasts` fills the toast store while they render, so that the components
 * below them find the data when their own turn comes. The module replaces `window.matchMedia` as
 * it loads.
 */
import "../tokens.css";
import type { ReactNode } from "react";
import { sheet } from "../../core/sheet";
import { writeText } from "../../core/storage";
import { defaultSave, storeSave } from "../../data/player/save";
import { clearToasts, pushToast } from "../../data/toasts";
import { CountIn } from "../kit/CountIn";
import { GameToasts } from "../kit/GameToasts";
import { ResultsBoard, type ResultsBoardRow } from "./ResultsBoard";
import { ResultsButton } from "./ResultsButton";
import { ResultsHero } from "./ResultsHero";
import {
  ResultsActions,
  ResultsBody,
  ResultsHead,
  ResultsOverlay,
  ResultsRow,
  ResultsSpacer,
  type ResultsTone,
} from "./ResultsOverlay";
import { ResultsLevelBar, ResultsMapCard, ResultsRewards, ResultsStats } from "./ResultsStats";
import { ResultsByChip, ResultsKicker, ResultsSub, ResultsTitle } from "./ResultsText";
import { TakeoverCard } from "./TakeoverCard";

// The clocks of a sheet stand still: everything is to show where it arrives.
window.matchMedia = () => ({ matches: true }) as MediaQueryList;
/**
 * The replaced `matchMedia` reaches only scripts: the browser judges media queries in stylesheets
 * by itself. This rule stops the CSS animations, and `!important` lets it win over the components'
 * ordinary declarations. Elements then show their plain styles, not a first keyframe.
 */
const STILL = "* { animation: none !important }";

/**
 * The same object is stored and passed to the hero and the level bar, so what they get as a prop
 * agrees with what lies in storage. The spread fills the fields that the cards do not care about.
 */
const SAVE = { ...defaultSave(), level: 7, xp: 420 };
/**
 * The first layer lies on top: three round spots over diagonal stripes. Each spot turns
 * transparent one percent beyond its edge, which lets the layers below show through; the stripes
 * repeat every 28px.
 */
const ISLAND =
  "radial-gradient(circle at 30% 25%, #ff8ac0 0 16%, transparent 17%), radial-gradient(circle at 75% 60%, #ffd23d 0 20%, transparent 21%), radial-gradient(circle at 25% 80%, #7be36a 0 22%, transparent 23%), repeating-linear-gradient(45deg, #8fdc6a 0 14px, #7fce5c 14px 28px)";

/**
 * Fills the nearest positioned ancestor. `dir` is inherited by everything inside, and undefined
 * leaves the attribute out. The style element has no scope of its own: its `*` rule holds for the
 * whole document it stands in.
 */
function Match({ dir, children }: { dir?: "rtl"; children: ReactNode }): ReactNode {
  return (
    <div dir={dir} style={{ position: "absolute", inset: 0, background: ISLAND }}>
      <style>{STILL}</style>
      {children}
    </div>
  );
}

/**
 * `title` and `kicker` are shown as given, in either direction. `rtl` turns the layout and swaps
 * the labels of the figures and of the buttons for Hebrew ones.
 */
interface ExampleProps {
  tone: ResultsTone;
  title: string;
  kicker?: string;
  rtl?: boolean;
}

/**
 * The tone decides which parts appear: "lose" brings the chip with the opponent's name and the
 * medal stage, "cool" the line with the goal, "win" the stamp and the next map. "cool" shares the
 * podium and the mood with "win", but gets no stamp.
 */
function Example({ tone, title, kicker = "PLAY · Map 3 of 24", rtl = false }: ExampleProps): ReactNode {
  // Every card finds the player two levels up.
  storeSave(SAVE);
  // Level 7 in `SAVE` against 5 here makes the two levels. `Standings` writes another number under
  // the same key, so each card sets its own before its children render.
  writeText("qm.seenLevel", "5");
  return (
    <Match dir={rtl ? "rtl" : undefined}>
      <ResultsOverlay tone={tone}>
        <ResultsHead>
          <ResultsKicker>{kicker}</ResultsKicker>
          <ResultsTitle>{title}</ResultsTitle>
          {tone === "lose" && <ResultsByChip name="SunnyOtter4821" color="#ff7a2e" />}
          {tone === "cool" && <ResultsSub>Capture 30% of the territory</ResultsSub>}
          <ResultsHero
            save={SAVE}
            mood={tone === "lose" ? "DEFEATED" : "CELEBRATE"}
            stage={tone === "lose" ? "medal" : "podium"}
            stamp={tone === "win" ? "NEW BEST!" : undefined}
          />
        </ResultsHead>
        <ResultsBody>
          <ResultsStats
            items={[
              { icon: "map", value: "38.4%", label: rtl ? "שטח" : "Territory" },
              { icon: "trophy", value: "#1", label: rtl ? "מתוך 6" : "of 6" },
              { icon: "clock", value: "1:15", label: rtl ? "זמן" : "Time" },
            ]}
          />
          <ResultsRewards coins={85} xp={170} />
          <ResultsLevelBar save={SAVE} />
          {tone === "win" && <ResultsMapCard worldId="magic" name="Magic Forest" label="Next map" />}
          <ResultsSpacer />
          <ResultsActions>
            <ResultsButton kind="gold" iconAfter="next">
              {rtl ? "המפה הבאה" : "NEXT MAP"}
            </ResultsButton>
            <ResultsRow>
              <ResultsButton kind="sky">{rtl ? "תפריט" : "MENU"}</ResultsButton>
              <ResultsButton kind="sky" icon="map">
                {rtl ? "מפה" : "MAP"}
              </ResultsButton>
            </ResultsRow>
          </ResultsActions>
        </ResultsBody>
      </ResultsOverlay>
    </Match>
  );
}

/**
 * One row for each awkward case: a leader who is not the player, the player's own row, a Hebrew
 * name among Latin ones, a name too long for its column, and a player who is out, with a `display`
 * text beside the value 0. The ids are unique and the values fall from 41.2 to 0.
 */
const ROWS: ResultsBoardRow[] = [
  { id: 0, name: "SunnyOtter4821", value: 41.2, color: "#ff5ea8", me: false, out: false, tag: "3 KO" },
  { id: 1, name: "Islander", value: 27.9, color: "#29a9ff", me: true, out: false, tag: "1 KO" },
  { id: 2, name: "דניאל", value: 12, color: "#39c96e", me: false, out: false, tag: "0 KO" },
  {
    id: 3,
    name: "A very long name of a player",
    value: 6.1,
    color: "#ffb02e",
    me: false,
    out: false,
    tag: "0 KO",
  },
  { id: 4, name: "Pip", value: 0, color: "#9a5cff", me: false, out: true, display: "12 / 30", tag: "2 KO" },
];

/**
 * The board between two rounds, without hero or level bar. Its texts stay English under `rtl`, so
 * that cell shows left-to-right text in a mirrored layout.
 */
function Standings({ rtl = false }: { rtl?: boolean }): ReactNode {
  // Above level 7 of `SAVE`, where `Example` writes 5, below it.
  writeText("qm.seenLevel", "9");
  return (
    <Match dir={rtl ? "rtl" : undefined}>
      <ResultsOverlay tone="win" confetti={false}>
        <ResultsHead>
          <ResultsKicker>Online Match · Round 4</ResultsKicker>
          <ResultsTitle>ROUND RESULTS</ResultsTitle>
          <ResultsSub>NEXT ROUND IN 7</ResultsSub>
        </ResultsHead>
        <ResultsBody>
          <ResultsBoard rows={ROWS} />
          <ResultsRewards coins={30} xp={120} />
          <ResultsMapCard worldId="volcano" name="Volcano Island" label="Next map" locked />
          <ResultsSpacer />
          <ResultsActions>
            <ResultsButton kind="sky">Leave match</ResultsButton>
          </ResultsActions>
        </ResultsBody>
      </ResultsOverlay>
    </Match>
  );
}

/**
 * Runs its calls while rendering, so `GameToasts` finds the three notices at its first render. The
 * first has neither colour nor priority, the second has both, the third is long.
 */
function Toasts({ embedded = false }: { embedded?: boolean }): ReactNode {
  // The store outlives a render. Without this, rendering again would add the same three notices to
  // those already there.
  clearToasts();
  pushToast({ text: "+5 coins", icon: "🪙" });
  pushToast({ text: "SunnyOtter4821 is out", icon: "💥", color: "#ff9ccb", priority: "medium" });
  pushToast({ text: "A notice that is much too long for its place in the corner", priority: "medium" });
  return <GameToasts embedded={embedded} />;
}

/**
 * Spread into a cell as its `w` and `h`; an upright phone.
 */
const PHONE = { w: 390, h: 844 };

export default sheet({
  title: "Result cards and notices",
  // Pages and cells come from functions, so their elements are made when the sheet asks for them,
  // not as the module loads.
  pages: () => [
    {
      name: "tones",
      // One card for each tone at the same size, so that only the tone's own parts differ.
      cells: () => [
        { label: "win", ...PHONE, node: <Example tone="win" title="MAP CLEARED!" /> },
        { label: "lose", ...PHONE, node: <Example tone="lose" title="ELIMINATED!" /> },
        { label: "cool", ...PHONE, node: <Example tone="cool" title="Nice run!" /> },
      ],
    },
    {
      name: "directions",
      // The standings differ in direction alone. The last card also changes its language: title,
      // figures and buttons are Hebrew, while the default kicker stays English.
      cells: () => [
        { label: "standings", ...PHONE, node: <Standings /> },
        { label: "standings, right to left", ...PHONE, node: <Standings rtl /> },
        { label: "right to left", ...PHONE, node: <Example tone="win" title="המפה נכבשה!" rtl /> },
      ],
    },
    {
      name: "sizes",
      // The tight cases: 360 wide upright, and heights of 390 and 375 lying down. The win card is
      // the fuller one, with its stamp and map card. The Cyrillic title tries letters that the
      // other titles lack.
      cells: () => [
        { label: "small phone", w: 360, h: 640, node: <Example tone="win" title="ALL MAPS CLEARED!" /> },
        { label: "held sideways", w: 844, h: 390, node: <Example tone="lose" title="УСТРАНЕНИЕ!" /> },
        { label: "small phone", w: 360, h: 640, node: <Example tone="lose" title="ELIMINATED!" /> },
        {
          label: "held sideways, smaller",
          w: 667,
          h: 375,
          node: <Example tone="win" title="LEVEL COMPLETE!" />,
        },
      ],
    },
    {
      name: "desktop",
      // Wide windows, where the card has far more room than its content needs.
      cells: () => [
        { label: "laptop", w: 1366, h: 768, node: <Example tone="win" title="Last One Standing!" /> },
        { label: "desktop", w: 1440, h: 900, node: <Example tone="cool" title="Victory!" /> },
      ],
    },
    {
      name: "notices",
      // Count-in values 3, 1 and 0 take in the last step, zero. Each value gives one cell,
      // labelled "count-in 3" and so on, and the spread puts these cells before the two single
      // ones.
      cells: () => [
        ...[3, 1, 0].map((value) => ({
          label: `count-in ${value}`,
          w: 340,
          h: 420,
          node: (
            <Match>
              <CountIn
                value={value}
                kicker="Summer Paradise · Level 3"
                subtitle="Capture 30% of the territory"
              />
            </Match>
          ),
        })),
        {
          label: "toasts",
          w: 340,
          h: 420,
          node: (
            <Match>
              <Toasts />
            </Match>
          ),
        },
        {
          label: "takeover",
          w: 340,
          h: 420,
          node: (
            <Match>
              <TakeoverCard figure="+12%" line="You took all of SunnyOtter4821's land!" color="#ff5ea8" />
            </Match>
          ),
        },
      ],
    },
  ],
});
