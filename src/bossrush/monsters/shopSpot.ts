/** Where the revive post stands. Every client finds the same spot from the same figures, without a message. */
import { fnv1a } from "../../core/hash";
import { seededRandom } from "../../core/random";
import type { Point } from "../../sim/types";
import { isLandAt, type LandBoard, waterDistance } from "../../sim/world/land";
import { BOSS_RUSH } from "./config";
import { nearestDistance } from "./placement";

const TRIES = 600;
const EDGE_MARGIN = 6;
/** A post stands so many cells from the water. */
const SHOP_WATER_MIN = 3;
const SHOP_WATER_MAX = 7;
/** The ground that a post needs under it. */
// biome-ignore format: one line
const FOOTING = [[0, 0], [-2, 0], [2, 0], [0, -2], [0, 2], [-1.5, -1.5], [1.5, 1.5]];
/** Least distances from the middle and from the post before, as shares of the field's width. */
const FROM_MIDDLE = 0.22;
const FROM_PREVIOUS = 1 / 3;

function isUsable({ x, y }: Point, field: LandBoard, spawns: readonly Point[]): boolean {
  return (
    FOOTING.every(([dx, dy]) => isLandAt(field, x + dx, y + dy)) &&
    Math.hypot(x - field.w / 2, y - field.h / 2) >= FROM_MIDDLE * field.w &&
    nearestDistance(spawns, x, y) >= BOSS_RUSH.spawnClearance
  );
}

/** Near a coast and far from `previous` where that can be had; else near a coast; else anywhere usable. */
function searchShopSpot(
  runId: string,
  stage: number,
  revives: number,
  field: LandBoard,
  spawns: readonly Point[],
  previous: Point | null,
): Point | null {
  const seed = fnv1a(runId) ^ Math.imul(stage + 1, 2654435761) ^ Math.imul(revives + 1, 2246822507);
  const rand = seededRandom(seed);
  const along = (side: number) => EDGE_MARGIN + rand() * (side - 2 * EDGE_MARGIN);
  let usable: Point | null = null;
  let coastal: Point | null = null;
  for (let tries = 0; tries < TRIES; tries++) {
    const spot = { x: along(field.w), y: along(field.h) };
    if (!isUsable(spot, field, spawns)) continue;
    usable ??= spot;
    const water = waterDistance(field, spot.x, spot.y, SHOP_WATER_MAX);
    if (water < SHOP_WATER_MIN || water > SHOP_WATER_MAX) continue;
    coastal ??= spot;
    if (!previous || nearestDistance([previous], spot.x, spot.y) >= FROM_PREVIOUS * field.w) return spot;
  }
  return coastal ?? usable;
}

/** The post of a stage after so many revives in the whole run; null where no land can hold one. */
export function pickShopSpot(
  runId: string,
  stage: number,
  revives: number,
  field: LandBoard,
  spawns: readonly Point[],
): Point | null {
  const previous = revives > 0 ? searchShopSpot(runId, stage, revives - 1, field, spawns, null) : null;
  return searchShopSpot(runId, stage, revives, field, spawns, previous);
}
