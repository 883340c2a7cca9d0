/*
 * Holds the art for the kit's icons as bare SVG shapes, without an svg element around them, so
 * whoever shows one has to supply that with the 24 by 24 view box. Two helpers build the entries:
 * one a filled square, the other a stroked path. The `satisfies` check keeps the exact keys in the
 * type, so a misspelt icon name fails to compile.
 */
import type { ReactNode } from "react";

/** Stands in for a picture that isn't drawn yet. */
const box = (color: string): ReactNode => (
  <rect x="4" y="4" width="16" height="16" rx="5" fill={color} stroke="#241a4f" strokeWidth="1.6" />
);

/**
 * The stroke takes `currentColor`, so these icons follow the CSS text colour around them, while a
 * box keeps its own fill.
 */
const line = (path: string, width = 3): ReactNode => (
  <path
    d={path}
    fill="none"
    stroke="currentColor"
    strokeWidth={width}
    strokeLinecap="round"
    strokeLinejoin="round"
  />
);

/** Every icon on a 24 by 24 view box. */
export const ICON_ART = {
  coin: box("#ffc62e"),
  gem: box("#3fd4ff"),
  diamond: box("#54c7ff"),
  ticket: box("#e79a4a"),
  star: box("#ffc62e"),
  starEmpty: box("#fff8"),
  xp: box("#9a5cff"),
  play: box("#fff"),
  globe: box("#3fd4ff"),
  map: box("#e79a4a"),
  book: box("#3fd4ff"),
  bag: box("#ff4f9a"),
  shirt: box("#3fd4ff"),
  trophy: box("#ffc62e"),
  cards: box("#ff4f9a"),
  medal: box("#ffc62e"),
  gift: box("#ff4f9a"),
  info: box("#3fd4ff"),
  lock: box("#ffc62e"),
  crown: box("#ffc62e"),
  shield: box("#ff5a4e"),
  bolt: box("#ffc62e"),
  box: box("#9a5cff"),
  clock: box("#1591d4"),
  users: box("#ff4f9a"),
  palette: box("#fff4dd"),
  skull: box("#fff"),
  sparkle: box("#ffc62e"),
  speaker: line("M5 9v6h3l5 4V5L8 9ZM17 9a5 5 0 0 1 0 6", 2.4),
  speakerOff: line("M5 9v6h3l5 4V5L8 9ZM17 9l4 6M21 9l-4 6", 2.4),
  gear: line("M12 4v3M12 17v3M4 12h3M17 12h3M12 9a3 3 0 1 0 0 6 3 3 0 0 0 0-6Z", 2.2),
  settings: box("#9a5cff"),
  close: line("M6 6l12 12M18 6 6 18"),
  back: line("M15 5l-7 7 7 7"),
  next: line("M9 5l7 7-7 7"),
  check: line("M5 13l5 5L19 7"),
  chevronDown: line("M5 9l7 7 7-7"),
} satisfies Record<string, ReactNode>;
