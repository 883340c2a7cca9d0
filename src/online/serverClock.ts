/** One time base for all clients: for shared starts, the order of claims and who came first. */
import { callRpc } from "../core/rpc";

/** With a shorter round trip the offset is good enough: it may be wrong by up to half of the trip. */
const GOOD_TRIP_MS = 250;
const MOST_TRIES = 3;
/** Milliseconds after which an answer says too little about the time. A round may be waiting for it. */
const LATE_MS = 2000;

/** Milliseconds that the server is ahead of this device. */
let offset = 0;
let syncing: Promise<void> | null = null;

async function fetchServerNow(): Promise<number> {
  const now = Date.parse(await callRpc<string>("server_now", {}, AbortSignal.timeout(LATE_MS)));
  if (Number.isNaN(now)) throw new Error("The server's answer is no time");
  return now;
}

/** Measures the offset, once for each run of the app. Never fails: the device's own clock then stands in. */
export function syncServerClock(): Promise<void> {
  syncing ??= measureOffset().catch(() => {
    // The next call measures again, so that a lost line doesn't leave the clock wrong for good.
    syncing = null;
  });
  return syncing;
}

async function measureOffset(): Promise<void> {
  let shortest = Infinity;
  for (let tries = 0; tries < MOST_TRIES && shortest > GOOD_TRIP_MS; tries++) {
    const asked = Date.now();
    const serverNow = await fetchServerNow().catch(() => null);
    if (serverNow === null) continue;
    const trip = Date.now() - asked;
    if (trip < shortest) offset = serverNow - (asked + trip / 2);
    shortest = Math.min(shortest, trip);
  }
  if (shortest === Infinity) throw new Error("The server's clock could not be read");
}

/** The server's time in milliseconds; the device's until `syncServerClock` has finished. */
export function serverClockNow(): number {
  return Date.now() + offset;
}
