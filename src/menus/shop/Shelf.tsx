/*
 * Lists what one shop category has to offer and builds the picture for each card. Two saves work
 * together here: the one from when the shop opened decides what is listed, and the current one
 * decides how each item is priced and marked. The finished items go through CardGrid to ItemCard,
 * and presses go back up through onPress, as trying on and buying are handled by the caller. The
 * only state held here is the chosen character family.
 */
import { type ReactNode, useState } from "react";
import { characterById, characterFamily } from "../../data/catalogue/characters";
import { CATALOGUE, type ShopCategory } from "../../data/catalogue/items";
import { CHARACTER_FAMILIES, type CharacterFamily, FAMILY_EMOJI } from "../../data/catalogue/species";
import type { PlayerSave } from "../../data/types";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../../shell/kit/Button";
import { CharacterSnapshot } from "../../shell/portraits/CharacterSnapshot";
import { LiveSnapshotAnimator } from "../../shell/portraits/LiveSnapshotAnimator";
import type { PanelProps } from "../hub/panelTypes";
import { PanelNotice } from "../PanelNotice";
import { CardGrid } from "./cards/CardGrid";
import { CLOSE_UP, ItemCard } from "./cards/ItemCard";
import { WearableColors } from "./colors/WearableColors";
import { FilterChips } from "./FilterChips";
import { HatIcon } from "./HatIcon";
import { OutcomeLine } from "./money/OutcomeLine";
import type { Outcome } from "./money/wallet";
import type { ShopSalesView } from "./sales/salesStore";
import { type ShopItem, shopItem } from "./shopItem";
import { characterLook, equippedId, hatTint, isWearable, ownsItem, type TryOn, tryOnLook } from "./wardrobe";

/**
 * "ALL" comes first, so it is the first chip. The const assertion keeps the literal ids, from
 * which FilterChips derives the type of its value.
 */
const FAMILIES = ["ALL", ...CHARACTER_FAMILIES] as const;
/** The card that takes a hat, a shirt or glasses off. */
const NOTHING = "none";

interface ShelfProps extends Pick<PanelProps, "save" | "setSave"> {
  /**
   * Colours are excluded because they have no cards here; ShopPanel shows ColorPanel for them.
   */
  category: Exclude<ShopCategory, "colors">;
  /** What was owned when the shop opened is not on offer; what is bought now stays in sight. */
  saveAtOpen: PlayerSave;
  sales: ShopSalesView;
  tryOn: TryOn;
  outcome: Outcome | null;
  onOutcome(outcome: Outcome): void;
  onPress(item: ShopItem): void;
  onCollection(): void;
}

/** The cards of one category. */
export function Shelf(props: ShelfProps): ReactNode {
  const { category, save, saveAtOpen, setSave, sales, tryOn, outcome, onOutcome, onPress, onCollection } =
    props;
  const { t } = useI18n();
  // Read for characters only; in the other categories the filter below lets everything through.
  const [family, setFamily] = useState<CharacterFamily | "ALL">("ALL");
  const characters = category === "characters";

  // A hat bought just now is unowned in saveAtOpen, so it stays listed, while shopItem reads the
  // current save and marks it as owned. The family test checks the category first, because
  // characterById makes sense for character ids only.
  const listed = CATALOGUE[category]
    .filter((item) => item.id === NOTHING || !ownsItem(saveAtOpen, category, item))
    .filter(({ id }) => !characters || family === "ALL" || characterFamily(characterById(id)) === family)
    .map((item) => shopItem(save, category, item, sales));

  // Characters are shown in their own look and hats alone in their tint. Shirts and glasses are
  // drawn on the player together with the hat being tried on, so a card shows how the two go
  // together; other items being tried on are left out.
  function picture(id: string): ReactNode {
    if (characters) return <CharacterSnapshot {...characterLook(id)} size={104} scale={1.3} center live />;
    if (category === "hats") return <HatIcon id={id} color={hatTint(save, id)} size={96} />;
    const look = tryOnLook(save, { hats: tryOn.hats, [category]: id });
    return <CharacterSnapshot {...look} {...CLOSE_UP} live />;
  }

  // The notice about owning everything looks past the "none" card, which stays in the list for
  // taking an item off. It also appears when the list is empty, for instance when each character
  // of the chosen family was owned at opening. Hats do without the snapshot animator, since
  // HatIcon draws on its own canvas.
  return (
    <>
      {category !== "hats" && <LiveSnapshotAnimator />}
      {characters && (
        <FilterChips
          swipe
          value={family}
          options={FAMILIES}
          label={(id) => (id === "ALL" ? t("wardrobe.all") : `${FAMILY_EMOJI[id]} ${t(`family.${id}`)}`)}
          onPick={setFamily}
        />
      )}
      {isWearable(category) && (
        <WearableColors
          key={category}
          category={category}
          id={tryOn[category] ?? equippedId(save, category)}
          save={save}
          setSave={setSave}
          onOutcome={onOutcome}
        />
      )}
      <OutcomeLine outcome={outcome} />
      {listed.every(({ id }) => id === NOTHING) && (
        <PanelNotice
          icon="trophy"
          title={t("shop.allOwned")}
          below={
            <Button kind="purple" icon="shirt" onClick={onCollection}>
              {t("shop.myCollection")}
            </Button>
          }
        />
      )}
      <CardGrid key={`${category} ${family}`} items={listed}>
        {(item) => (
          <ItemCard
            key={item.id}
            item={item}
            picture={picture(item.id)}
            equipped={item.id === equippedId(save, category)}
            fresh={item.owned && item.id !== NOTHING}
            onPress={onPress}
          />
        )}
      </CardGrid>
    </>
  );
}
