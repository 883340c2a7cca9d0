/** Everything that only shows: rings, texts, particles, flying pickups and the wave over captured land. */
import { GRID } from "../core/tuning";
import { cellCentre, entityPosition } from "./entity";
import type { MatchEntity, MatchState, PaintWave, ParticleShape, Pickup } from "./types";

/**
 * Ceiling of `state.particles`, kept by both places that push into it: `spawnParticles` and the
 * sparks of `agePaintWave`.
 */
export const MAX_PARTICLES = 220;
export const MAX_FLYERS = 24;
/** Seconds a taken pickup flies. */
const FLYER_SECONDS = 0.35;
/** Most sparks on the edge of a capture. */
const MAX_SPARKS = 48;

/**
 * Runs on across matches, so that each wave gets an `n` of its own and can be told from the one it
 * replaces.
 */
let wavesStarted = 0;

export function addBurst(
  state: MatchState,
  x: number,
  y: number,
  color: string,
  life: number,
  r: number,
): void {
  state.bursts.push({ x, y, color, life, r });
}

export function addSplash(
  state: MatchState,
  x: number,
  y: number,
  text: string,
  color: string,
  life: number,
): void {
  state.splashes.push({ x, y, text, color, life });
}

export function addKoMarker(state: MatchState, entity: MatchEntity): void {
  // Copies the place, so the marker stays where the entity fell even if it later stands elsewhere.
  state.markers.push({ x: entity.cx, y: entity.cy, color: entity.base, life: 4, name: entity.name });
}

/** Sends a taken pickup to its taker. */
export function addFlyer(state: MatchState, pickup: Pickup, taker: MatchEntity): void {
  if (state.flyers.length >= MAX_FLYERS) return;
  const { x, y, kind, p } = pickup;
  // `t` is the share of the flight done, from 0 to 1, and `to` names the taker by id.
  state.flyers.push(
    pickup.big ? { x, y, kind, big: true, p, to: taker.id, t: 0 } : { x, y, kind, p, to: taker.id, t: 0 },
  );
}

/** Throws particles in all directions, `speed` in cells per second; a full list takes no more. */
export function spawnParticles(
  state: MatchState,
  x: number,
  y: number,
  colors: readonly string[],
  count: number,
  speed = 6,
  shape: ParticleShape = "dot",
): void {
  const { particles } = state;
  // With 215 particles in the list and a `count` of 34, only 5 are added; with a full list the
  // loop doesn't run.
  const added = Math.min(count, MAX_PARTICLES - particles.length);
  for (let i = 0; i < added; i++) {
    const angle = Math.random() * 2 * Math.PI;
    // The factor lies between 0.35 and 1.15, so the default speed of 6 gives 2.1 to 6.9 cells per
    // second.
    const s = speed * (0.35 + 0.8 * Math.random());
    const life = 0.4 + 0.7 * Math.random();
    // The throw is flattened and lifted, since y grows downwards; `ageEffects` then pulls it down.
    // `life` is counted down, while `max` keeps its starting value.
    particles.push({
      x,
      y,
      vx: Math.cos(angle) * s,
      vy: Math.sin(angle) * s * 0.7 - 1.5,
      life,
      max: life,
      color: colors[Math.floor(Math.random() * colors.length)] ?? "#ffffff",
      size: 2 + 3 * Math.random(),
      shape,
    });
  }
}

// ---------------------------------------------------------------- the capture wave

/** Seconds a capture wave takes over so many captured cells. */
export function paintWaveDuration(cells: number): number {
  // From 0.4 seconds for a tiny capture up to 0.7 from 500 cells on; 250 cells take 0.55.
  return 0.4 + 0.3 * Math.min(1, cells / 500);
}

