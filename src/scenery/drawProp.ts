import { GRID } from "../core/tuning";
import type { DecoItem } from "../sim/types";
import { BASE_PROP_OVERLAYS } from "./base/propOverlays";
import { propRegistry } from "./kit";
import {
  beginPropFrame,
  fallbackPropPainter,
  type PropSprite,
  propSpriteFor,
  spriteGeneration,
  withoutBakeBudget,
} from "./propSprites";
import { hidesCharacters, propBob, propKind, swayAmount } from "./propTables";
import type { Ctx } from "./types";

// ---------------------------------------------------------------- characters behind props

/** Places in cells: x0, y0, x1, y1 and so on. */
const occluders: number[] = [];

/** Characters that props in front of them must not hide, by their places in cells; kept until the next call. */
export function setPropOccluders(places: readonly { x: number; y: number }[]): void {
  occluders.length = 0;
  for (const { x, y } of places) occluders.push(x, y);
}

/** True when a character stands so close behind the prop that its art would cover it. */
function isOccluded({ type, x, y, s }: DecoItem): boolean {
  const isTall = hidesCharacters(type);
  const depth = (isTall ? 3.6 : 1.8) * s;
  const halfWidth = (isTall ? 1.7 : 1.1) * s;
  for (let i = 0; i < occluders.length; i += 2) {
    const behind = y - occluders[i + 1];
    if (behind > 0.05 && behind < depth && Math.abs(occluders[i] - x) < halfWidth) return true;
  }
  return false;
}

// ---------------------------------------------------------------- one prop

/** The sprites found for single props, valid for one generation of sprites. */
const itemSprites = new WeakMap<DecoItem, { generation: number; sprite: PropSprite | null }>();

function itemSprite(item: DecoItem, worldId: string, ink: string): PropSprite | null | undefined {
  const known = itemSprites.get(item);
  if (known?.generation === spriteGeneration) return known.sprite;
  const sprite = propSpriteFor(item, worldId, ink);
  if (sprite !== undefined) itemSprites.set(item, { generation: spriteGeneration, sprite });
  return sprite;
}

/** Bakes a prop's sprite before it comes into view; for the arguments see `drawProp`. */
export function warmProp(
  item: DecoItem,
  clock: number,
  worldId: string,
  ink: string,
  pixelScale: number,
): void {
  beginPropFrame(clock, worldId, pixelScale);
  if (propKind(item.type) !== "live") withoutBakeBudget(() => itemSprite(item, worldId, ink));
}

/** How far the top leans sideways for each unit of height: a breeze of its own in a slow wave over the map. */
function swayLean({ type, x, y, p }: DecoItem, clock: number): number {
  const amount = swayAmount(type);
  if (amount === 0) return 0;
  return amount * (0.7 * Math.sin(1.3 * clock + p) + 0.55 * Math.sin(0.55 * clock + 0.08 * x + 0.05 * y));
}

/**
 * Draws one prop. `base` maps world pixels to the context's pixels, without rotation or skew, and is the
 * context's transform afterwards; `pixelScale` is device pixels per world pixel, `clock` in seconds. A prop
 * whose sprite isn't baked yet stays away for this frame.
 */
export function drawProp(
  ctx: Ctx,
  item: DecoItem,
  clock: number,
  worldId: string,
  base: DOMMatrixReadOnly,
  ink: string,
  pixelScale: number,
): void {
  beginPropFrame(clock, worldId, pixelScale);
  const { type, s } = item;
  const isBaked = propKind(type) !== "live" && typeof document !== "undefined";
  const sprite = isBaked ? itemSprite(item, worldId, ink) : null;
  if (sprite === undefined) return;
  if (sprite === null) {
    ctx.setTransform(base);
    fallbackPropPainter?.(ctx, item, clock, worldId, null);
    return;
  }

  const scaleX = base.a * s;
  const scaleY = base.d * s;
  const x = base.a * item.x * GRID.cell + base.e;
  const y = base.d * (item.y * GRID.cell + propBob(item, clock)) + base.f;
  const isFaded = isOccluded(item);
  if (isFaded) ctx.globalAlpha = 0.5;
  ctx.setTransform(scaleX, 0, scaleX * swayLean(item, clock), scaleY, x, y);
  const { ox, oy, w, h } = sprite;
  ctx.drawImage(sprite.canvas, sprite.sx, sprite.sy, sprite.sw, sprite.sh, ox, oy, w, h);

  const overlay = BASE_PROP_OVERLAYS.get(type) ?? propRegistry.live.get(type);
  if (overlay) {
    ctx.setTransform(scaleX, 0, 0, scaleY, x, y);
    overlay(ctx, item, clock);
  }
  if (isFaded) ctx.globalAlpha = 1;
  ctx.setTransform(base);
}
