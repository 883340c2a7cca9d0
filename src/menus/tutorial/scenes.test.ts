/*
 * Plays the tutorial's scenes without a picture and asserts, at chosen seconds, what the
 * simulation then holds. `check` starts a run and hands the scene's promise an `until` that steps
 * it on to a time, so the assertions read the demo between two steps. One demo serves the scenes
 * at all rates and in both directions of the rectangle, so a run meets what the run before has
 * left. The last two tests cover the search for a rectangle and the reuse of the demo between
 * looks.
 */
import { describe, expect, test } from "vitest";
import { GRID, setGridSize } from "../../core/tuning";
import { translateIn } from "../../i18n/translate";
import { hasBoost } from "../../sim/entity";
import type { MatchEntity, Point } from "../../sim/types";
import { buildTutorialDemo, type TutorialDemo, tutorialDemoFor } from "./demo";
import { edgePoint, findHomeRect, fitHomeRect, innerHalfCells, innerRow } from "./homeRect";
import { startScene, stepScene } from "./sceneRun";
import { captionAt, TUTORIAL_SCENES, type TutorialSceneName } from "./scenes";
import { TEST_LOOK } from "./testLook";

const cellOf = ({ cx, cy }: MatchEntity): Point => ({ x: cx, y: cy });

function expectCaptured({ s, me, home }: TutorialDemo): void {
  expect(cellOf(me)).toEqual(home.home);
  expect([s.captures, me.trail.length, s.owner[home.far.y * GRID.w + home.far.x]]).toEqual([1, 0, me.id]);
}

/** What each scene has to show; `until` plays it on to a time. */
const PROMISES: Record<TutorialSceneName, (demo: TutorialDemo, until: (time: number) => void) => void> = {
  howToPlay({ me, home }, until) {
    // Just before the cue at 0.9 that gives the player its speed, so it has to be standing at home
    // still.
    until(0.8);
    expect(cellOf(me)).toEqual(home.home);
    until(5.2);
    expect(cellOf(me)).toEqual(home.far);
    expect(me.trail.length).toBeGreaterThan(10);
  },
  capture(demo, until) {
    until(7.2);
    expectCaptured(demo);
  },
  trailDanger({ s, me, rivals }, until) {
    // The rival gets its speed at 4.4, so the kill has to fall within the second that follows.
    until(4.4);
    expect(me.alive).toBe(true);
    until(5.4);
    expect([me.alive, me.killedBy, s.over]).toEqual([false, rivals[0].id, false]);
  },
  eliminated({ s, me, rivals, home }, until) {
    until(2.8);
    expect([rivals[0].alive, s.playerKOs]).toEqual([false, 1]);
    until(9.9);
    // The last point of the player's route, one cell beyond the row that the rival walks along.
    expect(cellOf(me)).toEqual({ x: edgePoint(home, 0.6).x, y: innerRow(home, 3) + home.sy });
    expect(hasBoost(me, "SHIELD")).toBe(true);
  },
  oneLife({ s, me, rivals: [, survivor] }, until) {
    until(3.2);
    expect(me.alive).toBe(false);
    // Watching begins with the cue at 7.6. The last look ends at 10.9, just before the scene
    // starts over at 11.
    for (const time of [7.7, 9, 10.4]) {
      until(time);
      const before = cellOf(survivor);
      until(time + 0.5);
      expect(s.spectateId).toBe(survivor.id);
      expect(cellOf(survivor)).not.toEqual(before);
      // Its trail ends under its feet, or it is just beginning a new one.
      expect(survivor.trail.at(-1) ?? survivor.cy * GRID.w + survivor.cx).toBe(
        survivor.cy * GRID.w + survivor.cx,
      );
    }
  },
  rushBox(demo, until) {
    until(2.4);
    expect([demo.s.boxesOpened, demo.s.powerUpsUsed]).toEqual([1, 1]);
    until(8.9);
    expectCaptured(demo);
  },
  rewards(demo, until) {
    const before = demo.s.coinsCollected;
    until(3);
    expect(demo.s.coinsCollected - before).toBeGreaterThanOrEqual(3);
    until(7.2);
    expectCaptured(demo);
  },
  dash(demo, until) {
    until(3.5);
    expect(hasBoost(demo.me, "SPEED") && demo.me.dashTimer > 0).toBe(true);
    until(8.4);
    expectCaptured(demo);
  },
  campaign(demo, until) {
    until(5);
    expect(demo.rivals[0].trail.length).toBeGreaterThan(12);
    until(10.9);
    expectCaptured(demo);
  },
  io(demo, until) {
    const owners = (side: number) =>
      new Set(innerHalfCells(demo.home, 2, side).map((cell) => demo.s.owner[cell]));
    // The player's capture has to be read before the claims at 8 and 9.6 hand the two inner halves
    // to the rivals.
    until(7.9);
    expectCaptured(demo);
    until(9.7);
    expect([owners(1), owners(-1)]).toEqual(demo.rivals.map(({ id }) => new Set([id])));
  },
};

