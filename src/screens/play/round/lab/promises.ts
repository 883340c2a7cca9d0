/**
 * What every round must keep, whoever is away. Each fault begins with the number of the promise that it breaks:
 * 1. a round has one winner, and in a battle everybody has one life; 2. nobody wins by being away; 3. the round
 * runs, ends and leads into the next one; 4. each player is paid for the place that their card shows; 5. who has
 * fallen in a battle keeps place and land, and comes before everybody who had closed the tab by then.
 */
import type { RoomServer } from "../../../../online/lab/roomServer";
import { isBoxRushMode, isTeamMode } from "../../../../online/rooms/teams";
import type { MatchState } from "../../../../sim/types";
import type { RoundOutcome } from "../outcome";
import type { LabPlayer } from "./labPlayer";
import { BOX_RUSH_SECONDS, type RoundsPlan } from "./plan";

/** Milliseconds in which a battle must end once at most one side is left among the watching players. */
const END_MS = 25_000;
/** A player who has watched for so many milliseconds before the card has judged the round themselves. */
const JUDGE_MS = 3000;
/** Milliseconds after a card in which the host's page, even a hidden one, must start the next round. */
const START_MS = 30_000;
/** Milliseconds in which all boxes must have reached every watching player. */
const BOXES_MS = 5000;
/** Milliseconds in which a watching player must have taken over the placing of boxes. */
const SUPPLY_MS = 10_000;
/** Milliseconds after a reconnect in which a page must have loaded its round. */
const LOAD_MS = 5000;
/** Whoever looks at a box rush for so many milliseconds before its end knows who holds how many boxes. */
const LOOK_MS = 6000;

/** Seconds in which the fall of a watching player's entity is noticed. */
const SEEN_SECONDS = 0.2;

/** Milliseconds in which a change of presence has reached everybody. */
const NEWS_MS = 2000;

/** What the checks need of the lab. */
interface Rounds {
  clock: { now: number };
  plan: RoundsPlan;
  /** The host first. */
  players: readonly LabPlayer[];
  server: RoomServer;
  /** Lab time of a round's GO. */
  goOf(round: number): number;
  /** Whether the player has got as far as anybody can. */
  hasArrived(player: LabPlayer): boolean;
}

interface Card {
  player: LabPlayer;
  round: number;
  at: number;
  outcome: RoundOutcome;
  /** The player or team in the first place; none when nobody knows the winner. */
  first: string | undefined;
  wasAway: boolean;
  /** Since when the player had looked at the round without a break. */
  lookedSince: number;
}

export class Promises {
  private readonly cards: Card[] = [];
  private readonly faults = new Set<string>();
  /** For each state that must not last, the time since which it has lasted. */
  private readonly since = new Map<string, number>();
  /** Who fell in which round, and who was in it at all. */
  private readonly fallen = new Set<string>();
  private readonly seated = new Set<string>();
  /** Cells of each fallen player that nobody has taken since, by round and uid. */
  private readonly legacies = new Map<string, Set<number>>();
  /** Lab times of the falls that others saw, by round and uid, and of closed tabs, by uid. */
  private readonly fellAt = new Map<string, number>();
  private readonly goneAt = new Map<string, number>();
  /** Since when each player has looked at a round without a break, connected or not. */
  private readonly lookingSince = new Map<LabPlayer, number>();

  constructor(private readonly lab: Rounds) {}

  noteCard(player: LabPlayer, round: number, outcome: RoundOutcome): void {
    const at = this.lab.clock.now;
    const wasAway = at - player.awayUntil < JUDGE_MS;
    const lookedSince = this.lookingSince.get(player) ?? Infinity;
    this.cards.push({ player, round, at, outcome, first: outcome.rows[0]?.id, wasAway, lookedSince });
    this.checkLegacies(player, round, outcome);
    this.checkDeserters(round, outcome);
  }

  private checkLegacies({ game }: LabPlayer, round: number, { rows }: RoundOutcome): void {
    const { landCells = 1 } = game?.play?.match ?? {};
    if (rows.length === 0 || isTeamMode(this.lab.plan.mode)) return;
    for (const [life, cells] of this.legacies) {
      const [number, uid] = life.split(" ");
      if (Number(number) !== round || cells.size === 0) continue;
      // Copies may differ by a few cells.
      const percent = rows.find(({ id }) => id === uid)?.percent ?? 0;
      if (percent < (50 * cells.size) / landCells)
        this.faults.add(`5: round ${round} forgets the land of ${this.sideName(uid)}`);
    }
  }

