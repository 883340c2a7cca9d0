import { randomBytes, scrypt, timingSafeEqual } from "node:crypto";
import { KID_EMAIL_DOMAIN } from "../../src/data/names/kidNames";
import { type Claims, type Database, NOBODY } from "./db";
import { hash } from "./hash";
import { type Answer, type Call, Refusal } from "./http";
import { record, textOf } from "./json";
import { signedTokens, TOKEN_SECONDS, type TokenClaims } from "./tokens";

/** A device that stays away this long signs in again. */
const SESSION_DAYS = 90;
/** An account's next device takes the place of the one that has been quiet longest. */
const SESSIONS_PER_ACCOUNT = 50;
/** Failed sign-ins an account allows in ten minutes. */
const SIGN_IN_TRIES = 10;
/** Sign-ups from one address in an hour: three school classes behind one router. */
const SIGN_UP_TRIES = 100;
/** A player's own data as JSON, in bytes. It travels in every token. */
const USER_DATA_LIMIT = 1024;
const PASSWORD_MIN = 6;
/** Longer ones are cut off unseen by the hosted service's hash. */
const PASSWORD_MAX_BYTES = 72;

interface Account {
  id: string;
  email: string;
  password: string;
  created_at: Date;
  last_sign_in_at: Date | null;
  raw_app_meta_data: Record<string, unknown>;
  raw_user_meta_data: Record<string, unknown>;
}

interface NewAccount {
  email: string;
  password: string;
  /** What the player may change, such as the wished name. */
  userData?: Record<string, unknown>;
  /** What only the server writes. */
  appData?: Record<string, unknown>;
}

export interface Auth {
  handle(call: Call): Promise<Answer>;
  /** Whose token it is; null for a token that is expired or not ours. */
  callerOf(token: string): Claims | null;
  /** The new account's id, or null when the e-mail address has one already. */
  createAccount(account: NewAccount): Promise<string | null>;
}

