/**
 * When a round is over, and with which result. Every client judges by what it has seen and tells the server before
 * any card shows it. The first word counts for whoever was away meanwhile, or has missed somebody: so all screens
 * name the same winner, and nobody wins by having missed the end.
 */
import { BOX_RUSH } from "../../../core/worldFields";
import type { RoundResult } from "../../../online/rooms/results";
import type { OnlineMatchSession } from "../../../online/rooms/session";
import type { MatchEntity, MatchState } from "../../../sim/types";

/** Seconds of a battle in which it can't end. */
const SHORTEST_BATTLE = 3;
/** Until this second a battle waits for those who are still loading. */
const GATHERING = 12;
/** Seconds in which a decided round stands still, so that the last falls and captures reach every screen. */
const LAST_NEWS = 1;
/** The same for who may have missed some: whoever has seen all tells first. */
const LATE_NEWS = 3;
/** Milliseconds between two questions to the server, and until one without an answer is asked again. */
const ASK_PAUSE_MS = 1500;
const NO_ANSWER_MS = 5000;
/** The same for a page that draws nothing. Its line may be gone, and with it the word of the others. */
const UNSEEN_PAUSE_MS = 10_000;
/** Milliseconds until a client that missed the end of a box rush stops waiting for the word of somebody who saw it. */
const HOPE_MS = 10_000;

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
  /** The result as this client has seen it. */
  count(): RoundResult;
  /** Tells it, if there is one, and gives what everybody has told. */
  tell(seen: RoundResult | null): Promise<RoundResult[]>;
}

export class Referee {
  /** Null while the round is open, and when nobody has seen its end. */
  result: RoundResult | null = null;
  private isOver = false;
  private decidedAt = Infinity;
  /** What this client has seen of the end, as soon as it stands; null when it was away then. */
  private seen: RoundResult | null = null;
  private isAsking = false;
  /** Device times of the last question, and of the last one that has got an answer. */
  private askedAt = -Infinity;
  private answeredAt = -Infinity;

  constructor(private readonly round: Round) {}

  /** In every frame, with the seconds since the player's GO: whether the round is over. */
  judge(seconds: number): boolean {
    if (this.isOver) return true;
    const { match, session } = this.round;
    const { backFor } = session.attendance;
    match.over = isDecided(match, session, seconds);
    if (match.over) {
      this.decidedAt = Math.min(this.decidedAt, seconds);
      const wait = match.boxRush && !session.hasSeenAll ? LATE_NEWS : LAST_NEWS;
      if (seconds < this.decidedAt + wait) return false;
      if (!match.boxRush || backFor > this.endedFor) this.seen ??= this.round.count();
      void this.ask();
    } else {
      this.decidedAt = Infinity;
      this.seen = null;
      if (Date.now() - backFor > this.answeredAt || this.hasHeardOver) void this.ask();
    }
    return this.isOver;
  }

  /** About once a second while no frames come: only the others can have ended the round. */
  judgeUnseen(): boolean {
    if (this.isOver) this.round.session.tellOver();
    else if (this.hasHeardOver || Date.now() - this.askedAt > UNSEEN_PAUSE_MS) void this.ask();
    return this.isOver;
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
    const { seen } = this;
    const told = await this.round.tell(seen).catch(() => null);
    if (this.askedAt === now) this.isAsking = false;
    if (!told || this.isOver) return;
    this.answeredAt = now;
    const result = told.find((result) => this.isBelievable(result, seen)) ?? seen;
    if (result || this.isHopeless) this.end(result);
  }

  /**
   * Whoever has seen all knows the winner, and who has watched knows at least who has fallen: any player could name
   * itself to the server before the end. Who was away takes the first word.
   */
  private isBelievable([first]: RoundResult, seen: RoundResult | null): boolean {
    const { match, session } = this.round;
    if (session.hasSeenAll && !seen?.[0].eliminated) return first.id === seen?.[0].id;
    if (!session.hasWatched || !isFallen(match, first.id)) return true;
    return !match.entities.some(({ alive, uid }) => alive || session.missing.has(uid));
  }

  /** Nobody has told of a box rush that has ended without this client. */
  private get isHopeless(): boolean {
    const { match, session } = this.round;
    return match.boxRush && Math.min(this.endedFor, session.attendance.backFor) > HOPE_MS;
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

/** Whether two are alive who fight each other. Who has no team is a side alone. */
function hasRivals(entities: readonly MatchEntity[]): boolean {
  let first: MatchEntity | null = null;
  for (const entity of entities) {
    if (!entity.alive) continue;
    if (first && (!entity.team || entity.team !== first.team)) return true;
    first = entity;
  }
  return false;
}

/** Whether the player, or everybody of the team, is known to have fallen; who has only left may have won. */
function isFallen({ entities }: MatchState, id: string): boolean {
  const members = entities.filter(({ uid, team }) => uid === id || team === id);
  return members.length > 0 && members.every(({ alive, killedBy }) => !alive && killedBy !== undefined);
}
