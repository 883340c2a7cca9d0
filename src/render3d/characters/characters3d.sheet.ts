/*
 * Builds test pictures of characters for looking at by eye: still crowds in three worlds or sizes,
 * and strips that follow one character through an action. A crowd comes from crowdMatch with
 * everyone on one spot, then parade spreads it over a grid and varies each member by its id. A
 * strip draws the same moments twice, from equally seeded matches, so that the 3D row and the 2D
 * row below it can be compared still by still.
 */
import { FACE_MOODS } from "../../art/characters/types";
import { type SheetCell, sheet } from "../../core/sheet";
import { drawStill } from "../../render2d/frame.sheet";
import { withSeed } from "../../sim/lab/headless";
import type { MatchEntity, MatchState } from "../../sim/types";
import { withTestView } from "../testView";
import { bothViews } from "../view3d.sheet";
import { crowdMatch, standAt } from "./testCrowd";

/**
 * Dealt out by id, so they repeat after five characters. They include an empty name, a wide one
 * and one written from right to left.
 */
const NAMES = ["Mia", "HappyPanda1234", "", "WWWWWWWWWWWWWWWW", "נועה"];

/** Rows of characters round the player, who is in the middle. */
function parade(count: number, first: number, worldId?: string): MatchState {
  const state = crowdMatch(count, first, worldId);
  // Both numbers are odd, so that a column has the player in it: 21 characters fill 7 columns and
  // 3 rows, 45 fill 9 and 5.
  const columns = count > 30 ? 9 : 7;
  const rows = Math.ceil(count / columns);
  for (const entity of state.entities) {
    const { id } = entity;
    // Shifts id 0 to the middle place and wraps the rest round. With 21 characters it gets place
    // 10, which is column 3 of 7 and row 1 of 3, so both offsets are 0.
    const place = (id + Math.floor(count / 2)) % count;
    const [column, row] = [
      (place % columns) - (columns - 1) / 2,
      Math.floor(place / columns) - (rows - 1) / 2,
    ];
    standAt(
      entity,
      (29 / columns) * column,
      (16 / rows) * row,
      Math.PI / 2 + [0, 0.6, 0, -1.5, 0, 3][id % 6],
    );
    Object.assign(entity, {
      name: NAMES[id % NAMES.length],
      mood: FACE_MOODS[id % FACE_MOODS.length],
      aonLeader: id % 4 === 0,
    });
    // Ids 2, 5, 8 and 11 get SHIELD, FREEZE, SHIELD and SPEED, then it starts over. Each copied
    // entity has its own boosts object, so this changes no other.
    if (id % 3 === 2) entity.boosts[(["SHIELD", "FREEZE", "SHIELD", "SPEED"] as const)[id % 4]] = 5;
  }
  return state;
}

const WIDE = [730, 440];
const STILLS = 6;
const STILL = 122;
const VIEW = 393;

/** The middle of the view at even times, in 3D above and in 2D below. `act` sets the player for a time. */
function filmStrip(
  label: string,
  seconds: number,
  act: (player: MatchEntity, time: number) => void,
): SheetCell {
  const draw: SheetCell["draw"] = (ctx) => {
    const dpr = ctx.getTransform().a;
    const flat = document.createElement("canvas");
    flat.width = flat.height = VIEW * dpr;
    const film = (row: number, show: (state: MatchState) => HTMLCanvasElement): void => {
      // One match serves a whole row, so `act` has to set all that differs between two times.
      const state = withSeed(1, () => crowdMatch(1, 4));
      for (let still = 0; still < STILLS; still++) {
        // Dividing by one less than the number of stills puts the first at 0 and the last at
        // exactly `seconds`.
        state.fxTime = (seconds * still) / (STILLS - 1);
        act(state.entities[0], state.fxTime);
        // The source is cut in canvas pixels, hence `dpr`, while the target is in the layout
        // pixels of the scaled context.
        const [corner, side] = [(dpr * (VIEW - STILL)) / 2, dpr * STILL];
        ctx.drawImage(
          show(state),
          corner,
          corner - 20 * dpr,
          side,
          side,
          still * STILL,
          row * STILL,
          STILL - 1,
          STILL - 1,
        );
      }
    };
    withTestView({ w: VIEW, h: VIEW, dpr }, (view) =>
      film(0, (state) => {
        view.draw(state);
        return view.renderer.canvas;
      }),
    );
    film(1, (state) => {
      const surface = flat.getContext("2d")!;
      surface.setTransform(dpr, 0, 0, dpr, 0, 0);
      drawStill(surface, state, VIEW, VIEW);
      return flat;
    });
  };
  return { label, w: STILLS * STILL, h: 2 * STILL, bleed: true, draw };
}

export default sheet({
  title: "Characters in 3D",
  pages: () => [
    { name: "parade", scale: 2, cells: () => bothViews("summer", WIDE, () => parade(21, 0)) },
    { name: "dark", scale: 2, cells: () => bothViews("volcano", WIDE, () => parade(21, 21, "volcano")) },
    { name: "crowded", cells: () => bothViews("more than there are cells", WIDE, () => parade(45, 60)) },
    {
      name: "film",
      scale: 2,
      cells: () => [
        filmStrip("a knock-out", 1, (player, deathT) =>
          Object.assign(player, { alive: deathT === 0, deathT }),
        ),
        filmStrip("a dash in a curve", 0.6, (player, time) => {
          // Falls from 0.55 to -0.05, so the last still shows the moment after the dash.
          player.dashTimer = 0.55 - time;
          // A circle of 3 cells radius. The heading -5t is the tangent, so the character faces the
          // way it moves.
          standAt(player, 3 * Math.sin(5 * time), 3 * Math.cos(5 * time), -5 * time);
        }),
      ],
    },
  ],
});