/** Accounts and sessions, speaking as the hosted service does to its client library. */
export function authService(db: Database, secret: Buffer): Auth {
  const tokens = signedTokens(secret);

  function callerOf(token: string): Claims | null {
    const claims = tokens.read(token);
    return claims && { role: "authenticated", sub: claims.sub, exp: claims.exp };
  }

  async function createAccount({ email, password, userData = {}, appData = {} }: NewAccount) {
    const [row] = await db.query<{ id: string }>(
      `insert into auth.users (email, password, raw_user_meta_data, raw_app_meta_data)
       values ($1, $2, $3, $4) on conflict (email) do nothing returning id`,
      [
        email,
        await hashPassword(password),
        userData,
        { provider: "email", providers: ["email"], ...appData },
      ],
    );
    return row?.id ?? null;
  }

  async function findAccount(where: string, value: string): Promise<Account | undefined> {
    return (await db.query<Account>(`select * from auth.users where ${where}`, [value]))[0];
  }

  /** A signed token for one hour with the text that renews it. */
  function sessionOf(account: Account, session: string, refreshToken: string): Answer {
    const { token, expires } = tokens.issue({
      aud: "authenticated",
      role: "authenticated",
      sub: account.id,
      email: account.email,
      session_id: session,
      app_metadata: account.raw_app_meta_data,
      user_metadata: account.raw_user_meta_data,
    });
    return {
      status: 200,
      body: {
        access_token: token,
        token_type: "bearer",
        expires_in: TOKEN_SECONDS,
        expires_at: expires,
        refresh_token: refreshToken,
        user: userOf(account),
      },
    };
  }

  async function openSession(account: Account): Promise<Answer> {
    await db.query(`delete from auth.sessions where used_at < now() - interval '${SESSION_DAYS} days'`);
    await db.query("update auth.users set last_sign_in_at = now() where id = $1", [account.id]);
    const refreshToken = randomBytes(32).toString("base64url");
    const [{ id }] = await db.query<{ id: string }>(
      "insert into auth.sessions (user_id, token) values ($1, $2) returning id",
      [account.id, hash(refreshToken)],
    );
    await db.query(
      `delete from auth.sessions where id in (
        select id from auth.sessions where user_id = $1 order by used_at desc offset ${SESSIONS_PER_ACCOUNT})`,
      [account.id],
    );
    return sessionOf(account, id, refreshToken);
  }

  /** Counted before the work, so that tries at the same time count as well. */
  async function countTry(key: string, tries: number, seconds: number): Promise<void> {
    const [{ hit }] = await db.query<{ hit: boolean }>("select private.hit($1, $2, $3)", [
      key,
      tries,
      seconds,
    ]);
    if (!hit) throw refuse(429, "over_request_rate_limit", "Too many tries. Wait a few minutes.");
  }

  async function signUp(body: Record<string, unknown>, address: string): Promise<Answer> {
    const email = emailIn(body);
    if (
      email.length > 254 ||
      !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email) ||
      email.endsWith(`@${KID_EMAIL_DOMAIN}`)
    )
      throw refuse(400, "email_address_invalid", "This email address can't be used.");
    const password = passwordIn(body);
    const userData = boundedUserData(record(body.data));
    await countTry(`sign-up:${hash(address)}`, SIGN_UP_TRIES, 3600);
    const id = await createAccount({ email, password, userData });
    if (!id) throw refuse(422, "user_already_exists", "User already registered");
    return openSession((await findAccount("id = $1", id))!);
  }

  async function signIn(body: Record<string, unknown>): Promise<Answer> {
    const email = emailIn(body);
    const key = `sign-in:${hash(email)}`;
    await countTry(key, SIGN_IN_TRIES, 600);
    const account = await findAccount("email = $1", email);
    if (!(await checkPassword(textOf(body.password), account?.password)) || !account)
      throw refuse(400, "invalid_credentials", "Invalid login credentials");
    await db.query("delete from private.rate_limits where key = $1", [key]);
    return openSession(account);
  }

  /** The refresh token stays: a renewal whose answer got lost must not sign anybody out. */
  async function refresh(body: Record<string, unknown>): Promise<Answer> {
    const token = textOf(body.refresh_token);
    const [session] = await db.query<{ id: string; user_id: string }>(
      `update auth.sessions set used_at = now()
       where token = $1 and used_at > now() - interval '${SESSION_DAYS} days' returning id, user_id`,
      [hash(token)],
    );
    const account = session && (await findAccount("id = $1", session.user_id));
    if (!account)
      throw refuse(400, "refresh_token_not_found", "Invalid Refresh Token: Refresh Token Not Found");
    return sessionOf(account, session.id, token);
  }

  async function signOut(call: Call, { sub, session_id }: TokenClaims): Promise<Answer> {
    const scope = ["local", "others"].find((known) => known === call.query.get("scope")) ?? "global";
    await db.query(
      `delete from auth.sessions where user_id = $1
       and case $2 when 'local' then id = $3 when 'others' then id <> $3 else true end`,
      [sub, scope, session_id],
    );
    return { status: 204 };
  }

  async function changeUser(body: Record<string, unknown>, account: Account): Promise<Answer> {
    // A token alone, perhaps stolen, must not lock its owner out; a kid account could not get back in.
    if (body.password !== undefined)
      throw refuse(422, "validation_failed", "The password can't be changed here.");
    const { id } = account;
    const userData = boundedUserData({ ...account.raw_user_meta_data, ...record(body.data) });
    await db.query("update auth.users set raw_user_meta_data = $2 where id = $1", [id, userData]);
    return { status: 200, body: userOf((await findAccount("id = $1", id))!) };
  }

  async function handle(call: Call): Promise<Answer> {
    const route = `${call.method} ${call.path}`;
    if (route === "GET settings")
      return {
        status: 200,
        body: { external: { email: true, google: false }, disable_signup: false, mailer_autoconfirm: true },
      };
    if (route === "POST signup") return signUp(record(call.body), call.address);
    if (route === "POST token") {
      const grants: Record<string, typeof signIn> = { password: signIn, refresh_token: refresh };
      const grant = call.query.get("grant_type") ?? "";
      if (Object.hasOwn(grants, grant)) return grants[grant](record(call.body));
    }
    if (route === "GET authorize" || route === "POST token")
      throw refuse(400, "provider_disabled", "Unsupported provider: provider is not enabled");

    const claims = tokens.read(tokenOf(call));
    if (!claims) throw refuse(401, "bad_jwt", "This sign-in has expired.");
    if (route === "POST logout") return signOut(call, claims);
    const account = await findAccount("id = $1", claims.sub);
    if (!account) throw refuse(403, "user_not_found", "User from sub claim in JWT does not exist");
    if (route === "GET user") return { status: 200, body: userOf(account) };
    if (route === "PUT user") return changeUser(record(call.body), account);
    throw refuse(404, "not_found", "Not found.");
  }

  return { handle, callerOf, createAccount };
}

