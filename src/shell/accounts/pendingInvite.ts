import { readText, removeText, writeText } from "../../core/storage";
import { parseInviteCode } from "../../data/player/invites";

const KEY = "qm_pending_referral";

/** Keeps the code of the invite link that led here, until it is claimed. */
export function capturePendingInvite(): void {
  const code = parseInviteCode(new URLSearchParams(window.location.search).get("ref") ?? "");
  if (code) writeText(KEY, code);
}

export const readPendingInvite = (): string | null => parseInviteCode(readText(KEY) ?? "");

export function clearPendingInvite(): void {
  removeText(KEY);
}
