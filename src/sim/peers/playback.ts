/** Turns the position stamps of a peer's entity into a steady drawn position. */
import { entityPosition } from "../entity";
import { appendShownTrailPoint } from "../trail";
import type { MatchEntity, MatchState, Point } from "../types";

const MAX_SAMPLES = 12;
/** A stamp farther than this from the newest one, in cells or in seconds, restarts the playback. */
const SAMPLE_JUMP = 6;
const SAMPLE_GAP = 2;
/** Seconds without a stamp after which playback rests. */
const PLAYBACK_REST = 1;
/** Seconds that the playback clock runs behind the newest stamp. */
const LAG = { min: 0.1, max: 0.2 };
/** Cells beyond which the drawn position jumps to its goal. */
const SHOWN_JUMP = 3;

/** Takes a stamp: the position of the entity at the owner's match time `ts`. */
export function pushPositionSample(
  state: MatchState,
  entity: MatchEntity,
  x: number,
  y: number,
  ts: number,
): void {
  const { posBuf } = entity;
  const newest = posBuf.at(-1);
  if (newest) {
    const jumps = (x - newest.x) ** 2 + (y - newest.y) ** 2 > SAMPLE_JUMP * SAMPLE_JUMP;
    if (jumps || ts <= newest.ts || ts > newest.ts + SAMPLE_GAP) {
      posBuf.length = 0;
      entity.playT = undefined;
      entity.playLag = LAG.min;
    }
  }
  posBuf.push({ t: state.time, x, y, ts });
  if (posBuf.length > MAX_SAMPLES) posBuf.shift();
}

/** Moves the playback clock on; it runs faster when it is late and slower when it is early. */
function advanceClock(entity: MatchEntity, newest: number, dt: number): number {
  const target = newest - entity.playLag;
  const before = entity.playT ?? -Infinity;
  const late = target - before;
  let time = late > 1 ? target : before + dt * Math.max(0.6, Math.min(1.5, 1 + 1.5 * late));
  if (time >= newest) {
    // No newer stamp has arrived: play farther behind from now on.
    time = newest;
    entity.playLag = Math.min(LAG.max, entity.playLag + 1.5 * dt);
  } else {
    entity.playLag = Math.max(LAG.min, entity.playLag - 0.02 * dt);
  }
  entity.playT = time;
  return time;
}

/** Result of `playStamps`. One record is shared by all entities, so that no frame allocates any. */
const seen: Point = { x: 0, y: 0 };

function see(x: number, y: number): true {
  seen.x = x;
  seen.y = y;
  return true;
}

/** Writes into `seen` where the owner drew the entity a moment ago. Returns false without fresh stamps. */
function playStamps(entity: MatchEntity, now: number, dt: number): boolean {
  const { posBuf } = entity;
  const newest = posBuf.at(-1);
  if (!newest || now - newest.t > PLAYBACK_REST) return false;
  const time = advanceClock(entity, newest.ts, dt);
  if (time <= posBuf[0].ts) return see(posBuf[0].x, posBuf[0].y);
  if (time >= newest.ts) return see(newest.x, newest.y);

  let i = 0;
  while (i < posBuf.length - 2 && posBuf[i + 1].ts <= time) i++;
  // One sample before the current pair is enough for the curve.
  for (; i > 1; i--) posBuf.shift();
  const from = posBuf[i];
  const to = posBuf[i + 1];
  const before = posBuf[Math.max(0, i - 1)];
  const after = posBuf[Math.min(posBuf.length - 1, i + 2)];
  const u = (time - from.ts) / (to.ts - from.ts);
  return see(curve(before.x, from.x, to.x, after.x, u), curve(before.y, from.y, to.y, after.y, u));
}

/** The value at `u` between b and c on the smooth curve through all four (uniform Catmull-Rom). */
function curve(a: number, b: number, c: number, d: number, u: number): number {
  return 0.5 * (2 * b + u * (c - a + u * (2 * a - 5 * b + 4 * c - d + u * (3 * b - a - 3 * c + d))));
}

/** Moves the drawn position toward the played one, and extends the drawn trail. */
export function updateShownPosition(state: MatchState, entity: MatchEntity, dt: number): void {
  const played = playStamps(entity, state.time, dt);
  const goal = played ? seen : entityPosition(entity);
  const { shownX = Infinity, shownY = Infinity } = entity;
  const dx = goal.x - shownX;
  const dy = goal.y - shownY;
  if (dx * dx + dy * dy > SHOWN_JUMP * SHOWN_JUMP) {
    entity.shownX = goal.x;
    entity.shownY = goal.y;
  } else {
    const share = 1 - Math.exp(-dt * (played ? 40 : 16));
    entity.shownX = shownX + dx * share;
    entity.shownY = shownY + dy * share;
  }
  if (played) appendShownTrailPoint(entity);
  else entity.trailPts.length = 0;
}
