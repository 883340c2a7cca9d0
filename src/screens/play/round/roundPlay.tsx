import { BOX_RUSH } from "../../../core/tuning";
import { worldName } from "../../../data/campaign/campaign";
import { DID_NOT_PLAY, tellRoundResult } from "../../../online/rooms/results";
import type { OnlineMatchSession } from "../../../online/rooms/session";
import type { GameMode } from "../../../online/rooms/teams";
import { serverClockNow } from "../../../online/serverClock";
import { RecentMap } from "../../../online/session/recentMap";
import { MAX_ENTITIES } from "../../../sim/entity";
import { RespawnNote } from "../../hud/RespawnNote";
import type { Play } from "../state";
import type { RoundAddress } from "./address";
import { createLivesKeeper, holdRound, type KeptRound, keepRound } from "./memory";
import { countPlaces, roundOutcome } from "./outcome";
import { RoundCard } from "./RoundCard";
import { Referee } from "./referee";
import { SpectatorBar } from "./SpectatorBar";
import { settleRound } from "./settleRound";
import { keepWatching } from "./spectate";

/** From the room's start to GO: time to load, and the count-in. */
const GO_AFTER_MS = 5500;

const NOBODY = new Map<string, number>();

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
  const { boxRush } = match;
  const clock = (): number => (serverClockNow() - startedAt - GO_AFTER_MS) / 1000;
  const { roomId, round } = address;
  const falls = new RecentMap<number>(MAX_ENTITIES);
  const referee = new Referee({
    match,
    session,
    clock,
    alone: kept.alone,
    known: kept.known,
    count() {
      // Players also vanish where this client has lost its own line, and their boxes count all the same.
      const isBlind = session.attendance.isAway;
      return countPlaces(match, mode, boxRush && !isBlind ? NOBODY : session.missing, falls);
    },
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
  const hold = (): void => holdRound(kept, match.elimination.eliminated && !boxRush);

  /**
   * Stores the device time of each first fall. A second page may bring a fallen player back for a moment. Match time
   * stands still on a hidden page.
   */
  function noteFalls(): void {
    for (const { uid, killedBy } of match.entities)
      if (killedBy !== undefined && !falls.has(uid)) falls.set(uid, Date.now());
  }

  function huntBoxes(): void {
    match.timeLeft = Math.min(BOX_RUSH.roundSeconds, Math.max(0, BOX_RUSH.roundSeconds - clock()));
    const { eliminated, at } = match.elimination;
    if (eliminated && match.time - at >= BOX_RUSH.respawnSeconds) session.respawnSelf();
  }

  return {
    match,
    label: `${boxRush ? "BOX RUSH" : "ONLINE MATCH"} · ${worldName(match.world.id)}`,
    scoreBoxes: boxRush,
    clock,
    tick(dt) {
      // Runs behind the card too: other clients may still be counting, and would miss a silent player.
      session.tick(dt);
      keepLives();
      hold();
      if (boxRush) return huntBoxes();
      noteFalls();
      if (match.elimination.eliminated) keepWatching(match);
    },
    judge: (seconds) => referee.judge(seconds),
    judgeUnseen() {
      hold();
      noteFalls();
      return referee.judgeUnseen();
    },
    whileDown: () => (boxRush ? <RespawnNote match={match} /> : <SpectatorBar match={match} />),
    isCutOff: () => session.isCutOff,
    settle(show) {
      const isFirst = kept.shown === undefined;
      const { shown = referee.result } = kept;
      kept.shown = shown;
      keepRound(kept);
      const outcome = roundOutcome(match, mode, shown);
      settleRound(match, kept, outcome, isFirst, (granted) =>
        show((actions) => <RoundCard {...{ address, outcome, granted, actions }} />),
      );
    },
  };
}
