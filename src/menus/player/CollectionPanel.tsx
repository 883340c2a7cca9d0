/*
 * Shows what the player owns, category by category, and puts it on at a press. The save is the
 * source for everything here: the owned items, the counts and the worn looks are worked out from
 * it on each render, and just the open category and the last outcome are kept as state. A press
 * goes through putOn to `equip`, which gets setSave, and a failure comes back as the outcome line.
 * The top part offers lately worn characters and shares putOn with the cards.
 */
import { type ReactNode, useId, useState } from "react";
import { characterById } from "../../data/catalogue/characters";
import {
  CATALOGUE,
  type CatalogueItem,
  SHOP_CATEGORIES,
  type ShopCategory,
} from "../../data/catalogue/items";
import { saveLook } from "../../data/catalogue/look";
import { recentCharacters } from "../../data/player/recentCharacters";
import type { PlayerSave } from "../../data/types";
import { useI18n } from "../../i18n/I18nProvider";
import { stripLeadingEmoji } from "../../shell/icons/Icon";
import { Button } from "../../shell/kit/Button";
import { Bar } from "../../shell/kit/Card";
import { LtrText } from "../../shell/kit/LtrText";
import { CharacterPreview } from "../../shell/portraits/CharacterPreview";
import { CharacterSnapshot } from "../../shell/portraits/CharacterSnapshot";
import type { PanelProps } from "../hub/panelTypes";
import { CardGrid } from "../shop/cards/CardGrid";
import { CLOSE_UP, ItemCard } from "../shop/cards/ItemCard";
import { ColorPanel } from "../shop/colors/ColorPanel";
import { WearableColors } from "../shop/colors/WearableColors";
import { HatIcon } from "../shop/HatIcon";
import { OutcomeLine } from "../shop/money/OutcomeLine";
import { equip } from "../shop/money/purchases";
import type { Outcome } from "../shop/money/wallet";
import { rarityTint } from "../shop/RarityChip";
import { ShopTabs } from "../shop/ShopTabs";
import { shopItem } from "../shop/shopItem";
import { characterLook, equippedId, fittingLook, hatTint, isWearable, ownsItem } from "../shop/wardrobe";
import styles from "./CollectionPanel.module.css";

const WORN_LATELY = 6;

const ownedOf = (save: PlayerSave, category: ShopCategory): CatalogueItem[] =>
  CATALOGUE[category].filter((item) => ownsItem(save, category, item));

/**
 * Takes the list as a function, so the same sum serves the owned items and the whole catalogue.
 */
const countAll = (list: (category: ShopCategory) => readonly unknown[]): number =>
  SHOP_CATEGORIES.reduce((sum, category) => sum + list(category).length, 0);

/**
 * The result is also handed whole to `t`, so its keys are the names that the translated texts fill
 * in.
 */
const countOf = (save: PlayerSave) => ({
  owned: countAll((category) => ownedOf(save, category)),
  max: countAll((category) => CATALOGUE[category]),
});

function wornLately(save: PlayerSave): string[] {
  const owned = ownedOf(save, "characters").map(({ id }) => id);
  // A set keeps the order of insertion and drops repeats: with "a" worn and "b", "a", "c" as
  // recent, the result is a, b, c, the worn one first.
  const worn = new Set([save.equipped.character, ...recentCharacters()]);
  // Filtering comes before the cut, so characters that are not owned do not use up any of the six
  // places.
  return [...worn].filter((id) => owned.includes(id)).slice(0, WORN_LATELY);
}

/**
 * Hats get their icon in the tint the save gives them, wearables are shown on a figure in a
 * close-up, and what remains is drawn as a character. Colours never come here, because the panel
 * gives them a ColorPanel instead of cards.
 */
function pictureOf(save: PlayerSave, category: ShopCategory, id: string): ReactNode {
  if (category === "hats") return <HatIcon id={id} color={hatTint(save, id)} size={96} />;
  if (isWearable(category))
    return <CharacterSnapshot {...fittingLook(save, { [category]: id })} {...CLOSE_UP} />;
  return <CharacterSnapshot {...characterLook(id)} size={96} scale={1.2} center />;
}

