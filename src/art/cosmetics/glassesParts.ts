/** What glasses are put together from: the lenses are centred at x = -7 and 7 on the eye line. */
import { placed, strokeShape } from "../kit/flatShapes";

type Surface = CanvasRenderingContext2D;

/** `phase` runs from 0 to 1 in each loop of glasses that move. */
export type GlassesPainter = (ctx: Surface, colour: string, accent: string, phase: number) => void;

/** True when the family knows the shape and has painted it. */
export function paintGlasses(
  glasses: ReadonlyMap<string, GlassesPainter>,
  ctx: Surface,
  shape: string,
  colour: string,
  accent: string,
  phase = 0,
): boolean {
  const paint = glasses.get(shape);
  if (!paint) return false;
  ctx.lineJoin = "round";
  ctx.lineCap = "round";
  paint(ctx, colour, accent, phase);
  return true;
}

/** Paints round the centre of each lens; `side` is -1 for the left one. */
export function eachLens(ctx: Surface, paint: (side: number) => void): void {
  for (const side of [-1, 1]) placed(ctx, 7 * side, 0, 0, () => paint(side));
}

/** The bars that lead from x = -`from` and `from` to the ears. */
export function temples(ctx: Surface, from: number, colour: string): void {
  const end = from + 3;
  strokeShape(ctx, `M${-from} -1 L${-end} -3 M${from} -1 L${end} -3`, colour, 2.4);
}

export function bridge(ctx: Surface, half: number, y: number, colour: string): void {
  strokeShape(ctx, `M${-half} ${y} H${half}`, colour, 2);
}
