import type { Page } from "playwright-core";
import type { ReactNode } from "react";

/** One labelled picture of a contact sheet; it shows either what `draw` paints or a React `node`. */
export interface SheetCell {
  label: string;
  /** Size of the box in CSS pixels. */
  w: number;
  h: number;
  draw?(
    ctx: CanvasRenderingContext2D,
    w: number,
    h: number,
    /** Moves the page's clock, for pictures that take several frames. */
    setTime: (seconds: number) => void,
  ): void | Promise<void>;
  node?: ReactNode;
  /** Seconds that the page's clock shows meanwhile; 10 where absent. */
  time?: number;
  /** The picture fills its box on purpose: no warning where it touches the edge. */
  bleed?: boolean;
}

export interface SheetPage {
  name: string;
  /** Picture pixels for each CSS pixel; 1 where absent. */
  scale?: number;
  /** CSS background behind the cells; a light grey where absent. */
  background?: string;
  /** Called only when this page is wanted. */
  cells(): SheetCell[] | Promise<SheetCell[]>;
}

/** Pictures drawn by the game's own painters, to look at. Default export of `<name>.sheet.ts`. */
export interface SheetDef {
  title: string;
  pages(): SheetPage[];
}

export const sheet = (def: SheetDef): SheetDef => def;

/** Who opens a page of the game in a browser test or for a picture; by default a grown-up who has played before. */
export interface Visitor {
  /** The game is new to this device: it asks for the age and the first character. */
  firstVisit?: boolean;
  /** Signed in with the account of this name, made at its first use; "HappyPanda1234" is a kid account. */
  account?: string;
  /** Plays in the phone app, whose back button is `pressBack()` in the page. */
  app?: boolean;
  /** The language that the device prefers, such as "he"; English where absent. */
  language?: string;
  /** Eight years old. */
  child?: boolean;
}

export type ScreenName = "small" | "phone" | "landscape" | "tablet" | "tabletWide" | "desktop";

/** A full page of the running game. */
export interface SheetShot extends Visitor {
  name: string;
  /** Address within the game, such as "/settings". */
  path: string;
  /** Phone and desktop where absent. */
  size?: ScreenName | ScreenName[];
  /** Before the page opens: fills the backend, or answers in its place. */
  prepare?(page: Page): Promise<unknown>;
  /** What a player does before the picture is taken. */
  steps?(page: Page): Promise<void>;
}

/** Default export of `<name>.shots.ts`. */
export const shots = (list: SheetShot[]): SheetShot[] => list;
