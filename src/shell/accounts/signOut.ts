import { endSession } from "../../core/backend";
import { isPhone } from "../../core/phone";
import { clientId, loadSocialLogin } from "./socialLogin";

/** Ends the session on this device; the player's other devices stay signed in. */
export async function signOutAccount(): Promise<void> {
  await endSession();
  if (isPhone() && clientId())
    await loadSocialLogin()
      .then(({ logout }) => logout())
      .catch(() => {}); // Google's own session matters only to its next question
}
