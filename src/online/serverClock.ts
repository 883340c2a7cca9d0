/** One time base for all clients: for shared starts, the order of claims and who came first. */
import { callRpc } from "../core/rpc";

/** With a shorter round trip the offset is good enough: it may be wrong by up to half of the trip. */
const GOOD_TRIP_MS = 250;
const MOST_TRIES = 3;
/** Milliseconds after which an answer says too little about the time. A round may be waiting for it. */
const LATE_MS = 2000;
/** Milliseconds by which the device's clock may drift before the offset is measured again. */
const LEAP_MS = 500;
/** Milliseconds after a failure until `serverClockNow` has the offset measured again. */
const PAUSE_MS = 2000;

/** Milliseconds that the server is ahead of this device. */
let offset = 0;
let syncing: Promise<void> | null = null;
/** `readSetting` for which the offset holds. Not a number until the first measurement. */
let setting = Number.NaN;
/** Running time of the page from which `serverClockNow` may have the offset measured again. */
let againAt = Infinity;

/** The device's clock less the running time of the page. Changes when the clock is set, and while most phones sleep. */
const readSetting = (): number => Date.now() - performance.now();

async function fetchServerNow(): Promise<number> {
  const now = Date.parse(await callRpc<string>("server_now", {}, AbortSignal.timeout(LATE_MS)));
  if (Number.isNaN(now)) throw new Error("The server's answer is no time");
  return now;
}

/**
 * Measures the offset, once for each run of the app and again after each leap of the device's clock. Never fails: that
 * clock then stands in.
 */
export function syncServerClock(): Promise<void> {
  noticeLeap();
  syncing ??= measureOffset().catch(() => {
    // The next call measures again, so that a lost line doesn't leave the clock wrong for good.
    syncing = null;
    againAt = performance.now() + PAUSE_MS;
  });
  return syncing;
}

/**
 * Only the server can tell a clock that was set from a device that has slept. Until it answers, its time goes on over a
 * leap back, which no sleep causes. A leap ahead counts as a sleep: these are common, and with a time from before it
 * this client would take boxes from those who were awake.
 */
function noticeLeap(): void {
  const leap = readSetting() - setting;
  if (!(Math.abs(leap) > LEAP_MS)) return;
  setting += leap;
  offset -= Math.min(0, leap);
  syncing = null;
  againAt = 0;
}

async function measureOffset(): Promise<void> {
  setting = readSetting();
  const before = setting;
  let shortest = Infinity;
  for (let tries = 0; tries < MOST_TRIES && shortest > GOOD_TRIP_MS; tries++) {
    const asked = Date.now();
    const serverNow = await fetchServerNow().catch(() => null);
    noticeLeap();
    // The trip can't be told, and the offset must be measured anew.
    if (setting !== before) return syncServerClock();
    if (serverNow === null) continue;
    const trip = Date.now() - asked;
    if (trip < shortest) offset = serverNow - (asked + trip / 2);
    shortest = Math.min(shortest, trip);
  }
  if (shortest === Infinity) throw new Error("The server's clock could not be read");
}

/** The server's time in milliseconds; the device's until `syncServerClock` has finished. */
export function serverClockNow(): number {
  noticeLeap();
  if (!syncing && performance.now() >= againAt) void syncServerClock();
  return Date.now() + offset;
}
