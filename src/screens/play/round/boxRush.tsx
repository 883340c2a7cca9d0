/** A box rush: whoever has most boxes when the time is up wins, or the team. The fallen come back, and keep theirs. */
import { BOX_RUSH } from "../../../core/tuning";
import type { RoundPlace, RoundResult } from "../../../online/rooms/results";
import { Lookout } from "../../../online/session/lookout";
import type { MatchEntity, MatchState } from "../../../sim/types";
import { RespawnNote } from "../../hud/RespawnNote";
import { boxesText, rankEntities, rankTeams } from "../../hud/standings";
import { RELOAD_MS } from "./memory";
import { playerPlace, playersOf, roundOutcome, teamPlace } from "./outcome";
import type { RoundFacts, RoundRules } from "./rules";

/**
 * Milliseconds after the end for which a client that missed it waits for those who saw it, before it reports what it
 * had. One that had nothing waits longer. Without other people there is nobody to wait for.
 */
const WITNESS_MS = 10_000;
const HOPE_MS = 15_000;

export function boxRush({ match, session, inTeams, alone, known, clock }: RoundFacts): RoundRules {
  const lookout = new Lookout();
  /** What the page showed as the time ran out; null if nobody looked at it, undefined before. */
  let lastView: RoundResult | null | undefined = known;
  /** This client was there when the time was up: only then it knows all boxes. */
  let sawEnd = false;

  /** Milliseconds since the time was up. */
  const endedFor = (): number => 1000 * (clock() - BOX_RUSH.roundSeconds);

  function wasLookedAt(): boolean {
    if (!alone) return lookout.isLooking();
    // The device remembers all that there was, and there is nobody to catch up with.
    return lookout.hasWatched ? lookout.isLooking(0, RELOAD_MS) : endedFor() < RELOAD_MS;
  }

  function places(): RoundPlace[] {
    // Players also vanish where this client has lost its own line, and their boxes count all the same.
    const players = presentIn(match, session.attendance.isAway ? session.missing : undefined);
    if (inTeams) return rankTeams(match, true, players).map(teamPlace);
    return rankEntities(players, true).map((player) => playerPlace(player, player.boxes));
  }

  return {
    label: "BOX RUSH",
    scoreBoxes: true,

    tick() {
      match.timeLeft = Math.min(BOX_RUSH.roundSeconds, Math.max(0, BOX_RUSH.roundSeconds - clock()));
      const { eliminated, at } = match.elimination;
      if (eliminated && match.time - at >= BOX_RUSH.respawnSeconds) session.respawnSelf();
      if (match.timeLeft > 0) {
        lookout.watch();
        // A clock that was ahead for a moment has shown no end.
        lastView = undefined;
      } else if (lastView === undefined) {
        lastView = wasLookedAt() ? places() : null;
      }
    },
    whileDown: () => <RespawnNote match={match} />,
    isOut: () => false,

    isDecided: () => match.timeLeft <= 0,
    // This client may have missed boxes.
    isUnsure: () => !session.hasSeenAll,
    ownResult() {
      sawEnd ||= session.attendance.backFor > endedFor();
      return sawEnd ? places() : null;
    },
    believes({ id }, own) {
      // Any player could report itself as the winner, even before the end. Whoever has seen everything knows better.
      const knowsBest = session.hasSeenAll && (sawEnd || !match.over);
      return !knowsBest || id === own?.[0].id;
    },

    lastView: () => lastView ?? null,
    lastResort() {
      if (lastView) return alone || endedFor() > WITNESS_MS ? lastView : undefined;
      const isHopeless = alone || Math.min(endedFor(), session.attendance.backFor) > HOPE_MS;
      return match.over && isHopeless ? null : undefined;
    },

    outcome(result) {
      const outcome = roundOutcome(match, inTeams, result, presentIn(match).length);
      const rows = outcome.rows.map((row) => ({ ...row, display: boxesText(row.percent) }));
      return { ...outcome, rows, percent: 0, eliminated: false };
    },
  };
}

/** Without those who have gone, but for the `missing`. */
const presentIn = (match: MatchState, missing?: ReadonlyMap<string, number>): MatchEntity[] =>
  playersOf(match).filter(({ departed, uid }) => !departed || missing?.has(uid));
