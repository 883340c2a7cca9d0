/** Stands in for the server: the data of one room, and the procedures for its rounds. */
import type { Room, RoomPlayer } from "../rooms/api";

type Row = Record<string, unknown>;

/** A player's own report of a round. */
interface RoundReport {
  userId: string;
  round: number;
  position: number;
}

interface ServerRound {
  startedAt: number;
  players: string[];
  /** By account. */
  paid: Map<string, { xp: number; coins: number }>;
  /** The places that each account reported, in order of arrival. */
  told: Map<string, unknown>;
}

/** Milliseconds from the call of a start to the time that all clients count down to. */
const NOTICE_MS = 5000;

/**
 * Pads the round to twelve digits, so that round 3 ends in 000000000003 and the id keeps the form
 * of a UUID.
 */
const matchIdOf = (round: number): string => `00000000-0000-4000-8000-${String(round).padStart(12, "0")}`;

/**
 * The start already lies NOTICE_MS after the call that set it, so a round can be reported ten
 * seconds after that call at the earliest.
 */
function refuseEarlyEnd({ startedAt }: ServerRound): void {
  if (Date.now() < startedAt + 5000) throw new Error("This round has only just begun.");
}

export class RoomServer {
  readonly tables: { rooms: Room[]; room_players: RoomPlayer[]; profiles: Row[] };
  readonly rounds = new Map<number, ServerRound>();
  /** Every report that came, repeated ones too. */
  readonly reports: RoundReport[] = [];

  constructor(room: Room, players: RoomPlayer[], profiles: Row[]) {
    this.tables = { rooms: [room], room_players: players, profiles };
  }

  /** Answers a call, or fails with the server's message. */
  call(userId: string, name: string, params: Row): unknown {
    // An unknown name answers null instead of throwing.
    if (!(name in this.procedures)) return null;
    return this.procedures[name as keyof typeof this.procedures](params as never, userId);
  }

  /**
   * Arrow functions keep `this` on the server, although `call` invokes them as members of this
   * object.
   */
  private readonly procedures = {
    server_now: () => new Date(Date.now()).toISOString(),

    online_start_match: (_params: unknown, userId: string) => {
      if (this.hosted(userId).status === "lobby") this.startRound(1);
    },

    online_start_next_round: ({ p_round }: { p_round: number }, userId: string) => {
      const room = this.hosted(userId);
      // Only the round right after the current one starts. A repeated call finds `round_no`
      // already raised and does nothing, without an error.
      if (room.status === "playing" && p_round === room.round_no + 1) this.startRound(p_round);
    },

    online_settle_round: (
      report: { p_round: number; p_position: number; p_total_players: number; p_kos: number },
      userId: string,
    ) => {
      const round = this.playedBy(userId, report.p_round);
      refuseEarlyEnd(round);
      // Logged before the payment is looked up, so that repeats show here too.
      this.reports.push({ userId, round: report.p_round, position: report.p_position });
      // Whoever played alone gets the least.
      const place = report.p_total_players > 1 ? report.p_position : 9;
      const kos = Math.min(report.p_kos, 10);
      // Second place with 3 KOs gives 130 + 45 = 175 XP and 65 + 15 = 80 coins. From fourth place
      // on the list has no entry, and the base is 60 and 30.
      const xp = ([200, 130, 100][place - 1] ?? 60) + 15 * kos;
      const coins = ([100, 65, 50][place - 1] ?? 30) + 5 * kos;
      // The first report fixes the amounts; a later one gets the same, even if it claims another
      // place.
      if (!round.paid.has(userId)) round.paid.set(userId, { xp, coins });
      return round.paid.get(userId);
    },

    online_round_results: (
      { p_round, p_places = null }: { p_round: number; p_places?: unknown },
      userId: string,
    ) => {
      const round = this.playedBy(userId, p_round);
      // Without places the call only reads, and is allowed from the start of the round.
      if (p_places !== null) {
        refuseEarlyEnd(round);
        if (!round.told.has(userId)) round.told.set(userId, p_places);
      }
      return [...round.told.values()];
    },
  };

  private playedBy(userId: string, number: number): ServerRound {
    const round = this.rounds.get(number);
    // Also thrown for a round that never started.
    if (!round?.players.includes(userId)) throw new Error("You did not play this round.");
    return round;
  }

  private hosted(userId: string): Room {
    const [room] = this.tables.rooms;
    if (!room) throw new Error("This room is closed.");
    if (room.host_id !== userId) throw new Error("Only the host can do this.");
    return room;
  }

  private startRound(round: number): void {
    const startedAt = Date.now() + NOTICE_MS;
    Object.assign(this.tables.rooms[0], {
      status: "playing",
      round_no: round,
      match_id: matchIdOf(round),
      match_started_at: new Date(startedAt).toISOString(),
    });
    // The accounts seated at the start are copied: who sits down later can't report this round,
    // and who leaves still can.
    const players = this.tables.room_players.map(({ user_id }) => user_id);
    this.rounds.set(round, { startedAt, players, paid: new Map(), told: new Map() });
  }
}
