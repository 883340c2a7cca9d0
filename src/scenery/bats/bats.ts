/** Bats that cross haunted worlds in small flocks and circle the tops of tall props. */
import { TAU, wrapped } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import type { WorldMap } from "../../sim/types";
import { createContext, freeCanvas, stampSilhouette, tintPicture } from "../baking";
import {
  blend,
  fillCircle,
  fillEllipse,
  fillOutline,
  fillPolygon,
  fillRect,
  inFrame,
  linearGradient,
  type Outline,
  radialGradient,
  strokeCurve,
  strokeLine,
} from "../kit";
import type { Ctx } from "../types";
import {
  BAT_FLOCKS,
  BAT_FRAME_ORDER,
  BAT_INK,
  BAT_RIM,
  BAT_SPRITE_BOX,
  BAT_WING_ANGLES,
  type BatFlockConfig,
  batHash,
  DEFAULT_BAT_FLOCK,
  DEFAULT_ROOST_TOP,
  ROOST_TOPS,
} from "./batTables";

// ---------------------------------------------------------------- one bat, painted

const WING: Outline = [
  [0, -1.2],
  [8.5, -5.4, 17, 0],
  [13.6, 2.2, 12.58, 6.2],
  [9.4, 4.6, 7.14, 8.2],
  [4, 4.8, 0.5, 6.4],
  [0, -1.2],
];
const WING_EDGE: Outline = [
  [0, -1.2],
  [8.5, -5.4, 17, 0],
  [8.5, -3.4, 0, 0.4],
];
/** From the shoulder to near the tip and the first two points of the trailing edge. */
const FINGERS = [
  [0.6, -0.4, 15.4, 0],
  [0.6, -0.4, 11.8, 5],
  [0.6, -0.4, 6.8, 6.8],
];

/** The wing of one side, -1 or 1, raised by an angle in radians. */
function paintBatWing(ctx: Ctx, side: number, angle: number): void {
  inFrame(ctx, [4.2 * side, -1.6, -angle * side, side, 1], () => {
    fillOutline(ctx, WING, blend(ctx, 0, 0, 17, 0, "#34313f", "#16141d"));
    fillOutline(ctx, WING_EDGE, "rgba(170,182,235,0.2)");
    for (const finger of FINGERS) strokeLine(ctx, finger, "#5d5a70", 0.9, "round");
  });
}

/** One frame of the wingbeat, in bat units around the body. */
function paintBat(ctx: Ctx, frame: number): void {
  const angle = BAT_WING_ANGLES[frame];
  for (const side of [-1, 1]) paintBatWing(ctx, side, angle);
  for (const side of [-1, 1]) {
    fillPolygon(ctx, [1.6 * side, -6.2, 6.8 * side, -13.6, 6.4 * side, -4.4], "#23202c");
    fillPolygon(ctx, [3.2 * side, -6.4, 6.1 * side, -11.2, 5.6 * side, -5.4], "#c98aa8");
  }
  const fur = radialGradient(ctx, -2.4, -3.6, 0.6, 0, 0.5, 9.2, [
    [0, "#6a6780"],
    [0.45, "#2c2a36"],
    [1, "#111017"],
  ]);
  fillEllipse(ctx, 0, 0.6, 7, 7.8, fur);
  fillEllipse(ctx, 0, 4.6, 3.4, 2.6, "rgba(150,156,190,0.32)");
  for (const side of [-1, 1]) {
    fillEllipse(ctx, 2 * side, 8.4, 1.2, 0.9, "#0e0d13");
    fillEllipse(ctx, 2.7 * side, -1.2, 2.2, 2.6, "#fff8ec");
    fillEllipse(ctx, 2.5 * side, -0.8, 1.35, 1.7, "#1c1430");
    fillCircle(ctx, 2.5 * side - 0.55, -1.6, 0.6, "#ffffff");
    fillEllipse(ctx, 4.6 * side, 2, 1.4, 0.85, "rgba(255,138,190,0.42)");
  }
  strokeCurve(ctx, [-1.5, 2.3, 0, 3.6, 1.5, 2.3], "#b9b6cc", 0.8, "round");
  fillPolygon(ctx, [0.3, 2.85, 1.3, 2.6, 0.9, 3.9], "#ffffff");
}

// ---------------------------------------------------------------- sprites

