/**
 * Timeouts that a hidden page keeps. Its timers tick once a second and all but stop after a minute, but what the
 * server and peers send still wakes it: each arrival rings the alarms that are due.
 */
interface Alarm {
  at: number;
  ring(): void;
}

const alarms = new Set<Alarm>();

/** Runs once, after so many milliseconds. Returns its stop. */
export function setAlarm(run: () => void, ms: number): () => void {
  const timer = setTimeout(ring, ms);
  const alarm: Alarm = { at: Date.now() + ms, ring };
  alarms.add(alarm);

  function stop(): void {
    clearTimeout(timer);
    alarms.delete(alarm);
  }
  function ring(): void {
    stop();
    run();
  }
  return stop;
}

/** Whoever receives something from the server or a peer calls this. */
export function ringDueAlarms(): void {
  if (alarms.size === 0) return;
  const now = Date.now();
  for (const alarm of [...alarms]) if (alarm.at <= now) alarm.ring();
}
