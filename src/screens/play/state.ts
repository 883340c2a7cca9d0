/** What the page, the loop, the HUD, the settlement and the cards share. */
import type { ReactNode } from "react";
import type { LevelPlace } from "../../data/campaign/campaign";
import type { Amounts, PlayerSave } from "../../data/types";
import type { Translator } from "../../i18n/translate";
import type { PlaySearch } from "../../shell/routeSearch";
import type { MatchState } from "../../sim/types";
import type { MissionView } from "../hud/Banner";

type Home = "/" | "/campaign" | "/online";

/** What the page knows of a kind of match before there is one. */
interface KindFacts {
  /** Whose music plays. */
  readonly worldId: string;
  /** Where leaving leads; before the end of the match `quitTo`, where it stands. */
  readonly home: Home;
  readonly quitTo?: Home;
  /** The browser's back button must not lead into the match again: its address leaves the history with it. */
  readonly fleeting?: boolean;
  /** The address after a fall or a new start, where the match's own would be a second chance. */
  readonly restartAddress?: PlaySearch;
  /** What the loading cover names. */
  loadingLine?(t: Translator): string;
  /** The player gives up: by leaving, or by starting over. */
  giveUp?(): void;
  /** Tells the account's server that the match has begun. */
  report?(): Promise<void>;
}

/** One kind of match. Page, loop and HUD never ask which one they run. */
export interface PlayKind extends KindFacts {
  /** Key of what the loading cover says meanwhile. */
  readonly waiting: string;
  /**
   * Gets a match ready, which lasts until the signal; or names the one that is played by now instead. Fails when the
   * other players can't be reached.
   */
  begin(signal: AbortSignal): Promise<Play | { goTo: PlaySearch }>;
  /** What the player has won the way to, where its address alone would not tell that. */
  next?(): PlayKind;
  /** What is played when the player starts over. */
  again?(): PlayKind;
}

/** A match that is ready, with what its kind does in it. */
export interface Play {
  readonly match: MatchState;
  /** Stands over a match without a mission, the same in every language. */
  readonly label: string;
  /** The board counts boxes instead of land. */
  readonly scoreBoxes?: boolean;
  /** Seconds since everybody's GO, negative before, in a match that others play too: it can't be paused. */
  clock?(): number;
  /** After each step of the match, with its seconds; with 0 during the count-in. */
  tick?(dt: number): void;
  /**
   * After each frame of play, with the seconds since the player's GO: whether the match has ended. With a common clock
   * it is asked in the count-in too.
   */
  judge(seconds: number): boolean;
  /** The same about once a second while the page draws nothing. */
  judgeUnseen?(): boolean;
  /** The goal, with how near the player is. */
  mission?(t: Translator): MissionView;
  /** What stands over the match while the player is down. */
  whileDown?(): ReactNode;
  /** Whether the line to the other players is broken. */
  isCutOff?(): boolean;
  /** Settles the ended match. `show` gets its card at once, and again when the server has answered. */
  settle(show: (card: CardView) => void): void;
}

export type CardView = (actions: CardActions) => ReactNode;

/** A kind of match against bots on this device. */
export interface SoloRules extends KindFacts, Pick<Play, "label"> {
  /** Key of the best record on this device. */
  readonly recordKey: string;
  /** Builds the match, on the grid size that it needs. */
  build(save: PlayerSave): MatchState;
  /** After a step that the player survived: whether the match has ended. May overrule the simulation's own end. */
  judge(match: MatchState): boolean;
  mission?(match: MatchState, t: Translator): MissionView;
  /** What the match brings by the rules of this kind. Pure: it changes neither match nor save. */
  settle(match: MatchState, save: PlayerSave, result: MatchResult): KindSettlement;
  next?(): SoloRules;
  again(): SoloRules;
}

// ---------------------------------------------------------------- the end of a match

export interface MatchResult {
  /** Of the land, with its fraction. */
  percent: number;
  /** Place by land held, from 1, among so many. */
  rank: number;
  totalPlayers: number;
  /** Seconds. */
  time: number;
  eliminated: boolean;
  /** Who did it; null for the player's own trail. */
  by: { name: string; color: string } | null;
  /** The player has won, and nobody else is left. */
  lastStanding: boolean;
  /** By the rules of the kind. */
  won: boolean;
  /** Better than an earlier record on this device. */
  newBest: boolean;
}

interface CardBase {
  result: MatchResult;
  /** The save after the match. */
  save: PlayerSave;
  /** What the player gets; null for a reward that was collected before. */
  granted: Amounts | null;
  /** Keys of texts that say what was not kept, or not granted. */
  notes?: string[];
}

/** A quick game, or a level that was lost. */
export interface RunCard extends CardBase {
  kind: "run";
  place: LevelPlace | null;
}

export interface LevelCard extends CardBase {
  kind: "level";
  place: LevelPlace;
  /** 1 to 3. */
  stars: number;
  /** The next level, if it is open, and whether this match has opened it. */
  next: LevelPlace | null;
  unlocked: boolean;
}

/** A map of the ONE CHANCE ladder; indices count from 0. */
export interface MapCard extends CardBase {
  kind: "map";
  index: number;
  /** Null after a fall and after the last map. */
  next: number | null;
}

export type ResultCard = RunCard | LevelCard | MapCard;

export interface Settlement {
  save: PlayerSave;
  /** For the account, or for the next sign-in. */
  credit: Amounts;
  card: ResultCard;
}

type WithoutSave<Card> = Card extends CardBase ? Omit<Card, "save"> : never;

/** What a kind adds to the settlement that all of them share. */
export interface KindSettlement extends Omit<Settlement, "card"> {
  card: WithoutSave<ResultCard>;
}

/** What the buttons of a card do. */
export interface CardActions {
  /** Starts over. */
  again(): void;
  /** Plays the level, map or round of that address. */
  play(search: PlaySearch): void;
  leave(): void;
}
