/** What moves on the main menu's island. All of it is baked with the layout: a frame only copies and strokes. */
import type { Box } from "../../art/kit/artKit";
import { TAU } from "../../core/numbers";
import { freeCanvas } from "../baking";
import { strokeEllipse, strokeSame } from "../kit";
import type { Ctx } from "../types";
import { type IslandLayout, type PalmSpot, shorePath, TORCH_SIZE } from "./islandLayout";
import {
  type BakedSprite,
  bakeSprite,
  drawSprite,
  makeGlowSprite,
  makeSparkleSprite,
  xorshiftRandom,
} from "./kit";
import { paintPalmTree, paintSailboat, palmBox, palmParts, SAILBOAT_BOX } from "./pieces";
import {
  addLight,
  bakeCloud,
  beginLights,
  type Cloud,
  drawBird,
  drawClouds,
  drawGlitter,
  endLights,
  makeGlitter,
  type SunPath,
} from "./sunset";

/** A spark that rises through the picture; `x` and `y` are parts of the window. */
interface Mote {
  x: number;
  /**
   * Where in its rise the mote is at time 0; drawMotes counts it upward from the bottom.
   */
  y: number;
  r: number;
  /**
   * Rises per second: at 0.012 to 0.037, one rise takes about 83 to 27 seconds.
   */
  speed: number;
  /**
   * Shifts both the twinkling and the sideways swing.
   */
  phase: number;
  /**
   * The farthest it swings to either side, in layout pixels.
   */
  drift: number;
}

interface Palm extends PalmSpot {
  sprite: BakedSprite;
  /** Crown and trunk in whole pixels of the sprite. Sheared pixels are the dearest of a frame, even empty ones. */
  parts: Box[];
}

/**
 * Owns its canvases until freeMovingPieces. It keeps the layout it was baked for, so that a frame
 * never mixes sprites of one size with positions of another.
 */
export interface MovingPieces {
  layout: IslandLayout;
  palms: Palm[];
  clouds: Cloud[];
  sailboat: BakedSprite;
  sunPath: SunPath;
  motes: Mote[];
  moteGlow: HTMLCanvasElement;
  flameGlow: HTMLCanvasElement;
  sparkle: HTMLCanvasElement;
}

/**
 * Baking and drawing must use the same size.
 */
const SAILBOAT_SIZE = 0.6;
/** The shear of a palm in the strongest gust. */
const PALM_SWAY = 0.035;

function bakePalm({ v, dpr, sun }: IslandLayout, spot: PalmSpot): Palm {
  const { x, y, k, lean, bend } = spot;
  const scale = v * k * dpr;
  // The light's direction runs from a point 150 units up the palm, not from its foot, to the sun.
  // With v * k = 1, a foot at y 500 and the sun at y 300, sunY is 300 - 350 = -50.
  const light = {
    sunX: sun.x - x,
    sunY: sun.y - (y - 150 * v * k),
    line: 1.25,
    rim: 1.4,
    rimColor: "#ffc98c",
  };
  const sprite = bakeSprite(...palmBox(lean), scale, (ctx) => paintPalmTree(ctx, lean, bend), light);
  const parts = palmParts(lean, bend).map((edges) => {
    // Edges count from the palm's foot, in the order left, top, right, bottom; odd ones therefore
    // take the vertical origin. An edge at -40 with an origin of 100 and a scale of 2 becomes
    // pixel 120. Edges are rounded rather than widths, so parts that share an edge meet exactly.
    const [left, top, right, bottom] = edges.map((edge, n) =>
      Math.round((edge + (n % 2 ? sprite.oy : sprite.ox)) * scale),
    );
    return { x: left, y: top, w: right - left, h: bottom - top };
  });
  return { ...spot, sprite, parts };
}

