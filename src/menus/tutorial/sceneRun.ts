/** Plays a scene on the demo, over and over. */
import { stepMatch } from "../../sim/match";
import { appendShownTrailPoint, clearTrail } from "../../sim/trail";
import type { MatchEntity } from "../../sim/types";
import { drivePlayer, resetTutorialDemo, stepRivalRoute, type TutorialDemo } from "./demo";
import type { TutorialSceneDef } from "./scenes";

export interface SceneRun {
  demo: TutorialDemo;
  scene: TutorialSceneDef;
  /** Seconds since the scene began. */
  clock: number;
  /** How many of its cues have fired. */
  fired: number;
}

/** Seconds. In a longer slice a dash could cross two cells, and miss the corner between them. */
const LONGEST_SLICE = 1 / 30;

/** Its first step resets the demo, whatever the scene before has left behind. */
export function startScene(demo: TutorialDemo, scene: TutorialSceneDef): SceneRun {
  return { demo, scene, clock: scene.duration, fired: 0 };
}

export function stepScene(run: SceneRun, dt: number): void {
  const slices = Math.max(1, Math.ceil(dt / LONGEST_SLICE));
  for (let n = 0; n < slices; n++) {
    run.clock += dt / slices;
    if (run.clock >= run.scene.duration) restart(run);
    drive(run);
    stepMatch(run.demo.s, dt / slices);
    extendTrailLine(run.demo.me);
  }
}

/** Drawn from its cells alone, the trail would begin a little way off the land that it leaves. */
function extendTrailLine(me: MatchEntity): void {
  if (me.trail.length > 0 && me.trailPts.length === 0) {
    me.trailPts.push(me.cx + 0.5 - me.dir.x, me.cy + 0.5 - me.dir.y);
  }
  appendShownTrailPoint(me);
}

function restart(run: SceneRun): void {
  run.clock = 0;
  run.fired = 0;
  resetTutorialDemo(run.demo);
  run.scene.setup(run.demo);
}

function drive(run: SceneRun): void {
  const { demo, scene, clock } = run;
  const { cues } = scene;
  while (run.fired < cues.length && cues[run.fired][0] <= clock) cues[run.fired++][1](demo);
  drivePlayer(demo);
  for (let n = 0; n < demo.rivals.length; n++) {
    const rival = demo.rivals[n];
    const route = demo.routes[n + 1];
    if (stepRivalRoute(demo.s, rival, route) || n !== scene.circling) continue;
    // A cell joins a trail only once. On a second lap the trail would not grow, and its line would run straight from
    // the old end to the rival.
    clearTrail(demo.s, rival);
    route.i = 0;
    stepRivalRoute(demo.s, rival, route);
  }
}
