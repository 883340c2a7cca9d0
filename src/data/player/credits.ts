/**
 * The way of XP and coins into an account. One rule keeps the books: an amount stands on the device, under an id of
 * its own, from before it is sent until the server has answered, and the server grants each id once. So whatever is in
 * doubt after a lost reply, in a closed tab or between two tabs is sent again as it is.
 *
 * Signed out, a guest's record holds what was earned less what was spent. The coins that every new player has and those
 * of level-ups are not in it, as the account brings its own. The record falls to the first account that signs in, or to
 * the one that the device belongs to already, and becomes credits whose ids follow from the record's: two tabs that
 * both take it over send the same ones. What a guest has bought stands in the save and comes with it.
 */
import { DAY_MS } from "../../core/clock";
import { isServerId, newRequestId, partId, requestIdOf } from "../../core/ids";
import { callRpc, requireUserId } from "../../core/rpc";
import { readJson, removeText, writeJson } from "../../core/storage";
import type { Amounts } from "../types";

/** The account after a credit, and what was granted of it: less than asked at a daily limit. */
export interface CreditResult {
  level: number;
  xp: number;
  coins: number;
  grantedXp: number;
  grantedCoins: number;
}

/** Amounts that the server grants once. Coins below 0 are a charge. */
interface Credit extends Amounts {
  id: string;
}

/** A credit whose answer has not come. Coins below 0 are what a guest has spent beyond the earnings. */
interface PendingCredit extends Credit {
  /** Account id. */
  uid: string;
  /** When it was queued, in epoch milliseconds. */
  at: number;
  /** Attempts since then. */
  tries: number;
}

const PENDING_KEY = "quillmoor.pendingCredit.v1";
const PENDING_MAX = 50;
const PENDING_MAX_AGE_MS = 7 * DAY_MS;
const PENDING_MAX_TRIES = 6;

const GUEST_KEY = "quillmoor.guestProgress.v1";
/** More than anybody earns before signing in; its chunks fit into the pending list. */
const GUEST_MAX = 100_000;
/**
 * At most this much goes into one credit of guest progress. The server would take more at once, but tabs that take the
 * same record over must divide it alike: the id of a part tells its place, not its size.
 */
const CHUNK: Readonly<Amounts> = { xp: 4000, coins: 3000 };

/** Ids of the credits that this tab is sending. */
const underWay = new Set<string>();

/** A whole number from `min` to `max`; 0 for anything that is no number. */
function amount(value: unknown, min = 0, max = Number.MAX_SAFE_INTEGER): number {
  return Number.isFinite(value) ? Math.min(max, Math.max(min, Math.round(value as number))) : 0;
}

// ---------------------------------------------------------------- one credit

async function isSignedIn(accountId: string): Promise<boolean> {
  try {
    return (await requireUserId()) === accountId;
  } catch {
    return false;
  }
}