function makeBatFrame(frame: number, res: number): HTMLCanvasElement | null {
  const w = Math.ceil(BAT_SPRITE_BOX.w * res);
  const h = Math.ceil(BAT_SPRITE_BOX.h * res);
  const body = createContext(w, h);
  const scratch = createContext(w, h);
  const ctx = createContext(w, h);
  if (!body || !scratch || !ctx) return null;
  body.setTransform(res, 0, 0, res, -BAT_SPRITE_BOX.x0 * res, -BAT_SPRITE_BOX.y0 * res);
  paintBat(body, frame);
  for (const [r, color] of [
    [2.3, BAT_RIM],
    [1.1, BAT_INK],
  ] as const) {
    scratch.clearRect(0, 0, w, h);
    stampSilhouette(scratch, body.canvas, r * res, color, 12);
    ctx.drawImage(scratch.canvas, 0, 0);
  }
  ctx.drawImage(body.canvas, 0, 0);
  freeCanvas(body.canvas);
  freeCanvas(scratch.canvas);
  const light = linearGradient(ctx, 0, 0, w, h, [
    [0, "rgba(200,210,255,0.22)"],
    [0.5, "rgba(255,255,255,0)"],
    [1, "rgba(6,4,16,0.2)"],
  ]);
  tintPicture(ctx, light);
  return ctx.canvas;
}

/** By pixels per bat unit. */
const batFrameCache = new Map<number, HTMLCanvasElement[]>();

/** The frames of a wingbeat with `res` pixels to a bat unit; null while there is no canvas to be had. */
export function batFrames(res: number): HTMLCanvasElement[] | null {
  const known = batFrameCache.get(res);
  if (known) return known;
  const frames: HTMLCanvasElement[] = [];
  for (let frame = 0; frame < BAT_WING_ANGLES.length; frame++) {
    const canvas = makeBatFrame(frame, res);
    if (!canvas) return null;
    frames.push(canvas);
  }
  batFrameCache.set(res, frames);
  return frames;
}

let shadowSprite: HTMLCanvasElement | null = null;

/** The soft spot that a bat throws on the ground. */
function batShadowSprite(): HTMLCanvasElement | null {
  if (shadowSprite) return shadowSprite;
  const ctx = createContext(64, 24);
  if (!ctx) return null;
  const shade = radialGradient(ctx, 32, 0, 0, 32, 0, 32, [
    [0, "rgba(8,4,20,0.9)"],
    [0.55, "rgba(8,4,20,0.45)"],
    [1, "rgba(8,4,20,0)"],
  ]);
  ctx.setTransform(1, 0, 0, 0.375, 0, 12);
  fillRect(ctx, 0, -32, 64, 64, shade);
  shadowSprite = ctx.canvas;
  return shadowSprite;
}

// ---------------------------------------------------------------- roosts

/** A prop whose top bats circle. */
interface BatRoost {
  /** The prop's foot, in cells. */
  x: number;
  y: number;
  /** Height of the top above it, in world pixels. */
  top: number;
}

const roostCache = new WeakMap<WorldMap, BatRoost[]>();

/** The roosts of a world, well apart. */
function pickRoosts(world: WorldMap, { roosts, maxRoosts }: BatFlockConfig): BatRoost[] {
  const known = roostCache.get(world);
  if (known) return known;
  const gap = Math.min(GRID.w, GRID.h) / 5;
  const picked: BatRoost[] = [];
  for (const { type, x, y, s } of world.deco) {
    if (picked.length >= maxRoosts) break;
    if (!roosts.includes(type)) continue;
    if (picked.some((other) => (x - other.x) ** 2 + (y - other.y) ** 2 < gap * gap)) continue;
    picked.push({ x, y, top: (ROOST_TOPS[type] ?? DEFAULT_ROOST_TOP) * s });
  }
  roostCache.set(world, picked);
  return picked;
}

// ---------------------------------------------------------------- in the air

/** What all bats of one call share. */
interface Sky {
  ctx: Ctx;
  base: DOMMatrix;
  frames: HTMLCanvasElement[];
  shadow: HTMLCanvasElement | null;
  /** Seconds. */
  clock: number;
}

/** Draws a bat at (x, y) in cells, turned by `tilt` radians. */
function drawBat(
  { ctx, base, frames, shadow, clock }: Sky,
  x: number,
  y: number,
  seed: number,
  size: number,
  tilt: number,
  alpha: number,
  hasShadow: boolean,
): void {
  const beat = clock * (4.2 + 1.4 * batHash(seed)) + 6 * batHash(seed + 3);
  const frame = BAT_FRAME_ORDER[wrapped(Math.floor(6 * beat), 6)];
  const px = x * GRID.cell;
  const py = y * GRID.cell;
  if (hasShadow && shadow) {
    // Wings up or down cover less ground.
    const spread = frame === 0 ? 0.55 : frame === 3 ? 0.7 : 1;
    ctx.globalAlpha = 0.14 * alpha;
    ctx.drawImage(shadow, px + 16 - 16 * size * spread, py + 46 - 5 * size, 32 * size * spread, 10 * size);
  }
  ctx.globalAlpha = alpha;
  ctx.translate(px, py + 1.4 * Math.sin(TAU * beat));
  ctx.rotate(tilt);
  ctx.scale(size, size);
  const { x0, y0, w, h } = BAT_SPRITE_BOX;
  ctx.drawImage(frames[frame], x0, y0, w, h);
  ctx.setTransform(base);
}

