/** Turns baked pictures in place: each strip between two points of a warp map is drawn by itself. */
import type { BakedImage, SpriteContext } from "../../kit/bakeCache";
import { type WarpMap, warpAt } from "./headWarp";

/** Units by which strips overlap, or hairlines would show between them. */
const OVERLAP = 0.3;

export function blitWarped(ctx: SpriteContext, image: BakedImage | null, map: WarpMap, dx = 0, dy = 0): void {
  if (!image) return;
  const { canvas, x, y, w, h } = image;
  const end = x + w;
  const pixels = canvas.width / w;
  let point = 0;
  for (let from = x; from < end; ) {
    while (point < map.length && map[point] <= from) point += 2;
    const to = point < map.length ? Math.min(map[point], end) : end;
    const start = warpAt(map, from);
    const width = warpAt(map, to) - start;
    if (width >= 0.02) {
      const stretch = width / (to - from);
      const source = Math.min(to + Math.min(OVERLAP, width) / stretch, end) - from;
      ctx.drawImage(
        canvas,
        (from - x) * pixels,
        0,
        source * pixels,
        canvas.height,
        start + dx,
        y + dy,
        source * stretch,
        h,
      );
    }
    from = to;
  }
}
