/** The frame loop that every match page shares. */

import { setAlarm } from "../core/alarm";
import { probeBegin, probeEnd, probeFrameEnd, probeFrameStart } from "../core/frameProbe";
import { createSettleDetector } from "../core/pacing";
import { canvasRatio } from "../core/pixelRatio";
import type { Viewport } from "../render2d/types";
import {
  playBoxOpen,
  playCaptureChime,
  playCoin,
  playKo,
  playPowerUp,
  playRisingRun,
} from "../shell/audio/effects";
import { bumpHudTick } from "../shell/kit/hudTick";
import type { MatchRenderer } from "../shell/matchRenderer";
import type { MatchState } from "../sim/types";

/** A stalled page must not make the match jump. */
const LONGEST_STEP = 0.05;
const HUD_SECONDS = 0.1;
/** A page that has drawn nothing for so long is hidden, or as good as. */
const UNSEEN_MS = 1000;
/** More new cells than these in one frame are a capture. */
const CAPTURE_CELLS = 4;

export interface MatchLoop {
  /** The page's own canvas, for the 2D picture. */
  canvas: HTMLCanvasElement;
  match: MatchState;
  renderer: MatchRenderer;
  /** What `dt` seconds mean for the match. `steady` once the frames come evenly, so that a cover may go. */
  step(dt: number, steady: boolean): void;
  /** The session's share of the frame, after the step. */
  net?(dt: number): void;
  /** Judges the match after each picture. */
  check(): void;
  /**
   * About once a second while no frames come. Neither the others nor the player's reward wait for the page to be seen
   * again; but nothing may be concluded from a match that stands still here.
   */
  unseen?(): void;
}

/** Runs until the returned function is called. */
export function startMatchLoop({ canvas, match, renderer, step, net, check, unseen }: MatchLoop): () => void {
  const ctx = canvas.getContext("2d", { alpha: false });
  if (!ctx) return () => {};
  const viewport: Viewport = { w: 0, h: 0, dpr: 1 };
  const soundTallies = createTallySounds(match);
  const settles = createSettleDetector();
  let fits = false;
  let steady = false;
  let hudTime = 0;
  let last = performance.now();
  let frame = requestAnimationFrame(tick);
  let stopBeat = unseen ? setAlarm(beat, UNSEEN_MS) : undefined;

  function measure(): void {
    viewport.w = window.innerWidth;
    viewport.h = window.innerHeight;
    viewport.dpr = canvasRatio();
    fits = false;
  }

  function fitCanvas(): void {
    const { w, h, dpr } = viewport;
    const width = Math.floor(w * dpr);
    const height = Math.floor(h * dpr);
    // Even the same size would wipe the picture of the match before, and the first frame may not be drawn.
    if (canvas.width !== width) canvas.width = width;
    if (canvas.height !== height) canvas.height = height;
    canvas.style.width = `${w}px`;
    canvas.style.height = `${h}px`;
    fits = true;
  }

  function tick(now: number): void {
    // First of all: a painter that throws must not stop the match.
    frame = requestAnimationFrame(tick);
    probeFrameStart(now);
    const dt = Math.max(0, Math.min(LONGEST_STEP, (now - last) / 1000));
    last = now;

    probeBegin("step");
    step(dt, steady);
    probeEnd("step");
    probeBegin("net");
    net?.(dt);
    probeEnd("net");
    soundTallies();

    probeBegin("draw");
    if (!fits && !renderer.use3d) fitCanvas();
    renderer.drawFrame(ctx!, match, viewport, dt);
    probeEnd("draw");
    steady ||= settles(now);

    hudTime += dt;
    if (hudTime > HUD_SECONDS) {
      hudTime = 0;
      bumpHudTick();
    }
    check();
    probeFrameEnd();
  }

  function beat(): void {
    stopBeat = setAlarm(beat, UNSEEN_MS);
    if (performance.now() - last > UNSEEN_MS) unseen?.();
  }

  measure();
  window.addEventListener("resize", measure);
  return () => {
    stopBeat?.();
    cancelAnimationFrame(frame);
    window.removeEventListener("resize", measure);
  };
}

/** Sounds for what the local player has collected, opened, knocked out and captured since the last call. */
function createTallySounds(match: MatchState): () => void {
  const player = match.entities[0];
  let { boxesOpened, coinsCollected, playerKOs, aonTakeovers } = match;
  let { cells } = player;
  let mission = match.ioMissions?.active;
  return () => {
    if (match.boxesOpened > boxesOpened) {
      playBoxOpen();
      playPowerUp(match.reveal?.kind);
    }
    if (match.coinsCollected > coinsCollected) playCoin();
    if (match.playerKOs > playerKOs) playKo();
    // A takeover brings land in every frame of its sweep.
    if (player.cells > cells + CAPTURE_CELLS && match.aonSweeps.length === 0) playCaptureChime();
    if (match.aonTakeovers > aonTakeovers) playRisingRun();
    if (match.ioMissions?.active && !mission) playBoxOpen();
    mission = match.ioMissions?.active;
    // A new life starts the tallies again at 0.
    ({ boxesOpened, coinsCollected, playerKOs, aonTakeovers } = match);
    ({ cells } = player);
  };
}
