/** What a save owns and wears, by the shop's categories. */
import { colorPair } from "../../core/color";
import { characterById, equipCharacter } from "../../data/catalogue/characters";
import { GLASSES } from "../../data/catalogue/glasses";
import type { CatalogueItem, ShopCategory } from "../../data/catalogue/items";
import { saveLook } from "../../data/catalogue/look";
import { equipShirt, SHIRTS } from "../../data/catalogue/shirts";
import { wearableCode } from "../../data/catalogue/wearables";
import type { CharacterLook, PlayerSave } from "../../data/types";

export type WearableCategory = Extract<ShopCategory, "hats" | "shirts" | "glasses">;

/** Ids to show in place of what the player wears. */
export type TryOn = Partial<Record<WearableCategory, string>>;

const SLOTS = {
  characters: "character",
  colors: "color",
  hats: "hat",
  shirts: "shirt",
  glasses: "glasses",
} as const;

export function isWearable(category: string | null): category is WearableCategory {
  return category === "hats" || category === "shirts" || category === "glasses";
}

export function ownsItem(save: PlayerSave, category: ShopCategory, { id, price }: CatalogueItem): boolean {
  return price === 0 || save.owned[category].includes(id);
}

export function addItem(save: PlayerSave, category: ShopCategory, id: string): PlayerSave {
  const owned = save.owned[category];
  return owned.includes(id) ? save : { ...save, owned: { ...save.owned, [category]: [...owned, id] } };
}

export function equippedId(save: PlayerSave, category: ShopCategory): string {
  return save.equipped[SLOTS[category]];
}

/** Puts the item on and leaves every colour as it is. */
export function swapItem(save: PlayerSave, category: ShopCategory, id: string): PlayerSave {
  return { ...save, equipped: { ...save.equipped, [SLOTS[category]]: id } };
}

/** Puts the item on; a character and a shirt bring their own colours. */
export function equipItem(save: PlayerSave, category: ShopCategory, id: string): PlayerSave {
  if (category === "characters") return equipCharacter(save, id);
  return category === "shirts" ? equipShirt(save, id) : swapItem(save, category, id);
}

/** The catalogue's colours of a shirt or a pair of glasses. */
export function defaultWearableColors(category: "shirts" | "glasses", id: string) {
  const catalogue = category === "shirts" ? SHIRTS : GLASSES;
  const { color, accent } = catalogue.find((item) => item.id === id) ?? catalogue[0];
  return { color, accent };
}

/** Only the hat that is worn has the player's colour. */
export function hatTint(save: PlayerSave, id: string): string | null {
  return id === save.equipped.hat ? save.hatColor : null;
}

/** A character as it comes: in its own colour, wearing nothing. */
export function characterLook(id: string): CharacterLook {
  const { species, accent } = characterById(id);
  return { species, ...colorPair(accent), hat: "", shirt: "", glasses: "" };
}

/** The player in other things. Those come in their own colours; what is worn already keeps the player's. */
export function tryOnLook(save: PlayerSave, { hats, shirts, glasses }: TryOn): CharacterLook {
  const look = saveLook(save);
  if (hats && hats !== save.equipped.hat) look.hat = hats;
  if (shirts && shirts !== save.equipped.shirt) look.shirt = wearableCode(shirts, null);
  if (glasses && glasses !== save.equipped.glasses) look.glasses = wearableCode(glasses, null);
  return look;
}

/** The same, with glasses as they would be once put on: every pair takes the player's colour. */
export function fittingLook(save: PlayerSave, { glasses, ...rest }: TryOn): CharacterLook {
  return tryOnLook(glasses ? swapItem(save, "glasses", glasses) : save, rest);
}
