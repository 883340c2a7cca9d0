/** Moving portraits in long lists: one GPU picture holds them all and is copied to their canvases. */
import type { SpriteContext } from "../../art/kit/bakeCache";
import { startVisibleFrames } from "../kit/visibleFrames";
import { isScrolling } from "./nearness";
import { drawPortrait, type Portrait } from "./portraitFit";

/** In the order in which they came near the visible part of the page. */
const liveCanvases = new Map<HTMLCanvasElement, Portrait>();

export function registerLiveCanvas(canvas: HTMLCanvasElement, portrait: Portrait): void {
  liveCanvases.set(canvas, portrait);
}

/** The still picture shows again. */
export function unregisterLiveCanvas(canvas: HTMLCanvasElement): void {
  liveCanvases.delete(canvas);
  delete canvas.dataset.drawn;
}

/** Notes what is drawn on it, for the GPU to draw later. */
export interface QuadRecorder extends SpriteContext {
  /** What was placed since the last reset. */
  quads: unknown[];
  /** Something was drawn that the GPU cannot repeat. */
  unsupported: boolean;
  /** Allows the records of earlier frames to be used again. */
  recycle(): void;
  /** Starts a new list under this transform. */
  reset(a: number, b: number, c: number, d: number, e: number, f: number): void;
  setTransform(a: number, b: number, c: number, d: number, e: number, f: number): void;
}

export interface LiveGpu {
  /** Shows what was drawn last. */
  canvas: HTMLCanvasElement | OffscreenCanvas;
  recorder: QuadRecorder;
  /** Clears a square picture of `side` pixels and draws the recorder's quads; false when it cannot. */
  draw(side: number): boolean;
  dispose(): void;
}

/** Portraits stand in a square of cells, so many each way. */
const COLUMNS = 4;
const SMALLEST_CELL = 32;
const LARGEST_CELL = 512;
/** Thirty pictures a second. Less by 2 ms, so that a screen's frame that comes a little early counts. */
const FRAME_MS = 1000 / 30 - 2;
const ALERT_CHECK_MS = 500;
/** A portrait's first frame bakes it: one a frame, and only this early in it, in milliseconds. */
const WARM_UP_MS = 3;
const WARM_KEYS = 400;

interface Placed {
  canvas: HTMLCanvasElement;
  /** Corner in the GPU's picture, in pixels. */
  x: number;
  y: number;
}

function isOffScreen(canvas: HTMLCanvasElement): boolean {
  const { top, bottom } = canvas.getBoundingClientRect();
  return bottom < 0 || top > innerHeight;
}

/** Records one portrait; false when the GPU cannot show it. */
function record(recorder: QuadRecorder, portrait: Portrait, { canvas, x, y }: Placed, time: number): boolean {
  const before = recorder.quads.length;
  const ratio = canvas.width / portrait.size;
  recorder.unsupported = false;
  recorder.setTransform(ratio, 0, 0, ratio, x, y);
  try {
    drawPortrait(recorder, portrait, time);
  } catch {
    recorder.unsupported = true;
  }
  if (recorder.unsupported) recorder.quads.length = before;
  return !recorder.unsupported;
}

/** Keeps the registered canvases moving until the returned function is called, which also frees the GPU. */
export function animateLiveCanvases(gpu: LiveGpu): () => void {
  const { recorder } = gpu;
  /** Keys of portraits that have been drawn here before. */
  const warm = new Set<string>();
  let drawnAt = Number.NEGATIVE_INFINITY;
  let alertCheckedAt = Number.NEGATIVE_INFINITY;
  let isAlertOpen = false;

  function isPaused(now: number): boolean {
    if (now - alertCheckedAt >= ALERT_CHECK_MS) {
      alertCheckedAt = now;
      isAlertOpen = document.querySelector('[role="alertdialog"]') !== null;
    }
    return isAlertOpen || isScrolling();
  }

  /** Records as many portraits as there are cells. */
  function placePortraits(cell: number, now: number): Placed[] {
    const start = performance.now();
    const placed: Placed[] = [];
    let hasWarmedUp = false;
    for (const [canvas, portrait] of liveCanvases) {
      if (placed.length === COLUMNS * COLUMNS) break;
      if (canvas.dataset.drawn && isOffScreen(canvas)) continue;
      if (!warm.has(portrait.key)) {
        if (hasWarmedUp || performance.now() - start > WARM_UP_MS) continue;
        hasWarmedUp = true;
        if (warm.size > WARM_KEYS) warm.clear();
        warm.add(portrait.key);
      }
      const slot = placed.length;
      const place = { canvas, x: (slot % COLUMNS) * cell, y: Math.floor(slot / COLUMNS) * cell };
      if (record(recorder, portrait, place, now / 1000 + 1)) placed.push(place);
      else delete canvas.dataset.drawn;
    }
    return placed;
  }

  function frame(now: number): void {
    if (now - drawnAt < FRAME_MS || liveCanvases.size === 0 || isPaused(now)) return;
    drawnAt = now;
    let cell = SMALLEST_CELL;
    for (const { width } of liveCanvases.keys()) cell = Math.max(cell, width);
    cell = Math.min(cell, LARGEST_CELL);
    recorder.recycle();
    recorder.reset(1, 0, 0, 1, 0, 0);
    const placed = placePortraits(cell, now);
    if (placed.length === 0 || !gpu.draw(COLUMNS * cell)) return;
    for (const { canvas, x, y } of placed) {
      const { width, height } = canvas;
      const ctx = canvas.getContext("2d")!;
      ctx.clearRect(0, 0, width, height);
      ctx.drawImage(gpu.canvas, x, y, width, height, 0, 0, width, height);
      canvas.dataset.drawn = "1";
    }
  }

  const stopFrames = startVisibleFrames(frame);
  return () => {
    stopFrames();
    for (const canvas of liveCanvases.keys()) delete canvas.dataset.drawn;
    gpu.dispose();
  };
}
