import { type ReactNode, useEffect, useRef, useState } from "react";
import { previewFile, requestPreview } from "../render2d/previews/previews";

/** Pixels on a side of a picture that fills half of a desktop's screen. */
const SHARP_PX = 1536;

interface WorldPictureProps {
  worldId: string;
  className?: string;
}

/** A world's picture from the app's files. If it can't be loaded, its box stays empty and transparent. */
export function WorldPicture({ worldId, className }: WorldPictureProps): ReactNode {
  const [missing, setMissing] = useState<string | null>(null);
  return (
    <img
      className={className}
      src={previewFile(worldId)}
      alt=""
      loading="lazy"
      draggable={false}
      style={missing === worldId ? { visibility: "hidden" } : undefined}
      onError={() => setMissing(worldId)}
    />
  );
}

/**
 * The same picture for a large box, where the file would look blurred. The device draws it, and until then the
 * box is transparent.
 */
export function SharpWorldPicture({ worldId, className }: WorldPictureProps): ReactNode {
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(
    () =>
      requestPreview(worldId, SHARP_PX, (picture) => {
        if (picture) canvas.current?.getContext("2d")?.drawImage(picture, 0, 0);
      }),
    [worldId],
  );
  return (
    <canvas key={worldId} ref={canvas} width={SHARP_PX} height={SHARP_PX} className={className} aria-hidden />
  );
}
