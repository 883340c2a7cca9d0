/*
 * Draws a world's preview onto a fixed 512 pixel canvas that CSS stretches to its container.
 */
import { useEffect, useRef } from "react";
import { requestPreview } from "./previews";

const PREVIEW_PX = 512;

/** A square picture of a world; pale when locked. */
export function WorldPreview({ worldId, locked = false }: { worldId: string; locked?: boolean }) {
  const ref = useRef<HTMLCanvasElement>(null);
  useEffect(
    () =>
      requestPreview(worldId, PREVIEW_PX, (picture) => {
        // The picture may come when the canvas is gone and the ref is null; then nothing is drawn.
        ref.current?.getContext("2d")?.drawImage(picture, 0, 0);
      }),
    [worldId],
  );
  return (
    <canvas
      ref={ref}
      width={PREVIEW_PX}
      height={PREVIEW_PX}
      aria-hidden
      style={{ width: "100%", height: "100%", opacity: locked ? 0.4 : 1 }}
    />
  );
}
