/*
 * Lays the ambient sprites out on one sheet page, a cell for each sprite id, with the listed
 * variants side by side. Each cell draws through the same functions and cache as the game does.
 */
import { type SheetCell, sheet } from "../../core/sheet";
import { generateWorld } from "../../sim/world/generate";
import {
  AMBIENT_SPRITE_IDS,
  type AmbientSpriteId,
  beginAmbientSprites,
  drawAmbientSprite,
} from "./ambientSprites";

/** Every colour of the sprites that have several, halfway through their movement. */
const VARIANTS: Partial<Record<AmbientSpriteId, readonly number[]>> = {
  parrot: [2, 10, 18],
  gull: [4, 20],
  bird: [4, 20],
  wave: [8, 32],
  leaf: [0, 1, 2],
  butterfly: [20, 42, 72, 116, 136],
  petal: [0, 1],
  sparkle: [16, 56],
  ember: [10, 50],
  feather: [0, 1],
  star: [0, 1],
  candyfloat: [0, 1, 2, 3],
  confetti: [0, 1, 2, 3, 4],
  snow: [0, 1, 2],
  bubble: [0, 1, 2, 3],
  spacedust: [0, 1],
  spirit: [0, 1],
  meadowButterfly: [12, 50, 82, 114, 146],
};

/** Width and height for sprites larger than the others, and their place within. */
const ROOM: Partial<Record<AmbientSpriteId, readonly [w: number, h: number, x: number, y: number]>> = {
  wave: [62, 24, 31, 14],
  steam: [46, 46, 23, 23],
  cloud: [86, 44, 43, 24],
  rainbow: [154, 64, 77, 76],
  meteor: [58, 46, 5, 40],
};

function spriteCell(id: AmbientSpriteId): SheetCell {
  const variants = VARIANTS[id] ?? [0];
  // The slot is for one variant: wave has two of 62, so its cell is 124 wide. The last two numbers
  // are the sprite's place within its slot.
  const [span, h, x, y] = ROOM[id] ?? [30, 32, 15, 16];
  return {
    label: id,
    w: span * variants.length,
    h,
    draw(ctx) {
      // The sprite functions share one target context, so each cell must set its own before it
      // draws.
      beginAmbientSprites(ctx, generateWorld(7, 1, 7, "magic"));
      variants.forEach((variant, i) => {
        drawAmbientSprite(id, variant, span * i + x, y);
      });
    },
  };
}

export default sheet({
  title: "Ambient particles",
  pages: () => [
    { name: "sprites", scale: 4, background: "#3f5a6e", cells: () => AMBIENT_SPRITE_IDS.map(spriteCell) },
  ],
});
