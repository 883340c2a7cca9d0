/**
 * Decides when a round is over, and with which result. Each client reports its own result to the server
 * before it shows a card. One that was away or missed a player takes the first report instead: so all clients
 * show the same winner, and nobody wins by having missed the end.
 */
import { steadyNow } from "../../../core/clock";
import type { RoundResult } from "../../../online/rooms/results";
import type { OnlineMatchSession } from "../../../online/rooms/session";
import type { MatchState } from "../../../sim/types";
import type { RoundRules } from "./rules";

/** Seconds for which a decided round waits, so that the last falls and captures reach every client. */
const LAST_NEWS = 1;
/** The same for a client that others may have to correct, so that they report first. */
const LATE_NEWS = 3;
/** Milliseconds between two requests to the server, and until one without an answer is repeated. */
const ASK_PAUSE_MS = 1500;
const NO_ANSWER_MS = 5000;
/** Milliseconds between two requests of a hidden page: peers may be unable to tell it of the end. */
const UNSEEN_PAUSE_MS = 10_000;

interface Round {
  match: MatchState;
  session: OnlineMatchSession;
  rules: RoundRules;
  /**
   * Keeps what this client knows of the end: its page may be closed before the server has heard of it. Null when the
   * round goes on after all.
   */
  remember(known: RoundResult | null): void;
  /** Reports that result, if there is one, and returns all reports of the round. */
  tell(seen: RoundResult | null): Promise<RoundResult[]>;
}

export class Referee {
  /** Null while the round is open, and when nobody has seen its end. */
  result: RoundResult | null = null;
  private isOver = false;
  private decidedAt = Infinity;
  /** This client's own result, once the round is decided; null while a client that was away then has none. */
  private seen: RoundResult | null = null;
  private isAsking = false;
  /** Device times of the last request, and of the last one that was answered. */
  private askedAt = -Infinity;
  private answeredAt = -Infinity;

  constructor(private readonly round: Round) {}

  /** Called in every frame with the seconds since the player's GO. Returns whether the round is over. */
  judge(seconds: number): boolean {
    if (this.isOver) return true;
    const { match, session, rules } = this.round;
    match.over = rules.isDecided(seconds);
    if (match.over) {
      this.decidedAt = Math.min(this.decidedAt, seconds);
      if (seconds < this.decidedAt + (rules.isUnsure() ? LATE_NEWS : LAST_NEWS)) return false;
      this.seen ??= rules.ownResult();
      void this.ask();
    } else {
      this.decidedAt = Infinity;
      if (this.seen) this.round.remember(null);
      this.seen = null;
      // The round may have ended while this client was away, so it asks after each return.
      if (steadyNow() - session.attendance.backFor > this.answeredAt || this.hasHeardOver) void this.ask();
    }
    return this.isOver;
  }

  /** Called about once a second while no frames come. Only other clients can end the round then. */
  judgeUnseen(): boolean {
    if (this.isOver) this.round.session.tellOver();
    else if (this.hasHeardOver || steadyNow() - this.askedAt > UNSEEN_PAUSE_MS) void this.ask();
    return this.isOver;
  }

  private get hasHeardOver(): boolean {
    return this.round.session.overHeardAt > this.answeredAt;
  }

  private async ask(): Promise<void> {
    const now = steadyNow();
    if (now - this.askedAt < (this.isAsking ? NO_ANSWER_MS : ASK_PAUSE_MS)) return;
    this.isAsking = true;
    this.askedAt = now;
    const { rules } = this.round;
    this.seen ??= rules.lastResort?.() ?? null;
    const { seen } = this;
    const known = seen ?? rules.lastView?.();
    if (known) this.round.remember(known);
    const told = await this.round.tell(seen).catch(() => null);
    if (this.askedAt === now) this.isAsking = false;
    if (!told || this.isOver) return;
    this.answeredAt = now;
    const result = told.find(([winner]) => rules.believes(winner, seen)) ?? seen;
    if (result || rules.lastResort?.() === null) this.end(result);
  }

  private end(result: RoundResult | null): void {
    this.result = result;
    this.isOver = true;
    this.round.match.over = true;
    this.round.session.tellOver();
  }
}
