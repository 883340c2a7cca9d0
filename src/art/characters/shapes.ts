/** Shaded volumes that many parts are built from. */
import {
  type Box,
  ellipsePath,
  limbPath,
  oval,
  type Point,
  roundBoxPath,
  type ShadedFillOptions,
  shadedFill,
  smoothClosedPath,
} from "../kit/artKit";

type Shading = Omit<ShadedFillOptions, "box">;

/** A tapered capsule from one circle down to another. */
export function shadedLimb(
  ctx: CanvasRenderingContext2D,
  x1: number,
  y1: number,
  r1: number,
  x2: number,
  y2: number,
  r2: number,
  shading: Shading,
): void {
  const x = Math.min(x1 - r1, x2 - r2);
  const box = { x, y: y1 - r1, w: Math.max(x1 + r1, x2 + r2) - x, h: y2 + r2 - y1 + r1 };
  shadedFill(ctx, limbPath(x1, y1, r1, x2, y2, r2), { box, ...shading });
}

export function shadedBox(
  ctx: CanvasRenderingContext2D,
  x: number,
  y: number,
  w: number,
  h: number,
  corner: number,
  shading: Shading,
): void {
  shadedFill(ctx, roundBoxPath(x, y, w, h, corner), { box: { x, y, w, h }, ...shading });
}

/** Right and left, for what is drawn once and mirrored. */
export const SIDES = [1, -1] as const;

function boxOf(points: readonly Point[]): Box {
  const xs = points.map(([x]) => x);
  const ys = points.map(([, y]) => y);
  const x = Math.min(...xs);
  const y = Math.min(...ys);
  return { x, y, w: Math.max(...xs) - x, h: Math.max(...ys) - y };
}

/** A smooth shape through the points. */
export function shadedShape(
  ctx: CanvasRenderingContext2D,
  points: readonly Point[],
  tension: number,
  shading: Shading,
): void {
  shadedFill(ctx, smoothClosedPath(points, tension), { box: boxOf(points), ...shading });
}

/** The shape on the right side and its mirror image, both lit from the upper left. */
export function shadedPair(
  ctx: CanvasRenderingContext2D,
  points: readonly Point[],
  tension: number,
  shading: Shading,
  sides: readonly number[] = SIDES,
): void {
  for (const side of sides) {
    const placed = points.map(([x, y]): Point => [x * side, y]);
    shadedShape(ctx, placed, tension, shading);
  }
}

export function shadedEllipse(
  ctx: CanvasRenderingContext2D,
  x: number,
  y: number,
  rx: number,
  ry: number,
  shading: Shading,
): void {
  const box = { x: x - rx, y: y - ry, w: 2 * rx, h: 2 * ry };
  shadedFill(ctx, ellipsePath(x, y, rx, ry), { box, ...shading });
}

/** A flat ellipse. */
export function spot(
  ctx: CanvasRenderingContext2D,
  color: string,
  x: number,
  y: number,
  rx: number,
  ry = rx,
  rotation = 0,
): void {
  oval(ctx, x, y, rx, ry, color, rotation);
}

/** A flat ellipse on the right side and its mirror image. */
export function spotPair(
  ctx: CanvasRenderingContext2D,
  color: string,
  x: number,
  y: number,
  rx: number,
  ry = rx,
  rotation = 0,
): void {
  for (const side of SIDES) spot(ctx, color, side * x, y, rx, ry, side * rotation);
}
