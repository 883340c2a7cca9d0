/**
 * The rounds of an open world. The next one begins on an empty board, some seconds after a win. Land is sent
 * with the time of the last win, because a client that was away may still hold the land of an earlier round.
 */
import { AON_CONFIG } from "../../core/tuning";
import type { MatchState } from "../../sim/types";
import type { Attendance } from "../session/attendance";

/** Seconds from a win to the next round. No two wins are nearer to each other. */
const PAUSE = AON_CONFIG.resultSeconds;

/** Where this client stands. All times are seconds on the server's clock. */
interface WorldRounds {
  /** When the player was first placed. */
  enteredAt: number;
  /** The win that ended the round before; 0 for none. */
  formerWinAt: number;
  /** A later win that this client has not seen; 0 for none. */
  missedWinAt: number;
  /** When this client first learned of this round's winner. */
  winSeenAt: number | null;
}

export const newRounds = (): WorldRounds => ({
  enteredAt: Infinity,
  formerWinAt: 0,
  missedWinAt: 0,
  winSeenAt: null,
});

/** Seconds since the round was won, or 0. A peer's claim may bear any time, so its arrival counts too. */
export function secondsSinceWin(rounds: WorldRounds, { aon, wallClock }: MatchState): number {
  if (!aon.winner) return 0;
  const now = wallClock();
  rounds.winSeenAt ??= now;
  return now - Math.min(aon.at, rounds.winSeenAt);
}

export function isRoundOver(rounds: WorldRounds, game: MatchState): boolean {
  return rounds.missedWinAt > 0 || secondsSinceWin(rounds, game) >= PAUSE;
}

/** Starts the next round. Returns true when this client is late, because it had missed the win. */
export function beginRound(rounds: WorldRounds, { aon, wallClock }: MatchState): boolean {
  const { missedWinAt } = rounds;
  rounds.formerWinAt = missedWinAt || Math.min(aon.at, wallClock());
  rounds.missedWinAt = 0;
  rounds.winSeenAt = null;
  return missedWinAt > 0;
}

/**
 * Whether land sent with this time of the last win belongs to the round on this client's board. Also notes a win
 * that this client has missed, which ends its round.
 */
export function isOfThisRound(
  rounds: WorldRounds,
  winAt: number,
  now: number,
  { backFor }: Attendance,
): boolean {
  const ahead = winAt - rounds.formerWinAt;
  // A time still to come is no win. Adopted below, it would make everybody else's land look old.
  if (Math.abs(ahead) < PAUSE || winAt > now) return true;
  if (ahead < 0) return false;
  if (winAt > rounds.enteredAt && backFor < (now - winAt) * 1000) {
    rounds.missedWinAt = winAt;
    return false;
  }
  // A new client adopts the peers' last win. One that watched all along has rejected that win, and plays on.
  rounds.formerWinAt = winAt;
  return true;
}
