import type { TextKey } from "../../i18n/translate";

interface AuthFault {
  name?: string;
  code?: string;
  status?: number;
  message?: string;
}

/** The text that tells a player why signing in or up failed; its {n} is `MIN_PASSWORD_LENGTH`. */
export function authErrorKey(error: unknown): TextKey {
  const { name, code = "", status, message = "" } = Object(error) as AuthFault;
  const says = (part: string): boolean => message.toLowerCase().includes(part);
  if (code === "invalid_credentials" || says("invalid login credentials"))
    return "auth.err.invalidCredentials";
  if (code === "email_not_confirmed" || says("email not confirmed")) return "auth.err.emailNotConfirmed";
  if (code === "user_already_exists" || code === "email_exists" || says("already registered"))
    return "auth.err.userExists";
  // The hosted service has no code of its own for it.
  if (says("password is too long") || says("password cannot be longer")) return "kacc.err.long";
  if (code === "weak_password" || says("password should")) return "auth.err.weakPassword";
  if (code === "email_address_invalid" || (code === "validation_failed" && says("email")))
    return "auth.err.invalidEmail";
  if (code.startsWith("over_") || status === 429 || says("rate limit")) return "auth.err.rateLimited";
  if (name === "AuthRetryableFetchError" || says("failed to fetch") || says("network"))
    return "auth.err.offline";
  return "common.error";
}
