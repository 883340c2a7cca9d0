import { setAlarm } from "../../core/alarm";
import type { PlayKind } from "./state";

const PAUSE_MS = 3000;

/**
 * Prepares a match. The player has a seat among others, so it retries until they can be reached, and calls
 * `onFailure` after each failed try. Returns null after the signal.
 */
export async function beginMatch(
  begin: PlayKind["begin"],
  signal: AbortSignal,
  onFailure: (error: unknown) => void,
): Promise<Awaited<ReturnType<PlayKind["begin"]>> | null> {
  while (!signal.aborted) {
    // Each try has a signal of its own, so that a failed one leaves nothing open.
    const life = new AbortController();
    const end = (): void => life.abort();
    signal.addEventListener("abort", end);
    try {
      const ready = await begin(life.signal);
      return signal.aborted ? null : ready;
    } catch (error) {
      if (signal.aborted) break;
      signal.removeEventListener("abort", end);
      end();
      onFailure(error);
      await new Promise<void>((due) => setAlarm(due, PAUSE_MS));
    }
  }
  return null;
}
