import type { TextKey, Translator } from "../../i18n/translate";

/** The server refuses in English; these are the refusals that players meet, with their texts. */
export const REFUSAL_KEYS = new Map<string, TextKey>([
  ["This room is closed.", "room.closed"],
  ["This room is full.", "rooms.roomFull"],
  ["That match has already started.", "online.alreadyStarted"],
  ["This room needs a PIN.", "rooms.enterPinTitle"],
  ["The PIN is 4 digits, nothing else.", "rooms.pinDigitsOnly"],
  ["Too many rounds were started. Wait a while and try again.", "rooms.tooManyPins"],
]);

const PIN_REFUSAL_KEYS = new Map<string, TextKey>([
  ["wrong_pin", "rooms.wrongPin"],
  ["rate_limited", "rooms.tooManyPins"],
  ["rate_limited_hour", "rooms.tooManyPins"],
  ["full", "rooms.roomFull"],
  ["started", "rooms.roomStarted"],
  ["not_private", "rooms.notPrivate"],
]);

/** How the backend client reports a request without an answer. The text after the name differs by browser. */
const NO_ANSWER = /^(TypeError|TimeoutError|AbortError|FetchError)\b/;

export const OFFLINE = "auth.err.offline";

/** What to tell the player: one of our texts, or the server's own words, which stay English. */
export type Problem = TextKey | { words: string };

export function problemText(problem: Problem, t: Translator): string {
  return typeof problem === "string" ? t(problem) : problem.words;
}

export function problemOf(error: unknown, fallbackKey: TextKey = "common.error"): Problem {
  const message = error instanceof Error ? error.message : "";
  if (NO_ANSWER.test(message)) return OFFLINE;
  return REFUSAL_KEYS.get(message) ?? (message ? { words: message } : fallbackKey);
}

export const pinProblemOf = (reason: string): TextKey => PIN_REFUSAL_KEYS.get(reason) ?? "rooms.notFound";
