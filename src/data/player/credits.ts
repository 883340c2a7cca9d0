import { isServerId, newRequestId } from "../../core/ids";
import { callRpc, requireUserId } from "../../core/rpc";
import { oneTabAtATime, readJson, removeText, writeJson } from "../../core/storage";
import type { Amounts } from "../types";

/** The account after a credit, and what was granted of it: less than asked at a daily limit. */
export interface CreditResult {
  level: number;
  xp: number;
  coins: number;
  grantedXp: number;
  grantedCoins: number;
}

/** A credit whose answer has not come: it is kept from before it is sent, and tried again. */
interface PendingCredit extends Amounts {
  /** The server grants each id once. An entry stored without one gets it before it is sent. */
  id?: string;
  /** Account id. */
  uid: string;
  /** When it was queued, in epoch milliseconds. */
  at: number;
  /** Attempts since then. */
  tries: number;
}

const PENDING_KEY = "quillmoor.pendingCredit.v1";
const PENDING_MAX = 50;
const PENDING_MAX_AGE_MS = 7 * 24 * 60 * 60 * 1000;
const PENDING_MAX_TRIES = 6;

const GUEST_KEY = "quillmoor.guestProgress.v1";
/** More than anybody earns before signing in; its chunks fit into the pending list. */
const GUEST_MAX = 100_000;
/** At most this much goes into one credit of guest progress. */
const CHUNK: Readonly<Amounts> = { xp: 4000, coins: 3000 };

/** Ids of the credits that this tab is sending. */
const underWay = new Set<string | undefined>();

const isEmpty = ({ xp, coins }: Amounts): boolean => xp <= 0 && coins <= 0;

const minus = (from: Amounts, taken: Amounts): Amounts => ({
  xp: Math.max(0, from.xp - taken.xp),
  coins: Math.max(0, from.coins - taken.coins),
});

const chunkOf = ({ xp, coins }: Amounts): Amounts => ({
  xp: Math.min(xp, CHUNK.xp),
  coins: Math.min(coins, CHUNK.coins),
});

/** A whole number from 0 to `max`; 0 for anything that is no number. */
function amount(value: unknown, max = Number.MAX_SAFE_INTEGER): number {
  return Number.isFinite(value) ? Math.min(max, Math.max(0, Math.round(value as number))) : 0;
}

// ---------------------------------------------------------------- one credit

async function isSignedIn(accountId: string): Promise<boolean> {
  try {
    return (await requireUserId()) === accountId;
  } catch {
    return false;
  }
}

async function credit(id: string, { xp, coins }: Amounts): Promise<CreditResult> {
  const reply: Partial<CreditResult> = Object(
    await callRpc("credit_my_progress", { p_xp: xp, p_coins: coins, p_request_id: id }),
  );
  const result = {
    level: reply.level,
    xp: reply.xp,
    coins: reply.coins,
    grantedXp: reply.grantedXp ?? xp,
    grantedCoins: reply.grantedCoins ?? coins,
  };
  // These figures go into the save. What a network puts in the server's place must not.
  if (!Object.values(result).every(Number.isFinite)) throw new Error("The server's answer is no credit");
  forgetPending(id);
  return result as CreditResult;
}

/**
 * Credits the signed-in account, and fails when that is no longer the given one; negative coins charge it. Null
 * when both amounts are 0. Without an answer the gains wait for a flush, also when the tab closes.
 */
export async function creditProgressFor(
  accountId: string,
  xp: number,
  coins: number,
): Promise<CreditResult | null> {
  const asked = { xp: Math.round(xp), coins: Math.round(coins) };
  if (!asked.xp && !asked.coins) return null;
  const id = newRequestId();
  queuePendingCredit(accountId, asked.xp, asked.coins, id);
  underWay.add(id);
  try {
    // The server credits whoever is signed in when the call arrives.
    if (!(await isSignedIn(accountId))) throw new Error("Sign in required");
    return await credit(id, asked);
  } finally {
    underWay.delete(id);
  }
}

// ---------------------------------------------------------------- what waits on the device

function guestProgress(): Amounts {
  const stored = readJson(GUEST_KEY) as Partial<Amounts> | null | undefined;
  return { xp: amount(stored?.xp, GUEST_MAX), coins: amount(stored?.coins, GUEST_MAX) };
}

function storeGuestProgress(progress: Amounts): boolean {
  return isEmpty(progress) ? removeText(GUEST_KEY) : writeJson(GUEST_KEY, progress);
}

/** Keeps what was earned while signed out for the next sign-in. */
export function addGuestProgress(xp: number, coins: number): void {
  const earned = { xp: amount(xp), coins: amount(coins) };
  if (isEmpty(earned)) return;
  const held = guestProgress();
  storeGuestProgress({ xp: held.xp + earned.xp, coins: held.coins + earned.coins });
}

/** For an account that the guest of this device is not. */
export function dropGuestProgress(): void {
  removeText(GUEST_KEY);
}

function pendingCredits(): PendingCredit[] {
  const stored = readJson(PENDING_KEY);
  if (!Array.isArray(stored)) return [];
  return stored
    .filter((entry) => typeof entry?.uid === "string")
    .map(({ id, uid, xp, coins, at, tries }) => ({
      id: isServerId(id) ? id : undefined,
      uid,
      xp: amount(xp),
      coins: amount(coins),
      at: amount(at),
      tries: amount(tries),
    }));
}

