/*
 * Shows each vehicle and snack body once large and six times small, with one page for either table
 * of bodies. A cell prepares its small variants as functions without arguments, and `at` runs them
 * under a position and scale of their own.
 */
import { type SheetCell, sheet } from "../../../core/sheet";
import { SNACK_BODIES } from "../body/snacks";
import { VEHICLE_BODIES } from "../body/vehicles";
import { drawCharacter } from "../drawCharacter";
import type { DrawableEntity } from "../types";
import { drawWalking, GRASS, groundLine, sheetEntity } from "./sheetKit";

const WORN = { hat: "cap", glasses: "classic-shades" };
const DARK = { base: "#241c38", light: "#4a3f66" };
const PALE = { base: "#fff4e0", light: "#ffffff" };

/** Large, then at playing size: at rest, walking, in very dark and very light colours, cheering, and dressed. */
function bodyCell(species: string): SheetCell {
  return {
    label: species,
    w: 500,
    h: 244,
    bleed: true,
    draw(ctx) {
      // Save and restore keep one placement from adding to the next.
      const at = (x: number, y: number, scale: number, paint: () => void): void => {
        ctx.save();
        ctx.translate(x, y);
        ctx.scale(scale, scale);
        paint();
        ctx.restore();
      };
      // Returns a painter instead of drawing at once, since the transform is set later, in `at`.
      const stand =
        (worn: Partial<DrawableEntity>, time = 1) =>
        (): void => {
          drawCharacter(ctx, sheetEntity(species, worn), { x: 0, y: 0 }, time);
        };
      groundLine(ctx, 500, 222);
      at(134, 204, 4, stand({}));
      // The walking figure covers 40 frames, from x = -4 to the origin, so it ends where a
      // standing one would be.
      const small = [
        stand({ id: 3 }, 2.3),
        () => drawWalking(ctx, sheetEntity(species), 1, 0, 40),
        stand(DARK),
        stand(PALE),
        stand({ mood: "CELEBRATE" }),
        stand(WORN),
      ];
      small.forEach((paint, k) => {
        // Two rows of three: k = 4 lands at x = 306 + 74 = 380 and y = 208.
        at(306 + 74 * (k % 3), k < 3 ? 96 : 208, 1.6, paint);
      });
    },
  };
}

export default sheet({
  title: "Vehicles and snacks",
  pages: () =>
    Object.entries({ vehicles: VEHICLE_BODIES, snacks: SNACK_BODIES }).map(([name, bodies]) => ({
      name,
      scale: 2,
      background: GRASS,
      cells: () => [...bodies.keys()].map(bodyCell),
    })),
});
