/** Buying and putting on. None of these functions fails: each returns how it went. */
import { formatCount } from "../../../core/numbers";
import type { Currency, ShopCategory } from "../../../data/catalogue/items";
import { spendGuestCoins } from "../../../data/player/credits";
import { deviceOwner, loadSave } from "../../../data/player/save";
import type { PlayerSave } from "../../../data/types";
import { type TextKey, type TextValues, translate } from "../../../i18n/translate";
import type { PanelProps, SetSave } from "../../hub/panelTypes";
import { failureText } from "../../player/failureText";
import type { SaleTotal } from "../sales/deals";
import { refreshShopSales, type ShopSet, setItems } from "../sales/salesStore";
import type { ShopItem } from "../shopItem";
import { addItem, equipItem, isWearable, swapItem } from "../wardrobe";
import { charge, type Outcome, type ShopReply, walletOf } from "./wallet";

export type Shopper = Pick<PanelProps, "uid" | "setSave">;

const QUIETLY: Outcome = { ok: true, text: "" };
const done = (key: TextKey, values?: TextValues): Outcome => ({ ok: true, text: translate(key, values) });
const stopped = (key: TextKey, values?: TextValues): Outcome => ({ ok: false, text: translate(key, values) });

const lookNotSaved = (error: unknown): Outcome => ({
  ok: false,
  text: failureText(error, translate("common.error")),
});

/** How the server refuses to charge more than the shop showed. */
const PRICE_CHANGED = "The price has changed.";

/** The server's reason, or that it gave no answer. */
export function notBought(reply: ShopReply | null): Outcome {
  if (reply?.reason === PRICE_CHANGED) return stopped("shop.priceChanged");
  return { ok: false, text: reply?.reason || translate("shop.purchaseFailed") };
}

/** Why the item cannot be bought now; null when it can. Diamonds that are not read yet stand in nobody's way. */
export function obstacleTo(item: ShopItem, save: PlayerSave, uid: string | null): Outcome | null {
  const { category, currency, price } = item;
  if (price < 0) return { ok: false, text: "" };
  // The coins of an account are charged on the server.
  if (!uid && deviceOwner() !== null) return stopped("shop.signInCosmetics");
  if (currency === "coins") {
    return price > save.coins ? stopped("shop.notEnoughCoins", { n: formatCount(price - save.coins) }) : null;
  }
  if (!uid) return stopped(category === "characters" ? "shop.signInHeroes" : "shop.signInCosmetics");
  const missing = price - (walletOf(uid)?.diamonds ?? price);
  return missing > 0 ? stopped("shop.notEnough", { n: formatCount(missing) }) : null;
}

/**
 * Changes the look on the device at once. The answer tells whether it reached the account: if not, the account's next
 * row brings the old look back.
 */
export function changeLook(setSave: SetSave, change: Parameters<SetSave>[0]): Promise<Outcome> {
  return setSave(change).then(() => QUIETLY, lookNotSaved);
}

export function equip({ setSave }: Shopper, category: ShopCategory, id: string): Promise<Outcome> {
  return changeLook(setSave, (save) => equipItem(save, category, id));
}

/** Hats, shirts, glasses and superheroes are put on as they are bought. */
function receive(save: PlayerSave, { category, id, currency }: ShopItem): PlayerSave {
  const owning = addItem(save, category, id);
  if (isWearable(category)) return swapItem(owning, category, id);
  return currency === "diamonds" ? equipItem(owning, category, id) : owning;
}

async function buyOnDevice({ setSave }: Shopper, item: ShopItem): Promise<Outcome> {
  const { category, id, price } = item;
  let outcome = QUIETLY;
  let paid = false;
  await setSave((save) => {
    if (save.owned[category].includes(id)) return save;
    outcome = obstacleTo(item, save, null) ?? QUIETLY;
    paid = outcome.ok;
    return paid ? receive({ ...save, coins: save.coins - price }, item) : save;
  });
  // A device that refused the save forgets the purchase with this visit.
  if (paid && loadSave().owned[category].includes(id)) spendGuestCoins(price);
  return outcome;
}

/** Signed in, the server charges and gives in one step, and the device takes the item only after that. */
export async function buyItem(shopper: Shopper, item: ShopItem): Promise<Outcome> {
  const { uid, setSave } = shopper;
  if (!uid) return buyOnDevice(shopper, item);
  const { category, id, currency, price } = item;
  const reply = await charge(uid, "buy_shop_item", { p_category: category, p_item_id: id, p_price: price });
  if (!(reply ? reply.ok : walletOf(uid)?.[`owned_${category}`].includes(id))) {
    void refreshShopSales();
    return notBought(reply);
  }
  try {
    await setSave((save) => receive({ ...save, coins: reply?.coins ?? save.coins }, item));
  } catch (error) {
    // A colour or a character counts as bought, whether or not the account wears it yet.
    if (isWearable(category)) return lookNotSaved(error);
  }
  if (currency === "coins" && category !== "hats") return QUIETLY;
  if (reply?.already_owned) return done("shop.alreadyOwned");
  if (currency === "coins") return done("shop.hatPurchased");
  return done("shop.purchased", { n: formatCount(reply?.new_balance ?? walletOf(uid)?.diamonds ?? 0) });
}

/** Buys the missing pieces of a set for no more than `totals`, and puts all of it on. */
export async function buyShopSet(
  { uid, setSave }: Shopper,
  set: ShopSet,
  totals: SaleTotal[],
): Promise<Outcome> {
  if (!uid) return stopped("sales.signIn");
  const pieces = setItems(set);
  const due = (currency: Currency): number => totals.find((total) => total.currency === currency)?.price ?? 0;
  const reply = await charge(uid, "buy_shop_set", {
    p_set_id: set.id,
    p_coins: due("coins"),
    p_diamonds: due("diamonds"),
  });
  void refreshShopSales();
  const arrived = pieces.every(({ category, id }) => walletOf(uid)?.[`owned_${category}`].includes(id));
  if (!(reply ? reply.ok : arrived)) return notBought(reply);
  void setSave((save) =>
    pieces.reduce((dressed, { category, id }) => equipItem(addItem(dressed, category, id), category, id), {
      ...save,
      coins: reply?.coins ?? save.coins,
    }),
  );
  return done("sales.bought");
}