/** Pauses after each palm: they are the dearest part of a layout. */
export function* bakeMovingPieces(layout: IslandLayout): Generator<void, MovingPieces> {
  const { h, v, dpr, horizon, islet } = layout;
  // A fixed seed keeps the motes in the same relative places after a new layout.
  const moteDice = xorshiftRandom(123);
  const palms: Palm[] = [];
  for (const spot of layout.palms) {
    palms.push(bakePalm(layout, spot));
    yield;
  }
  return {
    layout,
    palms,
    clouds: [0, 1, 2].map((n) => {
      // Later clouds are smaller, lower and faster: the third has 0.7 of the first one's size and
      // moves at 9 v instead of 4 v a second.
      const k = v * (1 - 0.15 * n);
      return {
        sprite: bakeCloud(31 + 7 * n, k * dpr),
        y: horizon * (0.2 + 0.22 * n),
        k,
        speed: (4 + 2.5 * n) * v,
        offset: 0.37 * n,
      };
    }),
    sailboat: bakeSprite(...SAILBOAT_BOX, v * SAILBOAT_SIZE * dpr, paintSailboat, {
      sunX: 0,
      sunY: -1,
      line: 1.2,
      rim: 1.2,
      shade: 0.35,
    }),
    sunPath: {
      glitter: makeGlitter(34, 1.5, 4),
      width: 18,
      spread: 0.7,
      bottom: Math.min(islet.y - 1.6 * islet.ry, h),
    },
    motes: Array.from({ length: layout.motes }, () => ({
      x: moteDice(),
      y: moteDice(),
      r: (5 + 9 * moteDice()) * v,
      speed: 0.012 + 0.025 * moteDice(),
      phase: TAU * moteDice(),
      drift: (10 + 26 * moteDice()) * v,
    })),
    moteGlow: makeGlowSprite(64, "rgba(255,244,196,1)", "rgba(255,196,110,0.45)"),
    flameGlow: makeGlowSprite(96, "rgba(255,210,120,0.9)", "rgba(255,140,60,0.35)"),
    sparkle: makeSparkleSprite(24),
  };
}

/**
 * The pieces must not be drawn afterwards; the scene drops its reference right after this call.
 */
export function freeMovingPieces(pieces: MovingPieces): void {
  for (const { sprite } of [...pieces.palms, ...pieces.clouds]) freeCanvas(sprite.c);
  for (const canvas of [pieces.sailboat.c, pieces.moteGlow, pieces.flameGlow, pieces.sparkle])
    freeCanvas(canvas);
}

/** Replaces the layer's picture by the one of the time `t`, in seconds. */
export function drawMovingPieces(ctx: Ctx, pieces: MovingPieces, t: number): void {
  const { layout } = pieces;
  ctx.clearRect(0, 0, layout.w + 1, layout.h + 1);
  // From back to front: the surf comes before the palms, so that trunks and crowns cover the foam.
  drawClouds(ctx, pieces.clouds, layout.w, 0.92, t);
  drawBirds(ctx, layout, t);
  drawSailboat(ctx, pieces, t);
  drawGlitter(ctx, layout, pieces.sunPath, pieces.sparkle, t);
  drawSurf(ctx, layout, t);
  drawPalms(ctx, pieces, t);
  drawTorchFlames(ctx, pieces, t);
  drawMotes(ctx, pieces, t);
}

function drawBirds(ctx: Ctx, { w, v, horizon }: IslandLayout, t: number): void {
  for (let n = 0; n < 3; n++) {
    // The path is 80 longer than the window and starts 40 left of it, so a bird jumps back while
    // out of sight. With w 400, x runs from -40 to 440.
    const x = ((t * (14 + 3 * n) * v + 0.33 * n * w) % (w + 80)) - 40;
    const y = horizon * (0.35 + 0.09 * n) + 6 * v * Math.sin(0.8 * t + n);
    drawBird(ctx, x, y, v, (5 - n) * v, Math.sin(6 * t + 2 * n));
  }
}

function drawSailboat(ctx: Ctx, { layout: { w, v, horizon }, sailboat }: MovingPieces, t: number): void {
  const span = w + 60 * v;
  // Sails from right to left, from 30 v beyond one edge to 30 v beyond the other. With w 400 and v
  // 1 it starts at 460 - 120 - 30 = 310.
  const x = span - ((5 * v * t + 0.3 * w) % span) - 30 * v;
  drawSprite(ctx, sailboat, x, horizon + 6 * v + 0.8 * v * Math.sin(1.2 * t), v * SAILBOAT_SIZE);
}

function drawSurf(ctx: Ctx, layout: IslandLayout, t: number): void {
  const { v, islet } = layout;
  const { x, rx, ry } = islet;
  const y = islet.y + 0.22 * ry;
  const pulse = 0.5 + 0.5 * Math.sin(1.4 * t);
  const half = Math.PI;
  ctx.globalAlpha = 0.75;
  // Angles between 0 and half a turn give the lower side of the ellipse, so the foam lies only
  // along the islet's near shore.
  strokeEllipse(
    ctx,
    x,
    y,
    (1.05 + 0.04 * pulse) * rx,
    (1.22 + 0.1 * pulse) * ry,
    "#fff",
    2.2 * v,
    0.05 * half,
    0.95 * half,
  );
  // The outer ring fades as the inner one widens and is gone at the full pulse.
  ctx.globalAlpha = 0.5 * (1 - pulse);
  strokeEllipse(ctx, x, y, 1.16 * rx, 1.55 * ry, "#fff", 2.2 * v, 0.1 * half, 0.9 * half);
  ctx.globalAlpha = 0.8;
  // The foam's lift swings between 4 v and 12 v, over the shallow water that paintBeach paints
  // above the sand.
  shorePath(ctx, layout, (8 + 4 * Math.sin(1.1 * t)) * v);
  strokeSame(ctx, "#fff", 2.4 * v);
  // The drawing that follows counts on full opacity.
  ctx.globalAlpha = 1;
}

