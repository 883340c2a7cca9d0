import { type ReactNode, useEffect, useRef, useState } from "react";
import { clamp } from "../../core/numbers";
import { canvasRatio } from "../../core/pixelRatio";
import type { NamedLook } from "../../data/catalogue/look";
import { useI18n } from "../../i18n/I18nProvider";
import type { TextKey } from "../../i18n/translate";
import { pausePreviews } from "../../render2d/previews/previews";
import { startVisibleFrames } from "../../shell/kit/visibleFrames";
import { tutorialDemoFor } from "./demo";
import { createScenePainter } from "./scenePicture";
import { startScene, stepScene } from "./sceneRun";
import { captionAt, TUTORIAL_SCENES, type TutorialSceneName } from "./scenes";
import styles from "./TutorialScene.module.css";

interface Props {
  scene: TutorialSceneName;
  /** Keep it the same object between renders: a new one starts the scene again. */
  look: NamedLook;
  /** The player in the middle, without caption and badge. */
  bare?: boolean;
}

/** Seconds; a stalled page must not make the scene jump. */
const LONGEST_STEP = 0.05;

/** Fills its parent with a looping scene of the real game. All scenes step one match: mount one at a time. */
export function TutorialScene({ scene, look, bare = false }: Props): ReactNode {
  const { t, dir } = useI18n();
  const canvas = useRef<HTMLCanvasElement>(null);
  const [caption, setCaption] = useState<TextKey | null>(null);
  useEffect(pausePreviews, []);
  useEffect(() => playScene(canvas.current!, scene, look, bare, setCaption), [scene, look, bare]);
  return (
    <div className={styles.scene} dir={dir}>
      <canvas ref={canvas} aria-hidden className={styles.picture} />
      {!bare && (
        <>
          <p className={styles.caption} aria-live="polite">
            {caption && t(caption)}
          </p>
          <span className={styles.badge}>{t("tutorial.realGameplay")}</span>
        </>
      )}
    </div>
  );
}

/** Plays until the returned function is called; `onCaption` hears the key of each new caption. */
function playScene(
  canvas: HTMLCanvasElement,
  name: TutorialSceneName,
  look: NamedLook,
  bare: boolean,
  onCaption: (key: TextKey | null) => void,
): (() => void) | undefined {
  const ctx = canvas.getContext("2d", { alpha: false });
  if (!ctx) return;
  const run = startScene(tutorialDemoFor(look), TUTORIAL_SCENES[name]);
  const paint = createScenePainter(ctx, run.demo, !bare);
  let last = performance.now();
  let caption: TextKey | null = null;
  return startVisibleFrames((now) => {
    stepScene(run, clamp((now - last) / 1000, 0, LONGEST_STEP));
    last = now;

    const w = Math.max(120, canvas.clientWidth);
    const h = Math.max(90, canvas.clientHeight);
    const ratio = canvasRatio();
    if (canvas.width !== Math.round(w * ratio)) canvas.width = Math.round(w * ratio);
    if (canvas.height !== Math.round(h * ratio)) canvas.height = Math.round(h * ratio);
    paint(w, h, ratio);
    canvas.toggleAttribute("data-painted", true);

    const key = captionAt(run.scene, run.clock);
    if (key !== caption) onCaption(key);
    caption = key;
  });
}
