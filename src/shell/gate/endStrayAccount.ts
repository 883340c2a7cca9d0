import { signOutAccount } from "../accounts/googleSignIn";

const RETRY_MS = 30_000;

/**
 * Signs a child out of a grown-up's account. Without a connection the session stays, so it tries again until the
 * returned function is called.
 */
export function endStrayAccount(): () => void {
  const signOut = (): void => {
    signOutAccount().catch((error) => console.warn("[gate] sign-out failed", error));
  };
  signOut();
  const retry = setInterval(signOut, RETRY_MS);
  window.addEventListener("online", signOut);
  return () => {
    clearInterval(retry);
    window.removeEventListener("online", signOut);
  };
}
