/*
 * Stages match situations and hands them, through `bothViews`, to the pages of a sheet. Still
 * scenes take a world id and return a prepared state, while events change a match that is already
 * under way. The film strip replays its event in a new match for each moment shown. Matches start
 * only inside callbacks, so nothing is simulated while the module loads.
 */
import { secondsSinceLoad } from "../core/clock";
import { type SheetCell, sheet } from "../core/sheet";
import { startMatch } from "../render2d/frame.sheet";
import { shipPoses } from "../scenery/ships/ships";
import { eliminateEntity } from "../sim/eliminate";
import { entityPosition } from "../sim/entity";
import { claimPickup } from "../sim/pickups";
import { tryDash } from "../sim/steering";
import type { MatchEntity, MatchState, Pickup } from "../sim/types";
import { bothViews, playFor, standAt } from "./view3d.sheet";

const SQUARE = [320, 320];
const WIDE = [484, 400];

/** Plays until the player is well outside its land. */
function outside(worldId = "summer"): MatchState {
  const state = startMatch(worldId);
  // At most 300 steps of 0.1 s, or 30 s of play; a trail still shorter than 12 by then is returned
  // as it is.
  for (let tries = 0; tries < 300 && state.entities[0].trail.length < 12; tries++) playFor(state, 0.1);
  return state;
}

/** Four winding trails, one for each marker. */
function windingTrails(worldId: string): MatchState {
  const state = outside(worldId);
  const { x, y } = entityPosition(state.entities[0]);
  state.entities.slice(1, 5).forEach((entity, marker) => {
    // The four trails share one curve, shifted by 4.5 each time (y - 8, y - 3.5, y + 1, y + 5.5),
    // so they never cross.
    const row = y - 8 + 4.5 * marker;
    const points = Array.from({ length: 40 }, (_, i) => [x - 12 + i / 4, row + 1.5 * Math.sin(i / 5)]);
    // The entity is shown at the last point, x - 2.25, so that it stands at the end of its trail.
    const [px, py] = points[39];
    Object.assign(entity, {
      marker,
      remote: true,
      shownX: px,
      shownY: py,
      trail: [0],
      trailPts: points.flat(),
    });
  });
  return state;
}

/** Follows the bot with the most corners in its trail, which it walks cell by cell. */
function botsTrail(worldId: string): MatchState {
  const state = playFor(startMatch(worldId), 14);
  // A corner is a cell reached by another step than the cell before: 5, 6, 7, 107 has steps 1, 1,
  // 100, hence one corner.
  const corners = ({ trail }: MatchEntity) =>
    trail.filter((cell, i) => i > 1 && cell - trail[i - 1] !== trail[i - 1] - trail[i - 2]).length;
  // `slice` leaves out the player and makes a copy, so sorting doesn't reorder the entities of the
  // match.
  state.spectateId = state.entities.slice(1).sort((a, b) => corners(b) - corners(a))[0].id;
  return state;
}

/** Every kind of pickup in each of its phases. */
function allPickups(worldId: string): MatchState {
  const state = startMatch(worldId);
  standAt(state, 60, 60);
  const kinds = [{ kind: "COIN" }, { kind: "COIN", big: true }, { kind: "BOX" }, { kind: "HUNT" }] as const;
  // Columns at x 51 to 69 and rows at y 54 to 66 put the player, at 60, 60, in the middle.
  state.pickups = kinds.flatMap((kind, column) =>
    [0, 1, 2, 3].map((row) => ({ ...kind, x: 51 + 6 * column, y: 54 + 4 * row, p: 1.6 * row, taken: false })),
  );
  return state;
}

function nearShips(worldId: string): MatchState {
  const state = startMatch(worldId);
  // Reads the pose for the present moment, and needs a world with at least one ship.
  const [{ x, y }] = shipPoses(state.world, secondsSinceLoad());
  standAt(state, x + 5, y - 2);
  return state;
}

function capture(state: MatchState): void {
  // Gives up after 1800 frames, a minute of play.
  for (let frame = 0; frame < 1800 && !state.paintWave; frame++) playFor(state, 1 / 30);
}

function knockOut(state: MatchState): void {
  const [player, victim] = state.entities;
  const { x, y } = entityPosition(player);
  Object.assign(victim, {
    free: true,
    px: x + 3,
    py: y + 2,
    cx: player.cx + 3,
    cy: player.cy + 2,
    protect: 0,
  });
  eliminateEntity(state, victim, true, player);
}

function openBox(state: MatchState): void {
  const { x, y } = entityPosition(state.entities[0]);
  // This box never joins `state.pickups`; it is claimed directly.
  const box: Pickup = { kind: "BOX", x: x + 2, y: y + 1, p: 0, taken: false };
  claimPickup(state, state.entities[0], box);
}

/**
 * The keys serve as page names and captions.
 */
const EVENTS = { capture, knockOut, dash: (state: MatchState) => void tryDash(state.entities[0]), openBox };

function filmStrip(name: string, happen: (state: MatchState) => void): SheetCell[] {
  return [0.1, 0.3, 0.6].flatMap((seconds) =>
    bothViews(`${name}, ${seconds} s`, SQUARE, () => {
      const state = outside();
      happen(state);
      return playFor(state, seconds);
    }),
  );
}

const inWorlds = (worldIds: string[], moment: (worldId: string) => MatchState): SheetCell[] =>
  worldIds.flatMap((id) => bothViews(id, WIDE, () => moment(id)));

export default sheet({
  title: "Trails, pickups, ships and effects in 3D",
  pages: () => [
    {
      name: "trails",
      scale: 1.5,
      cells: () => [...inWorlds(["volcano"], windingTrails), ...inWorlds(["summer"], botsTrail)],
    },
    { name: "pickups", scale: 1.5, cells: () => inWorlds(["summer", "cosmic"], allPickups) },
    { name: "ships", scale: 1.5, cells: () => inWorlds(["pirate", "heroes"], nearShips) },
    ...Object.entries(EVENTS).map(([name, happen]) => ({
      name,
      scale: 1.5,
      cells: () => filmStrip(name, happen),
    })),
  ],
});
