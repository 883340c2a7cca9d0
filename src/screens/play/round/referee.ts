/**
 * Decides when a round is over, and with which result. Each client reports its own result to the server
 * before it shows a card. One that was away or missed a player takes the first report instead: so all clients
 * show the same winner, and nobody wins by having missed the end.
 */
import { BOX_RUSH } from "../../../core/tuning";
import type { RoundResult } from "../../../online/rooms/results";
import type { OnlineMatchSession } from "../../../online/rooms/session";
import { Lookout } from "../../../online/session/lookout";
import type { MatchEntity, MatchState } from "../../../sim/types";
import { RELOAD_MS } from "./memory";

/** Seconds from GO in which a battle can't end. */
const SHORTEST_BATTLE = 3;
/** Until this second a battle waits for players who are still loading. */
const GATHERING = 12;
/** Seconds for which a decided round waits, so that the last falls and captures reach every client. */
const LAST_NEWS = 1;
/** The same for a client that others may have to correct, so that they report first. */
const LATE_NEWS = 3;
/** Milliseconds between two requests to the server, and until one without an answer is repeated. */
const ASK_PAUSE_MS = 1500;
const NO_ANSWER_MS = 5000;
/** Milliseconds between two requests of a hidden page: peers may be unable to tell it of the end. */
const UNSEEN_PAUSE_MS = 10_000;
/**
 * Milliseconds after a box rush for which a client that missed its end waits for those who saw it, before it reports
 * what it had. One that had nothing waits longer. Without other people there is nobody to wait for.
 */
const WITNESS_MS = 10_000;
const HOPE_MS = 15_000;

type Witness = Pick<
  OnlineMatchSession,
  | "attendance"
  | "hasWatched"
  | "hasSeenAll"
  | "inDoubt"
  | "everybodySeen"
  | "missing"
  | "overHeardAt"
  | "tellOver"
>;

interface Round {
  match: MatchState;
  session: Witness;
  /** Seconds since everybody's GO. */
  clock(): number;
  /** This client's own result. */
  count(): RoundResult;
  /** There are no other people in it. */
  alone: boolean;
  /** What the page knew of the end before it was loaded anew. */
  known?: RoundResult;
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
  /** This client was there when the time of a box rush was up. */
  private sawRushEnd = false;
  /** What the page showed then, from whatever it had received; null if nobody looked at it. */
  private lastView: RoundResult | null | undefined;
  private readonly lookout = new Lookout();
  private isAsking = false;
  /** Device times of the last request, and of the last one that was answered. */
  private askedAt = -Infinity;
  private answeredAt = -Infinity;

  constructor(private readonly round: Round) {
    // A battle that isn't over yet is judged anew.
    if (round.match.boxRush) this.lastView = round.known;
  }

  /** Called in every frame with the seconds since the player's GO. Returns whether the round is over. */
  judge(seconds: number): boolean {
    if (this.isOver) return true;
    const { match, session } = this.round;
    const { backFor } = session.attendance;
    match.over = isDecided(match, session, seconds);
    if (match.boxRush) this.watchRush();
    if (match.over) {
      this.decidedAt = Math.min(this.decidedAt, seconds);
      if (seconds < this.decidedAt + (this.isUnsure ? LATE_NEWS : LAST_NEWS)) return false;
      // Only a client that was there when the time was up knows the boxes of a rush.
      this.sawRushEnd ||= match.boxRush && backFor > this.endedFor;
      if (!match.boxRush || this.sawRushEnd) this.seen ??= this.round.count();
      void this.ask();
    } else {
      this.decidedAt = Infinity;
      if (this.seen) this.round.remember(null);
      this.seen = null;
      // The round may have ended while this client was away, so it asks after each return.
      if (Date.now() - backFor > this.answeredAt || this.hasHeardOver) void this.ask();
    }
    return this.isOver;
  }

  /** Called about once a second while no frames come. Only other clients can end the round then. */
  judgeUnseen(): boolean {
    if (this.isOver) this.round.session.tellOver();
    else if (this.hasHeardOver || Date.now() - this.askedAt > UNSEEN_PAUSE_MS) void this.ask();
    return this.isOver;
  }

