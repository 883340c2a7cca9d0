/** What the page, the loop, the HUD, the settlement and the cards share. */
import type { ReactNode } from "react";
import type { LevelPlace } from "../../data/campaign/campaign";
import type { Amounts, PlayerSave } from "../../data/types";
import type { TextKey, Translator } from "../../i18n/translate";
import type { PlaySearch } from "../../shell/routeSearch";
import type { MatchState } from "../../sim/types";
import type { MissionView } from "../hud/Banner";

type Home = "/" | "/campaign" | "/online";

/** What the page knows about a kind of match before the match exists. */
interface KindFacts {
  /** The world whose music plays. */
  readonly worldId: string;
  /** The page that leaving leads to. */
  readonly home: Home;
  /** The match's address is replaced in the browser's history, so that the back button can't restart it. */
  readonly fleeting?: boolean;
  /** The address after a fall or a restart, for a match whose own address would give a second chance. */
  readonly restartAddress?: PlaySearch;
  /** Name of the match on the loading cover. */
  loadingLine?(t: Translator): string;
  /** Called when the player leaves the page, also from the card, or starts over. */
  giveUp?(): void;
  /** Tells the server that the match has begun. Only called for signed-in players. */
  report?(): Promise<void>;
}

/** One kind of match. Page, loop and HUD never ask which one they run. */
export interface PlayKind extends KindFacts {
  /** The loading cover's text while the match is prepared. */
  readonly waiting: TextKey;
  /** Prepares a match that lasts until the signal. Fails when the other players can't be reached. */
  begin(signal: AbortSignal): Promise<Play | NoPlay>;
  /** The match that the player has earned, for kinds where an address alone can't prove that. */
  next?(): PlayKind;
  /** What is played when the player starts over. */
  again?(): PlayKind;
}

/** Why an address has no match: `goTo` is played instead, or `closed` tells the player. */
export type NoPlay = { goTo: PlaySearch } | { closed: TextKey };

/** A match that is ready, with the hooks of its kind. */
export interface Play {
  readonly match: MatchState;
  /** Title over a match without a mission, the same in every language. */
  readonly label: string;
  /** The board counts boxes instead of land. */
  readonly scoreBoxes?: boolean;
  /** Only for online matches, which can't be paused: seconds since the common GO, negative before it. */
  clock?(): number;
  /** Called after each step of the match with its seconds, and with 0 during the count-in. */
  tick?(dt: number): void;
  /**
   * Whether the match has ended. Asked after each frame with the seconds since the player's GO; during the
   * count-in only in matches with a `clock`.
   */
  judge(seconds: number): boolean;
  /** The same, asked about once a second while the page draws nothing. */
  judgeUnseen?(): boolean;
  /** The goal, with how near the player is. */
  mission?(t: Translator): MissionView;
  /** Shown over the match while the player is down. */
  whileDown?(): ReactNode;
  /** Whether the connection to the other players is broken. */
  isCutOff?(): boolean;
  /** Resolves if the player continues the match on another page. */
  readonly superseded?: Promise<NoPlay>;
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
  /** Whether the match has ended, asked while the player lives. May overrule the simulation's own end. */
  judge(match: MatchState): boolean;
  mission?(match: MatchState, t: Translator): MissionView;
  /** What the match brings by the rules of this kind. Pure: it changes neither match nor save. */
  settle(match: MatchState, save: PlayerSave, result: MatchResult): KindSettlement;
  next?(): SoloRules;
  again(): SoloRules;
}

// ---------------------------------------------------------------- the end of a match

export interface MatchResult {
  /** Percent of the land, not rounded. */
  percent: number;
  /** Place by land held, from 1, among so many. */
  rank: number;
  totalPlayers: number;
  /** Seconds. */
  time: number;
  eliminated: boolean;
  /** Who eliminated the player; null for their own trail. */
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
  /** Say what was not kept, or not granted. */
  notes?: TextKey[];
}

/** A quick game, or a level that was lost. */
export interface RunCard extends CardBase {
  kind: "run";
  place: LevelPlace | null;
}

export interface LevelCard extends CardBase {
  kind: "level";
  place: LevelPlace;
  /** Always 3: a level that was lost has a `RunCard`. */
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
  /** Credited to the account, or to the one that a guest signs in to next. */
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
