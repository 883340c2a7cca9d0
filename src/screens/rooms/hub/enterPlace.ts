import { isAt, stayHere } from "../../../shell/whereabouts";

/** A room or a run. The address of its pages names its id or its code. */
interface Place {
  id: string;
  code: string;
}

interface PlaceWays<P extends Place> {
  leadTo(place: P): Promise<void>;
  /** Gives up what the player has not had since before `askedAt`. */
  giveUp(place: P, askedAt: number): Promise<void>;
}

/** Calls for a seat that are still without an answer. */
const unanswered = new Set<Promise<unknown>>();

/**
 * Leads the player to the place in which `ask` has seated them; null leads nowhere. Whoever has left the page
 * meanwhile may be in a match by now: they stay there, and the seat is given up.
 */
export async function enterPlace<P extends Place>(
  ask: () => Promise<P | null>,
  { leadTo, giveUp }: PlaceWays<P>,
): Promise<void> {
  const isHere = stayHere();
  const askedAt = Date.now();
  const answer = ask();
  unanswered.add(answer);
  let place: P | null;
  try {
    place = await answer;
  } finally {
    unanswered.delete(answer);
  }
  if (!place) return;
  if (isHere()) return leadTo(place);
  // The player may have come back and asked again, and the server leads them to the same place.
  await Promise.allSettled(unanswered);
  if (!isAt(place.id) && !isAt(place.code)) await giveUp(place, askedAt);
}