/** Cells beyond each edge of the map that flocks reach before they come back on the other side. */
const BEYOND = 8;

/**
 * Draws the bats over a box of cells in the world transform; `density` is a factor on the number of flocks. With
 * `strictBand` a flock shows only where its leader's row lies in [y0, y1), so that neighbouring bands draw it
 * once.
 */
export function drawBats(
  ctx: Ctx,
  world: WorldMap,
  x0: number,
  x1: number,
  y0: number,
  y1: number,
  clock: number,
  density = 1,
  strictBand = false,
): void {
  if (typeof document === "undefined") return;
  const base = ctx.getTransform();
  const frames = batFrames(Math.min(3, Math.max(1, Math.ceil(Math.abs(base.a) * 2.6) / 2)));
  if (!frames) return;
  const sky: Sky = { ctx, base, frames, shadow: batShadowSprite(), clock };
  const config = BAT_FLOCKS[world.id] ?? DEFAULT_BAT_FLOCK;
  const { w, h, cell } = GRID;

  const flocks = Math.max(1, Math.round(config.flocks * Math.max(1, (w * h) / 14400) * density));
  for (let flock = 0; flock < flocks; flock++) {
    const luck = batHash(7.31 * flock + world.id.length);
    // Every other flock flies to the left.
    const heading = batHash(3.17 * flock) - 0.5 + (flock % 2) * Math.PI;
    const ux = Math.cos(heading);
    const uy = Math.sin(heading);
    const way = (2.4 + 1.4 * luck) * clock;
    const leadX = wrapped(41.7 * flock + ux * way, w + 2 * BEYOND) - BEYOND;
    const leadY = wrapped(29.3 * flock + 50 * luck + uy * way, h + 2 * BEYOND) - BEYOND;
    if (leadX < x0 - 6 || leadX > x1 + 6) continue;
    if (strictBand ? leadY < y0 || leadY >= y1 : leadY < y0 - 6 || leadY > y1 + 8) continue;
    for (let k = 0; k < 2 + (flock % 3); k++) {
      const seed = 13 * flock + 5.3 * k;
      // A V behind the leader, odd bats on one side and even ones on the other.
      const behind = 1.4 * k;
      const aside = (k % 2 === 1 ? 0.7 : -0.7) * k;
      const x = leadX - behind * ux + aside * uy + 0.6 * Math.sin(2.3 * clock + seed);
      const sway = 0.5 * Math.sin(3.7 * clock + 1.7 * seed) + 0.18 * Math.sin(6.1 * clock + seed);
      const y = leadY - behind * uy - aside * ux + sway;
      // A flock that shows in a band shows whole, or its last bats would come and go.
      if (x < x0 - 2 || x > x1 + 2 || (!strictBand && (y < y0 - 2 || y > y1 + 3))) continue;
      const tilt = 0.2 * Math.cos(3.7 * clock + 1.7 * seed) + 0.12 * ux;
      drawBat(sky, x, y, seed, 0.95 + 0.25 * batHash(seed), tilt, 1, true);
    }
  }

  pickRoosts(world, config).forEach((roost, i) => {
    const centerY = roost.y - roost.top / cell;
    if (roost.x < x0 - 4 || roost.x > x1 + 4 || centerY < y0 - 4 || centerY > y1 + 4) return;
    const turn = i % 2 === 1 ? -1 : 1;
    for (let j = 0; j < 2; j++) {
      const seed = 500 + 11 * i + 3.1 * j;
      const angle = clock * (1.05 + 0.3 * batHash(seed)) * turn + j * Math.PI + TAU * batHash(i);
      const x = roost.x + 1.8 * Math.cos(angle);
      const y = centerY + 0.55 * Math.sin(angle) + 0.15 * Math.sin(2.9 * clock + seed);
      const nearness = 0.5 + 0.5 * Math.sin(angle);
      const tilt = -0.22 * Math.cos(angle) * turn;
      drawBat(sky, x, y, seed, 0.72 + 0.2 * nearness, tilt, 0.78 + 0.22 * nearness, false);
    }
  });
  ctx.globalAlpha = 1;
}
