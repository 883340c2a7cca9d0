/** Requests about accounts, answered as the hosted service answers its client library. */
import { KID_EMAIL_DOMAIN } from "../../src/data/names/kidNames";
import { checkPassword, MIN_PASSWORD_LENGTH } from "../../src/data/names/passwords";
import { isKnownAddress } from "./accounts/knownAddresses";
import { isPasswordOf } from "./accounts/passwords";
import { endSessions, openSession, renewSession, type Sessions } from "./accounts/sessions";
import { createUser, findUser, type User, userRecord, writeUserData } from "./accounts/users";
import { type Claims, type Database, NOBODY } from "./db";
import { hash } from "./hash";
import { type Answer, type Call, Refusal } from "./http";
import { record, textOf } from "./json";
import { signedTokens } from "./tokens";

/** Wrong passwords in ten minutes that one address may try on an account: a kid's login stands on every board. */
const TRIES_OF_ADDRESS = 10;
/**
 * Sign-ins to an account in ten minutes from all addresses where it was not signed in before. Guessing stays slow, and
 * whoever has twenty addresses to guess from locks nobody out at home.
 */
const TRIES_OF_STRANGERS = 200;
/**
 * Sign-ins in ten minutes from one address, to all accounts that are not known there. Each e-mail that is tried leaves a
 * row behind for a day. A known account has as many of its own: whoever tries invented names shuts no school out.
 */
const SIGN_INS_OF_ADDRESS = 300;
/** Sign-ups from one address in an hour: three school classes behind one router. */
const SIGN_UP_TRIES = 100;
/** A player's own data as JSON, in bytes. It travels in every token. */
const USER_DATA_LIMIT = 1024;

type Body = Record<string, unknown>;

export interface Auth {
  handle(call: Call): Promise<Answer>;
  /** Whose token it is; null for a token that is expired or not ours. */
  callerOf(token: string): Claims | null;
}

export function authService(db: Database, secret: Buffer): Auth {
  const sessions: Sessions = { db, tokens: signedTokens(secret) };
  return {
    handle: (call) => answer(sessions, call),
    callerOf(token) {
      const claims = sessions.tokens.read(token);
      return claims && { role: "authenticated", sub: claims.sub, exp: claims.exp };
    },
  };
}

async function answer(sessions: Sessions, call: Call): Promise<Answer> {
  const body = record(call.body);
  const grant = call.query.get("grant_type");
  switch (`${call.method} ${call.path}`) {
    case "GET settings":
      return ok({
        external: { email: true, google: false },
        disable_signup: false,
        mailer_autoconfirm: true,
      });
    case "POST signup":
      return ok(await signUp(sessions, body, call.address));
    case "POST token":
      if (grant === "password") return ok(await signIn(sessions, body, call.address));
      if (grant === "refresh_token") return ok(await renew(sessions, body, call.address));
      throw noProvider();
    case "GET authorize":
      throw noProvider();
    default:
      return answerUser(sessions, call, body);
  }
}

/** Requests of somebody who is signed in. */
async function answerUser(sessions: Sessions, call: Call, body: Body): Promise<Answer> {
  const claims = sessions.tokens.read(tokenOf(call));
  if (!claims) throw refuse(401, "bad_jwt", "This sign-in has expired.");
  const route = `${call.method} ${call.path}`;
  if (route === "POST logout") {
    const scope = call.query.get("scope");
    await endSessions(sessions, claims, scope === "local" || scope === "others" ? scope : "global");
    return { status: 204 };
  }
  const user = await findUser(sessions.db, "id", claims.sub);
  if (!user) throw refuse(403, "user_not_found", "User from sub claim in JWT does not exist");
  if (route === "GET user") return ok(userRecord(user));
  if (route === "PUT user") return ok(userRecord(await changeUser(sessions.db, user, body)));
  throw refuse(404, "not_found", "Not found.");
}

