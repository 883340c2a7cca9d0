import { type ReactNode, useEffect, useRef } from "react";
import { canvasRatio } from "../../core/pixelRatio";
import { visibleBox } from "../../scenery/visibleBox";
import { drawMonsterPortrait } from "../art/monsterArt";
import type { Portrayed } from "./roster";

/** Fainter pixels are no part of the figure. */
const LEAST_ALPHA = 21;

interface MonsterPortraitProps extends Portrayed {
  /** Side of the square in CSS pixels. */
  px: number;
  /** Fills the middle of a small tile, instead of standing on the lower edge with room around it. */
  middle?: boolean;
}

/** One monster, whole and centred whatever its shape. */
export function MonsterPortraitCanvas({
  kind,
  element,
  px,
  middle = false,
}: MonsterPortraitProps): ReactNode {
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const ctx = canvas.current?.getContext("2d");
    const bake = document.createElement("canvas").getContext("2d", { willReadFrequently: true });
    if (!ctx || !bake) return;
    const ratio = canvasRatio(ctx.canvas);
    const side = Math.round(px * ratio);
    ctx.canvas.width = ctx.canvas.height = side;
    bake.canvas.width = bake.canvas.height = 2 * side;
    bake.scale(ratio, ratio);
    bake.translate(px / 2, 0.75 * px);
    drawMonsterPortrait(bake, kind, 0, (middle ? 1.3 : 0.78) * px, 0.35, true, element);

    const box = visibleBox(bake, LEAST_ALPHA);
    if (!box) return;
    const scale = Math.min(1, (0.96 * side) / Math.max(box.w, box.h));
    const w = box.w * scale;
    const h = box.h * scale;
    const top = middle ? (side - h) / 2 : 0.98 * side - h;
    ctx.drawImage(bake.canvas, box.left, box.top, box.w, box.h, (side - w) / 2, top, w, h);
  }, [kind, element, px, middle]);
  return <canvas ref={canvas} style={{ width: px, height: px }} aria-hidden />;
}
