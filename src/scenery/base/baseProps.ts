import type { Ctx, PropPainter } from "../types";
import { BUILT_PROPS } from "./baseBuilt";
import { NATURAL_PROPS } from "./baseNatural";

/** Painters of the props that many worlds share; asked before the registry. */
export const BASE_PROP_PAINTERS: ReadonlyMap<string, PropPainter> = new Map(
  Object.entries({ ...NATURAL_PROPS, ...BUILT_PROPS }),
);

/** Paints a base prop straight onto a canvas, for scenes that bake their own pictures. False for other ids. */
export function paintBaseProp(ctx: Ctx, id: string, hue: number, worldId = "heroes"): boolean {
  return BASE_PROP_PAINTERS.get(id)?.(ctx, hue, worldId, "body") ?? false;
}
