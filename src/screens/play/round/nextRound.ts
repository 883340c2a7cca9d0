import { getRoomById, type Room } from "../../../online/rooms/api";
import { resolveMapVote, startNextRound } from "../../../online/rooms/calls";
import { countDownTo } from "../../../online/rooms/countDown";
import { roundSearch } from "../../../online/rooms/plan";
import type { PlaySearch } from "../../../shell/routeSearch";
import type { RoundAddress } from "./address";

/** Time to read the result and to vote. */
const PAUSE_MS = 5000;
const POLL_MS = 700;

export interface NextRoundEvents {
  /** Whole seconds until the next round. */
  countdown(seconds: number): void;
  play(search: PlaySearch): void;
  roomGone(): void;
}

/** From the result of a round into the next one, which the host starts. Returns its stop. */
export function followNextRound(
  { roomId, matchId, round, host }: RoundAddress,
  events: NextRoundEvents,
): () => void {
  let stopped = false;
  let stopCounting = (): void => {};
  let timer = setTimeout(poll, PAUSE_MS);

  async function poll(): Promise<void> {
    // The server starts a round once, however often it is asked.
    if (host) await startNextRound({ data: { roomId, round: round + 1 } }).catch(() => {});
    // A read that fails says nothing about the room.
    const room = await getRoomById(roomId).catch(() => undefined);
    if (stopped) return;
    if (room === null) {
      events.roomGone();
    } else if (room?.match_started_at && room.match_id !== matchId) {
      stopCounting = countDownTo(room.match_started_at, (seconds) => {
        events.countdown(seconds);
        if (seconds === 0) void enter(room);
      });
    } else {
      timer = setTimeout(poll, POLL_MS);
    }
  }

  async function enter(room: Room): Promise<void> {
    // The room's row names the voted map as well.
    const voted = await resolveMapVote({ data: { roomId, round: room.round_no } }).catch(() => null);
    if (!stopped) events.play({ ...roundSearch(room, host), world: voted?.world ?? room.world });
  }

  return () => {
    stopped = true;
    clearTimeout(timer);
    stopCounting();
  };
}
