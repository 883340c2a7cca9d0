import type { TextDirection } from "../../i18n/languages";
import type { Point } from "../../sim/types";

export type MapLayout = "portrait" | "wide" | "desktop";

/** Places of the levels, in percent of the map from its top left corner, for left-to-right languages. */
const ROAD_POINTS: Record<MapLayout, readonly (readonly [x: number, y: number])[]> = {
  portrait: [
    [28, 90],
    [73, 73],
    [42, 56],
    [20, 39],
    [64, 23],
  ],
  wide: [
    [20, 84],
    [37, 56],
    [54, 86],
    [71, 56],
    [88, 64],
  ],
  desktop: [
    [18, 88],
    [37, 66],
    [54, 84],
    [70, 58],
    [84, 38],
  ],
};

export function roadPoints(layout: MapLayout, dir: TextDirection): Point[] {
  return ROAD_POINTS[layout].map(([x, y]) => ({ x: dir === "rtl" ? 100 - x : x, y }));
}

/** The winding road through the points, as the path of a drawing. */
export function roadPath(points: readonly Point[]): string {
  const at = (index: number): Point => points[Math.min(points.length - 1, Math.max(0, index))];
  const text = (...values: number[]): string => values.map((value) => +value.toFixed(3)).join(" ");
  let path = `M${text(points[0].x, points[0].y)}`;
  for (let k = 0; k < points.length - 1; k++) {
    const [before, from, to, after] = [at(k - 1), at(k), at(k + 1), at(k + 2)];
    path += `C${text(
      from.x + (to.x - before.x) / 6,
      from.y + (to.y - before.y) / 6,
      to.x - (after.x - from.x) / 6,
      to.y - (after.y - from.y) / 6,
      to.x,
      to.y,
    )}`;
  }
  return path;
}

const SWIPE_PX = 60;

/** Next world (1) or last one (-1) after the finger moved so many pixels; 0 for anything but a swipe. */
export function swipedWorlds(dx: number, dy: number, dir: TextDirection): -1 | 0 | 1 {
  if (Math.abs(dx) < SWIPE_PX || Math.abs(dx) < 1.5 * Math.abs(dy)) return 0;
  return dx < 0 === (dir === "ltr") ? 1 : -1;
}
