/** Stands in for the server of DAZIDA DE: its rounds, what players report of them, and what it pays. */
import type { HeroesLand } from "../worlds/heroesCalls";

/** One player's part in a round. */
interface Part {
  /**
   * Renewed only by `notePresence`, so by asking for the match state, not by settling or
   * collecting.
   */
  seenAt: number;
  /** The land that the player reported. */
  report: (HeroesLand & { away: boolean }) | null;
  won: boolean;
  /**
   * Zero until this player is paid, so it also marks who is still owed.
   */
  xp: number;
  coins: number;
  /** The player may not have been shown the last payment. */
  isNews: boolean;
}

interface ServerRound {
  startedAt: number;
  endsAt: number;
  /** By account. */
  parts: Map<string, Part>;
  /**
   * Null until the first report is accepted; a later report can still change it.
   */
  winner: "blue" | "red" | "draw" | null;
  land: HeroesLand;
}

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const ROUND_MS = 15 * MINUTE;
/** For so long the result is shown, and pages that were away wait for those that saw the end. */
const RESULT_MS = 10 * SECOND;
/** After so long the server pays without being asked. */
const OWED_MS = 30 * SECOND;
/** Whoever has been silent for longer is gone. */
const PRESENT_MS = 15 * SECOND;

const leadOf = ({ bluePercent, redPercent }: HeroesLand): number => bluePercent - redPercent;

const presentIn = ({ parts }: ServerRound): number =>
  [...parts.values()].filter(({ seenAt }) => seenAt > Date.now() - PRESENT_MS).length;

export class HeroesServer {
  /**
   * This class only appends here, because a round's key comes from its index.
   */
  readonly rounds: ServerRound[] = [];

  /** The players are in a round that ends after so many seconds. */
  constructor(
    readonly tables: { profiles: { id: string }[] },
    secondsLeft: number,
  ) {
    const round = this.addRound(Date.now() + secondsLeft * SECOND);
    for (const { id } of tables.profiles) this.notePresence(round, id);
  }

  call(userId: string, name: string, params: object): unknown {
    return this.procedures[name as keyof typeof this.procedures]?.(params as never, userId);
  }

  private readonly procedures = {
    server_now: () => new Date(Date.now()).toISOString(),

    heroes_my_match_state: (_params: unknown, userId: string) => {
      const { round, late } = this.join(userId);
      // At most one old round is paid per call, the earliest first. If nobody ever reported, `pay`
      // gives 100 xp and no coins.
      const owed = this.rounds.find(
        (ended) =>
          Date.now() > ended.endsAt + OWED_MS &&
          ended.parts.get(userId)?.xp === 0 &&
          this.hasStayed(ended, userId),
      );
      if (owed) this.pay(owed, userId);
      const paid = this.rounds.findLast(({ parts }) => parts.get(userId)?.isNews);
      return {
        roundKey: this.keyOf(round),
        startedAt: new Date(round.startedAt).toISOString(),
        endsAt: new Date(round.endsAt).toISOString(),
        humans: presentIn(round),
        lateJoinNewRound: late,
        paidRound: paid ? this.keyOf(paid) : null,
        serverNow: new Date(Date.now()).toISOString(),
      };
    },

    heroes_settle_round: (
      report: { p_round_key: string; p_blue_percent: number; p_red_percent: number; p_away: boolean },
      userId: string,
    ) => {
      const round = this.roundOf(report.p_round_key);
      const { endsAt, parts } = round;
      const away = report.p_away;
      if (Date.now() < endsAt) throw new Error("This round is still running.");
      if (!this.hasStayed(round, userId)) throw new Error("You did not play this round to its end.");
      // While only away pages have reported, the round stays undecided for ten seconds, so that a
      // page that saw the end can decide it first.
      if (away && !round.winner && Date.now() < endsAt + RESULT_MS) return null;
      const part = parts.get(userId)!;
      const isSeen = [...parts.values()].some((other) => other.report?.away === false);
      // Only a player's first accepted report counts, and an away report is dropped once somebody
      // who saw the end has reported.
      if (!part.report && !(away && isSeen)) {
        part.report = { bluePercent: report.p_blue_percent, redPercent: report.p_red_percent, away };
        const reports = [...parts.values()].flatMap((other) => other.report ?? []);
        reports.sort((a, b) => leadOf(a) - leadOf(b) || a.bluePercent - b.bluePercent);
        // The median by lead: leads of -10, 4 and 20 give index 1, so 4, and blue wins. Of two
        // reports, the one better for blue is taken.
        round.land = reports[Math.floor(reports.length / 2)];
        const lead = leadOf(round.land);
        round.winner = lead > 0 ? "blue" : lead < 0 ? "red" : "draw";
      }
      // The new median may have turned the round to blue, so players who were already paid go
      // through `pay` again. Other unpaid players wait for a call of their own.
      for (const [id, { xp }] of parts) if (id === userId || xp > 0) this.pay(round, id);
      return this.tell(round, userId);
    },

    heroes_collect_round: (
      { p_round_key, p_read }: { p_round_key: string; p_read: boolean },
      userId: string,
    ) => {
      const round = this.roundOf(p_round_key);
      const part = round.parts.get(userId);
      if (!part || (!round.winner && Date.now() < round.endsAt + RESULT_MS)) return null;
      // Without a winner, a player who stayed is paid as for a loss. One who left early gets null
      // once the round is decided.
      if (this.hasStayed(round, userId)) this.pay(round, userId);
      else if (round.winner) return null;
      if (p_read) part.isNews = false;
      return this.tell(round, userId);
    },
  };

