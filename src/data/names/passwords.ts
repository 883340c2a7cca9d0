/** What a password must be. The forms and the sign-ups of the backend ask here, so this file imports nothing. */

/** Of an account with an e-mail address. */
export const MIN_PASSWORD_LENGTH = 6;
export const MIN_KID_PASSWORD_LENGTH = 8;
const MAX_KID_PASSWORD_LENGTH = 64;
/** Whatever comes later is cut off unseen by the hosted service's hash. Most alphabets need two bytes for a letter. */
const MAX_BYTES = 72;

/** Last part of the text's key "kacc.err.<fault>". */
export type PasswordFault = "short" | "long" | "name";

/** For an account with an e-mail address. */
export function checkPassword(password: string): PasswordFault | null {
  if (password.length < MIN_PASSWORD_LENGTH) return "short";
  return new TextEncoder().encode(password).length > MAX_BYTES ? "long" : null;
}

export function checkKidPassword(password: string, username?: string): PasswordFault | null {
  if (password.length < MIN_KID_PASSWORD_LENGTH || !password.trim()) return "short";
  if (password.length > MAX_KID_PASSWORD_LENGTH) return "long";
  const namesPlayer = username && password.toLowerCase().includes(username.toLowerCase());
  return checkPassword(password) ?? (namesPlayer ? "name" : null);
}
