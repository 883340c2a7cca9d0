import { setAlarm } from "../../core/alarm";
import { clamp } from "../../core/numbers";
import { waitAtMost } from "../../core/patience";
import { serverClockNow, syncServerClock } from "../serverClock";

/** The server sets each start so far ahead. */
const MOST_SECONDS = 5;
const TICK_MS = 200;
/** Longest wait for the server's time. */
const CLOCK_PATIENCE_MS = 2000;

/**
 * Calls `onSeconds` with the whole seconds until a round's start on the server's clock, at the end with 0.
 * After the start it only calls it with 0. Returns a function that stops it.
 */
export function countDownTo(startedAt: string, onSeconds: (seconds: number) => void): () => void {
  const start = Date.parse(startedAt);
  let stopped = false;
  let stopTimer = (): void => {};

  function tick(): void {
    if (stopped) return;
    const seconds = clamp(Math.ceil((start - serverClockNow()) / 1000) || 0, 0, MOST_SECONDS);
    if (seconds > 0) stopTimer = setAlarm(tick, TICK_MS);
    onSeconds(seconds);
  }

  // With its own clock, a device that is ahead would start at once.
  void waitAtMost(CLOCK_PATIENCE_MS, syncServerClock()).then(tick);
  return () => {
    stopped = true;
    stopTimer();
  };
}
