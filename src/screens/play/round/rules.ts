import type { ReactNode } from "react";
import type { RoundPlace, RoundResult } from "../../../online/rooms/results";
import type { OnlineMatchSession } from "../../../online/rooms/session";
import type { MatchState } from "../../../sim/types";
import type { RoundOutcome } from "./outcome";

/** What the rules of a round go by. */
export interface RoundFacts {
  match: MatchState;
  session: OnlineMatchSession;
  inTeams: boolean;
  /** There are no other people in it. */
  alone: boolean;
  /** What this client knew of the end before its page was loaded anew. */
  known?: RoundResult;
  /** Seconds since everybody's GO. */
  clock(): number;
}

/** One kind of round, as one client plays it. Whoever holds these rules never asks which one it is. */
export interface RoundRules {
  /** The same in every language. */
  readonly label: string;
  /** The board counts boxes instead of land, and calls nobody out. */
  readonly scoreBoxes?: boolean;

  /** Called after each step of the match. */
  tick(): void;
  /** Called about once a second while the page draws nothing, and the match stands still. */
  tickUnseen?(): void;
  /** Shown over the match while the player is down. */
  whileDown(): ReactNode;
  /** Whether the player is down for good, and only watches. */
  isOut(): boolean;

  /** Whether the round is decided, so many seconds after the player's own GO: a late one starts after the others. */
  isDecided(seconds: number): boolean;
  /** Whether others may have to correct this client, so that they report first. */
  isUnsure(): boolean;
  /** This client's own result of the decided round. Null if it was away at the end, though it is back by now. */
  ownResult(): RoundResult | null;
  /**
   * Whether a reported result with this winner counts. The reports are gone through in the order of their arrival, and
   * the own one may be among them; it counts if no other does.
   */
  believes(winner: RoundPlace, own: RoundResult | null): boolean;

  /**
   * The next two are for rounds that the clock ends, since everybody may miss that. What the page showed then, from
   * whatever it had received: the device keeps it from the first question to the server on.
   */
  lastView?(): RoundResult | null;
  /**
   * What counts if the server knows of no result: the last view, or null where there is none either. Undefined while
   * somebody who saw the end may still report it.
   */
  lastResort?(): RoundResult | null | undefined;

  /** The player's outcome under a result, which another client may have reported. */
  outcome(result: RoundResult | null): RoundOutcome;
}
