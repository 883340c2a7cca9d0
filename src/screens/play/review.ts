/** Now and then, after a good match, the Android app asks the player for a review in the store. */
import { DAY_MS } from "../../core/clock";
import { phonePlatform, requestReview } from "../../core/phone";
import { readJson, writeJson } from "../../core/storage";
import { getAgeGate } from "../../shell/family/ageGate";

const KEY = "quillmoor.review.v1";
const MIN_WINS = 3;
const MAX_REQUESTS = 3;
const PAUSE_MS = 30 * DAY_MS;
/** The player sees the card first. */
const REVIEW_DELAY_MS = 1800;

interface ReviewState {
  /** Good results so far. */
  wins: number;
  /** Requests made so far. */
  requests: number;
  /** Epoch milliseconds, 0 before the first. */
  lastRequestAt: number;
}

function loadReviewState(): ReviewState {
  const stored = Object(readJson(KEY)) as Partial<Record<keyof ReviewState, unknown>>;
  const number = (value: unknown): number => Number(value) || 0;
  return {
    wins: number(stored.wins),
    requests: number(stored.requests),
    lastRequestAt: number(stored.lastRequestAt),
  };
}

export function shouldAskForReview(
  { wins, requests, lastRequestAt }: ReviewState,
  now: number,
  { native, adult }: { native: boolean; adult: boolean },
): boolean {
  const rested = lastRequestAt === 0 || now - lastRequestAt >= PAUSE_MS;
  return native && adult && wins >= MIN_WINS && requests < MAX_REQUESTS && rested;
}

/** Counts a good result, and asks when it is time. */
export function maybeAskForReview(): void {
  const state = loadReviewState();
  state.wins++;
  const now = Date.now();
  const native = phonePlatform() === "android";
  const ask = shouldAskForReview(state, now, { native, adult: getAgeGate().status === "adult" });
  if (ask) {
    state.requests++;
    state.lastRequestAt = now;
  }
  writeJson(KEY, state);
  console.info(`[review] win ${state.wins}, requests ${state.requests}, ask=${ask}`);
  if (!ask) return;
  setTimeout(() => {
    requestReview().catch((error) => console.info("[review] request failed (ignored)", error));
  }, REVIEW_DELAY_MS);
}
