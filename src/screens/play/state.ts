/** What the loop, the HUD, the settlement and the cards of an offline match share. */
import type { LevelPlace } from "../../data/campaign";
import type { Amounts, PlayerSave } from "../../data/types";
import type { Translator } from "../../i18n/translate";
import type { PlaySearch } from "../../shell/routeSearch";
import type { MatchState } from "../../sim/types";

/** One kind of match. Page, loop and HUD never ask which one they run. */
export interface PlayKind {
  /** Whose music plays. */
  readonly worldId: string;
  /** Key of the best record on this device. */
  readonly recordKey: string;
  /** Where leaving leads. */
  readonly home: "/" | "/campaign";
  /** Stands over a match without a mission, the same in every language. */
  readonly label: string;
  /** What the loading cover names. */
  loadingLine?(t: Translator): string;
  /** Builds the match, on the grid size that it needs. */
  build(save: PlayerSave): MatchState;
  /** After a step that the player survived: whether the match has ended. May overrule the simulation's own end. */
  judge(match: MatchState): boolean;
  /** The goal, with how near the player is. */
  mission?(match: MatchState, t: Translator): MissionView;
  /** What the match brings by the rules of this kind. Pure: it changes neither match nor save. */
  settle(match: MatchState, save: PlayerSave, result: MatchResult): KindSettlement;
  /** What is played when the player starts over. */
  again(): PlayKind;
  /** The player gives up: by leaving, or by starting over. */
  giveUp?(): void;
  /** Tells the account's server that the match has begun. */
  report?(): Promise<void>;
}

export interface MissionView {
  text: string;
  /** From 1, through the whole campaign. */
  levelNumber: number;
  value: number;
  /** 0 for a goal that isn't counted. */
  target: number;
  /** "%" or empty. */
  unit: string;
  done: boolean;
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
  /** The match's winner is the player. */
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
  /** Plays the level or map of that address. */
  play(search: PlaySearch): void;
  leave(): void;
}
