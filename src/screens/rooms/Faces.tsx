/** Small still portraits, without what the characters wear. */
import type { ReactNode } from "react";
import { rowLook, saveLook } from "../../data/catalogue/look";
import type { PlayerSave } from "../../data/types";
import { CharacterPreview } from "../../shell/portraits/CharacterPreview";

/** The side of a portrait's box at scale 1. */
const FULL_SIZE = 92;

interface ColorFaceProps {
  base: string;
  light: string;
  species?: string;
  size: number;
}

/**
 * The drawing shrinks with its box: a size of 46 gives a scale of 0.5.
 */
export function ColorFace({ base, light, species, size }: ColorFaceProps): ReactNode {
  return <CharacterPreview {...{ base, light, species, size }} scale={size / FULL_SIZE} animate={false} />;
}

/**
 * The size stands after the spread, so it wins over anything of that name in the look.
 */
export function SaveFace({ save, size }: { save: PlayerSave; size: number }): ReactNode {
  return <ColorFace {...saveLook(save)} size={size} />;
}

interface SeatFaceProps {
  characterId: string;
  colorId: string;
  size: number;
}

/**
 * The look is read from a row with column names, so the two ids are renamed for it.
 */
export function SeatFace({ characterId, colorId, size }: SeatFaceProps): ReactNode {
  return <ColorFace {...rowLook({ character_id: characterId, color_id: colorId })} size={size} />;
}