async function signUp(sessions: Sessions, body: Body, address: string): Promise<Body> {
  const { db } = sessions;
  const email = emailIn(body);
  if (
    email.length > 254 ||
    !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email) ||
    email.endsWith(`@${KID_EMAIL_DOMAIN}`)
  )
    throw refuse(400, "email_address_invalid", "This email address can't be used.");
  const password = newPasswordIn(body);
  const userData = boundedUserData(record(body.data));
  await countTry(db, `sign-up:${hash(address)}`, SIGN_UP_TRIES, 3600);
  const id = await createUser(db, { email, password, userData });
  if (!id) throw refuse(422, "user_already_exists", "User already registered");
  return openSession(sessions, (await findUser(db, "id", id))!, address);
}

/** Tries beyond an address's limit don't count for the account: that address could lock out everybody else. */
async function signIn(sessions: Sessions, body: Body, address: string): Promise<Body> {
  const { db } = sessions;
  const email = emailIn(body);
  const account = `sign-in:${hash(email)}`;
  const fromHere = `${account}:${hash(address)}`;
  const user = await findUser(db, "email", email);
  const isKnown = user !== undefined && (await isKnownAddress(db, user.id, address));
  const signIns = `sign-ins:${hash(address)}`;
  await countTry(db, isKnown ? `${signIns}:${hash(email)}` : signIns, SIGN_INS_OF_ADDRESS, 600);
  await countTry(db, fromHere, TRIES_OF_ADDRESS, 600);
  if (!isKnown) await countTry(db, account, TRIES_OF_STRANGERS, 600);
  if (!(await isPasswordOf(user?.password, textOf(body.password))) || !user)
    throw refuse(400, "invalid_credentials", "Invalid login credentials");
  await db.query("delete from private.rate_limits where key = $1", [fromHere]);
  return openSession(sessions, user, address);
}

async function renew(sessions: Sessions, body: Body, address: string): Promise<Body> {
  const session = await renewSession(sessions, textOf(body.refresh_token), address);
  if (!session)
    throw refuse(400, "refresh_token_not_found", "Invalid Refresh Token: Refresh Token Not Found");
  return session;
}

async function changeUser(db: Database, user: User, body: Body): Promise<User> {
  // A token alone, perhaps stolen, must not lock its owner out; a kid account could not get back in.
  if (body.password !== undefined)
    throw refuse(422, "validation_failed", "The password can't be changed here.");
  return writeUserData(db, user.id, boundedUserData({ ...user.raw_user_meta_data, ...record(body.data) }));
}

/** Counted before the work, so that tries at the same time count as well. */
async function countTry(db: Database, key: string, most: number, seconds: number): Promise<void> {
  const [{ hit }] = await db.query<{ hit: boolean }>("select private.hit($1, $2, $3)", [key, most, seconds]);
  if (!hit) throw refuse(429, "over_request_rate_limit", "Too many tries. Wait a few minutes.");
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

const ok = (body: Body): Answer => ({ status: 200, body });

function refuse(status: number, code: string, text: string): Refusal {
  return new Refusal(status, { code: status, error_code: code, msg: text });
}

const noProvider = (): Refusal =>
  refuse(400, "provider_disabled", "Unsupported provider: provider is not enabled");

function emailIn(body: Body): string {
  return textOf(body.email).trim().toLowerCase();
}

function newPasswordIn(body: Body): string {
  const password = textOf(body.password);
  const fault = checkPassword(password);
  if (fault === "long") throw refuse(422, "weak_password", "This password is too long.");
  if (fault)
    throw refuse(422, "weak_password", `Password should be at least ${MIN_PASSWORD_LENGTH} characters.`);
  return password;
}

function boundedUserData(data: Body): Body {
  if (Buffer.byteLength(JSON.stringify(data)) > USER_DATA_LIMIT)
    throw refuse(422, "validation_failed", "Too much data for one account.");
  return data;
}
