/*
 * Shows the heads of six species at a series of angles from the front round towards the back,
 * first bare and then with a cap and glasses. Each angle gets its own clipped window, centred on
 * the head by the height that speciesRig gives.
 */
import { type SheetCell, sheet } from "../../../core/sheet";
import { drawCharacter } from "../drawCharacter";
import { FRONT_TURN_STEPS } from "../head/headWarp";
import { speciesRig } from "../speciesRig";
import type { DrawableEntity } from "../types";
import { facing, GRASS, sheetEntity } from "./sheetKit";

/** Degrees: every step of the front turn, then every few steps of the side view until the back shows. */
const YAWS = [
  ...Array.from(
    { length: FRONT_TURN_STEPS - 1 },
    (_, step) => (Math.asin(step / FRONT_TURN_STEPS) * 180) / Math.PI,
  ),
  65,
  67,
  75,
  90,
  95,
  100,
  106,
  112,
  118,
  123,
  150,
];

const STEP = 48;
/**
 * A cell has two rows, so 22 slots. Eleven angles are fixed, so FRONT_TURN_STEPS above 12 would
 * need a third row.
 */
const PER_ROW = 11;
const HEIGHT = 76;

function turnCell(species: string, worn: Partial<DrawableEntity>): SheetCell {
  const { headCY } = speciesRig(species);
  return {
    label: `${species}${worn.hat ? ", dressed" : ""}: ${YAWS.map((yaw) => Math.round(yaw)).join(", ")}`,
    w: STEP * PER_ROW,
    h: 2 * HEIGHT,
    bleed: true,
    draw(ctx) {
      YAWS.forEach((yaw, i) => {
        ctx.save();
        // The middle of the slot: i = 12 is column 1 of the second row, so x = 48 * 1.5 = 72 and y
        // = 76 + 38 = 114.
        ctx.translate(STEP * ((i % PER_ROW) + 0.5), HEIGHT * Math.floor(i / PER_ROW) + 38);
        ctx.beginPath();
        ctx.rect(-STEP / 2, -38, STEP, HEIGHT);
        ctx.clip();
        // The clip is already set and does not move with this shift, which brings the head's
        // centre to the middle of the window.
        ctx.translate(0, -headCY);
        drawCharacter(ctx, sheetEntity(species, { ...worn, ...facing(yaw) }), { x: 0, y: 0 }, 1);
        ctx.restore();
      });
    },
  };
}

export default sheet({
  title: "Head turns",
  pages: () =>
    ["kid", "fox", "frog", "crab", "bot", "toucan"].map((species) => ({
      name: species,
      scale: 2.7,
      background: GRASS,
      cells: () => [turnCell(species, {}), turnCell(species, { hat: "cap", glasses: "classic-shades" })],
    })),
});
