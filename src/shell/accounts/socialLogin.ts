/** The phone's own sign-in with Google. */
import { googleLogin } from "../../core/phone";

export const clientId = (): string => import.meta.env.VITE_GOOGLE_CLIENT_ID ?? "";

let socialLogin: Promise<typeof googleLogin> | null = null;

/** Readies the phone's own sign-in, once. After a failure the next call tries again. */
export function loadSocialLogin(): Promise<typeof googleLogin> {
  socialLogin ??= googleLogin.initialize(clientId()).then(
    () => googleLogin,
    (error) => {
      socialLogin = null;
      throw error;
    },
  );
  return socialLogin;
}
