/*
 * Lays out a gallery of the species in the catalogue, one row for each and at most six rows to a
 * page. A row paints seven standing views at the angles in YAWS, then two walking poses and one
 * dressed pose, moving right after each. The rows of a page are built only when its cells function
 * is called, and each is given its place in the whole catalogue, which decides its clothes.
 */
import { type SheetCell, type SheetPage, sheet } from "../../../core/sheet";
import { GLASSES } from "../../../data/catalogue/glasses";
import { HATS } from "../../../data/catalogue/hats";
import { SHIRTS } from "../../../data/catalogue/shirts";
import { SPECIES } from "../../../data/catalogue/species";
import { drawCharacter } from "../drawCharacter";
import { drawWalking, facing, GRASS, groundLine, sheetEntity } from "./sheetKit";

/** Units from one figure to the next, and above the ground line. */
const STEP = 73;
const ROOM = 98;
const ROWS = 6;

const YAWS = [0, 40, 65, 90, 110, 180, -90];

/** Something to wear for each species, other than its neighbours'. */
function clothes(index: number): { hat: string; shirt: string; glasses: string } {
  // The first entry of each list is skipped: with 11 hats, index 3 gives 1 + 21 % 10 = 2. A list
  // needs at least two entries, because a remainder by zero is NaN and the lookup fails.
  return {
    hat: HATS[1 + ((index * 7) % (HATS.length - 1))].id,
    shirt: SHIRTS[1 + ((index * 5) % (SHIRTS.length - 1))].id,
    glasses: GLASSES[1 + ((index * 3) % (GLASSES.length - 1))].id,
  };
}

/** One species from all sides, walking and dressed. */
function speciesRow(species: string, index: number): SheetCell {
  const figures: ((ctx: CanvasRenderingContext2D) => void)[] = [
    ...YAWS.map((yaw) => (ctx: CanvasRenderingContext2D) => {
      drawCharacter(ctx, sheetEntity(species, facing(yaw)), { x: 0, y: 0 }, 1);
    }),
    (ctx) => drawWalking(ctx, sheetEntity(species), 1, 0, 34),
    (ctx) => drawWalking(ctx, sheetEntity(species), 0, 1, 46),
    (ctx) => {
      drawCharacter(ctx, sheetEntity(species, clothes(index)), { x: 0, y: 0 }, 1);
    },
  ];
  return {
    label: species,
    w: STEP * figures.length + 6,
    h: ROOM + 22,
    draw(ctx, w) {
      groundLine(ctx, w, ROOM);
      ctx.translate(STEP / 2, ROOM - 5);
      for (const paint of figures) {
        paint(ctx);
        // The shifts add up, so each painter has to leave the transform as it found it.
        ctx.translate(STEP, 0);
      }
    },
  };
}

export default sheet({
  title: "Characters from all sides, walking and dressed",
  pages: () => {
    const ids = [...SPECIES.keys()];
    return Array.from({ length: Math.ceil(ids.length / ROWS) }, (_, page): SheetPage => {
      const first = page * ROWS;
      return {
        name: String(page + 1),
        scale: 2,
        background: GRASS,
        // The third row of page two gets index 6 + 2 = 8, so clothes do not start over on each
        // page.
        cells: () => ids.slice(first, first + ROWS).map((id, row) => speciesRow(id, first + row)),
      };
    });
  },
});
