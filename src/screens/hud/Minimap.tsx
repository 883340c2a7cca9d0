import { type ReactNode, useLayoutEffect, useRef } from "react";
import { probeBegin, probeEnd } from "../../core/frameProbe";
import { drawMinimap } from "../../render2d/minimap";
import type { MatchState } from "../../sim/types";
import styles from "./Minimap.module.css";

/** Pixels on a side: on phones two for each of the layout's. The larger sizes of the settings stretch the picture. */
const SIZE = 192;

/** The whole island with everybody's land, drawn anew at every render. */
export function Minimap({ match }: { match: MatchState }): ReactNode {
  const canvas = useRef<HTMLCanvasElement>(null);
  useLayoutEffect(() => {
    const ctx = canvas.current?.getContext("2d");
    if (!ctx) return;
    probeBegin("hud.map");
    drawMinimap(ctx, match, SIZE);
    probeEnd("hud.map");
  });
  return <canvas ref={canvas} width={SIZE} height={SIZE} className={styles.map} aria-hidden />;
}