/** Everything the player owns, to put on. */
export function CollectionPanel({
  save,
  setSave,
  uid,
  open,
}: Pick<PanelProps, "save" | "setSave" | "uid" | "open">): ReactNode {
  const { t } = useI18n();
  const viewId = useId();
  const [category, setCategory] = useState<ShopCategory>("characters");
  const [outcome, setOutcome] = useState<Outcome | null>(null);

  function show(next: ShopCategory): void {
    setCategory(next);
    // A failure belongs to the category where it happened, so it must not linger under the next
    // tab.
    setOutcome(null);
  }

  // Takes the category as an argument instead of reading the open one, because the top part puts
  // on characters whichever tab is showing.
  async function putOn(kind: ShopCategory, id: string): Promise<void> {
    setOutcome(null);
    const result = await equip({ uid, setSave }, kind, id);
    // Only a failure is reported; after a success the line stays empty.
    if (!result.ok) setOutcome(result);
  }

  const items = ownedOf(save, category);
  // Counts the open category alone: with 40 items in the catalogue and 28 owned, 12 are missing,
  // and the button below opens the shop at that same category.
  const missing = CATALOGUE[category].length - items.length;
  // The numbers on the tabs cover every category, not just the open one, so ownedOf runs once for
  // each of them.
  const tabs = SHOP_CATEGORIES.map((id) => ({
    id,
    label: (
      <>
        {t(`wardrobe.${id}`)}{" "}
        <small className={styles.count}>
          <LtrText>{`${ownedOf(save, id).length}/${CATALOGUE[id].length}`}</LtrText>
        </small>
      </>
    ),
  }));

  // The key on the tab panel makes React build it anew for each category, so no state or scroll
  // position inside carries over from one tab to the next. Its id ties it to the tabs for screen
  // readers.
  return (
    <div className={styles.collection}>
      <Overview save={save} open={open} onPick={(id) => putOn("characters", id)} />
      <ShopTabs
        value={category}
        options={tabs}
        onPick={show}
        label={stripLeadingEmoji(t("menu.collection"))}
        panelId={viewId}
      />
      <OutcomeLine outcome={outcome} />
      <div key={category} id={viewId} role="tabpanel" className={styles.view}>
        {isWearable(category) && (
          <WearableColors
            category={category}
            id={equippedId(save, category)}
            save={save}
            setSave={setSave}
            onOutcome={setOutcome}
          />
        )}
        {category === "colors" ? (
          <ColorPanel save={save} setSave={setSave} uid={uid} ownedOnly />
        ) : (
          <CardGrid items={items}>
            {(item) => (
              <ItemCard
                key={item.id}
                item={shopItem(save, category, item)}
                picture={pictureOf(save, category, item.id)}
                equipped={item.id === equippedId(save, category)}
                onPress={({ id }) => putOn(category, id)}
              />
            )}
          </CardGrid>
        )}
      </div>
      {missing > 0 ? (
        <Button kind="gold" size="small" icon="bag" onClick={() => open("shop", { initialTab: category })}>
          {t("collection.more", { n: missing })}
        </Button>
      ) : (
        <p className={styles.complete}>{t("collection.complete", countOf(save))}</p>
      )}
    </div>
  );
}

interface OverviewProps extends Pick<PanelProps, "save" | "open"> {
  /** Puts a character on. */
  onPick(id: string): void;
}

/** What is worn, how much is owned of all there is, and the characters worn last. */
function Overview({ save, open, onPick }: OverviewProps): ReactNode {
  const { t } = useI18n();
  const character = characterById(save.equipped.character);
  // With 45 of 120 owned the text shows 38%, rounded from 37.5, while the bar gets the exact
  // 0.375.
  const count = countOf(save);
  // The row is drawn from two characters up, since a single one would leave nothing to switch to.
  const lately = wornLately(save);
  return (
    <div className={styles.top}>
      <div className={styles.worn} style={rarityTint(character.rarity)}>
        <CharacterPreview {...saveLook(save)} size={92} scale={1.1} />
        <h3>{character.name}</h3>
        <p>{t("collection.wearing")}</p>
      </div>
      <div className={styles.progress}>
        <p>
          <b>
            <LtrText>{Math.round((100 * count.owned) / count.max)}%</LtrText>
          </b>
          {t("collection.have", count)}
        </p>
        <Bar value={count.owned / count.max} />
        <Button kind="pink" size="small" icon="palette" onClick={() => open("look")}>
          {stripLeadingEmoji(t("presets.title"))}
        </Button>
      </div>
      {lately.length > 1 && (
        <section className={styles.lately}>
          <h3>{t("collection.recent")}</h3>
          {lately.map((id) => (
            <button
              key={id}
              type="button"
              aria-label={characterById(id).name}
              aria-pressed={id === character.id}
              onClick={() => onPick(id)}
            >
              <CharacterSnapshot {...characterLook(id)} size={64} scale={0.8} />
            </button>
          ))}
        </section>
      )}
    </div>
  );
}
