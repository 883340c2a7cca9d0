/*
 * Checks where entities start and come back, on small text boards where `.` is land and `~` is
 * water. Each test builds a fresh state, shapes it by hand with owners, trails, hazards or spawn
 * points, then looks at the chosen place or at the cells that changed hands. Random searches are
 * mostly held to distance bounds, not to exact points. The tests share one seeded generator, so a
 * change in the draws of one shifts the points that later ones get.
 */
import { expect, test } from "vitest";
import { seededRandom } from "../../core/random";
import { boardText, standAt, testBoard } from "../lab/testBoard";
import { setOwner } from "../territory";
import { layTrailCell } from "../trail";
import type { MatchState, Point } from "../types";
import { pickRespawnPoint, respawnAway, respawnEntity, spawnAtSlot } from "./spawn";
import { findSpawnPoint, findTeamSpawnPoint } from "./spawnSearch";
import { growStartTerritory, placeEntityAt } from "./startLand";

/** Open land of `w` by `h` cells. */
const field = (w: number, h = w) => Array.from({ length: h }, () => ".".repeat(w));
const distance = (a: Point, b: Point) => Math.sqrt((a.x - b.x) ** 2 + (a.y - b.y) ** 2);
const random = seededRandom(3);

/** Gives the cells of a rectangle to an entity. */
function own(state: MatchState, id: number, x0: number, y0: number, w: number, h: number): void {
  // Works for square boards only: 3600 cells give a width of 60.
  const width = Math.sqrt(state.owner.length);
  for (let y = y0; y < y0 + h; y++) for (let x = x0; x < x0 + w; x++) setOwner(state, y * width + x, id);
}

test("whoever comes back keeps away from rivals and from the places before", () => {
  const state = testBoard(field(150), 3);
  const [player, rival] = state.entities;
  standAt(rival, 75, 75);
  player.kos = 2;
  state.coins = 50;
  const places: Point[] = [];
  for (let life = 0; life < 8; life++) {
    // Taken before the call, which moves the player and rewrites `ioPast`.
    const before = [...player.ioPast, { x: player.cx, y: player.cy }].slice(-6);
    const point = respawnAway(state, player, random);
    expect(distance(point, { x: 75, y: 75 })).toBeGreaterThanOrEqual(21);
    for (const place of before) expect(distance(point, place)).toBeGreaterThanOrEqual(18);
    expect(player).toMatchObject({ alive: true, kos: 0, protect: 2.5, cx: point.x, cy: point.y, cells: 49 });
    places.push(point);
  }
  expect(player.ioPast).toHaveLength(6);
  expect(player.ioPast.at(-1)).toEqual(places.at(-1));
  // The coins go because this entity is the player; a rival's comeback leaves the tallies alone.
  expect([state.coins, state.aliveCount]).toEqual([0, 3]);
});

test("a solo start shuns land, trails, boxes and hazards", () => {
  const state = testBoard(field(60), 2);
  standAt(state.entities[0], 0, 59);
  standAt(state.entities[1], 0, 59);
  own(state, 1, 0, 50, 10, 10);
  layTrailCell(state, state.entities[1], 50 * 60 + 50);
  state.pickups.push({ x: 30.5, y: 40.5, kind: "BOX", taken: false, p: 0 });
  state.spawnHazards = () => [{ x: 45, y: 30, r: 8 }];
  for (let i = 0; i < 20; i++) {
    const point = findSpawnPoint(state, random);
    expect(point.x < 19 && point.y > 40).toBe(false);
    // Strict, because the vacancy disc of radius 9 includes its rim: a trail exactly 9 cells away
    // already rules a point out.
    expect(distance(point, { x: 50, y: 50 })).toBeGreaterThan(9);
    expect(distance(point, { x: 30.5, y: 40.5 })).toBeGreaterThanOrEqual(10);
    // The rim of a hazard counts as outside: at distance 8 the depth is 1 - 8 / 8 = 0.
    expect(distance(point, { x: 45, y: 30 })).toBeGreaterThanOrEqual(8);
  }
});

test("nobody starts on a small island", () => {
  // The disc of radius 6 has 113 cells, short of the 120 that a land mass needs. With `extra` at
  // 13, the row and one new dam cell make it 127.
  const island = (extra: number) =>
    field(25).map((row, y) =>
      [...row].map((_, x) => ((x - 12) ** 2 + (y - 12) ** 2 <= 36 || (y === 20 && x < extra) ? "." : "~")),
    );
  const startOn = (extra: number) => {
    const rows = island(extra);
    // A dam joins the extra row to the disc.
    if (extra > 0) for (const y of [18, 19]) rows[y][12] = ".";
    const state = testBoard(rows.map((row) => row.join("")));
    state.world.spawns = [{ x: 1, y: 1 }];
    standAt(state.entities[0], 0, 0);
    return findSpawnPoint(state, random, { ignore: state.entities[0] });
  };
  // No cell qualifies, so the search ends at the first spawn point, though that is water here.
  expect(startOn(0)).toEqual({ x: 1, y: 1 });
  expect(startOn(13)).toEqual({ x: 12, y: 12 });
});

