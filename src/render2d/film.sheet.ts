/*
 * Films one match per world theme as a row of pictures, each continuing where the last one
 * stopped. The cells of a page share one match and one running time through a closure, so they
 * have to be drawn in order.
 */
import { type SheetCell, type SheetPage, sheet } from "../core/sheet";
import { steerPlayer } from "../sim/lab/headless";
import { stepMatch } from "../sim/match";
import type { MatchState } from "../sim/types";
import { WORLD_THEMES } from "../sim/world/themes";
import { drawMatch2D } from "./frame";
import { startMatch } from "./frame.sheet";

const STEP = 1 / 30;
/** Seconds of the match, and between two pictures. */
const LENGTH = 60;
const EVERY = 4;

/** Follows a bot once the player has fallen. */
function followSomebody(state: MatchState): void {
  const followed = state.entities[state.spectateId ?? 0];
  // The search takes the first living entity in list order, and falls back to 0 when nobody is
  // left.
  if (!followed.alive) state.spectateId = state.entities.find(({ alive }) => alive)?.id ?? 0;
}

/** Every picture plays on from the one before, with all frames in between. */
function filmCells(worldId: string): SheetCell[] {
  let match: MatchState | null = null;
  let time = 0;
  return Array.from({ length: LENGTH / EVERY }, (_, i) => ({
    label: `${(i + 1) * EVERY} s`,
    w: 286,
    h: 420,
    bleed: true,
    draw(ctx, w, h, setTime) {
      // The match starts with the first picture drawn, not when the cells are listed.
      match ??= startMatch(worldId);
      const dpr = ctx.getTransform().a;
      ctx.resetTransform();
      // The second picture, for example, runs from about 4 s to 8 s in steps of 1/30 s.
      while (time < (i + 1) * EVERY) {
        time += STEP;
        setTime(time);
        steerPlayer(match, STEP);
        stepMatch(match, STEP);
        followSomebody(match);
        drawMatch2D(ctx, match, { w, h, dpr });
      }
    },
  }));
}

export default sheet({
  title: "A minute of a match between bots",
  pages: (): SheetPage[] =>
    Object.keys(WORLD_THEMES).map((worldId) => ({ name: worldId, cells: () => filmCells(worldId) })),
});
