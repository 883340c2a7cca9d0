import { type ReactNode, type RefObject, useEffect, useRef, useState } from "react";
import { canvasRatio } from "../../core/pixelRatio";
import { createLobbyScene, type LobbyScene } from "../../scenery/lobby/island";
import type { LobbyLayoutInput } from "../../scenery/lobby/islandLayout";
import { startVisibleFrames } from "../../shell/kit/visibleFrames";
import { isPageHidden } from "../../shell/pageHidden";
import { prefersReducedMotion } from "../../shell/reducedMotion";
import styles from "./LobbyBackdrop.module.css";
import { withSunRays } from "./sunRays";

interface Props {
  /** The pedestal that the islet lies under. */
  focusRef: RefObject<HTMLElement | null>;
  /** The menu is covered by a panel or a dialog. */
  paused?: boolean;
}

/** Fonts and the account may still move the pedestal: it is measured again after these milliseconds. */
const LATE_LAYOUTS = [700, 1400];
/** A window counts as resting after so many milliseconds; until then the old picture is stretched. */
const RESIZE_REST = 150;

/** On the body while light sweeps over PLAY. */
const SHINE_CLASS = "lobby-shine";
/** Milliseconds, as the two below. */
const FIRST_SHINE = 1200;
const SHINE_EVERY = 7000;
const SHINE_LASTS = 2300;

/** The living island behind the main menu. It moves only while somebody can see it. */
export function LobbyBackdrop({ focusRef, paused = false }: Props): ReactNode {
  const backdrop = useRef<HTMLDivElement>(null);
  const still = useRef<HTMLCanvasElement>(null);
  const rays = useRef<HTMLCanvasElement>(null);
  const moving = useRef<HTMLCanvasElement>(null);
  const front = useRef<HTMLCanvasElement>(null);
  const scene = useRef<LobbyScene>(null);
  const covered = useRef(paused);
  const [calm] = useState(prefersReducedMotion);

  useEffect(() => {
    const island = withSunRays(
      createLobbyScene(still.current!, moving.current!, front.current!),
      rays.current!,
    );
    scene.current = island;
    const stop = keepLaidOut(island, focusRef, () => backdrop.current?.classList.add(styles.painted));
    return () => {
      stop();
      island.dispose();
    };
  }, [focusRef]);

  useEffect(() => {
    covered.current = paused;
    if (!calm && !paused) return startVisibleFrames((time) => scene.current?.frame(time / 1000));
  }, [calm, paused]);

  useEffect(() => (calm ? undefined : runShine(covered)), [calm]);

  return (
    <div ref={backdrop} aria-hidden className={styles.backdrop}>
      <canvas ref={still} className={styles.layer} />
      <canvas ref={rays} className={styles.layer} />
      <canvas ref={moving} className={styles.layer} />
      <canvas ref={front} className={styles.front} />
    </div>
  );
}

function measure(focus: HTMLElement | null): LobbyLayoutInput {
  const { innerWidth: w, innerHeight: h } = window;
  const box = focus?.getBoundingClientRect();
  const stage = box?.width
    ? { focusX: box.left + box.width / 2, focusY: box.top + box.height / 2, stageW: box.width }
    : { focusX: w / 2, focusY: 0.62 * h, stageW: 120 };
  return { w, h, dpr: canvasRatio(), portrait: h >= w, ...stage };
}

/** Paints the island once the controls show, and anew whenever window or pedestal have really changed. Returns its stop. */
function keepLaidOut(scene: LobbyScene, focusRef: Props["focusRef"], onPainted: () => void): () => void {
  let laidOutFor = "";
  let stepping = 0;
  let resting = 0;

  function layOut(): void {
    const input = measure(focusRef.current);
    const { w, h, focusX, focusY, stageW } = input;
    const key = [w, h, focusX, focusY, stageW].map(Math.round).join("|");
    if (key === laidOutFor) return;
    laidOutFor = key;
    clearTimeout(stepping);
    step(scene.layout(input));
  }

  function step(steps: Iterator<void>): void {
    if (steps.next().done) {
      // Complete even where no frame follows.
      scene.frame(performance.now() / 1000);
      onPainted();
    } else {
      stepping = window.setTimeout(step, 0, steps);
    }
  }

  function layOutAtRest(): void {
    clearTimeout(resting);
    resting = window.setTimeout(layOut, RESIZE_REST);
  }

  // A timer set in a frame runs after that frame is on the screen.
  const firstFrame = requestAnimationFrame(() => {
    stepping = window.setTimeout(layOut);
  });
  const late = LATE_LAYOUTS.map((ms) => setTimeout(layOutAtRest, ms));
  const sizes = globalThis.ResizeObserver && new ResizeObserver(layOutAtRest);
  sizes?.observe(document.body);
  if (focusRef.current) sizes?.observe(focusRef.current);
  window.addEventListener("resize", layOutAtRest);
  return () => {
    cancelAnimationFrame(firstFrame);
    for (const timer of [stepping, resting, ...late]) clearTimeout(timer);
    sizes?.disconnect();
    window.removeEventListener("resize", layOutAtRest);
  };
}

/** A shine that nobody would see is skipped, not made up for. Returns its stop. */
function runShine(covered: RefObject<boolean>): () => void {
  const { classList } = document.body;
  let end = 0;

  function shine(): void {
    if (covered.current || isPageHidden()) return;
    classList.add(SHINE_CLASS);
    end = window.setTimeout(() => classList.remove(SHINE_CLASS), SHINE_LASTS);
  }

  const first = setTimeout(shine, FIRST_SHINE);
  const every = setInterval(shine, SHINE_EVERY);
  return () => {
    clearTimeout(first);
    clearInterval(every);
    clearTimeout(end);
    classList.remove(SHINE_CLASS);
  };
}
