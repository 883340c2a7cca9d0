/** Small sprites of effects and moving details, found by a text that names all that decides their looks. */
import { type Painter, withAlpha } from "./artKit";
import { type BakedImage, bakeToCanvas, stopLateBake } from "./bakeCache";

interface KeyedSprite {
  image: BakedImage | null;
  /** The use counter when it was last asked for. */
  last: number;
}

const MAX_SPRITES = 800;
const MAX_PX = 6_000_000;
/** What remains after the oldest have gone. */
const KEPT_SHARE = 0.7;

const sprites = new Map<string, KeyedSprite>();
let spritePx = 0;
let uses = 0;

function dropOldest(): void {
  const oldestFirst = [...sprites].sort(([, a], [, b]) => a.last - b.last);
  for (const [key, { image }] of oldestFirst) {
    if (sprites.size < KEPT_SHARE * MAX_SPRITES && spritePx < KEPT_SHARE * MAX_PX) return;
    sprites.delete(key);
    spritePx -= image?.px ?? 0;
  }
}

/** The sprite of this key, painted over the box at the first request. End the key with the scale. */
export function keyedSprite(
  key: string,
  scale: number,
  x: number,
  y: number,
  w: number,
  h: number,
  paint: Painter,
): BakedImage | null {
  let sprite = sprites.get(key);
  if (!sprite) {
    stopLateBake();
    if (sprites.size >= MAX_SPRITES || spritePx > MAX_PX) dropOldest();
    sprite = { image: bakeToCanvas(scale, x, y, w, h, paint), last: 0 };
    sprites.set(key, sprite);
    spritePx += sprite.image?.px ?? 0;
  }
  sprite.last = ++uses;
  return sprite.image;
}

/** A soft glow of radius 40 round the origin. */
export function glowSprite(color: string, scale: number): BakedImage | null {
  const sharpness = Math.min(scale, 2);
  return keyedSprite(`glow|${color}|${sharpness}`, sharpness, -40, -40, 80, 80, (ctx) => {
    const glow = ctx.createRadialGradient(0, 0, 3, 0, 0, 40);
    glow.addColorStop(0, withAlpha(color, 0.6));
    glow.addColorStop(0.45, withAlpha(color, 0.25));
    glow.addColorStop(1, withAlpha(color, 0));
    ctx.fillStyle = glow;
    ctx.fillRect(-40, -40, 80, 80);
  });
}
