/*
 * Shows heads in close-up, to compare moods, a blink, small sizes, extreme colours and three
 * directions of view. The page definitions pick species and variations, and `headCell` turns each
 * combination into a cell cropped around the head of that species.
 */
import { type SheetCell, sheet } from "../../../core/sheet";
import { SPECIES } from "../../../data/catalogue/species";
import { drawCharacter } from "../drawCharacter";
import { speciesRig } from "../speciesRig";
import { type DrawableEntity, FACE_MOODS } from "../types";
import { boxCell, facing, GRASS, sheetEntity } from "./sheetKit";

/** A time at which the entity 0 has its eyes closed. */
const BLINK = 3.18;

function headCell(
  label: string,
  species: string,
  scale: number,
  worn: Partial<DrawableEntity>,
  time = 1,
): SheetCell {
  const { headCY, headX } = speciesRig(species);
  // The crop follows the rig, so heads at different heights land in the same place: 30 units to
  // either side of the centre, 36 above and 26 below. At scale 2 that is a cell of 120 by 124.
  const cell = boxCell(label, { x: headX - 30, y: headCY - 36, w: 60, h: 62 }, scale, (ctx) => {
    drawCharacter(ctx, sheetEntity(species, worn), { x: 0, y: 0 }, time, false);
  });
  // `boxCell` does not set `bleed`, so it is added to a copy of the cell.
  return { ...cell, bleed: true };
}

function moodCells(species: string, scale: number): SheetCell[] {
  return [
    ...FACE_MOODS.map((mood) => headCell(`${species} ${mood}`, species, scale, { mood })),
    headCell(`${species} blink`, species, scale, {}, BLINK),
  ];
}

const DARK = { base: "#20222c", light: "#3b3f52" };
const PALE = { base: "#fff4d6", light: "#ffffff" };

export default sheet({
  title: "Heads and moods",
  pages: () => [
    {
      name: "moods",
      background: GRASS,
      cells: () =>
        "kid surfer fox panda shark frog crab owl bot greenalien glowalien threeeye donut"
          .split(" ")
          .flatMap((species) => moodCells(species, 2)),
    },
    {
      name: "small",
      background: GRASS,
      cells: () => "kid cat penguin bot slime car".split(" ").flatMap((species) => moodCells(species, 1)),
    },
    {
      name: "contrast",
      background: GRASS,
      // The colours in `worn` replace those of the catalogue, because `sheetEntity` spreads it
      // last. A species gets its five dark heads first, then the five pale ones: 70 cells for
      // seven species.
      cells: () =>
        "cat panda frog toucan bot purplepop slime"
          .split(" ")
          .flatMap((species) =>
            [DARK, PALE].flatMap((colors) =>
              ["HAPPY", "ANGRY", "WORRIED", "CELEBRATE", "DEFEATED"].map((mood) =>
                headCell(`${species} ${mood}`, species, 2, { ...colors, mood }),
              ),
            ),
          ),
    },
    ...[0, 90, 180].map((yaw) => ({
      name: `yaw-${yaw}`,
      background: GRASS,
      cells: () => [...SPECIES.keys()].map((species) => headCell(species, species, 2.5, facing(yaw))),
    })),
  ],
});
