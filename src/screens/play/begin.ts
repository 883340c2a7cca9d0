import { setAlarm } from "../../core/alarm";
import type { PlayKind } from "./state";

const PAUSE_MS = 3000;

/**
 * Gets a match ready, however long the others can't be reached: the player has a seat among them. Each failed try is
 * told. Null once the signal has come.
 */
export async function beginMatch(
  begin: PlayKind["begin"],
  signal: AbortSignal,
  onFailure: (error: unknown) => void,
): Promise<Awaited<ReturnType<PlayKind["begin"]>> | null> {
  while (!signal.aborted) {
    // A try of its own, so that a failed one leaves nothing open.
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
