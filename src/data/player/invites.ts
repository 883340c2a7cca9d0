import { latinDigits } from "../../core/numbers";
import { isPhone } from "../../core/phone";

const MIN_LENGTH = 4;
const MAX_LENGTH = 16;

/** Upper-case letters and digits, at most 16. */
export function normalizeInviteCode(text: string): string {
  return latinDigits(text)
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, "")
    .slice(0, MAX_LENGTH);
}

/** Null when the text holds no usable code. */
export function parseInviteCode(text: string): string | null {
  const code = normalizeInviteCode(text);
  return code.length < MIN_LENGTH ? null : code;
}

/** The link to share. Friends cannot open the phone app's own address, so the phone names the public site. */
export function inviteLink(code: string): string {
  const query = `?ref=${encodeURIComponent(code)}`;
  const site = import.meta.env.VITE_PUBLIC_SITE;
  const origin = globalThis.location?.origin ?? "";
  return site && (isPhone() || !origin) ? `${site}/invite${query}` : `${origin}/auth${query}`;
}
