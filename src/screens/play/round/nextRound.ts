import { setAlarm } from "../../../core/alarm";
import { waitAtMost } from "../../../core/patience";
import { getRoomById, type Room } from "../../../online/rooms/api";
import { startNextRound } from "../../../online/rooms/calls";
import { countDownTo } from "../../../online/rooms/countDown";
import { roundSearch } from "../../../online/rooms/plan";
import type { PlaySearch } from "../../../shell/routeSearch";
import type { RoundAddress } from "./address";

/** Time to read the result and to vote. */
const PAUSE_MS = 5000;
const POLL_MS = 700;
/** Longest wait for one read of the room before the next one begins. */
const HANG_MS = 2000;
/** Time in which a vanished host may come back. */
const HOST_PATIENCE_MS = 20_000;

interface NextRoundEvents {
  /** Whole seconds until the next round. */
  countdown(seconds: number): void;
  play(search: PlaySearch): void;
  roomGone(): void;
}

/**
 * Leads from a round's result into the next round, which the host's page starts, even when hidden. Without a
 * host the room is reported as gone. Returns a function that stops it.
 */
export function followNextRound(
  { roomId, matchId, round, host }: RoundAddress,
  isHostHere: () => boolean,
  events: NextRoundEvents,
): () => void {
  /** Nothing is asked any more. */
  let ended = false;
  let stopCounting = (): void => {};
  let stopPolling = setAlarm(poll, PAUSE_MS);
  let hostSeenAt = Date.now();

  async function poll(): Promise<void> {
    // The server starts a round once, however often it is asked.
    if (host) startNextRound({ data: { roomId, round: round + 1 } }).catch(() => {});
    // A failed read says nothing about the room, and a slow one may still answer during the next.
    const read = getRoomById(roomId).then(follow, () => {});
    await waitAtMost(HANG_MS, read);
    if (!ended) stopPolling = setAlarm(poll, POLL_MS);
  }

  function follow(room: Room | null): void {
    if (ended) return;
    if (isHostHere()) hostSeenAt = Date.now();
    if (room?.match_started_at && room.match_id !== matchId) {
      ended = true;
      stopCounting = countDownTo(room.match_started_at, (seconds) => {
        events.countdown(seconds);
        // The room's row names the map that was voted for.
        if (seconds === 0) events.play(roundSearch(room, host));
      });
    } else if (!room || Date.now() - hostSeenAt > HOST_PATIENCE_MS) {
      ended = true;
      events.roomGone();
    }
  }

  return () => {
    ended = true;
    stopPolling();
    stopCounting();
  };
}
