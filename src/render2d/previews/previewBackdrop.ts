import { blend, fillRect } from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import { themeFor } from "../../sim/world/themes";

/** The world's far background: what a preview shows until its picture is there. */
export function fillBackdrop(ctx: Ctx, worldId: string, px: number): void {
  const { backdropTop, backdropBottom } = themeFor(worldId).palette;
  fillRect(ctx, 0, 0, px, px, blend(ctx, 0, 0, 0, px, backdropTop, backdropBottom));
}
