/** What flies, falls and glitters over a world. Where everything is depends on the clock alone. */
import { clamp01, wrapped } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import { drawBats } from "../../scenery/bats/bats";
import type { Ctx } from "../../scenery/types";
import type { AmbientParticleKind, WorldMap } from "../../sim/types";
import { isLand } from "../../sim/world/land";
import type { BandMap } from "../types";
import { beginAmbientSprites, drawAmbientSprite, drawGlow, drawTurnedSprite } from "./ambientSprites";

/** What all particles of one call share. */
interface Air {
  ctx: Ctx;
  world: WorldMap;
  /** The cells in view. */
  x0: number;
  x1: number;
  y0: number;
  y1: number;
  /** Seconds. */
  clock: number;
  /** 0 for a flat view, 2 for the first band of a perspective one, 1 for the others. */
  band: 0 | 1 | 2;
  bandMap: BandMap | undefined;
  /** Factor on the number of particles. */
  density: number;
}

type AirPainter = (air: Air) => void;

/** A wave between 0 and 1. */
const pulse = (phase: number): number => (Math.sin(phase) + 1) / 2;

/** Cells around the box in which particles still show. */
const MARGIN = 4;

function isColumnInView({ x0, x1 }: Air, x: number): boolean {
  return x >= x0 - MARGIN && x <= x1 + MARGIN;
}

/** Bands share no row: each particle shows in one of them. */
function isRowInView({ band, y0, y1 }: Air, y: number): boolean {
  return band ? y >= y0 && y < y1 : y >= y0 - MARGIN && y <= y1 + MARGIN;
}

function isOverLand({ land }: WorldMap, x: number, y: number): boolean {
  return isLand(land, Math.floor(x / GRID.cell), Math.floor(y / GRID.cell));
}

// ---------------------------------------------------------------- drifting

/** How the particles of a kind are spread over the map, and the wind that carries them. */
interface Drift {
  /** Cells between one particle and the next, before they are wrapped into the map. */
  dx: number;
  dy: number;
  /** Cells per second. */
  vx: number;
  vy: number;
  /** Cells beyond each edge of the map that they reach. */
  beyond: number;
  /** Places in cells, good for the frame of this number. */
  xs: Float64Array;
  ys: Float64Array;
  frame: number;
}

/** `kx` and `ky` make the steps from particle to particle, so uneven that they scatter over a map of any size. */
function drift(kx: number, ky: number, vx: number, vy: number, beyond = 0): Drift {
  const none = new Float64Array(0);
  return { dx: 7.13 * kx, dy: 5.31 * ky, vx, vy, beyond, xs: none, ys: none, frame: -1 };
}

/** Bands of one frame share their places: a new frame has another clock or grid. */
const frame = { number: 0, clock: Number.NaN, w: 0, h: 0 };

function beginFrame(clock: number): void {
  if (frame.clock === clock && frame.w === GRID.w && frame.h === GRID.h) return;
  frame.number++;
  frame.clock = clock;
  frame.w = GRID.w;
  frame.h = GRID.h;
}

function updatePlaces(wind: Drift, count: number): void {
  if (wind.frame === frame.number && wind.xs.length >= count) return;
  if (wind.xs.length < count) {
    wind.xs = new Float64Array(count);
    wind.ys = new Float64Array(count);
  }
  const { dx, dy, vx, vy, beyond, xs, ys } = wind;
  const { clock, w, h } = frame;
  for (let k = 0; k < xs.length; k++) {
    xs[k] = wrapped(k * dx + clock * vx, w + 2 * beyond) - beyond;
    ys[k] = wrapped(k * dy + clock * vy, h + 2 * beyond) - beyond;
  }
  wind.frame = frame.number;
}

/** Draws particle `k` at (x, y) in world pixels; `size` follows the perspective. */
type ParticlePainter = (air: Air, k: number, x: number, y: number, size: number) => void;

function drawDrifting(air: Air, count: number, wind: Drift, paint: ParticlePainter): void {
  const { bandMap } = air;
  const { cell } = GRID;
  updatePlaces(wind, Math.ceil(count));
  for (let k = 0; k < count; k++) {
    const x = wind.xs[k];
    const y = wind.ys[k];
    if (!isRowInView(air, y) || !isColumnInView(air, x)) continue;
    if (!bandMap) {
      paint(air, k, x * cell, y * cell, 1);
      continue;
    }
    // The band is drawn under one flat transform: move the particle to where the perspective has it.
    const { za, zb, sxa, sxb, ua, ub, cx } = bandMap;
    const down = clamp01((y - za) / (zb - za));
    const unit = ua + (ub - ua) * down;
    const flatUnit = (ua + ub) / 2;
    const shift = (sxb - sxa) * (down - 0.5) + (x - cx) * (unit - flatUnit);
    paint(air, k, (x + shift / flatUnit) * cell, y * cell, unit / flatUnit);
  }
}

