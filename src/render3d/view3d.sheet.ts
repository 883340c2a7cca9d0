/*
 * Builds a sheet of still pictures that set the 3D view beside the 2D one, or beside itself under
 * other conditions. Helpers make a match state by playing, by placing the player or by handing out
 * land. cell3d then films that state in a short-lived view and copies the last frame into the
 * sheet. The states are made inside the draw callbacks, so the work waits until a cell is drawn.
 */
import { type SheetCell, type SheetPage, sheet } from "../core/sheet";
import { removeText, writeText } from "../core/storage";
import { GRID } from "../core/tuning";
import { drawStill, startMatch } from "../render2d/frame.sheet";
import type { Ctx } from "../scenery/types";
import { steerPlayer, withSeed } from "../sim/lab/headless";
import { stepMatch } from "../sim/match";
import { setOwner } from "../sim/territory";
import type { MatchState } from "../sim/types";
import { WORLD_THEMES } from "../sim/world/themes";
import { type TestView, withTestView } from "./testView";

const STEP = 1 / 30;
const PHONE = [236, 510] as const;
const DESKTOP = [720, 450] as const;
const WORLDS_A_PAGE = 6;

/**
 * Changes the state that it is given and returns the same one. With seconds equal to STEP it makes
 * exactly one step, which afterCapture relies on.
 */
export function playFor(state: MatchState, seconds: number): MatchState {
  for (let time = 0; time < seconds; time += STEP) {
    steerPlayer(state, STEP);
    stepMatch(state, STEP);
  }
  return state;
}

/**
 * Sets the cell along with the position, because the two must agree: x = 4.7 gives cx = 4.
 */
export function standAt(state: MatchState, x: number, y: number): void {
  Object.assign(state.entities[0], { free: true, px: x, py: y, cx: Math.floor(x), cy: Math.floor(y) });
}

/** Shows the last frame that `film` draws. */
function cell3d(label: string, [w, h]: readonly number[], film: (view: TestView) => void): SheetCell {
  // The scale of the sheet's context serves as the pixel ratio, so the 3D picture has as many
  // pixels as the place it fills.
  const draw = (ctx: Ctx): void =>
    withTestView({ w, h, dpr: ctx.getTransform().a }, (view) => {
      film(view);
      // This has to happen inside the callback: the renderer is disposed of as soon as it returns.
      ctx.drawImage(view.renderer.canvas, 0, 0, w, h);
    });
  return { label, w, h, bleed: true, draw };
}

/** One moment in both views. */
export function bothViews(label: string, size: readonly number[], moment: () => MatchState): SheetCell[] {
  const [w, h] = size;
  // The moment is made anew for each view under the same seed, so that both show the same match
  // and neither gets a state that the other has used.
  return [
    cell3d(`${label}, 3D`, size, (view) => view.draw(withSeed(1, moment))),
    { label: `${label}, 2D`, w, h, bleed: true, draw: (ctx) => drawStill(ctx, withSeed(1, moment), w, h) },
  ];
}

function worldPages(name: string, size: readonly number[]): SheetPage[] {
  const worlds = Object.keys(WORLD_THEMES);
  // The last page takes what is left: eight worlds would give a page of six and one of two.
  return Array.from({ length: Math.ceil(worlds.length / WORLDS_A_PAGE) }, (_, page) => ({
    name: `${name}${page + 1}`,
    cells: () =>
      worlds
        .slice(page * WORLDS_A_PAGE, (page + 1) * WORLDS_A_PAGE)
        .flatMap((id) => bothViews(id, size, () => playFor(startMatch(id), 14))),
  }));
}