function tokenOf(call: Call): string {
  return call.header("authorization").replace(/^Bearer /i, "");
}

/** Whose rights a request has: those of its token, or nobody's when it carries the app's key only. */
export function callerOf(auth: Auth, call: Call): Claims {
  const token = tokenOf(call);
  if (!token || token === call.header("apikey")) return NOBODY;
  const caller = auth.callerOf(token);
  if (!caller) throw new Refusal(401, { code: "PGRST301", message: "This sign-in has expired." });
  return caller;
}

function refuse(status: number, code: string, text: string): Refusal {
  return new Refusal(status, { code: status, error_code: code, msg: text });
}

function emailIn(body: Record<string, unknown>): string {
  return textOf(body.email).trim().toLowerCase();
}

function boundedUserData(data: Record<string, unknown>): Record<string, unknown> {
  if (Buffer.byteLength(JSON.stringify(data)) > USER_DATA_LIMIT)
    throw refuse(422, "validation_failed", "Too much data for one account.");
  return data;
}

function passwordIn(body: Record<string, unknown>): string {
  const password = textOf(body.password);
  if (password.length < PASSWORD_MIN)
    throw refuse(422, "weak_password", `Password should be at least ${PASSWORD_MIN} characters.`);
  if (Buffer.byteLength(password) > PASSWORD_MAX_BYTES)
    throw refuse(422, "weak_password", "This password is too long.");
  return password;
}

function userOf(account: Account): Record<string, unknown> {
  return {
    id: account.id,
    aud: "authenticated",
    role: "authenticated",
    email: account.email,
    email_confirmed_at: account.created_at,
    confirmed_at: account.created_at,
    last_sign_in_at: account.last_sign_in_at,
    app_metadata: account.raw_app_meta_data,
    user_metadata: account.raw_user_meta_data,
    identities: [],
    created_at: account.created_at,
    updated_at: account.created_at,
  };
}

function derive(password: string, salt: Buffer): Promise<Buffer> {
  return new Promise((resolve, reject) =>
    scrypt(password.normalize(), salt, 32, { N: 2 ** 15, r: 8, p: 1, maxmem: 2 ** 26 }, (error, key) =>
      error ? reject(error) : resolve(key),
    ),
  );
}

async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString("base64url")}.${(await derive(password, salt)).toString("base64url")}`;
}

const NO_ACCOUNT = `${"A".repeat(22)}.${"A".repeat(43)}`;

/** Takes the same time whether the account exists or not. */
async function checkPassword(password: string, stored = NO_ACCOUNT): Promise<boolean> {
  const [salt, key] = stored.split(".").map((part) => Buffer.from(part, "base64url"));
  return timingSafeEqual(await derive(password, salt), key) && stored !== NO_ACCOUNT;
}