/** A kind of which each unit of density brings so many particles. */
function drifting(perUnit: number, wind: Drift, paint: ParticlePainter): AirPainter {
  return (air) => drawDrifting(air, perUnit * air.density, wind, paint);
}

/** A kind of which there are only a few, however large the map. */
function rare(perUnit: number, wind: Drift, paint: ParticlePainter): AirPainter {
  return (air) => drawDrifting(air, perUnit * Math.min(3, air.density), wind, paint);
}

/** Cells of sea that kinds of the water cover beyond each edge of the map. */
const OPEN_SEA = 26;

/** A kind of the water, as dense on the open sea around the map. */
function onWater(perUnit: number, wind: Drift, paint: ParticlePainter): AirPainter {
  const paintAfloat: ParticlePainter = (air, k, x, y, size) => {
    if (!isOverLand(air.world, x, y)) paint(air, k, x, y, size);
  };
  return (air) => {
    const spread = ((GRID.w + 2 * OPEN_SEA) * (GRID.h + 2 * OPEN_SEA)) / (GRID.w * GRID.h);
    drawDrifting(air, perUnit * air.density * spread, wind, paintAfloat);
  };
}

// ---------------------------------------------------------------- crossing the map

/** Cells beyond the map's sides that birds reach before they come back on the other side. */
const BIRD_BEYOND = 10;

/** Three birds that fly to the right, one behind the other; `row` gives the line of the k-th. */
function crossing(
  speed: number,
  gap: number,
  row: (k: number, clock: number, way: number) => number,
  paint: (k: number, x: number, y: number, clock: number) => void,
): AirPainter {
  return (air) => {
    const { clock } = air;
    const span = GRID.w + 2 * BIRD_BEYOND;
    for (let k = 0; k < 3; k++) {
      const way = wrapped(speed * clock + gap * k, span);
      const x = way - BIRD_BEYOND;
      const y = row(k, clock, way / span);
      if (isRowInView(air, y) && isColumnInView(air, x)) paint(k, x * GRID.cell, y * GRID.cell, clock);
    }
  };
}

const birdRow = (k: number, clock: number) => 8 + 13 * k + 2 * Math.sin(clock + k);

/** Shooting stars belong to the screen, not to the map. */
function drawMeteors({ ctx, x0, y0, clock, band }: Air): void {
  if (band === 1) return;
  const { w, h, cell } = GRID;
  for (let k = 0; k < 3; k++) {
    const way = (0.35 * clock + 0.4 * k) % 1;
    ctx.globalAlpha = 0.9 * Math.sin(Math.PI * way);
    drawAmbientSprite("meteor", 0, (x0 + w * (1 - way)) * cell, (y0 + 0.8 * h * way) * cell);
  }
}

// ---------------------------------------------------------------- the kinds

const SPARKS = drift(19, 31, 2, 0, OPEN_SEA);
const MIST = drift(41, 23, 0.6, -0.15);

