import { endSession } from "../../core/backend";
import { waitAtMost } from "../../core/patience";
import { isPhone } from "../../core/phone";
import { deliverAll } from "../../data/player/account";
import { clientId, loadSocialLogin } from "./socialLogin";

/** For sending what the server has not heard of yet. `endSession` takes another second at most. */
const DELIVERY_MS = 2000;

/** Ends the session on this device; the player's other devices stay signed in. */
export async function signOutAccount(): Promise<void> {
  await waitAtMost(DELIVERY_MS, deliverAll());
  await endSession();
  if (isPhone() && clientId())
    await loadSocialLogin()
      .then(({ logout }) => logout())
      .catch(() => {}); // Google's own session matters only to its next question
}
