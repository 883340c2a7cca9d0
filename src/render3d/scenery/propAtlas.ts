import { groundStyleFor } from "../../render2d/ground/groundStyles";
import { createContext } from "../../scenery/baking";
import { drawProp, setPropOccluders } from "../../scenery/drawProp";
import { beginPropFrame, propSpriteFor, withoutBakeBudget } from "../../scenery/propSprites";
import type { Ctx } from "../../scenery/types";
import type { DecoItem, WorldMap } from "../../sim/types";
import { type AtlasLayout, atlasLayout, cellCorner, PROP_CELL, propLook } from "./atlasLayout";

/** A picture in texture coordinates, which count from the bottom. */
type UvRect = readonly [left: number, bottom: number, right: number, top: number];

export interface PropPicture {
  item: DecoItem;
  uv: UvRect;
}

/** Seconds at which moving props are caught. */
const POSE_CLOCK = 1000;

/** Null when the prop's painter fails. */
function paintCell(
  ctx: Ctx,
  layout: AtlasLayout,
  cell: number,
  item: DecoItem,
  world: WorldMap,
): UvRect | null {
  const { w, h, scale, cellW, cellH } = layout;
  const [x, y] = cellCorner(layout, cell);
  const { ink } = groundStyleFor(world.theme);
  const base = new DOMMatrix([scale, 0, 0, scale, x + cellW / 2, y + PROP_CELL.foot * scale]);
  ctx.save();
  try {
    ctx.beginPath();
    ctx.rect(x, y, cellW, cellH);
    ctx.clip();
    // The sprites of another world are dropped only when the clock has changed, so each cell has its own.
    const clock = POSE_CLOCK + 0.001 * (cell + 1);
    beginPropFrame(clock, world.id, scale);
    const sprite = withoutBakeBudget(() => propSpriteFor(item, world.id, ink));
    // The tallest props are shown a little smaller, and not without their tops.
    const s = Math.min(item.s, PROP_CELL.foot / Math.max(1, -(sprite?.oy ?? 0)));
    drawProp(ctx, { ...item, x: 0, y: 0, s }, clock, world.id, base, ink, scale);
    return [x / w, 1 - (y + cellH) / h, (x + cellW) / w, 1 - y / h];
  } catch {
    return null;
  } finally {
    ctx.restore();
  }
}

/** Paints each look among the props once. Props for which no picture can be had are left out. */
export function paintPropAtlas(world: WorldMap): { canvas: HTMLCanvasElement; pictures: PropPicture[] } {
  const layout = atlasLayout(new Set(world.deco.map(propLook)).size);
  const ctx = createContext(layout.w, layout.h)!;
  // Whoever stood in the last 2D frame would fade the props here.
  setPropOccluders([]);

  const byLook = new Map<string, UvRect | null>();
  const byType = new Map<string, UvRect>();
  const pictures = world.deco.flatMap((item) => {
    const look = propLook(item);
    if (!byLook.has(look) && byLook.size < layout.capacity) {
      const painted = paintCell(ctx, layout, byLook.size, item, world);
      byLook.set(look, painted);
      if (painted && !byType.has(item.type)) byType.set(item.type, painted);
    }
    const uv = byLook.has(look) ? byLook.get(look) : byType.get(item.type);
    return uv ? { item, uv } : [];
  });
  return { canvas: ctx.canvas, pictures };
}
