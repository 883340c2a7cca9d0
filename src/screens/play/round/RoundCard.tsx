import { type ReactNode, useEffect, useEffectEvent, useState } from "react";
import type { RoundReward } from "../../../online/rooms/calls";
import { onlineMapById } from "../../../online/rooms/plan";
import type { CardActions } from "../state";
import type { RoundAddress } from "./address";
import { followNextRound } from "./nextRound";
import type { RoundOutcome } from "./outcome";
import { RoundResultScreen } from "./RoundResultScreen";
import { useMapVote } from "./useMapVote";

interface RoundCardProps {
  address: RoundAddress;
  outcome: RoundOutcome;
  granted: RoundReward | null;
  actions: CardActions;
}

/** The result of a round. While it stands, the room votes and goes on into the next one. */
export function RoundCard({ address, outcome, granted, actions }: RoundCardProps): ReactNode {
  const { roomId, round, world } = address;
  const vote = useMapVote(roomId, round + 1);
  const [countdown, setCountdown] = useState<number | null>(null);
  const play = useEffectEvent(actions.play);
  const roomGone = useEffectEvent(actions.leave);
  useEffect(() => followNextRound(address, { countdown: setCountdown, play, roomGone }), [address]);
  return (
    <RoundResultScreen
      {...{ round, outcome, granted, countdown, ...vote }}
      worldId={onlineMapById(world).worldId}
      onLeave={actions.leave}
    />
  );
}
