/** How a collection of hats, glasses or prints finds and paints one of its shapes. */

type Surface = CanvasRenderingContext2D;

/** `phase` runs from 0 to 1 in each loop of an accessory that moves. */
export type WearPainter = (ctx: Surface, colour: string, accent: string, phase: number) => void;

/** True when the collection knows the shape and has painted it. */
export function paintWear(
  painters: ReadonlyMap<string, WearPainter>,
  ctx: Surface,
  shape: string,
  colour: string,
  accent: string,
  phase = 0,
): boolean {
  const paint = painters.get(shape);
  if (!paint) return false;
  ctx.lineJoin = "round";
  ctx.lineCap = "round";
  paint(ctx, colour, accent, phase);
  return true;
}
