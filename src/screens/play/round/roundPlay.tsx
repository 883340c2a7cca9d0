import { BOX_RUSH } from "../../../core/worldFields";
import { translate } from "../../../i18n/translate";
import { tellRoundResult } from "../../../online/rooms/results";
import type { OnlineMatchSession } from "../../../online/rooms/session";
import type { GameMode } from "../../../online/rooms/teams";
import { serverClockNow } from "../../../online/serverClock";
import type { Play } from "../state";
import type { RoundAddress } from "./address";
import { createLivesKeeper } from "./lives";
import { countPlaces, roundOutcome } from "./outcome";
import { RoundCard } from "./RoundCard";
import { Referee } from "./referee";
import { settleRound } from "./settleRound";
import { keepWatching } from "./spectate";
import { RespawnCard, SpectatorBar } from "./WhileDown";

/** From the room's start to GO: time to load, and the count-in. */
const GO_AFTER_MS = 5500;

/** Whether a round has had its GO. */
export const hasBegun = (startedAt: number): boolean => serverClockNow() >= startedAt + GO_AFTER_MS;

/**
 * A round whose session plays. Its times are the server's, counted from `startedAt`: a slow or sleeping phone neither
 * begins later than the others nor hunts boxes after they have stopped.
 */
export function roundPlay(
  session: OnlineMatchSession,
  address: RoundAddress,
  mode: GameMode,
  startedAt: number,
): Play {
  const match = session.game;
  const { boxRush } = match;
  const clock = (): number => (serverClockNow() - startedAt - GO_AFTER_MS) / 1000;
  const { roomId, round } = address;
  const referee = new Referee({
    match,
    session,
    clock,
    count: () => countPlaces(match, mode, session.missing),
    tell: (seen) =>
      tellRoundResult({ roomId, round, seen }).catch((error) => {
        // Who has given the seat up is told nothing, and must still get out of the match.
        if (error.message === "You did not play this round.") return [];
        throw error;
      }),
  });
  const keepLives = createLivesKeeper(address.matchId, match);

  function huntBoxes(): void {
    match.timeLeft = Math.min(BOX_RUSH.roundSeconds, Math.max(0, BOX_RUSH.roundSeconds - clock()));
    const { eliminated, at } = match.elimination;
    if (eliminated && match.time - at >= BOX_RUSH.respawnSeconds) session.respawnSelf();
  }

  return {
    match,
    label: `${boxRush ? "BOX RUSH" : "ONLINE MATCH"} · ${translate(`world.${match.world.id}.name`)}`,
    scoreBoxes: boxRush,
    clock,
    tick(dt) {
      // Also behind the card: who falls silent would be missing from a result that is still being read elsewhere.
      session.tick(dt);
      keepLives();
      if (boxRush) huntBoxes();
      else if (match.elimination.eliminated) keepWatching(match);
    },
    judge: (seconds) => referee.judge(seconds),
    judgeUnseen: () => referee.judgeUnseen(),
    whileDown: () => (boxRush ? <RespawnCard /> : <SpectatorBar match={match} />),
    isCutOff: () => session.isCutOff,
    settle(show) {
      const outcome = roundOutcome(match, mode, referee.result);
      const isHostHere = (): boolean => session.isHostHere;
      settleRound(match, address, outcome, (granted) =>
        show((actions) => <RoundCard {...{ address, outcome, granted, isHostHere, actions }} />),
      );
    },
  };
}
