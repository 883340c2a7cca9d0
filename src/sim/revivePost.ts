/** Who stands at the boss rush's revive post. In names it is the shop. */
import type { Point } from "./types";

/** Cells from the post within which somebody stands at it. */
export const NEAR_CELLS = 6;

export function nearShop(spot: Point | null, x: number, y: number): boolean {
  return spot !== null && (spot.x - x) ** 2 + (spot.y - y) ** 2 <= NEAR_CELLS ** 2;
}
