/*
 * Shows a character as a still image and, when asked to be live, lays a canvas over it for the
 * animator to draw on. The props become one memoised portrait, whose key finds the picture in
 * snapshotUrls. Where none is known, an effect waits until the box comes within 1200px of the
 * visible part, requests the picture and renders again once it has arrived. The live canvas is
 * mounted only within 400px and stays registered as long as it is mounted.
 */
import { type ReactNode, useEffect, useMemo, useRef, useState } from "react";
import styles from "./CharacterSnapshot.module.css";
import { registerLiveCanvas, unregisterLiveCanvas } from "./liveCanvases";
import { scrollParentOf, watchNearness } from "./nearness";
import { moodForSpecies, type Portrait, type PortraitProps, portraitEntity } from "./portraitFit";
import { requestSnapshot, snapshotKey, snapshotRatio, snapshotUrls } from "./snapshots";

interface CharacterSnapshotProps extends PortraitProps {
  /** Moves while a `LiveSnapshotAnimator` is on the page. */
  live?: boolean;
}

/** A live canvas that leaves the screen may come back at once. */
const LINGER_MS = 700;

/** A still portrait, for long lists. */
export function CharacterSnapshot({
  species = "kid",
  base,
  light,
  hat = "",
  shirt = "",
  glasses = "",
  size = 104,
  scale = 1.3,
  center = false,
  live = false,
}: CharacterSnapshotProps): ReactNode {
  const box = useRef<HTMLSpanElement>(null);
  const ratio = snapshotRatio();
  // Effects here and in LiveCanvas depend on this object's identity: a new one on every render
  // would start the watch anew and register the canvas again.
  const portrait = useMemo<Portrait>(() => {
    const look = { species, base, light, hat, shirt, glasses };
    return {
      entity: portraitEntity(look, moodForSpecies(species)),
      size,
      scale,
      center,
      key: snapshotKey({ ...look, size, scale, center }, ratio),
    };
  }, [species, base, light, hat, shirt, glasses, size, scale, center, ratio]);

  const url = snapshotUrls.get(portrait.key);
  const [, setArrived] = useState("");
  // A known picture needs no watch, and since the address is a dependency, its arrival ends the
  // watch.
  useEffect(() => {
    if (url || !box.current) return;
    let gone = false;
    const place = { root: scrollParentOf(box.current), margin: "1200px 0px" };
    const unwatch = watchNearness(box.current, place, (near) => {
      if (!near) return;
      requestSnapshot(portrait, ratio).then(
        // Not the address: two looks may give the very same picture.
        () => gone || setArrived(portrait.key),
        (error) => console.error("[portrait] cannot be drawn", portrait.key, error),
      );
    });
    // The request itself runs on; the flag only keeps a late answer from rendering a portrait that
    // has changed or left.
    return () => {
      gone = true;
      unwatch();
    };
  }, [url, portrait, ratio]);

  const [near, setNear] = useState(false);
  useEffect(() => {
    if (!live || !box.current) return;
    const place = { root: scrollParentOf(box.current), margin: "400px 0px", leave: LINGER_MS };
    return watchNearness(box.current, place, setNear);
  }, [live]);

  return (
    <span ref={box} aria-hidden className={styles.box} style={{ width: size, height: size }}>
      {live && near && <LiveCanvas portrait={portrait} />}
      {url && <img src={url} width={size} height={size} draggable={false} alt="" />}
    </span>
  );
}

/** Lies over the still picture, unseen until the animator has drawn it. */
function LiveCanvas({ portrait }: { portrait: Portrait }): ReactNode {
  const ref = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const canvas = ref.current!;
    // At most 1.5 canvas pixels for a layout pixel: size 104 on a screen of ratio 2 gives 156, not
    // 208.
    canvas.width = canvas.height = Math.round(portrait.size * Math.min(devicePixelRatio, 1.5));
    registerLiveCanvas(canvas, portrait);
    return () => unregisterLiveCanvas(canvas);
  }, [portrait]);
  return <canvas ref={ref} className="snap-live" />;
}
