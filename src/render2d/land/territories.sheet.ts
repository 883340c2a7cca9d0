/*
 * Draws one still picture of a bot match for each world theme, spread over numbered pages. Each
 * cell starts its own match, steps it through 45 simulated seconds without drawing, picks whom to
 * watch and only then paints a single frame.
 */
import { type SheetCell, type SheetPage, sheet } from "../../core/sheet";
import { stepMatch } from "../../sim/match";
import { WORLD_THEMES } from "../../sim/world/themes";
import { drawStill, startMatch } from "../frame.sheet";

const STEP = 1 / 30;
const SECONDS = 45;
const PER_PAGE = 7;

/** A match of bots, seen with the one that owns most land. */
function landCell(worldId: string): SheetCell {
  return {
    label: worldId,
    w: 640,
    h: 400,
    bleed: true,
    draw(ctx, w, h) {
      const state = startMatch(worldId);
      for (let time = 0; time < SECONDS; time += STEP) stepMatch(state, STEP);
      // Only entities with a trail qualify, so that the picture shows one; with none, the view
      // falls back to id 0.
      const alive = state.entities.filter((entity) => entity.alive && entity.trail.length > 0);
      alive.sort((a, b) => b.cells - a.cells);
      state.spectateId = alive[0]?.id ?? 0;
      drawStill(ctx, state, w, h);
    },
  };
}

export default sheet({
  title: "Land and trails",
  pages: (): SheetPage[] => {
    const worlds = Object.keys(WORLD_THEMES);
    // Rounds up, so a last page may hold fewer: 8 worlds make pages of 7 and 1.
    return Array.from({ length: Math.ceil(worlds.length / PER_PAGE) }, (_, page) => ({
      name: String(page + 1),
      cells: () => worlds.slice(page * PER_PAGE, (page + 1) * PER_PAGE).map(landCell),
    }));
  },
});
