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

/** Seconds. After a stall the match must not jump. */
const LONGEST_STEP = 0.05;
const HUD_SECONDS = 0.1;
/** A page that has drawn no frame for so long counts as hidden. */
const UNSEEN_MS = 1000;
/** More new cells than these in one frame are a capture. */
const CAPTURE_CELLS = 4;

export interface MatchLoop {
  /** The page's own canvas, for the 2D picture. */
  canvas: HTMLCanvasElement;
  match: MatchState;
  renderer: MatchRenderer;
  /** Moves the match on by `dt` seconds. `steady` is true once frames come evenly, so that a cover may go. */
  step(dt: number, steady: boolean): void;
  /** Runs the online session, after the step. */
  net?(dt: number): void;
  /** Called after each frame, to see whether the match has ended. */
  check(): void;
  /**
   * Called about once a second while no frames come. The other players and the reward don't wait for a hidden
   * page, but its own match stands still and tells nothing about theirs.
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
    // Setting even the same size would wipe the last picture, and the first frame may be skipped.
    if (canvas.width !== width) canvas.width = width;
    if (canvas.height !== height) canvas.height = height;
    canvas.style.width = `${w}px`;
    canvas.style.height = `${h}px`;
    fits = true;
  }

  function tick(now: number): void {
    // Requested first, so that a painter that throws can't stop the match.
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
    // Under a 3D picture too: 2D may take over in any frame.
    if (!fits) fitCanvas();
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
