import { type SheetCell, sheet } from "../../../core/sheet";
import { SPECIES } from "../../../data/catalogue/species";
import type { Box } from "../../kit/artKit";
import { newCanvas } from "../../kit/bakeCache";
import { drawCharacter } from "../drawCharacter";
import { headTopY, speciesRig } from "../speciesRig";
import type { DrawableEntity } from "../types";
import { hatTopY } from "../wear/hatTops";
import { GRASS, groundLine, sheetEntity } from "./sheetKit";

const TALL_HAT = { id: "live-magictop", shape: "magictop" };

/** Holds a character with its label; the origin is the ground point. Units. */
const ROOM: Box = { x: -60, y: -140, w: 120, h: 160 };
/** Pixels a unit. */
const SCALE = 2;
/** Fainter pixels (0 to 255) are glow. */
const VISIBLE = 24;

let scratch: CanvasRenderingContext2D | undefined;

/** The first row of pixels within the box that the character covers, without its name; -1 for none. */
function firstCoveredRow(entity: DrawableEntity, time: number, box: Box): number {
  scratch ??= newCanvas(ROOM.w * SCALE, ROOM.h * SCALE)!.getContext("2d", { willReadFrequently: true })!;
  scratch.resetTransform();
  scratch.clearRect(0, 0, ROOM.w * SCALE, ROOM.h * SCALE);
  scratch.setTransform(SCALE, 0, 0, SCALE, -ROOM.x * SCALE, -ROOM.y * SCALE);
  drawCharacter(scratch, { ...entity, name: "" }, { x: 0, y: 0 }, time, false);
  const width = Math.ceil(box.w * SCALE);
  const { data } = scratch.getImageData(
    Math.floor((box.x - ROOM.x) * SCALE),
    Math.floor((box.y - ROOM.y) * SCALE),
    width,
    Math.ceil(box.h * SCALE),
  );
  for (let i = 3; i < data.length; i += 4) if (data[i] > VISIBLE) return Math.floor(i / 4 / width);
  return -1;
}

/** The highest point that a character reaches while it celebrates. */
function highestPoint(species: string, hat: string): number {
  const entity = sheetEntity(species, { hat, mood: "CELEBRATE" });
  let highest = 0;
  for (let time = 1; time < 9; time += 1 / 20) {
    const row = firstCoveredRow(entity, time, { ...ROOM, h: highest - ROOM.y });
    if (row >= 0) highest = ROOM.y + row / SCALE;
  }
  return highest;
}

/** A row of the table of label clearances. */
export function measureClearance(species: string): [head: number, hat: number] {
  const rig = speciesRig(species);
  const head = highestPoint(species, "") - headTopY(rig);
  const hat = hatTopY(rig, TALL_HAT.shape) - highestPoint(species, TALL_HAT.id);
  return [Math.floor(2 * head) / 2, Math.ceil(2 * hat) / 2];
}

/** At the top of a jump for joy. */
const IN_THE_AIR = 1.03;

function labelCell(species: string): SheetCell {
  return {
    label: species,
    w: 132,
    h: 142,
    draw(ctx, w, h) {
      groundLine(ctx, w, h - 12);
      ctx.translate(w / 4, h - 17);
      const touching = ["", TALL_HAT.id].filter((hat) => {
        const entity = sheetEntity(species, { hat, mood: "CELEBRATE", name: "Robin" });
        const label = drawCharacter(ctx, entity, { x: 0, y: 0 }, IN_THE_AIR)!;
        ctx.translate(w / 2, 0);
        // The lowest part of its box stays empty.
        return firstCoveredRow(entity, IN_THE_AIR, { ...label, h: label.h - 3 }) >= 0;
      });
      if (touching.length > 0) throw new Error("The label touches the character");
    },
    bleed: true,
  };
}

export default sheet({
  title: "Name labels",
  pages: () => [{ name: "all", background: GRASS, cells: () => [...SPECIES.keys()].map(labelCell) }],
});
