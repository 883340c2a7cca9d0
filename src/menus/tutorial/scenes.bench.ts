/*
 * Measures the mean time of a scene step of 1/60 s, and counts the distinct worlds behind looks
 * that differ only in their base colour.
 */
import { type BenchRow, meanTime } from "../../core/bench";
import { tutorialDemoFor } from "./demo";
import { startScene, stepScene } from "./sceneRun";
import { TUTORIAL_SCENES } from "./scenes";
import { TEST_LOOK } from "./testLook";

export default [
  {
    name: "tutorial step with its script, mean over the ten scenes",
    limit: 0.2,
    run() {
      const scenes = Object.values(TUTORIAL_SCENES);
      let sum = 0;
      for (const scene of scenes) {
        const run = startScene(tutorialDemoFor(TEST_LOOK), scene);
        sum += meanTime(() => stepScene(run, 1 / 60), 60);
      }
      return sum / scenes.length;
    },
  },
  {
    name: "tutorial worlds generated for 20 changes of colour",
    unit: "worlds",
    limit: 1,
    run() {
      const looks = Array.from({ length: 20 }, (_, n) => ({ ...TEST_LOOK, base: `#${20 + n}80c0` }));
      // The set compares worlds by identity, so 1 means that the 20 looks, `#2080c0` to `#3980c0`,
      // share one world object.
      return new Set(looks.map((look) => tutorialDemoFor(look).s.world)).size;
    },
  },
] satisfies BenchRow[];
