/** The one way in which pages draw a match. */
import { type RefObject, useEffect, useRef, useState } from "react";
import { readThermal, setDisplayRate, setRendererActive } from "../core/displayRate";
import { chooseViewRate, highRateAllowed } from "../core/pacing";
import { drawMatch2D } from "../render2d/frame";
import { FrameGovernor } from "../render2d/governor";
import { pausePreviews } from "../render2d/previews";
import type { Viewport } from "../render2d/types";
import { warmMatch } from "../render2d/warmUp";
import type { MatchState } from "../sim/types";

const HEAT_POLL_MS = 2000;

export interface MatchRenderer {
  /** A GPU draws the match: the page shows a second canvas, bound to `gl3dRef`, and hides its own. */
  use3d: boolean;
  gl3dRef: RefObject<HTMLCanvasElement | null>;
  /** Draws a frame, or leaves the one before; `dt` is the page's step in seconds. */
  drawFrame(ctx: CanvasRenderingContext2D, match: MatchState, viewport: Viewport, dt: number): void;
}

/** The rate to start with, in Hz. */
const fullRate = (): number => (highRateAllowed() ? 144 : 60);

/** Keeps screen and view at one rate until the returned function is called. */
function pace(governor: FrameGovernor): () => void {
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
      `[2d] rate asked ${asked} from ${previous}: screen ${Math.round(granted)} -> view ${Math.round(view)}`,
    );
    allow(view);
  };
  setRendererActive(true);
  setDisplayRate(fullRate()).then(allow);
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

/** The same record for as long as the page lives; its fields stay current between renders. */
export function useMatchRenderer(): MatchRenderer {
  const gl3dRef = useRef<HTMLCanvasElement>(null);
  const [governor] = useState(() => new FrameGovernor(fullRate()));
  const [renderer] = useState<MatchRenderer>(() => ({
    use3d: false,
    gl3dRef,
    drawFrame(ctx, match, viewport, dt) {
      if (!governor.tick(dt)) return;
      ctx.setTransform(1, 0, 0, 1, 0, 0);
      drawMatch2D(ctx, match, viewport);
      governor.isWarm = warmMatch(match, viewport);
    },
  }));
  useEffect(() => pace(governor), [governor]);
  useEffect(pausePreviews, []);
  return renderer;
}
