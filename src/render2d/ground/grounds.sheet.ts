/*
 * Lists the worlds of WORLD_THEMES as labelled pictures, seven to a page. Each cell generates its
 * world with fixed arguments and draws it at a fixed clock, so pictures can be compared between
 * runs.
 */
import { type SheetCell, type SheetPage, sheet } from "../../core/sheet";
import { setGridSize } from "../../core/tuning";
import { emptyMatch } from "../../sim/state";
import { generateWorld } from "../../sim/world/generate";
import { WORLD_THEMES } from "../../sim/world/themes";
import { drawMatch2D } from "../frame";

const PER_PAGE = 7;

/** The bare ground around a world's first spawn point and the way to the sea. */
function groundCell(worldId: string): SheetCell {
  return {
    label: worldId,
    w: 640,
    h: 400,
    bleed: true,
    draw(ctx, w, h) {
      setGridSize(120);
      const world = generateWorld(7, 8, 7, worldId);
      // The leftmost shore of the middle row.
      const y = 60;
      // The grid size set above makes a row 120 cells long, so row 60 starts at 7200. A row
      // without land gives -1, and the view's minimum of 14 then applies.
      const x = world.land.subarray(y * 120, y * 120 + 120).indexOf(1);
      const dpr = ctx.getTransform().a;
      ctx.resetTransform();
      const view = { cx: Math.max(14, x + 2), cy: y, scale: 1, ships: false, territory: false, clock: 10 };
      drawMatch2D(ctx, emptyMatch(world), { w, h, dpr }, view);
    },
  };
}

export default sheet({
  title: "Ground and coast",
  pages: (): SheetPage[] => {
    const worlds = Object.keys(WORLD_THEMES);
    return Array.from({ length: Math.ceil(worlds.length / PER_PAGE) }, (_, page) => ({
      name: String(page + 1),
      cells: () => worlds.slice(page * PER_PAGE, (page + 1) * PER_PAGE).map(groundCell),
    }));
  },
});
