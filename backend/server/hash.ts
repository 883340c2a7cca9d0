/*
 * Gives a text's SHA-256 digest as 64 lowercase hex digits.
 */
import { createHash } from "node:crypto";

export function hash(text: string): string {
  return createHash("sha256").update(text).digest("hex");
}
