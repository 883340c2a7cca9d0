import { soon } from "../../core/patience";
import { callRpc, callUntilAnswered, IMPATIENT_TRIES, withFields } from "../../core/rpc";
import type { TextKey } from "../../i18n/translate";

/** What the server pays for a friend. The texts of the dialog name the sum, too. */
export const INVITE_COINS = 500;

export interface InviteInfo {
  /** The player's own code. */
  code: string;
  invitedCount: number;
  coinsEarned: number;
}

export interface InviteClaimResult {
  awarded: boolean;
  /** The server's English words. */
  reason: string;
}

/** The one answer after which the same code is worth another try. */
export const ACCOUNT_NOT_READY = "Account not ready";

const INVITE_REASON_KEYS = new Map<string, TextKey>([
  ["Invite reward granted", "invite.claim.granted"],
  ["Invite code not found", "invite.claim.notFound"],
  ["You cannot invite yourself", "invite.claim.self"],
  ["This account already used an invite", "invite.claim.already"],
  ["Only new accounts can use an invite link", "invite.claim.tooOld"],
  [ACCOUNT_NOT_READY, "invite.claim.notReady"],
  ["Invalid invite code", "invite.claim.invalid"],
  ["Invites are not available for kid accounts", "invite.claim.kid"],
]);

export function getMyInvite(): Promise<InviteInfo> {
  return callUntilAnswered(async () => {
    const info = await callRpc<InviteInfo | null>("get_my_invite", {}, soon());
    return withFields(info, "code", "invitedCount", "coinsEarned");
  }, IMPATIENT_TRIES);
}

/** Credits the owner of the code, once: for some minutes a repeat answers the same. */
export function claimInvite(code: string): Promise<InviteClaimResult> {
  return callUntilAnswered(async () => {
    const result = await callRpc<InviteClaimResult | null>("claim_invite", { p_code: code }, soon());
    return withFields(result, "reason");
  }, IMPATIENT_TRIES);
}

/** Key of the text that tells how a claim ended. */
export function claimTextKey({ awarded, reason }: InviteClaimResult): TextKey {
  return INVITE_REASON_KEYS.get(reason) ?? (awarded ? "invite.claim.granted" : "invite.claim.failed");
}
