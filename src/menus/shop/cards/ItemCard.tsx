/*
 * Draws one shop item as a single large button with picture, name, rarity and a foot line that
 * says what a press is about. The item's ownership and prices are reduced to one state, which
 * drives both the styling, through data-state, and the foot. The picture is made by the caller,
 * and a press hands the whole item back.
 */
import type { ReactNode } from "react";
import { characterById, characterPersonality } from "../../../data/catalogue/characters";
import { useI18n } from "../../../i18n/I18nProvider";
import type { Translator } from "../../../i18n/translate";
import { Icon } from "../../../shell/icons/Icon";
import { Amount } from "../money/Amount";
import { RarityChip, rarityTint } from "../RarityChip";
import type { ShopItem } from "../shopItem";
import styles from "./ItemCard.module.css";
import { Sticker } from "./Sticker";

/** Portraits of shirts and glasses: on a whole figure they are too small to choose by. */
export const CLOSE_UP = { size: 156, scale: 1.95 };

interface ItemCardProps {
  item: ShopItem;
  picture: ReactNode;
  equipped: boolean;
  /** Bought while this shop stood open. */
  fresh?: boolean;
  onPress(item: ShopItem): void;
}

/** What a character is like, or what a shirt or a pair of glasses is paid with. */
function noteOf({ category, id, owned }: ShopItem, t: Translator): string | undefined {
  // An owned shirt or pair of glasses has no note, since the way of paying no longer matters. Hats
  // never have one.
  if (category === "shirts" || category === "glasses") return owned ? undefined : t("diamonds.label");
  if (category !== "characters") return undefined;
  const character = characterById(id);
  return `${characterPersonality(character)} · ${character.blurb}`;
}

export function ItemCard({ item, picture, equipped, fresh, onPress }: ItemCardProps): ReactNode {
  const { t } = useI18n();
  const { category, name, rarity, currency, base, price, owned } = item;
  const note = noteOf(item, t);
  // The order matters: an equipped item is usually owned too, and ownership hides any price. A
  // negative base marks an item that cannot be bought. What remains is for sale, and its state is
  // the currency itself.
  const state = equipped ? "equipped" : owned ? "owned" : base < 0 ? "locked" : currency;
  // The sticker compares price with base: 150 instead of 200 gives 100 * 50 / 200, so 25 percent
  // off. A locked card's foot shows the note, or a general text where there is none.
  return (
    <button
      type="button"
      className={styles.card}
      style={rarityTint(rarity)}
      data-state={state}
      title={note}
      onClick={() => onPress(item)}
    >
      <span className={styles.picture} data-category={category}>
        {picture}
      </span>
      <span className={styles.name}>{name}</span>
      <RarityChip rarity={rarity} />
      {!owned && category === "characters" && (
        <Icon name="lock" title={t("wardrobe.lockedAria")} className={styles.lock} />
      )}
      {!owned && price < base && <Sticker pct={Math.round((100 * (base - price)) / base)} />}
      {fresh && (
        <span className={styles.fresh}>
          <Icon name="check" className={styles.check} />
          {t("shop.addedToCollection")}
        </span>
      )}
      <span className={styles.foot}>
        {state === "equipped" && <Icon name="check" className={styles.check} />}
        {state === "equipped" && t("wardrobe.equipped")}
        {state === "owned" && t("wardrobe.equip")}
        {state === "locked" && (note ?? t("wardrobe.lockedItem"))}
        {state === currency && <Amount currency={currency} value={price} base={base} />}
      </span>
    </button>
  );
}