function storePendingCredits(credits: PendingCredit[]): boolean {
  return credits.length > 0 ? writeJson(PENDING_KEY, credits.slice(-PENDING_MAX)) : removeText(PENDING_KEY);
}

/** Keeps the gains of a credit for a flush. False when there are none or the device refuses. */
export function queuePendingCredit(
  accountId: string,
  xp: number,
  coins: number,
  id = newRequestId(),
): boolean {
  const entry = { id, uid: accountId, xp: amount(xp), coins: amount(coins), at: Date.now(), tries: 0 };
  return !isEmpty(entry) && storePendingCredits([...pendingCredits(), entry]);
}

function forgetPending(id: string): void {
  storePendingCredits(pendingCredits().filter((entry) => entry.id !== id));
}

/** Puts other entries, or none, in the place of one. False when it is gone or the device refuses. */
function replacePending(entry: PendingCredit, ...others: PendingCredit[]): boolean {
  const credits = pendingCredits();
  const index = credits.findIndex(
    ({ id, uid, xp, coins, at, tries }) =>
      id === entry.id &&
      uid === entry.uid &&
      xp === entry.xp &&
      coins === entry.coins &&
      at === entry.at &&
      tries === entry.tries,
  );
  if (index < 0) return false;
  credits.splice(index, 1, ...others);
  return storePendingCredits(credits);
}

// ---------------------------------------------------------------- the flush

/** What a flush was granted; `any` once a call succeeded. */
interface Granted extends Amounts {
  any: boolean;
}

async function creditInto(granted: Granted, id: string, asked: Amounts): Promise<CreditResult> {
  const result = await credit(id, asked);
  granted.any = true;
  granted.xp += result.grantedXp;
  granted.coins += result.grantedCoins;
  return result;
}

async function flushGuestProgress(accountId: string, granted: Granted): Promise<void> {
  let rest = guestProgress();
  const take = (taken: Amounts): void => {
    storeGuestProgress(minus(guestProgress(), taken));
    rest = minus(rest, taken);
  };
  /** The account keeps what could not be credited now. */
  const queueRest = (): void => {
    const unspent = rest;
    take(rest);
    for (let left = unspent; !isEmpty(left); left = minus(left, chunkOf(left))) {
      const { xp, coins } = chunkOf(left);
      queuePendingCredit(accountId, xp, coins);
    }
  };
  while (!isEmpty(rest)) {
    // A device that cannot forget the amounts would credit them for ever.
    if (!storeGuestProgress(guestProgress())) return;
    if (!(await isSignedIn(accountId))) return queueRest();
    const chunk = chunkOf(rest);
    const id = newRequestId();
    // It moves to the pending list in one step, so that it stands in exactly one place whenever the tab closes.
    if (!queuePendingCredit(accountId, chunk.xp, chunk.coins, id)) return;
    take(chunk);
    let result: CreditResult;
    try {
      result = await creditInto(granted, id, chunk);
    } catch {
      return queueRest();
    }
    // At the daily limit the rest is lost.
    if (chunk.xp > 0 ? result.grantedXp < chunk.xp : result.grantedCoins <= 0) take(rest);
  }
}

async function flushPending(accountId: string, granted: Granted): Promise<void> {
  for (const entry of pendingCredits()) {
    if (entry.uid !== accountId || underWay.has(entry.id)) continue;
    if (entry.tries >= PENDING_MAX_TRIES || Date.now() - entry.at > PENDING_MAX_AGE_MS) {
      replacePending(entry);
      continue;
    }
    if (!(await isSignedIn(accountId))) return;
    // Counted before the call, for the same reason.
    const tried = { ...entry, id: entry.id ?? newRequestId(), tries: entry.tries + 1 };
    if (!replacePending(entry, tried)) continue;
    try {
      await creditInto(granted, tried.id, entry);
    } catch {
      // It stays for the next flush.
    }
  }
}

async function flush(accountId: string, includeGuest: boolean): Promise<Amounts | null> {
  const granted: Granted = { xp: 0, coins: 0, any: false };
  if (includeGuest) await flushGuestProgress(accountId, granted);
  await flushPending(accountId, granted);
  return granted.any ? { xp: granted.xp, coins: granted.coins } : null;
}

/** The newest flush; it waits for the one before. */
let running: { accountId: string; result: Promise<Amounts | null> } | null = null;

/** Credits what waits, one flush at a time. Gives the granted totals, or null when no credit succeeded. */
export function flushPendingCredits(accountId: string, includeGuest: boolean): Promise<Amounts | null> {
  if (running?.accountId === accountId) return running.result;
  const before = running?.result ?? Promise.resolve(null);
  const result = before
    .then(() => oneTabAtATime("credits", () => flush(accountId, includeGuest)))
    .catch(() => null); // a browser that refuses the lock keeps nothing that could wait
  const own = { accountId, result };
  running = own;
  void own.result.finally(() => {
    if (running === own) running = null;
  });
  return own.result;
}
