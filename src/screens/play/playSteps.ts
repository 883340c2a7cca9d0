import { playLose, playWin } from "../../shell/audio/effects";
import { COUNT_IN_GO_SECONDS } from "../../shell/kit/CountIn";
import { stepEffects, stepMatch } from "../../sim/match";
import { startFreeSteering } from "../../sim/steering";
import type { MatchState } from "../../sim/types";
import type { MatchLoop } from "../matchLoop";
import type { PlayKind } from "./state";

const COUNT_IN_SECONDS = 3;

export interface PlayEvents {
  /** The picture is ready to be seen. */
  uncover(): void;
  /** Seconds left, 0 for GO, null for nothing. */
  countIn(value: number | null): void;
  /** The match has ended; called once. */
  end(): void;
}

/** Takes a match through the loading cover, if it has one, and the count-in to its end. */
export function createPlaySteps(
  match: MatchState,
  kind: PlayKind,
  covered: boolean,
  events: PlayEvents,
): Pick<MatchLoop, "step" | "check"> {
  const player = match.entities[0];
  /** Seconds since GO. */
  let clock = -COUNT_IN_SECONDS;
  let shown: number | null = null;
  let ended = false;

  function countIn(dt: number): void {
    // A question may be open already.
    if (!match.paused) clock += dt;
    const value = clock < 0 ? Math.ceil(-clock) : clock < COUNT_IN_GO_SECONDS ? 0 : null;
    if (value === shown) return;
    shown = value;
    events.countIn(value);
  }

  return {
    step(dt, steady) {
      if (covered && steady) {
        covered = false;
        events.uncover();
      }
      if (!covered) countIn(dt);
      // Until it runs, the player looks at once where it is told to go.
      player.aimFree = clock < 0;
      if (clock < 0 || ended) {
        stepEffects(match, dt);
        return;
      }
      startFreeSteering(match);
      stepMatch(match, dt);
    },
    check() {
      if (ended || clock < 0) return;
      if (match.elimination.eliminated) playLose();
      else if (!kind.judge(match)) return;
      else if (match.over && match.winnerId === player.id) playWin();
      ended = true;
      // Nothing would calm it any more.
      match.shake = 0;
      events.end();
    },
  };
}
