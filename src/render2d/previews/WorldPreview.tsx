import { type ReactNode, useEffect, useRef } from "react";
import { fillBackdrop } from "./previewBackdrop";
import { previewInMemory, requestPreview } from "./previews";
import styles from "./WorldPreview.module.css";

const PREVIEW_PX = 512;
/** How far from the screen a preview begins to load. */
const NEAR_SCREEN = "300px";

/** Calls back the first time that the element comes near the screen; the result stops waiting. */
function whenNearScreen(element: Element, callback: () => void): () => void {
  if (typeof IntersectionObserver === "undefined") {
    callback();
    return () => {};
  }
  const observer = new IntersectionObserver(
    (entries) => {
      if (!entries.some((entry) => entry.isIntersecting)) return;
      observer.disconnect();
      callback();
    },
    { rootMargin: NEAR_SCREEN },
  );
  observer.observe(element);
  return () => observer.disconnect();
}

/** A square picture of a world that fills its box; pale when locked. */
export function WorldPreview({ worldId, locked = false }: { worldId: string; locked?: boolean }): ReactNode {
  const ref = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const ctx = ref.current?.getContext("2d");
    if (!ctx) return;
    fillBackdrop(ctx, worldId, PREVIEW_PX);
    const draw = (picture: HTMLCanvasElement | null): void => {
      if (picture) ctx.drawImage(picture, 0, 0);
    };
    const kept = previewInMemory(worldId, PREVIEW_PX);
    if (kept) {
      draw(kept);
      return;
    }
    let cancel = (): void => {};
    const stopWaiting = whenNearScreen(ctx.canvas, () => {
      cancel = requestPreview(worldId, PREVIEW_PX, draw);
    });
    return () => {
      stopWaiting();
      cancel();
    };
  }, [worldId]);
  return (
    <canvas
      ref={ref}
      width={PREVIEW_PX}
      height={PREVIEW_PX}
      aria-hidden
      className={`${styles.preview} ${locked ? styles.locked : ""}`}
    />
  );
}
