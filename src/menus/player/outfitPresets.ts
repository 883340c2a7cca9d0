/*
 * Keeps whole looks on the server and translates between them and the player's save. Saving
 * flattens the worn items and colours into call parameters, and wearPreset puts a stored preset
 * back into a save. The save holds a custom colour in two fields, while a preset has a single
 * colour code, so colorCode joins them on the way out and customHexOf splits them on the way back.
 */
import { CUSTOM_COLOR_ID, colorCode, customHexOf } from "../../core/color";
import { soon } from "../../core/patience";
import { callRpc, callUntilAnswered, IMPATIENT_TRIES, withFields } from "../../core/rpc";
import { legacyCharacterId } from "../../data/player/save";
import type { PlayerSave } from "../../data/types";

/**
 * Picked from PlayerSave, so these colours have the same types in a preset as in the save.
 */
type WearColors = Pick<
  PlayerSave,
  "hatColor" | "shirtColor" | "shirtAccentColor" | "shirtPrintBg" | "glassesColor"
>;

/** A whole look, kept on the account. */
export interface OutfitPreset extends WearColors {
  slot: number;
  character: string;
  /** Colour code: a colour id, or "custom:#rrggbb". */
  color: string;
  hat: string;
  shirt: string;
  glasses: string;
}

/**
 * The panel draws one card for each number and sends that number as p_slot.
 */
export const PRESET_SLOTS = [1, 2, 3];

/** The answer is the preset in the slot. */
async function askForPreset(procedure: string, params: Record<string, unknown>): Promise<OutfitPreset> {
  // A function, so that each repeated try makes a new call with its own soon().
  const ask = () => callRpc<OutfitPreset | null>(procedure, params, soon());
  return withFields(await callUntilAnswered(ask, IMPATIENT_TRIES), "slot", "color");
}

/**
 * A null answer counts as no presets. Unlike saving and loading, this call is not wrapped in
 * callUntilAnswered.
 */
export async function getMyOutfitPresets(): Promise<OutfitPreset[]> {
  return (await callRpc<OutfitPreset[] | null>("get_my_outfit_presets")) ?? [];
}

/** Keeps the look that the save wears in a slot, and returns it as stored. */
export function saveMyOutfitPreset(slot: number, save: PlayerSave): Promise<OutfitPreset> {
  const { equipped } = save;
  return askForPreset("save_my_outfit_preset", {
    p_slot: slot,
    p_character: equipped.character,
    p_color: colorCode(equipped.color, save.customColor),
    p_hat: equipped.hat,
    p_shirt: equipped.shirt,
    p_glasses: equipped.glasses,
    p_hat_color: save.hatColor,
    p_shirt_color: save.shirtColor,
    p_shirt_accent_color: save.shirtAccentColor,
    p_glasses_color: save.glassesColor,
    p_shirt_print_bg: save.shirtPrintBg,
  });
}

export const loadMyOutfitPreset = (slot: number): Promise<OutfitPreset> =>
  askForPreset("load_my_outfit_preset", { p_slot: slot });

/** The save, dressed in the preset. */
export function wearPreset(save: PlayerSave, preset: OutfitPreset): PlayerSave {
  // shirtPrintBg is left out here because it alone gets a fallback to null below.
  const { hat, shirt, glasses, hatColor, shirtColor, shirtAccentColor, glassesColor } = preset;
  // For "custom:#ff8800" the equipped colour becomes CUSTOM_COLOR_ID and the hex goes to
  // customColor. For a plain colour id the id is worn as it is, and the save keeps its former
  // customColor for later.
  const custom = customHexOf(preset.color);
  // Builds a new object and leaves the given save unchanged. Whatever the preset doesn't name,
  // such as level and xp, is carried over.
  return {
    ...save,
    equipped: {
      ...save.equipped,
      character: legacyCharacterId(preset.character),
      color: custom ? CUSTOM_COLOR_ID : preset.color,
      hat,
      shirt,
      glasses,
    },
    customColor: custom ?? save.customColor,
    hatColor,
    shirtColor,
    shirtAccentColor,
    shirtPrintBg: preset.shirtPrintBg ?? null,
    glassesColor,
  };
}
