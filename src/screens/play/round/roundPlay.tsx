import { worldName } from "../../../data/campaign/campaign";
import { DID_NOT_PLAY, tellRoundResult } from "../../../online/rooms/results";
import type { OnlineMatchSession } from "../../../online/rooms/session";
import { type GameMode, isTeamMode } from "../../../online/rooms/teams";
import { serverClockNow } from "../../../online/serverClock";
import type { Play } from "../state";
import type { RoundAddress } from "./address";
import { battle } from "./battle";
import { boxRush } from "./boxRush";
import { createLivesKeeper, holdRound, type KeptRound, keepRound } from "./memory";
import { RoundCard } from "./RoundCard";
import { Referee } from "./referee";
import type { RoundFacts, RoundRules } from "./rules";
import { settleRound } from "./settleRound";

/** From the room's start to GO: time to load, and the count-in. */
const GO_AFTER_MS = 5500;

export const ROUND_RULES: Readonly<Record<GameMode, (facts: RoundFacts) => RoundRules>> = {
  deathmatch: battle,
  team_deathmatch: battle,
  box_rush: boxRush,
  team_box_rush: boxRush,
};

/** Whether a round has had its GO. */
export const hasBegun = (startedAt: number): boolean => serverClockNow() >= startedAt + GO_AFTER_MS;

/**
 * A round whose session is connected. It runs on the server's clock, counted from `startedAt`, so that a slow
 * or sleeping phone neither starts later than the others nor collects boxes after the end.
 */
export function roundPlay(
  session: OnlineMatchSession,
  address: RoundAddress,
  kept: KeptRound,
  mode: GameMode,
  startedAt: number,
): Play {
  const match = session.game;
  const clock = (): number => (serverClockNow() - startedAt - GO_AFTER_MS) / 1000;
  const { alone, known } = kept;
  const rules = ROUND_RULES[mode]({ match, session, inTeams: isTeamMode(mode), alone, known, clock });
  const { roomId, round } = address;
  const referee = new Referee({
    match,
    session,
    rules,
    remember(known) {
      if (kept.known === (known ?? undefined)) return;
      kept.known = known ?? undefined;
      keepRound(kept);
    },
    tell: (seen) =>
      tellRoundResult({ roomId, round, seen }).catch((error) => {
        // The server refuses players who gave up their seat, and they must still get out of the match.
        if (error.message === DID_NOT_PLAY) return [];
        throw error;
      }),
  });
  const keepLives = createLivesKeeper(kept, match);
  const hold = (): void => holdRound(kept, rules.isOut());

  return {
    match,
    label: `${rules.label} · ${worldName(match.world.id)}`,
    scoreBoxes: rules.scoreBoxes,
    clock,
    tick(dt) {
      // Runs behind the card too: other clients may still be counting, and would miss a silent player.
      session.tick(dt);
      keepLives();
      hold();
      rules.tick();
    },
    judge: (seconds) => referee.judge(seconds),
    judgeUnseen() {
      hold();
      rules.tickUnseen?.();
      return referee.judgeUnseen();
    },
    whileDown: rules.whileDown,
    isCutOff: () => session.isCutOff,
    settle(show) {
      const isFirst = kept.shown === undefined;
      const { shown = referee.result } = kept;
      kept.shown = shown;
      keepRound(kept);
      const outcome = rules.outcome(shown);
      settleRound(match, kept, outcome, isFirst, (granted) =>
        show((actions) => <RoundCard {...{ address, outcome, granted, actions }} />),
      );
    },
  };
}
