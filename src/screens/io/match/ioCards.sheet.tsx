/*
 * Lays out the winner and life cards with fixed data at three screen sizes, so they can be looked
 * at without a match. Labels choose the examples and also their writing direction.
 */
import type { ReactNode } from "react";
import { type SheetPage, sheet } from "../../../core/sheet";
import { LifeCard, WinnerCard } from "./cards";
import { IO_MODES } from "./modes";
import type { IoSessionResult } from "./visit";

const { classic, aon, aoncamp } = IO_MODES;
const NAME = "Maximiliane_2014";
const nothing = (): void => {};

/**
 * `more` is spread last, so an example can replace any figure or the cause, such as `by: null` for
 * a fall over the own trail.
 */
function life(more: Partial<IoSessionResult>): ReactNode {
  const figures = { percent: 12.34, kos: 3, boxes: 5, coins: 84, xp: 140 };
  const cause = { by: { name: NAME, color: "#ff4f9a" }, ownTrail: false };
  const result = { ...figures, ...cause, waiting: false, failed: false, ...more };
  return <LifeCard result={result} onNewLife={nothing} onExit={nothing} />;
}

const OWN_WIN = { name: "Mia", me: true, left: 4 };

/**
 * Functions, so that a cell gets its own element when the page is built.
 */
const EXAMPLES: Record<string, () => ReactNode> = {
  "own win": () => <WinnerCard winner={OWN_WIN} outcome={null} mode={classic} />,
  "stage won, mirrored": () => (
    <WinnerCard winner={OWN_WIN} outcome={{ next: "ice", done: false }} mode={aoncamp} />
  ),
  "a rival's win": () => <WinnerCard winner={{ name: NAME, me: false, left: 8 }} outcome={null} mode={aon} />,
  fallen: () => life({}),
  "fallen over the own trail, offline": () =>
    life({ by: null, ownTrail: true, coins: 0, xp: 0, failed: true }),
};

/**
 * Each label must be a key of `EXAMPLES`, since it is called below. The ending "mirrored" switches
 * the cell to right-to-left.
 */
const page = (name: string, w: number, h: number, labels = Object.keys(EXAMPLES)): SheetPage => ({
  name,
  cells: () =>
    labels.map((label) => ({
      label,
      w,
      h,
      node: (
        <div dir={label.endsWith("mirrored") ? "rtl" : "ltr"} style={{ height: h, background: "#72d956" }}>
          <style>{"* { animation: none !important }"}</style>
          {EXAMPLES[label]()}
        </div>
      ),
    })),
});

export default sheet({
  title: "The cards of an IO world",
  // The desktop page shows just two examples, the others use the full list.
  pages: () => [
    page("small", 320, 568),
    page("landscape", 740, 360),
    page("desktop", 1440, 900, ["own win", "fallen"]),
  ],
});
