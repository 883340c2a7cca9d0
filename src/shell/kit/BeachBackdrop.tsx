/*
 * Fills two canvases while the component is mounted: a scene drawn frame after frame, and a
 * vignette painted again only when the window changes size. resize builds the beach before wake
 * asks for a frame, so draw finds one ready. Under reduced motion each wake leads to a single
 * still frame instead of a loop.
 */
import { type ReactNode, useLayoutEffect, useRef } from "react";
import { isPageHidden, pageHidden } from "../pageHidden";
import styles from "./BeachBackdrop.module.css";
import { type Beach, createBeach, drawBeach, paintVignette } from "./beach";

/** Seconds on the beach's clock for players who want nothing to move. */
const STILL_TIME = 12;

/** A sunny island beach behind a whole page. */
export function BeachBackdrop(): ReactNode {
  const scene = useRef<HTMLCanvasElement>(null);
  const vignette = useRef<HTMLCanvasElement>(null);
  useLayoutEffect(() => showBeach(scene.current!, vignette.current!), []);
  return (
    <div aria-hidden className={styles.beach}>
      <canvas ref={scene} />
      <canvas ref={vignette} />
    </div>
  );
}

/** Keeps both canvases filled until the returned function is called. */
function showBeach(scene: HTMLCanvasElement, vignette: HTMLCanvasElement): (() => void) | undefined {
  const ctx = scene.getContext("2d", { alpha: false });
  const shade = vignette.getContext("2d");
  if (!ctx || !shade) return;
  const ratio = Math.min(2, window.devicePixelRatio || 1);
  const reducedMotion = matchMedia("(prefers-reduced-motion: reduce)");
  let beach: Beach;
  let frame = 0;

  function draw(time: number): void {
    // Returning here asks for no further frame, so a hidden page rests until wake starts the loop
    // again.
    if (isPageHidden()) return;
    drawBeach(ctx!, beach, reducedMotion.matches ? STILL_TIME : time / 1000);
    if (!reducedMotion.matches) frame = requestAnimationFrame(draw);
  }

  function wake(): void {
    // Dropping the pending frame first keeps two loops from running side by side.
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(draw);
  }

  function resize(): void {
    const { innerWidth: w, innerHeight: h } = window;
    beach = createBeach(w, h, ratio);
    scene.width = Math.floor(w * ratio);
    scene.height = Math.floor(h * ratio);
    // Setting a canvas's size wipes it, so the vignette is painted after this.
    vignette.width = w;
    vignette.height = h;
    paintVignette(shade!, w, h);
    wake();
  }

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
