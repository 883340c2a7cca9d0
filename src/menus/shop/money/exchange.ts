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

interface Exchange {
  requestId: string;
  /** The account's row as it stood before. */
  before: ProfileRow | null;
}

/**
 * By account. An exchange whose answer was lost is asked for again under its id, also when the shop was closed
 * meanwhile: no repeat is charged.
 */
const unanswered = new Map<string, Exchange>();

/** The device keeps the id for the next page too, as the first call may still be on its way. None takes this long. */
const LATEST_ARRIVAL_MS = 3_600_000;
const storageKey = (uid: string): string => `quillmoor.exchange.${uid}`;

function unansweredId(uid: string): string | null {
  const { id, at } = Object(readJson(storageKey(uid)));
  return isServerId(id) && Math.abs(Date.now() - at) < LATEST_ARRIVAL_MS ? id : null;
}

/**
 * Whether the row shows that the exchange went through. Other things may have been earned or bought since, so one of
 * the two balances is enough.
 */
function isShown({ before }: Exchange, row: ProfileRow | null): boolean {
  if (!before || !row) return false;
  return (
    row.diamonds <= before.diamonds - EXCHANGE_BUNDLE_DIAMONDS ||
    row.coins >= before.coins + COINS_PER_EXCHANGE_BUNDLE
  );
}

/** Trades one bundle of diamonds for coins. */
export async function exchangeDiamonds(uid: string): Promise<Outcome> {
  const before = walletOf(uid);
  const last = unanswered.get(uid);
  const requestId = (!last && unansweredId(uid)) || newRequestId();
  const exchange = last && !isShown(last, before) ? last : { requestId, before };
  unanswered.set(uid, exchange);
  writeJson(storageKey(uid), { id: exchange.requestId, at: Date.now() });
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
