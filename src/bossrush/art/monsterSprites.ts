/** Every figure is painted once for each look, pose, mood and resolution, and outlined in ink. */
import type { MonsterSprite } from "../../render2d/things/creaturePainters";
import { createContext, freeCanvas, stampSilhouette, tintPicture } from "../../scenery/baking";
import { linearGradient } from "../../scenery/kit";
import type { MonsterKind } from "../../sim/types";
import { MONSTER_KINDS } from "../monsters/config";
import { paintMonster } from "./monsterFigure";
import { AIM_GLOW, MONSTER_INK, type MonsterElement, monsterLook, monsterPalettes } from "./monsterLooks";

/** In sprite units, around the foot point. */
export const MONSTER_SPRITE_BOX = { ox: -46, oy: -78, w: 92, h: 102 } as const;
export const HOP_FRAMES = 6;
export const MONSTER_VARIANTS = 3;
/** The busiest stage shows 120. */
const MONSTER_SPRITE_LIMIT = 420;

const KINDS = Object.keys(MONSTER_KINDS);
const ELEMENTS = Object.keys(AIM_GLOW);

/** Null remembers a bake that failed. */
const monsterSpriteCache = new Map<number, MonsterSprite | null>();

function bakeMonsterSprite(
  kind: MonsterKind,
  element: MonsterElement,
  variant: number,
  frame: number,
  angry: boolean,
  res: number,
): MonsterSprite | null {
  const { ox, oy, w, h } = MONSTER_SPRITE_BOX;
  const figure = createContext(Math.ceil(w * res), Math.ceil(h * res));
  const ctx = figure && createContext(figure.canvas.width, figure.canvas.height);
  if (!figure || !ctx) return null;

  const look = monsterLook(kind, element);
  figure.setTransform(res, 0, 0, res, -ox * res, -oy * res);
  paintMonster(figure, look, look.palettes[variant], (frame + 0.5) / HOP_FRAMES, angry);
  stampSilhouette(ctx, figure.canvas, 1.5 * res, MONSTER_INK);
  ctx.drawImage(figure.canvas, 0, 0);
  const light = linearGradient(ctx, 16 * res, 18 * res, 74 * res, 84 * res, [
    [0, "rgba(255,248,215,0.22)"],
    [0.45, "rgba(255,255,255,0)"],
    [1, "rgba(24,14,60,0.26)"],
  ]);
  tintPicture(ctx, light);
  freeCanvas(figure.canvas);
  return { canvas: ctx.canvas, ...MONSTER_SPRITE_BOX };
}

/** `res` is pixels for each sprite unit, in half steps. */
export function monsterSprite(
  kind: MonsterKind,
  element: MonsterElement,
  anyVariant: number,
  frame: number,
  angry: boolean,
  res: number,
): MonsterSprite | null {
  // A hop comes down through the poses in which it went up.
  const pose = Math.min(frame, HOP_FRAMES - 1 - frame);
  const variant = anyVariant % monsterPalettes(kind, element).length;
  // A number, so that looking a sprite up makes no text.
  let key = 2 * res * KINDS.length + KINDS.indexOf(kind);
  key = key * ELEMENTS.length + ELEMENTS.indexOf(element);
  key = ((key * MONSTER_VARIANTS + variant) * HOP_FRAMES + pose) * 2 + Number(angry);

  let sprite = monsterSpriteCache.get(key);
  if (sprite === undefined) {
    if (monsterSpriteCache.size >= MONSTER_SPRITE_LIMIT) monsterSpriteCache.clear();
    sprite = bakeMonsterSprite(kind, element, variant, pose, angry, res);
    monsterSpriteCache.set(key, sprite);
  }
  return sprite;
}
