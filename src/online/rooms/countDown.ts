import { setAlarm } from "../../core/alarm";
import { clamp } from "../../core/numbers";
import { serverClockNow, syncServerClock } from "../serverClock";

const MOST_SECONDS = 5;
const TICK_MS = 200;

/**
 * Tells the whole seconds until a round's start on the server's clock, the last time with 0; for whoever comes late
 * that is the first time. Returns its stop.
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

  // A device whose clock runs ahead would start at once.
  void syncServerClock().then(tick);
  return () => {
    stopped = true;
    stopTimer();
  };
}
