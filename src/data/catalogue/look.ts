import { DEFAULT_CUSTOM_COLOR, lighten, resolveColorCode } from "../../core/color";
import { MAX_NAME_LENGTH } from "../names/names";
import type { CharacterLook, LookColumns, PlayerSave } from "../types";
import { type CharacterDef, characterById } from "./characters";
import { resolveColor } from "./colorCatalogue";
import { hatCode } from "./hats";
import { equippedShirtCode } from "./shirts";
import { hexOr, wearableCode } from "./wearables";

/** A look with the name shown above it. */
export interface NamedLook extends CharacterLook {
  name: string;
}

/** Longer than any look code with all its colours. */
const CODE_LENGTH = 64;

function textOf(value: unknown, length: number): string {
  return typeof value === "string" ? value.slice(0, length) : "";
}

/**
 * Makes a look that came from a peer, a stored record or the server safe to draw and to keep. Ids that the
 * catalogues don't know may stay: they draw the ordinary character, or nothing.
 */
export function cleanLook(look: unknown): NamedLook {
  const given = (typeof look === "object" && look !== null ? look : {}) as Record<string, unknown>;
  const code = (key: keyof CharacterLook): string => textOf(given[key], CODE_LENGTH);
  const base = hexOr(code("base"), DEFAULT_CUSTOM_COLOR);
  const [hat, tint] = code("hat").split(":");
  return {
    name: textOf(given.name, MAX_NAME_LENGTH),
    species: code("species"),
    base,
    light: hexOr(code("light"), lighten(base)),
    hat: hatCode(hat, hexOr(tint, "")),
    shirt: code("shirt"),
    glasses: code("glasses"),
  };
}

/** The catalogue records of the colour and the character that a save wears. */
export function currentLook({ equipped, customColor }: PlayerSave): {
  color: ReturnType<typeof resolveColor>;
  character: CharacterDef;
} {
  return { color: resolveColor(equipped.color, customColor), character: characterById(equipped.character) };
}

/** How the player of a save looks. */
export function saveLook(save: PlayerSave): CharacterLook {
  const { equipped, hatColor, glassesColor } = save;
  const { color, character } = currentLook(save);
  return cleanLook({
    base: color.base,
    light: color.light,
    species: character.species,
    hat: hatCode(equipped.hat, hatColor),
    shirt: equippedShirtCode(save),
    glasses: wearableCode(equipped.glasses, glassesColor),
  });
}

/** How the player of a profile, a leaderboard or a list of winners looks. */
export function rowLook(row: Partial<LookColumns>): CharacterLook {
  const color = row.color_id ?? "";
  const { base, light } = resolveColorCode(color) ?? resolveColor(color);
  return cleanLook({
    base,
    light,
    species: characterById(row.character_id ?? "").species,
    hat: hatCode(row.equipped_hat ?? "", row.hat_color),
    shirt: wearableCode(
      row.equipped_shirt ?? "",
      row.shirt_color,
      row.shirt_accent_color,
      row.shirt_print_bg,
    ),
    glasses: wearableCode(row.equipped_glasses ?? "", row.glasses_color),
  });
}
