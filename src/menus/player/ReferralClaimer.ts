import { useEffect } from "react";
import { backend } from "../../core/backend";
import { refreshProfile } from "../../data/player/account";
import {
  capturePendingInvite,
  clearPendingInvite,
  readPendingInvite,
} from "../../shell/accounts/pendingInvite";
import { ACCOUNT_NOT_READY, claimInvite } from "./inviteCalls";

/** Leaves a new account the time to get its profile. */
const CLAIM_DELAY_MS = 800;

/** Claims the invite that led here as soon as somebody is signed in. Returns its stop. */
export function watchForInvite(): () => void {
  capturePendingInvite();
  /** Set once an attempt has begun. Only a call that failed allows another. */
  let attempt: ReturnType<typeof setTimeout> | undefined;

  async function claim(code: string): Promise<void> {
    try {
      // On a slow device the profile is still being made. Without it the server answers that the account is not
      // ready, and the next claim would come only at the app's next start.
      await refreshProfile();
      if ((await claimInvite(code)).reason !== ACCOUNT_NOT_READY) clearPendingInvite();
    } catch {
      attempt = undefined;
    }
  }

  // A new listener hears of the session that stands as "INITIAL_SESSION".
  const { data } = backend().auth.onAuthStateChange((event, session) => {
    if (!session || (event !== "SIGNED_IN" && event !== "INITIAL_SESSION")) return;
    const code = readPendingInvite();
    if (code) attempt ??= setTimeout(() => claim(code), CLAIM_DELAY_MS);
  });
  return () => {
    data.subscription.unsubscribe();
    clearTimeout(attempt);
  };
}

/** Shows nothing. The gate mounts it for grown-ups only. */
export function ReferralClaimer(): null {
  useEffect(watchForInvite, []);
  return null;
}
