import { warmCharacter } from "../../art/characters/drawCharacter";
import { warmLook } from "../../art/characters/warmLook";
import type { MatchEntity } from "../../sim/types";

/** Looks whose parts are baked before they are needed. */
export interface WarmQueue {
  /** Those who may come into view. */
  unseen: MatchEntity[];
  /** Those who have, and are going to turn, blink and feel. */
  seen: MatchEntity[];
}

/** Bakes for a few milliseconds, at `res` pixels a world pixel. */
export function warmChars({ unseen, seen }: WarmQueue, res: number, hasTimeToSpare: boolean): void {
  if (unseen.length > 0) warmFirst(unseen, warmCharacter, res);
  else if (seen.length > 0 && hasTimeToSpare) warmFirst(seen, warmLook, res);
}

function warmFirst(queue: MatchEntity[], warm: typeof warmLook, res: number): void {
  try {
    if (!queue[0].departed && !warm(queue[0], res)) return;
  } catch {
    // The frame that draws it will report it.
  }
  queue.shift();
}
