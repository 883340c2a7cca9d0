import { playLose } from "../../shell/audio/effects";
import { COUNT_IN_GO_SECONDS } from "../../shell/kit/CountIn";
import { stepEffects, stepMatch } from "../../sim/match";
import { startFreeSteering } from "../../sim/steering";
import type { MatchLoop } from "../matchLoop";
import type { Play } from "./state";

const COUNT_IN_SECONDS = 3;
/** Least count-in for a player who joins an online match late: nobody starts blind. */
const LEAST_COUNT_IN_SECONDS = 1;

interface PlayEvents {
  /** The loading cover can go. */
  uncover(): void;
  /** Seconds left, 0 for GO, null for nothing. */
  countIn(value: number | null): void;
  /** The match has ended; called once. */
  end(): void;
}

/** Takes a match through the loading cover, if it has one, and the count-in to its end. */
export function createPlaySteps(
  play: Play,
  covered: boolean,
  events: PlayEvents,
): Pick<MatchLoop, "step" | "check" | "unseen"> {
  const { match } = play;
  const player = match.entities[0];
  /** Seconds since GO. */
  let clock = -COUNT_IN_SECONDS;
  /** Seconds by which the player starts after the others. */
  let late = Infinity;
  let shown: number | null = null;
  let down = false;
  let ended = false;

  function countIn(dt: number): void {
    if (play.clock) {
      // The least of all frames: the device's clock may have been ahead in the first one.
      late = Math.min(late, Math.max(0, play.clock() + LEAST_COUNT_IN_SECONDS));
      clock = play.clock() - late;
    } else if (!match.paused) {
      // The player may have opened the question whether to leave, which pauses the match.
      clock += dt;
    }
    if (clock < -COUNT_IN_SECONDS) return;
    const value = clock < 0 ? Math.ceil(-clock) : clock < COUNT_IN_GO_SECONDS ? 0 : null;
    if (value === shown) return;
    shown = value;
    events.countIn(value);
  }

  function end(): void {
    ended = true;
    // No later step would let it fade.
    match.shake = 0;
    events.end();
  }

  return {
    step(dt, steady) {
      if (covered && steady) {
        covered = false;
        events.uncover();
      }
      if (!covered) countIn(dt);
      // During the count-in steering turns the player at once.
      player.aimFree = clock < 0;
      if (clock < 0 || match.over) {
        stepEffects(match, dt);
      } else {
        startFreeSteering(match);
        stepMatch(match, dt);
      }
      play.tick?.(clock < 0 ? 0 : dt);
    },
    check() {
      // A match that others play too may be over before this player's GO.
      if (ended || (clock < 0 && !play.clock)) return;
      if (match.elimination.eliminated && !down) playLose();
      down = match.elimination.eliminated;
      if (play.judge(clock)) end();
    },
    unseen: play.judgeUnseen && (() => play.judgeUnseen?.() && !ended && end()),
  };
}
