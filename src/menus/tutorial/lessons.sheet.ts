import { type SheetCell, sheet } from "../../core/sheet";
import { translateIn } from "../../i18n/translate";
import { tutorialDemoFor } from "./demo";
import { createScenePainter } from "./scenePicture";
import { type SceneRun, startScene, stepScene } from "./sceneRun";
import { TUTORIAL_SCENES, type TutorialSceneDef } from "./scenes";
import { TEST_LOOK } from "./testLook";

const STEP = 1 / 30;
/** Seconds that the eye takes from a new caption to the picture. */
const GLANCE = 0.2;

/** A picture at each change of caption and one at the end; each plays on from the one before. */
function sceneCells(name: string, scene: TutorialSceneDef): SheetCell[] {
  let run: SceneRun | null = null;
  const moments = scene.captions.map(([from, key]) => [from + GLANCE, translateIn("en", key)] as const);
  return [...moments, [scene.duration - GLANCE, "(the end)"] as const].map(([time, caption]) => ({
    label: `${name} ${time.toFixed(1)} s: ${caption}`,
    w: 330,
    h: 250,
    bleed: true,
    draw(ctx, w, h, setTime) {
      const ratio = ctx.getTransform().a;
      run ??= startScene(tutorialDemoFor(TEST_LOOK), scene);
      const paint = createScenePainter(ctx, run.demo, true);
      do {
        stepScene(run, STEP);
        setTime(run.demo.s.time);
        paint(w, h, ratio);
      } while (run.clock < time);
    },
  }));
}

const page = (from: number, to: number) => ({
  name: `${from}-${to}`,
  cells: () =>
    Object.entries(TUTORIAL_SCENES)
      .slice(from - 1, to)
      .flatMap(([name, scene]) => sceneCells(name, scene)),
});

export default sheet({
  title: "The tutorial's scenes at each caption",
  pages: () => [page(1, 5), page(6, 10)],
});