function drawPalms(ctx: Ctx, { layout: { v, dpr }, palms }: MovingPieces, t: number): void {
  for (const { sprite, parts, x, y, k, phase } of palms) {
    // Two sines of different pace keep the swaying from looking regular. Together they reach at
    // most 1.1 times PALM_SWAY, 0.0385.
    const shear = PALM_SWAY * (0.7 * Math.sin(0.9 * t + phase) + 0.4 * Math.sin(0.37 * t + 2 * phase));
    const scale = v * k * dpr;
    // Device pixels from the sprite's top to the palm's foot. Shearing shifts a row by shear times
    // its depth, so taking off shear * height keeps the foot in place: at 300 pixels and a shear
    // of 0.03, the top row moves 9 pixels and the foot none.
    const height = sprite.oy * scale;
    // Row on row, so that no seam shows between the parts.
    ctx.setTransform(
      1,
      0,
      shear,
      1,
      x * dpr - sprite.ox * scale - shear * height,
      Math.round(y * dpr - height),
    );
    for (const part of parts)
      ctx.drawImage(sprite.c, part.x, part.y, part.w, part.h, part.x, part.y, part.w, part.h);
  }
  // Back to layout pixels, which the flames and motes are drawn in.
  ctx.setTransform(dpr, 0, 0, dpr, 0, 0);
}

function drawTorchFlames(ctx: Ctx, { layout: { v, torches }, flameGlow }: MovingPieces, t: number): void {
  for (let i = 0; i < torches.length; i++) {
    const { x } = torches[i];
    // The flame's foot is 55.8 v above the post's. paintIsletProps draws the post with the same
    // TORCH_SIZE, so fire and post stay together.
    const y = torches[i].y - TORCH_SIZE * 62 * v;
    // Stays within 0.2 either way, so the glow measures 52 v to 64 v; i keeps the two torches out
    // of step.
    const flicker = 0.12 * Math.sin(9 * t + 3 * i) + 0.08 * Math.sin(13.7 * t + i);
    const glow = (58 + 30 * flicker) * v;
    beginLights(ctx);
    addLight(ctx, flameGlow, x, y - 6 * v, glow, glow, 0.75);
    endLights(ctx);
    // Three flames from the largest to the smallest, each leaving a rim of the one before.
    drawFlame(ctx, x, y, 1 + flicker, "#ff7a2a", 13 * v);
    drawFlame(ctx, x, y + v, 0.7 + 0.8 * flicker, "#ffc23a", 9 * v);
    drawFlame(ctx, x, y + 2 * v, 0.42 + 0.5 * flicker, "#fff3b0", 6 * v);
  }
}

/**
 * The tip stands 1.9 * height * size above y, 24.7 v for a size of 13 v at height 1. Its sideways
 * lean comes from the height too, so the flicker alone moves it.
 */
function drawFlame(ctx: Ctx, x: number, y: number, height: number, color: string, size: number): void {
  const belly = y - 0.9 * height * size;
  ctx.beginPath();
  ctx.moveTo(x - 0.55 * size, y);
  ctx.quadraticCurveTo(
    x - 0.6 * size,
    belly,
    x + 0.05 * size * Math.sin(9 * height),
    y - 1.9 * height * size,
  );
  ctx.quadraticCurveTo(x + 0.6 * size, belly, x + 0.55 * size, y);
  ctx.quadraticCurveTo(x, y + 0.35 * size, x - 0.55 * size, y);
  ctx.fillStyle = color;
  ctx.fill();
}

function drawMotes(ctx: Ctx, { layout: { w, h }, motes, moteGlow }: MovingPieces, t: number): void {
  beginLights(ctx);
  for (const { x, y, r, speed, phase, drift } of motes) {
    const rise = (y + t * speed) % 1;
    // The first sine is zero at both ends of the rise, which hides the jump from the top back to
    // the bottom. The second factor twinkles between 0.1 and 1.
    const alpha = Math.sin(Math.PI * rise) * (0.55 + 0.45 * Math.sin(2.3 * t + phase));
    // A mote this faint is not worth a draw.
    if (alpha <= 0.02) continue;
    addLight(
      ctx,
      moteGlow,
      x * w + drift * Math.sin(0.7 * t + phase),
      h * (1 - 0.9 * rise),
      2 * r,
      2 * r,
      alpha,
    );
  }
  endLights(ctx);
}
