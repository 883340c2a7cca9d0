import { serverClockNow } from "../online/serverClock";

/** Whole seconds since an ISO time of the server; 0 for one that lies ahead or doesn't parse. */
export function elapsedSince(time: string): number {
  return Math.max(0, Math.round((serverClockNow() - Date.parse(time)) / 1000)) || 0;
}
