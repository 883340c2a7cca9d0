/** When a round is over. No server says so: every client decides by what it has heard. */
import type { OnlineMatchSession } from "../../../online/rooms/session";
import type { MatchEntity, MatchState } from "../../../sim/types";

/** Seconds of a battle in which it can't end. */
const SHORTEST_BATTLE = 3;
/** Until this second a battle waits for those who are still loading. */
const GATHERING = 12;
/** Seconds in which a decided round stands still, so that the last falls and captures reach every screen. */
const LAST_NEWS = 1;

/** How far the match on this screen can be trusted. */
type Hearsay = Pick<OnlineMatchSession, "inDoubt" | "everybodySeen">;

/**
 * Returns what is asked in every frame, with the seconds since GO. It stops the match when the round is decided, and
 * answers true once the result can be read.
 */
export function createReferee(match: MatchState, hearsay: Hearsay): (seconds: number) => boolean {
  let decidedAt = Infinity;
  return (seconds) => {
    if (decidedAt === Infinity && isDecided(match, hearsay, seconds)) {
      decidedAt = seconds;
      match.over = true;
    }
    return seconds >= decidedAt + LAST_NEWS;
  };
}

function isDecided(match: MatchState, hearsay: Hearsay, seconds: number): boolean {
  if (match.boxRush) return match.timeLeft <= 0;
  if (seconds <= SHORTEST_BATTLE || hasRivals(match.entities) || hearsay.inDoubt) return false;
  return seconds >= GATHERING || hearsay.everybodySeen;
}

/** Whether two are alive who fight each other. Who has no team is a side alone. */
function hasRivals(entities: readonly MatchEntity[]): boolean {
  let first: MatchEntity | null = null;
  for (const entity of entities) {
    if (!entity.alive) continue;
    if (first && (!entity.team || entity.team !== first.team)) return true;
    first = entity;
  }
  return false;
}
