/*
 * Draws an animated beach on two canvases that fill the window: the scene is redrawn frame by
 * frame, the front only when the size changes. showBeach owns the loop and its listeners, and the
 * component returns its cleanup from a layout effect. The loop stops by itself on a hidden page or
 * after one still picture under reduced motion, and wake starts it again.
 */
import { type ReactNode, useLayoutEffect, useRef } from "react";
import { canvasRatio } from "../../core/pixelRatio";
import { isPageHidden, pageHidden } from "../pageHidden";
import { REDUCED_MOTION } from "../reducedMotion";
import styles from "./BeachBackdrop.module.css";
import { type Beach, createBeach, drawBeach, paintFront } from "./beach";

/** Seconds on the beach's clock for players who want nothing to move. */
const STILL_TIME = 12;

/** A sunny island beach behind a whole page. */
export function BeachBackdrop(): ReactNode {
  const scene = useRef<HTMLCanvasElement>(null);
  const front = useRef<HTMLCanvasElement>(null);
  useLayoutEffect(() => showBeach(scene.current!, front.current!), []);
  return (
    <div aria-hidden className={styles.beach}>
      <canvas ref={scene} />
      <canvas ref={front} />
    </div>
  );
}

/** Keeps both canvases filled until the returned function is called. */
function showBeach(scene: HTMLCanvasElement, front: HTMLCanvasElement): (() => void) | undefined {
  const ctx = scene.getContext("2d", { alpha: false });
  const frontCtx = front.getContext("2d");
  if (!ctx || !frontCtx) return;
  const ratio = canvasRatio();
  const reducedMotion = matchMedia(REDUCED_MOTION);
  let beach: Beach;
  let frame = 0;

  function draw(time: number): void {
    // Returns without asking for another frame; the pageHidden subscription wakes the loop later.
    if (isPageHidden()) return;
    drawBeach(ctx!, beach, reducedMotion.matches ? STILL_TIME : time / 1000);
    if (!reducedMotion.matches) frame = requestAnimationFrame(draw);
  }

  function wake(): void {
    // Cancelling first keeps a single loop running, however often wake is called.
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(draw);
  }

  function resize(): void {
    const { innerWidth: w, innerHeight: h } = window;
    beach = createBeach(w, h, ratio);
    for (const canvas of [scene, front]) {
      // Setting a size wipes the canvas, so the front is painted after this. A width of 801 at
      // ratio 1.5 gives 1201 pixels.
      canvas.width = Math.floor(w * ratio);
      canvas.height = Math.floor(h * ratio);
    }
    paintFront(frontCtx!, beach);
    wake();
  }

  // Creates the beach before the first frame can draw it.
  resize();
  window.addEventListener("resize", resize);
  reducedMotion.addEventListener("change", wake);
  const unfollow = pageHidden.subscribe(wake);
  return () => {
    cancelAnimationFrame(frame);
    window.removeEventListener("resize", resize);
    reducedMotion.removeEventListener("change", wake);
    unfollow();
  };
}
