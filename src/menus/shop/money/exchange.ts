import { newRequestId } from "../../../core/ids";
import { formatCount } from "../../../core/numbers";
import { translate } from "../../../i18n/translate";
import { notBought } from "./purchases";
import { charge, type Outcome, walletOf } from "./wallet";

export const EXCHANGE_BUNDLE_DIAMONDS = 100;
export const COINS_PER_EXCHANGE_BUNDLE = 5000;

/** By account. An exchange keeps its id until it has succeeded, also when the shop closes: no repeat is charged. */
const requestIds = new Map<string, string>();

/** Trades one bundle of diamonds for coins. */
export async function exchangeDiamonds(uid: string): Promise<Outcome> {
  const requestId = requestIds.get(uid) ?? newRequestId();
  requestIds.set(uid, requestId);
  const before = walletOf(uid);
  const reply = await charge(uid, "exchange_my_diamonds", { p_bundles: 1, p_request_id: requestId });
  const after = walletOf(uid);
  const arrived =
    before &&
    after?.diamonds === before.diamonds - EXCHANGE_BUNDLE_DIAMONDS &&
    after.coins === before.coins + COINS_PER_EXCHANGE_BUNDLE;
  if (!(reply ? reply.ok : arrived)) return notBought(reply);
  requestIds.delete(uid);
  const amounts = {
    spent: formatCount(EXCHANGE_BUNDLE_DIAMONDS),
    granted: formatCount(COINS_PER_EXCHANGE_BUNDLE),
  };
  return { ok: true, text: translate("shop.exchange.done", amounts) };
}
