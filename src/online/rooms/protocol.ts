/** The messages of a room's round: the shared ones, and the claim of a hunt box. */
import { type Fields, isBoxId, isNumber, isUid, type PeerMessage, readPeerMessage } from "../wire";

export interface HuntClaim {
  by: string;
  /** Milliseconds on the server's clock. */
  at: number;
}

export interface HuntMessage extends HuntClaim {
  t: "hunt";
  nid: string;
}

export type MatchMessage = PeerMessage | HuntMessage;

export const matchChannelName = (matchId: string): string => `quillmoor-match-${matchId}`;

export function readMatchMessage(message: Fields): MatchMessage | null {
  const { t, nid, by, at } = message;
  if (t !== "hunt") return readPeerMessage(message);
  return isBoxId(nid) && isUid(by) && isNumber(at) ? { t, nid, by, at } : null;
}