/** Without `inFull` a charge takes what the account has, in place of being refused. */
async function send({ id, xp, coins }: Credit, inFull = true): Promise<CreditResult> {
  const asked = { p_xp: xp, p_coins: coins, p_request_id: id };
  const reply: Partial<CreditResult> = Object(
    await callRpc("credit_my_progress", inFull ? asked : { ...asked, p_in_full: false }),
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
  replacePending(id);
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
  const asked = { id: newRequestId(), xp: Math.round(xp), coins: Math.round(coins) };
  if (!asked.xp && !asked.coins) return null;
  queuePendingCredit(accountId, asked.xp, asked.coins, asked.id);
  underWay.add(asked.id);
  try {
    // The server credits whoever is signed in when the call arrives.
    if (!(await isSignedIn(accountId))) throw new Error("Sign in required");
    return await send(asked);
  } finally {
    underWay.delete(asked.id);
  }
}

// ---------------------------------------------------------------- the guest's record

/** Records of older builds have no id: theirs follows from what they hold. */
function guestProgress(): Credit {
  const stored = readJson(GUEST_KEY) as Partial<Credit> | null | undefined;
  const xp = amount(stored?.xp, 0, GUEST_MAX);
  const coins = amount(stored?.coins, -GUEST_MAX, GUEST_MAX);
  if (isServerId(stored?.id)) return { id: stored.id, xp, coins };
  return { id: stored ? requestIdOf(xp, coins) : newRequestId(), xp, coins };
}

function changeGuestProgress(xp: number, coins: number): void {
  if (!xp && !coins) return;
  const held = guestProgress();
  writeJson(GUEST_KEY, { ...held, xp: held.xp + xp, coins: held.coins + coins });
}

/** Keeps what was earned while signed out for the next sign-in. */
export function addGuestProgress(xp: number, coins: number): void {
  changeGuestProgress(amount(xp), amount(coins));
}

/** The same for what a guest has paid. */
export function spendGuestCoins(price: number): void {
  changeGuestProgress(0, -amount(price));
}

/** For an account that the guest of this device is not. */
export function dropGuestProgress(): void {
  removeText(GUEST_KEY);
}

/** The record as credits: the same ones whoever asks. */
function guestCredits({ id, ...progress }: Credit): Credit[] {
  const credits: Credit[] = [];
  let { xp, coins } = progress;
  while (xp > 0 || coins !== 0) {
    // Level-ups help to pay what was spent beyond the earnings, so that comes with all XP.
    const chunk =
      coins < 0 ? { xp, coins } : { xp: Math.min(xp, CHUNK.xp), coins: Math.min(coins, CHUNK.coins) };
    credits.push({ id: partId(id, credits.length), ...chunk });
    xp -= chunk.xp;
    coins -= chunk.coins;
  }
  return credits;
}

/** Hands the guest's record to an account. Where the device refuses, it stays the guest's. */
function claimGuestProgress(accountId: string): void {
  if (queue(accountId, guestCredits(guestProgress()))) dropGuestProgress();
}

// ---------------------------------------------------------------- the pending list

function pendingCredits(): PendingCredit[] {
  const stored = readJson(PENDING_KEY);
  if (!Array.isArray(stored)) return [];
  return stored
    .filter((entry) => typeof entry?.uid === "string")
    .map((entry) => {
      const { uid } = entry;
      const [xp, at, tries] = [amount(entry.xp), amount(entry.at), amount(entry.tries)];
      const coins = amount(entry.coins, -GUEST_MAX);
      // Entries of older builds have no id.
      const id = isServerId(entry.id) ? entry.id : requestIdOf(xp, coins, at);
      return { id, uid, xp, coins, at, tries };
    });
}

function storePendingCredits(credits: PendingCredit[]): boolean {
  return credits.length > 0 ? writeJson(PENDING_KEY, credits.slice(-PENDING_MAX)) : removeText(PENDING_KEY);
}

/** False when there are none or the device refuses. */
function queue(uid: string, credits: Credit[]): boolean {
  const others = pendingCredits().filter((entry) => !credits.some(({ id }) => id === entry.id));
  const entries = credits.map((credit) => ({ ...credit, uid, at: Date.now(), tries: 0 }));
  return entries.length > 0 && storePendingCredits([...others, ...entries]);
}

/** Keeps the gains of a credit for a flush. False when there are none or the device refuses. */
export function queuePendingCredit(
  accountId: string,
  xp: number,
  coins: number,
  id = newRequestId(),
): boolean {
  const gains = { id, xp: amount(xp), coins: amount(coins) };
  return queue(accountId, gains.xp || gains.coins ? [gains] : []);
}

/** Puts another entry, or none, in the place of one. False when it is gone or the device refuses. */
function replacePending(id: string, ...other: PendingCredit[]): boolean {
  const credits = pendingCredits();
  const index = credits.findIndex((entry) => entry.id === id);
  if (index < 0) return false;
  credits.splice(index, 1, ...other);
  return storePendingCredits(credits);
}

// ---------------------------------------------------------------- the flush

/** What a guest's record holds beyond the day's limits is lost: drops its parts that would bring nothing more today. */
function dropBeyondLimit(asked: Credit, { grantedXp, grantedCoins }: CreditResult): void {
  for (const { id, xp, coins } of pendingCredits()) {
    const isLost = (xp === 0 || grantedXp < asked.xp) && (coins === 0 || grantedCoins < asked.coins);
    if (isLost && partId(id, 0) === partId(asked.id, 0)) replacePending(id);
  }
}

async function flush(accountId: string): Promise<Amounts | null> {
  const granted: Amounts = { xp: 0, coins: 0 };
  let any = false;
  for (const entry of pendingCredits()) {
    if (entry.uid !== accountId || underWay.has(entry.id)) continue;
    if (entry.tries >= PENDING_MAX_TRIES || Date.now() - entry.at > PENDING_MAX_AGE_MS) {
      replacePending(entry.id);
      continue;
    }
    if (!(await isSignedIn(accountId))) break;
    // Counted before the call. A device that cannot do that would send it for ever.
    if (!replacePending(entry.id, { ...entry, tries: entry.tries + 1 })) continue;
    try {
      const result = await send(entry, entry.coins >= 0);
      dropBeyondLimit(entry, result);
      any = true;
      granted.xp += result.grantedXp;
      granted.coins += result.grantedCoins;
    } catch {
      // It stays for the next flush.
    }
  }
  return any ? granted : null;
}

/** The newest flush; it waits for the one before. */
let running: { accountId: string; result: Promise<Amounts | null> } | null = null;

/** Credits what waits, one flush at a time. Gives the granted totals, or null when no credit succeeded. */
export function flushPendingCredits(accountId: string, includeGuest: boolean): Promise<Amounts | null> {
  if (includeGuest) claimGuestProgress(accountId);
  if (running?.accountId === accountId) return running.result;
  const own = { accountId, result: (running?.result ?? Promise.resolve()).then(() => flush(accountId)) };
  running = own;
  void own.result.finally(() => {
    if (running === own) running = null;
  });
  return own.result;
}