test("a full map still has a place for everybody", () => {
  const state = testBoard(field(40), 3);
  // With no vacant cell left, the newcomer's 49 cells can only come out of these 1600.
  own(state, 1, 0, 0, 40, 40);
  const newcomer = state.entities[2];
  respawnEntity(state, newcomer, random);
  expect(newcomer.cells).toBe(49);
});

test("teams start amid their land, off their mates and far from rivals", () => {
  const state = testBoard(field(80), 4);
  const [player, mate, rival] = state.entities;
  // Together with a team, this flag sends `respawnEntity` to the team search and keeps old land.
  state.keepTerritory = true;
  for (const { id } of state.entities) state.entities[id].team = id === 2 ? "red" : "blue";
  standAt(player, 20, 20);
  standAt(mate, 20, 40);
  standAt(rival, 60, 40);
  own(state, 1, 0, 0, 40, 80);
  own(state, 2, 40, 0, 40, 80);
  for (let i = 0; i < 10; i++) {
    const point = findTeamSpawnPoint(state, "blue", random, { ignore: player });
    // The square around a start reaches 7 cells and may hold no rival land, which begins at column
    // 40: 32 + 7 = 39 still fits.
    expect(point.x).toBeLessThan(33);
    expect(distance(point, { x: 20, y: 40 })).toBeGreaterThanOrEqual(6);
  }

  const cells = player.cells;
  const good = { x: 20, y: 60 };
  expect(respawnEntity(state, player, random, { prefer: good })).toEqual(good);
  // The old land stays, so the new disc adds to it; its cells come from the mate.
  expect(player.cells).toBe(cells + 49);
  // Now 15 cells from the preferred point, one less than the 16 wanted from rivals.
  standAt(rival, 35, 60);
  expect(respawnEntity(state, player, random, { prefer: good })).not.toEqual(good);
  expect(pickRespawnPoint(state, player, random).x).toBeLessThan(33);
});

test("a team start shuns hazards, and takes the edge of one where all land is dangerous", () => {
  const state = testBoard(field(60));
  const [player] = state.entities;
  state.keepTerritory = true;
  player.team = "blue";
  own(state, 0, 0, 0, 30, 60);
  const startsFrom = (r: number) => {
    state.spawnHazards = () => [{ x: 20, y: 30, r }];
    return Array.from({ length: 10 }, () => distance(respawnAway(state, player, random), { x: 20, y: 30 }));
  };
  expect(Math.min(...startsFrom(25))).toBeGreaterThanOrEqual(25);
  // Radius 90 covers the whole board, so depth decides: each cell outwards gains about 11 points.
  // The farthest candidate, (52, 7), is 39.4 cells away.
  expect(Math.min(...startsFrom(90))).toBeGreaterThan(35);
});

test("slots wrap around the world's spawn points", () => {
  const state = testBoard(field(40));
  state.world.spawns = [10, 15, 20, 25].map((x) => ({ x, y: 20 }));
  // With four points, slot -1 wraps to index 3 and slot 9 to index 1.
  const slots = [-1, 9, 2].map((slot) => spawnAtSlot(state, state.entities[0], slot).x);
  expect(slots).toEqual([25, 15, 20]);
});

test("a start takes land only from whoever has plenty and no protection", () => {
  const takes = (cells: number, protect: number) => {
    const state = testBoard(field(12), 2);
    const [newcomer, holder] = state.entities;
    own(state, 1, 0, 0, 12, 12);
    // Overrides the real count of 144, as `startLand` judges plenty by this field.
    holder.cells = cells;
    holder.protect = protect;
    placeEntityAt(state, newcomer, { x: 6, y: 6 });
    return newcomer.cells;
  };
  // A holder must have more than 49 cells left before each loss: with 50 it gives up one, with 49
  // none.
  expect([takes(144, 0), takes(50, 0), takes(49, 0), takes(144, 1)]).toEqual([49, 1, 0, 0]);
});

test("scarce land is taken whole, across water too", () => {
  const state = testBoard(["..~~~~~~", "..~~~~~~", "~~~~~~..", "~~~~~~.."]);
  const [entity] = state.entities;
  entity.home = { x: 0, y: 0 };
  growStartTerritory(state, entity);
  // The far corner (7, 3) is 7.6 cells from home, so the growing radius takes it at 8, within its
  // limit of 12.
  expect(boardText(state, 8)).toEqual(["00~~~~~~", "00~~~~~~", "~~~~~~00", "~~~~~~00"]);
});