/** Starts the wave over the cells that the entity has just captured, given in ascending order. */
export function startPaintWave(state: MatchState, entity: MatchEntity, cells: readonly number[]): void {
  const { w, h } = GRID;
  const { owner } = state;
  const { id, base, light } = entity;
  const { x: ox, y: oy } = entityPosition(entity);
  const runs: number[] = [];
  const edge: number[] = [];
  // The bounds start inside out, so that the first cell sets all four of them.
  let x0 = w;
  let y0 = h;
  let x1 = 0;
  let y1 = 0;
  let farthest = 0;

  for (const cell of cells) {
    const x = cell % w;
    const y = (cell - x) / w;
    // `runs` holds pairs of first and last cell, both inclusive: 5, 6, 7, 9 become 5, 7, 9, 9. The
    // test of `x` ends a run at the end of its row, where the next index already lies one row
    // further down.
    if (x > 0 && runs[runs.length - 1] === cell - 1) runs[runs.length - 1] = cell;
    else runs.push(cell, cell);
    x0 = Math.min(x0, x);
    y0 = Math.min(y0, y);
    x1 = Math.max(x1, x);
    y1 = Math.max(y1, y);
    farthest = Math.max(farthest, (x + 0.5 - ox) ** 2 + (y + 0.5 - oy) ** 2);
    // `owner` must already show the capture, or its inner cells would count as edge too. The
    // board's rim counts as own land, which also keeps the index from slipping into the
    // neighbouring row.
    const inside =
      (x === 0 || owner[cell - 1] === id) &&
      (x === w - 1 || owner[cell + 1] === id) &&
      (y === 0 || owner[cell - w] === id) &&
      (y === h - 1 || owner[cell + w] === id);
    if (!inside) edge.push(cell);
  }

  // Distances were measured to cell centres; 0.8 is more than half a cell's diagonal, so the
  // farthest cell's corners lie within reach, and the divisor below is never zero.
  const reach = Math.sqrt(farthest) + 0.8;
  const dur = paintWaveDuration(cells.length);
  const sparks: PaintWave["sparks"] = [];
  // Rounding up keeps to the limit: 100 edge cells give a stride of 3 and 34 sparks.
  const stride = Math.max(1, Math.ceil(edge.length / MAX_SPARKS));
  for (let i = 0; i < edge.length; i += stride) {
    const { x, y } = cellCentre(edge[i]);
    sparks.push({ x, y, t: (Math.sqrt((x - ox) ** 2 + (y - oy) ** 2) / reach) * dur });
  }
  // `agePaintWave` looks only at the front of the list, so the earliest spark must come first.
  sparks.sort((a, b) => a.t - b.t);

  const n = ++wavesStarted;
  // Replaces a wave that is still running, along with its unlit sparks.
  state.paintWave = {
    runs,
    ox,
    oy,
    x0,
    y0,
    x1,
    y1,
    reach,
    dur,
    at: state.fxTime,
    base,
    light,
    n,
    sparks,
  };
}

function agePaintWave(state: MatchState): void {
  const wave = state.paintWave;
  if (!wave) return;
  const { sparks } = wave;
  const age = state.fxTime - wave.at;
  let due = 0;
  // When the particle list is full, due sparks stay in the wave and get another chance at the next
  // call, until the wave itself is dropped.
  while (due < sparks.length && sparks[due].t <= age && state.particles.length < MAX_PARTICLES) {
    const { x, y } = sparks[due++];
    const life = 0.36;
    state.particles.push({
      x,
      y,
      vx: 0,
      vy: -1.4,
      life,
      max: life,
      color: "#ffffff",
      size: 3.4,
      shape: "spark",
    });
  }
  if (due > 0) sparks.splice(0, due);
  // By then `paintWaveFront` shows nothing of it any more.
  if (age > wave.dur + 0.5) state.paintWave = undefined;
}

// ---------------------------------------------------------------- ageing

/** Drops the records whose life ends, in place. */
function ageLives(list: { life: number }[], dt: number): void {
  // The write index never passes the read position, so no unread item is overwritten, and the
  // order is kept.
  let kept = 0;
  for (const item of list) {
    item.life -= dt;
    if (item.life > 0) list[kept++] = item;
  }
  list.length = kept;
}

/**
 * Reads `state.fxTime` for the wave without advancing it. The wave comes before the particles, so
 * new sparks age and move in the same call.
 */
export function ageEffects(state: MatchState, dt: number): void {
  const { flyers, splashes, bursts, particles } = state;

  let flying = 0;
  for (const flyer of flyers) {
    flyer.t += dt / FLYER_SECONDS;
    if (flyer.t < 1) flyers[flying++] = flyer;
  }
  flyers.length = flying;

  ageLives(splashes, dt);
  for (const splash of splashes) splash.y -= 1.5 * dt;

  ageLives(bursts, dt);
  // A burst added with a negative radius is raised to at least 0 here.
  for (const burst of bursts) burst.r = Math.max(0, burst.r + 14 * dt);

  agePaintWave(state);

  ageLives(particles, dt);
  for (const particle of particles) {
    particle.x += particle.vx * dt;
    particle.y += particle.vy * dt;
    particle.vy += 6 * dt;
    // Drag slows only the sideways motion: a step of 1/30 second keeps 95 percent of it.
    particle.vx *= 1 - 1.5 * dt;
  }

  ageLives(state.markers, dt);
}