  private checkDeserters(round: number, { rows }: RoundOutcome): void {
    const placeOf = (uid: string): number => rows.findIndex(({ id }) => id === uid);
    for (const [uid, left] of this.goneAt) {
      if (placeOf(uid) < 0 || this.fallen.has(`${round} ${uid}`)) continue;
      for (const [life, fell] of this.fellAt) {
        const [number, other] = life.split(" ");
        if (Number(number) === round && fell > left + NEWS_MS && placeOf(other) > placeOf(uid))
          this.faults.add(
            `5: round ${round} puts ${this.sideName(uid)}, who was gone, before who fell later`,
          );
      }
    }
  }

  firstCardOf(round: number): number {
    return Math.min(...this.cards.filter((card) => card.round === round).map(({ at }) => at));
  }

  /** Called in each frame of the lab. */
  watch(): void {
    const { players, server, clock } = this.lab;
    const [host] = players;
    for (const player of players) {
      const { game } = player;
      const round = game?.address.round ?? 0;
      if (player.isGone && !this.goneAt.has(player.uid)) this.goneAt.set(player.uid, clock.now);
      const isBack = clock.now > player.awayUntil;
      this.mustNotLast(
        isBack && game?.view === "failed",
        LOAD_MS,
        `3: ${nameOf(player)} can't load round ${round}`,
      );
      const isPlaying = player.isWatching && game?.view === "playing";
      this.mustNotLast(
        isPlaying && this.hasNoFight(round),
        END_MS,
        `3: round ${round} doesn't end for ${nameOf(player)}`,
      );
      this.mustNotLast(
        isPlaying && this.lacksBoxes(player),
        BOXES_MS,
        `3: round ${round} has other boxes for ${nameOf(player)}`,
      );
      this.mustNotLast(
        isPlaying && needsBoxes(game.play?.match) && !this.hasShepherd(round),
        SUPPLY_MS,
        `3: round ${round} gets no more boxes for ${nameOf(player)}`,
      );
      if (isPlaying) this.watchLives(player, round);
      if (isPlaying) this.seated.add(`${round} ${player.uid}`);
      if (!player.isVisible || game?.view !== "playing") this.lookingSince.delete(player);
      else if (!this.lookingSince.has(player)) this.lookingSince.set(player, clock.now);
      if (game?.view === "left" && server.tables.rooms.length > 0)
        this.faults.add(`3: ${nameOf(player)} is sent away after round ${round}`);
    }
    const round = Math.max(...server.rounds.keys());
    const isRunning = !host.page.isClosed && !host.page.isAsleep && host.link.isConnected();
    this.mustNotLast(
      isRunning && Number.isFinite(this.firstCardOf(round)),
      START_MS,
      `3: round ${round + 1} isn't started`,
    );
  }

  private mustNotLast(state: boolean | undefined, ms: number, fault: string): void {
    const { now } = this.lab.clock;
    if (!state) this.since.delete(fault);
    else if (!this.since.has(fault)) this.since.set(fault, now);
    else if (now - this.since.get(fault)! > ms) this.faults.add(fault);
  }

  /** Notes everybody who gets a second life in a battle. */
  private watchLives({ game, uid, awayUntil }: LabPlayer, round: number): void {
    const match = game?.play?.match;
    if (!match || match.boxHunt || match.time === 0) return;
    const isSteady = this.lab.clock.now - awayUntil > NEWS_MS;
    for (const entity of match.entities) {
      if (entity.remote || entity.departed) continue;
      const life = `${round} ${entity.uid}`;
      // Of a player who falls while cut off, or just after, nobody knows the land, nor before the others have come.
      const isSeen =
        isSteady &&
        !entity.alive &&
        match.time - entity.eliminatedAt < SEEN_SECONDS &&
        (this.lab.plan.humans === 1 || this.watching(round).length > 1);
      if (isSeen && !this.fallen.has(life)) {
        this.legacies.set(life, landOf(match, entity.id));
        this.fellAt.set(life, this.lab.clock.now);
      }
      if (!entity.alive) this.fallen.add(life);
      else if (this.fallen.has(life))
        this.faults.add(
          `1: round ${round} gives ${entity.uid === uid ? "a player" : "a computer player"} two lives`,
        );
    }
    for (const [life, cells] of this.legacies) {
      if (!life.startsWith(`${round} `)) continue;
      for (const cell of cells) {
        const holder = match.entities[match.owner[cell]];
        if (holder && !life.endsWith(` ${holder.uid}`)) cells.delete(cell);
      }
    }
  }

  /** The players of a round with a visible page and a working connection. */
  private watching(round: number): LabPlayer[] {
    return this.lab.players.filter(
      (player) => player.isWatching && player.game?.view === "playing" && player.game.address.round === round,
    );
  }

  private hasShepherd(round: number): boolean {
    return this.watching(round).some(({ game }) => game?.play?.match.ioShepherd);
  }

