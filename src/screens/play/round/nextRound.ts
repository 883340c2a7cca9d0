import { setAlarm } from "../../../core/alarm";
import { getRoomById, type Room } from "../../../online/rooms/api";
import { resolveMapVote, startNextRound } from "../../../online/rooms/calls";
import { countDownTo } from "../../../online/rooms/countDown";
import { roundSearch } from "../../../online/rooms/plan";
import type { PlaySearch } from "../../../shell/routeSearch";
import type { RoundAddress } from "./address";

/** Time to read the result and to vote. */
const PAUSE_MS = 5000;
const POLL_MS = 700;
/** So long a host who has vanished has to come back. */
const HOST_PATIENCE_MS = 20_000;

export interface NextRoundEvents {
  /** Whole seconds until the next round. */
  countdown(seconds: number): void;
  play(search: PlaySearch): void;
  roomGone(): void;
}

/**
 * From the result of a round into the next one, which the host starts, also from a hidden page. Without a host the
 * room is as good as gone. Returns its stop.
 */
export function followNextRound(
  { roomId, matchId, round, host }: RoundAddress,
  isHostHere: () => boolean,
  events: NextRoundEvents,
): () => void {
  let stopped = false;
  let stopCounting = (): void => {};
  let stopPolling = setAlarm(poll, PAUSE_MS);
  let hostSeenAt = Date.now();

  async function poll(): Promise<void> {
    // The server starts a round once, however often it is asked.
    if (host) await startNextRound({ data: { roomId, round: round + 1 } }).catch(() => {});
    // A read that fails says nothing about the room.
    const room = await getRoomById(roomId).catch(() => undefined);
    if (stopped) return;
    const now = Date.now();
    if (isHostHere()) hostSeenAt = now;
    if (room === null) {
      events.roomGone();
    } else if (room?.match_started_at && room.match_id !== matchId) {
      stopCounting = countDownTo(room.match_started_at, (seconds) => {
        events.countdown(seconds);
        if (seconds === 0) void enter(room);
      });
    } else if (room && now - hostSeenAt > HOST_PATIENCE_MS) {
      events.roomGone();
    } else {
      stopPolling = setAlarm(poll, POLL_MS);
    }
  }

  async function enter(room: Room): Promise<void> {
    // The room's row names the voted map as well.
    const voted = await resolveMapVote({ data: { roomId, round: room.round_no } }).catch(() => null);
    if (!stopped) events.play({ ...roundSearch(room, host), world: voted?.world ?? room.world });
  }

  return () => {
    stopped = true;
    stopPolling();
    stopCounting();
  };
}