  /**
   * In a box rush, whether this client may have missed boxes. No battle is decided while it is in doubt, but where
   * nobody has survived, older versions of the game name a player who vanished, and take no other word.
   */
  private get isUnsure(): boolean {
    const { match, session } = this.round;
    return match.boxRush ? !session.hasSeenAll : !isAnybodyAlive(match);
  }

  private watchRush(): void {
    const { match, alone, count } = this.round;
    if (!match.over) return this.lookout.watch();
    if (this.lastView !== undefined) return;
    // The device remembers all that there was in a round without other people, and there is nobody to catch up with.
    const isBack = this.lookout.hasWatched ? this.lookout.isLooking(0, RELOAD_MS) : this.endedFor < RELOAD_MS;
    this.lastView = (alone ? isBack : this.lookout.isLooking()) ? count() : null;
  }

  private get hasHeardOver(): boolean {
    return this.round.session.overHeardAt > this.answeredAt;
  }

  /** Milliseconds since the time of a box rush was up. */
  private get endedFor(): number {
    return 1000 * (this.round.clock() - BOX_RUSH.roundSeconds);
  }

  private async ask(): Promise<void> {
    const now = Date.now();
    if (now - this.askedAt < (this.isAsking ? NO_ANSWER_MS : ASK_PAUSE_MS)) return;
    this.isAsking = true;
    this.askedAt = now;
    if (this.lastView && (this.round.alone || this.endedFor > WITNESS_MS)) this.seen ??= this.lastView;
    const { seen } = this;
    const known = seen ?? this.lastView;
    if (known) this.round.remember(known);
    const told = await this.round.tell(seen).catch(() => null);
    if (this.askedAt === now) this.isAsking = false;
    if (!told || this.isOver) return;
    this.answeredAt = now;
    const result = told.find((result) => this.isBelievable(result, seen)) ?? seen;
    if (result || this.isHopeless) this.end(result);
  }

  /**
   * Any player could report itself as the winner before the end. A client that saw everything knows the
   * winner, or that there is none yet. One that watched knows at least who has fallen, and that the fallen win
   * only when nobody is left alive. Whether somebody vanished just before the last fall or after it, two clients may
   * see differently, so there the first report counts, as it does for a client that was away.
   */
  private isBelievable([first]: RoundResult, seen: RoundResult | null): boolean {
    const { match, session } = this.round;
    if (match.boxRush && match.over && !this.sawRushEnd) return true;
    if (session.hasSeenAll && !seen?.[0].eliminated) return first.id === seen?.[0].id;
    return !session.hasWatched || !isFallen(match, first.id) || !isAnybodyAlive(match);
  }

  /** Nobody has reported a box rush of whose end this client knows nothing. */
  private get isHopeless(): boolean {
    const { match, session, alone } = this.round;
    if (!match.boxRush || !match.over) return false;
    return alone || Math.min(this.endedFor, session.attendance.backFor) > HOPE_MS;
  }

  private end(result: RoundResult | null): void {
    this.result = result;
    this.isOver = true;
    this.round.match.over = true;
    this.round.session.tellOver();
  }
}

function isDecided(match: MatchState, session: Witness, seconds: number): boolean {
  if (match.boxRush) return match.timeLeft <= 0;
  if (seconds <= SHORTEST_BATTLE || hasRivals(match.entities) || session.inDoubt) return false;
  return seconds >= GATHERING || session.everybodySeen;
}

const isAnybodyAlive = ({ entities }: MatchState): boolean => entities.some(({ alive }) => alive);

/** Whether two living entities fight each other. An entity without a team fights everybody. */
function hasRivals(entities: readonly MatchEntity[]): boolean {
  let first: MatchEntity | null = null;
  for (const entity of entities) {
    if (!entity.alive) continue;
    if (first && (!entity.team || entity.team !== first.team)) return true;
    first = entity;
  }
  return false;
}

/** Whether the player or the whole team is known to have fallen. A player who only left may have won. */
function isFallen({ entities }: MatchState, id: string): boolean {
  const members = entities.filter(({ uid, team }) => uid === id || team === id);
  return members.length > 0 && members.every(({ alive, killedBy }) => !alive && killedBy !== undefined);
}
