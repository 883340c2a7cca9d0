import { setAlarm } from "../../../core/alarm";
import { steadyNow } from "../../../core/clock";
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
/** The host has the next round started within this time, unless their page is hidden or has no line. */
const START_MS = 10_000;

interface NextRoundEvents {
  /** Whole seconds until the next round. */
  countdown(seconds: number): void;
  play(search: PlaySearch): void;
  /** The room is there, but nobody starts its next round. That may still happen. */
  hostAway(): void;
  roomGone(): void;
}

/**
 * Leads from a round's result into the next round, which the host's page starts, even when hidden. Only the server
 * tells what has become of room and host: this page's own line to the other players may be broken. Returns a function
 * that stops it.
 */
export function followNextRound(
  { roomId, matchId, round, host }: RoundAddress,
  events: NextRoundEvents,
): () => void {
  /** Nothing is asked any more. */
  let ended = false;
  let stopCounting: (() => void) | undefined;
  let stopPolling = setAlarm(poll, PAUSE_MS);
  const startsBy = steadyNow() + PAUSE_MS + START_MS;

  async function poll(): Promise<void> {
    // The server starts a round once, however often it is asked.
    if (host && !stopCounting) startNextRound({ data: { roomId, round: round + 1 } }).catch(() => {});
    // A failed read says nothing about the room, and a slow one may still answer during the next.
    const read = getRoomById(roomId).then(follow, () => {});
    await waitAtMost(HANG_MS, read);
    if (!ended) stopPolling = setAlarm(poll, POLL_MS);
  }

  function follow(room: Room | null): void {
    if (ended) return;
    if (!room) {
      stop();
      return events.roomGone();
    }
    // The host may still leave before the start.
    if (stopCounting) return;
    if (room.match_started_at && room.match_id !== matchId) {
      stopCounting = countDownTo(room.match_started_at, (seconds) => {
        events.countdown(seconds);
        if (seconds > 0) return;
        stop();
        // The room's row names the map that was voted for.
        events.play(roundSearch(room, host));
      });
    } else if (!host && steadyNow() > startsBy) {
      events.hostAway();
    }
  }

  function stop(): void {
    ended = true;
    stopPolling();
    stopCounting?.();
  }
  return stop;
}
