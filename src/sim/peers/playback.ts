/** Turns the position stamps of a peer's entity into a steady drawn position. */
import { entityPosition } from "../entity";
import { appendShownTrailPoint } from "../trail";
import type { MatchEntity, MatchState, Point, RemoteVisit } from "../types";

const MAX_SAMPLES = 12;
/** A stamp farther than this from the newest one, in cells or in seconds, restarts the playback. */
const SAMPLE_JUMP = 6;
const SAMPLE_GAP = 2;
/** Seconds without a stamp after which playback rests. */
const PLAYBACK_REST = 1;
/** Seconds that the playback clock runs behind the newest stamp. */
const LAG = { min: 0.1, max: 0.2 };
/** Stands for the time of a cut, whose news comes ahead of the stamp that leads the entity there. */
export const NOT_YET = Infinity;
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
      entity.playT = NaN;
      entity.playLag = LAG.min;
    }
  }
  posBuf.push({ t: state.time, x, y, ts });
  if (posBuf.length > MAX_SAMPLES) posBuf.shift();
}

/** Moves the playback clock on; it runs faster when it is late and slower when it is early. */
function advanceClock(entity: MatchEntity, newest: number, dt: number): number {
  const target = newest - entity.playLag;
  const late = target - entity.playT;
  let time = late <= 1 ? entity.playT + dt * Math.max(0.6, Math.min(1.5, 1 + 1.5 * late)) : target;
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

function see(x: number, y: number): Point {
  seen.x = x;
  seen.y = y;
  return seen;
}

/** Whether the entity is drawn where its owner saw it. */
export function hasFreshStamps({ alive, remote, posBuf }: MatchEntity, now: number): boolean {
  const newest = posBuf.at(-1);
  return alive && remote && !!newest && now - newest.t <= PLAYBACK_REST;
}

/** The next stamp is about to be taken: the cuts that the entity has made since the one before it lie between them. */
export function timeCuts({ pending, posBuf }: MatchEntity, ts: number): void {
  for (let i = pending.length - 1; i >= 0 && pending[i].ts === NOT_YET; i--) {
    pending[i].ts = ((posBuf.at(-1)?.ts ?? ts) + ts) / 2;
  }
}

/** Whether the drawn entity has got to where this happened. */
export function isPlayed({ playT, posBuf }: MatchEntity, { ts }: RemoteVisit): boolean {
  if (ts === NOT_YET) return false;
  // What has a later time than the newest stamp is left from before the owner's match began anew.
  return ts <= playT || ts > posBuf[posBuf.length - 1].ts;
}

/** Where the owner drew the entity a moment ago, to be read at once; null without fresh stamps. */
export function playStamps(entity: MatchEntity, now: number, dt: number): Point | null {
  if (!hasFreshStamps(entity, now)) return null;
  const { posBuf } = entity;
  const newest = posBuf[posBuf.length - 1];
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
  // How much each of the four counts at `u` on the smooth curve through them (uniform Catmull-Rom).
  const a = 0.5 * u * (u * (2 - u) - 1);
  const b = 0.5 * (u * u * (3 * u - 5) + 2);
  const c = 0.5 * u * (u * (4 - 3 * u) + 1);
  const d = 0.5 * u * u * (u - 1);
  seen.x = a * before.x + b * from.x + c * to.x + d * after.x;
  seen.y = a * before.y + b * from.y + c * to.y + d * after.y;
  return seen;
}

/** Moves the drawn position toward the played one, or else the walked one, and extends the drawn trail. */
export function updateShownPosition(entity: MatchEntity, played: Point | null, dt: number): void {
  const goal = played ?? entityPosition(entity);
  const dx = goal.x - entity.shownX;
  const dy = goal.y - entity.shownY;
  if (dx * dx + dy * dy <= SHOWN_JUMP * SHOWN_JUMP) {
    const share = 1 - Math.exp(-dt * (played ? 40 : 16));
    entity.shownX += dx * share;
    entity.shownY += dy * share;
  } else {
    entity.shownX = goal.x;
    entity.shownY = goal.y;
  }
  if (played) appendShownTrailPoint(entity);
  else entity.trailPts.length = 0;
}