const AIR_PAINTERS: Readonly<Record<AmbientParticleKind, AirPainter>> = {
  parrot: crossing(
    5,
    53,
    (k, clock, way) => 7 + 15 * k + 3 * Math.sin(0.9 * clock + k) + 9 * way,
    (k, x, y, clock) => drawAmbientSprite("parrot", Math.round(10 * Math.sin(9 * clock + k)) + 10, x, y),
  ),
  bird: crossing(6, 47, birdRow, (k, x, y, clock) =>
    drawAmbientSprite("bird", Math.round(8 * Math.sin(8 * clock + k)) + 12, x, y),
  ),
  gull: crossing(4, 47, birdRow, (k, x, y, clock) =>
    drawAmbientSprite("gull", Math.round(12 * Math.sin(5 * clock + k)) + 12, x, y),
  ),
  bat({ ctx, world, x0, x1, y0, y1, clock, band }) {
    drawBats(ctx, world, x0, x1, y0, y1, clock, world.theme.ambientScale, band > 0);
  },
  meteorTrail: drawMeteors,

  wave: onWater(4, drift(27, 37, 1.1, 0.4, OPEN_SEA), ({ clock }, k, x, y) =>
    drawAmbientSprite("wave", Math.round(4 * (5 + 3 * Math.sin(2 * clock + k))), x, y),
  ),
  waterSpark: onWater(8, SPARKS, ({ ctx, clock }, k, x, y) => {
    const light = pulse(3 * clock + 2 * k);
    ctx.globalAlpha = 0.6 * light;
    drawAmbientSprite("waterSpark", 0, x, y, (1.6 + 1.6 * light) / 3.2);
  }),
  reflection: onWater(8, SPARKS, ({ ctx, clock }, k, x, y) => {
    ctx.globalAlpha = 0.6 * pulse(3 * clock + 2 * k);
    drawAmbientSprite("reflection", 0, x, y);
  }),

  leaf: drifting(12, drift(31, 17, 2, 3), ({ clock }, k, x, y, size) =>
    drawTurnedSprite("leaf", k % 3, x, y, 1.6 * clock + k, size),
  ),
  butterfly: drifting(7, drift(37, 19, 0.9, 0.45), ({ world, clock }, k, x, y) => {
    const sway = Math.sin(1.7 * clock + 1.3 * k);
    const atX = x + 26 * sway;
    const atY = y + 16 * Math.cos(2.3 * clock + 0.9 * k);
    if (!isOverLand(world, atX, atY)) return;
    const opening = Math.round(20 * Math.abs(Math.sin(11 * clock + 2 * k)));
    drawTurnedSprite("butterfly", 32 * (k % 5) + opening, atX, atY, 0.5 * sway);
  }),
  petal: drifting(10, drift(29, 43, 1.6, 1.1), ({ clock }, k, x, y) =>
    drawTurnedSprite("petal", k % 2, x, y + 6 * Math.sin(2 * clock + k), 1.1 * clock + k),
  ),
  insect: drifting(9, drift(23, 29, 1.2, 0.7), ({ world, clock }, k, x, y) => {
    if (!isOverLand(world, x, y)) return;
    drawAmbientSprite("insect", 0, x + 5 * Math.sin(7 * clock + 2 * k), y + 4 * Math.cos(6 * clock + k));
  }),
  firefly: drifting(12, drift(23, 41, 1.1, 0.5), ({ ctx, clock }, k, x, y) => {
    const light = Math.sin(2.4 * clock + 1.9 * k);
    if (light < 0.05) return;
    ctx.globalAlpha = light;
    drawAmbientSprite(
      "firefly",
      0,
      x + 9 * Math.sin(1.6 * clock + k),
      y + 7 * Math.cos(1.3 * clock + 1.7 * k),
    );
  }),
  sparkle: drifting(10, drift(29, 19, 0.5, -1.1), ({ ctx, clock }, k, x, y) => {
    const light = pulse(3 * clock + k);
    ctx.globalAlpha = 0.9 * light;
    drawAmbientSprite("sparkle", 32 * (k % 2) + Math.round(4 * (2 + 4 * light)), x, y);
  }),

  mist: drifting(6, MIST, ({ ctx }, _k, x, y) => {
    ctx.globalAlpha = 0.55;
    drawGlow(ctx, "#e8fff0", x, y, 120, 36);
  }),
  magicMist: drifting(3, MIST, ({ ctx, world }, _k, x, y) => {
    ctx.globalAlpha = 0.5;
    drawGlow(ctx, world.theme.palette.glow, x, y, 120, 36);
  }),
  steam: drifting(7, drift(37, 29, 0.2, -1.1), ({ ctx, clock }, k, x, y) => {
    const age = (0.6 * clock + k) % 1;
    ctx.globalAlpha = 0.3 * (1 - age);
    drawAmbientSprite("steam", 0, x, y - 30 * age, (7 + 12 * age) / 19);
  }),
  ash: drifting(18, drift(17, 37, -0.8, 2.2), ({ ctx, clock }, k, x, y) => {
    ctx.globalAlpha = 0.45;
    drawAmbientSprite("ash", 0, x + 4 * Math.sin(clock + k), y);
  }),
  ember: drifting(12, drift(23, 31, 0.6, -2.6), ({ ctx, clock }, k, x, y) => {
    const heat = pulse(5 * clock + k);
    ctx.globalAlpha = 0.4 + 0.5 * heat;
    const variant = (heat > 0.5 ? 32 : 0) + Math.round(20 * heat);
    drawAmbientSprite("ember", variant, x + 3 * Math.sin(2 * clock + k), y);
  }),

  cloud: drifting(5, drift(43, 19, 2.8, 0), (_air, _k, x, y) => drawAmbientSprite("cloud", 0, x, y)),
  feather: drifting(8, drift(31, 23, 1.4, 1), ({ ctx, clock }, k, x, y) => {
    ctx.globalAlpha = 0.75;
    drawTurnedSprite("feather", k % 2, x + 10 * Math.sin(1.4 * clock + k), y, 0.8 * Math.sin(clock + k));
  }),
  rainbow: rare(2, drift(61, 47, 0.25, 0), (_air, _k, x, y) => drawAmbientSprite("rainbow", 0, x, y + 40)),
  snow: drifting(18, drift(17, 23, 0.7, 2.6), ({ ctx, clock }, k, x, y) => {
    ctx.globalAlpha = 0.5 + 0.4 * pulse(clock + k);
    drawAmbientSprite("snow", k % 3, x + 4 * Math.sin(1.4 * clock + k), y);
  }),
  bubble: drifting(14, drift(21, 27, 0.2, -2.4), ({ ctx, clock }, k, x, y) => {
    ctx.globalAlpha = 0.5 + 0.3 * pulse(1.6 * clock + k);
    drawAmbientSprite("bubble", k % 4, x + 3 * Math.sin(1.1 * clock + k), y);
  }),

  star: drifting(16, drift(23, 41, 0.25, 0.1), ({ ctx, clock }, k, x, y) => {
    const light = pulse(4 * clock + 1.3 * k);
    ctx.globalAlpha = 0.35 + 0.6 * light;
    drawAmbientSprite("star", k % 3 === 0 ? 1 : 0, x, y, (2 + light) / 3);
  }),
  nebula: rare(2, drift(53, 37, 0.35, 0.12), ({ ctx, world }, k, x, y) => {
    const { accent, glow } = world.theme.palette;
    ctx.globalAlpha = 0.3;
    drawGlow(ctx, k % 2 === 1 ? accent : glow, x, y, 180, 90);
  }),
  spacedust: drifting(16, drift(31, 21, 1.8, 0.5), ({ ctx, clock }, k, x, y) => {
    ctx.globalAlpha = 0.25 + 0.45 * pulse(3 * clock + k);
    drawAmbientSprite("spacedust", k % 3 === 0 ? 1 : 0, x, y);
  }),

  warmDust: drifting(16, drift(19, 29, 0.6, -0.35), ({ ctx, clock }, k, x, y) => {
    ctx.globalAlpha = 0.25 + 0.4 * pulse(2 * clock + k);
    drawAmbientSprite("warmDust", 0, x, y);
  }),
  candyfloat: drifting(10, drift(23, 33, 0.5, -1.3), ({ ctx, clock }, k, x, y) => {
    ctx.globalAlpha = 0.4 + 0.4 * pulse(2 * clock + k);
    drawTurnedSprite("candyfloat", k % 4, x, y, clock + k);
  }),
  confetti: drifting(12, drift(29, 19, 1.4, 2.2), ({ ctx, clock }, k, x, y) => {
    ctx.globalAlpha = 0.75;
    drawTurnedSprite("confetti", k % 5, x, y, 3 * clock + k);
  }),
  spirit: drifting(6, drift(37, 29, 0.9, -0.5), ({ ctx, clock }, k, x, y) => {
    const atY = y + 5 * Math.sin(1.5 * clock + k);
    ctx.globalAlpha = 0.16 + 0.22 * pulse(1.2 * clock + k);
    drawAmbientSprite("spirit", 0, x, atY);
    ctx.globalAlpha = 0.5;
    drawAmbientSprite("spirit", 1, x, atY - 2);
  }),
};

