/** Where sea, shore and meadow of the heroes' lobby lie. All lengths are layout pixels. */
import type { Spot } from "../islandLayout";
import { type SunsetLayout, sceneScale } from "../sunset";

export type SceneViewport = Pick<SunsetLayout, "w" | "h" | "dpr">;

export interface HeroesLayout extends SunsetLayout {
  portrait: boolean;
  /** About where the sea meets the sand. */
  shore: number;
  /** The foot of the treasure chest. */
  chest: Spot;
}

/** The meadow's edge runs so far below that of the sand, before the layout's scale. */
export const SAND_WIDTH = 9;
/** The four points of the shore's curve, below `shore` and before the layout's scale. */
const SHORE_HEIGHTS = [6, -10, 8, -8];

export function layOutHeroes({ w, h, dpr }: SceneViewport): HeroesLayout {
  const v = sceneScale(w, h);
  const portrait = h >= w;
  const horizon = Math.round((portrait ? 0.5 : 0.36) * h);
  return {
    w,
    h,
    dpr,
    v,
    portrait,
    horizon,
    shore: Math.round(h - (portrait ? 58 : 36) * v),
    sun: { x: (portrait ? 0.76 : 0.8) * w, y: horizon - (portrait ? 64 : 46) * v, r: 26 * v },
    chest: { x: w - 58 * v, y: h - 14 * v },
  };
}

/** Begins the edge of the sand, from left to right and `lift` pixels higher. */
export function shorePath(
  ctx: CanvasDrawPath & CanvasPath,
  { w, v, shore }: HeroesLayout,
  lift: number,
): void {
  const y = shore - lift;
  const [a, b, c, d] = SHORE_HEIGHTS;
  ctx.beginPath();
  ctx.moveTo(-10, y + a * v);
  ctx.bezierCurveTo(0.28 * w, y + b * v, 0.66 * w, y + c * v, w + 10, y + d * v);
}

/** The height at which the grass begins. */
export function meadowTop({ w, v, shore }: HeroesLayout, x: number): number {
  const t = x / w;
  const s = 1 - t;
  const [a, b, c, d] = SHORE_HEIGHTS;
  return shore + (SAND_WIDTH + a * s ** 3 + 3 * b * s * s * t + 3 * c * s * t * t + d * t ** 3) * v;
}
