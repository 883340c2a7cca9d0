/**
 * Who crossed whose line first. Each client sees its peers late, so two who cross each other's lines would both find
 * themselves cut, or the wrong one would. Both clients therefore compare the times on the server's clock.
 */
import type { MatchEntity, MatchState } from "../types";

/** Seconds by which a time may differ from now, and by which two cuts may lie apart to have to do with each other. */
const SPAN = 1;

type Named = Pick<MatchEntity, "uid">;

/** The time that a peer tells, unless it can't be true. */
export function plausibleTime({ wallClock }: MatchState, at: number | undefined): number | undefined {
  return at !== undefined && Math.abs(wallClock() - at) <= SPAN ? at : undefined;
}

/** Of two things at the same moment, all clients take that of the smaller uid for the earlier one. */
export function isEarlier(at: number, { uid }: Named, otherAt: number, other: Named): boolean {
  return at < otherAt || (at === otherAt && uid < other.uid);
}

/** An entity of this client has cut the peer's entity, whose client decides. Of several cuts the first counts. */
export function noteCut(victim: MatchEntity, at: number): void {
  if (at < victim.cutAt || at > victim.cutAt + SPAN) victim.cutAt = at;
}

/** Whether the peer's entity had been cut itself when it cut the victim. */
export function cutTooLate(killer: MatchEntity, victim: MatchEntity, at: number): boolean {
  return at <= killer.cutAt + SPAN && isEarlier(killer.cutAt, victim, at, killer);
}
