/*
 * Measures two costs of the 3D ground and view in a browser, each against a limit: how often a
 * walk repaints the whole ground, and how many GPU objects are left over after changing worlds.
 * Both play seeded matches from `matchIn` and draw them through `withTestView`.
 */
import type { BenchRow } from "../../core/bench";
import { setGridSize } from "../../core/tuning";
import { steerPlayer, withSeed } from "../../sim/lab/headless";
import { createMatch, stepMatch } from "../../sim/match";
import type { MatchState } from "../../sim/types";
import { withTestView } from "../testView";

const VIEW = { w: 120, h: 160, dpr: 1 };

function matchIn(worldId: string): MatchState {
  // `createMatch` is given no size, so the grid must be set first.
  setGridSize(120);
  return createMatch({ color: { base: "#ff5ea8", light: "#ffa6d1" }, worldId, spawnSeed: 7, bots: 7 });
}

/** Walks twice around a circle of 100 cells, and counts the console's lines about it. */
function fullRepaints(): number {
  const { info } = console;
  let repaints = 0;
  // Counts the matching lines and swallows the others until the real function is put back.
  console.info = (line: string) => {
    if (line.startsWith("[3d] full ground")) repaints++;
  };
  const state = matchIn("summer");
  // A circumference of 100 cells gives a radius of about 15.9, well inside the map around its
  // middle at 60.
  const radius = 100 / (2 * Math.PI);
  withTestView(VIEW, ({ draw }) => {
    for (let walked = 0; walked <= 200; walked += 0.5) {
      const angle = walked / radius;
      const at = { px: 60 + radius * Math.cos(angle), py: 60 + radius * Math.sin(angle) };
      // The player is put in place directly; the match itself is never stepped here.
      Object.assign(state.entities[0], { free: true, ...at });
      draw(state);
    }
  });
  console.info = info;
  return repaints;
}

function growthOverWorlds(): number {
  return withTestView(VIEW, ({ renderer, draw }) => {
    const alive = ["summer", "volcano", "pirate", "cloud", "summer"].map((worldId) => {
      // Some seconds of play bring trails, pickups and effects into view.
      withSeed(1, () => {
        const state = matchIn(worldId);
        // Eight seconds of play, drawn five times, at every 48th step.
        for (let frame = 1; frame <= 240; frame++) {
          steerPlayer(state, 1 / 30);
          stepMatch(state, 1 / 30);
          if (frame % 48 === 0) draw(state);
        }
      });
      const { textures, geometries } = renderer.stats();
      return textures + geometries;
    });
    // The first and last worlds are the same, so the difference is what the changes left behind,
    // not what another world needs.
    return alive[4] - alive[0];
  });
}

export default [
  { name: "full repaints in a walk of 200 cells", unit: "times", limit: 1, run: fullRepaints },
  { name: "textures and geometries after five worlds", unit: "more", limit: 5, run: growthOverWorlds },
] satisfies BenchRow[];
