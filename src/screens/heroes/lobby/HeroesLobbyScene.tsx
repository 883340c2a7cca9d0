import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import { canvasRatio } from "../../../core/pixelRatio";
import { useStore } from "../../../core/store";
import { createHeroesLobbyScene, type HeroesScene } from "../../../scenery/lobby/heroes/scene";
import { useMediaQuery } from "../../../shell/kit/useMediaQuery";
import { startVisibleFrames } from "../../../shell/kit/visibleFrames";
import { pageHidden } from "../../../shell/pageHidden";
import { REDUCED_MOTION } from "../../../shell/reducedMotion";
import styles from "./HeroesLobbyScene.module.css";

/** The second that the scene shows while nothing moves. */
const STILL_TIME = 7.5;
/** Milliseconds after a resize until the scene is laid out anew. Until then the old picture is stretched. */
const RESIZE_REST = 150;

/** The sunset behind the lobby. It stands still on a hidden page and for players who want less motion. */
export function HeroesLobbyScene(): ReactNode {
  const still = useRef<HTMLCanvasElement>(null);
  const moving = useRef<HTMLCanvasElement>(null);
  const scene = useRef<HeroesScene>(null);
  const calm = useMediaQuery(REDUCED_MOTION);
  const alive = !useStore(pageHidden) && !calm;
  const timeNow = useEffectEvent(() => (alive ? performance.now() / 1000 : STILL_TIME));

  useLayoutEffect(() => {
    const shown = createHeroesLobbyScene(still.current!, moving.current!);
    scene.current = shown;
    let size = "";
    let resting = 0;

    function layOut(): void {
      const { innerWidth: w, innerHeight: h } = window;
      if (size === `${w} ${h}`) return;
      size = `${w} ${h}`;
      shown.layout({ w, h, dpr: canvasRatio() });
      shown.frame(timeNow());
    }

    function onResize(): void {
      clearTimeout(resting);
      resting = window.setTimeout(layOut, RESIZE_REST);
    }

    layOut();
    window.addEventListener("resize", onResize);
    return () => {
      window.removeEventListener("resize", onResize);
      clearTimeout(resting);
      shown.dispose();
    };
  }, []);

  useEffect(() => {
    if (alive) return startVisibleFrames((time) => scene.current?.frame(time / 1000));
    scene.current?.frame(STILL_TIME);
  }, [alive]);

  return (
    <div aria-hidden className={styles.scene}>
      <canvas ref={still} />
      <canvas ref={moving} />
    </div>
  );
}
