/*
 * Plays many short loops out of a player's own land with a shaky thumb and checks that each of
 * them ends at home. For every start that has enough land around it, the player walks out, turns
 * to one side and then aims at the point where it left. Steering goes through applyPadSteering
 * before each step of moveFree, as a real drag would. One seeded random source feeds the places,
 * the shapes and the trembling, so the order of the calls to it decides what is played.
 */
import { expect, test } from "vitest";
import { seededRandom } from "../../core/random";
import { setGridSize } from "../../core/tuning";
import { withSeed } from "../../sim/lab/headless";
import { standAt } from "../../sim/lab/testBoard";
import { createMatch } from "../../sim/match";
import { moveFree } from "../../sim/movement";
import { clearBoard, paintStartDisc } from "../../sim/territory";
import type { MatchEntity, Point } from "../../sim/types";
import { isClearLand } from "../../sim/world/land";
import { applyPadSteering } from "./steering";

const STEP = 1 / 60;
const random = seededRandom(11);

/** A thumb that trembles by up to 8 degrees. */
function steerThumb(player: MatchEntity, angle: number): void {
  const shaken = angle + ((random() * 2 - 1) * 8 * Math.PI) / 180;
  applyPadSteering(player, { x: 60 * Math.cos(shaken), y: 60 * Math.sin(shaken) });
}

test("a loop that is steered back to where it began is a capture", () => {
  setGridSize(120);
  const ends = { home: 0, fell: 0, lost: 0 };
  for (const worldId of ["summer", "volcano", "candy", "space"]) {
    const config = { worldId, bots: 0, boxes: false, color: { base: "#ff0000", light: "#ff8080" } };
    const state = withSeed(1, () => createMatch(config));
    const player = state.entities[0];
    for (let loop = 0; loop < 800; loop++) {
      const home = { x: 10 + Math.floor(random() * 100), y: 10 + Math.floor(random() * 100) };
      // Skipped places count nowhere, so the number of loops played is below the 800 tries per
      // world. The check for more than 300 at the end makes sure that enough are left.
      if (!isClearLand(state.world.land, home.x, home.y, 14)) continue;
      clearBoard(state);
      player.home = home;
      player.alive = true;
      paintStartDisc(state, player);
      standAt(player, home.x, home.y);

      const out = random() * 2 * Math.PI;
      // A quarter turn to the left or the right of the way out.
      const side = out + (random() < 0.5 ? 1 : -1) * (Math.PI / 2);
      const away = 0.3 + random() * 0.4;
      const across = away * (0.5 + 0.5 * random());
      player.heading = out;
      let door: Point | null = null;
      let seconds = 0;
      // The clock starts with the trail, so the way through the own land costs nothing. With 0.4
      // for away and 0.3 for across, the player goes out until 0.4 seconds, sideways until 0.7 and
      // then back. An empty trail ends the loop only once a door is known, since it is empty at
      // the start too.
      while (player.alive && seconds < 5 && (!door || player.trail.length > 0)) {
        const back = door && Math.atan2(door.y - player.py, door.x - player.px);
        steerThumb(player, seconds < away ? out : seconds < away + across ? side : (back ?? out));
        // Kept from before the step: the step that lays the first trail has already left the land,
        // and the door is the last place ahead of it.
        const { px, py } = player;
        moveFree(state, player, STEP);
        if (player.trail.length > 0) {
          door ??= { x: px, y: py };
          seconds += STEP;
        }
      }
      ends[!player.alive ? "fell" : seconds < 5 ? "home" : "lost"]++;
    }
  }
  expect(ends.home).toBeGreaterThan(300);
  expect(ends).toMatchObject({ fell: 0, lost: 0 });
});
