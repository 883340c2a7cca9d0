/*
 * Shows the hats of the catalogue in rows, one hat a row, on the same series of differently shaped
 * heads, split into pages of `ROWS` hats. Drawing a row also measures the hat and compares it with
 * the table of hat tops; a mismatch is logged and the row is still drawn.
 */
import { type SheetPage, sheet } from "../../../core/sheet";
import { HATS } from "../../../data/catalogue/hats";
import { ACCESSORY_FRAMES, ANIMATED_HATS } from "../../kit/wearKit";
import { drawCharacter } from "../drawCharacter";
import { HAT_TOP, measureHatTop } from "../wear/hatTops";
import { facing, GRASS, groundLine, sheetEntity } from "./sheetKit";

/** Units from one figure to the next, and above the ground line. */
const STEP = 59;
const ROOM = 96;
const ROWS = 14;

/** Heads of very different shapes; the kid also from the side and from behind. */
const WEARERS: [species: string, yaw: number][] = [
  ["kid", 0],
  ["kid", 90],
  ["kid", 180],
  ["frog", 0],
  ["crab", 0],
  ["mushroom", 0],
  ["giraffe", 0],
  ["banana", 0],
];

/** Name labels rely on the table of hat tops. */
function checkTop(shape: string): void {
  const frames = ANIMATED_HATS.has(shape) ? ACCESSORY_FRAMES : 1;
  // Y grows downward, so the minimum over the frames is the highest point that an animated hat
  // reaches.
  const top = Math.min(...Array.from({ length: frames }, (_, frame) => measureHatTop(shape, frame)));
  const listed = HAT_TOP.get(shape);
  // A shape that is missing from the table also warns; a difference of exactly 1 unit passes.
  if (listed === undefined || Math.abs(top - listed) > 1) {
    console.warn(`${shape}: its top is at ${top}, in the table at ${listed}`);
  }
}

export default sheet({
  title: "Hats as they are worn",
  pages: () =>
    Array.from({ length: Math.ceil((HATS.length - 1) / ROWS) }, (_, page): SheetPage => {
      // The entry at index 0 is skipped here and in the page count: 29 entries give 28 / 14 = 2
      // pages, which start at 1 and 15.
      const first = 1 + page * ROWS;
      return {
        name: String(page + 1),
        scale: 1.5,
        background: GRASS,
        cells: () =>
          HATS.slice(first, first + ROWS).map(({ id, name, shape }) => ({
            label: name,
            w: STEP * WEARERS.length,
            h: ROOM + 10,
            draw(ctx, w) {
              checkTop(shape!);
              groundLine(ctx, w, ROOM);
              ctx.translate(STEP / 2, ROOM - 5);
              for (const [species, yaw] of WEARERS) {
                drawCharacter(ctx, sheetEntity(species, { hat: id, ...facing(yaw) }), { x: 0, y: 0 }, 1);
                ctx.translate(STEP, 0);
              }
            },
            bleed: true,
          })),
      };
    }),
});
