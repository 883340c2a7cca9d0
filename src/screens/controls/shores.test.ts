/*
 * Drives players against the shores of every world and counts how often they run into their own
 * line. Each life picks a wish, walks until it meets the shore, leans against it for a while and
 * then turns to a direction that is free. Two kinds of hands do the steering, one by drags and one
 * by keys, at four frame rates. The counts are compared only after all worlds, as shares of the
 * runs or turns, so a rare fall is tolerated while a broken rule is not.
 */
import { expect, test } from "vitest";
import { seededRandom } from "../../core/random";
import { GRID, setGridSize } from "../../core/tuning";
import { withSeed } from "../../sim/lab/headless";
import { standAt } from "../../sim/lab/testBoard";
import { createMatch } from "../../sim/match";
import { moveFree } from "../../sim/movement";
import { wrapAngle } from "../../sim/steering";
import { clearBoard } from "../../sim/territory";
import type { MatchEntity, MatchState } from "../../sim/types";
import { isClearLand } from "../../sim/world/land";
import { WORLD_THEMES } from "../../sim/world/themes";
import { applyPadSteering, createKeySteering } from "./steering";

const random = seededRandom(5);
const pick = <T>(values: readonly T[]): T => values[Math.floor(random() * values.length)];
/** Radians, up to so many degrees to either side. */
const shake = (degrees: number): number => ((random() * 2 - 1) * degrees * Math.PI) / 180;

/** How a player steers: called before each frame, with the seconds since the wish began. */
interface Hand {
  wishes: readonly number[];
  steer(player: MatchEntity, wish: number, seconds: number): void;
}

const EIGHTHS = Array.from({ length: 8 }, (_, i) => (i * Math.PI) / 4);

/** A thumb that trembles. */
function thumb(): Hand {
  return {
    wishes: Array.from({ length: 8 }, () => shake(180)),
    // The trembling is drawn anew for each frame, around a wish that stays the same.
    steer(player, wish) {
      const angle = wish + shake(8);
      applyPadSteering(player, { x: 60 * Math.cos(angle), y: 60 * Math.sin(angle) });
    },
  };
}

/** Fingers on keys, which press and release one after the other. */
function fingers(): Hand {
  const keys = createKeySteering();
  const held = new Set<string>();
  let next = 0;
  return {
    wishes: EIGHTHS,
    steer(player, wish, seconds) {
      // Only the timing starts over with a new wish. The held keys stay down, so the keys of the
      // last wish are released one by one among the new presses.
      if (seconds === 0) next = 0;
      // Rounding turns a wish into one key per axis or none. At 45 degrees both parts are 0.71 and
      // give "d" and "s", as y grows downward; at 0 degrees they are 1 and 0 and give "d" alone.
      // The empty string matches no key in the list below.
      const wanted = new Set([
        ["a", "", "d"][Math.round(Math.cos(wish)) + 1],
        ["w", "", "s"][Math.round(Math.sin(wish)) + 1],
      ]);
      // Keys change 10 to 50 milliseconds apart, whatever the frame rate. A frame of 1/20 second
      // can therefore hold several changes, and a frame of 1/120 often none.
      for (; next <= seconds; next += 0.01 + random() * 0.04) {
        const changes = ["a", "d", "w", "s"].filter((key) => wanted.has(key) !== held.has(key));
        if (changes.length === 0) return;
        const key = pick(changes);
        if (held.delete(key)) keys.up(key, player);
        else keys.down(key, held.add(key) && player);
      }
    },
  };
}

const isInland = ({ world }: MatchState, x: number, y: number): boolean =>
  isClearLand(world.land, Math.floor(x), Math.floor(y), 1);

