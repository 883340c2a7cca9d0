import type { ReactNode } from "react";
import { saveLook } from "../../../data/catalogue/look";
import type { PlayerSave } from "../../../data/types";
import { CharacterPreview } from "../../../shell/portraits/CharacterPreview";

/** The side of the picture in the units of the figure. */
const PICTURE_UNITS = 84;

interface HeroFigureProps {
  save: PlayerSave;
  size: number;
  animate: boolean;
}

/** The player's character, with its feet on the lower edge of its box. */
export function HeroFigure({ save, size, animate }: HeroFigureProps): ReactNode {
  return (
    <CharacterPreview
      {...saveLook(save)}
      size={size}
      scale={size / PICTURE_UNITS}
      animate={animate}
      fps={0}
      grounded
    />
  );
}