function check(demo: TutorialDemo, name: TutorialSceneName, rate: number): void {
  const run = startScene(demo, TUTORIAL_SCENES[name]);
  // `startScene` leaves the clock at the scene's duration, so this step makes the restart. Without
  // it `until(0.8)` in a scene of 8 seconds would return at once and read what the run before has
  // left.
  stepScene(run, 1 / rate);
  PROMISES[name](demo, (time) => {
    // Times have to ascend and stay below the duration: there the clock falls back to 0, and the
    // loop would never end.
    while (run.clock < time) stepScene(run, 1 / rate);
  });
}

const NAMES = Object.keys(TUTORIAL_SCENES) as TutorialSceneName[];

describe("the scenes", () => {
  // As in the book, each one finds what the one before has left.
  const demo = buildTutorialDemo(TEST_LOOK);

  test.each(NAMES)("%s keeps its promise at 60, 30 and 20 steps a second", (name) => {
    for (const rate of [60, 30, 20]) check(demo, name, rate);
    const scene = TUTORIAL_SCENES[name];
    for (const [from, key] of scene.captions) {
      expect(captionAt(scene, from)).toBe(key);
      expect(translateIn("en", key)).not.toBe(key);
    }
    expect(captionAt(scene, scene.duration)).toBeNull();
  });

  test("the dash takes its corners at every slow rate", () => {
    // Below 30 steps a second `stepScene` cuts a step in two: at a rate of 20, 0.05 s becomes two
    // slices of 0.025 s.
    for (let rate = 20; rate < 30; rate += 0.25) check(demo, "dash", rate);
  });

  test("they play on a rectangle that opens toward -x too", () => {
    const home = fitHomeRect(demo.s, demo.home.home, 12, 9, -1, -1)!;
    // The copy swaps only the rectangle; the match, the player and the rivals are the same objects
    // as before.
    for (const name of NAMES) check({ ...demo, home }, name, 30);
  });
});

test("a world without room at its spawn points gives a small rectangle, and one without land a point", () => {
  const { s } = buildTutorialDemo(TEST_LOOK);
  s.world.land.fill(0);
  expect(findHomeRect(s).corners).toEqual([s.world.spawns[0]]);
  // `fill` excludes its end, so the land spans x 5 to 11 and y 5 to 10. These 7 by 6 cells count
  // as `w` 6 and `h` 5.
  for (let y = 5; y <= 10; y++) s.world.land.fill(1, y * GRID.w + 5, y * GRID.w + 12);
  expect(findHomeRect(s)).toMatchObject({ home: { x: 5, y: 5 }, w: 6, h: 5 });
});

test("colours repaint the one world, another hat builds anew, and the grid is the demo's each time", () => {
  const demo = tutorialDemoFor(TEST_LOOK);
  const base = demo.rivals[0].base;
  setGridSize(180);
  // The player takes a rival's colour here, so the rivals have to be repainted as well to stay
  // distinct.
  expect(tutorialDemoFor({ ...TEST_LOOK, base })).toBe(demo);
  expect([GRID.w, demo.me.base]).toEqual([120, base]);
  expect(demo.rivals.map((rival) => rival.base)).not.toContain(base);
  expect(tutorialDemoFor({ ...TEST_LOOK, hat: "crown" })).not.toBe(demo);
});
