import { useCallback, useEffect, useRef, useState } from "react";
import { watchRows } from "../../../core/rowFeeds";
import { callUntilAnswered, IMPATIENT_TRIES } from "../../../core/rpc";
import {
  castMapVote,
  type MapVote,
  openMapVote,
  tallyMapVotes,
  type VoteTally,
} from "../../../online/rooms/calls";
import type { VoteOption } from "./RoundResultScreen";

/** The vote on the map of a room's round, with its live counts. No options while it isn't open. */
export function useMapVote(
  roomId: string,
  round: number,
): { options: VoteOption[]; onVote(id: string): void } {
  const [vote, setVote] = useState<MapVote | null>(null);
  const [tally, setTally] = useState<VoteTally>({ counts: {}, mine: null });
  /** Number of requests. Answers may overtake one another, and only that to the last request is shown. */
  const asked = useRef(0);
  const chosen = useRef("");

  const count = useCallback(() => {
    const question = ++asked.current;
    tallyMapVotes(roomId, round).then(
      (answer) => question === asked.current && setTally(answer),
      () => {}, // the next vote asks again
    );
  }, [roomId, round]);

  useEffect(() => {
    callUntilAnswered(() => openMapVote({ data: { roomId, round } }), IMPATIENT_TRIES)
      .then(setVote)
      .then(count, () => {}); // the room then keeps its map
    const votes = { table: "room_map_votes", filter: `room_id=eq.${roomId}`, onChange: count };
    return watchRows(`room-vote-${roomId}-${round}`, [votes], count);
  }, [roomId, round, count]);

  return {
    options: (vote?.options ?? []).map((id) => ({
      id,
      votes: tally.counts[id] ?? 0,
      mine: id === tally.mine,
      isCurrent: id === vote?.current,
    })),
    onVote(mapId) {
      const question = ++asked.current;
      setTally({ ...tally, mine: mapId });
      const cast = async (): Promise<void> => {
        // The player has chosen another map meanwhile.
        if (mapId !== chosen.current) return;
        const { counts } = await castMapVote({ data: { roomId, round, mapId } });
        if (question === asked.current) setTally({ counts, mine: mapId });
      };
      chosen.current = mapId;
      callUntilAnswered(cast, IMPATIENT_TRIES).catch(count);
    },
  };
}
