/*
 * Measures how long the lane search for the pirate fleet takes. It calls `findShipLanes` directly
 * because `fleetFor` would keep the first plan for the world.
 */
import { type BenchRow, meanTime } from "../../core/bench";
import { setGridSize } from "../../core/tuning";
import { generateWorld } from "../../sim/world/generate";
import { findShipLanes } from "./shipLanes";
import { SHIP_FLEETS } from "./shipTables";

export default [
  {
    name: "lanes of the pirate fleet",
    limit: 250,
    run() {
      setGridSize(120);
      const world = generateWorld(7, 8, 7, "pirate");
      return meanTime(() => findShipLanes(world, SHIP_FLEETS.pirate!), 1000);
    },
  },
] satisfies BenchRow[];
