export const DAY_MS = 86_400_000;

const now = (): number => globalThis.performance?.now() ?? 0;

const loadedAt = now();

/** Clock of everything that loops on its own (water, clouds, swaying props), in seconds. */
export function secondsSinceLoad(): number {
  return (now() - loadedAt) / 1000;
}

let latest = 0;
let setBack = 0;

/**
 * Device time in milliseconds, for pauses and absences. It also counts the device's sleep, as `performance.now()`
 * doesn't on most phones, and no clock that is set back turns it back. Means nothing beside `Date.now()`.
 */
export function steadyNow(): number {
  const time = Date.now();
  setBack += Math.max(0, latest - time);
  latest = time;
  return time + setBack;
}
