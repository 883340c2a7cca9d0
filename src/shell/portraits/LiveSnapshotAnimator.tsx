import { useEffect } from "react";
import { importAgain } from "../../core/importAgain";
import { prefersReducedMotion } from "../reducedMotion";
import { animateLiveCanvases, type LiveGpu } from "./liveCanvases";

/** The page settles first. */
const START_DELAY_MS = 500;

/** The renderer of moving portraits, loaded when it is first wanted. Where that fails they stay still. */
async function loadLiveGpu(): Promise<LiveGpu> {
  const { PortraitGpu } = await importAgain(() => import("../../render3d/characters/PortraitGpu"));
  return new PortraitGpu();
}

/** Moves the live portraits of the page while it is mounted; shows nothing itself. */
export function LiveSnapshotAnimator(): null {
  useEffect(() => {
    if (prefersReducedMotion()) return;
    let gone = false;
    let stop: (() => void) | undefined;
    const timer = setTimeout(async () => {
      const gpu = await loadLiveGpu().catch(() => null);
      if (gone) gpu?.dispose();
      else if (gpu) stop = animateLiveCanvases(gpu);
    }, START_DELAY_MS);
    return () => {
      gone = true;
      clearTimeout(timer);
      stop?.();
    };
  }, []);
  return null;
}