  /** Pays what the player is still owed. */
  private pay({ winner, parts }: ServerRound, userId: string): void {
    const part = parts.get(userId)!;
    const won = winner === "blue";
    // Payment only rises: from 0 to 100 or 300, or from 100 to 300 when blue wins after all. The
    // new amounts replace the old, so the total is then 300 xp, not 400.
    if (part.won || (part.xp > 0 && !won)) return;
    Object.assign(part, { won, xp: won ? 300 : 100, coins: won ? 500 : 0, isNews: true });
  }

  private tell({ winner, land, parts }: ServerRound, userId: string): object {
    const { xp, coins } = parts.get(userId)!;
    const { bluePercent, redPercent } = land;
    return { winner, bluePercent, redPercent, roundXp: xp, roundCoins: coins };
  }

  private hasStayed({ endsAt, parts }: ServerRound, userId: string): boolean {
    return (parts.get(userId)?.seenAt ?? 0) >= endsAt - MINUTE;
  }

  /** A player stays in a round until its result has been shown. `late`: all others' rounds are nearly over. */
  private join(userId: string): { round: ServerRound; late: boolean } {
    const now = Date.now();
    const own = this.rounds.filter(({ parts }) => (parts.get(userId)?.seenAt ?? 0) > now - 3 * MINUTE);
    const open = this.rounds.filter(presentIn);
    // The player's own round has priority until ten seconds after its end. Otherwise it is the
    // last added round that has somebody present and five minutes left.
    const running =
      own.findLast(({ endsAt }) => endsAt > now - RESULT_MS) ??
      open.findLast(({ endsAt }) => endsAt >= now + 5 * MINUTE);
    // A newcomer who finds only a round with four minutes left gets a new round and `late`. A
    // player whose own round has just ended gets a new round without it.
    const late =
      !running && open.some(({ endsAt }) => endsAt > now) && !own.some(({ endsAt }) => endsAt <= now);
    const round = running ?? this.addRound(now + ROUND_MS);
    this.notePresence(round, userId);
    return { round, late };
  }

  private notePresence({ parts }: ServerRound, userId: string): void {
    // Report and payment survive a return. The entry is replaced by a copy, so a `Part` fetched
    // earlier goes stale.
    const part = parts.get(userId) ?? { report: null, won: false, xp: 0, coins: 0, isNews: false };
    parts.set(userId, { ...part, seenAt: Date.now() });
  }

  private addRound(endsAt: number): ServerRound {
    const land = { bluePercent: 0, redPercent: 0 };
    const round: ServerRound = { startedAt: endsAt - ROUND_MS, endsAt, parts: new Map(), winner: null, land };
    this.rounds.push(round);
    return round;
  }

  /**
   * The first round is "h1", and `roundOf` turns "h3" back into index 2.
   */
  private keyOf = (round: ServerRound): string => `h${this.rounds.indexOf(round) + 1}`;
  private roundOf = (key: string): ServerRound => this.rounds[Number(key.slice(1)) - 1];
}
