/** Steering from held direction keys and from drags, in free mode. */
import { HIT_EXEMPT_POINTS } from "../../sim/movement";
import { steerFree, wrapAngle } from "../../sim/steering";
import type { MatchEntity, Point, Step } from "../../sim/types";

/** Pixels that a touch must move from where it went down before it counts as a drag. */
export const PAD_DEAD_ZONE = 6;

const UP: Step = { x: 0, y: -1 };
const DOWN: Step = { x: 0, y: 1 };
const LEFT: Step = { x: -1, y: 0 };
const RIGHT: Step = { x: 1, y: 0 };

const DIRECTION_KEYS: ReadonlyMap<string, Step> = new Map([
  ["arrowup", UP],
  ["w", UP],
  ["arrowdown", DOWN],
  ["s", DOWN],
  ["arrowleft", LEFT],
  ["a", LEFT],
  ["arrowright", RIGHT],
  ["d", RIGHT],
]);

/** Radians. A smaller turn along the shore needs no help; just below the 45 degrees between two keys. */
const LEAST_TURN = (44 * Math.PI) / 180;

/**
 * Who pushes against the shore runs along it, and not where the heading points. The short way round from that heading
 * may lead back over the own line, so a turn away begins with the way that was really taken.
 */
function lookAlongShore(entity: MatchEntity, wish: number): void {
  const { heading, trailPts: line } = entity;
  const end = line.length;
  const from = end - 2 * HIT_EXEMPT_POINTS;
  if (!entity.aside || from < 0 || Math.abs(wrapAngle(wish - heading)) < LEAST_TURN) return;
  entity.heading = entity.steerTo = Math.atan2(line[end - 1] - line[from + 1], line[end - 2] - line[from]);
}

function steerToward(entity: MatchEntity, direction: Point): void {
  const wish = Math.atan2(direction.y, direction.x);
  lookAlongShore(entity, wish);
  steerFree(entity, direction);
  // The simulation takes a wish to turn straight back for a slip. Without a trail to run into, it is meant.
  if (entity.trail.length === 0) entity.steerTo = wish;
}

/** The direction keys held by a page's player. `entity` is null while nobody may be steered. */
interface KeySteering {
  /** True for a direction key. */
  down(key: string, entity: MatchEntity | null): boolean;
  /** True for a direction key that was held. */
  up(key: string, entity: MatchEntity | null): boolean;
  /** Forgets the held keys without steering. */
  clear(): void;
}

export function createKeySteering(): KeySteering {
  const held = new Set<string>();

  function steer(entity: MatchEntity | null): void {
    if (!entity) return;
    let x = 0;
    let y = 0;
    for (const key of held) {
      const step = DIRECTION_KEYS.get(key)!;
      x += step.x;
      y += step.y;
    }
    // Opposite keys, or none, leave the heading as it is.
    if (x !== 0 || y !== 0) steerToward(entity, { x, y });
  }

  return {
    down(name, entity) {
      const key = name.toLowerCase();
      if (!DIRECTION_KEYS.has(key)) return false;
      held.add(key);
      steer(entity);
      return true;
    },
    up(name, entity) {
      if (!held.delete(name.toLowerCase())) return false;
      steer(entity);
      return true;
    },
    clear: () => held.clear(),
  };
}

/** Steers by a drag in pixels; null when the touch has ended. */
export function applyPadSteering(entity: MatchEntity, drag: Point | null): void {
  if (!drag) {
    if (entity.free) steerFree(entity, null);
    return;
  }
  if (drag.x !== 0 || drag.y !== 0) steerToward(entity, drag);
}
