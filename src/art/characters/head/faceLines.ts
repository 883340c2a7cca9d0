/** How the lines of faces are drawn. */
import { CREAM, INK, mixColor, parseColor, polylinePath } from "../../kit/artKit";

/** Ink would not show on it. */
export function isDark(color: string): boolean {
  const [red, green, blue] = parseColor(color);
  return 0.299 * red + 0.587 * green + 0.114 * blue < 70;
}

/** The colour of closed eyes on the given ground. */
export function lineColor(ground: string): string {
  return isDark(ground) ? mixColor(ground, CREAM, 0.7) : INK;
}

export function line(x0: number, y0: number, x1: number, y1: number): Path2D {
  return polylinePath([
    [x0, y0],
    [x1, y1],
  ]);
}
