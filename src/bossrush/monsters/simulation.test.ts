/*
 * Steps the monster simulation and checks where its monsters are laid, whom they hunt, and when
 * they shoot. The arena serves the test of whole stages; single monsters stand on a plain without
 * water, where distances and angles are easy to set. Contacts and the projectile pool are tested
 * here too, apart from any match.
 */
import { expect, test } from "vitest";
import { seededRandom } from "../../core/random";
import type { MonsterKind } from "../../sim/types";
import { isLandAt } from "../../sim/world/land";
import { arenaField } from "./config";
import { monsterTouching, trailCutter } from "./contacts";
import { nearestDistance } from "./placement";
import { ProjectilePool } from "./projectiles";
import { MonsterSim, speedOf } from "./simulation";
import { STAGE_PLANS } from "./stagePlans";
import { arenaMatch } from "./testArena";

const STEP = 1 / 60;
const PLAIN = { land: new Uint8Array(100 * 100).fill(1), w: 100, h: 100 };

/** One rested monster of stage 1 in the middle of a plain. */
function lone(kind: MonsterKind) {
  const sim = new MonsterSim();
  sim.begin({ ...STAGE_PLANS[1], monsters: [{ kind, count: 1 }] }, PLAIN, [], seededRandom(1));
  // The middle replaces whatever place the stage gave it, so a player at 50 + away is exactly that
  // many cells off.
  return { sim, monster: Object.assign(sim.monsters[0], { x: 50, y: 50, cool: 0 }) };
}

test("every stage is laid clear of the players, and its monsters never leave the land", () => {
  const game = arenaMatch();
  const field = arenaField(game);
  const { spawns } = game.world;
  // The game places players by who and what is near, mostly apart from the world's spawn points.
  const players = [-25, 0, 25].map((x) => ({ x: spawns[0].x + x, y: spawns[0].y, huntable: true }));
  const sim = new MonsterSim();
  const counts = Object.values(STAGE_PLANS).map((plan) => {
    sim.begin(plan, field, spawns, seededRandom(plan.stage), players);
    const laid = sim.monsters.filter(({ active }) => active);
    // A wraith cuts trails, so placement goes on looking for a spot with more room from the
    // players; the other kinds take the first that keeps the common clearance.
    expect(
      laid.filter(({ kind, x, y }) => nearestDistance(players, x, y) < (kind === "wraith" ? 38 : 16)),
    ).toEqual([]);
    for (let time = 0; time < 60; time += 0.05) sim.step(0.05, field, players);
    expect(laid.filter(({ x, y }) => !isLandAt(field, x, y))).toEqual([]);
    return laid.length;
  });
  // Integer keys come out in ascending order, so the counts run from stage 1 to stage 10.
  expect(counts).toEqual([10, 14, 18, 22, 24, 28, 29, 30, 32, 32]);
});

// The rows at 0 cells have no direction to the player, and must still give the full chasing speed
// and not NaN. The protected player at 5 cells is nearer than the one chased at 9, yet is left
// alone.
test.each<[MonsterKind, number, boolean, string, number]>([
  ["splotch", 11, true, "ROAM", 4],
  ["splotch", 9, true, "CHASE", 5.4],
  ["splotch", 0, true, "CHASE", 5.4],
  ["splotch", 5, false, "ROAM", 4],
  ["ember", 14, true, "AIM", 0],
  ["ember", 0.9, true, "CHASE", 4.32],
  ["champion", 5, true, "CHASE", 5.13],
])("a %s with a player %d cells away (huntable: %s) is in %s", (kind, away, huntable, state, speed) => {
  const { sim, monster } = lone(kind);
  for (let i = 0; i < 2; i++) sim.step(STEP, PLAIN, [{ x: 50 + away, y: 50, huntable }]);
  expect(monster.state).toBe(state);
  expect(speedOf(monster)).toBeCloseTo(speed);
});

test("a shot follows its wind-up and flies to where the player stood, and a stun calls it off", () => {
  const shotsWithin = (seconds: number, stunAt = -1) => {
    const { sim } = lone("ember");
    const shots = [];
    for (let frame = 0; frame * STEP < seconds; frame++) {
      if (frame === stunAt) sim.stun(0, 0.7);
      // The player walks 1/20 cell a step, so an angle of exactly a quarter turn proves that the
      // aim was fixed at the start: by step 28 the player is already 1.4 cells to the side.
      sim.step(STEP, PLAIN, [{ x: 50 + frame / 20, y: 60, huntable: true }]);
      if (sim.firedCount > 0) shots.push({ ...sim.fired[0] });
    }
    return shots;
  };
  expect(shotsWithin(0.48)).toEqual([]);
  expect(shotsWithin(3)).toEqual([{ x: 50, y: 50, a: Math.PI / 2, kind: "fire" }]);
  // Step 10 is a sixth of a second in, before the 0.48 seconds in which no shot has left yet.
  expect(shotsWithin(1.2, 10)).toEqual([]);
});

test("a touch reaches as far as the kind, and only a wraith cuts a trail", () => {
  // Entity ids begin at 0, so an unowned cell has to be -1.
  const trails = new Int8Array(100 * 100).fill(-1);
  trails[50 * 100 + 50] = 3;
  const brute = lone("brute").sim.monsters;
  const wraith = lone("wraith").sim.monsters;
  // The answers are monster ids: 0 is the lone monster and -1 is none.
  expect([
    monsterTouching(brute, 52, 50),
    monsterTouching(wraith, 52, 50),
    monsterTouching(brute, 0, 0),
  ]).toEqual([0, -1, -1]);
  const cutter = (monsters: typeof brute, id: number) => trailCutter(monsters, trails, 100, 100, id);
  expect([cutter(wraith, 3), cutter(wraith, 0), cutter(brute, 3)]).toEqual([0, -1, -1]);
});

test("a projectile hits once, ends with its life, and its id is a repeat for six seconds", () => {
  const pool = new ProjectilePool();
  const flying = () => pool.list.filter(({ active }) => active).length;
  // One more than the pool holds: id 48 finds no room, but its time is noted all the same. The
  // rows are 5 cells apart, so that the point tested below is in reach of shot 0 alone.
  for (let id = 0; id < 49; id++) pool.spawn(id, 0, 5 * id, 0, "fire");
  pool.step(1);
  expect([pool.hitting(13.7, 0)?.shotId, pool.hitting(13.7, 0), flying()]).toEqual([0, null, 47]);
  pool.step(4.5);
  // The clock is at 5.5 and the pool has emptied, so only the noted time can refuse this shot. At
  // 6 the difference is no longer below the limit, and the same id flies.
  pool.spawn(48, 0, 0, 0, "fire");
  expect(flying()).toBe(0);
  pool.step(0.5);
  pool.spawn(48, 0, 0, 0, "fire");
  expect(flying()).toBe(1);
});
