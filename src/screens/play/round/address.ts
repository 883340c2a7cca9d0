import { isServerId } from "../../../core/ids";
import type { PlaySearch } from "../../../shell/routeSearch";

/** What the address says about a round of a room. */
export interface RoundAddress {
  roomId: string;
  matchId: string;
  /** From 1. */
  round: number;
  host: boolean;
  world: string | undefined;
  seed: number | undefined;
}

/** The ids go into channel names and filters: only those that a server could have given count. */
export function roundAddress({
  room,
  roomId,
  matchId,
  round = 1,
  host,
  world,
  seed,
}: PlaySearch): RoundAddress | null {
  if (!room || !isServerId(roomId) || !isServerId(matchId)) return null;
  return { roomId, matchId, round: Math.max(1, Math.floor(round)), host: host === 1, world, seed };
}
