/** What glasses are put together from: the lenses are centred at x = -7 and 7 on the eye line. */
import type { Surface } from "../kit/artKit";
import { placed, strokeShape } from "../kit/flatShapes";

/** Paints round the centre of each lens; `side` is -1 for the left one. */
export function eachLens(ctx: Surface, paint: (side: number) => void): void {
  for (const side of [-1, 1]) placed(ctx, 7 * side, 0, 0, () => paint(side));
}

/** The bars that lead from x = -`from` and `from` to the ears. */
export function temples(ctx: Surface, from: number, color: string): void {
  const end = from + 3;
  strokeShape(ctx, `M${-from} -1 L${-end} -3 M${from} -1 L${end} -3`, color, 2.4);
}

export function bridge(ctx: Surface, half: number, y: number, color: string): void {
  strokeShape(ctx, `M${-half} ${y} H${half}`, color, 2);
}