/** Worlds with small butterflies over their meadows, besides what their themes list. */
const MEADOW_WORLDS = ["summer", "island", "jungle", "io"];

const drawMeadowButterflies = drifting(5, drift(37, 23, 3, 0), ({ world, clock }, k, x, y) => {
  if (!isOverLand(world, x, y)) return;
  const opening = Math.round(4 * (3 + 3 * Math.abs(Math.sin(12 * clock + k))));
  drawAmbientSprite("meadowButterfly", 32 * (k % 5) + opening, x, y);
});

// ---------------------------------------------------------------- all of them

/** Units of density on a map: one for each 900 cells, within limits. */
function densityFor({ theme }: WorldMap): number {
  const units = Math.min(24, Math.max(1, (GRID.w * GRID.h) / 900));
  return Math.max(1, Math.round(units * (theme.ambientScale ?? 1)));
}

/**
 * Draws what flies, falls and glitters over a box of cells, in the world transform. `band` is 0 for a flat
 * view; a perspective view draws band after band, the first as 2 and the others as 1, each with its map.
 */
export function drawAmbientParticles(
  ctx: Ctx,
  world: WorldMap,
  x0: number,
  x1: number,
  y0: number,
  y1: number,
  clock: number,
  band: 0 | 1 | 2 = 0,
  bandMap?: BandMap,
): void {
  if (typeof document === "undefined") return;
  beginFrame(clock);
  beginAmbientSprites(ctx, world);
  const air: Air = { ctx, world, x0, x1, y0, y1, clock, band, bandMap, density: densityFor(world) };
  for (const kind of world.theme.particles) {
    AIR_PAINTERS[kind](air);
    ctx.globalAlpha = 1;
  }
  if (MEADOW_WORLDS.includes(world.id)) drawMeadowButterflies(air);
}