  /** Whether the player sees other boxes than the first watching player. */
  private lacksBoxes({ game }: LabPlayer): boolean {
    const [first] = this.watching(game?.address.round ?? 0);
    return lyingBoxes(first?.game?.play?.match) !== lyingBoxes(game?.play?.match);
  }

  /** Whether a running battle has at most one side left among watching players, or a box rush is over. */
  private hasNoFight(round: number): boolean {
    if (this.lab.clock.now < this.lab.goOf(round)) return false;
    const fighting = this.watching(round);
    const match = fighting[0]?.game?.play?.match;
    if (match?.boxHunt) return match.timeLeft <= 0;
    const sides = fighting.flatMap(({ living }) => living.map(({ team, uid }) => team ?? uid));
    return new Set(sides).size <= 1;
  }

  /** Call it after the last round. Returns all faults. */
  broken(): string[] {
    const { players, plan } = this.lab;
    for (let round = 1; round <= plan.rounds; round++) {
      const cards = this.cards.filter((card) => card.round === round);
      this.checkWinner(round, cards);
      for (const player of players) {
        this.checkPay(
          player,
          round,
          cards.filter((card) => card.player === player),
        );
      }
    }
    for (const player of players) {
      const { game } = player;
      if (!this.lab.hasArrived(player))
        this.faults.add(`3: ${nameOf(player)} ends in round ${game?.address.round}, ${game?.view}`);
    }
    return [...this.faults].sort();
  }

  private checkWinner(round: number, cards: Card[]): void {
    const { players = [] } = this.lab.server.rounds.get(round) ?? {};
    const known = cards.filter(({ first }) => first !== undefined);
    if (new Set(known.map(({ first }) => first)).size > 1) {
      const views = known.map(
        ({ player, first, at }) =>
          `${nameOf(player)} sees ${this.sideName(first)} after ${((at - this.lab.goOf(round)) / 1000).toFixed(1)} s`,
      );
      this.faults.add(`1: round ${round} has two winners: ${views.join(", ")}`);
    }
    const knownFrom = this.lab.goOf(round) + BOX_RUSH_SECONDS * 1000 - LOOK_MS;
    // The device of somebody alone remembers the whole round, but nobody looks at a hidden page.
    const isHidden = this.lab.plan.troubles.some(({ kind }) => kind === "hidden" || kind === "asleep");
    const remembersAll = players.length === 1 && !isHidden;
    for (const { player, outcome, wasAway, first, lookedSince } of cards) {
      if (isBoxRushMode(this.lab.plan.mode) && !first && (remembersAll || lookedSince < knownFrom))
        this.faults.add(`1: round ${round} has no winner for ${nameOf(player)}, who looked at its end`);
      // A player who won and then reloads the page sees the same card again.
      const isAgreed = cards.some(
        (other) => other.first === first && (other.player !== player || !other.wasAway),
      );
      // The last player in a room wins each round at once.
      if (outcome.won && wasAway && !isAgreed && players.length > 1)
        this.faults.add(`2: round ${round} is won by ${nameOf(player)}, who was away`);
    }
  }

  private checkPay(player: LabPlayer, round: number, cards: Card[]): void {
    const { told } = this.lab.server.rounds.get(round) ?? {};
    // A player who never saw the card is paid too, unless nobody reported a result.
    if (cards.length === 0 && !(told?.size && this.seated.has(`${round} ${player.uid}`))) return;
    const paid = this.lab.server.reports.find(
      (report) => report.userId === player.profile.id && report.round === round,
    );
    const places = [...new Set(cards.map(({ outcome }) => outcome.position))];
    if (!paid) this.faults.add(`4: round ${round} is never paid to ${nameOf(player)}`);
    else if (places.some((place) => place !== paid.position))
      this.faults.add(
        `4: round ${round} pays ${nameOf(player)} place ${paid.position}, and shows ${places.join(" and ")}`,
      );
  }

  private sideName(id: string | undefined): string | undefined {
    if (isTeamMode(this.lab.plan.mode)) return id;
    const player = this.lab.players.find(({ uid }) => uid === id);
    return player ? nameOf(player) : "a computer player";
  }
}

/** Whether the match has had its GO and isn't decided. */
const needsBoxes = (match?: MatchState): boolean => !!match && match.time > 0 && !match.over;

const landOf = ({ owner }: MatchState, id: number): Set<number> =>
  new Set([...owner.keys()].filter((cell) => owner[cell] === id));

const lyingBoxes = (match?: MatchState): string =>
  String(match?.pickups.flatMap(({ nid, taken }) => (nid && !taken ? [nid] : [])).sort() ?? "");

const nameOf = ({ isHost, profile }: LabPlayer): string => (isHost ? "the host" : profile.username);
