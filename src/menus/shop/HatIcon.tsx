import { type ReactNode, useEffect, useRef } from "react";
import { drawHat, measureHatBox } from "../../art/characters/wear/wornItems";
import { canvasRatio } from "../../core/pixelRatio";
import { hatCode, parseHatCode } from "../../data/catalogue/hats";

/** How much of the icon's side a hat fills at most. */
const HAT_ICON_FILL = { height: 0.56, width: 0.78 };
/** The icon is so many drawing units wide, before the hat is fitted. */
const UNITS = 60;
const ZOOM = { least: 0.6, most: 2.4 };

function drawNothingSign(ctx: CanvasRenderingContext2D, size: number): void {
  ctx.beginPath();
  ctx.arc(size / 2, size / 2, 0.24 * size, 0, 2 * Math.PI);
  ctx.moveTo(0.34 * size, 0.66 * size);
  ctx.lineTo(0.66 * size, 0.34 * size);
  ctx.lineWidth = 2;
  ctx.strokeStyle = "rgb(0 0 0 / 25%)";
  ctx.stroke();
}

function drawHatIcon(ctx: CanvasRenderingContext2D, code: string, size: number): void {
  const { hat, color, accent } = parseHatCode(code);
  if (!hat.shape) {
    drawNothingSign(ctx, size);
    return;
  }
  const box = measureHatBox(hat.shape, color, accent);
  if (!box) return;
  const fit = UNITS * Math.min(HAT_ICON_FILL.height / box.h, HAT_ICON_FILL.width / box.w);
  const scale = (size / UNITS) * Math.min(ZOOM.most, Math.max(ZOOM.least, fit));
  ctx.translate(size / 2, size / 2);
  ctx.scale(scale, scale);
  ctx.translate(-box.x - box.w / 2, -box.y - box.h / 2);
  drawHat(ctx, hat.shape, color, accent, 0);
}

interface HatIconProps {
  id: string;
  /** The hat's own colour where absent. */
  color?: string | null;
  size?: number;
}

/** One hat by itself, in the middle of a square. */
export function HatIcon({ id, color, size = 52 }: HatIconProps): ReactNode {
  const ref = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const canvas = ref.current!;
    const ratio = canvasRatio();
    canvas.width = canvas.height = Math.round(size * ratio);
    const ctx = canvas.getContext("2d");
    if (!ctx) return;
    ctx.scale(ratio, ratio);
    drawHatIcon(ctx, hatCode(id, color), size);
  }, [id, color, size]);
  return <canvas ref={ref} aria-hidden style={{ width: size, height: size }} />;
}
