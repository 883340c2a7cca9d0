/*
 * Runs the search for the post on two arena matches with different seeds and compares the results,
 * then checks distances, coast and a field without land.
 */
import { expect, test } from "vitest";
import { withSeed } from "../../sim/lab/headless";
import type { MatchState } from "../../sim/types";
import { waterDistance } from "../../sim/world/land";
import { arenaField } from "./config";
import { nearestDistance } from "./placement";
import { pickShopSpot } from "./shopSpot";
import { arenaMatch } from "./testArena";

const RUN = "0b0e6c1e-52a4-4d0b-9a53-7c1f3e1d2a77";

test("every client finds the same post in all ten stages, by a coast, and the first revive moves it far", () => {
  const [mine, theirs] = [1, 2].map((seed) => withSeed(seed, () => arenaMatch(`u:${seed}`)));
  const places = new Set<number>();
  for (let stage = 1; stage <= 10; stage++) {
    const postsOn = (game: MatchState) =>
      [0, 1, 2, 3].map((revives) => pickShopSpot(RUN, stage, revives, arenaField(game), game.world.spawns)!);
    const posts = postsOn(mine);
    expect(postsOn(theirs)).toEqual(posts);
    // Only this pair is bound to be apart: a later post keeps its distance from a spot that was
    // itself searched without a predecessor, and that need not be the post before it.
    expect(nearestDistance([posts[0]], posts[1].x, posts[1].y)).toBeGreaterThanOrEqual(170 / 3);
    for (const { x, y } of posts) {
      places.add(x);
      expect([3, 4, 5, 6, 7]).toContain(waterDistance(arenaField(mine), x, y, 7));
      expect(nearestDistance(mine.world.spawns, x, y)).toBeGreaterThanOrEqual(16);
    }
  }
  expect(places.size).toBe(40);
});

test("without land there is no post", () => {
  // With two revives the search for the previous spot finds nothing either.
  expect(pickShopSpot(RUN, 1, 2, { land: new Uint8Array(3600), w: 60, h: 60 }, [])).toBeNull();
});
