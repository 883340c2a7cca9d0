/** Where a monster stands when its stage begins. */
import { TAU } from "../../core/numbers";
import type { Monster, Point, RandomSource } from "../../sim/types";
import { isLandAt, type LandBoard } from "../../sim/world/land";
import { BOSS_RUSH, MONSTER_KINDS } from "./config";

const TRIES = 400;
/** How much farther than its clearance a trail cutter may stand. */
const CUTTER_BAND = 26;

/** Infinite without any points. */
export function nearestDistance(points: readonly Point[], x: number, y: number): number {
  return points.reduce((least, point) => Math.min(least, Math.hypot(point.x - x, point.y - y)), Infinity);
}

/**
 * On land, in a ring around one of the spawn points, clear of `avoid` too. A trail cutter keeps farther away from those,
 * or as far as it can; without any such land in reach a monster stands in the middle of the field.
 */
export function placeMonster(
  monster: Monster,
  field: LandBoard,
  starts: readonly Point[],
  rand: RandomSource,
  avoid: readonly Point[],
): void {
  const { spawnClearance: inner, spawnBand, cutterClearance } = BOSS_RUSH;
  const { cutsTrail } = MONSTER_KINDS[monster.kind];
  const outer = cutsTrail ? Math.max(spawnBand, cutterClearance + CUTTER_BAND) : spawnBand;
  const middle = { x: field.w / 2, y: field.h / 2 };
  const anchor = starts[monster.id % starts.length] ?? middle;
  Object.assign(monster, middle);

  let bestRoom = -1;
  for (let tries = 0; tries < TRIES && bestRoom < cutterClearance; tries++) {
    const angle = TAU * rand();
    // Evenly over the ring's area.
    const distance = Math.sqrt(inner ** 2 + rand() * (outer ** 2 - inner ** 2));
    const x = anchor.x + Math.cos(angle) * distance;
    const y = anchor.y + Math.sin(angle) * distance;
    if (x < 1 || y < 1 || x > field.w - 2 || y > field.h - 2) continue;
    const room = nearestDistance(avoid, x, y);
    if (!isLandAt(field, x, y) || Math.min(room, nearestDistance(starts, x, y)) < inner) continue;
    if (room <= bestRoom) continue;
    bestRoom = cutsTrail ? room : Infinity;
    monster.x = x;
    monster.y = y;
  }
}
