/** The server refuses in English; these are the refusals that players meet, with their texts. */
const REFUSAL_KEYS = new Map([
  ["This room is closed.", "room.closed"],
  ["This room is full.", "rooms.roomFull"],
  ["That match has already started.", "online.alreadyStarted"],
  ["This room needs a PIN.", "rooms.enterPinTitle"],
  ["The PIN is 4 digits, nothing else.", "rooms.pinDigitsOnly"],
]);

const PIN_REFUSAL_KEYS = new Map([
  ["wrong_pin", "rooms.wrongPin"],
  ["rate_limited", "rooms.tooManyPins"],
  ["rate_limited_hour", "rooms.tooManyPins"],
  ["full", "rooms.roomFull"],
  ["started", "rooms.roomStarted"],
  ["not_private", "rooms.notPrivate"],
]);

/** How the backend client reports a request that got no answer; every browser has its own words after the name. */
const NO_ANSWER = /^(TypeError|TimeoutError|AbortError|FetchError)\b/;

export const OFFLINE = "auth.err.offline";

/** What to tell the player, ready for `t`: a text key, or the server's own words, which `t` passes on. */
export function problemOf(error: unknown, fallbackKey = "common.error"): string {
  const message = error instanceof Error ? error.message : "";
  if (NO_ANSWER.test(message)) return OFFLINE;
  return REFUSAL_KEYS.get(message) ?? (message || fallbackKey);
}

export const pinProblemOf = (reason: string): string => PIN_REFUSAL_KEYS.get(reason) ?? "rooms.notFound";
