/** How a collection of hats, glasses or prints finds and paints one of its shapes. */
import type { Surface } from "../kit/artKit";

/** `phase` runs from 0 to 1 in each loop of an accessory that moves. */
export type WearPainter = (ctx: Surface, color: string, accent: string, phase: number) => void;

/** True when the collection knows the shape; `paint` has then called its painter. */
export function paintShape<Paint>(
  painters: ReadonlyMap<string, Paint>,
  ctx: Surface,
  shape: string,
  paint: (painter: Paint) => void,
): boolean {
  const painter = painters.get(shape);
  if (!painter) return false;
  ctx.lineJoin = "round";
  ctx.lineCap = "round";
  paint(painter);
  return true;
}

/** The same for painters that take the colours as they are. */
export function paintWear(
  painters: ReadonlyMap<string, WearPainter>,
  ctx: Surface,
  shape: string,
  color: string,
  accent: string,
  phase = 0,
): boolean {
  return paintShape(painters, ctx, shape, (paint) => paint(ctx, color, accent, phase));
}
