import { callRpc } from "../../core/rpc";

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

const INVITE_REASON_KEYS = new Map([
  ["Invite reward granted", "invite.claim.granted"],
  ["Invite code not found", "invite.claim.notFound"],
  ["You cannot invite yourself", "invite.claim.self"],
  ["This account already used an invite", "invite.claim.already"],
  ["Only new accounts can use an invite link", "invite.claim.tooOld"],
  [ACCOUNT_NOT_READY, "invite.claim.notReady"],
  ["Invalid invite code", "invite.claim.invalid"],
  ["Invites are not available for kid accounts", "invite.claim.kid"],
]);

export const getMyInvite = () => callRpc<InviteInfo>("get_my_invite");

/** Credits the owner of the code. */
export const claimInvite = (code: string) => callRpc<InviteClaimResult>("claim_invite", { p_code: code });

/** Key of the text that tells how a claim ended. */
export function claimTextKey({ awarded, reason }: InviteClaimResult): string {
  return INVITE_REASON_KEYS.get(reason) ?? (awarded ? "invite.claim.granted" : "invite.claim.failed");
}
