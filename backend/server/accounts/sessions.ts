/** Where an account is signed in: one session for each device, with a text that renews its tokens. */
import { randomBytes } from "node:crypto";
import type { Database } from "../db";
import { hash } from "../hash";
import { TOKEN_SECONDS, type TokenClaims, type Tokens } from "../tokens";
import { rememberAddress } from "./knownAddresses";
import { findUser, type User, userRecord } from "./users";

/**
 * An account's next device takes the place of the one that has been quiet longest. No session ends by its age: a clock
 * that is ahead for an hour would sign everybody out, and not every child has the password at hand.
 */
const SESSIONS_PER_ACCOUNT = 50;

export interface Sessions {
  db: Database;
  tokens: Tokens;
}

/** As the client library expects a session: a signed token for one hour with the text that renews it. */
type SessionRecord = Record<string, unknown>;

function sessionRecord({ tokens }: Sessions, user: User, id: string, refreshToken: string): SessionRecord {
  const { token, expires } = tokens.issue({
    aud: "authenticated",
    role: "authenticated",
    sub: user.id,
    email: user.email,
    session_id: id,
    app_metadata: user.raw_app_meta_data,
    user_metadata: user.raw_user_meta_data,
  });
  return {
    access_token: token,
    token_type: "bearer",
    expires_in: TOKEN_SECONDS,
    expires_at: expires,
    refresh_token: refreshToken,
    user: userRecord(user),
  };
}

export async function openSession(sessions: Sessions, user: User, address: string): Promise<SessionRecord> {
  const { db } = sessions;
  await rememberAddress(db, user.id, address);
  await db.query("update auth.users set last_sign_in_at = now() where id = $1", [user.id]);
  const refreshToken = randomBytes(32).toString("base64url");
  const [{ id }] = await db.query<{ id: string }>(
    "insert into auth.sessions (user_id, token) values ($1, $2) returning id",
    [user.id, hash(refreshToken)],
  );
  await db.query(
    `delete from auth.sessions where id in (
      select id from auth.sessions where user_id = $1 and id <> $2
      order by used_at desc offset ${SESSIONS_PER_ACCOUNT - 1})`,
    [user.id, id],
  );
  return sessionRecord(sessions, user, id, refreshToken);
}

/**
 * Null for an unknown or forgotten session. The refresh token stays the same, so that a lost answer signs nobody out.
 * `used_at` never goes back, because a machine may start in 1970 and learn the time later.
 */
export async function renewSession(
  sessions: Sessions,
  refreshToken: string,
  address: string,
): Promise<SessionRecord | null> {
  const { db } = sessions;
  const [session] = await db.query<{ id: string; user_id: string }>(
    "update auth.sessions set used_at = greatest(used_at, now()) where token = $1 returning id, user_id",
    [hash(refreshToken)],
  );
  const user = session && (await findUser(db, "id", session.user_id));
  if (!user) return null;
  // Many homes get a new address every day, and few children sign in as often.
  await rememberAddress(db, user.id, address);
  return sessionRecord(sessions, user, session.id, refreshToken);
}

export async function endSessions(
  { db }: Sessions,
  { sub, session_id }: TokenClaims,
  scope: "local" | "others" | "global",
): Promise<void> {
  await db.query(
    `delete from auth.sessions where user_id = $1
     and case $2 when 'local' then id = $3 when 'others' then id <> $3 else true end`,
    [sub, scope, session_id],
  );
}
