/** Cells of contact sheets that show props as a match does. */
import type { SheetCell } from "../core/sheet";
import type { DecoItem } from "../sim/types";
import { BASE_PROP_PAINTERS } from "./base/baseProps";
import { BASE_PROP_OVERLAYS } from "./base/propOverlays";
import { drawProp, setPropOccluders } from "./drawProp";
import { fillEllipse, propRegistry } from "./kit";
import { PROP_BAKE_BOX, withoutBakeBudget } from "./propSprites";
import { hueBuckets, propKind, propShadow } from "./propTables";
import type { Ctx } from "./types";

const { side: SIDE, above: ABOVE, below: BELOW } = PROP_BAKE_BOX;
/** Further units looked at, to find what a sprite would cut off. */
const BEYOND = 30;
const GAP = 6;

export function propIds(): string[] {
  return [...new Set([...BASE_PROP_PAINTERS.keys(), ...propRegistry.art.keys()])];
}

export function hasOverlay(type: string): boolean {
  return BASE_PROP_OVERLAYS.has(type) || propRegistry.live.has(type);
}

/** Every drawing is a frame of its own, so that its sprite gets the resolution of its canvas. */
let frames = 0;

function paintAt(ctx: Ctx, item: DecoItem, clock: number, worldId: string, ink: string): void {
  setPropOccluders([]);
  const base = ctx.getTransform();
  const ownClock = clock + 1e-7 * ++frames;
  withoutBakeBudget(() => drawProp(ctx, item, ownClock, worldId, base, ink, base.a));
  ctx.setTransform(base);
}

interface Bounds {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** What a drawing covers around its foot, in prop units; null when it is empty. */
function measure(draw: (ctx: Ctx) => void): Bounds | null {
  const w = 2 * (SIDE + BEYOND);
  const h = ABOVE + BELOW + 2 * BEYOND;
  const canvas = document.createElement("canvas");
  canvas.width = w;
  canvas.height = h;
  const ctx = canvas.getContext("2d", { willReadFrequently: true })!;
  ctx.translate(SIDE + BEYOND, ABOVE + BEYOND);
  draw(ctx);
  const { data } = ctx.getImageData(0, 0, w, h);
  const box = { left: w, top: h, right: -1, bottom: -1 };
  for (let i = 0; i < w * h; i++) {
    if (data[4 * i + 3] < 12) continue;
    box.left = Math.min(box.left, i % w);
    box.right = Math.max(box.right, (i % w) + 1);
    box.top = Math.min(box.top, Math.floor(i / w));
    box.bottom = Math.floor(i / w) + 1;
  }
  if (box.right < 0) return null;
  return {
    left: box.left - SIDE - BEYOND,
    right: box.right - SIDE - BEYOND,
    top: box.top - ABOVE - BEYOND,
    bottom: box.bottom - ABOVE - BEYOND,
  };
}

/** True when a still painter draws where its sprite would be cut off. */
function isCut(type: string, hue: number, worldId: string): boolean {
  const painter = BASE_PROP_PAINTERS.get(type) ?? propRegistry.art.get(type);
  const box = painter && measure((ctx) => painter(ctx, hue, worldId, "body"));
  return !!box && (box.left < -SIDE || box.right > SIDE || box.top < -ABOVE || box.bottom > BELOW);
}

/** One prop in one variant, on its shadow, at each of the given clocks. */
function variantCells(
  type: string,
  bucket: number,
  worldId: string,
  ink: string,
  clocks: readonly number[],
): SheetCell[] {
  const count = hueBuckets(type);
  const hue = (bucket + 0.5) / count;
  const item: DecoItem = { x: 0, y: 0, type, s: 1, p: 1, hue };
  const variant = count > 1 ? ` ${bucket + 1}/${count}` : "";
  const cut = isCut(type, hue, worldId) ? " CUT OFF" : "";
  return clocks.map((clock) => {
    const box = measure((ctx) => paintAt(ctx, item, clock, worldId, ink));
    const [rx, ry, dx, dy] = propShadow(type);
    const shadow = box !== null && propKind(type) === null;
    const left = Math.min(box?.left ?? -20, shadow ? dx - rx : 0) - GAP;
    const right = Math.max(box?.right ?? 20, shadow ? dx + rx : 0) + GAP;
    const top = (box?.top ?? -20) - GAP;
    const bottom = Math.max(box?.bottom ?? 0, shadow ? dy + ry : 0) + GAP;
    return {
      label: `${type}${variant}${clocks.length > 1 ? ` ${clock}s` : ""}${cut}`,
      w: Math.ceil(right - left),
      h: Math.ceil(bottom - top),
      draw(ctx) {
        ctx.translate(-left, -top);
        if (shadow) fillEllipse(ctx, dx, dy, rx, ry, "rgba(0,0,0,0.2)");
        paintAt(ctx, item, clock, worldId, ink);
      },
    };
  });
}

/** All variants of a prop. */
export function propCells(
  type: string,
  worldId: string,
  ink: string,
  clocks: readonly number[],
): SheetCell[] {
  const buckets = Array.from({ length: hueBuckets(type) }, (_, bucket) => bucket);
  return buckets.flatMap((bucket) => variantCells(type, bucket, worldId, ink, clocks));
}
