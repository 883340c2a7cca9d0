import { isServerId, newRequestId } from "../../../core/ids";
import { formatCount } from "../../../core/numbers";
import { readJson, removeText, writeJson } from "../../../core/storage";
import type { ProfileRow } from "../../../data/types";
import { translate } from "../../../i18n/translate";
import { notBought } from "./purchases";
import { charge, type Outcome, walletOf } from "./wallet";

/** The rate at which the server trades. */
export const EXCHANGE_BUNDLE_DIAMONDS = 100;
export const COINS_PER_EXCHANGE_BUNDLE = 5000;

type Balances = Pick<ProfileRow, "coins" | "diamonds">;

interface Exchange {
  requestId: string;
  /** What the account's row showed before. */
  before: Balances | null;
}

/**
 * By account. An exchange whose answer was lost is asked for again under its id, also when the shop was closed
 * meanwhile: no repeat is charged.
 */
const unanswered = new Map<string, Exchange>();

/** The device keeps it for the next page too, as the first call may still be on its way. None takes this long. */
const LATEST_ARRIVAL_MS = 3_600_000;
const storageKey = (uid: string): string => `quillmoor.exchange.${uid}`;

/** What an earlier page of the account has left without an answer. */
function formerExchange(uid: string): Exchange | undefined {
  const { requestId, at, before } = Object(readJson(storageKey(uid)));
  if (!isServerId(requestId) || !(Math.abs(Date.now() - at) < LATEST_ARRIVAL_MS)) return undefined;
  const { coins, diamonds } = Object(before);
  const isKnown = Number.isFinite(coins) && Number.isFinite(diamonds);
  return { requestId, before: isKnown ? { coins, diamonds } : null };
}

/**
 * Whether the row shows that the exchange went through. Other things may have been earned or bought since, so one of
 * the two balances is enough.
 */
function isShown({ before }: Exchange, row: Balances | null): boolean {
  if (!before || !row) return false;
  return (
    row.diamonds <= before.diamonds - EXCHANGE_BUNDLE_DIAMONDS ||
    row.coins >= before.coins + COINS_PER_EXCHANGE_BUNDLE
  );
}

/** Trades one bundle of diamonds for coins. */
export async function exchangeDiamonds(uid: string): Promise<Outcome> {
  const row = walletOf(uid);
  const last = unanswered.get(uid) ?? formerExchange(uid);
  const before = row && { coins: row.coins, diamonds: row.diamonds };
  const exchange = last && !isShown(last, row) ? last : { requestId: newRequestId(), before };
  unanswered.set(uid, exchange);
  writeJson(storageKey(uid), { ...exchange, at: Date.now() });
  const reply = await charge(uid, "exchange_my_diamonds", {
    p_bundles: 1,
    p_request_id: exchange.requestId,
  });
  if (!(reply ? reply.ok : isShown(exchange, walletOf(uid)))) return notBought(reply);
  unanswered.delete(uid);
  removeText(storageKey(uid));
  const amounts = {
    spent: formatCount(EXCHANGE_BUNDLE_DIAMONDS),
    granted: formatCount(COINS_PER_EXCHANGE_BUNDLE),
  };
  return { ok: true, text: translate("shop.exchange.done", amounts) };
}