/** Four lands that touch, one of each pattern. */
function twins(state = startMatch("summer")): MatchState {
  standAt(state, 60, 60);
  for (let y = 52; y < 68; y++) {
    for (let x = 46; x < 74; x++) {
      // A slanted line parts left from right and the row y = 60 parts top from bottom. Cell (58,
      // 62) gives -2 + 1 = -1, so it is on the left, and its row adds 2: id 2.
      const id = (x - 60 + (y - 60) / 2 < 0 ? 0 : 1) + (y < 60 ? 0 : 2);
      state.entities[id].marker = id;
      // Keeps the cells within an ellipse of 13 by 7 cells around the player.
      if (Math.hypot((x - 60) / 13, (y - 60) / 7) < 1) setOwner(state, y * GRID.w + x, id);
    }
  }
  return state;
}

/** The same lands, taken after the first frame, under a value of the debug switch that decides who draws them. */
function takeTwins(view: TestView, drawnBy: string): void {
  const state = startMatch("summer");
  standAt(state, 60, 60);
  // The switch is set just for the first frame and removed again before the land changes hands, so
  // that it does not reach the cells drawn later.
  writeText("r3d.terr", drawnBy);
  view.draw(state);
  removeText("r3d.terr");
  twins(state);
  for (let frame = 0; frame < 5; frame++) view.draw(state);
}

/** So many seconds after a large capture. */
function afterCapture(seconds: number): MatchState {
  const state = startMatch("summer");
  // Plays step by step, to stop right at the first wave with a reach of 7 or more. No wave counts
  // as 0, and after 1800 steps, a minute of play, the search ends anyway.
  for (let frame = 0; frame < 1800 && (state.paintWave?.reach ?? 0) < 7; frame++) playFor(state, STEP);
  // Moves the effects clock alone: the wave ages while the match stands still.
  state.fxTime += seconds;
  return state;
}

/** After a walk that has stepped the ground's window over both wraps of its texture, and as painted in one piece. */
function walkAcrossWrap(worldId: string): SheetCell[] {
  // Every walk ends at (90, 72), so the two pictures can be compared. From 45 away it starts at
  // (45, 36) and draws 91 frames, while from 0 it draws a single one.
  const walkFrom = (cellsAway: number) => (view: TestView) => {
    const state = startMatch(worldId);
    for (let away = cellsAway; away >= 0; away -= 0.5) {
      standAt(state, 90 - away, 72 - 0.8 * away);
      view.draw(state);
    }
  };
  return [
    cell3d(`${worldId}, walked`, [170, 560], walkFrom(45)),
    cell3d(`${worldId}, in one piece`, [170, 560], walkFrom(0)),
  ];
}

/** Where the land comes nearest to the map's western edge. */
function westCoast(worldId: string): MatchState {
  const state = startMatch(worldId);
  let x = 0;
  // Gives a negative number when column x has no land, as findIndex then returns -1. Otherwise the
  // whole part is the row of the northernmost land there, and the fraction is x / GRID.w.
  const rowOfLand = () =>
    state.world.land.findIndex((land, cell) => land === 1 && cell % GRID.w === x) / GRID.w;
  // Needs a world with some land, since the first column that has any ends the search.
  while (rowOfLand() < 0) x++;
  standAt(state, x, rowOfLand());
  return state;
}

/** Water under a gradient of light, lava, sky and space. */
const SURROUNDINGS = ["sunset", "volcano", "cloud", "cosmic"];

export default sheet({
  title: "The 3D view",
  pages: (): SheetPage[] => [
    ...worldPages("phone", PHONE),
    ...worldPages("desktop", DESKTOP),
    { name: "land", scale: 2, cells: () => bothViews("patterns", DESKTOP, twins) },
    {
      name: "taken",
      cells: () => ["shader", "canvas"].map((by) => cell3d(by, DESKTOP, (view) => takeTwins(view, by))),
    },
    {
      name: "wave",
      cells: () =>
        [0.05, 0.15, 0.3, 0.7].flatMap((t) => bothViews(`${t} s`, [360, 360], () => afterCapture(t))),
    },
    { name: "wrap", cells: () => SURROUNDINGS.flatMap(walkAcrossWrap) },
    { name: "edges", cells: () => SURROUNDINGS.flatMap((id) => bothViews(id, DESKTOP, () => westCoast(id))) },
  ],
});
