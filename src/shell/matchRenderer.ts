/** The one way in which pages draw a match. */
import { type RefObject, useEffect, useReducer, useState } from "react";
import { flushSync } from "react-dom";
import { readThermal, setDisplayRate, setRendererActive } from "../core/displayRate";
import { chooseViewRate, firstRate } from "../core/pacing";
import { drawMatch2D } from "../render2d/frame";
import { FrameGovernor } from "../render2d/governor";
import { pausePreviews } from "../render2d/previews/previews";
import type { Viewport } from "../render2d/types";
import { warmMatch } from "../render2d/warmUp";
import type { Renderer3D } from "../render3d/Renderer3D";
import type { MatchState } from "../sim/types";
import { loadChosenRenderer3D } from "./gpuRenderer";
import { type GraphicsMode, getGraphicsMode } from "./settings/graphics";

const HEAT_POLL_MS = 2000;

export interface MatchRenderer {
  /**
   * A GPU draws the match, on the canvas of `gl3dRef`. It begins before the match runs, and may end at any time:
   * `MatchPage` follows it.
   */
  use3d: boolean;
  gl3dRef: RefObject<HTMLCanvasElement | null>;
  /** Draws a frame, or leaves the one before; `dt` is the page's step in seconds. */
  drawFrame(ctx: CanvasRenderingContext2D, match: MatchState, viewport: Viewport, dt: number): void;
}

/** What the governors of both views have in common. */
type Governor = Pick<FrameGovernor, "onRate" | "useRate" | "setHeat">;

/** Keeps screen and view at one rate until the returned function is called. */
function pace(governor: Governor, tag: "2d" | "3d"): () => void {
  let active = true;
  const allow = (hz: number): void => {
    // biome-ignore lint/correctness/useHookAtTopLevel: a method, no hook
    if (active) governor.useRate(hz);
  };

  governor.onRate = async (asked, previous) => {
    const granted = await setDisplayRate(asked);
    // Where nobody answers, the lowered rate would stay for good.
    const unheard = granted === 0 && asked > previous;
    const view = unheard ? asked : chooseViewRate(asked, previous, granted);
    console.info(
      `[${tag}] rate asked ${asked} from ${previous}: screen ${Math.round(granted)} -> view ${Math.round(view)}`,
    );
    allow(view);
  };
  setRendererActive(true);
  setDisplayRate(firstRate()).then(allow);
  const poll = setInterval(async () => {
    const level = await readThermal();
    if (active) governor.setHeat(level);
  }, HEAT_POLL_MS);

  return () => {
    active = false;
    clearInterval(poll);
    setRendererActive(false);
  };
}

/**
 * Draws in 3D where it can, and in 2D until the 3D code has arrived and once the GPU has failed. `onSwitch` is called
 * when `use3d` has changed; `start` runs it until the returned function is called.
 */
function createMatchRenderer(onSwitch: () => void): MatchRenderer & { start(): () => void } {
  const flatGovernor = new FrameGovernor(firstRate());
  /** From its arrival until the GPU turns out to be unfit. */
  let Gpu: typeof Renderer3D | null = null;
  let gpu: Renderer3D | null = null;
  /** The match that a GPU drew last, or tried to. */
  let gpuMatch: MatchState | null = null;
  /** What the player had chosen when this life began. */
  let choice: GraphicsMode = "2d";
  let life: MatchState["elimination"] | null = null;
  let stopPacing = (): void => {};

  function paceBy(governor: Governor, tag: "2d" | "3d"): void {
    // The new one first: between the two the menus' rate would return.
    const stopOther = stopPacing;
    stopPacing = pace(governor, tag);
    stopOther();
  }

  function dropGpu(): void {
    gpu?.dispose();
    gpu = null;
  }

  function switch3d(on: boolean): void {
    renderer.use3d = on;
    onSwitch();
  }

  function leave3d(): void {
    // At once: the page must not show the GPU's empty canvas in this frame.
    flushSync(() => switch3d(false));
    paceBy(flatGovernor, "2d");
    dropGpu();
  }

  function fallBack(reason: unknown): void {
    console.warn("[3d] going on in 2D:", reason);
    // After a lost context the next match tries a new one. Any other failure would come again.
    if (!gpu?.wasLost) Gpu = null;
    leave3d();
  }

  function followChoice(): void {
    const chosen = getGraphicsMode();
    if (chosen === choice) return;
    choice = chosen;
    Gpu = null;
    if (renderer.use3d) leave3d();
    loadChosenRenderer3D().then((Chosen) => {
      // The player may have gone back to 2D meanwhile.
      if (choice === "3d") Gpu = Chosen;
    });
  }

  function drawOnGpu(Chosen: typeof Renderer3D, match: MatchState, viewport: Viewport, dt: number): void {
    const canvas = renderer.gl3dRef.current;
    if (!canvas) return;
    if (gpu?.canvas !== canvas) {
      dropGpu();
      gpu = new Chosen(canvas);
      paceBy(gpu.governor, "3d");
    }
    if (!gpu.hasFailed) {
      gpuMatch = match;
      gpu.render(match, viewport, dt);
    }
    if (gpu.hasFailed) fallBack("the GPU has failed");
  }

  const renderer: ReturnType<typeof createMatchRenderer> = {
    use3d: false,
    gl3dRef: { current: null },
    drawFrame(ctx, match, viewport, dt) {
      const wasOn3d = renderer.use3d;
      // Not only with each match: one in an open world lasts as long as the player stays.
      if (match.elimination !== life) {
        life = match.elimination;
        followChoice();
      }
      // The world takes a while to build: in mid-match the player would be lost meanwhile.
      const begins = match.time === 0 && match !== gpuMatch;
      if (Gpu && !renderer.use3d && begins) switch3d(true);
      if (Gpu && renderer.use3d) {
        try {
          drawOnGpu(Gpu, match, viewport, dt);
        } catch (error) {
          fallBack(error);
        }
      }
      if (renderer.use3d) return;
      // The flat canvas still has the picture of an earlier time when the GPU fails.
      if (flatGovernor.tick(dt) || wasOn3d) {
        ctx.setTransform(1, 0, 0, 1, 0, 0);
        drawMatch2D(ctx, match, viewport);
        flatGovernor.isWarm = warmMatch(match, viewport);
      }
    },
    start() {
      paceBy(flatGovernor, "2d");
      // The code arrives while the match is prepared.
      followChoice();
      return () => {
        stopPacing();
        stopPacing = () => {};
        dropGpu();
      };
    },
  };
  return renderer;
}

/** The same record for as long as the page lives; its fields stay current between renders. */
export function useMatchRenderer(): MatchRenderer {
  const [, renderAgain] = useReducer((switches: number) => switches + 1, 0);
  const [renderer] = useState(() => createMatchRenderer(renderAgain));
  useEffect(() => renderer.start(), [renderer]);
  useEffect(pausePreviews, []);
  return renderer;
}
