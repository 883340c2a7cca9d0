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
  const { nid, by, at } = message;
  // Unchecked, as in `readPeerMessage`.
  const t = message.t as MatchMessage["t"];
  if (t !== "hunt") {
    t satisfies PeerMessage["t"];
    return readPeerMessage(message);
  }
  return isBoxId(nid) && isUid(by) && isNumber(at) ? { t, nid, by, at } : null;
}