/** Whether the next eight cells are land without the player's own line. */
function isFree(state: MatchState, { px, py, trailPts }: MatchEntity, angle: number): boolean {
  for (let reach = 0.5; reach < 8; reach += 0.5) {
    const x = px + Math.cos(angle) * reach;
    const y = py + Math.sin(angle) * reach;
    if (!isInland(state, x, y)) return false;
    // The points lie in the array as x, y, x, y. The last 20 numbers, which are ten points, are
    // left out, because they are so close to the player that no direction would be free.
    for (let i = 0; i < trailPts.length - 20; i += 2) {
      if (Math.hypot(trailPts[i] - x, trailPts[i + 1] - y) < 1.2) return false;
    }
  }
  return true;
}

/** Seeded, so each run is the same. Falls are counted as players meet them: on the way, while pushing, and in a turn. */
test("shores turn nobody into their own line, whatever the frame rate", () => {
  setGridSize(120);
  const count = { runs: 0, lost: 0, fellLeaning: 0, turns: 0, fellTurning: 0, obeyed: 0 };
  for (const worldId of Object.keys(WORLD_THEMES)) {
    const config = { worldId, boxes: false, color: { base: "#ff0000", light: "#ff8080" } };
    const state = withSeed(1, () => createMatch(config));
    const player = state.entities[0];
    for (let life = 0; life < 100; life++) {
      // The rate changes with each life and the hand after every four, so eight lives in a row go
      // through all pairs of the two.
      const dt = 1 / [20, 40, 60, 120][life % 4];
      const hand = life % 8 < 4 ? thumb() : fingers();
      /** Steers for so many seconds, or until `done`; false when the player fell. */
      const run = (wish: number, seconds: number, done = () => false): boolean => {
        // Time starts at 0 on each call, which is what tells the hand that a new wish begins. A
        // player who has fallen is not moved any more.
        for (let time = 0; time < seconds && player.alive && !done(); time += dt) {
          hand.steer(player, wish, time);
          moveFree(state, player, dt);
        }
        return player.alive;
      };

      const x = Math.floor(random() * GRID.w);
      const y = Math.floor(random() * GRID.h);
      if (!isClearLand(state.world.land, x, y, 3)) continue;
      clearBoard(state);
      standAt(player, x, y);
      player.alive = true;

      // In a count-in the first wish turns the player at once.
      const ahead = pick(hand.wishes);
      player.aimFree = true;
      hand.steer(player, ahead, 0);
      // At 0 seconds the fingers get to change one key at most. A full second lets them finish the
      // rest, so the player starts out with the whole wish.
      hand.steer(player, ahead, 1);
      player.aimFree = false;
      count.runs++;
      // Looks one cell ahead in the direction of the wish, not of the heading, which may differ.
      const isAtShore = () => !isInland(state, player.px + Math.cos(ahead), player.py + Math.sin(ahead));
      // Lost are those who fell on the way and those who met no shore within 15 seconds.
      if (!run(ahead, 15, isAtShore) || !isAtShore()) count.lost++;
      else {
        const leaning = random() * 3;
        // The wish wavers by up to 20 degrees every 0.3 seconds. For fingers on a diagonal this
        // can lift a key: 45 degrees becoming 25 has a sine of 0.42, which rounds to 0.
        for (let time = 0; time < leaning; time += 0.3) run(ahead + shake(20), 0.3);
        if (!player.alive) count.fellLeaning++;
      }

      const wish = hand.wishes.find((angle) => isFree(state, player, angle));
      if (!player.alive || wish === undefined) continue;
      const { px, py } = player;
      count.turns++;
      if (!run(wish, 0.7)) count.fellTurning++;
      // Compares the way really covered in 0.7 seconds with the wish. Anything within 45 degrees
      // to either side counts as obeyed.
      const way = Math.atan2(player.py - py, player.px - px);
      if (player.alive && Math.abs(wrapAngle(way - wish)) < Math.PI / 4) count.obeyed++;
    }
  }
  // Without enough turns the shares below would say little.
  expect(count.turns).toBeGreaterThan(700);
  expect(count.lost).toBe(0);
  expect(count.fellLeaning / count.runs).toBeLessThan(1 / 500);
  expect(count.fellTurning / count.turns).toBeLessThan(1 / 500);
  expect(count.obeyed / count.turns).toBeGreaterThan(0.97);
});
