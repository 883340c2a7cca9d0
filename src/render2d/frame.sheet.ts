/*
 * Shows matches at chosen moments, one page with all themes and one page per theme. A cell starts
 * its own match, simulates it without drawing up to its moment, then draws the standing state
 * repeatedly. The start and the still are exported, so other sheets can use them too.
 */
import { type SheetCell, type SheetPage, sheet } from "../core/sheet";
import { setGridSize } from "../core/tuning";
import { withoutBakeBudget } from "../scenery/propSprites";
import type { Ctx } from "../scenery/types";
import { steerPlayer } from "../sim/lab/headless";
import { createMatch, stepMatch } from "../sim/match";
import type { MatchState } from "../sim/types";
import { WORLD_THEMES } from "../sim/world/themes";
import { drawMatch2D } from "./frame";

const STEP = 1 / 30;

export function startMatch(worldId: string): MatchState {
  // The grid size is shared by the whole program, so it is set before the match is created on it.
  setGridSize(120);
  const color = { base: "#ff5ea8", light: "#ffa6d1" };
  return createMatch({ color, worldId, spawnSeed: 7, bots: 7, difficulty: "NORMAL" });
}

/** Draws a standing match with all its sprites: the first frames bake what the last one shows. */
export function drawStill(ctx: Ctx, state: MatchState, w: number, h: number): void {
  // drawMatch2D scales by `dpr` itself; without the reset the scale would apply twice.
  const dpr = ctx.getTransform().a;
  ctx.resetTransform();
  withoutBakeBudget(() => {
    for (let frame = 0; frame < 30; frame++) drawMatch2D(ctx, state, { w, h, dpr });
  });
}

/** A match of bots on a phone's screen, so many seconds after its start. */
function matchCell(worldId: string, seconds: number, w = 390, h = 700): SheetCell {
  return {
    label: `${worldId}, ${seconds} s`,
    w,
    h,
    bleed: true,
    draw(ctx) {
      const state = startMatch(worldId);
      // Nothing is drawn here: 20 s are about 600 steps of bare simulation.
      for (let time = 0; time < seconds; time += STEP) {
        steerPlayer(state, STEP);
        stepMatch(state, STEP);
      }
      drawStill(ctx, state, w, h);
    },
  };
}

export default sheet({
  title: "A running match",
  pages: (): SheetPage[] => [
    {
      name: "all",
      cells: () => Object.keys(WORLD_THEMES).map((worldId) => matchCell(worldId, 20, 360, 360)),
    },
    ...Object.keys(WORLD_THEMES).map((worldId) => ({
      name: worldId,
      scale: 1.5,
      // Each call makes a fresh match with the same spawn seed, so the later picture does not
      // depend on the earlier one.
      cells: () => [matchCell(worldId, 6), matchCell(worldId, 25)],
    })),
  ],
});
