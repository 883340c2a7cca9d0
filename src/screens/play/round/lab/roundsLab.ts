/** Whole rounds of a room in a row: each player has a page of their own, and a seed chooses the troubles. */
import type { ProfileRow } from "../../../../data/types";
import { LabClock } from "../../../../online/lab/labClock";
import { openPages } from "../../../../online/lab/labPage";
import { RelayStandIn } from "../../../../online/lab/realtimeStandIn";
import { RoomServer } from "../../../../online/lab/roomServer";
import { roundSearch } from "../../../../online/rooms/plan";
import { testRoom, testSeat } from "../../../../online/rooms/testRows";
import { LabPlayer } from "./labPlayer";
import { HOST, type RoundsPlan, type Trouble } from "./plan";
import { Promises } from "./promises";

/** Milliseconds of a frame: the longest that a match takes as one step. */
const FRAME_MS = 50;
/** Milliseconds between the time that the server names and GO. */
const GO_AFTER_MS = 5500;
/** Seconds after which the lab stops waiting for the last round to end. */
const PATIENCE = 300;
/** Milliseconds that a menu gets to collect the open rewards. */
const MENU_MS = 5000;

const accountOf = (seat: number): string => `00000000-0000-4000-9000-${String(seat).padStart(12, "0")}`;

export class RoundsLab {
  readonly players: LabPlayer[];
  readonly server: RoomServer;
  readonly promises: Promises;

  constructor(
    readonly clock: LabClock,
    readonly plan: RoundsPlan,
  ) {
    const { mode, humans, npcs } = plan;
    openPages(clock);
    const relay = new RelayStandIn(clock);
    const room = testRoom({
      host_id: accountOf(0),
      game_mode: mode,
      npc_enabled: npcs > 0,
      npc_count: npcs,
      round_no: 0,
    });
    const seats = Array.from({ length: humans }, (_, seat) => accountOf(seat));
    const profiles = seats.map((id, seat) => ({ id, username: `Pilot ${seat}` }) as ProfileRow);
    const rows = seats.map((id) => testSeat(id));
    this.server = new RoomServer(room, rows, profiles as never);
    this.server.call(seats[0], "online_start_match", {});
    this.players = profiles.map((profile, seat) => {
      const player: LabPlayer = new LabPlayer(profile, roundSearch(room, seat === HOST), relay, this.server, {
        fallsAfter: (round, uid) => this.fallsAfter(round, uid),
        onCard: ({ round }, outcome) => this.promises.noteCard(player, round, outcome),
      });
      player.loadsAt = 100 * seat;
      return player;
    });
    this.promises = new Promises(this);
  }

  /** Lab time of a round's GO. */
  goOf(round: number): number {
    const startedAt = this.server.rounds.get(round)?.startedAt;
    return startedAt === undefined ? Infinity : startedAt - Date.now() + this.clock.now + GO_AFTER_MS;
  }

  /** Whether the player is in the round after the last one, has left the room, or waits for a host who has gone. */
  hasArrived({ game, isGone }: LabPlayer): boolean {
    if (isGone || game?.view === "left") return true;
    if (!game?.address) return false;
    const isWaiting = game.view === "card" && !this.server.rounds.has(game.address.round + 1);
    if (isWaiting && this.players[HOST].isGone) return true;
    // A page that loads a later round has played that one.
    const hasLoaded = game.view === "playing" || game.view === "card";
    return game.address.round > this.plan.rounds + (hasLoaded ? 0 : 1);
  }

  /** Runs until all players have arrived. Returns the promises that were broken. */
  async run(): Promise<string[]> {
    const { clock, plan, players, promises } = this;
    const waiting = new Set(plan.troubles);
    while (clock.now < PATIENCE * 1000 && players.some((player) => !this.hasArrived(player))) {
      for (const trouble of waiting) {
        if (!this.isDue(trouble)) continue;
        waiting.delete(trouble);
        players[trouble.seat].trouble(trouble.kind, trouble.seconds);
      }
      for (const player of players) await player.frame();
      promises.watch();
      await clock.advance(FRAME_MS);
    }
    for (const player of players) if (player.isGone || player.game?.view === "left") await player.openMenu();
    for (const end = clock.now + MENU_MS; clock.now < end; ) await clock.advance(FRAME_MS);
    return promises.broken();
  }

  private isDue({ round, after, at }: Trouble): boolean {
    const since = after === "GO" ? this.goOf(round) : this.promises.firstCardOf(round);
    return this.clock.now >= since + at * 1000;
  }

  private fallsAfter(round: number, uid: string): number {
    const { humans, falls } = this.plan;
    const seat = this.players.findIndex((player) => player.uid === uid);
    const place = seat < 0 ? humans + Number(uid.split(":")[2]) : seat;
    return falls[(place + round - 1) % falls.length];
  }
}

/** Plays the rounds, and returns the promises that were broken. */
export async function playRounds(plan: RoundsPlan): Promise<string[]> {
  const clock = new LabClock(plan.seed);
  try {
    return await new RoundsLab(clock, plan).run();
  } finally {
    clock.close();
  }
}
