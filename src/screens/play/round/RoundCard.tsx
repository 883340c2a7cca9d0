/*
 * Keeps what changes while a round's result is on show. It follows the room from the finished
 * round and votes for the one after it, and hands all it learns to the result screen. Once the
 * room is gone, it leaves by itself after a pause.
 */
import { type ReactNode, useEffect, useEffectEvent, useState } from "react";
import { setAlarm } from "../../../core/alarm";
import { onlineMapById } from "../../../online/rooms/plan";
import type { CardActions } from "../state";
import type { RoundAddress } from "./address";
import { followNextRound } from "./nextRound";
import type { GrantedReward } from "./openRounds";
import type { RoundOutcome } from "./outcome";
import { RoundResultScreen } from "./RoundResultScreen";
import { useMapVote } from "./useMapVote";

/** Time to read that the room is closed. */
const READ_MS = 4000;

interface RoundCardProps {
  address: RoundAddress;
  outcome: RoundOutcome;
  granted: GrantedReward | null;
  actions: CardActions;
}

/** The result of a round. While it is shown, the room votes and goes on into the next round. */
export function RoundCard({ address, outcome, granted, actions }: RoundCardProps): ReactNode {
  const { roomId, round, world } = address;
  const vote = useMapVote(roomId, round + 1);
  const [countdown, setCountdown] = useState<number | null>(null);
  const [hostAway, setHostAway] = useState(false);
  const [roomGone, setRoomGone] = useState(false);
  // Effect events call the latest actions without being dependencies, so a new `actions` object
  // doesn't restart the effects below.
  const play = useEffectEvent(actions.play);
  const leave = useEffectEvent(actions.leave);
  useEffect(() => {
    // Runs again for each new `address` object, even one with equal fields, so the parent should
    // keep the same one between renders.
    return followNextRound(address, {
      countdown: setCountdown,
      play,
      hostAway: () => setHostAway(true),
      roomGone: () => setRoomGone(true),
    });
  }, [address]);
  useEffect(() => {
    if (roomGone) return setAlarm(leave, READ_MS);
  }, [roomGone]);
  return (
    <RoundResultScreen
      {...{ round, outcome, granted, countdown, hostAway, roomGone, ...vote }}
      worldId={onlineMapById(world).worldId}
      onLeave={actions.leave}
    />
  );
}
