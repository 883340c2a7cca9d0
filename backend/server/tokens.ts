/** The signed tokens that players show with every request. */
import { createHmac, timingSafeEqual } from "node:crypto";

export const TOKEN_SECONDS = 3600;

export interface TokenClaims {
  /** The account's id. */
  sub: string;
  session_id: string;
  /** In seconds of the epoch. */
  exp: number;
}

export interface Tokens {
  /** A token for one hour. */
  issue(claims: Omit<TokenClaims, "exp"> & Record<string, unknown>): { token: string; expires: number };
  /** What a token says; null for one that is expired or not ours. */
  read(token: string): TokenClaims | null;
}

export function signedTokens(secret: Buffer): Tokens {
  const sign = (text: string) => createHmac("sha256", secret).update(text).digest("base64url");
  const encode = (part: object) => Buffer.from(JSON.stringify(part)).toString("base64url");
  return {
    issue(claims) {
      const now = Math.floor(Date.now() / 1000);
      const expires = now + TOKEN_SECONDS;
      const text = `${encode({ alg: "HS256", typ: "JWT" })}.${encode({ ...claims, iat: now, exp: expires })}`;
      return { token: `${text}.${sign(text)}`, expires };
    },
    read(token) {
      const [head, body, signature] = token.split(".");
      if (!head || !body || !signature) return null;
      const expected = Buffer.from(sign(`${head}.${body}`));
      const given = Buffer.from(signature);
      if (given.length !== expected.length || !timingSafeEqual(given, expected)) return null;
      const claims: TokenClaims = JSON.parse(Buffer.from(body, "base64url").toString());
      return claims.exp > Date.now() / 1000 ? claims : null;
    },
  };
}
