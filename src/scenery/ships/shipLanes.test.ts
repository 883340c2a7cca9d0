/*
 * Checks the lanes that a fleet gets and the places its ships pass through, first on a generated
 * world, then on a hand-made strip of water too narrow for sailing. The last test covers
 * `fleetFor`, which keeps refusing a world object it first met under another grid, though an equal
 * new one gets its ships. The grid size is shared state: it has to be set before lanes are
 * searched, and is put back after each test.
 */
import { afterEach, expect, test } from "vitest";
import { GRID, setGridSize } from "../../core/tuning";
import type { WorldMap } from "../../sim/types";
import { generateWorld } from "../../sim/world/generate";
import { findShipLanes, type Ship, shipMotion } from "./shipLanes";
import { fleetFor } from "./ships";
import { SHIP_FLEETS } from "./shipTables";

afterEach(() => setGridSize(120));

const pirateWorld = () => generateWorld(7, 8, 7, "pirate");

/** The places of a ship at every second of a round trip. */
function course(ship: Ship): { x: number; y: number }[] {
  return Array.from({ length: Math.ceil(2 * ship.leg) }, (_, second) => {
    // `shipMotion` fills one shared record, so the numbers are copied out; otherwise every entry
    // would show the last place.
    const { x, y } = shipMotion(ship, second);
    return { x, y };
  });
}

test("the pirate fleet sails on open water, each ship well away from the others", () => {
  const { land } = pirateWorld();
  const { ships } = findShipLanes(pirateWorld(), SHIP_FLEETS.pirate!);
  expect(ships.map(({ scale }) => scale)).toEqual([0.8, 0.74, 0.72, 0.68, 0.66, 0.62]);

  const courses = ships.map(course);
  ships.forEach((ship, i) => {
    // Lanes are at least 12 cells long and tilt by up to 0.2 radians, which leaves about 11.76
    // cells across.
    expect(ship.bx - ship.ax).toBeGreaterThan(11);
    // The hull, masts and mirror image, without the room around them.
    const [side, up, down] = [5 * ship.scale, 8 * ship.scale, 3.2 * ship.scale];
    const stranded = courses[i].filter(({ x, y }) => {
      const corners = [x - side, x + side].flatMap((cx) => [y - up, y, y + down].map((cy) => [cx, cy]));
      return corners.some(([cx, cy]) => land[Math.floor(cy) * GRID.w + Math.floor(cx)] !== 0);
    });
    expect(stranded).toEqual([]);

    for (const other of courses.slice(i + 1)) {
      const gaps = courses[i].flatMap((a) => other.map((b) => Math.hypot(a.x - b.x, a.y - b.y)));
      // Lanes are compared every other cell.
      expect(Math.min(...gaps)).toBeGreaterThan(11);
    }
  });
});

test("where no lane is long enough, ships lie at anchor next to the land", () => {
  setGridSize(40, 80);
  // The water at the right leaves a ship 10 cells to sail.
  const land = Uint8Array.from({ length: 40 * 80 }, (_, cell) => (cell % 40 < 19 ? 1 : 0));
  const { ships } = findShipLanes({ land } as WorldMap, { ships: 3, looks: ["pirate"], scales: [0.8] });
  expect(ships).toHaveLength(3);
  for (const ship of ships) {
    expect(ship.ax).toBe(ship.bx);
    // Column 19 is the first with water, so the ship's room begins right at the shore.
    expect(Math.floor(ship.ax - ship.hw)).toBe(19);
    expect(shipMotion(ship, 30)).toMatchObject({ speed: 0, width: 1 });
  }
});

test("a world first seen under another grid never gets its fleet", () => {
  const world = pirateWorld();
  setGridSize(180);
  expect(fleetFor(world)).toBeNull();
  setGridSize(120);
  expect(fleetFor(world)).toBeNull();
  expect(fleetFor(pirateWorld())?.ships).toHaveLength(6);
});
