/*
 * Stores a password as a salt and a scrypt key, and checks one by deriving the key again with the
 * stored salt.
 */
import { randomBytes, scrypt, timingSafeEqual } from "node:crypto";

/**
 * 128 * N * r makes 32 MiB of memory, so `maxmem` allows 64.
 */
function derive(password: string, salt: Buffer): Promise<Buffer> {
  return new Promise((resolve, reject) =>
    scrypt(password.normalize(), salt, 32, { N: 2 ** 15, r: 8, p: 1, maxmem: 2 ** 26 }, (error, key) =>
      error ? reject(error) : resolve(key),
    ),
  );
}

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString("base64url")}.${(await derive(password, salt)).toString("base64url")}`;
}

/**
 * As long as a real entry, 16 bytes and 32, since `timingSafeEqual` throws on unequal lengths.
 */
const NO_ACCOUNT = `${"A".repeat(22)}.${"A".repeat(43)}`;

/** Takes the same time whether the account exists or not. */
export async function isPasswordOf(stored: string | undefined, password: string): Promise<boolean> {
  const [salt, key] = (stored ?? NO_ACCOUNT).split(".").map((part) => Buffer.from(part, "base64url"));
  return timingSafeEqual(await derive(password, salt), key) && stored !== undefined;
}
